import { isSimilarWord } from '@/records/matching/mentions';
import { readBankName } from '../language/bankWords';
import { beginsWithVerb } from '../language/commandWords';
import { MAX_WORD_LENGTH, readVerb } from '../language/verbs';
import { FILLER_PHRASES, MEANING_PHRASES, type Meaning } from './meanings';
import { readVerbMeaning } from './verbMeanings';

type Phrases = ReadonlyMap<string, Meaning | null>;

const PHRASES: Phrases = new Map<string, Meaning | null>([
  ...FILLER_PHRASES.split(', ').map((phrase) => [phrase, null] as const),
  ...(Object.keys(MEANING_PHRASES) as Meaning[]).flatMap((meaning) =>
    MEANING_PHRASES[meaning].split(', ').map((phrase) => [phrase, meaning] as const),
  ),
]);

const LONGEST_PHRASE = 4;

/**
 * Forms of "be", "have" and "whichever", such as "yaliyopo" (that are there) and "yeyote" (anybody). They say nothing
 * about the records.
 */
const SAYS_NOTHING =
  /^(?:(?:tu|wa)li(?:yo|zo|cho|vyo|lo|o)na(?:yo|zo|cho|vyo|lo|o)|(?:i|zi|li|ya|yu|a|wa|ki|vi|u)(?:li)?(?:yo|zo|lo|ye|cho|vyo|o)?(?:po|ko)(?:je)?|(?:yo|zo|lo|wo|cho|vyo|ye)(?:yote|zote|lote|wote|chote|vyote)|(?:a|wa|i|zi|li|ya|ki|vi|u)li(?:o|yo|zo|lo|ye|cho|vyo))$/;

const EACH_OF = /^(?:by|per)$/;
const KINDS: readonly (Meaning | null)[] = [
  'trucks',
  'customers',
  'suppliers',
  'drivers',
  'owners',
  'companies',
  'kinds',
];
const meaningOf = (word = '') => PHRASES.get(word);

/** Verbs of adding up, as in "ukichukua hii ukaongeza ile" (if you take this and add that). */
const ADDS_UP = /^(?:u|tu|ni)k[ia](?:chuku|ongez|jumlish|unganish)[a-z]+$/;
/** "Magari yalipo" (where the trucks are). */
const IS_WHERE = /^(?:a|wa|i|zi|li|ya)lipo$/;
/** "Yalikuwaje" (how were they?) and "ikoje" (how is it?). */
const WAS = /^(?:i|a|zi|li|ya|wa|ki|vi|u)li?kuw?a(?:je)?$/;
const COME_TO =
  /^(?:i|zi|li|ya|ki|u)(?:me|li)(?:fika|fikia) (?:wapi|ngapi|kiasi|shilingi|sh|tsh|shingapi)$(?<!fika wapi)/;

const REACHED_WHERE = /^(?:i|a|li|zi|wa|ya|u)mefika wapi$/;
/** Pairs of words with a meaning of their own. */
const TOGETHER: readonly (readonly [written: RegExp, says: Meaning])[] = [
  // "Lililokaa sana": the truck that has stood still longest.
  [/^[a-z]+kaa (?:sana|zaidi)$/, 'longest'],
  [/^(?:i|zi|li|ya)(?:po|ko) (?:garage|gereji)$/, 'broken'],
  [/^(?:i|zi)meenda wapi$/, 'expenses'],
  [/^[a-z]+baki(?:a)? kulipwa$/, 'unpaid'],
  [/^(?:a|wa)(?:me|na)baki(?:a|za)? kulipa$/, 'owed'],
  [/^[a-z]+chelewa kutulipa$/, 'owed'],
  // "Halijapata mzigo": the truck hasn't got a load.
  [/^ha[a-z]*ja(?:pata|beba|enda|fanya|pewa) (?:mzigo|mizigo|safari|trip|trips|kazi)$/, 'noTrip'],
  // "Yupo ofisi": somebody is in the office. This doesn't ask for office costs.
  [/^(?:(?:yu|wa|ni|tu)(?:po|ko)|(?:ni|tu)me(?:sha)?(?:fika|ingia|toka)) ofisi$/, 'other'],
  // "Hazijaisha kulipwa": not fully paid.
  [/^ha[a-z]*ja(?:isha|maliza|malizia|malizika|kamilika|kamilisha) kulipw?a$/, 'unpaid'],
  // "Location haija update": the position wasn't updated.
  [/^ha(?:i|zi|ya|li)ja (?:update|updated|sasishwa)$/, 'notPosted'],
  [/^[a-z]+simamishwa kazi$/, 'suspended'],
  // "Hajafika kazini": didn't come to work. No record has that.
  [/^ha[a-z]*ja(?:fika|ja|kuja|ingia) (?:kazini|ofisini|ofisi)$/, 'other'],
  [/^hawaja(?:pata|pewa) (?:pesa|hela|malipo)$/, 'unpaid'],
  // "Yaliingia lini?" (when did they come in?) is about trucks. Of money, people say "ziliingia".
  [/^(?:ya|li|a|wa)(?:li|me)ingia lini$/, 'howLong'],
  [/^[a-z]*ishia wapi$/, 'where'],
  [/^wa[a-z]*fanya kazi$/, 'other'],
  // "Hajamaliza kushusha": hasn't finished unloading.
  [/^ha[a-z]*maliza kushusha$/, 'notOffloaded'],
  [/^[a-z]+maliza kushusha$/, 'offloaded'],
  [/^(?!ha)[a-z]+me(?:sha)?shuka (?:mzigo|mizigo)$/, 'offloaded'],
  [/^(?!ha)[a-z]+maliza kupakia$/, 'loaded'],
  // "Analipa vizuri" (pays well): no answer rates customers.
  [/^[a-z]+lipa (?:vizuri|haraka|mapema|taratibu|polepole|vibaya)$/, 'untold'],
  [/^[a-z]*karibia kuisha$/, 'least'],
  // "Inaleta hela": brings in money.
  [/^(?:i|zi|li|ya|a|wa)(?:na|me|li)(?:yo|zo|lo|ye|o)?(?:tu)?let(?:a|ea) (?:hela|pesa|fedha)$/, 'income'],
  // "Anafanya kazi gani?": what is their job?
  [/^a(?:na|me|li)?fanya kazi$/, 'staff'],
  // "Zinazofanya kazi": trucks that are working.
  [/^(?:i|zi|ya|li)na(?:yo|zo|lo)?fanya kazi$/, 'underWay'],
  // "Zilizopita tarehe": past their date.
  [/^[a-z]+pita (?:tarehe|muda)$/, 'expired'],
  [REACHED_WHERE, 'where'],
  // "Zimefika shilingi ngapi": how much do they come to?
  [COME_TO, 'amount'],
];

