import type { NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import type { AskedBefore } from '../turn/conversationMemory';
import { ALL_ROWS, findAnswer } from './findAnswer';
import { isHalf, NAMES_KIND } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import { isPlace } from './placeRoles';
import type { ReadRequest } from './readRequest';

/** A message beside the request that it may go on with. */
interface FollowUp {
  readonly read: ReadRequest;
  readonly before: AskedBefore;
  /** Whom and what the request before it named. */
  readonly was: Pick<ReadRequest, 'names' | 'plates' | 'numbers'>;
  readonly saidBefore: readonly Meaning[];
  /** The request before it was about nobody in particular. */
  readonly wasOfNobody: boolean;
  readonly pointsBack: boolean;
  readonly isNamed: boolean;
  readonly asked: readonly Meaning[];
  /** Without words that only ask, such as "how many". */
  readonly subject: readonly Meaning[];
}

/** The whole request; null for what follows nothing, and undefined where another step may know. */
type Step = (talk: FollowUp) => ReadRequest | null | undefined;

/** They ask about something, but name no subject. */
const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'or', 'compare'];
const SENDS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
const ON_THE_WAY: readonly Meaning[] = [
  'crossed',
  'standing',
  'loading',
  'offloading',
  'atBorder',
  'arrived',
  'notArrived',
  'underWay',
];
const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];
const CHOOSES: readonly Meaning[] = [
  'unpaid',
  'paid',
  'late',
  'isOpen',
  'closed',
  'expired',
  'most',
  'longest',
  'last',
  'when',
  'howLong',
  'began',
  'returning',
  ...ON_THE_WAY,
  ...DECIDED,
];
const STATES: readonly Meaning[] = [...CHOOSES, 'trucks'];
/** Of each of these, a new one takes the place of the one before. */
const KINDS_OF: readonly (readonly string[])[] = [
  COST_TYPES,
  PAPER_TYPES,
  ['unpaid', 'paid'],
  ON_THE_WAY,
  DECIDED,
  NAMES_KIND,
  ['most', 'least', 'longest'],
];
const LONGEST = 9;

/** A name is one word, however long it is. */
function isShort({ words, names, plates }: ReadRequest): boolean {
  const named = [...names.map(({ from, to }) => words.slice(from, to)), ...plates];
  const within = named.reduce((sum, name) => sum + name.trim().split(/\s+/).length - 1, 0);
  return words.trim().split(/\s+/).length - within <= LONGEST;
}

/** "Tangu lini?", "lini mara ya mwisho?" */
const OF_ITS_TIME: readonly Meaning[] = ['howLong', 'when', 'last'];
/** "Ni ya kampuni ipi?" */
const IS_ITS = /^(?:\w*ngapi\s+)?ni\s+[ywzl]a\b/i;
const AGAIN = /\b(?:tena|again)\b/i;

function speaksOfBefore({ says, words, pointsBack }: ReadRequest, { plates }: AskedBefore): boolean {
  // "Mpigie dereva" means that of the truck.
  const isHisDriver = says.has('call') && says.has('drivers') && plates.length > 0;
  const isLone = says.size > 0 && [...says].every((said) => OF_ITS_TIME.includes(said));
  return pointsBack || AGAIN.test(words) || isHisDriver || isLone || IS_ITS.test(words.trim());
}

/** "Kimebaki kingapi?" below what lies in the store */
const whatIsLeft: Step = ({ read, subject, saidBefore, wasOfNobody, isNamed }) => {
  const asksRest = read.says.has('that') && read.says.has('balance') && subject.length === 1;
  return asksRest && wasOfNobody && !isNamed ? { ...read, says: new Set(saidBefore) } : undefined;
};

/** Whose truck it is was asked, and not how many they have. */
const trucksOfItsOwner: Step = ({ read: { says }, before, isNamed }) =>
  !isNamed && before.plates.length > 0 && says.has('trucks') && says.has('count') ? null : undefined;

/** "Ziko wapi?" asks for trucks and trips, "wako wapi?" for people. */
const THINGS_ARE = /\b(?:i|zi|li|ya)(?:po|ko)\b/i;
const OF_THINGS: readonly Meaning[] = [...STATES, 'trips'];

