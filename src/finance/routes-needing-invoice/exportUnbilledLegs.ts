import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import type { UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { buildRoutesNeedingInvoiceSheet } from '@/reports/routes/routesNeedingInvoiceSheet';
import { csvCell } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

export type LegExportFormat = 'CSV' | 'PDF' | 'Excel';

export interface LegExportData {
  /** The routes that match the filters, in the order of the list. */
  readonly shown: readonly UnbilledLeg[];
  readonly loaded: number;
  readonly customer: string;
  readonly truck: string;
}

const TITLE = 'Going/return bila invoice';
const FILE = safeExportFileBase('routes-needing-invoice');
const FAILURES: Readonly<Record<LegExportFormat, string>> = {
  CSV: 'Unable to export CSV right now.',
  PDF: 'Unable to create PDF.',
  Excel: 'Unable to create Excel file.',
};

export async function exportUnbilledLegs(format: LegExportFormat, legs: LegExportData): Promise<void> {
  const { shown } = legs;
  if (shown.length === 0) {
    await showAlert('Export', 'Hakuna data (jaribu kuondoa vichujio vya mteja / lori).');
    return;
  }
  const routes = buildRoutesNeedingInvoiceSheet(shown.map(({ row }) => row));
  try {
    const write = await reportWriters.load();
    if (format === 'CSV') {
      const text = routes.map((row) => row.map(csvCell).join(',')).join('\n');
      await write.shareReportCsv(text, FILE, 'Routes needing invoice (CSV)');
    } else if (format === 'PDF') {
      const sections = [
        { heading: 'Report information', rows: reportInfo(legs) },
        { heading: 'Routes', rows: routes },
      ];
      await write.shareReportPdf(`${TITLE} (${shown.length})`, sections, FILE);
    } else {
      const sheets = [
        { name: 'Report info', rows: reportInfo(legs) },
        { name: 'Routes', rows: routes },
      ];
      await write.shareReportXlsx(sheets, FILE);
    }
  } catch (error) {
    await showAlert('Export failed', parseApiError(error, FAILURES[format]));
  }
}

function reportInfo({ shown, loaded, customer, truck }: LegExportData): readonly ReportRow[] {
  return [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['Report', TITLE],
    ['Customer filter', customer.trim() || 'All customers'],
    ['Truck filter', truck.trim() || 'All trucks'],
    ['Rows (after filter)', shown.length],
    ['Total loaded', loaded],
  ];
}
