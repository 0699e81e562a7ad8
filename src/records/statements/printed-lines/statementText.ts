import { printedCells } from '@/records/documents/sheets/printedColumns';
import { normalizeHeader, saysSum } from '@/records/documents/sheets/sheetCells';
import { summedSide } from '@/records/statements/balance-proof/settleLines';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import type { Figure, Side } from '@/records/statements/figureLine';
import { printedFigure } from '@/records/statements/printedFigure';
import { inheritDays, type RawLine, type RawStatement } from '@/records/statements/statementLine';
import { BALANCE, firstSideIn, isHeadingAgain, sideInWords } from '@/records/statements/tableHeadings';
import { type Period, readStatementDays } from '@/records/statements/tables/lineDays';
import { withoutTitles } from '@/records/statements/tables/titlesAbove';
import { withAmountsBeside, withSmallAmounts } from './amountsAmongWords';
import { withoutLabels } from './labelledFigures';
import { ANYWHERE, figuresIn, MONEY, signed, sizeOf, type Tail } from './printedAmounts';
import { type BeginOf, beginningsIn } from './printedDays';
import { withPrintedSides } from './printedSides';
import { type Text, textsIn } from './textRows';

const SIGNED = /^[-(]|[-)]$|[\d\s][CD]R?\.?$/i;

/** "TZS 250,000 credited … Avail bal 151,963,500" */
const ENDS_IN_BALANCE = /\b(?:balance|bal|salio)\b[\s.:]*(?:(?:is|ni|now|sasa)\s*)?$/i;

/** Fewer amounts with a minus are reversals. */
const LEAST_SIGNED = 0.15;

/** A lone figure is a balance if that of a line beside it follows from it; else it is an amount. */
function isBalance(size: number, beside: readonly (Text | undefined)[]): boolean {
  return beside.some((text) => {
    const balance = sizeOf(text?.tail.at(-1));
    if (!text || (text.tail.length < 2 && !isBalanceLabel(text.narration))) return false;
    const change = Math.abs(balance - size);
    return change < 0.011 || text.tail.slice(0, -1).some((figure) => Math.abs(sizeOf(figure) - change) < 0.011);
  });
}

/** "0.00 811,000.00": what came in, beside the empty side, and no balance. */
const areSides = (figures: readonly string[]) =>
  figures.length === 2 && figures.filter((figure) => sizeOf(figure) === 0).length === 1;

/** Does the file print a zero on the side that a line leaves empty? */
function printsBothSides(texts: readonly Text[], hasBalance: boolean): boolean {
  const sides = texts
    .map(({ tail }) => (hasBalance && tail.length > 2 ? tail.slice(-3, -1) : tail.slice(-2)))
    .filter(areSides);
  const isEmpty = (place: number) => sides.some((figures) => sizeOf(figures[place]) === 0);
  return sides.length * 2 > texts.length && (!hasBalance || (isEmpty(0) && isEmpty(1)));
}

/**
 * Which lines have no balance, though several figures stand at their end: all, all but the newest one of each day, or
 * those in given rows.
 */
export type Bare = 'all' | 'but one a day' | readonly number[];

const FIRST_OF_TWO = 0.5;

/**
 * Money out and money in may stand below headings of their own, though one of them is empty in each line: then all
 * amounts beside the balances end at one of two places.
 */
function placesBesideBalance(printed: readonly string[]): readonly ('first' | 'second' | null)[] {
  const cells = printed.map((line) => {
    const [amount, balance] = printedCells(line).slice(-2);
    return amount && balance && printedFigure(amount.text) && printedFigure(balance.text) ? amount : null;
  });
  const ends = [...new Set(cells.flatMap((cell) => cell?.to ?? []))].toSorted((a, b) => a - b);
  const [first = 0] = ends;
  // In a single column they stand below each other, wherever they end.
  const areApart = ends.length === 2 && cells.every((cell) => !cell || cell.to === first || cell.from >= first);
  return cells.map((cell) => (cell && areApart ? (cell.to === first ? 'first' : 'second') : null));
}

interface RawText extends RawStatement {
  /** How many lines have no amount, and how many have only one. */
  readonly unread: number;
  readonly lone: number;
  /** Most lines have a "0.00", as on the side that they leave empty. */
  readonly haveZeros: boolean;
}

