/*
 * Turns the found expenses of a truck, or a single one, into an Excel, PDF or picture file and
 * passes it to the matching report writer. Excel and PDF share a table with one row per expense,
 * and pictures get labelled lines instead. The exports of the whole result start with a summary of
 * the truck, search, counts and totals, which the caller supplies already filtered and summed.
 * Nothing is caught here, so a failed export reaches the caller.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readExpenseRowTotalTzs } from '@/records/expenses/expense';
import { readExpenseRowPayee, readExpenseRowPostedBy, readExpenseRowTruck } from '@/records/expenses/expenseNames';
import { readMonthlyExpenseDate } from '@/records/expenses/monthly/monthlyExpenses';
import type { ReportPictureRow } from '@/reports/sharing/pictureLines';
import { sharePlainBankDetailImageWeb } from '@/reports/sharing/webPictures';
import { formatExportDateCell, formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import {
  formatExpenseLineRoute,
  formatWholeTzs,
  readExpenseLineRoute,
  readExpenseLineType,
  type TruckExpenseKind,
} from './truckExpenseLine';

export type ExpenseExportFormat = 'xlsx' | 'pdf' | 'picture';

export interface TruckExpenseSearchExportInput {
  readonly truckLabel: string;
  readonly searchQuery: string;
  readonly routeRows: readonly JsonRecord[];
  readonly indirectRows: readonly JsonRecord[];
  /** The same totals as on the screen. */
  readonly routeTotal: number;
  readonly indirectTotal: number;
}

/**
 * The order must match the cells in `exportLine`, since the two are joined by position alone. A
 * new column needs its place in both.
 */
const HEADER = [
  'Kind',
  'Type',
  'Amount (TZS)',
  'Date',
  'Posted by',
  'Supplier / bank',
  'Truck',
  'Route from',
  'Route to',
  'Trip',
  'Status',
  'Paid (TZS)',
  'Unpaid (TZS)',
  'Narration',
  'Expense id',
] as const;
const NARRATION = fieldList('description', 'narration', 'narrative');
const ID = fieldList('id', 'expense_id');
/**
 * Applies to pictures only. The table carries the narration in full.
 */
const LONGEST_NARRATION = 120;
const MOST_PICTURED = 40;
const NOT_RECORDED = 'Not recorded';
/**
 * Drawn above each expense in a picture of the whole result, to set it apart from the one before.
 */
const RULE: ReportPictureRow = { label: '────────', value: '────────' };

/**
 * Exports the whole result. The picture returns early, because it uses neither the summary rows
 * nor the table.
 */
export async function shareTruckExpenseSearchAll(
  input: TruckExpenseSearchExportInput,
  format: ExpenseExportFormat,
): Promise<void> {
  const { truckLabel } = input;
  const fileBase = fileStem(truckLabel, 'all');
  const title = `Expense search — ${truckLabel}`;
  if (format === 'picture') return sharePlainBankDetailImageWeb(title, picturedSearch(input), fileBase);
  const summary = summaryRows(input);
  // Route expenses come first, then indirect ones, with the Kind column telling them apart under
  // one header.
  const lines = [
    HEADER,
    ...input.routeRows.map((row) => exportLine(row, 'route')),
    ...input.indirectRows.map((row) => exportLine(row, 'indirect')),
  ];
  if (format === 'pdf') {
    const sections = [
      { heading: 'Summary', rows: summary },
      { heading: 'Expenses', rows: lines },
    ];
    return shareReportPdf(title, sections, fileBase);
  }
  // The summary gets a sheet of its own, so the header is the first row of the expenses sheet.
  const sheets = [
    { name: 'Meta', rows: summary },
    { name: 'Expenses', rows: lines, preserveAmountDisplayStrings: true },
  ];
  return shareReportXlsx(sheets, fileBase, { reportTitle: `Expenses — ${truckLabel}` });
}

/**
 * Exports one expense. The type of the expense goes into the title and the file name, so exports
 * of different types for one truck can be told apart.
 */
export async function shareTruckExpenseSearchOne(
  row: JsonRecord,
  kind: TruckExpenseKind,
  truckLabel: string,
  format: ExpenseExportFormat,
): Promise<void> {
  const type = readExpenseLineType(row, kind);
  const title = `${type} — ${truckLabel}`;
  // Runs of spaces become one underscore before the cut to 24 characters: "Fuel top up" gives
  // "Fuel_top_up".
  const fileBase = fileStem(truckLabel, type.replace(/\s+/g, '_').slice(0, 24));
  const generated = formatExportGeneratedDate();
  if (format === 'picture') {
    // The place is fixed at 1, so the first line of a fuel expense reads "1. Fuel".
    const lines = [{ label: 'Truck', value: truckLabel }, ...pictureLines(row, kind, 1)];
    return sharePlainBankDetailImageWeb(title, [...lines, { label: 'Generated', value: generated }], fileBase);
  }
  const lines = [HEADER, exportLine(row, kind)];
  if (format === 'pdf') return shareReportPdf(title, [{ heading: 'Expense detail', rows: lines }], fileBase);
  // Rows here may differ in length. The last one has a single empty cell and serves as a blank
  // line.
  const meta: readonly ReportRow[] = [
    ['Single expense export'],
    ['Truck', truckLabel],
    ['Type', type],
    ['Posted by', readExpenseRowPostedBy(row) || '—'],
    ['Generated', generated],
    [''],
  ];
  const sheets = [
    { name: 'Meta', rows: meta },
    { name: 'Expense', rows: lines, preserveAmountDisplayStrings: true },
  ];
  return shareReportXlsx(sheets, fileBase, { reportTitle: title });
}

