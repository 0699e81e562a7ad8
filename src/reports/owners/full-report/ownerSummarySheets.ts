/*
 * Takes the sheets of the owner's report and adds what the full report needs on top: period and
 * generation rows, a cash reconciliation, personal money, payments to the owner and warnings. Rows
 * are built from loosely shaped server records, by trying several field names for a column. An
 * amount missing from a record shows as text rather than 0, and a failed load of personal money
 * reads differently from an empty list. In the end every sheet passes through the same step, which
 * shortens ids and marks amount texts to be kept.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatWhole, formatWithCents } from '@/core/money/moneyText';
import { readIsoDay } from '@/core/time/readIsoDay';
import { reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import type { TruckOwnerReportInput } from '@/reports/owners/ownerReport';
import { buildTruckOwnerReportXlsxSheets } from '@/reports/owners/ownerReportSheets';
import { NOT_RECORDED, UNKNOWN_VALUE } from '@/reports/trucks/reportTable';
import { shortenUuids } from '@/reports/writers/compactUuids';
import { formatExportDateCell, formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { amountCell, type ReportCell, type ReportRow, type ReportSheet } from '@/reports/writers/reportModel';

import type { PeriodCashReconciliation } from './cashReconciliation';
import type { LedgerRowsResult } from './ledgerLoader';
import { readFirstNumber } from './ledgerRows';

export interface OwnerSummaryInput extends TruckOwnerReportInput {
  /** Only revenues and expenses of the period. */
  readonly personalRevenues: PersonalFinanceRows;
  readonly personalExpenses: PersonalFinanceRows;
  readonly warnings: readonly string[];
  /**
   * Null leaves the whole block of customer payments out of the summary.
   */
  readonly periodRecon: PeriodCashReconciliation | null;
}

export type PersonalFinanceRows = Pick<LedgerRowsResult, 'rows' | 'status' | 'error'>;
type PersonalKind = 'revenue' | 'expense';

/** The sheets of the owner's report, with personal revenues, personal expenses and payments to the owner added. */
export async function enhanceOwnerSummarySheets(input: OwnerSummaryInput): Promise<readonly ReportSheet[]> {
  // The builder's first two sheets are picked by position, so this depends on their order. The
  // personal and owner payment sheets go in after them, and its other sheets follow. If it returns
  // fewer than two, the absent one is undefined and dropped at the end.
  const [summary, trucks, ...others] = await runInSlices(buildTruckOwnerReportXlsxSheets(input));
  const ownLines = { autoFilter: true, freezeRows: 1 };
  const sheets: readonly (ReportSheet | undefined)[] = [
    summary && { ...summary, rows: summaryRows(input, summary.rows) },
    trucks,
    { name: 'Personal Revenue', rows: personalRows(input.personalRevenues, 'revenue'), ...ownLines },
    { name: 'Personal Expenses', rows: personalRows(input.personalExpenses, 'expense'), ...ownLines },
    { name: 'Owner Payments', rows: ownerPaymentRows(input.root), ...ownLines },
    ...others,
    input.warnings.length > 0 ? { name: 'Export Warnings', rows: warningRows(input.warnings) } : undefined,
  ];
  return sheets.flatMap((sheet) =>
    sheet ? [{ ...sheet, rows: shortenUuids(sheet.rows), preserveAmountDisplayStrings: true }] : [],
  );
}

/** Whole shillings. An unknown amount shows as "Not recorded", not as 0. */
export function moneyCell(value: number | null | undefined): ReportCell {
  if (typeof value !== 'number' || !Number.isFinite(value)) return NOT_RECORDED;
  // Rounds first, so that text and number agree: -1234.6 becomes -1235, shown as a minus sign
  // before the text of 1235. `formatWhole` thus never gets a value below 0.
  const whole = Math.round(value);
  return amountCell(whole < 0 ? `-${formatWhole(-whole)}` : formatWhole(whole), whole);
}

function summaryRows(input: OwnerSummaryInput, rows: readonly ReportRow[]): readonly ReportRow[] {
  const { ownerName, fromDate, toDate, periodRecon } = input;
  const period = reportPeriodPresentation(fromDate, toDate, '').value || 'All time';
  // The builder's own header row is dropped by `slice(1)`, since the header here replaces it.
  return [
    ['Field', 'Amount (TZS)', 'Notes'],
    ['Owner', ownerName, ''],
    ['Reporting period / as-of', period, 'Date basis matches Truck Owner Reports filters'],
    ['Generated (EAT)', formatExportGeneratedDate(), 'Single snapshot for all ZIP workbooks'],
    ...rows.slice(1),
    ...(periodRecon ? reconciliationRows(periodRecon) : []),
  ];
}

