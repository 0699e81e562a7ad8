import { type Cell, cellText } from '../documents/sheetCells';
import { readCellDate } from '../documents/sheetDates';
import type { MoneyDirection } from './figureLine';
import { type PrintedFigure, readCellFigure } from './printedFigure';
import { isDateWithoutYear } from './statementDates';
import {
  BALANCE_HEADING,
  buildSheetColumns,
  DATE_HEADING,
  findTableHeadingRows,
  hasHeading,
  isDateCell,
  isRepeatedHeading,
  NARRATION_HEADING,
  readColumnDirection,
  type SheetColumn,
  type SheetRow,
} from './tableHeadings';

/** What the columns of a table contain. Their cells decide, and headings tell the rest. */
export interface StatementTableColumns {
  readonly day: number | null;
  readonly narration: number | null;
  /** Columns that add to the narration: who was paid, and what for. */
  readonly besides: readonly number[];
  readonly balance: number | null;
  /** The balance before each line, or the available balance. */
  readonly otherBalances: readonly number[];
  readonly amounts: readonly { readonly column: number; readonly side: MoneyDirection }[];
  /** Column with "DR" or "CR" on each line. */
  readonly direction: number | null;
  /** Column that tells which payments failed or are only held. */
  readonly status: number | null;
}

export interface StatementTable {
  readonly columns: StatementTableColumns;
  /** The first row below the headings. */
  readonly firstRow: number;
  /** The first row of the headings, or `start` if there are none. */
  readonly headingRow: number;
}

/** Reference numbers are never amounts. */
const NUMBER = /\b(?:no|number|namba|refs?|reference|id|code|serial|sn|s n)\b/;
const PAPER = /\b(?:chq|cheque|check|batch|branch|account)\b/;

/** An invoice number among the references, such as "HL-0337", tells what was paid. */
const INVOICE = /^(?:inv\w*\W*)?[a-z]{2,4}-\d{3,5}$/i;

const IS_OUT = /^(?:dr?|debit(?:ed)?|withdraw(?:al|n)?|(?:cash |money |paid )?out|sent|imetoka|kutoa|-)\.?$/i;
const IS_IN = /^(?:cr?|credit(?:ed)?|deposit(?:ed)?|(?:cash |money |paid )?in|received|imeingia|kuweka|\+)\.?$/i;

/** The direction in a cell such as "DR" or "Deposit". "Transfer" has none. */
export function readCellDirection(cell: Cell): MoneyDirection {
  const text = cellText(cell);
  return IS_OUT.test(text) ? -1 : IS_IN.test(text) ? 1 : 0;
}

const STATUS =
  /^(?:complet|success|succeed|pend|fail|declin|cancel|reject|hold|held|posted|process|revers|authori|expired)/i;

/** Spreadsheets store dates as numbers. These are the years 1998 to 2064. */
const isStoredDay = (cell: Cell) =>
  typeof cell === 'number' && Number.isInteger(cell) && cell > 36_000 && cell < 60_000;

/** How many rows we look at to find out what a column contains. */
const TRIED_ROWS = 300;

/** True for names and sentences, but not for references. */
const isText = (cell: Cell) => /[a-z]{3}/i.test(cellText(cell)) && !/^\S*\d\S*$/.test(cellText(cell));

const filledCells = ({ cells }: SheetColumn) => cells.filter((cell) => cellText(cell));

function shareOf(column: SheetColumn, is: (cell: Cell) => boolean): number {
  const filled = filledCells(column).slice(0, TRIED_ROWS);
  return filled.length === 0 ? 0 : filled.filter(is).length / filled.length;
}

/** True if the lines are numbered: "1, 2, 3". */
function isCounter(figures: readonly (PrintedFigure | null)[]): boolean {
  const sizes = figures.flatMap((figure) => figure?.size ?? []);
  return sizes.length > 2 && sizes.every((size, at) => at === 0 || Math.abs(size - (sizes[at - 1] ?? 0)) === 1);
}