const whereTheyAre: Step = ({ read, was, subject, saidBefore, pointsBack, isNamed }) => {
  const asksPlace = THINGS_ARE.test(read.words) && subject.every((said) => said === 'where');
  const things = saidBefore.filter((said) => OF_THINGS.includes(said));
  if (!pointsBack || isNamed || !asksPlace || things.length === 0) return undefined;
  return { ...read, ...was, says: new Set([...things, 'where']) };
};

const COUNTED: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'trucks'];
const ADDS = /^(?:na|and|vipi|what about|how about)\b/i;

/** "Wateja wangapi?", and then "na suppliers?" counts them, too. */
const howManyOfThese: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const wasOfOne = before.names.length + before.plates.length > 0;
  const wasCount = saidBefore.includes('count') && saidBefore.some((said) => COUNTED.includes(said)) && !wasOfOne;
  const addsOne = ADDS.test(read.words.trim()) && subject.length === 1 && !isNamed;
  return wasCount && addsOne ? { ...read, says: new Set(['count', ...subject]) } : undefined;
};

/** "List them", "nitajie" */
const LISTS_THEM =
  /\b(?:majina|names|list|show|(?:ni)?onyesh[ae]|(?:ni)?orodhesh(?:a|ee)|(?:ni)?taj(?:a|ie)|zitaje)\b/i;

const whichTheyAre: Step = ({ read, before, was, asked, saidBefore, isNamed }) => {
  if (asked.length > 0 || isNamed || !LISTS_THEM.test(read.words)) return undefined;
  const shown = saidBefore.filter((said) => !['count', 'amount'].includes(said));
  return { ...read, ...was, says: new Set([...shown, 'which']), periods: before.periods, currency: before.currency };
};

const ALL = /\b(?:wote|zote|yote|all)\b/i;
const KIND_OF_NAME: { readonly [Kind in NameKind]?: Meaning } = {
  customer: 'customers',
  supplier: 'suppliers',
  owner: 'owners',
  driver: 'drivers',
  bank: 'banks',
};

/** "Wote wa mafuta kwa pamoja", after the balance of one of them. */
const allOfTheirKind: Step = ({ read, before, saidBefore, isNamed }) => {
  const [name] = before.names;
  const kind = name && KIND_OF_NAME[name.kind];
  const isKind = [...read.says].every((said) => said === 'amount' || KINDS_OF.some((kinds) => kinds.includes(said)));
  if (!kind || isNamed || !isShort(read) || !isKind || !ALL.test(read.words)) return undefined;
  return { ...read, says: new Set([...saidBefore, ...read.says, kind]), periods: before.periods };
};

/** They ask something new of whoever was spoken of: "dereva wake nani?" */
const OWN: readonly Meaning[] = [
  'drivers',
  'owners',
  'trucks',
  'trailers',
  'customers',
  'companies',
  'contact',
  'call',
];
const asksOwn = ({ subject }: FollowUp) => subject.length > 0 && subject.every((said) => OWN.includes(said));

/** "Dereva wake?" below a list is that of one of them, and never everybody. */
const ofOneInList: Step = (talk) =>
  asksOwn(talk) && talk.read.says.has('that') && !talk.isNamed && talk.wasOfNobody ? null : undefined;

/** Each trip is told with its driver: those that were shown, and not whoever stands there. */
const driversOfTrips: Step = ({ read, before, was, subject, saidBefore, wasOfNobody, isNamed }) => {
  const wasOfTrips = saidBefore.includes('trips') && before.plates.length === 0 && !wasOfNobody;
  const asksDrivers = subject.length === 1 && read.says.has('drivers') && !isNamed && read.periods.length === 0;
  if (!wasOfTrips || !asksDrivers) return undefined;
  return { ...read, ...was, says: new Set(saidBefore), periods: before.periods };
};

/** "Mteja ni nani?" below one trip, "dereva je?" below one truck. */
const whoseItIs: Step = (talk) => {
  const { read, before, was, asked, subject, pointsBack, isNamed } = talk;
  const wasOfThing = before.plates.length + before.numbers.length === 1;
  const isOfThing = wasOfThing && !read.says.has('count') && read.periods.length === 0;
  const asksWho = isOfThing && read.says.has('who') && subject.length === 0;
  const asksItsOwn = (pointsBack || isOfThing) && !isNamed && asksOwn(talk);
  return asksItsOwn || asksWho ? { ...read, ...was, says: new Set(asked) } : undefined;
};

