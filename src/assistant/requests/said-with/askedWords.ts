import { isTown } from '@/assistant/answers/logistics/places';
import { isInRecords } from '@/assistant/answers/reading/bothLanguages';
import { beginsWithVerb } from '@/assistant/language/commandWords';
import { baseForms } from '@/assistant/language/englishVerbs';
import { readVerb } from '@/assistant/language/swahiliVerbs';
import { type Meaning, SAID_WITH } from '@/assistant/requests/meanings';
import { meaningOfVerb, NOT_GIVEN } from '@/assistant/requests/verb-meanings/verbMeaning';
import { wrapped } from '@/core/text/wrapped';
import { isNearWord } from '@/records/matching/mentions';
import { FILLERS, SAID_ASIDE } from './fillers';

type Phrases = ReadonlyMap<string, Meaning | null>;

const PHRASES: Phrases = new Map<string, Meaning | null>([
  ...`${FILLERS}, ${SAID_ASIDE}`.split(', ').map((phrase) => [phrase, null] as const),
  ...(Object.keys(SAID_WITH) as Meaning[]).flatMap((meaning) =>
    SAID_WITH[meaning].split(', ').flatMap((phrase) => (phrase ? [[phrase, meaning] as const] : [])),
  ),
]);

const LONGEST_PHRASE = 4;

/** "Ziko", "yaliyopo", "ilipo": where something is, "walio", "ambacho": that are, "tulizonazo": what there is, "zozote", "yeyote": whichever, and "ndicho chenyewe": just that one, "mmh": a sound, "zikiwa": being. */
const SAYS_NOTHING = new RegExp(wrapped`
  ^(?:
    m+h+m*|h+m+|[aeou]+h+m*|
    amba(?:yo|zo|lo|cho|vyo|po|ko|mo|ye|e|o)|(?:ni|u|tu|wa|a|i|li)li(?:yo|zo|cho|vyo|lo|o)na(?:yo|zo|cho|vyo|lo|o)|
    (?:i|zi|li|ya|yu|a|wa|ki|vi|u)(?:li)?(?:yo|zo|lo|ye|cho|vyo|o)?(?:po|ko)(?:je)?|
    (?:yo|zo|lo|wo|cho|vyo|ye)(?:yote|zote|lote|wote|chote|vyote)|
    (?:a|wa|i|zi|li|ya|ki|vi|u)li(?:o|yo|zo|lo|ye|cho|vyo)|ndi(?:zo|lo|cho|vyo|po|ko)|
    (?:mw|w|y|z|l|ch|vy|kw)enyewe|(?:i|zi|li|ya|a|wa|ki|vi|u)kiwa
  )$
`);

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
const ADDS_UP = /^(?:u|tu|ni|i|zi)k[ia](?:i|zi|ya|vi)?(?:chuku|ongez|jumlish|unganish|changany)[a-z]+$/;
/** "Magari yalipo": where they are. */
const IS_WHERE = /^(?:a|wa|i|zi|li|ya)lipo$/;
/** "Yataje", "yatajie", "nizitajie", "ziorodheshe" */
const LISTS_THEM = /^(?:u?(?:ni|tu))?(?:zi|ya|wa|vi)(?:taj(?:i?e)|orodheshe+)$/;
/** "Yalikuwaje", "ikoje", "tulikuwaje" */
const WAS = /^(?:i|a|zi|li|ya|wa|ki|vi|u|tu)(?:(?:li?|na)kuw?a(?:je)?|(?:na|me)(?:som|ka|simam)aje)$/;
const COME_TO =
  /^(?:i|zi|li|ya|ki|u)(?:me|li|na)(?:fika|fikia) (?:wapi|ngapi|kiasi|jumla|shilingi|sh|tsh|shingapi)$(?<!fika wapi)/;