/** The share of changes in a column that equal a figure beside them. For a balance, most do. */
function closes(column: SheetColumn, others: readonly SheetColumn[]): number {
  const figures = column.cells.slice(0, TRIED_ROWS).map(readCellFigure);
  const amounts = others.map(({ cells }) => cells.slice(0, TRIED_ROWS).map((cell) => readCellFigure(cell)?.size ?? 0));
  const signed = figures.map((figure) => figure && (figure.sign < 0 ? -figure.size : figure.size));
  let [steps, closed] = [0, 0];
  let before = -1;
  for (const [at, balance] of signed.entries()) {
    if (balance === null) continue;
    const last = signed[before];
    if (before >= 0 && last != null && last !== balance) {
      const change = Math.abs(balance - last);
      steps += 1;
      if (amounts.some((sizes) => [at, before].some((row) => Math.abs((sizes[row] ?? 0) - change) < 0.011)))
        closed += 1;
    }
    before = at;
  }
  return steps === 0 ? 0 : closed / steps;
}

/** Wallets may also print the balance before each line. */
const IS_BEFORE = /\b(?:before|opening|previous|old|start\w*|kabla|mwanzo)\b/;

const LEAST_STEPS = 2;

/** True if `column` repeats the figures of `other` from the line above. A 0 counts as an empty cell. */
function takesUp(column: SheetColumn, other: SheetColumn): boolean {
  const [own, above] = [column, other].map(({ cells }) =>
    cells.slice(0, TRIED_ROWS).map((cell) => readCellFigure(cell)?.size ?? 0),
  );
  const steps = (own ?? []).flatMap((size, at) => {
    const [last, before] = [above?.[at - 1], own?.[at - 1]];
    return size && last && before && before !== size ? size === last : [];
  });
  return steps.filter(Boolean).length >= Math.max(LEAST_STEPS, steps.length * 0.7);
}

/** True for the balance before each line, which is the balance after the older line. */
function isBefore(column: SheetColumn, all: readonly SheetColumn[], isNewestFirst: boolean): boolean {
  if (hasHeading(column, BALANCE_HEADING) && hasHeading(column, IS_BEFORE)) return true;
  const others = all.filter(
    (other) => other !== column && (!hasHeading(column, BALANCE_HEADING) || hasHeading(other, BALANCE_HEADING)),
  );
  return others.some((other) => (isNewestFirst ? takesUp(other, column) : takesUp(column, other)));
}

function balanceIn(figures: readonly SheetColumn[]): SheetColumn | undefined {
  const named = figures.filter((column) => hasHeading(column, BALANCE_HEADING));
  const rated = figures
    .map((column) => ({
      column,
      share: closes(
        column,
        figures.filter((other) => other !== column),
      ),
    }))
    .filter(({ column, share }) => share >= (named.length > 0 ? 0.5 : 0.7) && readColumnDirection(column) === 0)
    .toSorted((a, b) => Number(named.includes(b.column)) - Number(named.includes(a.column)) || b.share - a.share);
  return rated[0]?.column ?? named[0];
}

