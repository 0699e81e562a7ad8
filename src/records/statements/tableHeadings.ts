import { type Cell, cellText, removeCurrencyFromHeading } from '../documents/sheetCells';
import { readCellDate } from '../documents/sheetDates';
import type { MoneyDirection } from './figureLine';
import { readCellFigure } from './printedFigure';

export type SheetRow = readonly Cell[];

export const DATE_HEADING = /\b(?:date|tarehe|time|siku|muda)\b/;
export const NARRATION_HEADING = /\b(?:descriptions?|narrations?|narrative|details|particulars|maelezo|remarks)\b/;
export const BALANCE_HEADING = /\b(?:balance|bal|salio)\b/;
const AMOUNT = /\b(?:amount|amt|kiasi|value)\b/;
const OUT = /\b(?:debits?|dr|withdraw\w*|out|sent|spent|kutoa|imetoka|iliyotoka|zilizotoka|matumizi|payments?)\b/;
const INTO =
  /\b(?:credits?|cr|deposits?|lodge?ments?|in|kuweka|iliyoingia|zilizoingia|imeingia|mapato|receipts?|received)\b/;
const KNOWN = [DATE_HEADING, NARRATION_HEADING, BALANCE_HEADING, AMOUNT, OUT, INTO];

const WRITTEN_DAY =
  /^\W*(?:\d{1,4}[/.-]\d{1,2}[/.-]\d{1,4}|\d{1,2}(?:st|nd|rd|th)?[\s-]+[a-z]{3}|[a-z]{3,9}\.? \d{1,2}\b|20\d{6}$|(?:today|yesterday|leo|jana)\b)/i;
const BESIDE_DAY =
  /^(?:[ap]m|t|z|eat|today|yesterday|leo|jana|saa|at|st|nd|rd|th|(?:mon|tue|wed|thu|fri|sat|sun|jan|feb|ma[rcy]|apr|mei|jun|jul|aug|ago|sep|o[ck]t|nov|de[cs])[a-z]*)$/i;

const LONGEST_HEADING = 40;
const HEAD_ROWS = 40;

/** "Cash in hand" is the balance of a cash book, not money in. */
const IN_HAND = /\b(?:(?:cash|money|pesa|fedha)\s+)?(?:(?:in|on|at)\s+hand|mkononi|(?:ili(?:yo|zo))?baki)\b/i;

/** Ignores what is in brackets, as in "Money in (TZS)". */
const headingOf = (cell: Cell) =>
  removeCurrencyFromHeading(
    cellText(cell)
      .replace(/\([^)]*\)/g, ' ')
      .replace(IN_HAND, 'balance'),
  );

function isHeadingText(cell: Cell): boolean {
  const text = cellText(cell);
  return text !== '' && text.length <= LONGEST_HEADING && !/\d/.test(text);
}

/** The headings of a PDF are in one text. Sentences have fewer of these words. */
const LEAST_IN_TEXT = 3;
const MOST_WORDS = 14;

function countInText(cell: Cell): number {
  const words = headingOf(cell);
  const known = KNOWN.filter((each) => each.test(words)).length;
  return words.split(' ').length <= MOST_WORDS && known >= LEAST_IN_TEXT ? known : 0;
}

function countKnown(row: SheetRow): number {
  const [only, another] = row.filter((cell) => cellText(cell));
  if (another === undefined && !isHeadingText(only) && !/\d/.test(cellText(only))) return countInText(only);
  return KNOWN.filter((words) => row.some((cell) => isHeadingText(cell) && words.test(headingOf(cell)))).length;
}

/** True if the cell contains only a date, perhaps with its time. "25,000" isn't a date. */
export function isDateCell(cell: Cell): boolean {
  const text = cellText(cell);
  if (typeof cell === 'number' || text.length > 30 || !WRITTEN_DAY.test(text) || readCellDate(text) === null)
    return false;
  return (text.match(/[a-z]+/gi) ?? []).every((word) => BESIDE_DAY.test(word));
}

