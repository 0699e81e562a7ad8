import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { EACH } from '@/assistant/answers/records/recordList';
import { isMonth, isUntilToday, type Period } from '@/assistant/language/periods/calendarPeriods';
import { NAMES_KIND } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { HAPPENED } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { ASKS_IF_PAID } from '@/assistant/requests/settled/debts';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import {
  AMONG,
  alternativesTo,
  asksSum,
  asksWholeOfOne,
  BILLED,
  CHOOSES,
  changesIt,
  DEBTS,
  type FollowUp,
  IS_OF,
  isOtherMeasure,
  KIND_OF_NAME,
  MEASURES,
  ONE_RECORD,
  ONLY,
  SENDS,
} from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { addCalendarDays } from '@/core/time/calendarDays';
import type { CompanyName, Mention, NameKind } from '@/records/matching/mentions';

const OF_ITS_OWN: readonly Meaning[] = ['office', ...COST_TYPES];

/** "Ya ofisi?" after "kodi ya yard" seeks no yard. */
export const soughtTogether = ({ read, before, subject }: FollowUp) =>
  read.search ?? (subject.some((said) => OF_ITS_OWN.includes(said)) ? undefined : before.search);

const WE_DID = /\b(?:tu(?:li|me)|we\b)/i;
const ALL_COSTS = /\b(?:zote|yote|jumla|nzima|all|total|whole)\b/i;

const SUM_OF_ALL = /^\W*(?:na\s+)?(?:jumla|total)\s+(?:ya\s+|of\s+)?(?:(?:v?y|z|w)ote|all)(?!\p{L})/iu;
const ALL_OF_THEM = /(?<!\p{L})(?:[zyw]ote|all)(?!\p{L})/iu;

const AMONG_THOSE = /\b(?:hapo|humo|hizo|hizi|kati ya|those|these|of them)\b/i;

/** "Nani ana kubwa zaidi?" asks for the largest of the rows. */
const OF_ITS_SIZE = /\b(?:kubwa|ndogo|largest|biggest|smallest)\b/i;

/** "Jumla yake?" below those that are paid is theirs, where "kiasi gani kimelipwa?" asks for a part of all. */
export const isSumOfPaid = ({ subject, saidBefore }: FollowUp) =>
  subject.length === 0 && saidBefore.includes('paid') && !saidBefore.includes('amount');

/** "Na ya QIM ya shilingi?" below the number of an account is that of another account, and no phone number. */
const asksAccountNumber = ({ read, saidBefore }: FollowUp) =>
  saidBefore.includes('contact') &&
  saidBefore.includes('banks') &&
  read.names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => kind === 'bank'));