/** Where the payments begin: at the first day, or at an opening balance or a total above it. -1 without any day. */
function firstPlaceIn(lines: readonly string[], { whole }: Tail, beginOf: BeginOf): number {
  const dated = lines.findIndex((line) => beginOf(line));
  const above = lines.slice(0, Math.max(0, dated));
  const isOpening = (line: string) =>
    /\d/.test(line) && whole.test(line) && /\b(?:b\W?f|forward|balance|salio)\b/i.test(line);
  const isTotal = (line: string) =>
    whole.test(line) && summedSide({ hasOwnDay: false, narration: line.replace(whole, '') }) !== 0;
  const total = above.findIndex(isTotal);
  const opening = isOpening(above.at(-1) ?? '') ? dated - 1 : dated;
  return total < 0 ? opening : Math.min(total, opening);
}

/** What all lines of a file have in common: it tells the figures of each apart. */
interface Columns {
  readonly mayHaveBalance: boolean;
  /** A zero stands on the side that a line leaves empty. */
  readonly haveBoth: boolean;
  /** The side that is printed first; 0 where no heading says it. */
  readonly firstSide: Side;
  /** In one column for both sides, what has no minus came in. */
  readonly areAmountsSigned: boolean;
}

function columnsOf(texts: readonly Text[], head: readonly string[], mayHaveBalance: boolean): Columns {
  const firstSide = head.map((line) => (/\d/.test(line) ? 0 : firstSideIn(line))).find((side) => side !== 0) ?? 0;
  const amountsOf = ({ day, tail }: Text) => (day ? (mayHaveBalance ? tail.slice(0, -1) : tail) : []);
  const signs = texts.flatMap((text) => amountsOf(text).flatMap((figure) => printedFigure(figure)?.sign ?? []));
  return {
    mayHaveBalance,
    haveBoth: printsBothSides(texts, mayHaveBalance),
    firstSide,
    areAmountsSigned: firstSide === 0 && signs.filter((sign) => sign < 0).length > signs.length * LEAST_SIGNED,
  };
}

function isNewestFirst(texts: readonly Text[], days: readonly string[]): boolean {
  const [top, end] = [texts[0], texts.at(-1)];
  // Of a single day, the newest line has one figure more.
  return days[0] === days.at(-1)
    ? isBalanceLabel(end?.narration ?? '') || (top?.tail.length ?? 0) > (end?.tail.length ?? 0)
    : (days[0] ?? '') > (days.at(-1) ?? '');
}

/** For each line, whether its last figure is a balance. */
function balancesIn(
  texts: readonly Text[],
  days: readonly string[],
  bare: Bare,
  { haveBoth, mayHaveBalance }: Columns,
): readonly boolean[] {
  const newer = isNewestFirst(texts, days) ? -1 : 1;
  const isNamedBare = (row: number, at: number): boolean =>
    bare === 'but one a day' ? days[at] === days[at + newer] : bare === 'all' || bare.includes(row);
  return texts.map(({ row, narration, tail }, at) => {
    if (isBalanceLabel(narration)) return true;
    const isLone =
      tail.length === 1 &&
      !ENDS_IN_BALANCE.test(narration) &&
      !isBalance(sizeOf(tail[0]), [texts[at - 1], texts[at + 1]]);
    return !isLone && !(haveBoth && (!mayHaveBalance || areSides(tail))) && !isNamedBare(row, at);
  });
}

/** What stands beside a balance, the likeliest amount first: the last one, which has a given column. */
function figuresBeside(
  amounts: readonly string[],
  lastColumn: number,
  { firstSide, areAmountsSigned }: Columns,
): readonly Figure[] {
  const both = amounts.length - 2;
  const areBoth = both >= 0 && amounts.slice(both).some((figure) => sizeOf(figure) === 0);
  const sideAt = (isFirst: boolean): Side => (isFirst || firstSide === 0 ? firstSide : firstSide === 1 ? -1 : 1);
  const figures = amounts.flatMap((figure, place): Figure | readonly Figure[] => {
    const { size, sign } = printedFigure(figure) ?? { size: 0, sign: 0 };
    // What stands before the two sides belongs to the narration.
    if (areBoth && place < both) return { size, column: -1, side: 0, isInText: true };
    const isLast = place === amounts.length - 1;
    const lone: Side = areAmountsSigned && isLast ? 1 : 0;
    const heading: Side = areBoth ? sideAt(place === both) : lone;
    return size > 0 ? { size, column: isLast ? lastColumn : amounts.length - place, side: sign || heading } : [];
  });
  return figures.toReversed();
}

