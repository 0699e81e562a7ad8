import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import { groupOrdersByRegistrationName, readOrderUnpaidTzs } from '@/records/orders/stockOrders';
import { buildStockOrderListSheet } from '@/reports/orders/stockOrderListSheet';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow, ReportSheet } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { LongDueState } from './longDueDesk';
import { type DueFilters, filterDueOrders, ORDER_TYPES, sumUnpaid, supplierOptions } from './longDueOrders';

const LONGEST_SHEET_NAME = 31;

/** Shares the orders that the filters leave. */
export async function exportDueOrders(
  format: 'PDF' | 'Excel',
  { orders, isLoading }: LongDueState,
  filters: DueFilters,
): Promise<void> {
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
  const groups = groupOrdersByRegistrationName(shown).map((group) => ({
    ...group,
    rows: buildStockOrderListSheet(group.orders),
  }));
  const information: readonly ReportRow[] = [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['Supplier', supplier],
    ['Registration name', filters.registration.trim() || 'All registration names'],
    ['Type', filters.type === ORDER_TYPES[0].value ? 'Stock, direct, and indirect' : filters.type],
    ['Due', filters.age === '0' ? 'Any unpaid' : `${filters.age}+ days`],
    ['Orders', shown.length],
    ['Unpaid total', formatMoneyWhole(sumUnpaid(shown))],
  ];
  try {
    const { shareReportPdf, shareReportXlsx } = await reportWriters.load();
    if (format === 'PDF') {
      const sections = groups.map(({ name, orders: own, unpaidTotal, rows }) => ({
        heading: `${name} · ${own.length} orders · unpaid ${formatMoneyWhole(unpaidTotal)}`,
        rows,
      }));
      const title = `Long due orders — ${supplier}`;
      return await shareReportPdf(title, [{ heading: 'Report information', rows: information }, ...sections], fileBase);
    }
    const sheets = groups.map(({ name, rows }, index): ReportSheet => {
      const place = groups.length > 1 ? index + 1 : null;
      return { name: sheetName(name, place), rows };
    });
    await shareReportXlsx([{ name: 'Summary', rows: information }, ...sheets], fileBase);
  } catch {
    await showAlert('Export failed', format === 'PDF' ? 'Unable to create PDF.' : 'Unable to create Excel file.');
  }
}

function sheetName(registration: string, place: number | null): string {
  const name = registration.replace(/[\\/?*[\]:]/g, ' ').trim() || 'Orders';
  return (place === null ? name : `${name.slice(0, 26)} ${place}`).slice(0, LONGEST_SHEET_NAME);
}
