/*
 * Builds the invoice list as rows of cells, with a pause after each invoice so that a long export
 * can give way to other work. `COLUMNS` pairs a header with its reader and produces both the
 * header row and the data rows, which keeps them aligned. An `ExportVatTest` steers the VAT: null
 * drops the three VAT columns, while a function keeps them and decides per invoice whether they
 * are filled. `calculateExportVat` holds that rule for the list and for the sums in the workbook
 * summaries.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { cell, parseMoneyForExport } from '@/records/invoices/invoiceCells';
import {
  normalizeInvoiceListRow,
  normalizeInvoiceListRowForExport,
  type RegistrationNameLookup,
} from '@/records/invoices/invoiceListRow';
import { invoiceUnpaidOverdueDays } from '@/records/invoices/invoiceStatus';
import { invoiceSubmissionBadge } from '@/records/invoices/submissionBadge';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

import {
  computeInvoiceExportVatTzs,
  customerNameCell,
  exportMoneyCell,
  invoiceExportDate,
  invoiceNameColumn,
  routeFrom,
  routeTo,
  truckPlate,
  truckRegistrationName,
} from './exportCells';

/** Which unpaid invoices an exported file shows with 18 % VAT. The invoices on the server stay unchanged. */
export type InvoiceExportVatMode = 'none' | 'all_unpaid_tzs' | 'selected_unpaid_tzs';

/** Whether the exported file adds VAT to an invoice. Null for a file without VAT. */
export type ExportVatTest = ((invoice: JsonRecord) => boolean) | null;

type Column = readonly [header: string, read: (invoice: JsonRecord) => ReportCell];

const text = (name: string) => (invoice: JsonRecord) => cell(invoice, name);
const day = (name: string) => (invoice: JsonRecord) => formatExportDateCell(cell(invoice, name));
/**
 * Without a currency, `undefined` reaches `exportMoneyCell` and its default of TZS applies. A
 * missing amount stays null and gives an empty cell, unlike in the sums, where it counts as 0.
 */
const money = (name: string, currency?: 'USD') => (invoice: JsonRecord) =>
  exportMoneyCell(parseMoneyForExport(invoice[name]), currency);

const COLUMNS: readonly Column[] = [
  ['Invoice #', text('invoice_number')],
  ['Invoice date', invoiceExportDate],
  ['Invoice submitted', day('invoice_submitted_on')],
  ['Documents submitted', day('documents_submitted_on')],
  ['Follow-up date', day('follow_up_on')],
  ['Submission status', (invoice) => invoiceSubmissionBadge(invoice) ?? ''],
  ['Customer', customerNameCell],
  ['Truck', truckPlate],
  ['Truck registration name', truckRegistrationName],
  ['Route from', routeFrom],
  ['Route to', routeTo],
  ['Invoice name', invoiceNameColumn],
  ['Status', text('status')],
  ['Type', text('invoice_type')],
  ['Total TZS', money('total_amount')],
  ['Paid TZS', money('paid_amount')],
  ['Unpaid TZS', money('unpaid_amount')],
  ['Total USD', money('total_amount_usd', 'USD')],
  ['Paid USD', money('paid_amount_usd', 'USD')],
  ['Unpaid USD', money('unpaid_amount_usd', 'USD')],
];

const VAT_HEADERS = [
  'Amount TZS (VAT base, export only)',
  'VAT 18% (TZS, export only)',
  'Total TZS (inc. VAT, export only)',
];

/** VAT on the unpaid shilling amount. Null if the invoice gets no VAT. */
export function calculateExportVat(invoice: JsonRecord, hasVat: ExportVatTest) {
  const base = parseMoneyForExport(invoice.unpaid_amount) ?? 0;
  // `hasVat` is asked only if something is owed. An unpaid 503 gives a VAT of 91 and a total of
  // 594; a credit of -20 gives null.
  return base > 0 && hasVat?.(invoice) ? { base, ...computeInvoiceExportVatTzs(base) } : null;
}

/** The invoices with uniform field names. `names` supplies registration names that the rows only give as ids. */
export function* normalizeInvoicesForExport(
  rows: readonly JsonRecord[],
  names?: RegistrationNameLookup,
): Generator<void, readonly JsonRecord[]> {
  const invoices: JsonRecord[] = [];
  for (const row of rows) {
    invoices.push(names ? normalizeInvoiceListRowForExport(row, names) : normalizeInvoiceListRow(row));
    // No value is passed out here. The list arrives as the generator's return value.
    yield;
  }
  return invoices;
}

/** One row per invoice, in the given order. Run it with `runInSlices`. */
export function* buildInvoiceListSheet(
  invoices: readonly JsonRecord[],
  hasVat: ExportVatTest = null,
): Generator<void, readonly ReportRow[]> {
  // The VAT headers depend on `hasVat` being present, not on its answers, so they show even if no
  // invoice qualifies.
  const rows: ReportRow[] = [[...COLUMNS.map(([header]) => header), ...(hasVat ? VAT_HEADERS : [])]];
  for (const row of invoices) {
    // The rows may be raw or come from `normalizeInvoicesForExport`, so normalizing them a second
    // time must not change them.
    const invoice = normalizeInvoiceListRow(row);
    rows.push([...COLUMNS.map(([, read]) => read(invoice)), ...(hasVat ? vatCells(invoice, hasVat) : [])]);
    yield;
  }
  return rows;
}

function vatCells(invoice: JsonRecord, hasVat: ExportVatTest): readonly ReportCell[] {
  const vat = calculateExportVat(invoice, hasVat);
  // Three empty cells keep the row as wide as the header if this invoice gets no VAT.
  return vat ? [vat.base, vat.vat, vat.total].map((amount) => exportMoneyCell(amount)) : ['', '', ''];
}

/** The invoice list with one more column: how many days each unpaid invoice is overdue. */
export function* buildInvoiceListSheetWithOverdueDays(
  invoices: readonly JsonRecord[],
  hasVat: ExportVatTest,
): Generator<void, readonly ReportRow[]> {
  // `yield*` passes the pauses on and then hands over the finished rows. With the header split
  // off, the row at `place` belongs to the invoice at `place`; this relies on one row per invoice
  // in the same order.
  const [header = [], ...rows] = yield* buildInvoiceListSheet(invoices, hasVat);
  // NaN marks an invoice without a number of days. It can't be confused with a real 0, which is
  // shown as "0".
  const days = invoices.map((invoice) => invoiceUnpaidOverdueDays(invoice) ?? Number.NaN);
  return [
    [...header, 'Overdue days'],
    ...rows.map((row, place) => {
      const overdue = days[place] ?? Number.NaN;
      return [...row, Number.isNaN(overdue) ? '' : amountCell(String(overdue), overdue)];
    }),
  ];
}

export function formatInvoiceListExportVatSetting(mode: InvoiceExportVatMode): string {
  if (mode === 'none') return 'Off';
  const rows = mode === 'all_unpaid_tzs' ? 'all qualifying rows' : 'selected rows only';
  return `18% VAT on unpaid TZS — ${rows} (Amount / VAT / Total columns; export only, not saved)`;
}
