import { formatWhole } from '@/core/money/moneyText';
import { shortenedText } from '@/core/text/cutText';
import { isReportAmount, type ReportCell, type ReportRow, type ReportSheet, reportCellText } from './reportModel';

export type SheetCell = string | number;

/** The cells of a sheet as they are written, and what its columns need. */
export interface SheetContent {
  readonly rows: readonly (readonly SheetCell[])[];
  readonly columnWidths: readonly number[];
  /** Whose numbers are all dollars. */
  readonly dollarColumns: ReadonlySet<number>;
}

/** Spreadsheet programs hold no longer text in a cell. */
const CELL_TEXT_LENGTH = 32_767;
const HEADER_SEARCH_ROWS = 30;

const NEVER_AMOUNTS =
  /\b(id|uuid|reference|invoice\s*number|invoice|date|status|route|trip|customer|supplier|account|truck|registration|narration|description)\b|^paid (to|by|from|via)$/;
const AMOUNTS =
  /\b(amount|paid|unpaid|price|quantity|qty|total|sum|balance|vat|tax|income|expense|revenue|debit|credit|rate|lines)\b/;
const TOTAL_ROW = /\b(total expense lines|grand total|category total)\b/;

/**
 * Turns display texts into cells. Numbers are the amounts that bring theirs along, and what reads as one under an
 * amount's header or in a total row.
 */
export function* reportSheetContent(sheet: ReportSheet): Generator<void, SheetContent> {
  const staysText = sheet.preserveAmountDisplayStrings ?? false;
  const isAmount = amountCellTest(sheet.rows);
  const { dollarColumns, mixedColumns } = columnCurrencies(sheet.rows);
  const rows: SheetCell[][] = [];
  const columnWidths: number[] = [];
  for (const [index, row] of sheet.rows.entries()) {
    const isTotal = TOTAL_ROW.test(comparableText(row[0]));
    const cells = row.map((cell, column) => {
      // As a number it would be taken for shillings, and be added to them.
      const needsCurrency = mixedColumns.has(column) && isMoneyIn('USD', cell);
      const isNumber = !staysText && !needsCurrency && (isReportAmount(cell) || isAmount(index, column, isTotal));
      return (isNumber ? parseAmount(cell) : null) ?? cellText(cell);
    });
    const shown = cells.map((cell, column) =>
      typeof cell === 'number' && dollarColumns.has(column) ? `USD ${formatWhole(cell)}.00` : cell,
    );
    widenColumns(columnWidths, shown, 10, 52);
    rows.push(cells);
    yield;
  }
  return { rows, columnWidths, dollarColumns };
}

/** Gives each column room for the row's texts, within bounds in characters. */
export function widenColumns(widths: number[], cells: readonly SheetCell[], narrowest: number, widest: number): void {
  cells.forEach((cell, column) => {
    const width = Math.min(widest, String(cell).length + 2);
    widths[column] = Math.max(narrowest, widths[column] ?? 0, width);
  });
}

/**
 * Tells which cells may hold an amount, by the header that names the most amount columns. Of two such rows the
 * fuller one is the header, not a "Total" line above it.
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

interface ColumnCurrencies {
  readonly dollarColumns: ReadonlySet<number>;
  readonly mixedColumns: ReadonlySet<number>;
}

function columnCurrencies(rows: readonly ReportRow[]): ColumnCurrencies {
  const [shillings, dollars] = [new Set<number>(), new Set<number>()];
  for (const row of rows) {
    row.forEach((cell, column) => {
      if (isMoneyIn('TZS', cell)) shillings.add(column);
      else if (isMoneyIn('USD', cell)) dollars.add(column);
    });
  }
  return {
    dollarColumns: new Set([...dollars].filter((column) => !shillings.has(column))),
    mixedColumns: new Set([...dollars].filter((column) => shillings.has(column))),
  };
}

function isMoneyIn(currency: 'TZS' | 'USD', cell: ReportCell): boolean {
  return reportCellText(cell).startsWith(`${currency} `);
}

function parseAmount(cell: ReportCell): number | null {
  if (isReportAmount(cell)) return cell.amount;
  if (typeof cell === 'number') return Number.isFinite(cell) ? cell : null;
  if (typeof cell !== 'string') return null;
  const digits = cell.replace(/\b(TZS|USD|Tsh|Sh)\b|,/gi, '').trim();
  // Phone and account numbers would lose their first zero as numbers, and what follows the 15th digit.
  return /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(digits) ? Number(digits) : null;
}

/** What a text cell shows, cut to what a spreadsheet can hold. */
export function cellText(cell: ReportCell): string {
  return shortenedText(reportCellText(cell), CELL_TEXT_LENGTH);
}

function comparableText(cell: ReportCell): string {
  return reportCellText(cell).trim().toLowerCase();
}
