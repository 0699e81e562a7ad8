import { printedCells } from '../documents/printedColumns';
import { normalizeHeader, saysSum } from '../documents/sheetCells';
import { MONTH_OF_YEAR, MONTH_STARTS } from '../documents/sheetDays';
import { isBalanceLabel } from './balanceLabel';
import { readBalanceRow } from './balanceRows';
import type { Figure, Side } from './figureLine';
import { type Period, readStatementDays } from './lineDays';
import { printedFigure } from './printedFigure';
import { withPrintedSides } from './printedSides';
import { SAYS_SUM, summedSide } from './settleLines';
import { inheritDays, type RawLine, type RawStatement } from './statementLine';
import { BALANCE, firstSideIn, isHeadingAgain, sideInWords } from './tableHeadings';
import { withoutTitles } from './titlesAbove';

/** "AGO" is diesel. */
const MONTH = `(?!ago)(?:${MONTH_STARTS})`;
/** "21 Sep 26" */
const SPACED_YEAR = String.raw`\d{1,2}(?:st|nd|rd|th)?\s[a-z]{3,9}\s(?:\d{4}|\d\d)`;
const PLAIN_DAY = [
  String.raw`\d{4}[-/.]\d{1,2}[-/.]\d{1,2}(?:T\d\d:\d\d\S*)?`,
  String.raw`\d{4}[-/.]${MONTH}[a-z]*[-/.]\d{1,2}`,
  String.raw`${MONTH}[a-z]*[-/.]\d{1,2}[-/.]\d{4}`,
  // "20261015-01" is a reference.
  String.raw`20\d\d(?:0[1-9]|1[0-2])(?:0[1-9]|[12]\d|3[01])(?!-\d)`,
  String.raw`\d{1,2}[-/.]\d{1,2}[-/.](?:\d{4}|\d\d)`,
  String.raw`\d{1,2}[-/.][a-z]{3,9}[-/.](?:\d{4}|\d\d)`,
  String.raw`${MONTH}[a-z]*\s\d{1,2},?\s\d{4}`,
  String.raw`(?<!\d\.?\s)${MONTH}[a-z]*\s\d{1,2}(?![\d,.])`,
  String.raw`\d{1,2}${MONTH}(?:20)?\d\d`,
  String.raw`\d{1,2}[\s./-]?${MONTH}[a-z]*`,
  String.raw`\d{1,2}/\d{1,2}(?![/\d])`,
].join('|');
export const DAY = `${SPACED_YEAR}|${PLAIN_DAY}`;
const WEEKDAY =
  '(?:(?:mon|tues?|wed(?:nes)?|thu(?:rs?)?|fri|sat(?:ur)?|sun)(?:day)?|juma(?:tatu|nne|tano|mosi|pili)|alhamisi|ijumaa)';
/** A number, a reference or a weekday may stand before the day, its time or the value date behind it. */
const beginning = (day: string) =>
  new RegExp(
    String.raw`^(?:\d{1,4}\.?\s+|\d{1,2}:\d\d(?::\d\d)?\W+|(?=\S*\d)(?=\S*[a-z])(?!(?:${day})\b)\w{5,}\s+)?(?:${WEEKDAY}[.,]?\s+)?((?:${day})\b)(?:\s+\d{1,2}:\d\d(?::\d\d)?(?:\s?[ap]m)?\b)?(?:\s+(?:${day})\b)?\s*`,
    'i',
  );
export const BEGINS = beginning(DAY);
const WITHOUT_YEAR = beginning(PLAIN_DAY);
/** "28 September 2026 - 05 October 2026" is what the statement is about. */
const PERIOD = new RegExp(
  String.raw`^(?:${DAY})\s*(?:[-–—]|to|through|thru|until|till|hadi|mpaka)\s*(?:${DAY})\W*$`,
  'i',
);
/** "19 October 2026", above a summary or above the lines of that day. */
export const ONLY_DAY = new RegExp(String.raw`^\W*(?:${WEEKDAY}\W+)?(?:${DAY})\W*$`, 'i');
type BeginOf = (line: string) => RegExpExecArray | null;