/** What it says takes the place of what was said of the same kind. */
export function saidTogether(talk: FollowUp): ReadonlySet<Meaning> {
  const { read, before, subject, saidBefore, isNamed } = talk;
  const isNow = (kind: NameKind) => read.names.some(({ meant }) => meant.some((name) => name.kind === kind));
  // "Na Halima?" below what Godfrey works as: of one who works here, only that word asks it.
  const wasOfOthers = before.names.filter(({ kind }) => !(kind === 'employee' && isNow(kind)));
  // "Wamiliki wamelipwa ngapi kutoka QIM collections", and then "na kutoka HARBO operations?": still the owners.
  const ofNames = isNamed && !asksAccountNumber(talk) ? wasOfOthers.map(({ kind }) => KIND_OF_NAME[kind]) : [];
  const ofSending = asksSum(talk) && !changesIt(talk) ? SENDS : [];
  // "Na betri?" after the tyres, "na turn boys?" after the drivers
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
  // "Wanatudai au tunawadai?", and then "nani anaongoza?", "ya muda mrefu ni ipi?": those who owe us were told first.
  const ofBothWays = (ranksPeople || subject.includes('longest')) && saidBefore.includes('owed') ? ['owing', 'or'] : [];
  // "Deni la zamani ni la lini?" below what each supplier claims asks for a single one.
  const ofEachOld = subject.includes('longest') && !read.says.has('who') ? NAMES_KIND : [];
  // "Kwenye madeni, nani mbaya zaidi?" below the trips and the debts ranks nobody's trips.
  const ofTrips = ranksPeople && subject.some((said) => DEBTS.includes(said)) ? ['trips', 'wentOut'] : [];
  // "Gari zipi zina hasara?" below what each company has earned
  const isOfOthers = EACH.some(([word]) => subject.includes(word));
  const ofMeasure = isOtherMeasure(talk)
    ? [...MEASURES, ...BILLED, ...(isOfOthers ? EACH.map(([word]) => word) : [])]
    : [];
  // "Ya yard?" after the rent of the office
  const ofBill = read.search ? ['office'] : [];
  // "Kwa tofauti ya ngapi?" after "nani anadaiwa zaidi?"
  const ofRank = read.says.has('compare') ? ['most', 'least'] : [];
  // "Za trela tu" below the papers of both
  const ofTrailers = subject.includes('trailers') && !subject.includes('trucks') ? ['trucks'] : [];
  // "Gharama zote?", "gharama gani hatujalipa?" below the diesel
  const asksAllCosts = ALL_COSTS.test(read.words) || read.says.has('which');
  const ofAllCosts = subject.includes('expenses') && asksAllCosts ? COST_TYPES : [];
  // "Ililipwa na mteja?" below what a trip cost
  const ofInvoices = subject.includes('invoices') ? ['expenses', ...COST_TYPES] : [];
  // "Zilizolipwa ni ngapi?" below the sum of all
  const countsSome = read.says.has('count') && subject.length > 0;
  const ofSum = countsSome || subject.some((said) => CHOOSES.includes(said)) ? ['amount'] : [];
  // "Tuliwainvoice ngapi?", "invoice za mwezi huo?" below what was paid; "invoice ngapi?" are those that were.
  const isOfBills = subject.includes('invoices') && (read.periods.length > 0 || WE_DID.test(read.words));
  const ofPayments = isOfBills ? ['received', 'payments'] : [];
  // "Yamelipwa?" below the litres
  const ofCount = ASKS_IF_PAID.test(read.words) ? ['count'] : [];
  // "Nipe zote za Nyota" below somebody's last invoice
  const asksAllOfThem = isNamed && ALL_OF_THEM.test(read.words) && !subject.some((said) => ONE_RECORD.includes(said));
  // "Jumla vyote vinne?" below who claims the most
  const asksSumOfAll = !isNamed && SUM_OF_ALL.test(read.words);
  const ofOne = asksWholeOfOne(talk) || asksAllOfThem || asksSumOfAll ? [...ONE_RECORD, 'when'] : [];
  // "Salum alipewa ngapi safari hii?" below what a driver mostly gets
  const ofMean = isNamed && HAPPENED.test(read.words) ? ['average'] : [];
  // "Wateja gani wanapeleka huko sana?" below how many trips have ended there ranks those of all trips.
  const ranksAnew = isRank && NAMES_KIND.some((kind) => subject.includes(kind)) && !AMONG_THOSE.test(read.words);
  const ofEnded = ranksAnew ? ['closed'] : [];
  // "Gari gani zaidi?" below what most was spent on, or below what each supplier got
  const wasOfEach = saidBefore.includes('each') ? [...NAMES_KIND, 'each'] : [];
  const ofKinds = isRank && subject.includes('trucks') ? ['kinds', ...wasOfEach] : [];
  // "Za Morogoro" below those that come to Dar: none of them goes to Morogoro.
  const ofArrival = read.names.some(isOfPlace) && IS_OF.test(read.words) ? ['notArrived'] : [];
  // "Ya tarehe 25 peke yake" below the latest lines are all of that day.
  const ofDays = read.periods.length > 0 ? ['last'] : [];
  const dropped: readonly (string | undefined)[] = [
    ...ofOne,
    ...ofMean,
    ...ofEnded,
    ...ofKinds,
    ...ofArrival,
    ...ofDays,
    ...ofCount,
    ...ofPayments,
    ...ofSum,
    ...ofInvoices,
    ...ofAllCosts,
    ...ofTrailers,
    ...ofMeasure,
    ...ofRank,
    ...ofBill,
    ...ofWhom,
    ...ofBothWays,
    ...ofEachOld,
    ...ofTrips,
    ...alternativesTo(subject, talk),
    ...ofNames,
    ...ofSending,
    ...ofGoods,
    ...ofPaid,
    ...ofRecord,
    ...ofWay,
  ];
  const kept = saidBefore.filter((said) => !dropped.includes(said));
  const asksDebtBefore = [...DEBTS, 'invoices', 'unpaid'].some((said) => saidBefore.some((was) => was === said));
  const asks: readonly Meaning[] = [
    ...(read.says.has('compare') ? (['compare'] as const) : []),
    ...(read.says.has('amount') && !isSumOfPaid(talk) ? (['amount'] as const) : []),
    ...(countsSome ? (['count'] as const) : []),
    ...(read.says.has('which') ? (['which'] as const) : []),
    ...(asksPayer || ranksPeople ? (['who'] as const) : []),
    // "Overdue?" below what is owed speaks of no late truck.
    ...(subject.includes('late') && asksDebtBefore ? (['invoices', 'unpaid'] as const) : []),
  ];
  return settled(read.words, new Set([...kept, ...subject, ...asks]));
}