/** English words with an ending, such as "brings" and "purchased". */
function inflected(word: string): Meaning | null | undefined {
  const [, stem = ''] = /^([a-z]{3,}?)(?:ing|ed|es|s)$/.exec(word) ?? [];
  const bases = [stem, `${stem}e`, stem.replace(/([a-z])\1$/, '$1')];
  return stem ? bases.map((base) => PHRASES.get(base)).find((says) => says !== undefined) : undefined;
}

const TENSED = /^(?:ni|u|a|tu|m|wa|i|zi|li|ya)(?:me(?:sha)?|li|na)(?:yo|zo|lo|ye|o)?([a-z]{4,})$/;

/** English words with a Swahili prefix, such as "tuliinvoice" (we invoiced). */
function borrowed(word: string): Meaning | undefined {
  const [, rest = ''] = TENSED.exec(word) ?? [];
  return PHRASES.get(rest) ?? PHRASES.get(`${rest}ed`) ?? inflected(rest) ?? undefined;
}

/** Adverbs that may stand within a phrase without changing it, as in "we still owe". */
const ADVERB =
  /^(?:still|already|yet|just|even|ever|also|[a-z]{3,}(?<!^(?:mon|month|week|dai|year|ear|on|supp|fami|ju|re|app))ly)$/;

/** The longest known phrase at the start of the words. */
function phraseAt(words: readonly string[]): { readonly says: Meaning | null; readonly length: number } | null {
  const near = words.slice(0, 2 * LONGEST_PHRASE);
  const within = near.flatMap((word, at) => (at > 0 && ADVERB.test(word) ? [] : at)).slice(0, LONGEST_PHRASE);
  for (let length = Math.min(LONGEST_PHRASE, words.length); length > 0; length -= 1) {
    const says = PHRASES.get(words.slice(0, length).join(' '));
    if (says !== undefined) return { says, length };
    const parted = within.slice(0, length);
    const last = parted.at(-1) ?? 0;
    const phrase = last >= length && parted.length === length ? parted.map((at) => words[at]).join(' ') : '';
    const saysParted = PHRASES.get(phrase);
    if (saysParted !== undefined) return { says: saysParted, length: last + 1 };
  }
  return ADVERB.test(words[0] ?? '') ? { says: null, length: 1 } : null;
}