/** Finds the table on a sheet. Null if no line has a date and an amount. */
export function findStatementTable(rows: readonly SheetRow[]): StatementTable | null {
  const headings = findTableHeadingRows(rows);
  const isDay = (cell: Cell) => isDateCell(cell) || isStoredDay(cell);
  const start = headings
    ? headings.to + 1
    : rows.findIndex((row) => row.some(isDay) && row.filter((cell) => cellText(cell)).length > 2);
  if (start < 0) return null;
  const body = rows.slice(start).filter((row) => !isRepeatedHeading(row));
  const columns = buildSheetColumns(body, headings ? rows.slice(headings.from, headings.to + 1) : []);
  const areDays = (column: SheetColumn) =>
    shareOf(
      column,
      (cell) =>
        isDateCell(cell) ||
        (hasHeading(column, DATE_HEADING) && (readCellDate(cell) !== null || isDateWithoutYear(cell))),
    ) > 0.5;
  const written = columns.filter(areDays);
  // Amounts may look like stored dates. Real dates are in the first column, or have no heading.
  const mayBeDays = (column: SheetColumn) => column.headings.length === 0 || column === columns[0];
  const stored = columns.filter((column) => mayBeDays(column) && shareOf(column, isStoredDay) === 1);
  const days = written.length > 0 ? written : stored.slice(0, 1);
  const others = columns.filter((column) => !days.includes(column));
  const areFigures = (column: SheetColumn) =>
    shareOf(column, (cell) => readCellFigure(cell) !== null || /^\W+$/.test(cellText(cell))) > 0.6;
  const figures = others.filter(
    (column) =>
      areFigures(column) &&
      (readColumnDirection(column) !== 0 || !isCounter(column.cells.slice(0, TRIED_ROWS).map(readCellFigure))),
  );
  const [day] = days.toSorted((a, b) => filledCells(b).length - filledCells(a).length);
  const ofLines = day ? filledCells(day).flatMap((cell) => readCellDate(cell) ?? []) : [];
  const isNewestFirst = (ofLines[0] ?? '') > (ofLines.at(-1) ?? '');
  const before = figures.filter((column) => isBefore(column, figures, isNewestFirst));
  const balance = balanceIn(figures.filter((column) => !before.includes(column)));
  const texts = others.filter((column) => !areFigures(column));
  const direction = texts.find((column) => shareOf(column, (cell) => readCellDirection(cell) !== 0) > 0.5);
  const status = texts.find(
    (column) =>
      column !== direction &&
      (hasHeading(column, /\bstatus\b|\bhali\b/) || shareOf(column, (cell) => STATUS.test(cellText(cell))) > 0.9),
  );
  const told = texts.filter((column) => column !== direction && column !== status);
  const length = (column: SheetColumn) =>
    filledCells(column).reduce<number>((sum, cell) => sum + cellText(cell).length, 0);
  const [narration] = told.toSorted(
    (a, b) =>
      Number(hasHeading(b, NARRATION_HEADING)) - Number(hasHeading(a, NARRATION_HEADING)) || length(b) - length(a),
  );
  const isOfLines = (column: SheetColumn) => new Set(filledCells(column).map(cellText)).size > 1;
  const tells = (column: SheetColumn) =>
    !hasHeading(column, NUMBER) && !hasHeading(column, PAPER) && !hasHeading(column, DATE_HEADING) && isOfLines(column);
  const besides = told.filter(
    (column) =>
      column !== narration &&
      ((tells(column) && shareOf(column, isText) > 0.5) || column.cells.some((cell) => INVOICE.test(cellText(cell)))),
  );
  const amounts = figures.filter(
    (column) =>
      column !== balance &&
      !before.includes(column) &&
      !hasHeading(column, BALANCE_HEADING) &&
      !hasHeading(column, NUMBER) &&
      (readColumnDirection(column) !== 0 || !hasHeading(column, PAPER)),
  );
  if (!day || (amounts.length === 0 && !balance)) return null;
  return {
    columns: {
      day: day.index,
      narration: narration?.index ?? null,
      // "Toka" (out) and "Completed" don't tell what the payment was for.
      besides: besides.flatMap((column) => (column === direction || column === status ? [] : column.index)),
      balance: balance?.index ?? null,
      otherBalances: figures.flatMap((column) =>
        before.includes(column) || (column !== balance && hasHeading(column, BALANCE_HEADING)) ? column.index : [],
      ),
      amounts: amounts.map((column) => ({ column: column.index, side: readColumnDirection(column) })),
      direction: direction?.index ?? null,
      status: status?.index ?? null,
    },
    firstRow: start,
    headingRow: headings?.from ?? start,
  };
}