const REACHED_WHERE = /^(?:i|a|li|zi|wa|ya|u)mefika wapi$/;
/** Two words that say something else together. */
const TOGETHER: readonly (readonly [written: RegExp, says: Meaning])[] = [
  [/^(?:(?:ni|tu|u|a|wa)(?:li|me)|ku)(?:badili|badilisha|chenji) (?:dola|dollars?|usd)$/, 'exchanged'],
  // "Dola tulizobadili kwenda shilingi"
  [/^(?:ni|tu|u|a|wa)(?:li|me)(?:[zy]o)?(?:badili|badilisha|chenji) (?:kwenda|kuwa)$/, 'exchanged'],
  [/^tu(?:li|me)toa (?:hela|pesa|fedha)$/, 'paidOut'],
  [/^w?a(?:li|me(?:sha)?)(?:o|ye)?(?:tu)?(?:tum(?:a|ia)|let(?:a|ea)) (?:hela|pesa|fedha|malipo)$/, 'received'],
  [
    /^w?a(?:li|me(?:sha)?)(?:o|ye)?tup(?:a|atia) (?:hela|pesa|fedha|malipo|sh|tsh|shilingi|dola|kiasi|ngapi)$/,
    'received',
  ],
  // "Nitengenezee statement" wants to have it.
  [/^u?(?:ni|tu)tengenezee (?:statement|ledger)$/, 'statement'],
  [/^u?(?:ni|tu)tengenezee (?:ripoti|report|taarifa|muhtasari|summary)$/, 'report'],
  // Whoever mixes both languages compares with "kuliko".
  [/^(?:old|long) (?:kuliko|zaidi|kabisa)$/, 'longest'],
  [/^(?:big|high|large) (?:kuliko|zaidi|kabisa)$/, 'most'],
  [/^(?:small|low|little) (?:kuliko|zaidi|kabisa)$/, 'least'],
  // "Pesa yetu imelala kwa nani?"
  [/^z?imelala (?:kwa|wapi)$/, 'balance'],
  // "Amekalia pesa zetu"
  [/^w?a(?:me|na)(?:ye|o)?kalia (?:pesa|hela|fedha)$/, 'owed'],
  // "Makambako wanachukua pesa nyingi"
  [/^wanachukua (?:hela|pesa|fedha)$/, 'expenses'],
  // "Lililokaa sana" is there for long.
  [/^[a-z]+(?:kaa|dumu) (?:sana|zaidi)$/, 'longest'],
  [/^(?:i|zi|li|ya)(?:li[yzl]o)?(?:po|ko) (?:garage|gereji)$/, 'broken'],
  [/^(?:i|zi)meenda wapi$/, 'expenses'],
  // "Kiasi kilichoenda kwa Mkuki"
  [/^(?:kiasi|pesa|hela|fedha) (?:kilicho|zilizo|iliyo)enda$/, 'paidOut'],
  [/^[a-z]+baki(?:a)? kulipwa$/, 'unpaid'],
  // What waits for its money is decided; who waits for some has asked for it.
  [/^(?:i|zi|li|ya)na(?:yo|zo|lo)?subiri (?:kulipwa|malipo|pesa|hela)$/, 'unpaid'],
  // "Zinazosubiri kibali"
  [/^(?:i|zi|li|ya|u)na(?:yo|zo|lo|o)?subiri (?:kibali|idhini|ruhusa|kuidhinishwa|kupitishwa)$/, 'unapproved'],
  [/^(?:a|wa)(?:me|na)baki(?:a|za)? kulipa$/, 'owed'],
  [/^tu(?:me|na|li)baki(?:a|za)? kulipa$/, 'owing'],
  [/^[a-z]+chelew(?:esh)?a (?:ku(?:tu)?lipa|malipo)$/, 'owed'],
  // "Jina lililotumika kusajili gari"
  [/^[a-z]+tumika kusajili$/, 'companies'],
  // "Imebeba nini?"
  [/^(?:i|li|zi|ya|a|wa|ka|u)(?:me|na)?beba nini$/, 'cargo'],
  // "Hayajatengenezewa invoice"
  [/^ha[a-z]*ja(?:tengenez|tole|andiki|weke|fanyi)[a-z]*wa (?:invoice|ankara|bili)$/, 'noInvoice'],
  // "Safari ambazo hatujaziandikia invoice"
  [/^hatuja[a-z]*(?:tengeneze|tole|andiki|fanyi|weke)a (?:invoice|ankara|bili)$/, 'noInvoice'],
  [/^ha[a-z]*ja(?:enda|toka|fika) (?:popote|kokote)$/, 'noTrip'],
  // "Gari gani halijapata mzigo?"
  [/^ha[a-z]*ja(?:pata|beba|enda|fanya|pewa) (?:mzigo|mizigo|safari|trip|trips|kazi)$/, 'noTrip'],
  // Somebody who is in the office is no cost of it.
  [/^(?:(?:yu|wa|ni|tu)(?:po|ko)|(?:ni|tu)me(?:sha)?(?:fika|ingia|toka)) ofisi$/, 'other'],
  // "Limeshavuka au bado lipo hapo?": at the place that was named
  [/^(?:i|li|ya|zi|yu|wa)[kp]o (?:hapo|pale|huko)$/, 'that'],
  // "Wameshamaliza kulipa", "zilizokwisha kulipwa"
  [/^(?!ha)[a-z]+(?:maliz(?:a|ia)|isha|kamilisha) kulipw?a$/, 'paid'],
  // "Walianza kulipa"
  [/^(?!ha)[a-z]+(?:li|me)(?:sha|[yzw]?o)?anza kulipw?a$/, 'half'],
  // "Hazijaisha kulipwa"
  [/^ha[a-z]*ja(?:isha|maliza|malizia|malizika|kamilika|kamilisha) ku(?:wa|m|i|zi)?lipw?a$/, 'unpaid'],
  // "Inaacha faida ngapi?"
  [/^(?:i|li|zi|ya)(?:na|me|li)(?:tu)?ach(?:a|ia) faida$/, 'profit'],
  // "Location haija update"
  [/^ha(?:i|zi|ya|li)ja (?:update|updated|sasishwa)$/, 'notPosted'],
  [/^[a-z]+simamishwa kazi$/, 'suspended'],
  // "Gari ipi imefanya vizuri zaidi?"
  [/^(?:i|li|zi|ya)(?:me|li|na)(?:yo|lo|zo)?fanya vizuri$/, 'profit'],
  // Who is at work, no record tells.
  [/^ha[a-z]*ja(?:fika|ja|kuja|ingia) (?:kazini|ofisini|ofisi)$/, 'other'],
  [/^hawaja(?:pata|pewa) (?:pesa|hela|malipo)$/, 'unpaid'],
  // "Yaliingia lini hapo?" speaks of trucks, "ziliingia lini" of money.
  [/^(?:ya|li|a|wa)(?:li|me)ingia lini$/, 'howLong'],
  [/^[a-z]*ishia wapi$/, 'where'],
  [/^wa[a-z]*fanya kazi$/, 'other'],
  // "Amemaliza kushusha", "hajamaliza kupakia"
  [/^ha[a-z]*(?:maliza|anza) ku(?:shush|shushw|paku|pakuliw)a$/, 'notOffloaded'],
  [/^[a-z]+maliza kushusha$/, 'offloaded'],
  [/^(?!ha)[a-z]+me(?:sha)?shuka (?:mzigo|mizigo)$/, 'offloaded'],
  [/^(?!ha)[a-z]+maliza kupakia$/, 'loaded'],
  [/^(?!tu|ni|ha|i|li|ya|zi)[a-z]+lipa (?:vizuri|haraka|mapema|taratibu|polepole|vibaya)$/, 'payHabit'],
  // "Route gani inalipa vizuri?"
  [/^(?:i|li|ya|zi)[a-z]+lipa vizuri$/, 'income'],
  [/^[a-z]*karibia kuisha$/, 'expiring'],
  // "Gari ipi inaleta hela nyingi?"
  [/^(?:i|zi|li|ya|a|wa)(?:na|me|li)(?:yo|zo|lo|ye|o)?(?:tu)?let(?:a|ea) (?:hela|pesa|fedha|ngapi|kiasi)$/, 'income'],
  [/^w?a(?:li|me)(?:ye|o)?anza kazi$/, 'joined'],
  // "Anafanya kazi gani?"
  [/^a(?:na|me|li)?fanya kazi$/, 'staff'],
  // "Zinazofanya kazi", "yasiyofanya kazi"
  [/^(?:i|zi|ya|li)na(?:yo|zo|lo)?fanya kazi$/, 'inUse'],
  [/^(?:i|zi|ya|li)si(?:yo|zo|lo)fanya kazi$/, 'inactive'],
  // "Nani anatakiwa kutulipa?"
  [/^(?:a|wa)[a-z]*(?:takiwa|paswa) kutulipa$/, 'owed'],
  [/^tu[a-z]*(?:takiwa|paswa) ku(?:m|wa)?lipa$/, 'owing'],
  // "Anatakiwa kufanya nini?"
  [/^[a-z]*takiwa ku(?:fanya|maliza)$/, 'tasks'],
  // "Zilizopita tarehe"
  [/^[a-z]+pit(?:a|iliza) (?:tarehe|muda|siku)$/, 'expired'],
  [REACHED_WHERE, 'where'],
  // "Zimefika shilingi ngapi", "limefikia wapi"
  [COME_TO, 'amount'],
  // "Ukijumlisha, inakuja ngapi?"
  [/^inakuja (?:ngapi|kiasi|shilingi|sh|tsh|shingapi)$/, 'amount'],
];

