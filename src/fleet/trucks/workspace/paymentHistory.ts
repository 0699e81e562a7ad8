/*
 * Builds an invoice's payment history as table rows and shares it as a PDF or a workbook. Both
 * formats come from the same two sections, a summary and the payments, so their figures agree.
 * `sharePaymentHistory` takes the sections apart by position, so their order matters.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceCustomerName, readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import {
  formatPaymentDate,
  paymentDestinationDetail,
  paymentDestinationKind,
  readPaymentTypeName,
} from './truckInvoicePayments';

type Rows = readonly JsonRecord[];

/**
 * The seven columns must keep the order of the cells in `buildInvoicePaymentHistorySheet` and
 * `NO_PAYMENTS`, because rows are matched to headers by position only.
 */
export const INVOICE_PAYMENT_HISTORY_HEADERS: ReportRow = [
  '#',
  'Payment date',
  'Amount TZS',
  'Amount USD',
  'Paid via',
  'Destination (bank or supplier)',
  'Description',
];
const NO_PAYMENTS: ReportRow = [
  '—',
  '—',
  '',
  '',
  '',
  'No payment rows in this record.',
  'Open the invoice and tap “Reload full detail” to load its payments.',
];
const LONGEST_DESCRIPTION = 500;

export function buildInvoicePaymentHistorySheet(payments: Rows): readonly ReportRow[] {
  const rows = payments.map((payment, place) => [
    place + 1,
    formatPaymentDate(payment),
    fieldText(payment.amount_paid),
    fieldText(payment.amount_paid_usd),
    readPaymentTypeName(payment) || paymentDestinationKind(payment),
    paymentDestinationDetail(payment),
    fieldText(payment.description).slice(0, LONGEST_DESCRIPTION),
  ]);
  // An empty history still gives two rows, the headers and the notice. The "Payment lines" figure
  // in the summary counts the payments themselves and says 0 then.
  return [INVOICE_PAYMENT_HISTORY_HEADERS, ...(rows.length > 0 ? rows : [NO_PAYMENTS])];
}

export function buildInvoicePaymentHistoryPdfSections(invoice: JsonRecord, payments: Rows): readonly ReportSection[] {
  return [
    {
      heading: 'Summary',
      rows: [
        ['Field', 'Value'],
        ['Invoice #', readInvoiceNumber(invoice) || '—'],
        ['Customer', readInvoiceCustomerName(invoice) || '—'],
        ['Invoice date', readInvoiceDate(invoice) || '—'],
        ['Generated', formatExportGeneratedDate()],
        ['Payment lines', payments.length],
      ],
    },
    {
      heading: 'Payments (one row per recording; date and paid-to)',
      rows: buildInvoicePaymentHistorySheet(payments),
    },
  ];
}

export function sharePaymentHistory(invoice: JsonRecord, payments: Rows, format: 'pdf' | 'xlsx'): Promise<void> {
  // An invoice without a number is shared under the word "invoice", which gives the file base
  // `payments-invoice`.
  const number = readInvoiceNumber(invoice) || 'invoice';
  const fileBase = safeExportFileBase(`payments-${number}`);
  const sections = buildInvoicePaymentHistoryPdfSections(invoice, payments);
  if (format === 'pdf') return shareReportPdf(`Payments of invoice ${number}`, sections, fileBase);
  // The names follow the order of the sections, summary first, whereas the workbook puts the
  // payments sheet first.
  const [summary, history] = sections.map(({ rows }) => rows);
  return shareReportXlsx(
    [
      { name: 'Payments', rows: history ?? [] },
      { name: 'Summary', rows: summary ?? [] },
    ],
    fileBase,
  );
}
