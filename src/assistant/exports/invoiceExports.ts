/*
 * Reads the invoices that match a filter, a search and a period, then shares them as PDF, Excel or
 * picture, or mails them as an Excel attachment. Each handler pairs a preview, which counts the
 * rows and says what would happen, with a run that reads the rows again and does it. Both answer
 * with the same sentence when nothing matches. The code that builds sheets is loaded by the run,
 * so a preview does without it.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { assistantSendDocumentEmail } from '@/core/server-calls/reportMailCalls';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { InvoiceRequest, ReportFormat } from '../requests/assistantAction';
import {
  buildActionPreview,
  buildRefusedPreview,
  createExportHandler,
  createModuleAccessRefusal,
  MAIL_RECIPIENT_LABEL,
  REPORT_FORMAT_LABELS,
  whatsAppHint,
} from './createExportHandler';
import { loadModuleRows } from './moduleRows';

/**
 * Dynamic imports start when this function is called, and Promise.all lets the three modules load
 * side by side.
 */
const sheets = lazyCode(async () => {
  const [{ buildInvoiceListSheet }, { buildReportXlsxBase64 }, { withTotals }] = await Promise.all([
    import('@/reports/invoices/invoiceListSheet'),
    import('@/reports/writers/reportWorkbook'),
    import('@/reports/writers/tableTotals'),
  ]);
  return { buildInvoiceListSheet, buildReportXlsxBase64, withTotals };
});

const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const refusal = createModuleAccessRefusal('invoices', 'Your role cannot access invoices.');

/**
 * Preview and run both read through here, so they count by the same conditions.
 */
const readInvoices = (token: string, asked: InvoiceRequest) =>
  loadModuleRows(token, { moduleId: 'invoices', ...asked });

/** For example "unpaid, Kopa Ridge". */
function nameOf({ invoiceFilter, searchQuery, period }: InvoiceRequest): string {
  return joinFilled([invoiceFilter, searchQuery, period?.name], ', ');
}

/**
 * With 'unpaid', "Kopa Ridge" and 'export' this gives: No unpaid invoices of "Kopa Ridge" to
 * export. The filter 'all' is left unsaid: No invoices to export.
 */
function none({ invoiceFilter: filter, searchQuery }: InvoiceRequest, purpose: string): string {
  const whose = searchQuery ? ` of "${searchQuery}"` : '';
  return `No ${filter === 'all' ? '' : `${filter} `}invoices${whose} to ${purpose}.`;
}

/**
 * No extension is added here: the mail appends .xlsx itself, and shareTables gets the bare name
 * along with the format.
 */
function fileBase({ invoiceFilter, searchQuery }: InvoiceRequest): string {
  return safeExportFileBase(joinFilled(['invoices', invoiceFilter === 'all' ? '' : invoiceFilter, searchQuery], '-'));
}

/** Columns that fit into a picture and into the chat. */
const SHORT = ['Invoice #', 'Customer', 'Unpaid TZS', 'Unpaid USD', 'Invoice date'];

export async function buildShortInvoiceTable(invoices: readonly JsonRecord[]): Promise<readonly ReportRow[]> {
  const { buildInvoiceListSheet } = await sheets.load();
  // The first row of the sheet is its header. An empty sheet falls back to an empty header, and
  // the table is then just the SHORT row.
  const [header = [], ...rows] = await runInSlices(buildInvoiceListSheet(invoices));
  // Columns are found by their header text, so SHORT must match the wording of the sheet exactly.
  // A name that isn't there gives place -1, and its column stays blank instead of failing.
  const places = SHORT.map((name) => header.indexOf(name));
  return [SHORT, ...rows.map((cells) => places.map((place) => cells[place] ?? ''))];
}

/**
 * Kind and format are separate arguments that the compiler doesn't tie together, so the three
 * handlers below must pair them rightly. CSV is excluded because fileOf sends it to export_data.
 */