/** "Brings", "showing", "carries", "sold": English words say the same in another form. */
const inflected = (word: string): Meaning | null | undefined =>
  baseForms(word)
    .map((base) => PHRASES.get(base))
    .find((says) => says !== undefined);

const MIXED =
  /^(?:(?<not>ha)?(?:ni|u|a|tu|m|wa|i|zi|li|ya)(?:me(?:sha)?|ja|(?:li|na|si)(?:yo|zo|lo|ye|o)?)|ku)(?<verb>[a-z]{4,}?)(?<done>[ie]?wa)?$/;

/** "Tuliwa-invoice": to whom it was done. */
const TO_WHOM = /^(?:wa|mu?|tu|ku|zi|i)(?=[a-z]{4})/;

/** "Tuliinvoice", "wamecancel", "hazijaapproviwa", "kurenew": whoever mixes both languages puts Swahili around an English verb. */
function borrowed(word: string): Meaning | undefined {
  const { not, verb = '', done } = MIXED.exec(word)?.groups ?? {};
  const saysOf = (deed: string) => {
    const forms = [...(done ? [] : [deed]), `${deed}d`, `${deed}ed`, `${deed}${deed.slice(-1)}ed`];
    const says = forms.map((form) => PHRASES.get(not ? `not ${form}` : form)).find(Boolean);
    return says ?? (not ? undefined : (inflected(deed) ?? undefined));
  };
  return saysOf(verb) ?? (TO_WHOM.test(verb) ? saysOf(verb.replace(TO_WHOM, '')) : undefined);
}

