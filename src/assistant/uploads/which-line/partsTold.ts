import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { costKindIn } from '@/records/expenses/costKind';

/** A line that may be one payment of several things */
interface Whole {
  readonly line: number;
  readonly size: number;
  readonly isNamed: boolean;
}

interface Lines {
  /** Those that wait to be booked. */
  readonly open: readonly Whole[];
  /** What all lines come to, each for itself. */
  readonly sizes: readonly number[];
  readonly isInDollars: boolean;
}

export interface PartsTold {
  readonly line: number;
  /**
   * None where what is told doesn't come to the line: then nobody knows what to book. What a part leaves of it stays as it is, and
   * nothing is said of that.
   */
  readonly parts: readonly { readonly amount: number; readonly said: string }[];
  /** What is said behind them. */
  readonly rest: string;
}

interface Place {
  /** Null for "iliyobaki", whatever the others leave, and for "nusu". */
  readonly value: number | null;
  readonly isHalf?: true;
  readonly from: number;
  readonly to: number;
}

const SPLITS =
  /(?<!\p{L})(?:\p{L}{0,3}gaw(?:a|e|any[ae]|anyw[ae]|iwe|anyishe)|split|divided?|break (?:it|that) (?:up|down)|in two)(?!\p{L})/iu;
const REST =
  /(?<!\p{L})(?:(?:ili|ina|zili|kili|ina?yo)(?:yo|zo|cho)?baki\p{L}*|salio lake|the (?:rest|remainder|balance)|(?:ny|z)ingine yote)(?!\p{L})/giu;
const HALF = /(?<!\p{L})(?:nusu|half)(?:\s+(?:yake|of it))?(?!\p{L})/giu;
/** What joins an amount to what it was for. */
const JOINS = new RegExp(
  wrapped`
    ^(?:[\s,;:=.–-]|(?<!\p{L})(?:ni|is|was|were|are|ilikuwa|zilikuwa|ya|za|for|to|as|kwa ajili ya|kama|kwenda|
    (?:i|zi)(?:li|me)(?:enda|ingia)(?: kwenye)?|went(?: in)?to|went|goes to|into|kwenye|weka|iwe)(?!\p{L}))+
  `,
  'iu',
);
const JOINS_BEHIND =
  /(?:[\s,;:.–-]|(?<!\p{L})(?:na|and|halafu|then|hiyo|hizo|ile|zile|the|ni|is|was|were|ilikuwa|zilikuwa)(?!\p{L}))+$/iu;
const LEAST_PART = 1000;
/** A number that may be short for more, but no day, line or count of something */
const inShort = (number: string) =>
  new RegExp(
    wrapped`
      (?<![\d.,/:#*-]|(?<!\p{L})(?:tar\p{L}*|siku|date|mstari|line|saa|lita|x)\s)${number}
      (?![\d\p{L}/:%*-]|[.,]\d|\s(?:m|milioni|million|lita|litres?|x|siku|days?)(?!\p{L}))
    `,
    'giu',
  );
/** "90 posho na 20 parking" */
const IN_THOUSANDS = inShort(String.raw`[1-9]\d{0,2}`);
/** "4m: 2.5 imeenda petty cash" */
const IN_MILLIONS = inShort(String.raw`[1-9]\d{0,2}(?:\.\d{1,2})?`);
const SAYS_MILLIONS = /\d\s?m(?!\p{L})|(?<!\p{L})(?:milioni|millions?)(?!\p{L})/iu;
const MILLION = 1_000_000;

function placesIn(words: string): readonly Place[] {
  const amounts = readNamedAmounts(words).filter(
    ({ value, isDoubtful, currency }) => !isDoubtful && value !== null && (value >= LEAST_PART || currency === 'USD'),
  );
  const rest = [...words.matchAll(REST)].map(({ 0: said, index }) => ({
    ...{ value: null, from: index, to: index + said.length },
  }));
  const halves = [...words.matchAll(HALF)].map(({ 0: said, index }) => ({
    ...{ value: null, isHalf: true as const, from: index, to: index + said.length },
  }));
  return [...amounts, ...rest, ...halves].toSorted((one, other) => one.from - other.from);
}

