import { type Cell, cellText, headingWords } from '../documents/sheetCells';
import { readDay } from '../documents/sheetDays';
import type { Side } from './figureLine';
import { printedFigure } from './printedFigure';

export type Row = readonly Cell[];

export const DATE = /\b(?:date|tarehe|time|siku|muda)\b/;
export const NARRATION = /\b(?:descriptions?|narrations?|narrative|details|particulars|maelezo|remarks)\b/;
export const BALANCE = /\b(?:balance|bal|salio)\b/;
const AMOUNT = /\b(?:amount|amt|kiasi|value)\b/;
const OUT = /\b(?:debits?|dr|withdraw\w*|out|sent|spent|kutoa|imetoka|iliyotoka|zilizotoka|matumizi|payments?)\b/;
const INTO =
  /\b(?:credits?|cr|deposits?|lodge?ments?|in|kuweka|iliyoingia|zilizoingia|imeingia|mapato|receipts?|received)\b/;
const KNOWN = [DATE, NARRATION, BALANCE, AMOUNT, OUT, INTO];

const WRITTEN_DAY =
  /^\W*(?:\d{1,4}[/.-]\d{1,2}[/.-]\d{1,4}|\d{1,2}(?:st|nd|rd|th)?[\s-]+[a-z]{3}|[a-z]{3,9}\.? \d{1,2}\b|20\d{6}$|(?:today|yesterday|leo|jana)\b)/i;
const BESIDE_DAY =
  /^(?:[ap]m|t|z|eat|today|yesterday|leo|jana|saa|at|st|nd|rd|th|(?:mon|tue|wed|thu|fri|sat|sun|jan|feb|ma[rcy]|apr|mei|jun|jul|aug|ago|sep|o[ck]t|nov|de[cs])[a-z]*)$/i;

const LONGEST_HEADING = 40;
const HEAD_ROWS = 40;

/** "Cash in hand", as cash books have it: nothing came in. */
const IN_HAND = /\b(?:(?:cash|money|pesa|fedha)\s+)?(?:(?:in|on|at)\s+hand|mkononi|(?:ili(?:yo|zo))?baki)\b/i;

/** "Money in (TZS)" is about money in. */
const headingOf = (cell: Cell) =>
  headingWords(
    cellText(cell)
      .replace(/\([^)]*\)/g, ' ')
      .replace(IN_HAND, 'balance'),
  );

function isHeadingText(cell: Cell): boolean {
  const text = cellText(cell);
  return text !== '' && text.length <= LONGEST_HEADING && !/\d/.test(text);
}

/** The headings of a PDF stand in one text: sentences have fewer of these words. */
const LEAST_IN_TEXT = 3;
const MOST_WORDS = 14;

function countInText(cell: Cell): number {
  const words = headingOf(cell);
  const known = KNOWN.filter((each) => each.test(words)).length;
  return words.split(' ').length <= MOST_WORDS && known >= LEAST_IN_TEXT ? known : 0;
}

function countKnown(row: Row): number {
  const [only, another] = row.filter((cell) => cellText(cell));
  if (another === undefined && !isHeadingText(only) && !/\d/.test(cellText(only))) return countInText(only);
  return KNOWN.filter((words) => row.some((cell) => isHeadingText(cell) && words.test(headingOf(cell)))).length;
}

/** Nothing else stands in the cell than a day, and maybe its time. An amount such as "25,000" is none. */
export function isDayCell(cell: Cell): boolean {
  const text = cellText(cell);
  if (typeof cell === 'number' || text.length > 30 || !WRITTEN_DAY.test(text) || readDay(text) === null) return false;
  return (text.match(/[a-z]+/gi) ?? []).every((word) => BESIDE_DAY.test(word));
}

/** The rows of headings: the words of banks, else the last row of texts above the first line with a day. */
export function findHeadings(rows: readonly Row[]): { readonly from: number; readonly to: number } | null {
  const head = rows.slice(0, HEAD_ROWS);
  const known = head.flatMap((row, at) =>
    countKnown(row) >= 2 && row.every((cell) => !/\d/.test(cellText(cell))) ? [at] : [],
  );
  // A summary with headings of its own may stand above.
  const named = known.find((at) => head[at]?.some((cell) => DATE.test(headingOf(cell)))) ?? known[0] ?? -1;
  const first = head.findIndex((row) => row.some(isDayCell) && row.some((cell) => printedFigure(cell)));
  const above = head.slice(0, Math.max(0, first)).findLastIndex((row) => row.filter(isHeadingText).length > 2);
  const from = named >= 0 ? named : above;
  if (from < 0) return null;
  let to = from;
  // "Amount" may stand above "Debit" and "Credit".
  const isMore = (row: Row | undefined) =>
    row && countKnown(row) > 0 && row.every((cell) => !/\d/.test(cellText(cell)));
  while (isMore(rows[to + 1])) to += 1;
  return { from, to };
}

/** The headings again, as on each page. */
export function isHeadingAgain(row: Row): boolean {
  return row.every((cell) => !/\d/.test(cellText(cell))) && countKnown(row) >= 2;
}

/** With what stands above it, the lowest heading first. */
export interface Column {
  readonly at: number;
  readonly cells: readonly Cell[];
  readonly headings: readonly string[];
}

/** Merged headings may stand beside what they head: then those that are left go to the columns that are left. */
export function columnsOf(rows: readonly Row[], headings: readonly Row[]): readonly Column[] {
  const width = [...rows, ...headings].reduce((most, row) => Math.max(most, row.length), 0);
  const all = Array.from({ length: width }, (_, at) => ({
    at,
    cells: rows.map((row) => row[at]),
    // The lowest one says most.
    headings: headings.flatMap((row) => (isHeadingText(row[at]) ? headingOf(row[at]) : [])).reverse(),
  }));
  const isFilled = ({ cells }: Column) => cells.some((cell) => cellText(cell));
  const bare = all.filter((column) => isFilled(column) && column.headings.length === 0);
  const free = all.filter((column) => !isFilled(column) && column.headings.length > 0);
  const nearest = ({ at }: Column) => free.find((heading) => Math.abs(heading.at - at) === 1);
  const beside = new Map(
    bare.map((column, place) => [column, bare.length === free.length ? free[place] : nearest(column)]),
  );
  return all
    .filter(isFilled)
    .map((column) => ({ ...column, headings: beside.get(column)?.headings ?? column.headings }));
}

export const says = ({ headings }: Column, words: RegExp) => headings.some((heading) => words.test(heading));

/** 0 where nothing is said, or both. */
export function sideInWords(heading: string): Side {
  // "Payments received" came in.
  const isOut = OUT.test(heading.replace(/\bpayments? received\b/, 'received'));
  return isOut === INTO.test(heading) ? 0 : isOut ? -1 : 1;
}

/** Which of the two columns stands first: 1 for what came in, 0 where a row of headings doesn't name both. */
export function firstSideIn(headings: string): Side {
  const words = headingWords(headings);
  const [into, out] = [INTO, OUT].map((side) => words.search(side));
  if (into === undefined || out === undefined || into < 0 || out < 0) return 0;
  return into < out ? 1 : -1;
}

/** What a heading says of the money below it. */
export function sideOf({ headings }: Column): Side {
  return headings.map(sideInWords).find((side) => side !== 0) ?? 0;
}