/** Finds the rows of headings by the words of banks, or else above the first line with a date. */
export function findTableHeadingRows(rows: readonly SheetRow[]): { readonly from: number; readonly to: number } | null {
  const head = rows.slice(0, HEAD_ROWS);
  const known = head.flatMap((row, at) =>
    countKnown(row) >= 2 && row.every((cell) => !/\d/.test(cellText(cell))) ? [at] : [],
  );
  // A summary with its own headings may come first.
  const named = known.find((at) => head[at]?.some((cell) => DATE_HEADING.test(headingOf(cell)))) ?? known[0] ?? -1;
  const first = head.findIndex((row) => row.some(isDateCell) && row.some((cell) => readCellFigure(cell)));
  const above = head.slice(0, Math.max(0, first)).findLastIndex((row) => row.filter(isHeadingText).length > 2);
  const from = named >= 0 ? named : above;
  if (from < 0) return null;
  let to = from;
  // "Amount" may be in a row above "Debit" and "Credit".
  const isMore = (row: SheetRow | undefined) =>
    row && countKnown(row) > 0 && row.every((cell) => !/\d/.test(cellText(cell)));
  while (isMore(rows[to + 1])) to += 1;
  return { from, to };
}

/** True for headings that are repeated, as on each page. */
export function isRepeatedHeading(row: SheetRow): boolean {
  return row.every((cell) => !/\d/.test(cellText(cell))) && countKnown(row) >= 2;
}

/** A column with its headings, the lowest one first. */
export interface SheetColumn {
  readonly index: number;
  readonly cells: readonly Cell[];
  readonly headings: readonly string[];
}

/** A merged heading may be in an empty column beside its cells. It's given to the column without a heading. */
export function buildSheetColumns(rows: readonly SheetRow[], headings: readonly SheetRow[]): readonly SheetColumn[] {
  const width = [...rows, ...headings].reduce((most, row) => Math.max(most, row.length), 0);
  const all = Array.from({ length: width }, (_, at) => ({
    index: at,
    cells: rows.map((row) => row[at]),
    // The lowest heading is the most exact.
    headings: headings.flatMap((row) => (isHeadingText(row[at]) ? headingOf(row[at]) : [])).reverse(),
  }));
  const isFilled = ({ cells }: SheetColumn) => cells.some((cell) => cellText(cell));
  const bare = all.filter((column) => isFilled(column) && column.headings.length === 0);
  const free = all.filter((column) => !isFilled(column) && column.headings.length > 0);
  const nearest = ({ index }: SheetColumn) => free.find((heading) => Math.abs(heading.index - index) === 1);
  const beside = new Map(
    bare.map((column, place) => [column, bare.length === free.length ? free[place] : nearest(column)]),
  );
  return all
    .filter(isFilled)
    .map((column) => ({ ...column, headings: beside.get(column)?.headings ?? column.headings }));
}

export const hasHeading = ({ headings }: SheetColumn, words: RegExp) => headings.some((heading) => words.test(heading));

/** 0 if the heading names neither direction, or both. */
export function readHeadingDirection(heading: string): MoneyDirection {
  // "Payments received" is money in.
  const isOut = OUT.test(heading.replace(/\bpayments? received\b/, 'received'));
  return isOut === INTO.test(heading) ? 0 : isOut ? -1 : 1;
}

/** Which column comes first: 1 for money in, -1 for money out, 0 if the headings don't name both. */
export function findFirstColumnDirection(headings: string): MoneyDirection {
  const words = removeCurrencyFromHeading(headings);
  const [into, out] = [INTO, OUT].map((side) => words.search(side));
  if (into === undefined || out === undefined || into < 0 || out < 0) return 0;
  return into < out ? 1 : -1;
}

/** The direction of the money in a column, according to its headings. */
export function readColumnDirection({ headings }: SheetColumn): MoneyDirection {
  return headings.map(readHeadingDirection).find((side) => side !== 0) ?? 0;
}
