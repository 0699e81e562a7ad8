import { isTotalLabel } from '../documents/sheetCells';
import { isBalanceLabel } from './balanceLabel';
import type { MoneyDirection, StatementFigure } from './figureLine';
import { markAmountDirections } from './markAmountDirections';
import { readCellFigure } from './printedFigure';
import { readStatementDates, type StatementDateRange } from './statementDates';
import { fillMissingDates, type RawStatement, type RawStatementLine } from './statementLine';
import { BALANCE_HEADING, findFirstColumnDirection, isRepeatedHeading } from './tableHeadings';

const MONTH = '(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)';
/** Such as "21 Sep 26". */
const SPACED_YEAR = String.raw`\d{1,2}\s[a-z]{3,9}\s(?:\d{4}|\d\d)`;
const PLAIN_DAY = [
  String.raw`\d{4}[-/]\d{1,2}[-/]\d{1,2}`,
  String.raw`\d{1,2}[-/.]\d{1,2}[-/.](?:\d{4}|\d\d)`,
  String.raw`\d{1,2}-[a-z]{3,9}-(?:\d{4}|\d\d)`,
  String.raw`${MONTH}[a-z]*\s\d{1,2},?\s\d{4}`,
  String.raw`\d{1,2}${MONTH}(?:20)?\d\d`,
  String.raw`\d{1,2}[\s-]?${MONTH}[a-z]*`,
  String.raw`\d{1,2}/\d{1,2}(?![/\d])`,
].join('|');
const DAY = `${SPACED_YEAR}|${PLAIN_DAY}`;
/** The date that begins a line. It may follow a number, and a time or a second date may follow it. */
const beginning = (day: string) =>
  new RegExp(
    String.raw`^(?:\d{1,4}\.?\s+|(?=\S*\d)[a-z]\w{4,}\s+)?((?:${day})\b)(?:\s+\d{1,2}:\d\d(?::\d\d)?(?:\s?[ap]m)?\b)?(?:\s+(?:${day})\b)?\s*`,
    'i',
  );
const [BEGINS, WITHOUT_YEAR] = [beginning(DAY), beginning(PLAIN_DAY)];
/** "28 September 2026 - 05 October 2026" is the period of the statement, not a line. */
const PERIOD = new RegExp(String.raw`^(?:${DAY})\s*(?:[-–—]|to|until|hadi|mpaka)\s*(?:${DAY})\W*$`, 'i');
type BeginOf = (line: string) => RegExpExecArray | null;

/**
 * In "21 Sep 21 Sep" and "21 Sep 10 TYRES", the second number isn't a year. Real years are close together, or in the
 * period.
 */
function beginningsIn(lines: readonly string[], period: StatementDateRange | null): BeginOf {
  const years = lines.flatMap((line) => {
    const [, , year] = /^(\d{1,2}\s[a-z]{3,9}\s)(\d\d|\d{4})$/i.exec(BEGINS.exec(line)?.[1] ?? '') ?? [];
    return year && !PERIOD.test(line) ? Number(year) % 100 : [];
  });
  const [first, last] = period
    ? [period.from, period.to].map((day) => Number(day.slice(2, 4)))
    : [Math.min(...years), Math.min(...years) + 1];
  const dated = lines.filter((line) => BEGINS.test(line)).length;
  const areYears = years.length * 2 > dated && years.every((year) => year >= (first ?? 0) && year <= (last ?? 0));
  return (line) => (PERIOD.test(line) ? null : (areYears ? BEGINS : WITHOUT_YEAR).exec(line));
}

const MARK = String.raw`(?:/[=-]|\s?(?:[CD]R?\b\.?|(?:TZS|TSH|USD)\b))?`;
/** Amounts have commas or cents. A plain number may be a reference. */
const AMOUNT = String.raw`(?<![\w.,/-])[(+-]?(?:TZS\s?|TSH\s?|USD\s?|\$)?(?:\d{1,3}(?:,\d{3})+(?:\.\d\d?)?|\d+\.\d\d)(?!(?!(?:[CD]R?\b|/[=-]))[\w/%]|,\d|\.\d)[+-]?\)?${MARK}`;
const DASH = '[-–—]';
const PLAIN = String.raw`(?<![\w.,/-])-?(?:0|[1-9]\d*)(?![\w/%.,-])${MARK}`;

