import { inOtherLanguage } from '@/assistant/answers/reading/bothLanguages';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, MONTHS, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { currencyGroupsIn } from './currencyGroup';

/** What a line of an open file says, as far as replies name it by that. */
export interface SpokenLine {
  /** From 1. */
  readonly line: number;
  readonly words: string;
  /** What kind of cost it is, where that isn't for its words to tell. */
  readonly kind?: CostKind | null;
  readonly amount: number;
  /** What it was before it stood in shillings. */
  readonly dollars?: number;
  /** Of what its file has; else `dollars` tells it. */
  readonly currency?: string;
  /** Of fuel. */
  readonly litres?: number;
  readonly truck: string;
  /** The file has this in place of its truck. */
  readonly trailer?: string;
  readonly day: string;
  /** Of its voucher, receipt or invoice. */
  readonly number?: string;
}

/** Lines that a reply names by what stands in them, and what else the reply says. */
interface NamedLines {
  readonly lines: readonly number[];
  /** The words that name them. */
  readonly name: string;
  readonly rest: string;
  /** By its place, truck, day or amount: words alone may belong to what else is said. */
  readonly isPointed: boolean;
  /** By two of these, or as "za dola": nothing else can be meant. */
  readonly isSure: boolean;
}

interface Token {
  readonly text: string;
  readonly number?: string;
  readonly plate?: string;
  readonly day?: string;
  readonly amount?: number;
  readonly litres?: number;
  readonly isWithoutTruck?: boolean;
  readonly currency?: string;
}

/** They stand between the words that name a line: "ile ya parking ya Mbeya". */
const JOINS =
  /^(?:ile|lile|na|and|ya|wa|la|za|cha|vya|kwa|pale|kule|huko|lori|gari|of|for|on|at|in|kwenye|katika|the|truck)$/i;
/** "S. Mushi" is named by "Mushi". */
const INITIAL = /^\p{L}\.?$/u;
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

