/*
 * Turns raw server records into rows of text and passes them on to be shared as a workbook. The
 * financial summary is a fixed list of labels and values on one sheet. The personal exports have a
 * sheet about the export itself and a table whose columns come from the records. Values taken from
 * records become text through plainCell, so missing and nested values look the same in both kinds.
 */
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import {
  currentPositionLabel,
  ownerPositionText,
  PROJECTED_POSITION_LABEL,
  resolveOwnerPositions,
} from '@/records/owners/ownerPositions';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

type Rows = readonly JsonRecord[];

/** Shares the figures of the report on one sheet, as the server sent them. */
export async function shareOwnerFinancialSummaryXlsx(root: JsonRecord, fileBase: string): Promise<void> {
  await shareReportXlsx(
    [{ name: 'Financial_summary', rows: financialSummaryRows(root) }],
    safeExportFileBase(fileBase),
  );
}

export function financialSummaryRows(root: JsonRecord): readonly ReportRow[] {
  const { positionWhenPaid, currentPosition } = resolveOwnerPositions(root);
  // Takes the first of the names whose value isn't null or missing. A profit of 0 is therefore
  // written as "0" and doesn't give way to net_profit.
  const sent = (...names: readonly string[]) =>
    plainCell(names.map((name) => root[name]).find((value) => (value ?? null) !== null));
  // Empty text if the server sent no first day. The two position rows depend on it as well as the
  // row for the date.
  const from = sent('report_period_from');
  // Some servers put the list of unpaid invoices into this field, others their total.
  const unpaid = typeof root.unpaid_invoices === 'object' ? '' : sent('unpaid_invoices');
  // The fallback for unpaid invoices works on text: an amount of 0 is "0", which is truthy and
  // stays, so only a missing or empty amount leads to the other field.
  return [
    ['Field', 'Value'],
    ['Income / sales (TZS)', sent('income')],
    ['Direct expenses (TZS)', sent('direct_expenses')],
    ['Indirect expenses (TZS)', sent('indirect_expenses')],
    ['Profit (TZS)', sent('profit', 'net_profit')],
    ['Personal revenue (TZS)', sent('personal_revenue')],
    ['Personal expenses (TZS)', sent('personal_expenses')],
    [PROJECTED_POSITION_LABEL, ownerPositionText(positionWhenPaid, from)],
    [currentPositionLabel(from), ownerPositionText(currentPosition, from)],
    ['Unpaid invoices (TZS)', sent('unpaid_invoices_amount') || unpaid],
    ['Total trucks', sent('total_trucks')],
    ['Report period from', from],
    ['Report period to', sent('report_period_to')],
    ['Owner id', sent('id')],
    ['Name', joinFilled([sent('first_name'), sent('last_name')], ' ')],
  ];
}

export function sharePersonalRevenuesXlsx(rows: Rows, rangeLabel: string, fileBase: string): Promise<void> {
  return sharePersonalRows('Personal revenues export', 'Personal_revenues', rows, rangeLabel, fileBase);
}

export function sharePersonalExpensesXlsx(rows: Rows, rangeLabel: string, fileBase: string): Promise<void> {
  return sharePersonalRows('Personal expenses export', 'Personal_expenses', rows, rangeLabel, fileBase);
}

async function sharePersonalRows(
  title: string,
  name: string,
  rows: Rows,
  rangeLabel: string,
  fileBase: string,
): Promise<void> {
  // The row with one empty cell leaves a blank line at the end of the sheet.
  const information = [[title], ['Range', rangeLabel], ['Generated', formatExportGeneratedDate()], ['']];
  const sheets = [
    { name: 'Meta', rows: information },
    { name, rows: flattenRowsToAoA(rows) },
  ];
  await shareReportXlsx(sheets, safeExportFileBase(fileBase));
}

/** A table with a column for every field that any row has. */
export function flattenRowsToAoA(rows: Rows): readonly (readonly string[])[] {
  // Without rows there are no field names either, so one cell says so instead of leaving an empty
  // sheet.
  if (rows.length === 0) return [['No data']];
  // The names are sorted so that the columns don't depend on which row comes first. Rows {b: 1}
  // and {a: 2, b: 3} give the heading a, b and then the lines '', '1' and '2', '3'.
  const names = [...new Set(rows.flatMap((row) => Object.keys(row)))].sort();
  return [names, ...rows.map((row) => names.map((name) => plainCell(row[name])))];
}

function plainCell(value: unknown): string {
  // Only null and undefined become empty. Zero and false are kept as "0" and "false".
  if (value === null || value === undefined) return '';
  // String() would turn a record into "[object Object]" and run the items of a list together, so
  // both are written as JSON.
  return isJsonRecord(value) || Array.isArray(value) ? JSON.stringify(value) : String(value);
}