/** With what may be short for thousands or millions: only a line that is named, and comes to them, proves that they are. */
function withShort(words: string, places: readonly Place[], short: RegExp, unit: number): readonly Place[] {
  const plates = platePlacesIn(words);
  const found = [...words.matchAll(short)].flatMap(({ 0: said, index }) => {
    const isTaken = [...places, ...plates].some(({ from, to }) => from <= index && index < to);
    return isTaken ? [] : { value: Math.round(Number(said) * unit), from: index, to: index + said.length };
  });
  return [...places, ...found].toSorted((one, other) => one.from - other.from);
}

const JOINT = /[,;]\s+|\s(?:na|and|halafu|then)\s/giu;

const withoutJoins = (text: string) => text.replace(JOINS, '').replace(JOINS_BEHIND, '').trim();

/** "Posho ilikuwa 80,000 na 10,000 ni parking": what stands beside each amount, before it or behind it. */
function saidBeside(words: string, places: readonly Place[]): readonly string[] {
  const ends = places.map(({ to }, at) => {
    const next = places[at + 1]?.from;
    const joint = [...words.slice(to, next).matchAll(JOINT)].at(-1);
    return next !== undefined && joint ? to + joint.index + joint[0].length : next;
  });
  return places.map(({ from, to }, at) => {
    const [before, behind] = [words.slice(ends[at - 1] ?? 0, from), words.slice(to, ends[at])].map(withoutJoins);
    return behind || before || '';
  });
}

/** "4m ni petty cash, 400,000 ni posho" has each amount before what it was for, "petty cash 4m, posho 400,000" behind it. */
function saidOfParts(words: string, places: readonly Place[]): Pick<PartsTold, 'rest'> & { readonly said: string[] } {
  const last = places.at(-1)?.to ?? 0;
  const [behind = '', ...others] = words.slice(last).split(/(?<=[\p{L}\d]{2})[.;]\s+/u);
  // "Posho 20 na vocha 10 ya T 810 DVD" has its amounts behind what they were for.
  const areFirst = /\p{L}{3}/u.test(withoutPlate(behind).replace(JOINS, ''));
  const start =
    words
      .slice(0, places[0]?.from)
      .split(/[.:;,]\s+/)
      .at(-1)
      ?.replace(/^.*(?:igawe|split)\s/iu, '') ?? '';
  const texts = places.map(({ from, to }, at) => {
    const ofLast = at === places.length - 1 ? ` ${behind}` : '';
    if (!areFirst) return (at === 0 ? start : words.slice(places[at - 1]?.to, from)) + ofLast;
    return at === places.length - 1 ? behind : words.slice(to, places[at + 1]?.from);
  });
  const said = texts.map(withoutJoins);
  const beside = said.includes('') ? saidBeside(words.slice(0, last + behind.length), places) : said;
  return { said: [...beside], rest: others.join('. ').trim() };
}

/** The amounts of the parts, where they come to the line. */
function amountsOf(said: readonly Place[], whole: number): readonly number[] | null {
  const places = said.map((place) => ({ value: place.isHalf ? whole / 2 : place.value }));
  const known = places.reduce((sum, { value }) => sum + (value ?? 0), 0);
  const open = places.filter(({ value }) => value === null).length;
  const isWhole = open === 0 ? known === whole : open === 1 && known > 0 && known < whole;
  return isWhole && places.length > 1 ? places.map(({ value }) => value ?? whole - known) : null;
}

