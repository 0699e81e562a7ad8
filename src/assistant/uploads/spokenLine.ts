import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';

import { readNamedAmounts } from '../reading/namedAmounts';
import { dayPlacesIn } from '../reading/readReplyDate';
import { platePlacesIn } from '../reading/readReplyPlate';

/** What a line of an open file says, as far as replies name it by that. */
export interface SpokenLine {
  /** From 1. */
  readonly line: number;
  readonly words: string;
  /** What kind of cost it is, where that isn't for its words to tell. */
  readonly kind?: CostKind | null;
  readonly amount: number;
  readonly truck: string;
  readonly day: string;
}

/** Lines that a reply names by what stands in them, and what else the reply says. */
interface NamedLines {
  readonly lines: readonly number[];
  /** The words that name them. */
  readonly name: string;
  readonly rest: string;
  /** By its place, truck, day or amount: words alone may belong to what else is said. */
  readonly isPointed: boolean;
}

interface Token {
  readonly text: string;
  readonly plate?: string;
  readonly day?: string;
  readonly amount?: number;
}

/** They stand between the words that name a line: "ile ya parking ya Mbeya". */
const JOINS = /^(?:na|and|ya|wa|la|za|kwa|lori|gari|of|for|on|the|truck)$/i;
const ORDINALS = [
  ...[/^(?:kwanza|first)$/, /^(?:pili|second)$/, /^(?:tatu|third)$/, /^(?:nne|fourth)$/, /^(?:tano|fifth)$/],
  ...[/^(?:sita|sixth)$/, /^(?:saba|seventh)$/, /^(?:nane|eighth)$/, /^(?:tisa|ninth)$/, /^(?:kumi|tenth)$/],
];
const LAST = /^(?:mwisho|last)$/;
const LEAST_LETTERS = 3;
/** Fewer shillings count something, or are a part of a plate. */
export const LEAST_AMOUNT = 1000;
const MILLION = 1_000_000;

const plain = (text: string) => text.toLowerCase().replace(/^[^\p{L}\d]+|[^\p{L}\d]+$/gu, '');

function amountPlacesIn(words: string) {
  // "The 350k one" counts nothing.
  const said = words.replace(/\bones?\b/gi, (word) => '-'.repeat(word.length));
  return readNamedAmounts(said).flatMap(({ value, currency, from, to }) =>
    value !== null && (value >= LEAST_AMOUNT || currency === 'USD') ? [{ amount: value, from, to }] : [],
  );
}

/** "748 DUG", as one of the trucks is written without its first letter. */
function shortPlatesIn(words: string, lines: readonly SpokenLine[]) {
  return [...words.matchAll(/(?<!\w)\d{3}[\s-]?[a-z]{3}(?!\w)/gi)].flatMap(({ 0: plate, index: from }) =>
    lines.some(({ truck }) => truckPlatesMatch(truck, plate)) ? [{ plate, from, to: from + plate.length }] : [],
  );
}

