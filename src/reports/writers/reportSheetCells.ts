import { truncateText } from '@/core/text/cutText';
import { measureTextWidth } from './measureTextWidth';
import { isReportAmount, type ReportCell, type ReportRow, type ReportSheet, reportCellText } from './reportModel';
import { findLongestWord, isTotalRow } from './reportRows';
import { findSheetHeadings, isNoteRow, type SheetHeadings } from './sheetHeadings';

export type SheetCell = string | number;

/** A sheet's cells as they are written to the file, with the column widths and the formatting. */
export interface SheetContent {
  readonly rows: readonly (readonly SheetCell[])[];
  readonly columnWidths: readonly number[];
  isInDollars(row: number, column: number): boolean;
  readonly headings: SheetHeadings;
  /** Rows in bold: the title of the sheet, the titles of further tables, and totals. */
  readonly boldRows: ReadonlySet<number>;
  /**
   * Titles and notes that continue over the empty cells beside them: each row with the column where its text begins.
   */
  readonly flowing: ReadonlyMap<number, number>;
}

/** Spreadsheet programs don't allow longer texts in a cell. */
const CELL_TEXT_LENGTH = 32_767;
const HEADER_SEARCH_ROWS = 30;
/** Width of a column, in characters. */
const NARROWEST = 6;
const WIDEST = 52;
/**
 * If a sheet has many columns, texts get narrower columns and more lines. Otherwise the printed text would be too
 * small.
 */
const WIDEST_IN_CROWD = 18;
const READABLE_ON_A_PAGE = 200;
/** Bold text is wider by this factor. */
const BOLD = 1.05;

const NEVER_AMOUNTS =
  /\b(id|uuid|reference|invoice\s*number|invoice|date|status|route|trip|customer|supplier|account|truck|registration|narration|description)\b|^paid (to|by|from|via)$/;
const AMOUNTS =
  /\b(amount|paid|unpaid|price|quantity|qty|total|sum|balance|vat|tax|income|expense|revenue|debit|credit|rate|lines)\b/;
const TOTAL_ROW = /\b(total expense lines|grand total|category total)\b/;

/**
 * Decides which cells become numbers in the workbook: every `ReportAmount`, and texts that look like a number below the
 * header of an amount column or in a total row.
 */
export function* buildSheetContent(sheet: ReportSheet): Generator<void, SheetContent> {
  const staysText = sheet.preserveAmountDisplayStrings ?? false;
  const rowsWithNumbers = staysText ? [] : sheet.rows;
  const isAmount = amountCellTest(rowsWithNumbers);
  const dollarColumns = findDollarColumns(rowsWithNumbers);
  const isInDollars = (row: number, column: number) =>
    dollarColumns.has(column) || namesDollars(sheet.rows[row]?.[column]);
  const headings = findSheetHeadings(sheet.rows);
  const columnCount = sheet.rows.reduce((most, row) => Math.max(most, row.length), 0);
  const rows: SheetCell[][] = [];
  const columnWidths: number[] = [];
  const narrowWidths: number[] = [];
  const boldRows = new Set([0]);
  const flowing = new Map<number, number>();
  for (const [index, row] of sheet.rows.entries()) {
    const isTotal = TOTAL_ROW.test(comparableText(row[0]));
    const isHeading = headings.rows.has(index);
    const cells = row.map((cell, column) => {
      const isNumber = !staysText && (isReportAmount(cell) || isAmount(index, column, isTotal));
      return (isNumber ? parseAmount(cell) : null) ?? truncateCellText(cell);
    });
    if (isTotalRow(row) || (isNoteRow(row) && isEmptyRow(sheet.rows[index - 1]))) boldRows.add(index);
    const end = isNoteRow(row) ? cells.findLastIndex((cell) => cell !== '') : -1;
    // Amounts are aligned to the right, so their text can't continue over the next cell.
    if (end >= 0 && end < columnCount - 1 && typeof cells[end] === 'string' && !isReportAmount(row[end])) {
      flowing.set(index, end);
    }
    const shown = cells.map((cell, column) => {
      if (typeof cell === 'number') return shownNumber(cell, isInDollars(index, column));
      if (isHeading) return findLongestWord(cell);
      return flowing.get(index) === column ? '' : cell;
    });
    widenColumns(columnWidths, shown, NARROWEST, WIDEST);
    const unbroken = shown.map((cell, column) => (typeof cells[column] === 'number' ? cell : ''));
    widenColumns(narrowWidths, unbroken, WIDEST_IN_CROWD, WIDEST);
    rows.push(cells);
    yield;
  }
  if (columnWidths.reduce((sum, width) => sum + width, 0) > READABLE_ON_A_PAGE) {
    for (const [column, width] of columnWidths.entries()) {
      columnWidths[column] = Math.min(width, narrowWidths[column] ?? width);
    }
  }
  for (const row of headings.rows) keepHeadingsApart(columnWidths, rows[row] ?? []);
  return { rows, columnWidths, isInDollars, headings, boldRows, flowing };
}