/** In "21 Sep 21 Sep" and "21 Sep 10 TYRES" no year stands behind the day: they would be far apart, or out of the period. */
function beginningsIn(lines: readonly string[], period: Period | null): BeginOf {
  const years = lines.flatMap((line) => {
    const [, , year] = /^(\d{1,2}\w{0,2}\s[a-z]{3,9}\s)(\d\d|\d{4})$/i.exec(BEGINS.exec(line)?.[1] ?? '') ?? [];
    return year && !PERIOD.test(line) ? Number(year) % 100 : [];
  });
  const [first, last] = period
    ? [period.from, period.to].map((day) => Number(day.slice(2, 4)))
    : [Math.min(...years), Math.min(...years) + 1];
  const dated = lines.filter((line) => BEGINS.test(line)).length;
  const areYears = years.length * 2 > dated && years.every((year) => year >= (first ?? 0) && year <= (last ?? 0));
  const alone = lines.filter((line) => ONLY_DAY.test(line)).length;
  // Where most lines have their day, one that stands alone begins none.
  const isNone = (line: string) => PERIOD.test(line) || (alone * 2 < dated && ONLY_DAY.test(line));
  return (line) => (isNone(line) ? null : (areYears ? BEGINS : WITHOUT_YEAR).exec(line));
}

const MARK = String.raw`(?:/[=-]|\s?(?:[CD]R?\b\.?|(?:TZS|TSH|USD)\b))?`;
/** With groups or cents: a plain number may be a reference. */
export const AMOUNT = String.raw`(?<![\w.,/-])[(+-]?(?:TZS\s?|TSH\s?|USD\s?|\$)?(?:\d{1,3}(?:,\d{3})+(?:\.\d\d?)?|\d+\.\d\d)(?!(?!(?:[CD]R?\b|/[=-]))[\w/%]|,\d|\.\d)[+-]?\)?${MARK}`;
const DASH = '[-–—]';
const PLAIN = String.raw`(?<![\w.,/-])-?(?:0|[1-9]\d*)(?![\w/%.,-])${MARK}`;

/** How the amounts at the end of a line look. */
export interface Tail {
  readonly whole: RegExp;
  readonly each: RegExp;
}

function tailOf(figure: string, behind = ''): Tail {
  return {
    whole: new RegExp(String.raw`(?:^|\s)((?:(?:${figure}|${DASH})\s+)*(?:${figure}))${behind}\s*$`, 'i'),
    each: new RegExp(String.raw`${figure}|(?<=^|\s)${DASH}(?=\s|$)`, 'gi'),
  };
}

const MONEY = tailOf(AMOUNT);
/** Groups and cents tell amounts from numbers. Some files have neither, and some a branch behind the balance. */
export const TAILS: readonly Tail[] = [
  MONEY,
  tailOf(AMOUNT, String.raw`\s+(?![CD]R?\b)[\w-]{1,12}`),
  tailOf(`(?:${AMOUNT}|${PLAIN})`),
];
const ANYWHERE = new RegExp(AMOUNT, 'gi');
/** "300,000.00 -", "- 650,000.00": both sides, of which one is empty */
const BETWEEN_WORDS = new RegExp(
  String.raw`(?<=^|\s)(?:${DASH}\s+)?${AMOUNT}(?:\s+(?:${AMOUNT}|${DASH}))*(?=\s|$)`,
  'i',
);
const PAGE = /\b(?:page|ukurasa)\W*\d/i;
const SIGNED = /^[-(]|[-)]$|[\d\s][CD]R?\.?$/i;
/** "TZS 250,000 credited … Avail bal 151,963,500" */
const ENDS_IN_BALANCE = /\b(?:balance|bal|salio)\b[\s.:]*(?:(?:is|ni|now|sasa)\s*)?$/i;
/** Fewer amounts with a minus are reversals. */
const LEAST_SIGNED = 0.15;

interface Text {
  readonly row: number;
  readonly day: string;
  readonly words: string;
  /** Without its day and the amounts at its end. */
  readonly narration: string;
  readonly tail: readonly string[];
  /** The row of its amounts. */
  readonly tailRow: number;
  /** What stands below the amounts: the rest of a long narration, or the foot of the page. */
  readonly below: readonly string[];
  /** The next page begins below it. */
  readonly isAtPageEnd?: true;
  /** The rest of its narration, which stood below the amounts */
  readonly end?: string;
}

const sizeOf = (text: string | undefined) => printedFigure(text)?.size ?? 0;
const signed = (text: string) => {
  const { size, sign } = printedFigure(text) ?? { size: 0, sign: 0 };
  return sign < 0 ? -size : size;
};