/** "Zinazokwenda Kigali" */
const WHICH = /^\W*(?:zi|i|ya|li|wa|a)(?:na|li)(?:zo|yo|lo|o|ye)\p{L}+/iu;

const isOfPlace = ({ meant }: Mention) => meant.some(({ kind }) => isPlace(kind));

/** Of these, a new name takes the place of the one before. */
const PARTIES: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver', 'employee'];

const kindOf = ({ kind }: CompanyName) => (PARTIES.includes(kind) ? 'party' : isPlace(kind) ? 'place' : kind);
const kindsIn = (names: readonly Mention[]) => new Set(names.flatMap(({ meant }) => meant.map(kindOf)));

/** Beside each other they choose: somebody's loads, in a town, carried by one of our companies. */
const LIMIT: readonly string[] = ['party', 'place', 'company'];

/** "Na Kopa Ridge?" below what Safina owes to one of our companies is asked of the same company, and "na QIM?" of Safina. */
function withoutReplaced({ read, was, saidBefore }: FollowUp, names: readonly Mention[]): readonly Mention[] {
  const now = kindsIn(names);
  // "Salum alipewa ngapi safari hii?" below what is given for Lubumbashi: his trip goes wherever it does.
  if (read.says.has('thisTrip')) return [];
  // "Kopa?" below the customers of a town is one of another town.
  if (names.some(({ meant }) => meant.some(({ kind }) => saidBefore.some((said) => said === KIND_OF_NAME[kind]))))
    return [];
  // What somebody has paid into an account
  const were = kindsIn(was.names);
  const limits = were.has('party') && were.has('bank') ? [...LIMIT, 'bank'] : LIMIT;
  const stays = (mention: Mention) => [...kindsIn([mention])].every((kind) => limits.includes(kind) && !now.has(kind));
  return now.size > 0 && [...now].every((kind) => limits.includes(kind)) ? was.names.filter(stays) : [];
}

