import { oneOf, wholly } from '../language/phrases';
import { movesMoney } from './moneyVerbs';
import { isOrdinaryWord } from './ordinaryWords';
import { platePlacesIn } from './readReplyPlate';
import { tellsState } from './tellsState';
import { namePlacesIn, tellsDeed, turnsRound } from './wordAccount';

/** "Kulipa mafundi", "kununua spana" */
const TO_DO = /^ku[a-z]{3,}$/i;

const JOINS =
  'towards|ilikuwa|ilikua|it was|was|kwa ajili ya|kutokana na|ni|kwa|ya|wa|cha|la|na|za|for|of|by|with|being';
const JOINS_AROUND = new RegExp(
  `^(?:(?:${JOINS})(?:\\s+|$)|[\\s,.;:/|]+)+|(?:[\\s,.;/|–—-]+(?:${JOINS}))+$|[\\s.,;:/|]+$`,
  'gi',
);
/** "…, andika" only asks again for what was ordered. */
const ASKS_AGAIN = new RegExp(
  `(?:^|[,;.]\\s*)${oneOf('andika, iandike, rekodi, irekodi, record, record it, fanya, ifanye, weka, iweke, post, save, hifadhi, toa, tumia, lipa')}$`,
  'i',
);
/** Today is in it. */
const SAYS_WHEN = wholly('mwezi huu, wiki hii, mwaka huu, this month, this week, this year');

/** "Ni kwa ajili ya dhamana" notes "dhamana". Empty where the words say no purpose. */
export function purposeIn(words: string): string {
  const purpose = words.trim().replace(JOINS_AROUND, '').replace(ASKS_AGAIN, '');
  return SAYS_WHEN.test(purpose) ? '' : purpose;
}

/** An order with what other words of it say as its note. */
export function withPurpose(order: string, words: string): string {
  const purpose = purposeIn(words);
  return purpose ? `${order} maelezo ${purpose}` : order;
}

const CORRECTS = /\b(?:hapana|no(?!\.?\s*\d)|i mean|(?:nili|na)maanisha|nimekosea|samahani|sorry|actually|pia|also)\b/i;
/** "Fundi wa Gurudumu", "service ya T 103 DQC": a name or a truck only tells whose thing it is. */
const WHOSE = /\b(?:[ywzlv]a|cha|vya|na|of|for|and|to|kwenda|kwa)\s+$/i;

/** Does a text name somebody, or a truck, that nothing joins to the words before it? */
export function namesApart(words: string, names: ReadonlySet<string>): boolean {
  return [...namePlacesIn(words, names), ...platePlacesIn(words)].some(({ from }) => !WHOSE.test(words.slice(0, from)));
}

/** "Record it as his personal revenue" says of what kind it is, and "gari lake binafsi" doesn't. */
const NAMES_KIND =
  /\b(?:personal|(?<!\b(?!matumizi|mapato|gharama|akaunti)[a-z]+ [lyzw]ake )binafsi|revenues?|mapato)\b/i;

/** "Ameuza mahindi" tells where money of his comes from. */
const TRADES = /^(?:a|wa|ka)(?:me|li|na)?(?:uz|nunu|pangish|kodish)\p{L}+$/iu;

/** "Fundi is the one paying", "ulinzi wamelipwa tayari", but no "madereva waliokwama" */
export const tellsStory = (purpose: string) =>
  tellsState(purpose) ||
  purpose
    .split(/\s+/)
    .slice(1)
    .some((word) => tellsDeed(word) && !/^(?:(?:wa|a|i|zi|li|ya)li)(?:o|ye|yo|zo)/i.test(word));

/** May words of an order be what the money is for, though nobody has said so? A verb says what somebody did with it. */
export function mayBePurpose(words: string): boolean {
  const [first = ''] = words.trim().split(/\s+/);
  return (
    first !== '' &&
    !turnsRound(words) &&
    !CORRECTS.test(words) &&
    !NAMES_KIND.test(words) &&
    // "Walinzi wa usiku" look like a verb.
    (isOrdinaryWord(first) || !tellsDeed(first) || TRADES.test(first)) &&
    (TO_DO.test(first) || !movesMoney(first))
  );
}