/** The format of the amounts at the end of a line. */
export interface LineAmountFormat {
  readonly whole: RegExp;
  readonly each: RegExp;
}

function tailOf(figure: string, behind = ''): LineAmountFormat {
  return {
    whole: new RegExp(String.raw`(?:^|\s)((?:(?:${figure}|${DASH})\s+)*(?:${figure}))${behind}\s*$`, 'i'),
    each: new RegExp(String.raw`${figure}|(?<=^|\s)${DASH}(?=\s|$)`, 'gi'),
  };
}

const MONEY = tailOf(AMOUNT);
/**
 * Usually, commas and cents tell amounts from numbers. Some files have neither, and some print a branch after the
 * balance.
 */
export const LINE_AMOUNT_FORMATS: readonly LineAmountFormat[] = [
  MONEY,
  tailOf(AMOUNT, String.raw`\s+(?![CD]R?\b)[\w-]{1,12}`),
  tailOf(`(?:${AMOUNT}|${PLAIN})`),
];
const ANYWHERE = new RegExp(AMOUNT, 'gi');
const PAGE = /\bpage\W*\d/i;
const SIGNED = /^[-(]|[-)]$|[\d\s][CD]R?\.?$/i;
/** "TZS 250,000 credited … Avail bal 151,963,500" ends with a balance. */
const ENDS_IN_BALANCE = /\b(?:balance|bal|salio)\b[\s.:]*(?:(?:is|ni|now|sasa)\s*)?$/i;
/** If fewer amounts have a minus, these are reversals. */
const LEAST_SIGNED = 0.2;

interface Text {
  readonly row: number;
  readonly day: string;
  readonly words: string;
  /** The text without its date and the amounts at its end. */
  readonly narration: string;
  readonly tail: readonly string[];
  /** Text below the amounts: the rest of a long narration, or the end of the page. */
  readonly below: readonly string[];
}

const sizeOf = (text: string | undefined) => readCellFigure(text)?.size ?? 0;
const signed = (text: string) => {
  const { size, sign } = readCellFigure(text) ?? { size: 0, sign: 0 };
  return sign < 0 ? -size : size;
};

/** The lines of the statement with their amounts. A narration may take several rows. */
function textsIn(lines: readonly string[], { whole, each }: LineAmountFormat, beginOf: BeginOf): readonly Text[] {
  const texts: Text[] = [];
  for (const [row, line] of lines.entries()) {
    const day = beginOf(line);
    const rest = line.slice(day?.[0].length ?? 0);
    const found = whole.exec(rest);
    const tail = found?.[1]?.match(each) ?? [];
    const narration = (found ? rest.slice(0, found.index) : rest).trim();
    const before = texts.at(-1);
    if (day || !before) {
      texts.push({ row, day: day?.[1] ?? '', words: line, narration, tail, below: [] });
    } else if (before.tail.length === 0 && before.day) {
      const joined = [before.narration, narration].filter(Boolean).join(' ');
      texts[texts.length - 1] = { ...before, words: `${before.words} ${line}`, narration: joined, tail };
    } else if (tail.length > 0) {
      texts.push({ row, day: '', words: line, narration, tail, below: [] });
    } else if (!isRepeatedHeading([line]) && !PAGE.test(line)) {
      texts[texts.length - 1] = { ...before, below: [...before.below, line] };
    }
  }
  return withWrapped(texts);
}

const FEW_LINES = 3;

/**
 * If a third of the lines go on below their amounts, these are long narrations. The end of a page follows only a few
 * lines.
 */
function withWrapped(texts: readonly Text[]): readonly Text[] {
  const counts = texts.flatMap(({ below }) => below.length || []).toSorted((a, b) => a - b);
  if (counts.length < FEW_LINES || counts.length * 3 < texts.length) return texts;
  const usual = counts[Math.floor(counts.length / 2)] ?? 0;
  return texts.map((text) => ({ ...text, narration: [text.narration, ...text.below.slice(0, usual)].join(' ') }));
}

