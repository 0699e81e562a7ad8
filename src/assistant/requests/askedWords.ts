import { isNearWord } from '@/records/matching/mentions';
import { bankIn } from '../language/bankWords';
import { beginsWithVerb } from '../language/commandWords';
import { LONGEST_WORD, readVerb } from '../language/verbs';
import { FILLERS, type Meaning, SAID_WITH } from './meanings';
import { meaningOfVerb } from './verbMeanings';

type Phrases = ReadonlyMap<string, Meaning | null>;

const PHRASES: Phrases = new Map<string, Meaning | null>([
  ...FILLERS.split(', ').map((phrase) => [phrase, null] as const),
  ...(Object.keys(SAID_WITH) as Meaning[]).flatMap((meaning) =>
    SAID_WITH[meaning].split(', ').map((phrase) => [phrase, meaning] as const),
  ),
]);

const LONGEST_PHRASE = 4;

/** "Ziko", "yaliyopo", "ilipo": where something is, "walio": that are, "tulizonazo": what there is, and "zozote", "yeyote": whichever. */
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

/** "Ukichukua ya hii ukaongeza ya ile": their sum is asked for. */
const ADDS_UP = /^(?:u|tu|ni)k[ia](?:chuku|ongez|jumlish|unganish)[a-z]+$/;
/** "Magari yalipo": where they are. */
const IS_WHERE = /^(?:a|wa|i|zi|li|ya)lipo$/;
/** "Yalikuwaje", "ikoje" */
const WAS = /^(?:i|a|zi|li|ya|wa|ki|vi|u)li?kuw?a(?:je)?$/;
const COME_TO =
  /^(?:i|zi|li|ya|ki|u)(?:me|li)(?:fika|fikia) (?:wapi|ngapi|kiasi|shilingi|sh|tsh|shingapi)$(?<!fika wapi)/;

const REACHED_WHERE = /^(?:i|a|li|zi|wa|ya|u)mefika wapi$/;
/** Two words that say something else together. */
const TOGETHER: readonly (readonly [written: RegExp, says: Meaning])[] = [
  // "Lililokaa sana" is there for long.
  [/^[a-z]+kaa (?:sana|zaidi)$/, 'longest'],
  [/^(?:i|zi|li|ya)(?:po|ko) (?:garage|gereji)$/, 'broken'],
  [/^(?:i|zi)meenda wapi$/, 'expenses'],
  [/^[a-z]+baki(?:a)? kulipwa$/, 'unpaid'],
  [/^(?:a|wa)(?:me|na)baki(?:a|za)? kulipa$/, 'owed'],
  [/^[a-z]+chelewa kutulipa$/, 'owed'],
  // "Gari gani halijapata mzigo?"
  [/^ha[a-z]*ja(?:pata|beba|enda|fanya|pewa) (?:mzigo|mizigo|safari|trip|trips|kazi)$/, 'noTrip'],
  // Somebody who is in the office is no cost of it.
  [/^(?:(?:yu|wa|ni|tu)(?:po|ko)|(?:ni|tu)me(?:sha)?(?:fika|ingia|toka)) ofisi$/, 'other'],
  // "Hazijaisha kulipwa"
  [/^ha[a-z]*ja(?:isha|maliza|malizia|malizika|kamilika|kamilisha) kulipw?a$/, 'unpaid'],
  // "Location haija update"
  [/^ha(?:i|zi|ya|li)ja (?:update|updated|sasishwa)$/, 'notPosted'],
  [/^[a-z]+simamishwa kazi$/, 'suspended'],
  // Who is at work, no record tells.
  [/^ha[a-z]*ja(?:fika|ja|kuja|ingia) (?:kazini|ofisini|ofisi)$/, 'other'],
  [/^hawaja(?:pata|pewa) (?:pesa|hela|malipo)$/, 'unpaid'],
  // "Yaliingia lini hapo?" speaks of trucks, "ziliingia lini" of money.
  [/^(?:ya|li|a|wa)(?:li|me)ingia lini$/, 'howLong'],
  [/^[a-z]*ishia wapi$/, 'where'],
  [/^wa[a-z]*fanya kazi$/, 'other'],
  // "Amemaliza kushusha", "hajamaliza kupakia"
  [/^ha[a-z]*maliza kushusha$/, 'notOffloaded'],
  [/^[a-z]+maliza kushusha$/, 'offloaded'],
  [/^(?!ha)[a-z]+me(?:sha)?shuka (?:mzigo|mizigo)$/, 'offloaded'],
  [/^(?!ha)[a-z]+maliza kupakia$/, 'loaded'],
  // Nobody is told here who pays well.
  [/^[a-z]+lipa (?:vizuri|haraka|mapema|taratibu|polepole|vibaya)$/, 'untold'],
  [/^[a-z]*karibia kuisha$/, 'least'],
  // "Gari ipi inaleta hela nyingi?"
  [/^(?:i|zi|li|ya|a|wa)(?:na|me|li)(?:yo|zo|lo|ye|o)?(?:tu)?let(?:a|ea) (?:hela|pesa|fedha)$/, 'income'],
  // "Anafanya kazi gani?"
  [/^a(?:na|me|li)?fanya kazi$/, 'staff'],
  // "Zinazofanya kazi"
  [/^(?:i|zi|ya|li)na(?:yo|zo|lo)?fanya kazi$/, 'underWay'],
  // "Zilizopita tarehe"
  [/^[a-z]+pita (?:tarehe|muda)$/, 'expired'],
  [REACHED_WHERE, 'where'],
  // "Zimefika shilingi ngapi", "limefikia wapi"
  [COME_TO, 'amount'],
];