const DEBTS: readonly Meaning[] = ['owing', 'owed', 'debt'];
const wasOfDebt = ({ saidBefore }: FollowUp) => saidBefore.some((said) => DEBTS.includes(said));

/** Another subject is a question of its own, unless it speaks of whoever was named: "wamelipa lini?" */
const somethingElse: Step = (talk) => {
  const { read, before, was, asked, subject, saidBefore, pointsBack, isNamed } = talk;
  // "LATRA ngapi zimeisha?", and then "za trailer tu"
  const wasOfPapers = before.says.some((said) => said === 'papers' || PAPER_TYPES.includes(said));
  const refines: readonly string[] = [
    ...(wasOfDebt(talk) ? ['debt'] : []),
    ...SENDS,
    ...STATES,
    ...KINDS_OF.flat(),
    ...(wasOfPapers ? ['trailers'] : []),
  ];
  if (subject.every((meaning) => refines.includes(meaning))) return undefined;
  // The invoice of a trip is found by the trip's number.
  const ofTrip = before.numbers.length > 0 && saidBefore.includes('trips') ? (['trips'] as const) : [];
  return pointsBack && !isNamed ? { ...read, ...was, says: new Set([...asked, ...ofTrip]) } : null;
};

/**
 * "Za gari gani?", "mteja ni nani?", "nyingi za kampuni gani?": it asks whose the records are that were just told, where
 * their list tells that.
 */
const whoseTheyAre: Step = (talk) => {
  const { read, before, saidBefore, was, isNamed, wasOfNobody } = talk;
  const asksWho = read.says.has('who') && OF_WHOM.test(read.words.trim());
  // Of the largest one, its line tells it.
  const isOfOne = ['most', 'least', 'last', 'longest'].some((rank) => before.says.includes(rank));
  const subject = asksWho ? (isOfOne ? [] : (['who'] as const)) : talk.subject;
  const isAmong = read.pointsBack || read.says.has('that') || AMONG.test(read.words);
  // "Outstanding?", "invoices ngapi?" of somebody who was named
  const isOfNamed = isOfParty(before) && subject.length <= 2 && !subject.some((said) => NAMES_KIND.includes(said));
  const isOfThem =
    asksWho || (subject.length > 0 && (isOfNamed || subject.every((said) => isAmong || OF_RECORDS.includes(said))));
  if (
    !isOfThem ||
    subject.some((said) => SENDS.includes(said)) ||
    (isNamed && !FOLLOWS.test(read.words.trim())) ||
    !isShort(read) ||
    (before.numbers.length === 0 && saidBefore.length === 0)
  )
    return undefined;
  const chosen = { ...restOf(before), search: read.search ?? before.search };
  const named = isNamed ? { names: namedTogether(talk) } : was;
  const asked = { ...read, ...named, says: new Set(saidBefore), periods: before.periods, ...chosen };
  const both = { ...asked, says: saidTogether({ ...talk, subject }) };
  const [old, now] = [topicOf(asked), topicOf(both)];
  return old !== undefined && old === now && !(wasOfNobody && saidBefore.every((said) => OF_RECORDS.includes(said)))
    ? both
    : undefined;
};

const PLACES_AND_JOBS: readonly NameKind[] = ['job', 'item', 'place', 'origin', 'destination'];

/** Somebody, or one truck, was spoken of. */
function isOfParty({ says, names, plates, numbers }: AskedBefore): boolean {
  if (says.length === 0) return false;
  return plates.length + numbers.length > 0 || names.some(({ kind }) => !PLACES_AND_JOBS.includes(kind));
}

const OF_ALL = /\b(?:wote|zote|yote|kampuni|jumla|all|every|total|tuna\w*|we)\b/i;
const FEW_WORDS = 4;

/** "How much is left?", "mafuta ngapi?" of whoever was just named, where there is such an answer. */
const ofThatOne: Step = ({ read, before, was, asked, subject, isNamed }) => {
  const isBrief = read.words.trim().split(/\s+/).length <= FEW_WORDS && !OF_ALL.test(read.words);
  if (!isOfParty(before) || isNamed || subject.length === 0 || !isBrief || read.periods.length > 0) return undefined;
  if (subject.some((said) => [...SENDS, ...NAMES_KIND].includes(said))) return undefined;
  const whole = { ...read, ...was, says: new Set(asked) };
  return findAnswer(whole, ALL_ROWS) ? whole : undefined;
};