/** Of records that are called alike, those are meant that are of the kind that was spoken of. */
export function namedTogether(talk: FollowUp): ReadRequest['names'] {
  const { read, before, was } = talk;
  const { words, names } = read;
  // "Na T 229 DFC?" takes only the truck's place, and "ile ya T 575 DRU" below what a supplier claims is one of his bills.
  if (names.length === 0 && (before.plates.length > 0 || IS_OF.test(words))) return was.names;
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
  // "Za Morogoro" below those that come to Dar are there now.
  const isOnWay = before.says.includes('notArrived') && end === 'destination' && IS_OF.test(words);
  if (isOnWay && names.every(isOfPlace)) return [...was.names, ...names];
  const isAmong =
    isOfGoods || ((isOfPlaces || isOfRoad) && (IS_OF.test(words) || WHICH.test(words))) || AMONG.test(words);
  const narrows = (ONLY.test(words) || isAmong) && !areAlike;
  return narrows ? [...was.names, ...alike] : [...withoutReplaced(talk, alike), ...alike];
}

/** Two times of which one begins where the other ends; null for any others. */
export function inOneTime(periods: ReadRequest['periods']): Period | null {
  const [first, last, more] = [...periods].sort((a, b) => a.from.localeCompare(b.from));
  if (!first || !last || more || addCalendarDays(first.to, 1) !== last.from) return null;
  return { from: first.from, to: last.to, name: `${first.name} – ${last.name}` };
}

const LAST_TIME = /\b(?:mara|time)\b/i;

/** "Za mwisho mbili", "ya mwisho ni ipi?" */
const choosesLast = ({ says, words }: ReadRequest) => !says.has('when') && !LAST_TIME.test(words);

/** "Wanadaiwa ngapi?" below somebody's invoices of a month: whoever owes something, owes it on any day. */
const asksWholeDebt = ({ says, words }: ReadRequest, { names }: AskedBefore) =>
  says.has('owed') && names.some(({ kind }) => kind === 'customer') && !AMONG_THOSE.test(words);

/** "Mbona imepanda?" below the diesel of this month, and then of the last: from the one to the other. */
const isOfOtherTime = ([time, another]: ReadRequest['periods'], { says, periods, after }: AskedBefore) =>
  time !== undefined &&
  !another &&
  periods.every(({ from, to }) => to < time.from || time.to < from) &&
  says.every((said) => after?.says.includes(said));

const ofWhom = ({ names, plates, numbers }: AskedBefore) =>
  [...names.map(({ name }) => name), ...plates, ...numbers].join();

/** "Lita ngapi kwa kila mwezi?" below the diesel of one month, and then of another: the months that were asked for. */
export function monthsAsked(before: AskedBefore): ReadRequest['periods'] {
  const { periods, after } = before;
  const isBesideAnother =
    after?.periods.length === 1 &&
    [...after.periods, ...periods].every(isMonth) &&
    isOfOtherTime(after.periods, before) &&
    ofWhom(after) === ofWhom(before);
  if (!isBesideAnother) return periods;
  const months = [...monthsAsked(after), ...periods];
  const together = inOneTime(months);
  return together ? [together] : months;
}

export function periodsTogether(read: ReadRequest, before: AskedBefore): ReadRequest['periods'] {
  const { says } = read;
  // "Tumeshalipa kiasi gani mpaka sasa?" below the salaries of a month
  const periods = before.periods.length > 0 ? read.periods.filter((period) => !isUntilToday(period)) : read.periods;
  if (asksWholeDebt(read, before)) return periods;
  // "Kulinganisha na mwezi uliopita?" wants both.
  // "Tofauti?" below the same of another month holds the two against each other.
  const earlier = periods.length === 0 && before.periods.length === 1 ? (before.after?.periods ?? []) : [];
  if (says.has('compare') || (says.has('changed') && isOfOtherTime(earlier, before)))
    return [...earlier, ...before.periods, ...periods];
  // "Lini mara ya mwisho?" asks beyond the days that were named, and "mbili za mwisho" are two of those.
  if (periods.length > 0 || (says.has('last') && !choosesLast(read))) return periods;
  // What several trips have cost is about the days by which these were chosen.
  return before.numbers.length > 1 && before.periods.length === 0 ? (before.after?.periods ?? []) : before.periods;
}