/** Does a line begin where a word behind the day of the one above does? There its narration goes on. */
function goesOn(printed: string, above: string): boolean {
  const [first, another] = printedCells(printed);
  return first !== undefined && !another && first.from > 0 && /\s\S$/.test(above.slice(0, first.from + 1));
}

/** Each line with its amounts; a narration may run over several of them. */
function textsIn(
  lines: readonly string[],
  { whole, each }: Tail,
  beginOf: BeginOf,
  printed: readonly string[],
  head: readonly string[],
): readonly Text[] {
  const texts: Text[] = [];
  for (const [row, line] of lines.entries()) {
    if (!line) continue;
    const day = beginOf(line);
    const rest = line.slice(day?.[0].length ?? 0);
    const found = whole.exec(rest);
    const tail = found?.[1]?.match(each) ?? [];
    const narration = (found ? rest.slice(0, found.index) : rest).trim();
    const before = texts.at(-1);
    if (day || !before) {
      texts.push({ row, day: day?.[1] ?? '', words: line, narration, tail, tailRow: row, below: [] });
    } else if (before.tail.length === 0 && before.day) {
      const joined = [before.narration, narration].filter(Boolean).join(' ');
      texts[texts.length - 1] = { ...before, words: `${before.words} ${line}`, narration: joined, tail, tailRow: row };
    } else if (tail.length > 0) {
      texts.push({ row, day: '', words: line, narration, tail, tailRow: row, below: [] });
    } else if (before.day && before.below.length === 0 && goesOn(printed[row] ?? '', printed[before.row] ?? '')) {
      const joined = [before.narration, line].filter(Boolean).join(' ');
      texts[texts.length - 1] = { ...before, words: `${before.words} ${line}`, narration: joined, end: line };
    } else if (isHeadingAgain([line]) || PAGE.test(line)) {
      texts[texts.length - 1] = { ...before, isAtPageEnd: true };
    } else {
      texts[texts.length - 1] = { ...before, below: [...before.below, line] };
    }
  }
  return withWrapped(texts, lines, head);
}

const FEW_LINES = 3;

/** "TOTAL DEBITS 58,782,600.00 (11)", "DEPOSITS AND CREDITS", "March 2026", a stroke: there the words of the line above end. */
const endsWords = (line: string): boolean =>
  !/\w/.test(line.replace(MONTH_OF_YEAR, '')) ||
  SAYS_SUM.test(line) ||
  readBalanceRow([line]) !== null ||
  isSection(line);

/** "Withdrawals and other debits" */
const isSection = (line: string) =>
  !/\d/.test(line) && /(?:bit|edit|al|sit|ment|ipt)s\b/i.test(line) && sideInWords(normalizeHeader(line)) !== 0;

const firstWord = (line = '') => /\w+/.exec(line)?.[0];

/**
 * What stands between two payments is said of the first one, save the head and foot of a page. Below the last one stands
 * the foot of the file, unless a third of the others go on, too, or one began as this does: "BEN …".
 */
function wordsBelow(texts: readonly Text[], lines: readonly string[], head: readonly string[]) {
  const isOfPage = (line: string) =>
    lines.indexOf(line) !== lines.lastIndexOf(line) ||
    head.some((text) => /[a-z]{3}/i.test(text) && line.toLowerCase().includes(text.toLowerCase()));
  const words = texts.map(({ narration, below, isAtPageEnd }) => {
    if (isBalanceLabel(narration)) return [];
    const foot = below.findIndex(endsWords);
    const own = foot < 0 ? below : below.slice(0, foot);
    return own.filter((line) => !head.includes(line) && !(isAtPageEnd && isOfPage(line)));
  });
  const counts = words.flatMap(({ length }) => length || []).toSorted((a, b) => a - b);
  const areMany = counts.length >= FEW_LINES && counts.length * 3 >= texts.length;
  const usual = areMany ? (counts[Math.floor(counts.length / 2)] ?? 0) : 0;
  const last = words.at(-1) ?? [];
  const others = new Set(words.slice(0, -1).flat().map(firstWord));
  const known = last.findLastIndex((line) => others.has(firstWord(line))) + 1;
  return words.with(-1, last.slice(0, Math.max(usual, known)));
}