/** "15,000 of it", "kwenye ile 60,000, 10,000 …", "15,000 kati ya hizo" */
const OF_WHOLE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:out\s+)?of\s+(?:it|that|this|them|those|these|the|which|\d)|kati\s+ya(?:ke)?|ndani\s+ya(?:ke)?|humo|
      (?:kwenye|katika|from|in|ya)\s+(?:ile|hiyo|hizo|hii|zile|the|that|those)|includ(?:es|ed|ing)|ikiwemo
    )(?!\p{L})
  `,
  'iu',
);
const OF_WHOLE_ITSELF =
  /^(?:(?:out\s+)?of\s+(?:it|that|this|them|those|these|which)|kati\s+ya(?:ke)?(?:\s+\p{L}{3,4}o)?|ndani\s+yake|humo)(?!\p{L})/iu;
const IS_CORRECTED = /(?<!\p{L})(?:si|sio|siyo|not|badala|instead)(?!\p{L})/iu;

/** "Of the 35,000, 15,000 was for T 742 DZG": a part of the only line that has moved so much. The rest of it stays as it is. */
function partOfLine(places: readonly Place[], words: string, { open, sizes }: Lines): PartsTold | null {
  if (!OF_WHOLE.test(words) || IS_CORRECTED.test(words)) return null;
  const [line, another] = open.filter(({ size, isNamed }) => isNamed || places.some(({ value }) => value === size));
  const [part, other] = places.filter(({ value }) => value !== line?.size);
  const value = part?.value ?? null;
  if (!line || another || !part || other || value === null || value >= line.size || sizes.includes(value)) return null;
  const { said, rest } = saidOfParts(words, [part]);
  const what = (said[0] ?? '').replace(OF_WHOLE_ITSELF, '').replace(JOINS, '');
  const isTold = costKindIn(what) !== null || platePlacesIn(what).length > 0;
  const parts = [
    { amount: line.size - value, said: '' },
    { amount: value, said: what },
  ];
  return isTold ? { line: line.line, rest, parts } : null;
}

/** "90 posho na 30 parking", of 110,000: what was told of one line is more than one thing. */
const areKinds = (said: readonly string[]) => new Set(said.flatMap((text) => costKindIn(text) ?? [])).size > 1;

function splitAt(places: readonly Place[], words: string, { open, sizes }: Lines): PartsTold | null {
  const isSplit = SPLITS.test(words);
  if (places.length < 2 && !isSplit) return null;
  const found = open.flatMap(({ line, size, isNamed }) => {
    const parts = places.filter(({ value }) => value !== size);
    const amounts = amountsOf(parts, size);
    const isSaid = isNamed || parts.length < places.length;
    // "100,000 ni posho na 150,000 ni parking" may be lines of their own, beside one of 250,000.
    const isSure = isSplit || isSaid || !parts.some(({ value }) => value !== null && sizes.includes(value));
    const isMeant = parts.every(({ value }) => value !== null) ? isSure : isSaid;
    if (!amounts || !isMeant) return [];
    const { said, rest } = saidOfParts(words, parts);
    return said.every((text) => /\p{L}{3}/u.test(text))
      ? { line, rest, parts: amounts.map((amount, at) => ({ amount, said: said[at] ?? '' })) }
      : [];
  });
  const [only, another] = found;
  if (only && !another) return only;
  const ofSize = open.filter(({ size }) => places.some(({ value }) => value === size));
  const [whole, other] = ofSize.length > 0 ? ofSize : open.filter(({ isNamed }) => isNamed);
  if (!whole || other) return null;
  const parts = places.filter(({ value }) => value !== whole.size);
  const areParts = parts.length > 1 && !parts.some(({ value }) => value !== null && sizes.includes(value));
  const isOfSeveral = areParts && areKinds(saidOfParts(words, parts).said);
  return isSplit || isOfSeveral ? { line: whole.line, parts: [], rest: '' } : null;
}

/**
 * "Hiyo 4.4m igawe: 4m ni petty cash Tunduma, 400,000 ni posho ya T 810 DVD": one payment of several things, or a deposit of
 * several customers. Their amounts prove which line is meant.
 */
export function partsTold(words: string, lines: Lines): PartsTold | null {
  if (words.includes('?') || hasQuestionWord(words)) return null;
  const places = placesIn(words);
  const told = splitAt(places, words, lines) ?? partOfLine(places, words, lines);
  if ((told && told.parts.length > 0) || lines.isInDollars) return told;
  const inMillions = SAYS_MILLIONS.test(words) ? [withShort(words, places, IN_MILLIONS, MILLION)] : [];
  const read = [...inMillions, withShort(words, places, IN_THOUSANDS, LEAST_PART)].flatMap((all) =>
    all.length > places.length ? (splitAt(all, words, lines) ?? partOfLine(all, words, lines) ?? []) : [],
  );
  return read.find(({ parts }) => parts.length > 0) ?? read[0] ?? told;
}