/** "We still owe", "has not been fully paid", "namba sahihi ya akaunti": within a phrase they change nothing of it. */
const ADVERB =
  /^(?:still|already|yet|just|even|ever|also|sahihi|kamili|halisi|[a-z]{3,}(?<!^(?:mon|month|week|dai|year|ear|on|fami|ju|re|app)|supp)ly)$/;

/** "Sanduku lao la posta" */
const THEIR = /^(?:[ywzl]|ch|vy)(?:ake|ao|etu|ako|enu|angu)$/;
const OF = /^(?:[ywzl]|ch|vy)a$/;

/** Says a word nothing of the phrase in which it stands? */
const isBetween = (word: string, at: number, words: readonly string[]) =>
  at > 0 && (ADVERB.test(word) || (THEIR.test(word) && OF.test(words[at + 1] ?? '')));

/** They choose, however they are spelled. */
const CHOOSE = ['monthly', 'weekly', 'yearly', 'daily', 'partially', 'partly'];

/** The longest phrase with which a text begins. */
function phraseAt(words: readonly string[]): { readonly says: Meaning | null; readonly length: number } | null {
  const within = words.flatMap((word, at) => (isBetween(word, at, words) ? [] : at)).slice(0, LONGEST_PHRASE);
  for (let length = Math.min(LONGEST_PHRASE, words.length); length > 0; length -= 1) {
    const says = PHRASES.get(words.slice(0, length).join(' '));
    if (says !== undefined) return { says, length };
    const parted = within.slice(0, length);
    const last = parted.at(-1) ?? 0;
    const phrase = last >= length && parted.length === length ? parted.map((at) => words[at]).join(' ') : '';
    const saysParted = PHRASES.get(phrase);
    if (saysParted !== undefined) return { says: saysParted, length: last + 1 };
  }
  const [word = ''] = words;
  // "Montly" is no adverb.
  return ADVERB.test(word) && !CHOOSE.some((known) => isNearWord(word, known)) ? { says: null, length: 1 } : null;
}

