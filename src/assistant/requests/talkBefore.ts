import { addCalendarDays } from '@/core/time/calendarDays';
import type { Mention, NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import { choicesIn } from '../answers/records/tellRecords';
import { TRIP_STAGES } from '../answers/records/trips';
import type { Period } from '../language/askedPeriod';
import type { AskedBefore } from '../turn/conversationMemory';
import { NAMES_KIND } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { findAnswer, listOf } from './question-frame/findAnswer';
import type { ReadRequest } from './readRequest';
import { settled } from './settledMeanings';

/** A message beside the request that it may go on with. */
export interface FollowUp {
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
export type Step = (talk: FollowUp) => ReadRequest | null | undefined;

/** They ask about something, but name no subject. */
export const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'or', 'compare'];

export const SENDS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];

const ON_THE_WAY: readonly Meaning[] = ['crossed', 'standing', ...TRIP_STAGES, 'underWay'];

const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

export const CHOOSES: readonly Meaning[] = [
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
  'free',
  'noTrip',
  'assigned',
  'hasDriver',
  'hasTrailer',
  ...ON_THE_WAY,
  ...DECIDED,
];

export const STATES: readonly Meaning[] = [...CHOOSES, 'trucks'];

/** Whatever the list: what was paid for, and whether it was, whose they are, and how they are ranked. */
const OF_ANY_LIST: readonly (readonly string[])[] = [
  COST_TYPES,
  PAPER_TYPES,
  ['unpaid', 'paid'],
  NAMES_KIND,
  ['most', 'least', 'longest'],
  ['noDriver', 'noTrailer'],
];

/** Of these words, a new one takes the place of the one before: the list that was told last knows which. */
export function alternativesTo(
  subject: readonly Meaning[],
  { read, before }: Pick<FollowUp, 'read' | 'before'>,
): readonly string[] {
  const list = topicOf(askedAgain(read, before));
  return [...OF_ANY_LIST, ...choicesIn(list)].filter((kind) => subject.some((said) => kind.includes(said))).flat();
}

const LONGEST = 9;

/** A name is one word, however long it is. */
export function isShort({ words, names, plates }: ReadRequest): boolean {
  const named = [...names.map(({ from, to }) => words.slice(from, to)), ...plates];
  const within = named.reduce((sum, name) => sum + name.trim().split(/\s+/).length - 1, 0);
  return words.trim().split(/\s+/).length - within <= LONGEST;
}

export const KIND_OF_NAME: { readonly [Kind in NameKind]?: Meaning } = {
  customer: 'customers',
  supplier: 'suppliers',
  owner: 'owners',
  driver: 'drivers',
  bank: 'banks',
  employee: 'staff',
};

const DEBTS: readonly Meaning[] = ['owing', 'owed', 'debt'];

export const wasOfDebt = ({ saidBefore }: Pick<FollowUp, 'saidBefore'>) =>
  saidBefore.some((said) => DEBTS.includes(said));

const PLACES_AND_JOBS: readonly NameKind[] = ['job', 'item', 'place', 'origin', 'destination'];

/** Somebody, or one truck, was spoken of. */
export function isOfParty({ says, names, plates, numbers }: AskedBefore): boolean {
  if (says.length === 0) return false;
  return plates.length + numbers.length > 0 || names.some(({ kind }) => !PLACES_AND_JOBS.includes(kind));
}

const OF_ALL = /\b(?:wote|zote|yote|kampuni|jumla|all|every|total|tuna\w*|we)\b/i;
export const isOfAll = ({ words }: ReadRequest) => OF_ALL.test(words);

const FEW_WORDS = 4;

/** English says with several words what Swahili says with one. */
const SMALL = /^(?:is|are|was|were|do|does|did|has|have|the|an?|of)$/i;

export function isBrief({ words }: ReadRequest): boolean {
  const said = words.replace(ONLY, '').trim().split(/\s+/);
  return said.filter((word) => !SMALL.test(word)).length <= FEW_WORDS && !OF_ALL.test(words);
}

/** "Nani yuko likizo?" isn't about the one whose leave was asked for. */
export const asksAnybody = ({ read, before }: FollowUp) =>
  /^\W*(?:(?:nani|who)\s|tuna[a-z]+ na nani\b)/i.test(read.words) &&
  !read.says.has('contact') &&
  !read.pointsBack &&
  before.names.some(({ kind }) => !isPlace(kind));

/** Whom a request named: a name that several have is one, whoever was meant. */
export function mentionsOf({ names, choices }: Pick<AskedBefore, 'names' | 'choices'>): readonly Mention[] {
  return choices ? [{ from: 0, to: 0, meant: names }] : names.map((name) => ({ from: 0, to: 0, meant: [name] }));
}

