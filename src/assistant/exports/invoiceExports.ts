import { runInSlices } from '@/core/actions/runInSlices';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';
import { assistantSendDocumentEmail } from '@/core/server-calls/reportMailCalls';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { FileRefusal } from '@/reports/writers/fileFailure';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { reportWriters } from '@/ui/lazy/reportWriters';

import { readList } from '../answers/reading/companyLists';
import type { ReportFormat } from '../requests/assistantAction';
import { exportRow, FORMAT_WORDS, onlyWith, whatsAppHint, willDo, wontDo } from './exportRow';

const sheets = lazyCode(async () => {
  const [{ buildInvoiceListSheet }, { buildReportXlsxBase64 }] = await Promise.all([
    import('@/reports/invoices/invoiceListSheet'),
    import('@/reports/writers/reportWorkbook'),
  ]);
  return { buildInvoiceListSheet, buildReportXlsxBase64 };
});

const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const refusal = onlyWith('invoices', 'Your role cannot access invoices.');

/** Those that are paid say so themselves; a part of them never passes for all. */
export async function loadInvoiceRows(token: string, filter: InvoiceFilter): Promise<readonly JsonRecord[]> {
  if (filter === 'unpaid') return readList('/invoices/unpaid', token);
  const { rows, complete } = await fetchInvoicesListPaged(token);
  if (!complete) throw new FileRefusal('Not all invoices could be read. Try again.');
  return filter === 'paid' ? rows.filter(({ status }) => fieldText(status).toLowerCase() === 'paid') : rows;
}

function none(filter: InvoiceFilter, purpose: string): string {
  return `No ${filter === 'all' ? '' : `${filter} `}invoices to ${purpose}.`;
}

function fileBase(filter: InvoiceFilter): string {
  return safeExportFileBase(filter === 'all' ? 'invoices' : `invoices-${filter}`);
}

function invoiceExport<Kind extends 'export_invoices_pdf' | 'export_invoices_excel' | 'export_invoices_picture'>(
  format: Exclude<ReportFormat, 'csv'>,
) {
  return exportRow<Kind>({
    refusal,
    async preview({ invoiceFilter: filter }, token) {
      const { length: count } = await loadInvoiceRows(token, filter);
      if (count === 0) return wontDo(none(filter, 'export'));
      return willDo(`Nita-export invoice list (${filter}) — ${count} row(s) as ${FORMAT_WORDS[format]}.`);
    },
    async run({ invoiceFilter: filter }, token, options) {
      const invoices = await loadInvoiceRows(token, filter);
      if (invoices.length === 0) return { message: none(filter, 'export') };
      const [{ buildInvoiceListSheet }, { shareTables }] = await Promise.all([sheets.load(), reportWriters.load()]);
      const tables = [{ heading: 'Invoices', rows: await runInSlices(buildInvoiceListSheet(invoices)) }];
      const shared = await shareTables(`Invoices — ${filter}`, tables, fileBase(filter), format, { landscape: true });
      const how = { XLSX: 'to Excel', CSV: 'to CSV', PDF: 'to PDF', picture: 'as picture' }[shared];
      const hint = whatsAppHint(options, ' Pick WhatsApp on the share sheet.');
      return { message: `Exported ${invoices.length} invoice row(s) ${how} (${filter}).${hint}`, exported: true };
    },
  });
}

export const invoicesPdf = invoiceExport<'export_invoices_pdf'>('pdf');
export const invoicesExcel = invoiceExport<'export_invoices_excel'>('xlsx');
export const invoicesPicture = invoiceExport<'export_invoices_picture'>('picture');

/** The server mails it to the company's own mailbox. */
export const invoiceMail = exportRow<'email_invoices'>({
  signIn: 'Please sign in again.',
  refusal,
  async preview({ invoiceFilter: filter }, token) {
    const { length: count } = await loadInvoiceRows(token, filter);
    if (count === 0) return wontDo(none(filter, 'email'));
    return willDo(
      'Nitatumia barua pepe invoice list:',
      `Filter: ${filter}`,
      `Rows: ${count} (Excel)`,
      `To: ${ASSISTANT_EMAIL_TO}`,
    );
  },
  async run({ invoiceFilter: filter }, token) {
    const invoices = await loadInvoiceRows(token, filter);
    const count = invoices.length;
    if (count === 0) return { message: none(filter, 'email') };
    const { buildInvoiceListSheet, buildReportXlsxBase64 } = await sheets.load();
    const rows = await runInSlices(buildInvoiceListSheet(invoices));
    const { to } = await assistantSendDocumentEmail(token, {
      subject: `[QIM] Invoices — ${filter}`,
      text: `Invoice list (${filter}) — ${count} row(s).\n\n— HARBO Duzadezoz Assistant`,
      attachments: [
        {
          filename: `${fileBase(filter)}.xlsx`,
          content_base64: await buildReportXlsxBase64([{ name: 'Invoices', rows }]),
          content_type: XLSX_TYPE,
        },
      ],
    });
    const mailbox = fieldText(to) || ASSISTANT_EMAIL_TO;
    return { message: `Emailed ${count} invoice row(s) (${filter}) to ${mailbox} as Excel.`, exported: true };
  },
});
