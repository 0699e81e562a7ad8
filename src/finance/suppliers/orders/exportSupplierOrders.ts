/*
 * Turns a supplier's orders into an order file or a payment voucher. Both exports first load the
 * remaining pages, then read the state again, filter it by the chosen registration name and stop
 * with an alert if nothing is left. The file itself is made inside a shared wrapper, which holds a
 * list-wide flag that the buttons read.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { shareOrderGroups } from '@/finance/orders/list/shareOrderGroups';
import { exportPaidOrdersVoucherPdf } from '@/finance/orders/payments/orderVouchers';
import { showAlert } from '@/platform/dialogs';
import {
  isSupplierOrderPayable,
  NO_REGISTRATION_NAME,
  orderMatchesRegistrationFilter,
  readOrderRegistrationName,
  readOrderUnpaidTzs,
  readStockOrderId,
  sumVerifiedOutstandingDebtTzs,
} from '@/records/orders/stockOrders';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import { getSupplierOrders, loadAllSupplierOrders } from './supplierOrders';

/**
 * Kept in the list's state so that runExport can refuse a second start and the buttons can show
 * the same status.
 */
export const orderExportSlice: ListSlice<{ readonly isExporting: boolean }> = {
  id: 'supplierOrderExports',
  createInitialState: () => ({ isExporting: false }),
};

export interface SupplierOrderExportOptions {
  readonly supplierId: string;
  readonly supplierName: string;
  readonly format: 'PDF' | 'Excel';
  /** If missing, all registration names are exported. */
  readonly registrationName?: string;
  /**
   * If true, only payable orders are exported. If false, paid ones are kept too.
   */
  readonly unpaidOnly: boolean;
}

/** Ignores further presses until the file is ready. */
async function runExport(list: OpenList, make: () => Promise<void>): Promise<void> {
  if (list.read(orderExportSlice).isExporting) return;
  // Set right after the check with no await between them, so two presses cannot both get past it.
  list.write(orderExportSlice, { isExporting: true });
  try {
    await make();
  } finally {
    // Runs after a failure too. Otherwise the flag would stay set and block every later export of
    // this list.
    list.write(orderExportSlice, { isExporting: false });
  }
}

export async function exportSupplierOrders(list: OpenList, wanted: SupplierOrderExportOptions): Promise<void> {
  const { supplierId, format, registrationName, unpaidOnly } = wanted;
  // Loading a further page would abort the load that is still running, so the user is asked to
  // wait instead.
  if (getSupplierOrders(list, supplierId).isLoading) {
    return showAlert('Orders still loading', 'Wait until the order list finishes, then export again.');
  }
  if (!(await loadAllSupplierOrders(list, supplierId))) return;
  // Read after the wait, because the state from before it lacks the pages that have just arrived.
  const { orders: loaded, registration } = getSupplierOrders(list, supplierId);
  // The filter of the tab and the name of a group card both apply. An order without a registration
  // name counts as NO_REGISTRATION_NAME, so those orders can be exported as a group as well. Each
  // order is copied with its computed unpaid amount, which leaves the rows in the state unchanged.
  const orders = loaded
    .filter(
      (order) =>
        orderMatchesRegistrationFilter(order, registration) &&
        (!registrationName || (readOrderRegistrationName(order) || NO_REGISTRATION_NAME) === registrationName) &&
        (!unpaidOnly || isSupplierOrderPayable(order)),
    )
    .map((order) => ({ ...order, unpaid_amount: readOrderUnpaidTzs(order) }));
  if (orders.length === 0) {
    const missing = unpaidOnly ? 'No unpaid orders match this view.' : 'No orders match this view.';
    return showAlert('Nothing to export', missing);
  }
  const supplier = wanted.supplierName.trim() || 'Supplier';
  // The name of the group wins over the typed filter. It only labels the file, as the filtering is
  // already done.
  const label = registrationName || registration.query.trim() || 'All registration names';
  // Cut to 80 characters below. "supplier-orders-unpaid-" takes 23, which leaves 57 for the
  // supplier, the hyphen and the label, so a long label loses its end first.
  const name = `supplier-orders-${unpaidOnly ? 'unpaid-' : ''}${supplier}-${label}`;
  await runExport(list, () =>
    shareOrderGroups({
      format,
      orders,
      title: `${unpaidOnly ? 'Unpaid supplier orders' : 'Supplier orders'} — ${supplier}`,
      fileBase: safeExportFileBase(name.replace(/\s+/g, '-').slice(0, 80)),
      information: [
        ['Field', 'Value'],
        ['Generated', formatExportGeneratedDate()],
        ['Supplier', supplier],
        ['Registration name', label],
        ['Scope', unpaidOnly ? 'Unpaid orders only' : 'All orders in this view'],
        ['Orders', orders.length],
        ['Unpaid total', formatMoneyWhole(sumVerifiedOutstandingDebtTzs(orders))],
      ],
      headingOf: ({ name: group, orders: own, payableCount, unpaidTotal }) =>
        `${group} · ${own.length} orders · ${payableCount} unpaid · ${formatMoneyWhole(unpaidTotal)}`,
    }),
  );
}

/** One voucher for all paid orders of the chosen registration name. */
export async function exportPaidVoucher(list: OpenList, supplierId: string): Promise<void> {
  const { token } = list.getSetup().session;
  if (!token || !(await loadAllSupplierOrders(list, supplierId))) return;
  const { orders, registration } = getSupplierOrders(list, supplierId);
  // Not payable is what counts as paid here. The filter is the one set in the tab, since no group
  // name is passed.
  const paid = orders.filter(
    (order) => orderMatchesRegistrationFilter(order, registration) && !isSupplierOrderPayable(order),
  );
  if (paid.length === 0) return showAlert('No paid orders', 'No previous payment matches this registration name.');
  await runExport(list, async () => {
    // Caught inside the wrapped work, so the failure becomes an alert and does not reach the
    // caller. The alert is awaited, and the export flag is released after it.
    try {
      await exportPaidOrdersVoucherPdf(token, paid.map(readStockOrderId));
    } catch (error) {
      await showAlert('Export failed', parseApiError(error, 'Could not create the payment voucher.'));
    }
  });
}