/** The request before, as if it were asked once more. */
export function askedAgain(read: ReadRequest, before: AskedBefore): ReadRequest {
  return {
    ...read,
    ...restOf(before),
    says: new Set(before.says.filter(isMeaning)),
    names: mentionsOf(before),
    plates: before.plates,
    numbers: before.numbers,
    periods: before.periods,
    search: before.search,
  };
}

export const topicOf = (read: ReadRequest) => listOf(findAnswer(read, 'loosely'));

/** What else a request chose. */
export function restOf(
  before: AskedBefore,
  own?: ReadRequest,
): Pick<ReadRequest, 'currency' | 'limit' | 'except' | 'leftOut'> {
  const { currency, limit, except = [], leftOut = [] } = before;
  return {
    currency: own?.currency ?? currency,
    limit: own?.limit ?? limit,
    except: [...new Set([...except, ...(own?.except ?? [])])],
    leftOut: [...leftOut, ...(own?.leftOut ?? [])],
  };
}

export const FOLLOWS =
  /^(?:na|and|je|samahani|sorry|namaanisha|nilimaanisha|i mean|i meant|what about|how about|vipi|pia|also|kwa|ya|za|hapana|no|only)\b|\b(?:je|tu|only|pekee|peke yake|nayo|nazo|nao|naye)\W*$|\bpeke yake\b/i;

const OF_ITS_OWN: readonly Meaning[] = ['office', ...COST_TYPES];

/** "Ya ofisi?" after "kodi ya yard" seeks no yard. */
export const soughtTogether = ({ read, before, subject }: FollowUp) =>
  read.search ?? (subject.some((said) => OF_ITS_OWN.includes(said)) ? undefined : before.search);

export const changesIt = ({ read, subject, isNamed }: FollowUp) =>
  isNamed ||
  read.periods.length > 0 ||
  subject.length > 0 ||
  read.except.length + read.leftOut.length > 0 ||
  read.says.has('compare') ||
  [read.currency, read.first, read.limit, read.nth, read.search].some((chosen) => chosen !== undefined);

export const asksSum = ({ read: { says }, subject, isNamed }: FollowUp) =>
  subject.length === 0 && !isNamed && (says.has('count') || says.has('amount'));

const WE_DID = /\b(?:tu(?:li|me)|we\b)/i;
const ALL_COSTS = /\b(?:zote|yote|jumla|nzima|all|total|whole)\b/i;

export const ONE_RECORD: readonly Meaning[] = ['last', 'most', 'least', 'longest'];

/** "Jumla yake?" is that of the one that was told. */
const OF_WHOLE =
  /^(?!.*\b(?:yake|its)\b).*(?:\b(?:nzima|whole|altogether)\b|\b(?:jumla|total)\b.*\b(?:[yz]ote|[yz]ao|all)\b)/i;
const SUM = /\b(?:jumla|total)\b/i;

/** "Jumla yao october nzima" below somebody's last payment: whoever asks for the sum asks for no single one. */
export const asksWholeOfOne = ({ read, before, subject, saidBefore }: FollowUp) =>
  (OF_WHOLE.test(read.words) || (read.periods.length > 0 && SUM.test(read.words))) &&
  before.names.length > 0 &&
  saidBefore.some((said) => ONE_RECORD.includes(said)) &&
  !subject.some((said) => ONE_RECORD.includes(said));

/** "Nani ana kubwa zaidi?" asks for the largest of the rows. */
const OF_ITS_SIZE = /\b(?:kubwa|ndogo|largest|biggest|smallest)\b/i;

