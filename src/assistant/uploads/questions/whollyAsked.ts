import { isTown } from '@/assistant/answers/logistics/places';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { saysNothing, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { isVerb, meaningAt } from '@/assistant/requests/said-with/askedWords';
import { asksWhatIsLeftThen } from '@/assistant/uploads/questions/leftThen';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { wantsToHear } from './comparedWithBooks';
import { type FileEntry, listed, summedUp } from './fileEntries';
import { asksWhatTillHolds, type OpenFile } from './fileQuestions';
import { isBesideNames } from './linesAskedFor';
import { isOfKind } from './linesAsRecords';

/** What a question may say of lines, whatever it calls them. Each is taken out of it as it is heard. */
const SAID = {
  /** "Hazipo kwetu", "mpya", "not booked yet" */
  lacking: wrapped`
    (?:m|mi|ma|zi)?pya|new|missing|ha(?:tu|i|zi|ya|li)ja(?:i|zi)?(?:wek|ingi|andik|rekod|post)\p{L}*|ha(?:i|zi|ya)(?:po|mo)|hatuna(?:zo|yo)?|
    (?:we )?(?:do not|don['’]?t|did not|didn['’]?t) (?:yet )?have|not (?:yet )?(?:in|there|booked|entered|recorded|posted)
  `,
  /** "Tulishaweka", "zipo kwetu", "already have", "been entered" */
  booked: wrapped`
    (?:tu|ni|u|wa)?(?:i|zi|ya|li)?(?:me|li)(?:sha|kwisha)?(?:i|zi|ya)?(?:wek|ingi|andik|rekod|post)\p{L}*|(?:i|zi|ya|li)(?:po|mo|ko)|tayari|already|
    (?:do|did|have|has) we (?:already )?(?:have|got|book(?:ed)?|enter(?:ed)?|record(?:ed)?|post(?:ed)?)|we (?:already )?have|
    (?:been |were |was )?(?:booked|entered|recorded|posted)|tunazo|tunayo
  `,
  /** "Zilizobaki", "inabaki", "zitakazowekwa": what a yes would book */
  left: wrapped`
    (?:zili|ili|yali)(?:zo|yo)baki\p{L}*|(?:zi|i|ya)(?:na|me|ta)baki\p{L}*|remaining|(?:are |is )?left|
    (?:zi|i|ya)ta(?:ka(?:zo|yo))?(?:wek|ingi|andik|rekod|post)\p{L}*|uta(?:ka(?:zo|yo))?(?:i|zi)?(?:wek|ingiz|andik|rekod|post)\p{L}*|
    (?:will|going to) be (?:booked|posted|entered|recorded)|you (?:will|are going to) (?:book|post|enter|record)
  `,
  /** "Haifanani", "wametuzidishia", "which is wrong" */
  different: wrapped`
    (?:(?:i|zi|wa|ya)(?:na|me))?tofaut\p{L}*|ha(?:i|zi|ya)(?:na)?(?:fanan|lingan)\p{L}*|differ\p{L}*|(?:si|sio|siyo) sawa|wrong|
    (?:wa|a)me(?:tu|ki)?(?:kosea|zidisha|zidishia|ongeza|ongezea)|not the same|(?:does not|doesn['’]?t|do not|don['’]?t) (?:match|agree)|overcharg\p{L}*
  `,
  twice: wrapped`
    (?:i|zi|ya|li)?(?:li|me|na|yo|zo|liyo|lizo)*jirudi\p{L}*|rudiwa|(?:i|zi)merudi(?:wa|a)|duplicat\p{L}*|double|repeated|twice|mara mbili
  `,
  paid: wrapped`
    (?:i|zi|ya|li)(?:me|li)(?:sha)?lipwa|tu(?:me|li)(?:sha)?(?:i|zi)?lipa|paid|(?:did|have) we pay|(?:kutoka|toka|kwa|from|which|what|kwenye)\s+(?:akaunti|account)(?:\s+(?:gani|ipi))?|
    (?:kutoka|toka)\s+wapi|nani\s+(?:ame|ali|ka)?lipa
  `,
  /** "Wanadai", of a supplier who has sent the list */
  claimed: wrapped`(?:wa|a)na(?:tu)?dai|wametudai|(?:do |are )?they (?:claim|want|charge|claiming|charging)`,
  trucks: wrapped`(?:ma)?(?:gari|lori)\s+(?:ma|zi)?ngapi|how many (?:different )?(?:trucks|vehicles|lorries)`,
  all: wrapped`zote|yote|wote|all|every(?:thing)?|kila`,
  /** "Hapo", "on their list": the file itself is meant. */
  here: wrapped`
    hapo|hapa|hum[ou]|(?:(?:kwenye|katika|kwa|on|in)\s+)?(?:(?:the|this|that|their)\s+)?(?:orodha|list|faili|file|statement|karatasi|sheet)(?:\s+(?:yao|yake|hii|hiyo|yenu|lao))?|
    here|h(?:ii|izi|iyo|izo|aya|ayo)|these|those|(?:i|zi|ya)le
  `,
} as const;
type Saying = keyof typeof SAID;
const SAYINGS = Object.entries(SAID).map(([saying, said]) => ({
  saying: saying as Saying,
  form: new RegExp(String.raw`(?<![\p{L}\d])(?:${said})(?![\p{L}\d])`, 'giu'),
}));

/** Words that ask, or point, and choose nothing */
const ASKS = new RegExp(
  wrapped`
    ^(?:
      nini|gani|[iz]+pi|yapi|lipi|upi|yupi|wapi|nani|lini|which|what|whats|whose|who|where|when|why|mbona|kwanini|kuna|hakuna|kunayo|yoyote|zozote|any|there|
      amba(?:yo|zo|lo|cho|ye)|yenye|zenye|(?:yu|i|zi|ya|li)le|yake|yao|yetu|kwetu|kwao|ours?|ones?|has|have|had|been|be|does|do|did|is|are|our|system|books|
      mfumo(?:ni)?|vitabu(?:ni)?|onyesh\p{L}*|n(?:i|u)(?:tumie|onyeshe|ambie|pe|tajie|orodheshee?|oneshe)|nipatie|show|give|send|tell|list|orodha|jumla|total|sum|
      bei|kiasi|amount|price|cost|shingapi|thamani|so|now|sasa|mpaka|hadi|ndio|ndo|ndiyo|jamani|au|or|not|bado|yet|yaani|tena|again|spend|spent|tumetumia|
      mistari|mstari|lines?|rows?|gari|magari|lori|truck|trucks|expenses?|gharama|matumizi|malipo|costs?|
      day|date|siku|tarehe|kazi|work|jobs?|done|else|(?:i|zi|ya|li)(?:li|me)fany(?:ik|w)a|(?:u|ya|li|ki|vi|zi|i)liku?wa|umeona|ume(?:i|zi)?soma|
      (?:a|i|li|wa)(?:li|me)(?:jaza|nunua|tumia|chukua)|filled|took|used
    )$
  `,
  'iu',
);

const ORDINALS = 'kwanza|first;pili|second;tatu|third;nne|fourth;tano|fifth'.split(';');
/** "Mbili za mwisho", "the last one", "ya kwanza" */
const PLACE = new RegExp(
  String.raw`(?<!\p{L})(?:(mbili|tatu|two|three)\s+(?:za|of the)\s+)?(?:(?:ya|za|the)\s+)?(?:(mwisho|last)|${ORDINALS.map((names) => `(${names})`).join('|')})(?:\s+(two|three|mbili|tatu))?(?!\p{L})`,
  'iu',
);
const COUNTS: Readonly<Record<string, number>> = { mbili: 2, two: 2, tatu: 3, three: 3 };

type Choice = (entry: FileEntry, at: number) => boolean;
/** What any line tells, and what lists are called: beside the name of some lines, it chooses none. */
const OF_ANY: readonly Meaning[] = [
  'amount',
  'count',
  'which',
  'that',
  'money',
  'payments',
  'movements',
  'received',
  'wentOut',
  'paidOut',
  'took',
  'paid',
  'withdrawals',
  'statement',
  'file',
  'report',
  'expenses',
  'trucks',
];
/** "Walituma", "tumemletea": beside a sum, whatever people did with the money. */
const PEOPLE_DID = /^(?:wa|a|tu|ni)(?:me|li|na)/;
const meaningOf = (word: string) => meaningAt([word])?.says;

/** "Owners", "wamiliki": what lines say in their own words, whatever the language. Null where the word says nothing of lines. */
function linesMeant(word: string, entries: readonly FileEntry[]): Choice | null {
  const meaning = meaningOf(word);
  if (!meaning || OF_ANY.includes(meaning)) return null;
  const isMeant: Choice = (entry) =>
    (meaning === 'drivers' && costKindIn(`${entry.kind ?? ''} ${textOf(entry)}`) === 'allowance') ||
    (meaning === 'office' && entry.truck === '') ||
    wordsOf(textOf(entry)).some((own) => meaningOf(own) === meaning);
  return entries.some(isMeant) ? isMeant : null;
}

interface Heard {
  readonly says: ReadonlySet<Saying>;
  /** What the question calls its lines: by each sort of name, those that have any of it. */
  readonly choices: readonly (readonly Choice[])[];
}

/** "Which day", "ni ipi", but not "the one which …" */
const IS_QUESTION = new RegExp(
  wrapped`
    \?|(?<!\p{L})(?:
      nini|gani|[iz]+pi|yapi|nani|lini|\p{L}{0,3}ngapi|mbona|(?:on|from|in|for|to) which|which (?:day|truck|account|one|line|date)|
      jumla|total|how (?:much|many)
    )(?!\p{L})|^\W*(?:which|what|who|when|why|how|is|are|was|were|did|do|does|has|have)\s
  `,
  'iu',
);
const ASKS_SUM = /(?<!\p{L})(?:\p{L}{0,3}ngapi|jumla|total|sum|kiasi|how much|how many|spend|spent)(?!\p{L})/iu;
/** "Is it not a duplicate?" */
const SURELY =
  /(?<!\p{L})(?:is|are|was|were) (?:it|they|that|this) not(?!\p{L})|(?<!\p{L})(?:si ndio|si(?=\s+tu(?:li|me))|sivyo|is(?:n['’]t)? it|aren['’]t they)(?!\p{L})/giu;
/** "Weka hizi zote jumla" orders it. */
const ORDERS =
  /^\W*(?:ndi[oy]\w*\W+|sawa\W+|ok\W+)?(?:i|zi)?(?:wek|post|ingiz|rekod|andik|to|ondo|ruk|chapish|fut|book|enter|record|skip|remove)(?:a|e|i|ia)?\s[^?]*$/iu;
/** Without some, all else may be meant; where a truck is, and what a month has cost, the books tell. */
const OF_OTHERS =
  /(?<!\p{L})(?:u(?:ki|si)\p{L}+|minus|apart|kasoro|nje ya|before|after|since|kabla|baada|tangu)(?!\p{L})/iu;
const WHERE = /(?<!\p{L})(?:wapi|where)(?!\p{L})/iu;

/** "T 315 DXS bado iko border?" asks where a truck is, whatever its lines were for. */
const IS_AT =
  /(?<!\p{L})(?:(?:i|li|yu|zi)(?:ko|po)|is|are|still)\s(?:[^?]*\s)?(?:(?:at|in|near|kwenye|the|huko|pale)\s+)*(\p{L}{3,})\W*$/iu;
function asksWhereTruckIs(words: string): boolean {
  const [, place = ''] = IS_AT.exec(words) ?? [];
  return platePlacesIn(words).length > 0 && (isTown(place) || costKindIn(place) === 'border');
}

const THOUSAND = 1000;
const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
const textOf = ({ name, words = '' }: FileEntry) => `${name} ${words}`;
const without = (words: string, { from, to }: { readonly from: number; readonly to: number }) =>
  `${words.slice(0, from)} ${words.slice(to)}`;

/** Where it says which ones by their place in the file. */
function placeNamed(words: string, count: number) {
  const found = PLACE.exec(words);
  if (!found) return null;
  const [text, before, isLast, ...others] = found;
  const ordinal = others.slice(0, ORDINALS.length).findIndex(Boolean);
  const many = COUNTS[(before ?? others.at(-1) ?? '').toLowerCase()] ?? 1;
  const isMeant: Choice = (_, at) => (isLast ? at >= count - many : at >= ordinal && at < ordinal + many);
  return { isMeant, from: found.index, to: found.index + text.length };
}

/** A question as what it says of lines and how it calls them; null where any word of it is left. */
function heardOf(question: string, { title, entries }: OpenFile): Heard | null {
  const says = new Set<Saying>();
  const trucks: Choice[] = [];
  const days: Choice[] = [];
  const places: Choice[] = [];
  const amounts: Choice[] = [];
  const called: Choice[] = [];
  let words = question.replace(SURELY, ' ');
  for (const place of platePlacesIn(words).toReversed()) {
    trucks.push(({ truck = '', trailer = '' }) => [truck, trailer].some((own) => truckPlatesMatch(own, place.plate)));
    words = without(words, place);
  }
  for (const { period, ...place } of periodPlacesIn(words).toReversed()) {
    if (period.from !== period.to && ASKS_SUM.test(question)) return null;
    days.push(({ day = '' }) => period.from <= day && day <= period.to);
    words = without(words, place);
  }
  const place = placeNamed(words, entries.length);
  if (place) {
    places.push(place.isMeant);
    words = without(words, place);
  }
  for (const { value, ...figure } of readNamedAmounts(words).toReversed()) {
    const isOfIt: Choice = ({ amount = 0 }) =>
      value !== null && [amount, Math.trunc(amount / THOUSAND)].includes(value);
    if (!entries.some(isOfIt) || entries.some(({ truck = '' }) => truck.includes(` ${value} `))) continue;
    amounts.push(isOfIt);
    words = without(words, figure);
  }
  for (const { saying, form } of SAYINGS) {
    if (words.search(form) < 0) continue;
    says.add(saying);
    words = words.replace(form, ' ');
  }
  const titled = wordsOf(title);
  const lacksTruck = readRequest(words).says.has('noTruck');
  if (lacksTruck) trucks.push(({ truck }) => !truck);
  const isKnown = wordsOf(words).every((word) => {
    if (lacksTruck && meaningOf(word) === 'without') return true;
    if (turnsRound(word) && !/^(?:au|or|ama)$/.test(word)) return false;
    if (/^\d{3}$/.test(word) && (entries.some(({ truck = '' }) => truck.includes(word)) || says.has('here'))) {
      trucks.push(({ truck = '' }) => truck.includes(word));
      return true;
    }
    const those = entries.filter((entry) => wordsOf(textOf(entry)).includes(word));
    const kind = costKindIn(word);
    const isOfIt: Choice = (entry) => kind !== null && isOfKind(kind)(entry);
    const isChoice = those.length > 0 && those.length < entries.length && word.length > 2;
    // "Posho" are also those that have only the driver's name, where the books know them as such.
    if (isChoice && !isBesideNames(word))
      called.push((entry, at) => wordsOf(textOf(entry)).includes(word) || isOfIt(entry, at));
    else if (kind && (entries.some(isOfIt) || says.has('here'))) called.push(isOfIt);
    else if (!isBesideNames(word) && !saysNothing(word) && !ASKS.test(word)) {
      const isMeant = linesMeant(word, entries);
      const meaning = meaningOf(word);
      if (isMeant) called.push(isMeant);
      else
        return (
          (meaning === undefined ? PEOPLE_DID.test(word) && isVerb(word) : !meaning || OF_ANY.includes(meaning)) ||
          (!isTown(word) && (those.length > 0 || titled.includes(word)))
        );
    }
    return true;
  });
  if (!isKnown || (WHERE.test(question) && !says.has('different') && !says.has('paid'))) return null;
  // "Clutch repair" is one, and "parking na oil" are two.
  const isOne = entries.some((entry, at) => called.every((isMeant) => isMeant(entry, at)));
  const names = isOne ? called.map((isMeant) => [isMeant]) : [called];
  return { says, choices: [trucks, days, places, amounts, ...names].filter(({ length }) => length > 0) };
}

/** Equal sums of one truck and day */
const equalOf = (entry: FileEntry, entries: readonly FileEntry[]) =>
  entries.filter(
    ({ truck, day, amount, currency }) =>
      truck === entry.truck && day === entry.day && amount === entry.amount && currency === entry.currency,
  );

function tellTwice(where: string, named: readonly FileEntry[], entries: readonly FileEntry[]): string {
  const twice = entries.filter((entry) => named.some((each) => equalOf(each, entries).includes(entry)));
  const equal = twice.filter((entry) => equalOf(entry, entries).length > 1);
  if (equal.length > 0) return listed(`${where}, hii inafanana:`, equal);
  const isOne = named.length < entries.length;
  return isOne
    ? listed(`${where} ipo mara moja tu:`, named)
    : `${where}: hakuna iliyojirudia kati ya mistari ${entries.length}.`;
}

function tellBooked(where: string, named: readonly FileEntry[], areNamed: boolean): string {
  const unknown = named.filter(({ isIncomplete }) => isIncomplete);
  if (areNamed && unknown.length > 0)
    return listed('Sijui bado: bila lori na tarehe yake haiwezi kulinganishwa na mfumo.', unknown);
  const there = named.filter(({ isInBooks, inBooks }) => isInBooks || inBooks);
  if (there.length === 0)
    return areNamed
      ? listed('Bado, haipo kwenye mfumo:', named)
      : summedUp(`${where}, hakuna iliyopo kwenye mfumo`, named);
  if (!areNamed) return listed(`${where}, zilizopo kwenye mfumo ni ${there.length} kati ya ${named.length}:`, there);
  return listed(
    there.length === named.length ? 'Ipo kwenye mfumo:' : `Kwenye mfumo ipo ${there.length} kati ya ${named.length}:`,
    named,
  );
}

/** What has paid lines, or that they are owed; null where that isn't known of all of them. */
function tellPaid(where: string, named: readonly FileEntry[]): string | null {
  if (named.some(({ paidFrom }) => paidFrom === undefined)) return null;
  const sources = new Set(named.map(({ paidFrom = '' }) => paidFrom));
  return [...sources]
    .map((source) =>
      listed(
        `${where}, ${source}:`,
        named.filter(({ paidFrom }) => paidFrom === source),
      ),
    )
    .join('\n');
}

/**
 * Answers a question of which every word is known: what it calls the lines of the open file, and what can be asked of them. Then it
 * can be about nothing else, in whatever words and order it was put. Null for any other.
 */
export function tellWhollyAsked(words: string, file: OpenFile): string | null {
  const { title, entries, isSpokenOf, isOfAccount } = file;
  if (OF_OTHERS.test(words) || ORDERS.test(words)) return null;
  if (asksWhereTruckIs(words) || asksWhatTillHolds(words) || asksWhatIsLeftThen(words)) return null;
  if (!IS_QUESTION.test(words) && !asksOfLines(words) && !wantsToHear(words)) return null;
  const heard = heardOf(words, file);
  if (!heard) return null;
  const { says, choices } = heard;
  const areNamed = choices.length > 0;
  if (isSpokenOf === false && !says.has('here')) return null;
  if (!areNamed && says.size === 0) return null;
  const where = `Kwenye ${title}`;
  const named = entries.filter((entry, at) => choices.every((names) => names.some((isMeant) => isMeant(entry, at))));
  // Of a bank's lines, all else is told with what its balance proves.
  if (isOfAccount) {
    const isSum = ASKS_SUM.test(words) && [...says].every((saying) => saying === 'here' || saying === 'all');
    return isSum && areNamed && named.length > 0 ? summedUp(where, named) : null;
  }
  // Of a single name, the file itself can say that it has none.
  if (named.length === 0) return choices.length === 1 && says.has('here') ? `${where}: hakuna.` : null;
  if (says.has('trucks')) {
    const trucks = new Set(named.flatMap(({ truck }) => truck || []));
    return listed(`Magari ${trucks.size}, kwenye ${title}:`, named);
  }
  if (says.has('twice')) return tellTwice(where, named, entries);
  if (says.has('paid')) return tellPaid(where, named);
  const different = named.filter(({ inBooks }) => inBooks);
  if (says.has('different'))
    return different.length > 0 ? listed(`${where}:`, different) : `${where}: hakuna tofauti na mfumo.`;
  const lacking = named.filter(({ isInBooks, inBooks }) => !isInBooks && !inBooks);
  if (says.has('lacking') && !areNamed)
    return lacking.length > 0
      ? summedUp(where, lacking, 'ambazo hazipo kwenye mfumo')
      : `${where}: yote ipo kwenye mfumo.`;
  if (says.has('left'))
    return summedUp(
      where,
      named.filter(({ isInBooks, isLeftOut }) => !isInBooks && !isLeftOut),
    );
  if (says.has('booked') || says.has('lacking')) return tellBooked(where, named, areNamed);
  if (says.has('all') && areNamed && !ASKS_SUM.test(words))
    return listed(
      named.length === entries.length ? `Ndio, yote ${named.length}:` : `${named.length} kati ya ${entries.length}:`,
      named,
    );
  return areNamed || says.has('here') || says.has('claimed') ? summedUp(where, named) : null;
}