/** "Tairi je?" after the oil is about tyres alone. */
const staysNamed =
  ({ says }: ReadRequest) =>
  ({ kind }: { readonly kind: NameKind }) =>
    !(kind === 'item' && COST_TYPES.some((type) => says.has(type)));

/** "Ni ya nani?", "kutoka kwa nani?" */
const OF_WHOM = /^(?:na\s+|ni\s+)?(?:(?:kutoka\s+)?kwa|[ywzl]a)\s+nani\b|^(?:from|for|of)\s+whom?\b|^whose\b/i;
const AMONG = /\bkati ya\b|\b(?:of|among) (?:them|these|those)\b/i;

const OF_RECORDS: readonly Meaning[] = [
  ...NAMES_KIND,
  'trucks',
  'companies',
  'kinds',
  'departments',
  'months',
  'most',
  'least',
  'each',
  'share',
  'average',
];

function topicOf(read: ReadRequest): string | undefined {
  const found = findAnswer(read, ALL_ROWS);
  return found && 'action' in found && found.action.kind === 'tell_records' ? found.action.about : undefined;
}

/** What else a request chose. */
function restOf(before: AskedBefore): Pick<ReadRequest, 'currency' | 'limit' | 'except' | 'leftOut'> {
  const { currency, limit, except = [], leftOut = [] } = before;
  return { currency, limit, except, leftOut };
}

const FOLLOWS =
  /^(?:na|and|je|samahani|sorry|namaanisha|nilimaanisha|i mean|i meant|what about|how about|vipi|pia|also|kwa|ya|za|hapana|no|only)\b|\b(?:je|tu|only)\W*$/i;

function goesOn(talk: FollowUp): boolean {
  const { read, asked, subject, wasOfNobody, pointsBack } = talk;
  // "Zipi zimeisha?" chooses among what was told.
  const isState =
    subject.length > 0 && subject.every((said) => CHOOSES.includes(said)) && asked.length > subject.length;
  return (
    pointsBack ||
    isState ||
    (wasOfDebt(talk) && !wasOfNobody && read.says.has('debt')) ||
    read.says.has('last') ||
    read.first !== undefined ||
    FOLLOWS.test(read.words.trim()) ||
    subject.length === 0
  );
}

const changesIt = ({ read, subject, isNamed }: FollowUp) =>
  isNamed ||
  read.periods.length > 0 ||
  subject.length > 0 ||
  [read.currency, read.first, read.limit, read.nth, read.search].some((chosen) => chosen !== undefined);

const asksSum = ({ read: { says }, subject, isNamed }: FollowUp) =>
  subject.length === 0 && !isNamed && (says.has('count') || says.has('amount'));

/** What it says takes the place of what was said of the same kind. */
function saidTogether(talk: FollowUp): ReadonlySet<Meaning> {
  const { read, before, subject, saidBefore, isNamed } = talk;
  const replaced = KINDS_OF.filter((kind) => subject.some((meaning) => kind.includes(meaning))).flat();
  const ofNames = isNamed && before.names.length > 0 ? NAMES_KIND : [];
  const ofSending = asksSum(talk) && !changesIt(talk) ? SENDS : [];
  // "Na betri?" after the tyres, "na turn boys?" after the drivers
  const isNow = (kind: NameKind) => read.names.some(({ meant }) => meant.some((name) => name.kind === kind));
  const ofGoods = [...(isNow('item') ? COST_TYPES : []), ...(isNow('job') ? NAMES_KIND : [])];
  const dropped: readonly string[] = [...replaced, ...ofNames, ...ofSending, ...ofGoods];
  const kept = saidBefore.filter((said) => !dropped.includes(said));
  return new Set([...kept, ...subject, ...(read.says.has('amount') ? (['amount'] as const) : [])]);
}

const ONLY = /\b(?:tu|pekee|only|peke yake)\W*$/i;