/** What it says takes the place of what was said of the same kind. */
export function saidTogether(talk: FollowUp): ReadonlySet<Meaning> {
  const { read, before, subject, saidBefore, isNamed } = talk;
  // "Wamiliki wamelipwa ngapi kutoka QIM collections", and then "na kutoka HARBO operations?": still the owners.
  const ofNames = isNamed ? before.names.map(({ kind }) => KIND_OF_NAME[kind]) : [];
  const ofSending = asksSum(talk) && !changesIt(talk) ? SENDS : [];
  // "Na betri?" after the tyres, "na turn boys?" after the drivers
  const isNow = (kind: NameKind) => read.names.some(({ meant }) => meant.some((name) => name.kind === kind));
  const ofGoods = [...(isNow('item') ? COST_TYPES : []), ...(isNow('job') ? NAMES_KIND : [])];
  // "Tunawadai ngapi?" after "zimelipwa?"
  const asksDebt = subject.some((said) => DEBTS.includes(said));
  const ofPaid = asksDebt ? ['paid'] : [];
  // "Tunawadai ngapi?" below their last invoice asks for all that they owe.
  const isOfOneRecord = before.names.length > 0 && ONE_RECORD.some((rank) => saidBefore.includes(rank));
  const ofRecord = asksDebt && isOfOneRecord ? [...ONE_RECORD, 'invoices', 'orders'] : [];
  // "Iliyotoka?" after what came in
  const ofWay = subject.includes('wentOut') ? ['received'] : subject.includes('received') ? ['wentOut'] : [];
  // "Nani kalipa?" after "account gani imepokea zaidi?"
  const asksPayer = read.says.has('who') && saidBefore.includes('banks');
  // "Nani anaongoza?" below what is owed ranks the customers, and not their invoices.
  const isRank = subject.includes('most') || subject.includes('least');
  const ranksPeople = read.says.has('who') && isRank && !OF_ITS_SIZE.test(read.words);
  const ofWhom = asksPayer ? ['banks', 'most', 'least'] : [];
  const ofMeasure = isOtherMeasure(talk) ? MEASURES : [];
  // "Ya yard?" after the rent of the office
  const ofBill = read.search ? ['office'] : [];
  // "Kwa tofauti ya ngapi?" after "nani anadaiwa zaidi?"
  const ofRank = read.says.has('compare') ? ['most', 'least'] : [];
  // "Za trela tu" below the papers of both
  const ofTrailers = subject.includes('trailers') && !subject.includes('trucks') ? ['trucks'] : [];
  // "Gharama zote?" below the diesel
  const ofAllCosts = subject.includes('expenses') && ALL_COSTS.test(read.words) ? COST_TYPES : [];
  // "Ililipwa na mteja?" below what a trip cost
  const ofInvoices = subject.includes('invoices') ? ['expenses', ...COST_TYPES] : [];
  // "Zilizolipwa ni ngapi?" below the sum of all
  const countsSome = read.says.has('count') && subject.length > 0;
  const ofSum = countsSome || subject.some((said) => CHOOSES.includes(said)) ? ['amount'] : [];
  // "Tuliwainvoice ngapi?", "invoice za mwezi huo?" below what was paid; "invoice ngapi?" are those that were.
  const isOfBills = subject.includes('invoices') && (read.periods.length > 0 || WE_DID.test(read.words));
  const ofPayments = isOfBills ? ['received', 'payments'] : [];
  const ofOne = asksWholeOfOne(talk) ? [...ONE_RECORD, 'when'] : [];
  const dropped: readonly (string | undefined)[] = [
    ...ofOne,
    ...ofPayments,
    ...ofSum,
    ...ofInvoices,
    ...ofAllCosts,
    ...ofTrailers,
    ...ofMeasure,
    ...ofRank,
    ...ofBill,
    ...ofWhom,
    ...alternativesTo(subject, talk),
    ...ofNames,
    ...ofSending,
    ...ofGoods,
    ...ofPaid,
    ...ofRecord,
    ...ofWay,
  ];
  const kept = saidBefore.filter((said) => !dropped.includes(said));
  const asks: readonly Meaning[] = [
    ...(read.says.has('compare') ? (['compare'] as const) : []),
    ...(read.says.has('amount') ? (['amount'] as const) : []),
    ...(countsSome ? (['count'] as const) : []),
    ...(read.says.has('which') ? (['which'] as const) : []),
    ...(asksPayer || ranksPeople ? (['who'] as const) : []),
  ];
  return settled(read.words, new Set([...kept, ...subject, ...asks]));
}

export const ONLY = /\b(?:tu|pekee|only|peke yake)\W*$/i;

/** "The one carrying for Twiga" */
export const AMONG =
  /\bkati ya\b|\b(?:of|among) (?:them|these|those)\b|\bthe ones? (?:that|which|who|\w+ing)\b|\b(?:ile|lile|yule) (?:ina|lina|ana)(?:yo|lo|ye)\w+|^\W*(?:ina|lina|ana)(?:yo|lo|ye)[a-z]{3,}|^\W*(?:na\s+)?(?:hiyo|hilo|hizo|hayo)\s+[ywzl]a\s/i;

/** "Zinazokwenda Kigali" */
const WHICH = /^\W*(?:zi|i|ya|li|wa|a)(?:na|li)(?:zo|yo|lo|o|ye)\p{L}+/iu;

export const IS_OF =
  /^\W*(?:ni\s+)?(?:ile\s+|lile\s+|zile\s+)?[ywzl]a\s|^\W*(?:and\s+|na\s+)?(?:(?:for|of|from|to|in|into)\s+(?:which|what|whom?)\b|kwa\s+\w+\s+(?:gani|ipi|zipi)\b)/i;

