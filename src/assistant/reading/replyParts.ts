import { oneOf, tidy } from '../language/phrases';
import { readNamedAmounts } from './namedAmounts';
import { DAY } from './readReplyDate';

/** A reply cut at its own words and figures: each part may name somebody. */
export interface ReplyParts<Marker extends string> {
  /** The phrase that opened the conversation; empty in other replies. */
  readonly opening: string;
  /** Before any marker or figure. */
  readonly bare: string;
  /** Right after an amount or a day. */
  readonly tail: string;
  /** What follows a marker, such as "kutoka"; empty when nothing does. */
  readonly named: Partial<Readonly<Record<Marker, string>>>;
}

export interface PartsReader<Marker extends string> {
  (words: string): ReplyParts<Marker>;
  /** All phrases that it knows: the account of words takes them for explained. */
  readonly vocabulary: string;
}

/** Small numbers, long ones and that of an account may belong to a name. */
const DIGITS = String.raw`(?<!\b(?:akaunti|account)\s+)(?<![\w-])(?:[1-9]\d{0,2}(?: \d{3})+|[1-9][\d,.]{2,14})(?![\w-])`;
const FIGURE =
  String.raw`\b(?:(?:tarehe|date|on)\s+(?:(?:iwe|ni)\s+)?)?${DAY}|${DIGITS}` +
  String.raw`|\b(?:kiasi|amount|tarehe|date)\b(?:\s+(?:ni|cha|iwe)\b)*`;

interface Cut<Marker> {
  readonly from: number;
  readonly to: number;
  readonly marker?: Marker;
}

/** Of "benk NMB TZS 500000" the currency belongs to the account's name. */
const OF_ACCOUNT = /^(?:tzs|usd)\s+/i;
const IS_NAMED = /(?<!\b(?:kiasi|amount|ni|cha|iwe|ya))(?<=\w)\s+$/i;

function amountCuts(request: string): readonly Cut<never>[] {
  return readNamedAmounts(request).flatMap(({ from, to, value, isDoubtful }) => {
    // "Million Traders"
    if (value === null && isDoubtful) return [];
    const [currency = ''] = OF_ACCOUNT.exec(request.slice(from, to)) ?? [];
    return { from: IS_NAMED.test(request.slice(0, from)) ? from + currency.length : from, to };
  });
}

/** Where several begin, or one lies in another, the longest holds. */
function withoutInner<Marker>(cuts: readonly Cut<Marker>[]): readonly Cut<Marker>[] {
  let end = 0;
  return cuts
    .toSorted((a, b) => a.from - b.from || b.to - a.to)
    .filter(({ from, to }) => {
      if (from < end) return false;
      end = to;
      return true;
    });
}

/** They join a name to what stands before it. */
const JOINING =
  /^(?:(?:iwe|ni|ya|la|wa|kwa|for|na|sasa|tu|basi|only|tafadhali|please)\b[\s,:]*)+|(?:\s+(?:kwa|na|ya|kutoka|with|by|of))+$/gi;
const CHANGING =
  /^(?:(?:badilisha|rekebisha|change|weka|naomba|nataka|tafadhali|please|fanya|post|rekodi|record|ongeza|sasa)\b[\s,:]*)+/i;

function nameIn(text: string): string {
  return tidy(text.replace(/[\s,.;:!?/|–—-]+$|^[\s,.;:/|–—-]+/g, '').replace(JOINING, ''));
}

/** "PUMA TZS 500000" names PUMA; of an account the currency is a part. */
export function withoutCurrency(name: string): string {
  return tidy(name.replace(/\b(?:tzs|tsh|usd|shilingi)\b|(?:\bdola|\bdollars?|\$)$/gi, ''));
}

/** "Salary account TZS" is a name as a whole. */
function endsName(request: string, word: string, index: number): boolean {
  const after = request.slice(index + word.length);
  return (
    /^(?:account|akaunti)$/i.test(word) && /\w\s*$/.test(request.slice(0, index)) && /^\s+(?:tzs|usd)\s*$/i.test(after)
  );
}

/**
 * `opening` and the markers are lists of phrases. Of two markers that begin alike, the longer one stands first. Take the
 * note off before: its words name nobody.
 */
export function partsReader<Marker extends string>(
  opening: string,
  ...markers: readonly (readonly [Marker, phrases: string])[]
): PartsReader<Marker> {
  const opens = new RegExp(`^.*?\\b(${oneOf(opening)})\\b`, 'i');
  const cuts = new RegExp([FIGURE, ...markers.map(([, phrases]) => `\\b(${oneOf(phrases)})\\b`)].join('|'), 'gi');

  const cutsIn = (request: string): readonly Cut<Marker>[] =>
    [...request.matchAll(cuts)]
      .filter(({ 0: word, index }) => !endsName(request, word, index))
      .map((cut) => {
        const [marker] = markers[cut.slice(1).findIndex(Boolean)] ?? [];
        return { from: cut.index, to: cut.index + cut[0].length, marker };
      });
  const read = (words: string): ReplyParts<Marker> => {
    const opened = opens.exec(words);
    const request = opened ? words.slice(opened[0].length) : words.replace(CHANGING, '');
    const found = withoutInner([...cutsIn(request), ...amountCuts(request)]);
    const named: Partial<Record<Marker, string>> = {};
    let tail = '';
    for (const [at, { to, marker }] of found.entries()) {
      const text = nameIn(request.slice(to, found[at + 1]?.from));
      // "Kwa Asha kwa matibabu": whoever is named first is meant.
      if (marker) named[marker] ||= text;
      else tail ||= text;
    }
    return { opening: opened?.[1] ?? '', bare: nameIn(request.slice(0, found[0]?.from)), tail, named };
  };
  return Object.assign(read, { vocabulary: [opening, ...markers.map(([, phrases]) => phrases)].join(', ') });
}