/** "Brings", "showing", "purchased": English words say the same with an ending. */
function inflected(word: string): Meaning | null | undefined {
  const [, stem = ''] = /^([a-z]{3,}?)(?:ing|ed|es|s)$/.exec(word) ?? [];
  const bases = [stem, `${stem}e`, stem.replace(/([a-z])\1$/, '$1')];
  return stem ? bases.map((base) => PHRASES.get(base)).find((says) => says !== undefined) : undefined;
}

const TENSED = /^(?:ni|u|a|tu|m|wa|i|zi|li|ya)(?:me(?:sha)?|li|na)(?:yo|zo|lo|ye|o)?([a-z]{4,})$/;

/** "Tuliinvoice", "wamecancel": whoever mixes both languages puts a Swahili beginning before an English word. */
function borrowed(word: string): Meaning | undefined {
  const [, rest = ''] = TENSED.exec(word) ?? [];
  return PHRASES.get(rest) ?? PHRASES.get(`${rest}ed`) ?? inflected(rest) ?? undefined;
}

/** "We still owe", "has not been fully paid": within a phrase they change nothing of it. */
const ADVERB =
  /^(?:still|already|yet|just|even|ever|also|[a-z]{3,}(?<!^(?:mon|month|week|dai|year|ear|on|supp|fami|ju|re|app))ly)$/;

/** The longest phrase with which a text begins. */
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