/**
 * Returns 15 cells in the order of `HEADER`. An empty value must keep its cell, or the later ones
 * would slide under the wrong headings.
 */
function exportLine(row: JsonRecord, kind: TruckExpenseKind): ReportRow {
  const { from, to, trip } = readExpenseLineRoute(row);
  return [
    kind === 'route' ? 'Route' : 'Indirect / monthly',
    readExpenseLineType(row, kind),
    String(readExpenseRowTotalTzs(row)),
    formatExportDateCell(readMonthlyExpenseDate(row)),
    readExpenseRowPostedBy(row) || '—',
    readExpenseRowPayee(row),
    readExpenseRowTruck(row),
    from,
    to,
    trip,
    fieldText(row.status),
    fieldText(row.paid_amount),
    fieldText(row.unpaid_amount),
    firstFilledText(row, NARRATION),
    firstFilledText(row, ID),
  ];
}

/**
 * A search of only spaces filters nothing on the screen, so it is described here as all loaded
 * lines.
 */
function searchText({ searchQuery }: TruckExpenseSearchExportInput): string {
  return searchQuery.trim() || '(all loaded lines)';
}

function summaryRows(input: TruckExpenseSearchExportInput): readonly ReportRow[] {
  return [
    ['Truck expense search export'],
    ['Truck', input.truckLabel],
    ['Search', searchText(input)],
    ['Route lines', input.routeRows.length],
    ['Route total (TZS)', String(input.routeTotal)],
    ['Indirect lines', input.indirectRows.length],
    ['Indirect total (TZS)', String(input.indirectTotal)],
    ['Generated', formatExportGeneratedDate()],
    [''],
  ];
}

/**
 * Puts the summary first, then at most 40 expenses. With 30 route and 25 indirect ones, it draws
 * all 30 and the first 10 indirect, and ends with "Showing first 40 of 55" and a pointer to the
 * other formats.
 */
function picturedSearch(input: TruckExpenseSearchExportInput): readonly ReportPictureRow[] {
  const { routeRows, indirectRows } = input;
  // Each row keeps its kind, because the joined list is cut and numbered as one and the kind still
  // decides the name of an unnamed expense.
  const all = [
    ...routeRows.map((row) => ({ row, kind: 'route' }) as const),
    ...indirectRows.map((row) => ({ row, kind: 'indirect' }) as const),
  ];
  const cut = `Showing first ${MOST_PICTURED} of ${all.length}. Export PDF or Excel for the full list.`;
  return [
    { label: 'Truck', value: input.truckLabel },
    { label: 'Search', value: searchText(input) },
    { label: 'Route lines', value: String(routeRows.length) },
    { label: 'Route total (TZS)', value: formatWholeTzs(input.routeTotal) },
    { label: 'Indirect lines', value: String(indirectRows.length) },
    { label: 'Indirect total (TZS)', value: formatWholeTzs(input.indirectTotal) },
    { label: 'Generated', value: formatExportGeneratedDate() },
    ...all.slice(0, MOST_PICTURED).flatMap(({ row, kind }, index) => [RULE, ...pictureLines(row, kind, index + 1)]),
    ...(all.length > MOST_PICTURED ? [{ label: 'Note', value: cut }] : []),
  ];
}

/**
 * Gives four to six lines. Amount, date, poster and supplier always have some text, while an empty
 * route or narration is dropped by the filter at the end.
 */
function pictureLines(row: JsonRecord, kind: TruckExpenseKind, place: number): readonly ReportPictureRow[] {
  const route = formatExpenseLineRoute(readExpenseLineRoute(row));
  const narration = firstFilledText(row, NARRATION).slice(0, LONGEST_NARRATION);
  return [
    { label: `${place}. ${readExpenseLineType(row, kind)}`, value: formatWholeTzs(readExpenseRowTotalTzs(row)) },
    { label: 'Date', value: formatExportDateCell(readMonthlyExpenseDate(row)) || NOT_RECORDED },
    { label: 'Posted by', value: readExpenseRowPostedBy(row) || NOT_RECORDED },
    { label: 'Supplier / bank', value: readExpenseRowPayee(row) || NOT_RECORDED },
    { label: 'Route', value: route },
    { label: 'Narration', value: narration },
  ].filter(({ value }) => value !== '');
}

/**
 * The label "T 123 ABC" with the suffix "all" gives "expense-search-T_123_ABC-all", which then
 * goes through the shared file name function. A blank label becomes "truck".
 */
function fileStem(truckLabel: string, suffix: string): string {
  const label = truckLabel.trim().replace(/\s+/g, '_') || 'truck';
  return safeExportFileBase(`expense-search-${label}-${suffix}`);
}
