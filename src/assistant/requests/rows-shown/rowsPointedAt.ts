import type { ShownRows } from '@/assistant/answers/records/recordsAnswer';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { NOT_YET } from '@/assistant/requests/follow-ups/allOfThem';
import { asksWhichMonth } from '@/assistant/requests/follow-ups/whichOfThose';
import { isMeaning, type Meaning } from '@/assistant/requests/meanings';
import { type Found, findAnswer, listOf, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import { FROM_THERE } from '@/assistant/requests/reader/besideNames';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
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

const ONE_EACH: readonly CompanyName['kind'][] = ['customer', 'supplier', 'owner', 'place', 'origin', 'destination'];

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
  // "And coming back from there?": of the town, and not of those who go there
  !FROM_THERE.test(read.words) &&
  !isOfAnotherDay(read, before) &&
  !asksWhichOfTwo(read, before) &&
  !asksWhichMonth(read, before) &&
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

const ON_ROAD = ['trucks', 'trips', 'idleTrucks'];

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
  // "Which one is offloading?" below those that arrived today: it takes the place of what chose these, and asks of no others.
  const wereOfDays =
    before.periods.length > 0 &&
    ON_ROAD.includes(shown ?? '') &&
    TRIP_STAGES.some((stage) => replaced.includes(stage) && before.says.includes(stage));
  for (const each of isOfTrucks ? [] : [...completed, same]) {
    const whole = { ...each, ...(wereOfDays && { plates, periods: read.periods }), daysBy };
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