/** "Who's", "customer's" */
const SHORT_END = /['’](?:s|re|ve|d|ll)$/;

/** How the words of a text from one on are understood: what they say, and how many they are. Null where nobody knows. */
export function meaningAt(words: readonly string[]): { readonly says: Meaning | null; readonly length: number } | null {
  const [word = ''] = words;
  // "By truck", "per customer"
  if (EACH_OF.test(word) && KINDS.includes(meaningOf(words[1]) ?? null)) return { says: 'each', length: 1 };
  const phrase = phraseAt(words);
  // "Trucks with no driver"
  if (word === 'no' && phrase?.length === 1 && meaningOf(words[1])) return { says: 'without', length: 1 };
  if (phrase) return phrase;
  if (SHORT_END.test(word)) return meaningAt([word.replace(SHORT_END, ''), ...words.slice(1)]);
  // "Trips that arrived": it only joins.
  if (word === 'that' && words.length > 1) return { says: null, length: 1 };
  const two = words.slice(0, 2).join(' ');
  const both = TOGETHER.find(([written]) => written.test(two));
  if (both) return { says: both[1], length: 2 };
  if (IS_WHERE.test(word)) return { says: 'where', length: 1 };
  if ([SAYS_NOTHING, WAS, ADDS_UP].some((form) => form.test(word))) return { says: null, length: 1 };
  const verb = readVerb(word);
  const own = verb ? meaningOfVerb(verb, word) : inflected(word);
  const says = own === undefined && !verb ? borrowed(word) : own;
  return says === undefined ? null : { says, length: 1 };
}

/** Forms of verbs that people misspell. */
const WRITTEN_VERBS =
  'hazijalipwa, haijalipwa, zisizolipwa, zilizolipwa, zimelipwa, hajalipa, hawajalipa, wamelipa, amelipa, tunamdai, tunawadai, ' +
  'anadaiwa, wanadaiwa, tunadaiwa, anatudai, wanatudai, tumetumia, fungua, onyesha, nionyeshe, nitumie, imechelewa, yamechelewa, zimechelewa';
/** Short words are too much alike: "hewa" is no "hela". */
const SHORTEST = 5;
/** As near to another word: Kigali is a town, "watumiaji" are users, a shift has no number, Halima is a woman, and NMB a bank. */
const MISTAKEN = ['kibali', 'watumishi', 'swift', 'halina', 'namba'];
const KNOWN_WORDS = [...new Set([...WRITTEN_VERBS.split(', '), ...PHRASES.keys()])].filter(
  (phrase) =>
    !MISTAKEN.includes(phrase) && phrase.length >= SHORTEST && !phrase.includes(' ') && PHRASES.get(phrase) !== null,
);

/** Verbs that say nothing here are no misspelt names, either. */
export function isVerb(word: string): boolean {
  return readVerb(word) !== null || beginsWithVerb(word);
}

/** The word that was meant by one that nobody knows. */
export function nearestWord(typed: string): string | undefined {
  if (/^(?:w?api?|wp|uapi)$/.test(typed)) return 'wapi';
  // "Pakia" is no misspelt "pakua", "mwaka" no border, and the bank NMB no "namba".
  if (isVerb(typed) || typed === 'mwaka' || bankIn(typed) || typed.length > LONGEST_WORD) return undefined;
  // "Sanna": Swahili doubles hardly any letter.
  const single = typed.replace(/([a-z])\1+/g, '$1');
  if (single !== typed && PHRASES.has(single)) return single;
  // "Gan", "ngap": hurried people leave out the last letter.
  const whole = /[^aeiou]$/.test(typed) ? [...'aeiou'].find((end) => PHRASES.has(typed + end)) : undefined;
  if (whole && typed.length > 2) return typed + whole;
  const bare = withoutVowels(typed);
  if (bare) return bare;
  return typed.length < SHORTEST - 1
    ? undefined
    : (withVowel(typed) ?? KNOWN_WORDS.find((known) => isNearWord(typed, known)));
}

/** "Imefka" is "imefika", and "yngu" is "yangu". */
function withVowel(typed: string): string | undefined {
  const gap = /[^aeiou](?=[^aeiouwyh])/g;
  const written = [...typed.matchAll(gap)].flatMap(({ index }) =>
    [...'aeiou'].map((vowel) => typed.slice(0, index + 1) + vowel + typed.slice(index + 1)),
  );
  return written.find(
    (word) => PHRASES.has(word) || ((readVerb(word)?.by ?? null) !== null && meaningAt([word]) !== null),
  );
}

const SHORTEST_BARE = 3;
/** Of several, what says nothing by itself is meant, and that stands first. */
const CONSONANTS = new Map(
  [...PHRASES.keys()]
    .filter((word) => /^[a-z]+$/.test(word) && !MISTAKEN.includes(word))
    .map((word) => [word.replace(/[aeiou]/g, ''), word] as const)
    .toReversed(),
);

/** "Lst", "wtj": only the consonants of a word. */
function withoutVowels(typed: string): string | undefined {
  return typed.length >= SHORTEST_BARE && !/[aeiou]/.test(typed) ? CONSONANTS.get(typed) : undefined;
}

/** Such a word names nobody by itself: "Diesel" is no clinic. */
export function isCommonWord(word: string): boolean {
  return PHRASES.has(word);
}