function isEmptyRow(row: ReportRow | undefined): boolean {
  return row?.every((cell) => reportCellText(cell) === '') ?? false;
}

/** Widens columns whose heading only just fits and would seem to continue in the next one. */
function keepHeadingsApart(columnWidths: number[], headings: readonly SheetCell[]): void {
  for (const [column, heading] of headings.entries()) {
    const needed = Math.ceil(measureTextWidth(String(heading)) * BOLD);
    const width = columnWidths[column] ?? 0;
    if (needed <= width + 1 && needed + 2 > width) columnWidths[column] = needed + 2;
  }
}

/** As wide as the number with thousands separators, and some space before the next column. */
function shownNumber(amount: number, isInDollars: boolean): string {
  const digits = String(Math.round(amount));
  const text = isInDollars ? `USD ${digits}.00` : digits;
  return text.padEnd(text.length + digits.length / 3 + 1, '0');
}

/** Widens the columns to fit the texts of a row. `narrowest` and `widest` are in digits. */
export function widenColumns(widths: number[], cells: readonly SheetCell[], narrowest: number, widest: number): void {
  cells.forEach((cell, column) => {
    const width = Math.min(widest, Math.ceil(measureTextWidth(String(cell))) + 2);
    widths[column] = Math.max(narrowest, widths[column] ?? 0, width);
  });
}

/**
 * Returns a test for cells that may hold an amount. The header is the row that names the most amount columns, or the
 * fuller one of two such rows, because the other is a "Total" line above it.
 */
function amountCellTest(rows: readonly ReportRow[]): (row: number, column: number, isTotal: boolean) => boolean {
  let headerRow = 0;
  let columns: readonly number[] = [];
  let filled = 0;
  for (const [index, row] of rows.slice(0, HEADER_SEARCH_ROWS).entries()) {
    const named = row.flatMap((cell, column) => (namesAmounts(cell) ? [column] : []));
    const texts = row.filter((cell) => comparableText(cell)).length;
    const isLikelier = named.length > columns.length || (named.length === columns.length && texts > filled);
    if (named.length === 0 || !isLikelier) continue;
    headerRow = index;
    columns = named;
    filled = texts;
  }
  return (row, column, isTotal) =>
    row !== headerRow && ((isTotal && column > 0) || (row > headerRow && columns.includes(column)));
}

function namesAmounts(header: ReportCell): boolean {
  const text = comparableText(header);
  return AMOUNTS.test(text) && !NEVER_AMOUNTS.test(text);
}

/** Columns in which all amounts are dollars, including amounts that don't name their currency. */
function findDollarColumns(rows: readonly ReportRow[]): ReadonlySet<number> {
  const [shillings, dollars] = [new Set<number>(), new Set<number>()];
  for (const row of rows) {
    row.forEach((cell, column) => {
      if (namesDollars(cell)) dollars.add(column);
      else if (reportCellText(cell).startsWith('TZS ') || isReportAmount(cell)) shillings.add(column);
    });
  }
  return new Set([...dollars].filter((column) => !shillings.has(column)));
}

function namesDollars(cell: ReportCell): boolean {
  return reportCellText(cell).startsWith('USD ');
}

function parseAmount(cell: ReportCell): number | null {
  if (isReportAmount(cell)) return cell.amount;
  if (typeof cell === 'number') return Number.isFinite(cell) ? cell : null;
  if (typeof cell !== 'string') return null;
  const digits = cell.replace(/\b(TZS|USD|Tsh|Sh)\b|,/gi, '').trim();
  // Phone and account numbers stay texts. As numbers, they would lose a leading zero and all digits after the 15th.
  return /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(digits) ? Number(digits) : null;
}

/** The text of a cell, cut to the length that spreadsheet programs allow. */
export function truncateCellText(cell: ReportCell): string {
  return truncateText(reportCellText(cell), CELL_TEXT_LENGTH);
}

function comparableText(cell: ReportCell): string {
  return reportCellText(cell).trim().toLowerCase();
}