/** Each payment with the words below it; where some stand above the first one, nobody knows whose the others are. */
function withWrapped(texts: readonly Text[], lines: readonly string[], head: readonly string[]): readonly Text[] {
  const top = head.findLastIndex((line) => isHeadingAgain([line]) || readBalanceRow([line]) !== null) + 1;
  const areAbove = top > 0 && head.slice(top).some((line) => /[a-z]{4}/i.test(line));
  if (texts.length === 0 || areAbove) return texts;
  const words = wordsBelow(texts, lines, head);
  return texts.map((text, at) => {
    const joined = (own = '') => [own, ...(words[at] ?? [])].filter(Boolean).join(' ');
    return { ...text, words: joined(text.words), narration: joined(text.narration), end: joined(text.end) };
  });
}

const figuresIn = (narration: string) => (narration.match(ANYWHERE) ?? []).map(sizeOf);

/** "… Juma - 399,696,000.00": the dash is none of its amounts. */
function loneIn({ tail }: Text): string | undefined {
  const [only, another] = tail.filter((figure) => sizeOf(figure) > 0);
  return another ? undefined : only;
}

/**
 * "300,000.00 - Salary advance 399,700,000.00": where what stands between the words leads from one last figure to the next,
 * these are balances, and the others belong beside them.
 */
function withAmountsBeside(texts: readonly Text[], { each }: Tail, leastSteps: number): readonly Text[] {
  const lone = texts.map(loneIn);
  /** Null where no last figures stand alone. */
  const steps = texts.map((text, at) => {
    const [balance, before] = [sizeOf(lone[at]), sizeOf(lone[at - 1])];
    const change = Math.abs(balance - before);
    const moved = [text, texts[at - 1]].flatMap((one) => figuresIn(one?.narration ?? ''));
    return balance && before ? moved.some((size) => Math.abs(size - change) < 0.011) : null;
  });
  const known = steps.filter((step) => step !== null);
  if (known.length < leastSteps || known.filter(Boolean).length * 2 <= known.length) return texts;
  return texts.map((text, at) => {
    // "10 transactions Out 1,861,000.00 In 20,650,000.00" has no day, and leads on from nothing.
    const isLine = text.day || steps[at] || steps[at + 1];
    const [balance, [amounts] = []] = [lone[at], BETWEEN_WORDS.exec(text.narration) ?? []];
    if (!isLine || !balance || !amounts) return text;
    const narration = text.narration.replace(amounts, ' ').replace(/\s+/g, ' ').trim();
    return { ...text, narration, tail: [...(amounts.match(each) ?? []), balance] };
  });
}

const SMALL_AT_END = /(?:^|\s)([1-9]\d{0,2})$/;

/** "Name lookup charge 500 38,450,000": a number without groups is the amount where the balance moved by just that. */
function withSmallAmounts(texts: readonly Text[], above: readonly number[]): readonly Text[] {
  const haveBalances = texts.filter(({ tail }) => tail.length > 1).length * 2 >= texts.length;
  if (!haveBalances) return texts;
  const balances = texts.map(({ tail }) => sizeOf(tail.at(-1)));
  return texts.map((text, at) => {
    const small = loneIn(text) && SMALL_AT_END.exec(text.narration)?.[1];
    const beside = [...(at === 0 ? above : [balances[at - 1]]), balances[at + 1]];
    const moved = beside.map((balance) => balance && Math.abs(balance - (balances[at] ?? 0)));
    if (!small || !moved.includes(Number(small))) return text;
    const narration = text.narration.replace(SMALL_AT_END, '').trim();
    return { ...text, narration, tail: [small, ...text.tail] };
  });
}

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

const LABELLED =
  /(\d(?:[+-]| ?[cd]r?\b\.?)?) (?![cd]r?\b)([a-z]{2,}(?: [a-z]{2,})?)[\s.:]*(?=[-+(]?\d[\d,.]*[-+)]?(?: ?[cd]r?\.?)?$)/i;

const FIGURE = String.raw`[-+(]?\d[\d,]*(?:\.\d\d?)?[-+)]?`;
const MARKED_BEFORE = new RegExp(
  String.raw`(?<!,\d{3}|\.\d\d) [cd]r\.? ${FIGURE}(?: (?:[cd]r\.? )?${FIGURE}(?: [cd]r\b\.?)?)*$`,
  'i',
);
/** In a column of its own it is no part of the narration. */
const MARKED_CELL = new RegExp(String.raw`(?<=\s{2})([cd]r)\.? (${FIGURE})(?=\s|$)`, 'gi');

