/*
 * Turns invoice rows into workbooks that open with a summary sheet, followed by one sheet of
 * invoices per group. Both builders normalize the rows, group them by customer or by registration
 * name, and make one summary line per group. `workbook` then builds the group sheets and gives
 * them unique titles. The same VAT test goes to the summary lines and to the sheets, so they agree
 * on which invoices get VAT and whether the VAT columns exist.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { amountCell, type ReportCell, type ReportRow, type ReportSheet } from '@/reports/writers/reportModel';

import {
  allocateUniqueExcelSheetTitle,
  customerGroupKey,
  exportMoneyCell,
  groupInvoices,
  type InvoiceGroup,
  registrationNameGroupKey,
} from './exportCells';
import {
  buildInvoiceListSheet,
  calculateExportVat,
  type ExportVatTest,
  normalizeInvoicesForExport,
} from './invoiceListSheet';

type Workbook = Generator<void, readonly ReportSheet[]>;

/**
 * Header, field and currency of each summed column. The header row and the lines below it both
 * follow this order. `as const` keeps the currencies as literal types, which `exportMoneyCell`
 * requires.
 */
const SUMS = [
  ['Total TZS (sum)', 'total_amount', 'TZS'],
  ['Paid TZS (sum)', 'paid_amount', 'TZS'],
  ['Unpaid TZS (sum)', 'unpaid_amount', 'TZS'],
  ['Total USD (sum)', 'total_amount_usd', 'USD'],
  ['Paid USD (sum)', 'paid_amount_usd', 'USD'],
  ['Unpaid USD (sum)', 'unpaid_amount_usd', 'USD'],
] as const;
const VAT_SUMS = [
  'VAT base TZS (export, sum)',
  'VAT 18% TZS (export, sum)',
  'Total inc. VAT TZS (export, sum)',
] as const;

const NO_INVOICES = 'No invoice rows in this export (adjust filters and try again).';
const GROUPING =
  'Grouped by Cargo customer (Customer column). Billed registration / Invoice name stays on each line and on customer sheets.';
const DOLLARS =
  "The TZS sums already include dollar invoices, converted at their rate. Don't add the USD sums to them.";

/** A summary of what each customer was billed, has paid and still owes, and a sheet of invoices for each customer. */
export function* buildInvoiceListExcelSheetsSummaryByCustomer(
  rows: readonly JsonRecord[],
  hasVat: ExportVatTest,
  intro: readonly ReportRow[],
): Workbook {
  if (rows.length === 0) return [{ name: 'Summary', rows: [...intro, [''], [NO_INVOICES]] }];
  // Grouping has to wait for the uniform field names, since the key functions read those.
  const invoices = yield* normalizeInvoicesForExport(rows);
  const groups = groupInvoices(invoices, customerGroupKey);
  // The total reuses this function with all invoices as one group, so its columns match those of
  // the lines above it.
  const line = ({ name, invoices: members }: InvoiceGroup): ReportRow => [
    name,
    countCell(members),
    ...SUMS.map(([, field, currency]) => exportMoneyCell(sumOf(members, field), currency)),
    ...vatSums(members, hasVat),
  ];
  const summary = [
    ...intro,
    [''],
    [GROUPING],
    ...(sumOf(invoices, 'total_amount_usd') > 0 ? [[DOLLARS]] : []),
    [''],
    ['Customer', 'Invoice count', ...SUMS.map(([header]) => header), ...(hasVat ? VAT_SUMS : [])],
    ...groups.map(line),
    line({ name: 'TOTAL (all customers)', invoices }),
  ];
  return yield* workbook(summary, groups, hasVat);
}

/** A summary of what one customer owes to each registration name, and a sheet of invoices for each name. */
export function* buildInvoiceListExcelSheetsCustomerAllUnpaidTzsByRegistrationName(
  rows: readonly JsonRecord[],
  hasVat: ExportVatTest,
  intro: readonly ReportRow[],
): Workbook {
  const invoices = yield* normalizeInvoicesForExport(rows);
  const groups = groupInvoices(invoices, registrationNameGroupKey);
  // A credit counts as 0, so it doesn't reduce what is owed on other invoices: 503 and -20 give
  // 503.
  const line = ({ name, invoices: members }: InvoiceGroup): ReportRow => [
    name,
    countCell(members),
    exportMoneyCell(sumOf(members, 'unpaid_amount', (unpaid) => Math.max(0, unpaid))),
    ...vatSums(members, hasVat),
  ];
  // Without invoices there are no groups, and the summary ends with its header row.
  const summary = [
    ...intro,
    [''],
    ['Registration name', 'Invoice count', 'Unpaid TZS (sum)', ...(hasVat ? VAT_SUMS : [])],
    ...groups.map(line),
    ...(groups.length > 0 ? [line({ name: 'Total (all registration names)', invoices })] : []),
  ];
  return yield* workbook(summary, groups, hasVat);
}

function* workbook(summary: readonly ReportRow[], groups: readonly InvoiceGroup[], hasVat: ExportVatTest): Workbook {
  // The summary takes its title first, so it is the customer called "Summary" who gets
  // "Summary~2".
  const taken = new Set<string>();
  const sheets = [{ name: allocateUniqueExcelSheetTitle('Summary', taken), rows: summary }];
  for (const { name, invoices } of groups) {
    const rows = yield* buildInvoiceListSheet(invoices, hasVat);
    sheets.push({ name: allocateUniqueExcelSheetTitle(name, taken), rows });
  }
  return sheets;
}

function countCell({ length }: readonly JsonRecord[]): ReportCell {
  return amountCell(String(length), length);
}

/**
 * `counted` can change each amount before it is added. A missing amount adds 0, so a sum over
 * unknown amounts shows as 0 and not as an empty cell.
 */
function sumOf(invoices: readonly JsonRecord[], field: string, counted = (amount: number) => amount): number {
  return invoices.reduce((sum, invoice) => sum + counted(parseMoneyForExport(invoice[field]) ?? 0), 0);
}

function vatSums(invoices: readonly JsonRecord[], hasVat: ExportVatTest): readonly ReportCell[] {
  // No cells at all, to match a header row without `VAT_SUMS`.
  if (!hasVat) return [];
  const sums = { base: 0, vat: 0, total: 0 };
  // Adds up the VAT of single invoices instead of taking it from the summed base, so the sum
  // matches the rounded amounts on the sheets: 503 twice gives 91 + 91 = 182.
  for (const invoice of invoices) {
    const vat = calculateExportVat(invoice, hasVat);
    if (!vat) continue;
    sums.base += vat.base;
    sums.vat += vat.vat;
    sums.total += vat.total;
  }
  return [sums.base, sums.vat, sums.total].map((sum) => exportMoneyCell(sum));
}
