import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { groupOrdersByRegistrationName, type RegistrationOrderGroup } from '@/records/orders/stockOrders';
import { buildStockOrderListSheet } from '@/reports/orders/stockOrderListSheet';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import type { ReportRow, ReportSheet } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

const LONGEST_SHEET_NAME = 31;

interface OrderGroupsFile {
  readonly format: 'PDF' | 'Excel';
  readonly title: string;
  readonly fileBase: string;
  readonly information: readonly ReportRow[];
  readonly orders: readonly JsonRecord[];
  headingOf(group: RegistrationOrderGroup): string;
}

/** One table for each registration name. */
export async function shareOrderGroups(file: OrderGroupsFile): Promise<void> {
  const { format, title, fileBase, information, orders, headingOf } = file;
  const groups = groupOrdersByRegistrationName(orders).map((group) => ({
    heading: headingOf(group),
    name: group.name,
    rows: buildStockOrderListSheet(group.orders),
  }));
  try {
    const { shareReportPdf, shareReportXlsx } = await reportWriters.load();
    if (format === 'PDF') {
      const sections = groups.map(({ heading, rows }) => ({ heading, rows }));
      return await shareReportPdf(title, [{ heading: 'Report information', rows: information }, ...sections], fileBase);
    }
    const sheets = groups.map(({ name, rows }, index): ReportSheet => {
      const place = groups.length > 1 ? index + 1 : null;
      return { name: sheetName(name, place), rows };
    });
    await shareReportXlsx([{ name: 'Summary', rows: information }, ...sheets], fileBase);
  } catch (error) {
    const fallback = format === 'PDF' ? 'Unable to create PDF.' : 'Unable to create Excel file.';
    await showAlert('Export failed', fileExportErrorMessage(error, fallback));
  }
}

/** Sheet names must be short. The number keeps them different. */
function sheetName(registration: string, place: number | null): string {
  const name = registration.replace(/[\\/?*[\]:]/g, ' ').trim() || 'Orders';
  return (place === null ? name : `${name.slice(0, 26)} ${place}`).slice(0, LONGEST_SHEET_NAME);
}