/** "DR 600,000 1,500,000" is "600,000 DR 1,500,000". */
function withMarksBehind(line: string): string {
  return line.replace(MARKED_BEFORE, (tail) =>
    tail.replace(new RegExp(String.raw`([cd]r)\.? (${FIGURE})`, 'gi'), '$2 $1'),
  );
}

/**
 * "DR 600,000 BAL 1,500,000" and "600,000 DR Bal: 1,500,000" are "600,000 DR 1,500,000": what stands between the figures of
 * most lines names the balance, whatever it is called.
 */
function withoutLabels(printed: readonly string[]): readonly string[] {
  const lines = printed.map((line) =>
    line
      .replace(/(?<!\d )\b(dr|cr)\.? (\d[\d,.]*)(?= (?![cd]r?\b)[a-z]{2,} *[\d(+-][\d,.]*\W*$)/i, '$2 $1')
      .replace(/ (?:amt|amount|kiasi)\b[\s.:]*(?=[-+(]?\d)/i, ' '),
  );
  const labels = lines.flatMap((line) => LABELLED.exec(line)?.[2]?.toLowerCase() ?? []);
  const dated = lines.filter((line) => BEGINS.test(line)).length;
  const isLabel = (label: string) =>
    /^(?:bal(?:ance)?|salio)$/.test(label) ||
    (labels.length > 1 && labels.filter((each) => each === label).length * 2 > dated);
  return lines.map((line) =>
    withMarksBehind(
      line.replace(LABELLED, (all, figure: string, label: string) =>
        isLabel(label.toLowerCase()) ? `${figure} ` : all,
      ),
    ),
  );
}

/** The lines of a statement that has no cells, as a PDF gives them. */
export function textLines(all: readonly string[], period: Period | null, tail: Tail = MONEY, bare: Bare = []): RawText {
  const printed = withPrintedSides(all).filter((line) => line.trim());
  const { lines, titles } = withoutTitles(
    withoutLabels(printed.map((line) => line.replace(MARKED_CELL, '$2 $1').replace(/\s+/g, ' ').trim())),
  );
  const beginOf = beginningsIn(lines, period);
  const firstLine = lines.findIndex((line) => beginOf(line));
  const isOpening = (line: string) =>
    /\d/.test(line) && tail.whole.test(line) && /\b(?:b\W?f|forward|balance|salio)\b/i.test(line);
  const above = lines.slice(0, Math.max(0, firstLine));
  const isTotal = (line: string) =>
    tail.whole.test(line) && summedSide({ hasOwnDay: false, narration: line.replace(tail.whole, '') }) !== 0;
  const total = above.findIndex(isTotal);
  const opening = above.length > 0 && isOpening(above.at(-1) ?? '') ? firstLine - 1 : firstLine;
  const begin = total < 0 ? opening : Math.min(total, opening);
  const head = firstLine < 0 ? lines : lines.slice(0, begin);
  const entries = firstLine < 0 ? [] : textsIn(lines.slice(begin), tail, beginOf, printed.slice(begin), head);
  const headingRows = head.filter((line) => isHeadingAgain([line]));
  const mayHaveBalance = headingRows.length === 0 || headingRows.some((line) => BALANCE.test(line.toLowerCase()));
  const filled = entries.filter((text) => text.tail.length > 0);
  const loose = head.flatMap((line) => (line.match(ANYWHERE) ?? []).map(sizeOf));
  const texts = mayHaveBalance
    ? withAmountsBeside(withSmallAmounts(filled, loose), tail, headingRows.length > 0 ? 1 : 2)
    : filled;
  const days = readStatementDays(
    texts.map(({ day }) => day),
    period,
  );
  const ownDays = inheritDays(days);
  const firstSide = head.map((line) => (/\d/.test(line) ? 0 : firstSideIn(line))).find((side) => side !== 0) ?? 0;
  const sideAt = (isFirst: boolean): Side => (isFirst || firstSide === 0 ? firstSide : firstSide === 1 ? -1 : 1);

  const haveBoth = printsBothSides(texts, mayHaveBalance);
  const amountsOf = ({ day, tail }: Text) => (day ? (mayHaveBalance ? tail.slice(0, -1) : tail) : []);
  const signs = texts.flatMap((text) => amountsOf(text).flatMap((figure) => printedFigure(figure)?.sign ?? []));
  /** In one column for both sides, what has no minus came in. */
  const areAmountsSigned = firstSide === 0 && signs.filter((sign) => sign < 0).length > signs.length * LEAST_SIGNED;
  const places = placesBesideBalance(texts.map(({ tailRow }) => printed[begin + tailRow] ?? ''));

  const [top, end] = [texts[0], texts.at(-1)];
  // Of a single day, the newest line has one figure more.
  const isFalling =
    ownDays[0] === ownDays.at(-1)
      ? isBalanceLabel(end?.narration ?? '') || (top?.tail.length ?? 0) > (end?.tail.length ?? 0)
      : (ownDays[0] ?? '') > (ownDays.at(-1) ?? '');
  const newer = (at: number) => (isFalling ? at - 1 : at + 1);
  const isNamedBare = (row: number, at: number): boolean =>
    bare === 'but one a day' ? ownDays[at] === ownDays[newer(at)] : bare === 'all' || bare.includes(row);

  let section: Side = 0;
  const sections = lines.map((line) => {
    section = (/\d/.test(line) ? 0 : sideInWords(normalizeHeader(line))) || section;
    return section;
  });
  const read = texts.map((text, at): RawLine => {
    const { row, day, words, narration, tail, end } = text;
    const isLone =
      tail.length === 1 &&
      !isBalanceLabel(narration) &&
      !ENDS_IN_BALANCE.test(narration) &&
      !isBalance(sizeOf(tail[0]), [texts[at - 1], texts[at + 1]]);
    const isBare =
      !isBalanceLabel(narration) && ((haveBoth && (!mayHaveBalance || areSides(tail))) || isNamedBare(row, at));
    const hasBalance = !isLone && !isBare;
    const amounts = hasBalance ? tail.slice(0, -1) : tail;
    const both = amounts.length - 2;
    const areBoth = both >= 0 && amounts.slice(both).some((figure) => sizeOf(figure) === 0);
    const figures = amounts.flatMap((figure, place): Figure | readonly Figure[] => {
      const { size, sign } = printedFigure(figure) ?? { size: 0, sign: 0 };
      const isBesideBalance = place === amounts.length - 1;
      const column = isBesideBalance && hasBalance && places[at] === 'first' ? FIRST_OF_TWO : amounts.length - place;
      // What stands before the two sides belongs to the narration.
      if (areBoth && place < both) return { size, column: -1, side: 0, isInText: true };
      const lone: Side = areAmountsSigned && isBesideBalance ? 1 : 0;
      const heading: Side = areBoth ? sideAt(place === both) : lone;
      return size > 0 ? { size, column, side: sign || heading } : [];
    });
    // The one beside the balance is the likeliest amount.
    figures.reverse();
    const inText = figuresIn(narration).map((size): Figure => ({ size, column: -1, side: 0, isInText: true }));
    const title = titles[begin + row];
    return {
      row,
      ...(title && { title }),
      ...(end && { end }),
      day: ownDays[at] ?? '',
      hasOwnDay: day !== '',
      narration,
      sectionSide: sections[begin + row],
      figures: [...figures, ...inText],
      balance: hasBalance ? signed(tail.at(-1) ?? '') : null,
      words,
      said: day ? words.slice(beginOf(words)?.[0].length) : words,
      narrationFor(size) {
        const place = amounts.findLastIndex((figure) => sizeOf(figure) === size);
        // "USD 1,000.00 AT 2,600" has moved what stands among its words.
        const end = place < 0 && figuresIn(narration).includes(size) ? amounts.length : Math.max(0, place);
        return [narration, ...amounts.slice(0, end).filter((figure) => sizeOf(figure) > 0)].join(' ').trim();
      },
    };
  });
  return {
    lines: read,
    unread: entries.length - texts.length,
    lone: texts.filter((text) => text.tail.length === 1).length,
    haveZeros:
      texts.filter(({ tail }) => tail.slice(-3).some((figure) => sizeOf(figure) === 0)).length * 2 > texts.length,
    head,
    loose,
    areBalancesSigned: texts.some(
      ({ tail, narration }, at) => read[at]?.balance != null && !saysSum(narration) && SIGNED.test(tail.at(-1) ?? ''),
    ),
  };
}
