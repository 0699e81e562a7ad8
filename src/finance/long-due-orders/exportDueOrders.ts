import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import { readOrderUnpaidTzs } from '@/records/orders/stockOrders';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { shareOrderGroups } from '../orders/list/shareOrderGroups';
import { type DueFilters, filterDueOrders, ORDER_TYPE_FILTERS, sumUnpaid, supplierOptions } from './longDueOrders';
import type { LongDueState } from './longDueViewModel';

/** Exports the orders that match the filters. */
export async function exportDueOrders(
  format: 'PDF' | 'Excel',
  { orders, isLoading, isLoaded, isOutdated }: LongDueState,
  filters: DueFilters,
): Promise<void> {
  if (isOutdated || !(isLoaded || isLoading)) {
    return showAlert('Nothing to export', "Couldn't load the orders. Refresh the list, then export again.");
  }
  const shown = filterDueOrders(orders, filters).map((order) => ({
    ...order,
    unpaid_amount: readOrderUnpaidTzs(order),
  }));
  if (shown.length === 0) {
    return isLoading
      ? showAlert('Still loading', 'Wait until the orders appear, then export again.')
      : showAlert('Nothing to export', 'No unpaid orders match this filter.');
  }
  const picked = supplierOptions(orders).find(({ id }) => id === filters.supplierId);
  const supplier = picked?.label || filters.supplierText.trim() || 'All suppliers';
  const fileBase = safeExportFileBase(`long-due-orders-${supplier}`.replace(/\s+/g, '-').slice(0, 80));
  const information: readonly ReportRow[] = [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['Supplier', supplier],
    ['Registration name', filters.registration.trim() || 'All registration names'],
    ['Type', filters.type === ORDER_TYPE_FILTERS[0].value ? 'Stock, direct, and indirect' : filters.type],
    ['Due', filters.age === '0' ? 'Any unpaid' : `${filters.age}+ days`],
    ['Orders', shown.length],
    ['Unpaid total', formatMoneyWhole(sumUnpaid(shown))],
  ];
  await shareOrderGroups({
    format,
    orders: shown,
    title: `Long due orders — ${supplier}`,
    fileBase,
    information,
    headingOf: ({ name, orders: own, unpaidTotal }) =>
      `${name} · ${own.length} orders · unpaid ${formatMoneyWhole(unpaidTotal)}`,
  });
}