const OF_PAPER =
  /(?:\b(?:vocha|voucher|hati|risiti|stakabadhi|receipt|kuponi|coupon|delivery note|dn|docket|slip|cheque|chq|hundi|lpo|ref|namba|number|no)\b[\s.:#]*)+$/i;

/** Fewer digits may be a part of a plate, or count something. */
const DIGITS_OF_NUMBER = /(?<=\D)\d{4,}$/;

/** "F-2202", "vocha 4471", "5567" for "DN 5567": no amount. */
function numbersIn(words: string, lines: readonly SpokenLine[]) {
  return lines.flatMap(({ number = '' }) => {
    const [digits = number] = DIGITS_OF_NUMBER.exec(number) ?? [];
    const said = words.toLowerCase().includes(number.toLowerCase()) ? number : digits;
    const from = said ? words.toLowerCase().indexOf(said.toLowerCase()) : -1;
    const to = from + said.length;
    const isWhole = from >= 0 && !/[\w,./-]$/.test(words.slice(0, from)) && !/^(?:\w|[,./-]\d)/.test(words.slice(to));
    const label = OF_PAPER.exec(words.slice(0, Math.max(0, from)))?.[0].length ?? 0;
    return isWhole ? [{ number, from: from - label, to }] : [];
  });
}

/** "T 402 DAB ya lita 150" */
function litresIn(words: string, lines: readonly SpokenLine[]) {
  const places = [
    ...words.matchAll(/\b(?:lita\s+(\d[\d,.]*\d|\d)|(\d[\d,.]*)\s*(?:l|lita|lit(?:re|er)s?|lts?|ltrs?))(?!\w)/gi),
  ];
  return places.flatMap(({ 0: text, 1: behind, 2: before, index: from }) => {
    const litres = Number((behind ?? before ?? '').replace(/,/g, ''));
    return lines.some((line) => line.litres === litres) ? [{ litres, from, to: from + text.length }] : [];
  });
}

const WITHOUT_TRUCK = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:amba[yl]o\s+)?(?:(?:i|li)si(?:[yl]o|o)\s+na|ha(?:i|li)na)|bila|without|(?:has|with)\s+no|
      ((?:ambazo\s+)?(?:zisizo\s+na|hazina))
    )\s+(?:a\s+)?(?:(?:namba|number)\s+(?:ya|of)\s+)?(?:gari|lori|truck|plate)(?!\p{L})
  `,
  'giu',
);

/**
 * "Isiyo na gari", "the one without a truck", where all others have theirs; "zisizo na gari" may be several. Else it is no name, and
 * least of all of a line that has the word "gari".
 */
function lackingIn(words: string, lines: readonly SpokenLine[]) {
  const lacking = lines.filter(({ truck }) => !truck).length;
  return [...words.matchAll(WITHOUT_TRUCK)].map(({ 0: text, 1: ofSeveral, index: from }) => {
    const isName = lacking < lines.length && (lacking === 1 || (lacking > 1 && ofSeveral !== undefined));
    return { ...(isName && { isWithoutTruck: true }), from, to: from + text.length };
  });
}

const currencyOf = ({ currency, dollars }: SpokenLine) => currency ?? (dollars === undefined ? 'TZS' : 'USD');

/** "Za dola", where the others are in shillings */
function sharedCurrencyIn(words: string, lines: readonly SpokenLine[]) {
  return currencyGroupsIn(words).filter(({ currency }) => {
    const those = lines.filter((line) => currencyOf(line) === currency);
    return those.length > 0 && those.length < lines.length;
  });
}

/** Plates, days and amounts are one token each, whatever blanks they have: "laki tatu na nusu". */
function tokensOf(words: string, lines: readonly SpokenLine[]): readonly Token[] {
  const plates = [...platePlacesIn(words), ...shortPlatesIn(words, lines)];
  const figures = [...litresIn(words, lines), ...amountPlacesIn(words)];
  const shared = [...lackingIn(words, lines), ...sharedCurrencyIn(words, lines)];
  const found = [...numbersIn(words, lines), ...shared, ...plates, ...dayPlacesIn(words), ...figures];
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

const MONTH = new RegExp(`^(?:${MONTHS})$`);
const PART_OF_PLATE = /^(?:t?\d{3}|\d{3}[a-z]{3}|[a-z]{3})$/;

const NEAR = 0.03;

/** "48m" is said for 48,350,000. */
export function isRoughly(text: string, amount: number): boolean {
  const [, figure = 0] = /^(\d+(?:\.\d+)?)\s*(?:m|mil\w*)$/i.exec(plain(text)) ?? [];
  return Math.abs(Number(figure) * MILLION - amount) <= amount * NEAR;
}

/** "SO-0119", "KRM-PO-2291", "TT/T/0912": what has letters and digits is the number of something. */
const CODE = /^(?=.*\p{L})(?=.*\d{2})[\p{L}\d]+(?:[-/][\p{L}\d]+)+$/u;
const hasWord = (words: string, token: string) =>
  words
    .toLowerCase()
    .split(CODE.test(token) ? /[\s,;()]+/ : /[^\p{L}\d]+/u)
    .includes(token);

function pointsTo(
  { text, number, plate, day, amount, litres, isWithoutTruck, currency }: Token,
  before: Token | undefined,
  named: SpokenLine,
  /** Among those that the words before it leave, from 0. */
  place: number,
  isLast: boolean,
): boolean {
  if (isWithoutTruck) return !named.truck;
  if (currency) return currencyOf(named) === currency;
  if (number) return number === named.number;
  if (plate) return [named.truck, named.trailer].some((own) => truckPlatesMatch(own, plate));
  if (day) return named.day === day;
  if (amount) return amount === named.amount || amount === named.dollars;
  // "Ni lita 150" corrects them.
  const isPlace = before !== undefined && JOINS.test(before.text);
  if (litres) return litres === named.litres && (before === undefined || isPlace || before.plate !== undefined);
  const token = plain(text);
  if (CODE.test(token) && hasWord(named.words, token)) return true;
  // "Mlima 3.9" is the one of 3.9 million.
  if (/^\d+\.\d+$/.test(token)) return named.amount === Math.round(Number(token) * MILLION);
  if (/^\d{3,}$/.test(token) && Number(token) === named.amount) return true;
  // "Iache kwanza" leaves it for now, and "lita 202" are no truck.
  const isOfTruck = PART_OF_PLATE.test(token) && normTruckPlate(named.truck).includes(token.toUpperCase());
  if (isOfTruck && (isPlace || before === undefined)) return true;
  // "Ile ya August"
  if (isPlace && MONTH.test(token)) return readReplyDate(`1 ${token}`)?.slice(5, 7) === named.day.slice(5, 7);
  return isPlace && (ORDINALS[place]?.test(token) === true || (LAST.test(token) && isLast));
}

/** The lines that have the word itself, else those of its kind: "kuchomelea" is one of several repairs. */
function thoseThatSay(
  { text, plate, day, amount, litres }: Token,
  lines: readonly SpokenLine[],
): readonly SpokenLine[] {
  const token = plain(text);
  if (plate || day || amount || litres || token.length < LEAST_LETTERS) return [];
  const [currency] = currenciesIn(token);
  const ofDollars = currency === 'USD' ? lines.filter(({ dollars }) => dollars !== undefined) : [];
  if (ofDollars.length > 0) return ofDollars;
  const having = (names: readonly string[]) => lines.filter(({ words }) => names.some((name) => hasWord(words, name)));
  // "The tubes" is a line that says "Tube".
  const own = having([token, token.replace(/(?<=[^s])s$/, '')]);
  const literal = own.length > 0 ? own : having(inOtherLanguage(token));
  const kind = costKindIn(token);
  return literal.length > 0 || kind === null
    ? literal
    : lines.filter((line) => (line.kind ?? costKindIn(line.words)) === kind);
}

/** Every way to take some words of a reply for the name of lines: "toa ile ya repair", "parking sio 9,000". */
export function linesNamedIn(words: string, lines: readonly SpokenLine[]): readonly NamedLines[] {
  // "Jioni ya tar 13"
  const said = words.replace(
    /(?:\b(?:asubuhi|mchana|jioni|usiku)\s+(?:ya\s+)?)?\btar(?:ehe\b|\b\.?)(?=\s*\d)/gi,
    'tarehe',
  );
  const tokens = tokensOf(said, lines);
  return tokens.flatMap((_, start): NamedLines | readonly NamedLines[] => {
    let fitting = lines;
    let end = start;
    let pointers = 0;
    for (const [offset, token] of tokens.slice(start).entries()) {
      const at = start + offset;
      if (INITIAL.test(token.text) || (end > start && JOINS.test(token.text))) continue;
      const pointed = fitting.filter((each, place) =>
        pointsTo(token, tokens[at - 1], each, fitting === lines ? each.line - 1 : place, each === fitting.at(-1)),
      );
      const near = token.amount ? fitting.filter((each) => isRoughly(token.text, each.amount)) : [];
      const left = [pointed, near].find(({ length }) => length > 0) ?? thoseThatSay(token, fitting);
      if (left.length === 0) break;
      if (pointed.length + near.length > 0) pointers += 1;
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
    return {
      lines: fitting.map(({ line }) => line),
      name: name.join(' '),
      rest,
      isPointed: pointers > 0,
      isSure: pointers > 1 || tokens.slice(start, end).some(({ currency }) => currency !== undefined),
    };
  });
}

/** What the rest of a reply orders of a line that was named by `name`. */
export type OrderOf = (rest: string, line: number, name: string) => string | null;

/** "Ya lita 80 ni T 281 DWZ": behind it stands what becomes of the line, and no name. */
const IS_ABOUT = /\b(?:ni|iwe|ilikuwa|is|was|should be)$/i;

/** What is said of a single line, as a command for it; null where it may be several, or several things. */
export function commandForLine(words: string, lines: readonly SpokenLine[], orderOf: OrderOf): string | null {
  const commands = linesNamedIn(words, lines).flatMap(({ lines: named, name, rest, isPointed }) => {
    if (IS_ABOUT.test(rest)) return [];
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
