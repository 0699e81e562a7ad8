import { createExactPhraseRegex, phrasePattern } from '../language/phrases';
import { canChangeMeaning, findNameRanges, isActionVerb } from './findUnexplainedWords';
import { isSituationDescription } from './isSituationDescription';
import { hasMoneyVerb } from './moneyVerbs';
import { isOrdinaryWord } from './ordinaryWords';
import { findPlateRanges } from './readReplyPlate';

/** Matches a Swahili infinitive, such as "kulipa" (to pay). */
const TO_DO = /^ku[a-z]{3,}$/i;

const JOINS =
  'towards|ilikuwa|ilikua|it was|was|kwa ajili ya|kutokana na|ni|kwa|ya|wa|cha|la|na|za|for|of|by|with|being';
const JOINS_AROUND = new RegExp(
  `^(?:(?:${JOINS})(?:\\s+|$)|[\\s,.;:/|]+)+|(?:[\\s,.;/|–—-]+(?:${JOINS}))+$|[\\s.,;:/|]+$`,
  'gi',
);
/** A last word such as "andika" (write it down) only repeats the order. It isn't part of the purpose. */
const ASKS_AGAIN = new RegExp(
  `(?:^|[,;.]\\s*)${phrasePattern('andika, iandike, rekodi, irekodi, record, record it, fanya, ifanye, weka, iweke, post, save, hifadhi, toa, tumia, lipa')}$`,
  'i',
);
/** A period such as "mwezi huu" (this month) isn't a purpose. */
const SAYS_WHEN = createExactPhraseRegex('mwezi huu, wiki hii, mwaka huu, this month, this week, this year');

/**
 * The purpose of a payment without the words around it: "ni kwa ajili ya dhamana" (it's for the deposit) becomes
 * "dhamana".
 */
export function readPurposeText(words: string): string {
  const purpose = words.trim().replace(JOINS_AROUND, '').replace(ASKS_AGAIN, '');
  return SAYS_WHEN.test(purpose) ? '' : purpose;
}

/** Adds the purpose found in `words` to an order, as its note. */
export function withPurpose(order: string, words: string): string {
  const purpose = readPurposeText(words);
  return purpose ? `${order} maelezo ${purpose}` : order;
}

const CORRECTS = /\b(?:hapana|no(?!\.?\s*\d)|i mean|(?:nili|na)maanisha|nimekosea|samahani|sorry|actually|pia|also)\b/i;
/**
 * Matches "wa" (of) and similar words. In "fundi wa Gurudumu" (mechanic of Gurudumu), the name only describes the
 * mechanic.
 */
const WHOSE = /\b(?:[ywzlv]a|cha|vya|na|of|for|and|to|kwenda|kwa)\s+$/i;

/** Whether the text names a company, a person or a truck without a word such as "wa" (of) before it. */
export function mentionsPartyOrTruck(words: string, names: ReadonlySet<string>): boolean {
  return [...findNameRanges(words, names), ...findPlateRanges(words)].some(
    ({ from }) => !WHOSE.test(words.slice(0, from)),
  );
}

/** "Record it as his personal revenue" names the kind of record. "Gari lake binafsi" (his private car) doesn't. */
const NAMES_KIND =
  /\b(?:personal|(?<!\b(?!matumizi|mapato|gharama|akaunti)[a-z]+ [lyzw]ake )binafsi|revenues?|mapato)\b/i;

/** Matches verbs of trading: "ameuza mahindi" (he sold maize) explains where money comes from. */
const TRADES = /^(?:a|wa|ka)(?:me|li|na)?(?:uz|nunu|pangish|kodish)\p{L}+$/iu;

/**
 * Whether the text tells what happened, such as "ulinzi wamelipwa tayari" (security is already paid), instead of a
 * purpose.
 */
export const isEventDescription = (purpose: string) =>
  isSituationDescription(purpose) ||
  purpose
    .split(/\s+/)
    .slice(1)
    .some((word) => isActionVerb(word) && !/^(?:(?:wa|a|i|zi|li|ya)li)(?:o|ye|yo|zo)/i.test(word));

/**
 * Whether words of an order may be its purpose, although no "for" introduces them. Words with a verb usually say what
 * somebody did.
 */
export function canBePurpose(words: string): boolean {
  const [first = ''] = words.trim().split(/\s+/);
  return (
    first !== '' &&
    !canChangeMeaning(words) &&
    !CORRECTS.test(words) &&
    !NAMES_KIND.test(words) &&
    // `isActionVerb` mistakes nouns such as "walinzi" (guards) for verbs.
    (isOrdinaryWord(first) || !isActionVerb(first) || TRADES.test(first)) &&
    (TO_DO.test(first) || !hasMoneyVerb(first))
  );
}
