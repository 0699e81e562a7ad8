import { oneOf, wholly } from '@/assistant/language/phrases';
import { withoutMonth } from '@/assistant/reading/amounts-days/months';
import { isWeekday, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { tellsState } from '@/assistant/reading/left-out/withoutStory';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { namePlacesIn, tellsDeed, turnsRound } from './wordAccount';

/** "Kulipa mafundi", "kununua spana" */
const TO_DO = /^ku[a-z]{3,}$/i;

const JOINS =
  "towards|ilikuwa|ilikua|it was|it is|it[’']?s|was|kwa ajili ya|kutokana na|ni|kwa|ya|wa|cha|la|na|za|for|of|by|with|being|under";
const JOINS_AROUND = new RegExp(
  `^(?:(?:${JOINS})(?:\\s+|$)|[\\s,.;:/|]+)+|(?:[\\s,.;/|–—-]+(?:${JOINS}))+$|[\\s.,;:/|]+$`,
  'gi',
);
/** "…, andika" only asks again for what was ordered. */
const ASKS_AGAIN = new RegExp(
  `(?:^|[,;.]\\s*)${oneOf('andika, iandike, rekodi, irekodi, record, record it, fanya, ifanye, weka, iweke, post, save, hifadhi, toa, tumia, lipa, sawa, ndio, ndiyo, yes, ok, okay, poa')}$`,
  'i',
);
/** Today is in it, and haste costs nothing. */
const SAYS_WHEN = wholly(
  'mwezi huu, wiki hii, mwaka huu, this month, this week, this year, urgent, very urgent, important, muhimu, haraka, dharura',
);

/** "Ni kwa ajili ya dhamana" notes "dhamana". Empty where the words say no purpose, such as "ya september". */
export function purposeIn(words: string): string {
  const purpose = words.trim().replace(JOINS_AROUND, '').replace(ASKS_AGAIN, '');
  return SAYS_WHEN.test(purpose) || (purpose !== '' && withoutDays(withoutMonth(purpose)) === '') ? '' : purpose;
}

/** An order with what other words of it say as its note. */
export function withPurpose(order: string, words: string): string {
  const purpose = purposeIn(words);
  return purpose ? `${order} maelezo ${purpose}` : order;
}

const CORRECTS =
  /\b(?:u?(?:i|li|zi|ya)(?:to|ondo|ach|ruk|fut)e|hapana|no(?!\.?\s*\d)|i mean|(?:nili|na)maanisha|nimekosea|samahani|sorry|actually|pia|also)\b/i;
/** "Fundi wa Gurudumu", "service ya T 103 DQC": a name or a truck only tells whose thing it is. */
const WHOSE = /\b(?:[ywzlv]a|cha|vya|na|of|for|and|to|kwenda|kwa)\s+$/i;

/** Does a text name somebody, or a truck, that nothing joins to the words before it? */
export function namesApart(words: string, names: ReadonlySet<string>): boolean {
  return [...namePlacesIn(words, names), ...platePlacesIn(words)].some(({ from }) => !WHOSE.test(words.slice(0, from)));
}

/** "Record it as his personal revenue" says of what kind it is, and "gari lake binafsi" doesn't. */
const NAMES_KIND =
  /\b(?:personal|(?<!\b(?!matumizi|mapato|gharama|akaunti|deni)[a-z]+ [lyzw]ake )binafsi|revenues?|mapato)\b/i;

/** "Ameuza mahindi", "sold a plot" tell where money of his comes from. */
const TRADES = /^(?:(?:a|wa|ka)(?:me|li|na)?(?:uz|nunu|pangish|kodish)\p{L}+|sold)$/iu;

/** "Fundi is the one paying", "ulinzi wamelipwa tayari", but no "madereva waliokwama" */
export const tellsStory = (purpose: string) =>
  tellsState(purpose) ||
  purpose
    .split(/\s+/)
    .slice(1)
    .some(
      (word) =>
        tellsDeed(word) &&
        !isOrdinaryWord(word) &&
        !TRADES.test(word) &&
        !/^(?:(?:wa|a|i|zi|li|ya)li)(?:o|ye|yo|zo)/i.test(word),
    );

/** "Ya asubuhi ipo tayari, weka hii ya pili": which of several is meant, and how the others stand */
const TELLS_WHICH =
  /\b(?:[iz][pk]o|yapo|imo) tayari\b|\b(?:hii|hiyo|ile|haya|hayo) ya (?:kwanza|pili|tatu|mwisho|asubuhi|jioni|mchana)\b/i;

/** May words of an order be what the money is for, though nobody has said so? A verb says what somebody did with it. */
export function mayBePurpose(words: string): boolean {
  const [first = ''] = words.trim().split(/\s+/);
  return (
    first !== '' &&
    // "Ya 17" is a day, or a truck; "004512" is the number of a cheque.
    !/^\d{1,3}$/.test(words.trim()) &&
    !isWeekday(first) &&
    !turnsRound(words) &&
    !CORRECTS.test(words) &&
    !TELLS_WHICH.test(words) &&
    !NAMES_KIND.test(words) &&
    // "Walinzi wa usiku" look like a verb.
    (TRADES.test(first) || ((isOrdinaryWord(first) || !tellsDeed(first)) && (TO_DO.test(first) || !movesMoney(first))))
  );
}