/** "Who's", "customer's" */
const SHORT_END = /['’](?:s|re|ve|d|ll)$/;

/** "Tangu iondoke": since then it has happened. */
const SINCE = /^(?:tangu|toka)$/;
const asDone = (wished = '') => wished.replace(/^(i|li|a|zi|ya|wa)([a-z]{3,})e$/, '$1li$2a');

function happenedSince([since = '', deed = '']: readonly string[]) {
  const done = asDone(deed);
  const says = SINCE.test(since) && done !== deed ? meaningAt([done])?.says : undefined;
  return says ? { says, length: 2 } : null;
}

/** "Costs still to be paid", "trucks to be offloaded": nobody has done it yet. */
function stillToBe([to, be, done]: readonly string[]) {
  const says = to === 'to' && be === 'be' ? PHRASES.get(`not ${done}`) : undefined;
  return says ? { says, length: 3 } : null;
}

const UNTIL = /^(?:mpaka|hadi|until|till?)$/;

/** How the words of a text from one on are understood: what they say, and how many they are. Null where nobody knows. */
export function meaningAt(words: readonly string[]): { readonly says: Meaning | null; readonly length: number } | null {
  const [word = ''] = words;
  // "By truck", "per customer"
  if (EACH_OF.test(word) && KINDS.includes(meaningOf(words[1]) ?? null)) return { says: 'each', length: 1 };
  const whenDone = happenedSince(words) ?? stillToBe(words);
  if (whenDone) return whenDone;
  const phrase = phraseAt(words);
  // "Halali mpaka tarehe gani?", "until when": until then, and no border
  if (UNTIL.test(word) && phrase?.length === 1 && phraseAt(words.slice(1))?.says === 'when')
    return { says: null, length: 1 };
  // "Trucks with no driver"
  if (word === 'no' && phrase?.length === 1 && meaningOf(words[1])) return { says: 'without', length: 1 };
  if (phrase) return phrase;
  if (SHORT_END.test(word)) return meaningAt([word.replace(SHORT_END, ''), ...words.slice(1)]);
  // "Trips that arrived" only joins, "how many is that?" points back.
  if (word === 'that') return { says: words.length > 1 ? null : 'that', length: 1 };
  const two = words.slice(0, 2).join(' ');
  const both = TOGETHER.find(([written]) => written.test(two));
  if (both) return { says: both[1], length: 2 };
  if (NOT_GIVEN.test(word)) return { says: 'without', length: 1 };
  if (IS_WHERE.test(word)) return { says: 'where', length: 1 };
  if ([SAYS_NOTHING, LISTS_THEM, WAS, ADDS_UP].some((form) => form.test(word))) return { says: null, length: 1 };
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
const MISTAKEN = ['kibali', 'watumishi', 'swift', 'halina', 'namba', 'naomba'];
/** "Septmber"; the short ones are too like other words. */
const LONG_NAMED_TIMES =
  'yesterday, january, february, september, october, november, december, januari, februari, septemba, oktoba, novemba, desemba';
const KNOWN_WORDS = [
  ...new Set([...WRITTEN_VERBS.split(', '), ...LONG_NAMED_TIMES.split(', '), ...PHRASES.keys()]),
].filter(
  (phrase) =>
    !MISTAKEN.includes(phrase) && phrase.length >= SHORTEST && !phrase.includes(' ') && PHRASES.get(phrase) !== null,
);

/** Verbs that say nothing here are no misspelt names, either. */
export function isVerb(word: string): boolean {
  return readVerb(word) !== null || beginsWithVerb(word);
}

/** "Bidha", "adress": a double letter was written once. */
const BY_SINGLE_LETTERS = new Map(
  [...PHRASES.keys()]
    .filter((word) => /^[a-z]{5,}$/.test(word) && /([a-z])\1/.test(word))
    .map((word) => [word.replace(/([a-z])\1+/g, '$1'), word] as const),
);

const EACH_IN_PHRASES = new Set([...PHRASES.keys()].flatMap((phrase) => phrase.split(' ')));
const WORDS_IN_PHRASES = [...EACH_IN_PHRASES].filter(
  (word) => word.length > SHORTEST && !PHRASES.has(word) && !isVerb(word),
);

/** A form is no "from", a mistake is no Kopa Ridge, minerals are no debts, years are no border, "Track" is a page, a brake isn't broke, what works isn't insured, a fine is no file, and writing isn't waiting. */
const NEAR_OTHERS = [
  'form',
  'kosa',
  'madini',
  'faini',
  'sent',
  'mwaka',
  'miaka',
  'track',
  'tracking',
  'brake',
  'brakes',
  'burst',
  'mazima',
  'writing',
  'makopo',
  'paye',
  'operations',
];

/** "Miaka" is spelled well, and no name that looks like it. */
export const isSpelledWell = (word: string): boolean => NEAR_OTHERS.includes(word) || isInRecords(word) || isTown(word);

/** The word that was meant by one that nobody knows. */
export function nearestWord(typed: string): string | undefined {
  if (/^(?:w?api?|wpi?|uapi)$/.test(typed)) return 'wapi';
  // "Pakia" is no misspelt "pakua".
  if (isVerb(typed) || isSpelledWell(typed)) return undefined;
  // "Matatizo"
  const one = typed.replace(/^ma/, '');
  if (one !== typed && PHRASES.has(one)) return one;
  // "Sanna": Swahili doubles hardly any letter.
  const single = typed.replace(/([a-z])\1+/g, '$1');
  if (single !== typed && PHRASES.has(single)) return single;
  const doubled = BY_SINGLE_LETTERS.get(typed);
  if (doubled !== undefined) return doubled;
  // "Lsit"
  const swapped = [...typed].map(
    (letter, at) => typed.slice(0, at) + (typed[at + 1] ?? '') + letter + typed.slice(at + 2),
  );
  const inOrder = typed.length < SHORTEST - 1 ? undefined : swapped.find((word) => word !== typed && PHRASES.has(word));
  if (inOrder) return inOrder;
  // "Gan", "ngap": hurried people leave out the last letter.
  const whole = /[^aeiou]$/.test(typed) ? [...'aeiou'].find((end) => PHRASES.has(typed + end)) : undefined;
  if (whole && typed.length > 2) return typed + whole;
  const bare = withoutVowels(typed) ?? (SHORT_OF_VOWEL.test(typed) ? withVowel(typed) : undefined);
  if (bare) return bare;
  const joining = typed.length > 1 ? JOINING.find((known) => lacksLetter(typed, known)) : undefined;
  if (joining) return joining;
  return typed.length < SHORTEST - 1
    ? undefined
    : (withVowel(typed) ?? withLetter(typed) ?? KNOWN_WORDS.find((known) => isNearWord(typed, known)));
}

const lacksLetter = (typed: string, known: string) =>
  known.length === typed.length + 1 && [...known].some((_, at) => known.slice(0, at) + known.slice(at + 1) === typed);

/**
 * "Trasfers" lacks one letter, and is nearer to transfers than to trailers. Without its first letter a Swahili word is
 * another one: "kopo" is no "mkopo", and a truck that "imebadilisha" its tyres says nothing of me.
 */
const withLetter = (typed: string) => KNOWN_WORDS.find((known) => known[0] === typed[0] && lacksLetter(typed, known));

/** Short words with which English questions are made: "how much dos …", "wen did …", "te last". No Swahili word lacks one letter of them. */
const JOINING = ['does', 'when', 'the', 'are', 'many', 'have', 'where'];

/** "Servce" says something only beside "contracts". */
export function nearestInPhrases(typed: string): string | undefined {
  // "Goin to"
  if (typed.endsWith('in') && EACH_IN_PHRASES.has(`${typed}g`)) return `${typed}g`;
  return isVerb(typed) ? undefined : WORDS_IN_PHRASES.find((known) => isNearWord(typed, known));
}

/** "Imefka" is "imefika", and "yngu" is "yangu". */
function withVowel(typed: string): string | undefined {
  const gap = /[^aeiou](?=[^aeiouwyh])/g;
  const written = [...typed.matchAll(gap)].flatMap(({ index }) =>
    [...'aeiou'].map((vowel) => typed.slice(0, index + 1) + vowel + typed.slice(index + 1)),
  );
  // "Nipeleke" wishes, and says to whom.
  const saysWho = (word: string) =>
    (readVerb(word)?.by ?? null) !== null || (/^ni/.test(word) && readVerb(word) !== null);
  // "Jmla" is a sum, and no "jamla", which would eat.
  return (
    written.find((word) => PHRASES.has(word) || SAYS_NOTHING.test(word)) ??
    written.find((word) => saysWho(word) && meaningAt([word]) !== null)
  );
}

/** "Zte", "bdo" */
const SHORT_OF_VOWEL = /^[^aeiou]{2}[aeiou]$/;
const SHORTEST_BARE = 3;
export const consonantsOf = (word: string) => word.toLowerCase().replace(/[aeiou]/g, '');
/** Of several, what says nothing by itself is meant, and that stands first. */
const BY_CONSONANTS = new Map<string, string[]>();
for (const word of PHRASES.keys()) {
  const consonants = consonantsOf(word);
  const alike = BY_CONSONANTS.get(consonants) ?? [];
  if (/^[a-z]+(?: [a-z]+)?$/.test(word) && !MISTAKEN.includes(word)) BY_CONSONANTS.set(consonants, [...alike, word]);
}

const holdsInOrder = (known: string, typed: string) => {
  let at = 0;
  for (const letter of known) if (letter === typed[at]) at += 1;
  return at === typed.length;
};

/** "Lst", "wtj", "drva", and together with the next word "hw mny": only some of its vowels are left out. */
export function withoutVowels(typed: string): string | undefined {
  const consonants = consonantsOf(typed);
  return consonants.length >= SHORTEST_BARE
    ? BY_CONSONANTS.get(consonants)?.find((known) => holdsInOrder(known, typed))
    : undefined;
}

/** Such a word names nobody by itself: "Diesel" is no clinic. */
export function isCommonWord(word: string): boolean {
  return PHRASES.has(word);
}