function invoiceExport<Kind extends 'export_invoices_pdf' | 'export_invoices_excel' | 'export_invoices_picture'>(
  format: Exclude<ReportFormat, 'csv'>,
) {
  return createExportHandler<Kind>({
    refusal,
    async preview(asked, token) {
      const { length: count } = await readInvoices(token, asked);
      if (count === 0) return buildRefusedPreview(none(asked, 'export'));
      return buildActionPreview(
        `Nita-export invoice list (${nameOf(asked)}) — ${count} row(s) as ${REPORT_FORMAT_LABELS[format]}.`,
      );
    },
    async run(asked, token, options) {
      const invoices = await readInvoices(token, asked);
      // Checked again, since the rows may have changed after the preview.
      if (invoices.length === 0) return { message: none(asked, 'export') };
      const [{ buildInvoiceListSheet, withTotals }, { shareTables }] = await Promise.all([
        sheets.load(),
        reportWriters.load(),
      ]);
      // A picture gets the five SHORT columns, the other formats the full sheet.
      const rows = await (format === 'picture'
        ? buildShortInvoiceTable(invoices)
        : runInSlices(buildInvoiceListSheet(invoices)));
      // Totals are added for PDF alone; Excel and picture get the plain rows.
      const tables = [{ heading: 'Invoices', ...(format === 'pdf' ? withTotals(rows) : { rows }) }];
      const shared = await shareTables(`Invoices — ${nameOf(asked)}`, tables, fileBase(asked), format, {
        landscape: true,
      });
      // The wording follows the format that shareTables reports back, not the one asked for, so
      // the message names what was really made.
      const how = { XLSX: 'to Excel', CSV: 'to CSV', PDF: 'to PDF', picture: 'as picture' }[shared];
      const hint = whatsAppHint(options, ' Pick WhatsApp on the share sheet.');
      return {
        message: `Exported ${invoices.length} invoice row(s) ${how} (${nameOf(asked)}).${hint}`,
        exported: true,
      };
    },
  });
}

export const invoicesPdfHandler = invoiceExport<'export_invoices_pdf'>('pdf');
export const invoicesExcelHandler = invoiceExport<'export_invoices_excel'>('xlsx');
export const invoicesPictureHandler = invoiceExport<'export_invoices_picture'>('picture');

/** Mails the invoice list to the company's own mailbox. */
export const invoiceMailHandler = createExportHandler<'email_invoices'>({
  signIn: 'Please sign in again.',
  refusal,
  async preview(asked, token) {
    const { length: count } = await readInvoices(token, asked);
    if (count === 0) return buildRefusedPreview(none(asked, 'email'));
    return buildActionPreview(
      'Nitatumia barua pepe invoice list:',
      `Filter: ${nameOf(asked)}`,
      `Rows: ${count} (Excel)`,
      `To: ${MAIL_RECIPIENT_LABEL}`,
    );
  },
  async run(asked, token) {
    const invoices = await readInvoices(token, asked);
    const count = invoices.length;
    if (count === 0) return { message: none(asked, 'email') };
    const { buildInvoiceListSheet, buildReportXlsxBase64 } = await sheets.load();
    const rows = await runInSlices(buildInvoiceListSheet(invoices));
    // The workbook is built while the arguments are put together, before the call is made: if
    // building it fails, no mail goes out.
    const { to } = await assistantSendDocumentEmail(token, {
      subject: `[QIM] Invoices — ${nameOf(asked)}`,
      text: `Invoice list (${nameOf(asked)}) — ${count} row(s).\n\n— HARBO Duzadezoz Assistant`,
      attachments: [
        {
          filename: `${fileBase(asked)}.xlsx`,
          content_base64: await buildReportXlsxBase64([{ name: 'Invoices', rows }]),
          content_type: XLSX_TYPE,
        },
      ],
    });
    // Names the mailbox the server reports, and the configured one where the reply holds no text
    // for it.
    const mailbox = fieldText(to) || ASSISTANT_EMAIL_TO;
    return { message: `Emailed ${count} invoice row(s) (${nameOf(asked)}) to ${mailbox} as Excel.`, exported: true };
  },
});