const isOfPlace = ({ meant }: Mention) => meant.some(({ kind }) => isPlace(kind));

/** Of these, a new name takes the place of the one before. */
const PARTIES: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver', 'employee'];

const kindsIn = (names: readonly Mention[]) =>
  new Set(names.flatMap(({ meant }) => meant.map(({ kind }) => (PARTIES.includes(kind) ? 'party' : kind))));

/** "Na Kopa Ridge?" below what Safina owes to one of our companies is asked of the same company, and "na QIM?" of Safina. */
function withoutReplaced(were: readonly Mention[], names: readonly Mention[]): readonly Mention[] {
  const now = kindsIn(names);
  const areOfCompany = kindsIn(were).has('company');
  const isReplaced = (mention: Mention) => [...kindsIn([mention])].some((kind) => now.has(kind));
  return areOfCompany && now.size > 0 && [...now].every((kind) => kind === 'party' || kind === 'company')
    ? were.filter((mention) => !isReplaced(mention))
    : [];
}

/** Of records that are called alike, those are meant that are of the kind that was spoken of. */
export function namedTogether({ read: { words, names }, before, was }: FollowUp): ReadRequest['names'] {
  // "Na T 229 DFC?" takes only the truck's place.
  if (names.length === 0 && before.plates.length > 0) return was.names;
  const kinds = before.names.map(({ kind }) => kind);
  const [end] = kinds.filter(isPlace);
  const alike = names.map((mention) => {
    const meant = [...mention.meant, ...(mention.also ?? [])].filter(({ kind }) => kinds.includes(kind));
    if (meant.length > 0) return { ...mention, meant };
    // "Za kwenda Lubumbashi?", and then "Lilongwe": those that go there.
    const places = mention.meant.filter(({ kind }) => kind === 'place');
    return end && places.length > 0 ? { ...mention, meant: places.map((name) => ({ ...name, kind: end })) } : mention;
  });
  // "Za gari 221 tu" narrows what was told.
  const areAlike = names.some(({ meant }) => meant.some(({ kind }) => kinds.includes(kind)));
  // "Ya Nyota dereva nani?" below the trips to Mwanza is one of these.
  const isOfPlaces = kinds.length > 0 && kinds.every(isPlace) && !alike.some(isOfPlace);
  // "Ya Lubumbashi imefika wapi?" below a customer's cargo, "ngapi zinaenda Lubumbashi kati ya hizo?"
  const isOfRoad = before.names.length > 0 && !kinds.every(isPlace) && alike.every(isOfPlace);
  // "Oil filter?" below a supplier's orders
  const isOfGoods =
    kinds.includes('supplier') && alike.every(({ meant }) => meant.every(({ kind }) => kind === 'item'));
  const isAmong =
    isOfGoods || ((isOfPlaces || isOfRoad) && (IS_OF.test(words) || WHICH.test(words))) || AMONG.test(words);
  const narrows = (ONLY.test(words) || isAmong) && !areAlike;
  return narrows ? [...was.names, ...alike] : [...withoutReplaced(was.names, alike), ...alike];
}

/** What was earned or spent: each is asked of the same days as the one before it. */
const MEASURES: readonly string[] = ['profit', 'loss', 'income', 'expenses'];
export const isMeasure = (said: string) => MEASURES.includes(said) || COST_TYPES.some((type) => type === said);

/** "Gharama zake?" after the profit of a month. */
export const isOtherMeasure = ({ subject, saidBefore }: FollowUp) =>
  subject.some(isMeasure) && saidBefore.some((said) => MEASURES.includes(said));

/** Two times of which one begins where the other ends; null for any others. */
export function inOneTime(periods: ReadRequest['periods']): Period | null {
  const [first, last, more] = [...periods].sort((a, b) => a.from.localeCompare(b.from));
  if (!first || !last || more || addCalendarDays(first.to, 1) !== last.from) return null;
  return { from: first.from, to: last.to, name: `${first.name} – ${last.name}` };
}

export function periodsTogether({ says, periods }: ReadRequest, before: AskedBefore): ReadRequest['periods'] {
  // "Kulinganisha na mwezi uliopita?" wants both.
  // "Tofauti?" below the same of another month holds the two against each other.
  const earlier = periods.length === 0 && before.periods.length === 1 ? (before.after?.periods ?? []) : [];
  if (says.has('compare')) return [...earlier, ...before.periods, ...periods];
  // "Lini mara ya mwisho?" asks beyond the days that were named.
  if (periods.length > 0 || says.has('last')) return periods;
  // What several trips have cost is about the days by which these were chosen.
  return before.numbers.length > 1 && before.periods.length === 0 ? (before.after?.periods ?? []) : before.periods;
}