function reconciliationRows(cash: PeriodCashReconciliation): readonly ReportRow[] {
  // The order matters: "the line above" in a label means the row "Invoiced minus outstanding" just
  // before it. Amounts that aren't known show as text through `moneyCell`.
  return [
    [''],
    ['Customer payments and unpaid amounts', '', ''],
    ['Invoiced in the period', moneyCell(cash.invoicedOnInvoiceDateTzs), 'Invoices dated in the period'],
    [
      'Payments received in the period',
      moneyCell(cash.paymentsReceivedOnPaymentDateTzs),
      'Payments dated in the period, including those for older invoices',
    ],
    [
      'Paid so far on the invoices in the workbooks',
      moneyCell(cash.paidAmountOnIncludedRowsTzs),
      'Includes payments from outside the period, and older invoices that are listed because of their trip',
    ],
    ['Outstanding', moneyCell(cash.outstandingUnpaidTzs), 'Still unpaid at the end of the period'],
    [
      'Trip invoices from outside the period',
      moneyCell(cash.continuityInvoiceTotalTzs),
      `${cash.continuityInvoiceCount} invoice(s) dated outside the period, listed because of their trip`,
    ],
    [
      'Invoiced minus outstanding',
      moneyCell(cash.formulaReceivedTzs),
      'Calculated like "Received payments (customer)". Shows 0 if more is outstanding than was invoiced in the period',
    ],
    [
      'Payments received minus the line above',
      moneyCell(cash.formulaVsPaymentDateDeltaTzs),
      'Not 0 if some invoices were paid in a different period',
    ],
    [
      'Paid so far minus payments received in the period',
      moneyCell(cash.paidOnRowsVsPaymentDateDeltaTzs),
      'Payments on these invoices from before or after the period',
    ],
  ];
}

/**
 * `personalTxnRow` fills these columns by position, so a new column has to be added in both at the
 * same place.
 */
const personalTxnHeader: ReportRow = [
  'Date',
  'Reference / ID',
  'Description / category',
  'Payer / payee',
  'Supplier / account',
  'Original currency',
  'Amount',
  'Exchange rate',
  'Reporting amount (TZS)',
  'Posted by',
  'Posted at',
];
const PERSONAL_DATE = fieldList('revenue_date', 'expense_date', 'created_at');
const REFERENCE = fieldList('id', 'reference', 'receipt_number', 'voucher_number');
const DESCRIPTION: Readonly<Record<PersonalKind, FieldList>> = {
  revenue: fieldList('description', 'revenue_name', 'category', 'notes'),
  expense: fieldList('description', 'expense_name', 'category', 'notes'),
};
const PARTY = fieldList('payer_name', 'payee_name', 'counterparty', 'person_name', 'owner_name');
const ACCOUNT = fieldList('supplier_name', 'account_name', 'bank_name', 'account');
const CURRENCY = fieldList('currency', 'original_currency', 'expense_currency');
const ORIGINAL_AMOUNT = fieldList('original_amount', 'amount_original');
const DOLLARS = fieldList('usd_amount');
const RATE = fieldList('exchange_rate', 'fx_rate', 'rate');
const AMOUNT = fieldList('amount', 'total_amount');
const REPORTED = fieldList('reporting_amount_tzs');
const POSTED_BY = fieldList('added_by_name', 'posted_by_name', 'created_by_name', 'updated_by_name');
const POSTED_AT = fieldList('created_at', 'posted_at', 'updated_at');

function personalRows({ rows, status, error }: PersonalFinanceRows, kind: PersonalKind): readonly ReportRow[] {
  // Loaded rows win over an error, so a list that was read only in part is still shown.
  if (rows.length > 0) return [personalTxnHeader, ...rows.map((row) => personalTxnRow(row, kind))];
  const none = `No personal ${kind === 'revenue' ? 'revenue' : 'expenses'} in period`;
  const why =
    status === 'error'
      ? [
          'Failed to fetch',
          UNKNOWN_VALUE,
          `Load failed / forbidden — ${error || 'retry'}. Not the same as empty records.`,
        ]
      : [NOT_RECORDED, UNKNOWN_VALUE, none];
  // Pads the row to the width of the header: 3 cells of explanation and 8 empty ones make 11.
  return [personalTxnHeader, [...why, ...personalTxnHeader.slice(why.length).map(() => '')]];
}

export function personalTxnRow(record: JsonRecord, kind: PersonalKind): ReportRow {
  const text = (fields: FieldList) => firstFilledText(record, fields) || NOT_RECORDED;
  const { currency, amount, reported } = personalAmounts(record);
  return [
    readIsoDay(firstFilledText(record, PERSONAL_DATE)) || NOT_RECORDED,
    text(REFERENCE),
    text(DESCRIPTION[kind]),
    text(PARTY),
    text(ACCOUNT),
    currency,
    plainAmount(amount),
    text(RATE),
    plainAmount(reported),
    text(POSTED_BY),
    formatExportDateCell(firstFilledText(record, POSTED_AT)) || NOT_RECORDED,
  ];
}