/** Short endings, as in "who's" and "customer's". */
const SHORT_END = /['’](?:s|re|ve|d|ll)$/;

/**
 * The meaning of the first word or phrase, and how many words it has. `says` is null for fillers. The result is null
 * for unknown words.
 */
export function readFirstMeaning(
  words: readonly string[],
): { readonly says: Meaning | null; readonly length: number } | null {
  const [word = ''] = words;
  // "By truck" and "per customer" group the records.
  if (EACH_OF.test(word) && KINDS.includes(meaningOf(words[1]) ?? null)) return { says: 'each', length: 1 };
  const phrase = phraseAt(words);
  // "No driver" means "without a driver".
  if (word === 'no' && phrase?.length === 1 && meaningOf(words[1])) return { says: 'without', length: 1 };
  if (phrase) return phrase;
  if (SHORT_END.test(word)) return readFirstMeaning([word.replace(SHORT_END, ''), ...words.slice(1)]);
  // In "trips that arrived", "that" only joins the words.
  if (word === 'that' && words.length > 1) return { says: null, length: 1 };
  const two = words.slice(0, 2).join(' ');
  const both = TOGETHER.find(([written]) => written.test(two));
  if (both) return { says: both[1], length: 2 };
  if (IS_WHERE.test(word)) return { says: 'where', length: 1 };
  if ([SAYS_NOTHING, WAS, ADDS_UP].some((form) => form.test(word))) return { says: null, length: 1 };
  const verb = readVerb(word);
  const own = verb ? readVerbMeaning(verb, word) : inflected(word);
  const says = own === undefined && !verb ? borrowed(word) : own;
  return says === undefined ? null : { says, length: 1 };
}

/** Verb forms that people often misspell. */
const WRITTEN_VERBS =
  'hazijalipwa, haijalipwa, zisizolipwa, zilizolipwa, zimelipwa, hajalipa, hawajalipa, wamelipa, amelipa, tunamdai, tunawadai, ' +
  'anadaiwa, wanadaiwa, tunadaiwa, anatudai, wanatudai, tumetumia, fungua, onyesha, nionyeshe, nitumie, imechelewa, yamechelewa, zimechelewa';
/** Shorter words are too similar: "hewa" (air) isn't a misspelt "hela" (money). */
const SHORTEST = 5;
/**
 * Known words that are too similar to others: Kigali isn't a misspelt "kibali" (permit), and Halima isn't "halina"
 * (doesn't have).
 */
const MISTAKEN = ['kibali', 'watumishi', 'swift', 'halina', 'namba'];
const KNOWN_WORDS = [...new Set([...WRITTEN_VERBS.split(', '), ...PHRASES.keys()])].filter(
  (phrase) =>
    !MISTAKEN.includes(phrase) && phrase.length >= SHORTEST && !phrase.includes(' ') && PHRASES.get(phrase) !== null,
);

/** True for any verb. Verbs aren't misspelt names. */
export function isVerb(word: string): boolean {
  return readVerb(word) !== null || beginsWithVerb(word);
}

/** The known word that a misspelt one stands for. */
export function findNearestKnownWord(typed: string): string | undefined {
  if (/^(?:w?api?|wp|uapi)$/.test(typed)) return 'wapi';
  // "Pakia" (load) isn't a misspelt "pakua" (download), and "mwaka" (year) isn't "mpaka" (border).
  if (isVerb(typed) || typed === 'mwaka' || readBankName(typed) || typed.length > MAX_WORD_LENGTH) return undefined;
  // A double letter is a typing error: Swahili has hardly any.
  const single = typed.replace(/([a-z])\1+/g, '$1');
  if (single !== typed && PHRASES.has(single)) return single;
  // The last vowel is missing, as in "ngap" for "ngapi" (how many).
  const whole = /[^aeiou]$/.test(typed) ? [...'aeiou'].find((end) => PHRASES.has(typed + end)) : undefined;
  if (whole && typed.length > 2) return typed + whole;
  const bare = withoutVowels(typed);
  if (bare) return bare;
  return typed.length < SHORTEST - 1
    ? undefined
    : (withVowel(typed) ?? KNOWN_WORDS.find((known) => isSimilarWord(typed, known)));
}

/** Adds a missing vowel: "imefka" becomes "imefika" (has arrived). */
function withVowel(typed: string): string | undefined {
  const gap = /[^aeiou](?=[^aeiouwyh])/g;
  const written = [...typed.matchAll(gap)].flatMap(({ index }) =>
    [...'aeiou'].map((vowel) => typed.slice(0, index + 1) + vowel + typed.slice(index + 1)),
  );
  return written.find(
    (word) => PHRASES.has(word) || ((readVerb(word)?.by ?? null) !== null && readFirstMeaning([word]) !== null),
  );
}

const SHORTEST_BARE = 3;
/** Known words by their consonants. If several have the same, the first in `PHRASES` wins, which may be a filler. */
const CONSONANTS = new Map(
  [...PHRASES.keys()]
    .filter((word) => /^[a-z]+$/.test(word) && !MISTAKEN.includes(word))
    .map((word) => [word.replace(/[aeiou]/g, ''), word] as const)
    .toReversed(),
);

/** Finds the word for one typed without vowels, such as "lst" for "list". */
function withoutVowels(typed: string): string | undefined {
  return typed.length >= SHORTEST_BARE && !/[aeiou]/.test(typed) ? CONSONANTS.get(typed) : undefined;
}

/** True for known words and fillers. Alone, they are never somebody's name. */
export function isCommonWord(word: string): boolean {
  return PHRASES.has(word);
}