/** A single figure is a balance if it fits the balance on a line beside it. Otherwise, it's an amount. */
function isBalance(size: number, beside: readonly (Text | undefined)[]): boolean {
  return beside.some((text) => {
    const balance = sizeOf(text?.tail.at(-1));
    if (!text || (text.tail.length < 2 && !isBalanceLabel(text.narration))) return false;
    const change = Math.abs(balance - size);
    return change < 0.011 || text.tail.slice(0, -1).some((figure) => Math.abs(sizeOf(figure) - change) < 0.011);
  });
}

/** "0.00 811,000.00" is money out and money in, without a balance. */
const areSides = (figures: readonly string[]) =>
  figures.length === 2 && figures.filter((figure) => sizeOf(figure) === 0).length === 1;

/** True if lines print a zero in the column that they don't use. */
function printsBothSides(texts: readonly Text[], hasBalance: boolean): boolean {
  const sides = texts
    .map(({ tail }) => (hasBalance && tail.length > 2 ? tail.slice(-3, -1) : tail.slice(-2)))
    .filter(areSides);
  const isEmpty = (place: number) => sides.some((figures) => sizeOf(figures[place]) === 0);
  return sides.length * 2 > texts.length && isEmpty(0) && isEmpty(1);
}

/**
 * Which lines have no balance, although they end with several figures: all, all but the newest one of each day, or the
 * given rows.
 */
export type LinesWithoutBalance = 'all' | 'but one a day' | readonly number[];

interface RawText extends RawStatement {
  /** How many lines have no amount, and (`lone`) how many have only one. */
  readonly unread: number;
  readonly lone: number;
  /** Most lines have a "0.00", as in a column that they don't use. */
  readonly haveZeros: boolean;
}

const LABELLED =
  /(\d(?:[+-]| ?[cd]r?\b\.?)?) (?![cd]r?\b)([a-z]{2,}(?: [a-z]{2,})?)[\s.:]*(?=[-+(]?\d[\d,.]*[-+)]?(?: ?[cd]r?\.?)?$)/i;

/**
 * Turns "DR 600,000 BAL 1,500,000" into "600,000 DR 1,500,000". A word between the figures of most lines names the
 * balance.
 */
