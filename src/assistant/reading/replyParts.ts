import { oneOf, tidy } from '../language/phrases';
import { CURRENCY } from './readReplyAmount';
import { DAY } from './readReplyDate';
import { NUMBER, SPOKEN_AMOUNT } from './spokenAmount';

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

const WITH_UNIT = String.raw`${SPOKEN_AMOUNT}(?:\s*(?:${CURRENCY})\b)?|(?:${NUMBER})\s*(?:(?:${CURRENCY})\b|/=)`;
/** Small numbers, long ones and that of an account may belong to a name. */
const BARE_AMOUNT = String.raw`(?<!\b(?:akaunti|account)\s+)(?:[1-9]\d{0,2}(?: \d{3})+|[1-9][\d,.]{2,14})(?![\w-])`;
const FIGURE =
  String.raw`\b(?:(?:tarehe|date|on)\s+(?:(?:iwe|ni)\s+)?)?${DAY}` +
  String.raw`|(?:\b(?:kiasi|amount)\b(?:\s+(?:ni|cha|iwe|${CURRENCY})\b)*\s*[:=-]?\s*)?(?<![\w-])(?:${WITH_UNIT}|${BARE_AMOUNT})` +
  String.raw`|\b(?:kiasi|amount|tarehe|date)\b`;

/** They join a name to what stands before it. */
const JOINING = /^(?:(?:iwe|ni|ya|la|wa|kwa|na|sasa|tafadhali|please)\b[\s,:]*)+|(?:\s+(?:kwa|na|ya|kutoka))+$/gi;
const CHANGING =
  /^(?:(?:badilisha|rekebisha|change|weka|naomba|nataka|tafadhali|please|fanya|post|rekodi|record|ongeza|sasa)\b[\s,:]*)+/i;

function nameIn(text: string): string {
  return tidy(text.replace(/[\s,.;:!?–—-]+$|^[\s,.;:–—-]+/g, '').replace(JOINING, ''));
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
): (words: string) => ReplyParts<Marker> {
  const opens = new RegExp(`^.*?\\b(${oneOf(opening)})\\b`, 'i');
  const cuts = new RegExp([FIGURE, ...markers.map(([, phrases]) => `\\b(${oneOf(phrases)})\\b`)].join('|'), 'gi');

  return (words) => {
    const opened = opens.exec(words);
    const request = opened ? words.slice(opened[0].length) : words.replace(CHANGING, '');
    const found = [...request.matchAll(cuts)].filter(({ 0: word, index }) => !endsName(request, word, index));
    const named: Partial<Record<Marker, string>> = {};
    let tail = '';
    for (const [at, cut] of found.entries()) {
      const [marker] = markers[cut.slice(1).findIndex(Boolean)] ?? [];
      const text = nameIn(request.slice(cut.index + cut[0].length, found[at + 1]?.index));
      // "Kwa Asha kwa matibabu": whoever is named first is meant.
      if (marker) named[marker] ||= text;
      else tail ||= text;
    }
    return { opening: opened?.[1] ?? '', bare: nameIn(request.slice(0, found[0]?.index)), tail, named };
  };
}
