import { memoizeByObject } from '@/core/json/memoizeByObject';
import { type CostKind, readCostKind } from '@/records/expenses/costKind';
import { normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';

import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { findDateRanges } from '../reading/readReplyDate';
import { findPlateRanges } from '../reading/readReplyPlate';

/** A line of an open file, with the facts by which a message may name it. */
export interface SpokenLine {
  /** Number of the line, from 1. */
  readonly line: number;
  readonly words: string;
  /** The kind of cost. If it is missing, `words` tell the kind. */
  readonly kind?: CostKind | null;
  readonly amount: number;
  readonly truck: string;
  readonly day: string;
}

/** Lines that a message names, and the rest of the message. */
interface NamedLines {
  readonly lines: readonly number[];
  readonly name: string;
  readonly rest: string;
  /** True if position, truck, date or amount name the lines. Other words may belong to the rest. */
  readonly isPointed: boolean;
}

interface Token {
  readonly text: string;
  readonly plate?: string;
  readonly day?: string;
  readonly amount?: number;
}

/** Words inside the name of a line, as in "ile ya parking ya Mbeya" (the parking in Mbeya). */
const JOINS = /^(?:na|and|ya|wa|la|za|kwa|lori|gari|of|for|on|the|truck)$/i;
const ORDINALS = [
  ...[/^(?:kwanza|first)$/, /^(?:pili|second)$/, /^(?:tatu|third)$/, /^(?:nne|fourth)$/, /^(?:tano|fifth)$/],
  ...[/^(?:sita|sixth)$/, /^(?:saba|seventh)$/, /^(?:nane|eighth)$/, /^(?:tisa|ninth)$/, /^(?:kumi|tenth)$/],
];
const LAST = /^(?:mwisho|last)$/;
const LEAST_LETTERS = 3;
/** Smaller figures are quantities or parts of a plate. */
export const MIN_LINE_AMOUNT = 1000;
const MILLION = 1_000_000;

const plain = (text: string) => text.toLowerCase().replace(/^[^\p{L}\d]+|[^\p{L}\d]+$/gu, '');

function amountPlacesIn(words: string) {
  // "One" in "the 350k one" isn't a number.
  const said = words.replace(/\bones?\b/gi, (word) => '-'.repeat(word.length));
  return readMentionedAmounts(said).flatMap(({ value, currency, from, to }) =>
    value !== null && (value >= MIN_LINE_AMOUNT || currency === 'USD') ? [{ amount: value, from, to }] : [],
  );
}

/** Finds plates without their "T", such as "748 DUG", if a line has this truck. */
function shortPlatesIn(words: string, lines: readonly SpokenLine[]) {
  return [...words.matchAll(/(?<!\w)\d{3}[\s-]?[a-z]{3}(?!\w)/gi)].flatMap(({ 0: plate, index: from }) =>
    lines.some(({ truck }) => truckPlatesMatch(truck, plate)) ? [{ plate, from, to: from + plate.length }] : [],
  );
}

/** Plates, dates and amounts are one token each, even with spaces: "laki tatu na nusu" (350,000). */
function tokensOf(words: string, lines: readonly SpokenLine[]): readonly Token[] {
  const plates = [...findPlateRanges(words), ...shortPlatesIn(words, lines)];
  const found = [...plates, ...findDateRanges(words), ...amountPlacesIn(words)];
  const places = found.sort((a, b) => a.from - b.from);
  const tokens: Token[] = [];
  let end = 0;
  const take = (until?: number) => {
    for (const text of words.slice(end, until).match(/\S+/g) ?? []) tokens.push({ text });
  };
  for (const { from, to, ...place } of places) {
    if (from < end) continue;
    take(from);
    tokens.push({ text: words.slice(from, to), ...place });
    end = to;
  }
  take();
  return tokens;
}

const PART_OF_PLATE = /^(?:t?\d{3}|\d{3}[a-z]{3}|[a-z]{3})$/;

/** `place` is the position among the lines that match the words before, from 0. */
type PointsTo = (named: SpokenLine, place: number, isLast: boolean) => boolean;

/** Returns a test for lines, because a file may have thousands. */
function createPointerTest({ text, plate, day, amount }: Token, before: Token | undefined): PointsTo {
  if (plate) return ({ truck }) => truckPlatesMatch(truck, plate);
  if (day) return (named) => named.day === day;
  if (amount) return (named) => named.amount === amount;
  const token = plain(text);
  // "Mlima 3.9" is the line of 3.9 million.
  if (/^\d+\.\d+$/.test(token)) return (named) => named.amount === Math.round(Number(token) * MILLION);
  const figure = /^\d{3,}$/.test(token) ? Number(token) : null;
  // "Iache kwanza" (leave it for now) isn't about the first line, and "lita 202" (202 litres) isn't a truck.
  const isPlace = before !== undefined && JOINS.test(before.text);
  const partOfPlate = PART_OF_PLATE.test(token) && (isPlace || before === undefined) ? token.toUpperCase() : null;
  const ordinal = isPlace ? ORDINALS.findIndex((each) => each.test(token)) : -1;
  const isOfLast = isPlace && LAST.test(token);
  return (named, place, isLast) =>
    named.amount === figure ||
    (partOfPlate !== null && normTruckPlate(named.truck).includes(partOfPlate)) ||
    place === ordinal ||
    (isOfLast && isLast);
}

const wordsOfLine = memoizeByObject(
  ({ words }: SpokenLine): ReadonlySet<string> => new Set(words.toLowerCase().split(/[^\p{L}\d]+/u)),
);

/** If no line has the word itself, lines of the same kind match: "kuchomelea" (welding) is a repair. */
function thoseThatSay({ text, plate, day, amount }: Token, lines: readonly SpokenLine[]): readonly SpokenLine[] {
  const token = plain(text);
  if (plate || day || amount || token.length < LEAST_LETTERS) return [];
  const literal = lines.filter((line) => wordsOfLine(line).has(token));
  const kind = readCostKind(token);
  return literal.length > 0 || kind === null
    ? literal
    : lines.filter((line) => (line.kind ?? readCostKind(line.words)) === kind);
}

/** Finds all words that may name lines, such as "ile ya repair" (the repair). */
export function findMentionedLines(words: string, lines: readonly SpokenLine[]): readonly NamedLines[] {
  const tokens = tokensOf(words, lines);
  return tokens.flatMap((_, start): NamedLines | readonly NamedLines[] => {
    let fitting = lines;
    let end = start;
    let isPointed = false;
    for (const [offset, token] of tokens.slice(start).entries()) {
      const at = start + offset;
      if (end > start && JOINS.test(token.text)) continue;
      const pointsTo = createPointerTest(token, tokens[at - 1]);
      const last = fitting.at(-1);
      const pointed = fitting.filter((each, place) =>
        pointsTo(each, fitting === lines ? each.line - 1 : place, each === last),
      );
      const left = pointed.length > 0 ? pointed : thoseThatSay(token, fitting);
      if (left.length === 0) break;
      isPointed ||= pointed.length > 0;
      fitting = left;
      end = at + 1;
    }
    if (end === start) return [];
    // "Ondoa clutch, tutalipa baadaye" (remove the clutch, we'll pay later): the comma separates the reason.
    const mark = /[,;.]$/.exec(tokens[end - 1]?.text ?? '')?.[0] ?? '';
    const [before, behind] = [tokens.slice(0, start), tokens.slice(end)].map((each) =>
      each.map(({ text }) => text).join(' '),
    );
    const rest = `${before}${behind && mark} ${behind}`.trim();
    const name = tokens.slice(start, end).map(({ text }) => text);
    return { lines: fitting.map(({ line }) => line), name: name.join(' '), rest, isPointed };
  });
}

/** Reads the rest of a message as an order for a line. `name` has the words that named the line. */
type OrderOf = (rest: string, line: number, name: string) => string | null;

/** The command that a message gives for one line. Null if several are possible. */
export function findCommandForOneLine(words: string, lines: readonly SpokenLine[], orderOf: OrderOf): string | null {
  const commands = findMentionedLines(words, lines).flatMap(({ lines: named, name, rest, isPointed }) => {
    // The order may make sense for only one of several lines.
    let only: { readonly command: string; readonly isPointed: boolean } | null = null;
    for (const line of named) {
      const order = orderOf(rest, line, name);
      if (order && only) return [];
      if (order) only = { command: `mstari ${line} ${order}`, isPointed };
    }
    return only ?? [];
  });
  const pointed = commands.filter(({ isPointed }) => isPointed);
  const [only, another] = new Set((pointed.length > 0 ? pointed : commands).map(({ command }) => command));
  return only && !another ? only : null;
}

/** An order that fits several lines. The user has to say which one is meant. */
export interface AmbiguousLineCommand {
  readonly lines: readonly number[];
  readonly order: string;
}

/** Of all possible meanings, takes the one with the fewest lines. */
export function findCommandForFewestLines(
  words: string,
  lines: readonly SpokenLine[],
  orderOf: OrderOf,
): AmbiguousLineCommand | null {
  const found = findMentionedLines(words, lines).flatMap(({ lines: named, name, rest }) => {
    const [first, another] = named;
    const order = first === undefined || another === undefined ? null : orderOf(rest, first, name);
    return order ? { lines: named, order } : [];
  });
  return found.sort((a, b) => a.lines.length - b.lines.length)[0] ?? null;
}
