import { runInSlices } from '@/core/actions/runInSlices';
import { parseApiError } from '@/core/http/errorSentences';
import { countWithNoun } from '@/core/text/countWithNoun';
import { showAlert } from '@/platform/dialogs';
import type { ExportRangeText } from '@/reports/exportRanges';
import { buildRegistrationInvoicesSheetsByCustomer } from '@/reports/invoices/salesStatement';
import {
  buildRegistrationInvoicesPdfSections,
  registrationInvoicesExportFileStem,
} from '@/reports/invoices/salesStatementPdf';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import type { ReportWorkbookFile } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx, shareReportXlsxZip } from '@/reports/writers/workbookShare';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import {
  getRegistrationInvoiceRanges,
  invoiceLoadFailureMessage,
  loadRegistrationInvoices,
  loadRegistrationInvoicesForPeriod,
  type RegistrationName,
  registrationInvoicesSlice,
} from './registrationInvoices';
import { type SalesZipSelection, salesZipSlice } from './salesZip';

interface StatementOptions {
  readonly range: ExportRangeText;
  readonly includeVat: boolean;
}

async function statementWorkbook(
  { label }: RegistrationName,
  items: readonly Row[],
  { range: { from, to }, includeVat }: StatementOptions,
): Promise<ReportWorkbookFile> {
  const sheets = await runInSlices(
    buildRegistrationInvoicesSheetsByCustomer({
      items,
      registrationLabel: label,
      dateFrom: from,
      dateTo: to,
      includeVatOnTzsInvoices: includeVat,
    }),
  );
  return { name: registrationInvoicesExportFileStem(label, from, to), sheets };
}

/** Reloads the invoices. If that fails or there are none, tells the user and returns null. */
async function freshInvoices(list: OpenList, id: string): Promise<readonly Row[] | null> {
  const invoices = await loadRegistrationInvoices(list, id);
  if (invoices?.length !== 0) return invoices;
  void showAlert('Export', 'No invoices to export. Tap Load invoices first or adjust the date range.');
  return null;
}

export async function exportRegistrationInvoicesExcel(list: OpenList, registration: RegistrationName): Promise<void> {
  const range = getRegistrationInvoiceRanges(list, registration.id).applied;
  const includeVat = list.read(registrationInvoicesSlice).includeVatOnTzsInvoices;
  const invoices = await freshInvoices(list, registration.id);
  if (!invoices) return;
  try {
    const { name, sheets } = await statementWorkbook(registration, invoices, { range, includeVat });
    await shareReportXlsx(sheets, name);
  } catch {
    void showAlert('Export failed', 'Unable to create Excel file.');
  }
}

export async function exportRegistrationInvoicesPdf(list: OpenList, registration: RegistrationName): Promise<void> {
  const { id, label } = registration;
  const { from, to } = getRegistrationInvoiceRanges(list, id).applied;
  const invoices = await freshInvoices(list, id);
  if (!invoices) return;
  const head = [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['Registration', label],
    ['Registration ID', id],
    ['Invoice date range', from || to ? `${from || '…'} → ${to || '…'}` : 'All dates'],
    ['Rows', invoices.length],
  ];
  try {
    const sections = await runInSlices(buildRegistrationInvoicesPdfSections(invoices, to, head));
    const title = `Invoices — ${label} (${invoices.length})`;
    await shareReportPdf(title, sections, registrationInvoicesExportFileStem(label, from, to), { landscape: true });
  } catch (error) {
    void showAlert('Export failed', fileExportErrorMessage(error, 'Unable to create PDF.'));
  }
}

/** One workbook for each registration name that has invoices. Throws if the invoices of any name can't be loaded. */
export async function buildSalesZipFiles(
  { registrations, from, to }: SalesZipSelection,
  includeVat: boolean,
  invoicesOf: (registration: RegistrationName) => Promise<readonly Row[]>,
): Promise<readonly ReportWorkbookFile[]> {
  const files: ReportWorkbookFile[] = [];
  for (const registration of registrations) {
    const items = await invoicesOf(registration);
    if (items.length > 0) files.push(await statementWorkbook(registration, items, { range: { from, to }, includeVat }));
  }
  return files;
}

export async function exportRegistrationSalesZip(list: OpenList): Promise<void> {
  const { choice } = list.read(salesZipSlice);
  const { includeVatOnTzsInvoices } = list.read(registrationInvoicesSlice);
  let reading = '';
  try {
    const files = await buildSalesZipFiles(choice, includeVatOnTzsInvoices, async (registration) => {
      reading = registration.label;
      const invoices = await loadRegistrationInvoicesForPeriod(list, registration, choice, false);
      reading = '';
      return invoices;
    });
    if (files.length === 0) {
      const none =
        'No invoices found for any selected registration in this range. Widen the dates or pick other names.';
      void showAlert('ZIP export', none);
      return;
    }
    await shareReportXlsxZip(files, 'registration-invoices-by-name');
    const done = `ZIP downloaded with ${countWithNoun(files.length, 'Excel file')}. Each file has a Summary sheet plus one sheet per customer (one row per payment).`;
    void showAlert('Export successful', done);
  } catch (error) {
    const sentence = reading
      ? `${reading}: ${invoiceLoadFailureMessage(error)}`
      : parseApiError(error, "Couldn't create the ZIP.");
    void showAlert('ZIP export failed', sentence);
  }
}