/** Plates, days and amounts are one token each, whatever blanks they have: "laki tatu na nusu". */
function tokensOf(words: string, lines: readonly SpokenLine[]): readonly Token[] {
  const plates = [...platePlacesIn(words), ...shortPlatesIn(words, lines)];
  const found = [...plates, ...dayPlacesIn(words), ...amountPlacesIn(words)];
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

function pointsTo(
  { text, plate, day, amount }: Token,
  before: Token | undefined,
  named: SpokenLine,
  /** Among those that the words before it leave, from 0. */
  place: number,
  isLast: boolean,
): boolean {
  if (plate) return truckPlatesMatch(named.truck, plate);
  if (day) return named.day === day;
  if (amount) return amount === named.amount;
  const token = plain(text);
  // "Mlima 3.9" is the one of 3.9 million.
  if (/^\d+\.\d+$/.test(token)) return named.amount === Math.round(Number(token) * MILLION);
  if (/^\d{3,}$/.test(token) && Number(token) === named.amount) return true;
  // "Iache kwanza" leaves it for now, and "lita 202" are no truck.
  const isPlace = before !== undefined && JOINS.test(before.text);
  const isOfTruck = PART_OF_PLATE.test(token) && normTruckPlate(named.truck).includes(token.toUpperCase());
  if (isOfTruck && (isPlace || before === undefined)) return true;
  return isPlace && (ORDINALS[place]?.test(token) === true || (LAST.test(token) && isLast));
}

/** The lines that have the word itself, else those of its kind: "kuchomelea" is one of several repairs. */
function thoseThatSay({ text, plate, day, amount }: Token, lines: readonly SpokenLine[]): readonly SpokenLine[] {
  const token = plain(text);
  if (plate || day || amount || token.length < LEAST_LETTERS) return [];
  const literal = lines.filter(({ words }) =>
    words
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .includes(token),
  );
  const kind = costKindIn(token);
  return literal.length > 0 || kind === null
    ? literal
    : lines.filter((line) => (line.kind ?? costKindIn(line.words)) === kind);
}

/** Every way to take some words of a reply for the name of lines: "toa ile ya repair", "parking sio 9,000". */
export function linesNamedIn(words: string, lines: readonly SpokenLine[]): readonly NamedLines[] {
  const tokens = tokensOf(words, lines);
  return tokens.flatMap((_, start): NamedLines | readonly NamedLines[] => {
    let fitting = lines;
    let end = start;
    let isPointed = false;
    for (const [offset, token] of tokens.slice(start).entries()) {
      const at = start + offset;
      if (end > start && JOINS.test(token.text)) continue;
      const pointed = fitting.filter((each, place) =>
        pointsTo(token, tokens[at - 1], each, fitting === lines ? each.line - 1 : place, each === fitting.at(-1)),
      );
      const left = pointed.length > 0 ? pointed : thoseThatSay(token, fitting);
      if (left.length === 0) break;
      isPointed ||= pointed.length > 0;
      fitting = left;
      end = at + 1;
    }
    if (end === start) return [];
    // "Ondoa clutch, tutalipa baadaye": the comma still parts what is left.
    const mark = /[,;.]$/.exec(tokens[end - 1]?.text ?? '')?.[0] ?? '';
    const [before, behind] = [tokens.slice(0, start), tokens.slice(end)].map((each) =>
      each.map(({ text }) => text).join(' '),
    );
    const rest = `${before}${behind && mark} ${behind}`.trim();
    const name = tokens.slice(start, end).map(({ text }) => text);
    return { lines: fitting.map(({ line }) => line), name: name.join(' '), rest, isPointed };
  });
}

/** What the rest of a reply orders of a line that was named by `name`. */
type OrderOf = (rest: string, line: number, name: string) => string | null;

/** What is said of a single line, as a command for it; null where it may be several, or several things. */
export function commandForLine(words: string, lines: readonly SpokenLine[], orderOf: OrderOf): string | null {
  const commands = linesNamedIn(words, lines).flatMap(({ lines: named, name, rest, isPointed }) => {
    // Of several, the one for which the order makes sense.
    const fitting = named.flatMap((line) => {
      const order = orderOf(rest, line, name);
      return order ? { command: `mstari ${line} ${order}`, isPointed } : [];
    });
    return fitting.length === 1 ? fitting : [];
  });
  const pointed = commands.filter(({ isPointed }) => isPointed);
  const [only, another] = new Set((pointed.length > 0 ? pointed : commands).map(({ command }) => command));
  return only && !another ? only : null;
}

/** An order that fits several lines alike: which of them is meant, only its user can tell. */
export interface UnclearOrder {
  readonly lines: readonly number[];
  readonly order: string;
}

/** Of all readings, the one that leaves the fewest lines. */
export function orderForSome(words: string, lines: readonly SpokenLine[], orderOf: OrderOf): UnclearOrder | null {
  const found = linesNamedIn(words, lines).flatMap(({ lines: named, name, rest }) => {
    const [first, another] = named;
    const order = first === undefined || another === undefined ? null : orderOf(rest, first, name);
    return order ? { lines: named, order } : [];
  });
  return found.sort((a, b) => a.lines.length - b.lines.length)[0] ?? null;
}