/** The amount in its original currency, and the shilling amount in the books. */
function personalAmounts(record: JsonRecord) {
  // A record without currency counts as shillings, so its `amount` can go into both columns. Upper
  // case lets "tzs" match the comparison below.
  const currency = firstFilledText(record, CURRENCY).toUpperCase() || 'TZS';
  const booked = readFirstNumber(record, AMOUNT);
  const reported = readFirstNumber(record, REPORTED);
  const original = readFirstNumber(record, ORIGINAL_AMOUNT);
  // Some servers send `usd_amount` with every record, so 0 means that there is no dollar amount.
  const dollars = readFirstNumber(record, DOLLARS) || null;
  // With `usd_amount` 100 and `amount` 250000, this gives 100 USD and 250000 shillings. The dollar
  // amount decides here, whatever the currency field says. A record with an original amount never
  // gets to this case.
  if (original === null && dollars !== null) return { currency: 'USD', amount: dollars, reported: booked ?? reported };
  // A foreign amount must never appear in the shilling column.
  const isOnlyForeign = original === null && currency !== 'TZS';
  // With currency KES, `amount` 500 and nothing else, the amount is 500 and the shilling amount
  // null, shown as "Not recorded". With an original amount of 500 and `amount` 10000, the 10000 is
  // taken as shillings. `??` keeps a booked 0 instead of moving on.
  return {
    currency,
    amount: original ?? booked ?? reported,
    reported: isOnlyForeign ? reported : (booked ?? reported),
  };
}

/**
 * Unlike `moneyCell`, keeps cents, because the amount may be in a foreign currency. A known 0 is
 * shown as an amount, and only null becomes text.
 */
function plainAmount(amount: number | null): ReportCell {
  return amount === null ? NOT_RECORDED : amountCell(formatWithCents(amount), amount);
}

const LINE_DATE = fieldList('date');
const LINE_REFERENCE = fieldList('id', 'reference');
const LINE_DESCRIPTION = fieldList('description');
const LINE_AMOUNT = fieldList('debitTzs', 'debit_tzs', 'creditTzs', 'credit_tzs', 'amount');
const LINE_STATUS = fieldList('status');
const LINE_BUCKET = fieldList('bucket');
const LINE_DETAILS = fieldList('details');

/** Payments to the owner, found in the owner's statement. */
export function ownerPaymentRows(root: JsonRecord): readonly ReportRow[] {
  const { owner_statement: statement } = root;
  // A statement that isn't an object counts as one without lines, which leads to the row for no
  // payments below.
  const lines = isJsonRecord(statement) ? normalizeApiListResponse(statement.lines) : [];
  // Either field is enough, and the word may stand anywhere in it, in upper or lower case.
  // "Malipo" is Swahili for payments. A line in another bucket thus counts if its description says
  // "Payout March".
  const payments = lines.filter(
    (line) =>
      /payment/i.test(firstFilledText(line, LINE_BUCKET)) ||
      /payment|payout|malipo/i.test(firstFilledText(line, LINE_DESCRIPTION)),
  );
  const header = ['Date', 'Reference / ID', 'Description', 'Amount (TZS)', 'Status', 'Bucket', 'Details'];
  if (payments.length === 0) {
    return [
      header,
      [NOT_RECORDED, UNKNOWN_VALUE, 'No owner payment lines in this snapshot', '0', UNKNOWN_VALUE, UNKNOWN_VALUE, ''],
    ];
  }
  const text = (line: JsonRecord, fields: FieldList) => firstFilledText(line, fields) || NOT_RECORDED;
  return [
    header,
    ...payments.map((line) => [
      formatExportDateCell(firstFilledText(line, LINE_DATE)) || NOT_RECORDED,
      text(line, LINE_REFERENCE),
      text(line, LINE_DESCRIPTION),
      plainAmount(movedAmount(line)),
      text(line, LINE_STATUS),
      text(line, LINE_BUCKET),
      firstFilledText(line, LINE_DETAILS),
    ]),
  ];
}

/** Each line has a debit and a credit amount, and one of them is 0. */
function movedAmount(line: JsonRecord): number | null {
  // Looks for the first amount other than 0: debit 0 and credit 500 give 500. If all are 0 or
  // missing, the second read decides between 0, for a recorded zero, and null, for no amount at
  // all.
  return LINE_AMOUNT.map((field) => readFirstNumber(line, [field])).find(Boolean) ?? readFirstNumber(line, LINE_AMOUNT);
}

/**
 * Added only if there are warnings, so the closing advice has rows above it to refer to.
 */
function warningRows(warnings: readonly string[]): readonly ReportRow[] {
  return [
    ['Severity', 'Detail'],
    ...warnings.map((warning) => ['partial', warning]),
    ['', 'ZIP may be incomplete — retry after fixing the issues above.'],
  ];
}
