import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { RANKS } from '@/assistant/answers/records/recordList';
import type { ShownRows } from '@/assistant/answers/records/recordsAnswer';
import { NOT_YET } from '@/assistant/requests/follow-ups/allOfThem';
import { isMeaning, type Meaning } from '@/assistant/requests/meanings';
import { type Found, findAnswer, listOf, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { AT_THE_END } from '@/assistant/requests/spoken-of/spokenOfBefore';
import {
  alternativesTo,
  askedAgain,
  asksWhichOfTwo,
  NO_SUBJECT,
  ONLY,
  restOf,
  topicOf,
  wasOfDebt,
} from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import type { CompanyName } from '@/records/matching/mentions';

const PLACES = [
  ['kwanza', 'first'],
  ['pili', 'second'],
  ['tatu', 'third'],
  ['nne', 'fourth'],
  ['tano', 'fifth'],
  ['sita', 'sixth'],
  ['saba', 'seventh'],
  ['nane', 'eighth'],
  ['tisa', 'ninth'],
  ['kumi', 'tenth'],
] as const;
const placed = (language: 0 | 1) => PLACES.map((names) => names[language]).join('|');
const ON_LIST = String.raw`(?:(?:kwenye|katika|ya|on|in|of)\s+)?(?:(?:hiyo|hii|ile|that|the|this)\s+)?(?:list|lista|orodha)(?:\s+(?:hiyo|hii|hapo))?|hapo(?:\s+juu)?`;
/** "Wa mwisho kwenye hiyo list", "the second one on the list", "namba ya wa tatu" */
const IN_PLACE = new RegExp(
  wrapped`
    (?<=^\W*(?:(?:je|vipi)\s+)?|\b(?:[ywzln]a|kwa|of|and|has|is|was|did|does)\s+)(?:(?:yule|wale|ile|huyo|hao|hiyo|hilo|the)\s+)?
    (?:[wyl]a\s+(${placed(0)}|mwisho)|(${placed(1)}|last)(?:\s+one)?)(?:\s+(${ON_LIST}))?(?!\p{L})[\s,]*
  `,
  'giu',
);
/** "Simu ya yule wa kwanza" */
const POINTS_AT_ONE = /^(?:(?:yule|wale|ile|huyo|hao|hiyo|hilo)\s|the\s.*\bone\b)/i;
/** "315 tu", "zile za 12.00 peke yake", "ya 315 ni ngapi", but no "315 elfu" */
const ONLY_NUMBER = new RegExp(
  wrapped`
    ^(\W*(?:(?:na|and|kwa|only|just|the|zile|ile|hizo|hiyo)\s+)*(?:[zywl]a\s+)?)(\d[\d./]+)(?![\d,%-])
    (?=\W*$|\s+(?!(?:k|m|elfu|laki|milioni|thousand|million|lita|litres?|siku|days?|km|\p{L}{3})(?!\p{L})))
  `,
  'iu',
);

const OF_TIME = /\b(?:mwezi|miezi|muhula|mihula|wiki|siku|tarehe|mara|week|month|day|time)\b/i;

/** "Ya zamani kabisa ni ipi hapo?", "nani anaongoza hapo", "zipi hapo ni za dola", but not "nani yupo hapo" */
const WHICH_THERE =
  /(?<=\b(?:ipi|lipi|yupi|zipi|yapi)|\bnani\s+\w*(?<![kp]o|\b(?:ku)?toka|\bkwa))\s+hapo(?:\s+juu)?(?=\W*$|\s+(?:ni|n[iu]a)\s)/i;

const COUNTS = [
  ['mbili', 'mawili', 'two'],
  ['tatu', 'matatu', 'three'],
  ['nne', 'manne', 'four'],
  ['tano', 'matano', 'five'],
];
const ANY_COUNT = COUNTS.flat().join('|');
/** "Hizo tatu za kwanza", "the last two trucks" */
const FIRST_FEW = new RegExp(
  wrapped`
    \b(?:(?:hizo|hizi|zile|hayo|yale|those|these|the)\s+)?
    (?:(${ANY_COUNT})\s+[zy]a\s+(kwanza|mwisho)|(first|last)\s+(${ANY_COUNT}))(?:\s+(?:trucks?|ones?|gari|lori))?(?!\p{L})
  `,
  'iu',
);

/** Of trucks that no list of records has told, the first few are named: "first" would be those of all trucks. */
const withFewNamed = (words: string, { lines, plates }: ShownRows) =>
  lines.length > 0
    ? words
    : words.replace(FIRST_FEW, (said, ...[swahili = '', place = '', first = '', english = '']: readonly string[]) => {
        const count = COUNTS.findIndex((names) => names.includes((swahili || english).toLowerCase())) + 2;
        if (plates.length < count) return said;
        const isLast = /mwisho|last/i.test(place || first);
        return (isLast ? plates.slice(-count) : plates.slice(0, count)).join(', ');
      });

/** A message with the name of the line at which it points: "Karanga Oils alilipa lini?" */
export function withLineNamed(typed: string, shown: ShownRows): string {
  const { lines } = shown;
  if (shown.each !== undefined && AT_THE_END.test(typed)) return typed;
  const words = withFewNamed(typed.replace(WHICH_THERE, ''), shown);
  const only = ONLY_NUMBER.exec(words)?.[2];
  const [called, another] = only ? lines.filter((line) => line.split(/[\s/]/).includes(only)) : [];
  if (called && !another) return words.replace(ONLY_NUMBER, `$1${called}`);
  const named = words.replace(IN_PLACE, (said: string, swahili = '', english = '', onList = '') => {
    const place = `${swahili}${english}`.toLowerCase();
    const isLast = place === 'mwisho' || place === 'last';
    const at = isLast ? lines.length - 1 : PLACES.findIndex((names) => names.some((name) => name === place));
    // "Ya mwisho" alone is the latest one, and "ya kwanza" the largest.
    // "Third party insurance" is no line.
    const isAlone = !isLast && at > 0 && !OF_TIME.test(words) && (swahili !== '' || /\bone\b/i.test(said));
    const isOfLine = onList || isAlone || POINTS_AT_ONE.test(said);
    return (isOfLine && lines[at] && `${lines[at]} `) || said;
  });
  // "Wa pili?" goes on with who is the largest.
  const isBare =
    words.replace(IN_PLACE, '').replace(/\b(?:ni|nani|who|is)\b|\W+/gi, '') === '' &&
    !/\b(?:list|lista|orodha|hapo)\b/i.test(words);
  return isBare ? words : named.trim();
}

/** "And the second one?", "na wa pili?"; "na ya pili?" is a record. */
const ASKS_NEXT = /^\W*(?:(?:ok|okay|sawa|haya|basi)\W+)*(?:and|na|vipi|what about|how about)\s+(?!ya\s)/iu;

/** Below what was asked of one of some firms, people or trucks, whoever goes on to the second means the second of these. */
export function rowsPointedAt(words: string, { shown, names, plates, after }: AskedBefore): ShownRows | undefined {
  const [one, another] = [...names.map(({ name }) => name), ...plates];
  const list = [after, after?.after].find((each) => each?.shown?.each !== undefined)?.shown;
  const isOfList =
    one !== undefined && !another && list !== undefined && list.lines.length > 1 && list.lines.includes(one);
  return isOfList && ASKS_NEXT.test(words) ? list : shown;
}

const PLATE_IN_LINE = /(?<=^• .*)\bT \d{3} [A-Z]{3}\b/gm;

/** The trucks that an answer without rows has listed: "madereva hao" drive these. */
export function trucksListed(message: string): ShownRows | undefined {
  const plates = [...new Set(message.match(PLATE_IN_LINE))];
  return plates.length > 1 ? { lines: [], plates } : undefined;
}

const VERB = '(?!walinzi)(?:ha(?:zi|ya|wa|i|li)[a-z]+|(?:zi|ya|wa|i|li)(?:(?:na|ko|po)[a-z]*|(?:me|li|ta)[a-z]{2,}))';
/** "Zilizolipwa", "iliyopending", "zinazoisha", "zisizo na dereva", but not "iliongezwa" or "waliondoka" */
const WHICH = '(?:zi|i|ya|li|wa|a)(?:li|na|taka|si)(?:zo|yo|lo|o(?!n[dg])|ye)[a-z]*';
/** They stand behind their noun: whoever begins with one names none. */
const ASKS_FIRST = String.raw`(?:\w*ngapi|[iu]pi|lipi|yupi|zipi|yapi)`;
const ASKS = String.raw`(?:${ASKS_FIRST}|which(?:\s+ones?)?|how many)`;
/** Without a noun of its own, it chooses among what was just shown: "zipi ziko njiani?", "zenye mzigo wa Twiga" */
const CHOOSES = new RegExp(
  wrapped`
    ^\W*(?:(?:na|je|and|sasa|ni|ile|lile|zile|yale|wale|yule|hiyo|hizo|hayo|hao|huyo|hilo)\s+)*(?:
      ${ASKS}\s+(?:ni\s+)?(?:(?:kati\s+yao|of\s+(?:them|these|those))\s+)?
      (?:${VERB}|ana|[zyw]a|[zyw]enye|amba[zoy]\w*|are|have|has|is)\b|
      ${ASKS_FIRST}\s+(?:\w+\s+){1,2}${VERB}\b|(?:[zyw]enye|ambazo|ambao|ambayo|${WHICH})\b
    )
  `,
  'i',
);
/** "Kuna lililobeba mbao?", "is there one going to Ndola?": one of those that were told. */
const AMONG = new RegExp(
  wrapped`
    \b(?:madereva|wamiliki|drivers|owners)\s+(?:[wz]ao|hao|hawa)\b|\btheir (?:drivers|owners)\b|
    \b(?:
      kati ya(?:o|ke)|kati ya (?:hizo|hizi|hao|hawa|hayo)|hum[ou]|(?:of|among) (?:them|these|those)|there(?=\W*$)|
      (?:kwenye|katika|on|from) (?:hiyo |hii |that |the )?(?:list|lista|orodha)
    )\b|
    \bkuna\s+(?:hata\s+)?(?:(?:mmoja|moja|yoyote|yeyote|lolote)\s+)?(?:${WHICH}|[zywl]enye|amba\w+)(?!\p{L})|
    \bis there (?:any )?one\b|^\W*(?:(?:and|are there|is there|do)\s+)*any\s+(?:with|without|that|which|still|not)\b
  `,
  'i',
);

/** "Hiyo ya shilingi ni ya gari gani?", "hizo za Novemba", "only the ones at Kabanga": rows of the list, whatever is asked of them. */
const POINTS_AT_ROWS = new RegExp(
  wrapped`
    ^\W*(?:(?:na|je|sasa|ok|haya|and|only)\s+)*(?:
      (?:h[iy]+o|hii|ile|lile|hilo|hi[zl]i|hizo|zile|hayo|haya|yale|huyo|yule|hao|wale)\s+[zywl]a\s+|
      the\s+one\s+(?:of|for|from|to|in|at)\s|the\s+(?:[\w-]+\s+){1,3}ones?(?!\p{L})
    )|
    (?<!\p{L})(?:
      (?:zile|hizo|yale|hayo)\s+(?:(?:mbili|mawili|tatu|matatu|nne|manne)\s+)?[zy]a\s|
      the\s+ones\s+(?:of|for|from|to|in|at)\s
    )
  `,
  'iu',
);

/** "Za Morogoro tu" below those that go to Dar: a list takes either town, and both are meant. */
const isOfAnotherTown = ({ names, words }: ReadRequest, before: AskedBefore) =>
  ONLY.test(words) &&
  names.length > 0 &&
  [before.names, ...names.map(({ meant }) => meant)].every((each) => each.some(({ kind }) => isPlace(kind)));

/** "Iliyobaki ni ngapi?" below payments: what is left of the money is none of them. */
const IS_LEFT = /^\W*(?:na\s+)?(?:ili|kili|lili)(?:yo|cho|lo)baki/i;

const ONE_EACH: readonly CompanyName['kind'][] = ['customer', 'supplier', 'owner', 'place'];

/** "Zilizobeba mizigo ya Safina" below the trucks of Baobab, "zilizoko Tunduma" below those at Rusumo: none of these are. */
const isOfOthers = ({ names, words }: ReadRequest, before: AskedBefore) =>
  !ONLY.test(words) &&
  names.some(({ meant: [one] }) =>
    before.names.some(({ kind, name }) => ONE_EACH.includes(kind) && kind === one?.kind && name !== one.name),
  );

/** "Hela iliingia lini humo?": what an account holds is one amount, and no list. */
const wasOfAccount = ({ names, shown }: AskedBefore) =>
  shown?.lines.length === 1 && names.length === 1 && names[0]?.kind === 'bank';

/** "Ile ya tarehe 16" below one invoice is another one. */
const isOfAnotherDay = ({ periods }: ReadRequest, { numbers }: AskedBefore) =>
  periods.length === 1 && numbers.length === 1;

const isAmongShown = (read: ReadRequest, before: AskedBefore): boolean =>
  before.shown !== undefined &&
  !wasOfAccount(before) &&
  !IS_LEFT.test(read.words) &&
  // "Ambazo bado?" are none of those that were told.
  !NOT_YET.test(read.words) &&
  !isOfOthers(read, before) &&
  !isOfAnotherDay(read, before) &&
  !asksWhichOfTwo(read, before) &&
  read.plates.length + read.numbers.length === 0 &&
  (CHOOSES.test(read.words) ||
    AMONG.test(read.words) ||
    (POINTS_AT_ROWS.test(read.words) && !isOfOtherAccount(read, before)) ||
    isOfAnotherTown(read, before));

/** "Na ile ya dola?" below one account is another account. */
const isOfOtherAccount = ({ currency }: ReadRequest, { names }: AskedBefore) =>
  currency !== undefined && names.some(({ kind }) => kind === 'bank');

/**
 * The list whose rows the message speaks of. "Na ile ya Ndola?" below the one in Lilongwe points at another row of the list
 * from which that one was chosen.
 */
export const listPointedAt = (read: ReadRequest, before: AskedBefore): AskedBefore | undefined =>
  [before, ...(POINTS_AT_ROWS.test(read.words) ? listsBefore(before) : [])].find((list) => isAmongShown(read, list));

const listsBefore = ({ after }: AskedBefore): readonly AskedBefore[] => (after ? [after, ...listsBefore(after)] : []);

/** It points at a row that was told, whether or not that can be found. */
export const pointsAtShown = ({ words }: Pick<ReadRequest, 'words'>, before: AskedBefore | undefined): boolean =>
  POINTS_AT_ROWS.test(words) &&
  before !== undefined &&
  [before, ...listsBefore(before)].some(({ shown }) => (shown?.lines.length ?? 0) > 1);

const SO_MANY = /(?<!\p{L})(?:hao|hawa|hizo|hizi|hayo|haya|those|these)\s+(\p{L}+)(?!\p{L})/iu;

/** "Tangu lini hao watatu?" below five: it is about three of them, and nobody knows which. */
export function countsFewer(read: ReadRequest, before: AskedBefore, whole: ReadRequest): boolean {
  const count = countWord(SO_MANY.exec(read.words)?.[1] ?? '') ?? 0;
  const told = Math.max(before.shown?.lines.length ?? 0, before.shown?.plates.length ?? 0);
  const areKnown = [whole.names, whole.plates, whole.numbers].some(({ length }) => length === count);
  return count > 1 && count < told && !areKnown && whole.first === undefined;
}

const COSTS: readonly string[] = ['expenses', ...COST_TYPES];
const SAID_OF_COSTS: readonly Meaning[] = ['trips', 'took', 'paidOut', 'money', ...NO_SUBJECT];

/**
 * "Gharama zake zote?", "zimetumia mafuta kiasi gani?" below some trips: what these have cost, and no other trip of their
 * trucks. Below a single one, "dereva alipewa posho ngapi?" needs no word that points at it.
 */
export function costsOfTripsShown(
  read: ReadRequest,
  { shown }: AskedBefore,
): { found: Weighed; read: ReadRequest } | null {
  const { names, plates, numbers, periods, left, pointsBack } = read;
  const trips = shown?.trips ?? [];
  const isOfOne = trips.length === 1 && !RANKS.some((rank) => read.says.has(rank));
  const dropped: readonly Meaning[] = isOfOne ? ['that', 'trips', 'drivers'] : ['that', 'trips'];
  const says = new Set([...read.says].filter((said) => !dropped.includes(said)));
  const asksCosts =
    [...says].some((said) => COSTS.includes(said)) &&
    [...says].every((said) => COSTS.includes(said) || SAID_OF_COSTS.includes(said));
  const isOfThem = names.length + plates.length + numbers.length + periods.length + left.length === 0;
  if (!(isOfOne || (trips.length > 1 && pointsBack)) || !asksCosts || !isOfThem) return null;
  const whole = { ...read, says, numbers: trips, pointsBack: false };
  const found = findAnswer(whole, 'loosely', 'expenses');
  return found && { found, read: whole };
}

const OF_PAST: readonly Meaning[] = ['paidOut', 'last'];
const SAID_OF_PAST: readonly Meaning[] = [...OF_PAST, 'expenses', 'payments', 'money', 'paid', ...NO_SUBJECT];

/** "Tulilipia ngapi mara ya mwisho kwa hizo?" below some papers: what these have cost, and nothing else of their trucks. */
export function pricesOfPapersShown(
  read: ReadRequest,
  before: AskedBefore,
): { found: Weighed; read: ReadRequest } | null {
  const { names, plates, numbers, periods, left, pointsBack, says } = read;
  const isOfThem = pointsBack && names.length + plates.length + numbers.length + periods.length + left.length === 0;
  const asksPrice = OF_PAST.some((said) => says.has(said)) && [...says].every((said) => SAID_OF_PAST.includes(said));
  if (!isOfThem || !asksPrice || !before.shown || before.plates.length > 0) return null;
  const again = askedAgain(read, before);
  const whole = { ...again, pointsBack: false, says: new Set<Meaning>([...again.says, 'willCost']) };
  const found = topicOf(again) === 'papers' ? findAnswer(whole, 'loosely', 'papers') : null;
  return found && { found, read: whole };
}

const SAID_OF_PRICES: readonly Meaning[] = ['paid', 'unpaid', 'half', 'received', 'trips', ...NO_SUBJECT];
/** "Mteja amelipa?" */
const CUSTOMER_PAYS =
  /^\W*(?:na\s+)?(?:mteja|the customer)\s+(?:wake\s+|huyo\s+)?(?:ha)?(?:a(?:me|mesha|li|ja)lip|has)/i;
const ASKS_PRICE = /\b(?:bei|price|rate)\b/i;

/** "Amelipa?", "bei yake?" below whose load a truck carries: what was billed for it, and not all that this customer has paid. */
export function invoicesOfTripsShown(
  read: ReadRequest,
  before: AskedBefore,
): { found: Weighed; read: ReadRequest } | null {
  const { names, plates, numbers, periods, left, pointsBack } = read;
  const trips = before.shown?.trips ?? [];
  const isOfHim = CUSTOMER_PAYS.test(read.words);
  const isPaying = [...read.says].some((said) => !NO_SUBJECT.includes(said) && said !== 'trips');
  const asksMoney =
    [...read.says].every((said) => SAID_OF_PRICES.includes(said) || (isOfHim && said === 'customers')) &&
    (isPaying || ASKS_PRICE.test(read.words));
  const isOfThem =
    (pointsBack || isOfHim) && names.length + plates.length + numbers.length + periods.length + left.length === 0;
  // "Mizigo ya Baobab iko wapi?", and then "wamelipa?", is about Baobab.
  const isOfCustomer = before.names.some(({ kind }) => kind === 'customer');
  if (trips.length === 0 || !asksMoney || !isOfThem || isOfCustomer) return null;
  if (topicOf(askedAgain(read, before)) !== 'trips') return null;
  const says: readonly Meaning[] = isPaying ? ['invoices', 'paid', 'unpaid'] : ['invoices', 'which'];
  const whole = { ...read, says: new Set(says), numbers: trips, pointsBack: false };
  const found = findAnswer(whole, 'loosely', 'invoices');
  return found && { found, read: whole };
}

const ON_ROAD = ['trucks', 'trips'];

/** It is told from the same list, and nothing that chose the rows is lost. */
function staysAmong(found: Found, whole: ReadRequest, before: AskedBefore): boolean {
  const named = whole.names.flatMap(({ meant }) => meant);
  // "Zinazoenda tu" makes of a town the one where they are going.
  const isAlike = (one: CompanyName['kind'], other: CompanyName['kind']) =>
    one === other || (isPlace(one) && isPlace(other));
  const isKept = ({ kind, name }: CompanyName) => named.some((each) => isAlike(each.kind, kind) && each.name === name);
  // Of two towns, a list takes either.
  const isEither = before.names.some(
    ({ kind, name }) => isPlace(kind) && named.some((each) => each.kind === kind && each.name !== name),
  );
  const lists = [listOf(found) ?? '', topicOf(askedAgain(whole, before)) ?? ''];
  const isSameList = lists[0] === lists[1] || lists.every((about) => ON_ROAD.includes(about));
  const isSaid = before.says.filter(isMeaning).every((said) => whole.says.has(said));
  const isOfDays = whole.periods.length > 0 || before.periods.length === 0;
  return (isSameList || isSaid) && before.names.every(isKept) && isOfDays && !isEither;
}

const OF_TRUCKS: readonly (string | undefined)[] = ['trucks', 'trips', 'papers', 'drivers', 'trailers'];
const TELL_PEOPLE: readonly string[] = ['trucks', 'trips', 'drivers', 'owners', 'staff'];
const TELL_OF_TRUCKS: readonly string[] = ['trucks', 'trips', 'papers', 'expenses'];

/** What the message chooses among the rows on screen: of their list, else of their trucks. */
export function amongShown(
  read: ReadRequest,
  asked: AskedBefore,
  completed: readonly ReadRequest[],
): { found: Weighed; read: ReadRequest } | null {
  // "Ile ya tarpaulin" below the orders of brake pads is another one of the same list.
  const isOfItem = read.names.some(({ meant }) => meant.some(({ kind }) => kind === 'item'));
  const before = isOfItem ? { ...asked, names: asked.names.filter(({ kind }) => kind !== 'item') } : asked;
  // What is owed was never paid: "zipi zimelipwa?" asks for others.
  const isOfPaid = read.says.has('paid') && wasOfDebt({ saidBefore: before.says.filter(isMeaning) });
  if (read.left.length > 0 || isOfPaid) return null;
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const subject = [...says].filter((said) => !NO_SUBJECT.includes(said));
  const was = askedAgain(read, before);
  const shown = topicOf(was);
  // What was said before takes no other word's place.
  const news = subject.filter((said) => !before.says.includes(said));
  const replaced = alternativesTo(news, { read, before });
  const same = {
    ...was,
    says: new Set([...[...was.says].filter((said) => !replaced.includes(said)), ...says]),
    names: [...was.names, ...read.names],
    periods: read.periods.length > 0 ? read.periods : was.periods,
    ...restOf(before, read),
    search: read.search ?? was.search,
  };
  const daysBy = read.periods.length > 0 ? undefined : before.says;
  const plates = before.shown?.plates ?? [];
  const asksPeople = says.has('drivers') || says.has('owners');
  // Whose the trucks are in a list of something else, and how they are reached, only the trucks tell.
  const asksPhones = says.has('contact') || says.has('call');
  const isOfTrucks =
    asksPeople && plates.length > 0 && (shown === undefined || (asksPhones && !TELL_PEOPLE.includes(shown)));
  for (const each of isOfTrucks ? [] : [...completed, same]) {
    const whole = { ...each, daysBy };
    // "Iliyopending ni ipi?" below withdrawals is one of these, and no request.
    const found = findAnswer(whole, 'loosely', shown) ?? findAnswer(whole, 'loosely');
    if (found && staysAmong(found, whole, before)) return { found, read: whole };
  }
  if (plates.length === 0 || !(isOfTrucks || OF_TRUCKS.includes(shown))) return null;
  // "Zenye mzigo wa Twiga" carry it now.
  const isOfNow = says.has('trips') || isOfAnotherTown(read, before);
  const ofNow: readonly Meaning[] = isOfNow && read.periods.length === 0 ? ['underWay'] : [];
  const nouns = [ofNow, ['trips'] as const, ['trucks'] as const];
  for (const noun of nouns) {
    const ofTrucks = {
      ...read,
      plates,
      daysBy,
      pointsBack: false,
      says: new Set<Meaning>([...says, 'which', ...noun]),
    };
    const found = findAnswer(ofTrucks, 'loosely');
    if (found && TELL_OF_TRUCKS.includes(listOf(found) ?? '')) return { found, read: ofTrucks };
  }
  return null;
}