/** The narration, once it is known which figure is the amount. */
const narrationBeside = (narration: string, amounts: readonly string[]) => (size: number) => {
  const place = amounts.findLastIndex((figure) => sizeOf(figure) === size);
  // "USD 1,000.00 AT 2,600" has moved what stands among its words.
  const end = place < 0 && figuresIn(narration).includes(size) ? amounts.length : Math.max(0, place);
  return [narration, ...amounts.slice(0, end).filter((figure) => sizeOf(figure) > 0)].join(' ').trim();
};

/** "DEBITS", alone above some lines, says on which side they are. */
function sectionSides(lines: readonly string[]): readonly Side[] {
  let section: Side = 0;
  return lines.map((line) => {
    section = (/\d/.test(line) ? 0 : sideInWords(normalizeHeader(line))) || section;
    return section;
  });
}

/** The lines of a statement that has no cells, as a PDF gives them. */
export function textLines(all: readonly string[], period: Period | null, tail: Tail = MONEY, bare: Bare = []): RawText {
  const printed = withPrintedSides(all).filter((line) => line.trim());
  const { lines, titles } = withoutTitles(withoutLabels(printed));
  const beginOf = beginningsIn(lines, period);
  const begin = firstPlaceIn(lines, tail, beginOf);
  const head = begin < 0 ? lines : lines.slice(0, begin);
  const entries = begin < 0 ? [] : textsIn(lines.slice(begin), tail, beginOf, printed.slice(begin), head);
  const headingRows = head.filter((line) => isHeadingAgain([line]));
  const mayHaveBalance = headingRows.length === 0 || headingRows.some((line) => BALANCE.test(line.toLowerCase()));
  const filled = entries.filter((text) => text.tail.length > 0);
  const loose = head.flatMap((line) => (line.match(ANYWHERE) ?? []).map(sizeOf));
  const texts = mayHaveBalance
    ? withAmountsBeside(withSmallAmounts(filled, loose), tail, headingRows.length > 0 ? 1 : 2)
    : filled;
  const ownDays = readStatementDays(
    texts.map(({ day }) => day),
    period,
  );
  const days = inheritDays(ownDays);
  const columns = columnsOf(texts, head, mayHaveBalance);
  const haveBalance = balancesIn(texts, days, bare, columns);
  const places = placesBesideBalance(texts.map(({ tailRow }) => printed[begin + tailRow] ?? ''));
  const sections = sectionSides(lines);
  const read = texts.map((text, at): RawLine => {
    const { row, day, words, narration, tail, end } = text;
    const hasBalance = haveBalance[at] === true;
    const amounts = hasBalance ? tail.slice(0, -1) : tail;
    const lastColumn = hasBalance && places[at] === 'first' ? FIRST_OF_TWO : 1;
    const inText = figuresIn(narration).map((size): Figure => ({ size, column: -1, side: 0, isInText: true }));
    const title = titles[begin + row];
    return {
      row,
      ...(title && { title }),
      ...(end && { end }),
      day: days[at] ?? '',
      hasOwnDay: day !== '',
      narration,
      sectionSide: sections[begin + row],
      figures: [...figuresBeside(amounts, lastColumn, columns), ...inText],
      balance: hasBalance ? signed(tail.at(-1) ?? '') : null,
      words,
      said: day ? words.slice(beginOf(words)?.[0].length) : words,
      narrationFor: narrationBeside(narration, amounts),
    };
  });
  const hasZero = ({ tail }: Text) => tail.slice(-3).some((figure) => sizeOf(figure) === 0);
  return {
    lines: read,
    unread: entries.length - texts.length,
    lone: texts.filter((text) => text.tail.length === 1).length,
    haveZeros: texts.filter(hasZero).length * 2 > texts.length,
    head,
    loose,
    areBalancesSigned: texts.some(
      ({ tail, narration }, at) => read[at]?.balance != null && !saysSum(narration) && SIGNED.test(tail.at(-1) ?? ''),
    ),
  };
}