function withoutLabels(printed: readonly string[]): readonly string[] {
  const lines = printed.map((line) =>
    line
      .replace(/\b(dr|cr)\.? (\d[\d,.]*)(?= [a-z]{2,})/i, '$2 $1')
      .replace(/ (?:amt|amount|kiasi)\b[\s.:]*(?=[-+(]?\d)/i, ' '),
  );
  const labels = lines.flatMap((line) => LABELLED.exec(line)?.[2]?.toLowerCase() ?? []);
  const dated = lines.filter((line) => BEGINS.test(line)).length;
  const isLabel = (label: string) =>
    /^(?:bal(?:ance)?|salio)$/.test(label) ||
    (labels.length > 1 && labels.filter((each) => each === label).length * 2 > dated);
  return lines.map((line) =>
    line.replace(LABELLED, (all, figure: string, label: string) => (isLabel(label.toLowerCase()) ? `${figure} ` : all)),
  );
}

/** Reads the lines of a statement without cells, such as a PDF. */
export function readStatementTextLines(
  all: readonly string[],
  period: StatementDateRange | null,
  tail: LineAmountFormat = MONEY,
  bare: LinesWithoutBalance = [],
): RawText {
  const lines = withoutLabels(
    markAmountDirections(all)
      .map((line) => line.replace(/\s+/g, ' ').trim())
      .filter(Boolean),
  );
  const beginOf = beginningsIn(lines, period);
  const firstLine = lines.findIndex((line) => beginOf(line));
  const isOpening = (line: string) =>
    /\d/.test(line) && tail.whole.test(line) && /\b(?:b\W?f|forward|balance|salio)\b/i.test(line);
  const above = lines.slice(0, Math.max(0, firstLine));
  const begin = above.length > 0 && isOpening(above.at(-1) ?? '') ? firstLine - 1 : firstLine;
  const head = firstLine < 0 ? lines : lines.slice(0, begin);
  const entries = firstLine < 0 ? [] : textsIn(lines.slice(begin), tail, beginOf);
  const texts = entries.filter((text) => text.tail.length > 0);
  const days = readStatementDates(
    texts.map(({ day }) => day),
    period,
  );
  const ownDays = fillMissingDates(days);
  const firstSide =
    head.map((line) => (/\d/.test(line) ? 0 : findFirstColumnDirection(line))).find((side) => side !== 0) ?? 0;
  const withMinus = texts.filter((text) =>
    text.tail.slice(0, -1).some((figure) => readCellFigure(figure)?.sign === -1),
  );
  /** If one column has money in and money out, amounts without a minus came in. */
  const areAmountsSigned = firstSide === 0 && withMinus.length > texts.length * LEAST_SIGNED;

  const sideAt = (isFirst: boolean): MoneyDirection =>
    isFirst || firstSide === 0 ? firstSide : firstSide === 1 ? -1 : 1;

  const headingRows = head.filter((line) => isRepeatedHeading([line]));
  const mayHaveBalance =
    headingRows.length === 0 || headingRows.some((line) => BALANCE_HEADING.test(line.toLowerCase()));
  const haveBoth = printsBothSides(texts, mayHaveBalance);

  const [top, end] = [texts[0], texts.at(-1)];
  // If all lines have the same date, the newest one has one figure more.
  const isFalling =
    ownDays[0] === ownDays.at(-1)
      ? isBalanceLabel(end?.narration ?? '') || (top?.tail.length ?? 0) > (end?.tail.length ?? 0)
      : (ownDays[0] ?? '') > (ownDays.at(-1) ?? '');
  const newer = (at: number) => (isFalling ? at - 1 : at + 1);
  const isNamedBare = (row: number, at: number): boolean =>
    bare === 'but one a day' ? ownDays[at] === ownDays[newer(at)] : bare === 'all' || bare.includes(row);

  const read = texts.map((text, at): RawStatementLine => {
    const { row, day, words, narration, tail } = text;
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
    const figures = amounts.flatMap((figure, place): StatementFigure | readonly StatementFigure[] => {
      const { size, sign } = readCellFigure(figure) ?? { size: 0, sign: 0 };
      const column = amounts.length - place;
      // Figures before the columns for money out and money in belong to the narration.
      if (areBoth && place < both) return { size, column: -1, side: 0, isInText: true };
      const isBesideBalance = place === amounts.length - 1;
      const lone: MoneyDirection = areAmountsSigned && isBesideBalance ? 1 : 0;
      const heading: MoneyDirection = areBoth ? sideAt(place === both) : lone;
      return size > 0 ? { size, column, side: sign || heading } : [];
    });
    // The figure beside the balance is the most likely amount.
    figures.reverse();
    const inText = (narration.match(ANYWHERE) ?? []).map(
      (figure): StatementFigure => ({ size: sizeOf(figure), column: -1, side: 0, isInText: true }),
    );
    return {
      row,
      day: ownDays[at] ?? '',
      hasOwnDay: day !== '',
      narration,
      figures: [...figures, ...inText],
      balance: hasBalance ? signed(tail.at(-1) ?? '') : null,
      text: words,
      buildNarration(size) {
        const place = amounts.findLastIndex((figure) => sizeOf(figure) === size);
        return [narration, ...amounts.slice(0, Math.max(0, place)).filter((figure) => sizeOf(figure) > 0)]
          .join(' ')
          .trim();
      },
    };
  });
  return {
    lines: read,
    unread: entries.length - texts.length,
    lone: texts.filter((text) => text.tail.length === 1).length,
    haveZeros:
      texts.filter(({ tail }) => tail.slice(-3).some((figure) => sizeOf(figure) === 0)).length * 2 > texts.length,
    headerLines: head,
    loose: head.flatMap((line) => (line.match(ANYWHERE) ?? []).map(sizeOf)),
    areBalancesSigned: texts.some(
      ({ tail, narration }, at) =>
        read[at]?.balance != null && !isTotalLabel(narration) && SIGNED.test(tail.at(-1) ?? ''),
    ),
  };
}
