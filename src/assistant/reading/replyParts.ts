import { collapseWhitespace, phrasePattern } from '../language/phrases';
import { readMentionedAmounts } from './mentionedAmounts';
import { DATE_PATTERN } from './readReplyDate';

/** A reply, divided at its key words, amounts and dates. Each part may be a name. */
export interface ReplyParts<Marker extends string> {
  /** The phrase that started the conversation, or empty. */
  readonly opening: string;
  /** The text before the first key word, amount or date. */
  readonly bare: string;
  /** The text after an amount or a date. */
  readonly tail: string;
  /** The text after each key word, such as "kutoka" (from). */
  readonly named: Partial<Readonly<Record<Marker, string>>>;
}

export interface ReplyPartsReader<Marker extends string> {
  (words: string): ReplyParts<Marker>;
  /** All phrases that this reader looks for. `findUnexplainedWords.ts` doesn't report them as unused. */
  readonly vocabulary: string;
}

/** Matches numbers that divide a reply. Short and long numbers, and account numbers, may be part of a name. */
const DIGITS = String.raw`(?<!\b(?:akaunti|account)\s+)(?<![\w-])(?:[1-9]\d{0,2}(?: \d{3})+|[1-9][\d,.]{2,14})(?![\w-])`;
const FIGURE =
  String.raw`\b(?:(?:tarehe|date|on)\s+(?:(?:iwe|ni)\s+)?)?${DATE_PATTERN}|${DIGITS}` +
  String.raw`|\b(?:kiasi|(?:total\s+)?amount|tarehe|date)\b(?:\s+(?:ni|cha|iwe|jumla|total)\b)*`;

interface Cut<Marker> {
  readonly from: number;
  readonly to: number;
  readonly marker?: Marker;
}

/** In "benk NMB TZS 500000", the currency belongs to the name of the account. */
const OF_ACCOUNT = /^(?:tzs|usd)\s+/i;
const IS_NAMED = /(?<!\b(?:kiasi|amount|ni|cha|iwe|ya))(?<=\w)\s+$/i;

function amountCuts(request: string): readonly Cut<never>[] {
  return readMentionedAmounts(request).flatMap(({ from, to, value, isDoubtful }) => {
    // "Million Traders" is a name, not an amount.
    if (value === null && isDoubtful) return [];
    const [currency = ''] = OF_ACCOUNT.exec(request.slice(from, to)) ?? [];
    return { from: IS_NAMED.test(request.slice(0, from)) ? from + currency.length : from, to };
  });
}

/** If several matches overlap, only the longest one counts. */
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

/** Matches connecting words around a name, such as "kwa" (to) or "na" (and). */
const JOINING =
  /^(?:(?:iwe|ni|ya|la|wa|kwa|for|na|sasa|tu|basi|only|tafadhali|please)\b[\s,:]*)+|(?:\s+(?:kwa|na|ya|kutoka|with|by|of))+$/gi;
const CHANGING =
  /^(?:(?:badilisha|rekebisha|change|weka|naomba|nataka|tafadhali|please|fanya|post|rekodi|record|ongeza|sasa)\b[\s,:]*)+/i;

function nameIn(text: string): string {
  return collapseWhitespace(text.replace(/[\s,.;:!?/|–—-]+$|^[\s,.;:/|–—-]+/g, '').replace(JOINING, ''));
}

/**
 * Removes a currency from a name: "PUMA TZS" becomes "PUMA". Don't use it for accounts, because their names contain the
 * currency.
 */
export function removeCurrencyFromName(name: string): string {
  return collapseWhitespace(name.replace(/\b(?:tzs|tsh|usd|shilingi)\b|(?:\bdola|\bdollars?|\$)$/gi, ''));
}

/** Whether "account" is part of a name, as in "Salary account TZS". */
function endsName(request: string, word: string, index: number): boolean {
  const after = request.slice(index + word.length);
  return (
    /^(?:account|akaunti)$/i.test(word) && /\w\s*$/.test(request.slice(0, index)) && /^\s+(?:tzs|usd)\s*$/i.test(after)
  );
}

/**
 * Creates a function that divides replies at phrases. If two markers begin alike, put the longer one first. Remove the
 * note from a reply before you pass it in.
 */
export function createReplyPartsReader<Marker extends string>(
  opening: string,
  ...markers: readonly (readonly [Marker, phrases: string])[]
): ReplyPartsReader<Marker> {
  const opens = new RegExp(`^.*?\\b(${phrasePattern(opening)})\\b`, 'i');
  const cuts = new RegExp(
    [FIGURE, ...markers.map(([, phrases]) => `\\b(${phrasePattern(phrases)})\\b`)].join('|'),
    'gi',
  );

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
      // "Kwa Asha kwa matibabu" (to Asha for treatment): the first name counts.
      if (marker) named[marker] ||= text;
      else tail ||= text;
    }
    return { opening: opened?.[1] ?? '', bare: nameIn(request.slice(0, found[0]?.from)), tail, named };
  };
  return Object.assign(read, { vocabulary: [opening, ...markers.map(([, phrases]) => phrases)].join(', ') });
}