/** Of records that are called alike, those are meant that are of the kind that was spoken of. */
function namedTogether({ read: { words, names }, before, was }: FollowUp): ReadRequest['names'] {
  const kinds = before.names.map(({ kind }) => kind);
  const alike = names.map((mention) => {
    const meant = [...mention.meant, ...(mention.also ?? [])].filter(({ kind }) => kinds.includes(kind));
    return meant.length > 0 ? { ...mention, meant } : mention;
  });
  // "Za gari 221 tu" narrows what was told.
  const narrows = ONLY.test(words) && !names.some(({ meant }) => meant.some(({ kind }) => kinds.includes(kind)));
  return narrows ? [...was.names, ...alike] : alike;
}

function periodsTogether({ says, periods }: ReadRequest, before: AskedBefore): ReadRequest['periods'] {
  // "Kulinganisha na mwezi uliopita?" wants both.
  if (says.has('compare')) return [...before.periods, ...periods];
  // "Lini mara ya mwisho?" asks beyond the days that were named.
  return periods.length > 0 || says.has('last') ? periods : before.periods;
}

const ITS_OWN_DEED = /^\W*(?:na\s+)?(?:i|li|a|yu)(?:li|me|mesha|na|ko|po|ta)/i;

/** "Ilitoka Lubumbashi lini?" below one truck is about that truck, and not about the town. */
const onItsRoad: Step = ({ read, before, subject }) => {
  const isOfRoad = read.names.length > 0 && read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  const isOfOne = before.plates.length === 1 && read.plates.length + read.numbers.length === 0;
  return isOfRoad && isOfOne && subject.length > 0 && ITS_OWN_DEED.test(read.words)
    ? { ...read, names: [], plates: before.plates }
    : undefined;
};

/** The request before it, with what this one changes. */
const sameWithChanges: Step = (talk) => {
  const { read, before, was, subject, pointsBack, isNamed } = talk;
  // "Toa Excel" is about the rows that were shown.
  const isSent = subject.some((meaning) => SENDS.includes(meaning)) && !pointsBack;
  if (!isShort(read) || !goesOn(talk) || !(changesIt(talk) || asksSum(talk)) || isSent) return null;
  const isOfBank = read.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  return {
    ...read,
    says: saidTogether(talk),
    ...(isNamed ? { names: namedTogether(talk) } : was),
    periods: periodsTogether(read, before),
    // "Petty cash ya Tunduma je?" has a currency of its own.
    currency: read.currency ?? (isOfBank ? undefined : before.currency),
    format: read.format ?? before.format,
    limit: read.limit ?? before.limit,
    except: read.except.length > 0 ? read.except : (before.except ?? []),
    leftOut: read.leftOut.length > 0 ? read.leftOut : (before.leftOut ?? []),
    search: read.search ?? before.search,
  };
};

/** The first one that knows says what is meant. */
const STEPS: readonly Step[] = [
  onItsRoad,
  whatIsLeft,
  trucksOfItsOwner,
  whereTheyAre,
  howManyOfThese,
  whichTheyAre,
  allOfTheirKind,
  ofOneInList,
  driversOfTrips,
  whoseItIs,
  whoseTheyAre,
  ofThatOne,
  somethingElse,
  sameWithChanges,
];

/**
 * "Na Twiga Tiles?" and "mwezi uliopita je?" as whole requests: what they name takes the place of what was named
 * before. "Namba yake ya simu?" and "wamelipa lini?" ask something else about whoever was spoken of. Null for what
 * follows nothing.
 */
export function continued(read: ReadRequest, before: AskedBefore | undefined): ReadRequest | null {
  if (!before || read.left.length > 0) return null;
  const pointsBack = speaksOfBefore(read, before);
  // Of a message that nobody here understood, only those are known whom it named.
  if (before.says.length === 0 && !pointsBack && !isHalf(read)) return null;
  const { names, plates, numbers } = before;
  const talk: FollowUp = {
    read,
    before,
    was: { names: names.filter(staysNamed(read)).map((name) => ({ from: 0, to: 0, meant: [name] })), plates, numbers },
    saidBefore: before.says.filter(isMeaning),
    wasOfNobody: names.length + plates.length + numbers.length === 0,
    pointsBack,
    isNamed: read.names.length + read.plates.length + read.numbers.length > 0,
    asked: [...read.says].filter((meaning) => meaning !== 'that'),
    subject: [...read.says].filter((meaning) => !NO_SUBJECT.includes(meaning)),
  };
  for (const step of STEPS) {
    const whole = step(talk);
    if (whole !== undefined) return whole;
  }
  return null;
}
