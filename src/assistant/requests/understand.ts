import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { thisMonth } from '@/assistant/language/periods/calendarPeriods';
import { continued } from '@/assistant/requests/follow-ups/continuedRequest';
import { addsCount, daysAsked, isOfNow } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isOfOneUnnamed, isOfSomebodyUnnamed, isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import { withTrucksPointedAt } from '@/assistant/requests/rows-shown/forThoseTrucks';
import {
  ofFewShown,
  ofRowsShown,
  ofThatPerson,
  rankedAmongPeople,
  withWhoseMeant,
} from '@/assistant/requests/rows-shown/ofRowsShown';
import { partsOfFirst, withPartsMeant } from '@/assistant/requests/rows-shown/partsOfSum';
import { restOfList } from '@/assistant/requests/rows-shown/restOfList';
import {
  allOfThemThere,
  isOfOthersCalled,
  ofThoseCalled,
  ofTrucksOffered,
  othersThere,
  partiesNamed,
  rowsFollowed,
  sameInOtherDays,
  speaksOfRows,
} from '@/assistant/requests/rows-shown/rowsFollowed';
import {
  amongShown,
  countsFewer,
  listPointedAt,
  pricesOfPapersShown,
} from '@/assistant/requests/rows-shown/rowsPointedAt';
import { costsOfTripsShown, invoicesOfTripsShown, tripOfCostsShown } from '@/assistant/requests/rows-shown/tripsShown';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { saysOnly } from '@/assistant/requests/settled/settling';
import {
  comparedAsWhole,
  ofTheirTrucks,
  trucksThatLose,
  whoDidIt,
} from '@/assistant/requests/spoken-of/earnedAndSpent';
import { withGoodsMeant } from '@/assistant/requests/spoken-of/goodsBefore';
import { ofLastTold, THEY_HAVE, WITH_THEM } from '@/assistant/requests/spoken-of/lastTold';
import { meantBefore } from '@/assistant/requests/spoken-of/meantBefore';
import { withWhoseThere } from '@/assistant/requests/spoken-of/meantByKind';
import { withNthAsked } from '@/assistant/requests/spoken-of/nthAsked';
import { withWhatWasSpokenOf } from '@/assistant/requests/spoken-of/spokenOfBefore';
import { HAVE_PAID } from '@/assistant/requests/spoken-of/whetherSo';
import { RANKS } from '../answers/records/recordList';
import type { AskedBefore } from '../turn/conversationMemory';
import type { AssistantAction, RecordTopic } from './assistantAction';
import { addsToQuestion, asksToReach, isHalf, LABELS, NO_SUBJECT } from './followUp';
import type { Meaning } from './meanings';
import { type Care, findAnswer, listOf, type Weighed } from './question-frame/findAnswer';
import { withAccountFilled, withDebtOfDays } from './reader/besideNames';
import type { ReadRequest } from './readRequest';
import {
  askedAgain,
  CHOOSES,
  countNamed,
  FOLLOWS,
  IS_OF,
  isBrief,
  isMeasure,
  mentionsOf,
  ONE_RECORD,
  topicOf,
} from './talkBefore';

export interface Understood {
  readonly found: Weighed;
  readonly read: ReadRequest;
  /** By what was said before, and not by the message alone. */
  readonly isCompleted: boolean;
}

/** "Ya staff tu" */
const ONLY = /\b(?:tu|pekee|only)\W*$/i;

/** "Za dola, Jengo wamebakiza ngapi?" says itself which ones. */
const OF_IT = /^(?:(?:na|ni)\s+)?[ywzl]a\s[^,]*$/i;
/** "Only the QIM ones": of something for which the question before it had the noun. */
const ONES = /^\W*(?!which\b)(?:[\w'’-]+\s+){1,4}ones\b/i;

/** What the message asks together with what was said before it. */
function completedBy(
  wholes: readonly ReadRequest[],
  read: ReadRequest,
  before: AskedBefore | undefined,
  care: Care,
): Understood | null {
  // "Pending?" below withdrawals asks for no requests.
  const isState = read.says.size > 0 && [...read.says].every((said) => CHOOSES.includes(said));
  const list = before?.shown && isState ? topicOf(askedAgain(read, before)) : undefined;
  for (const whole of wholes) {
    // What goes on for sure needs no closer row than what it was about, and "Isaka pia" asks nothing by itself.
    // "Ya Abdallah ni ya nini?" is one of the rows that were told.
    const isOfRow = before !== undefined && IS_OF.test(read.words) && isOfOneTold(read, before);
    const isSure = isOfRow || read.pointsBack || whole.plates.length > read.plates.length || read.says.size === 0;
    const found =
      (list && whole.numbers.length === 0 && findAnswer(whole, 'loosely', list)) ||
      findAnswer(whole, isSure || countNamed(whole) > countNamed(read) ? 'loosely' : care);
    if (found) return { found, read: whole, isCompleted: true };
  }
  return null;
}

/** "Bado ngapi?" below the salaries: each line tells how it stands, and nothing else is meant. */
function asksHowTheyStand(read: ReadRequest, before: AskedBefore | undefined): boolean {
  const wasMoved = before?.says.some((said) => MOVED.includes(said));
  return (
    !!before?.says.length &&
    countNamed(read) === 0 &&
    !wasMoved &&
    // "Salio letu kwake" lies with whoever was told.
    !WITH_THEM.test(read.words) &&
    [...read.says].every((said) => STANDS.includes(said)) &&
    [...read.says].some((said) => !NO_SUBJECT.includes(said))
  );
}

const WE_HAVE_PAID =
  /(?<!\p{L})tu(?:me(?:sha)?|li(?:sha)?|sha)(?:wa|m)?lipa(?!\p{L})|\b(?:have|did) we (?:already )?(?:paid|pay)\b/iu;
const WHOM: readonly Meaning[] = ['suppliers', 'who', 'where', 'which'];

/** "Imelipwa?" below the largest cost: it goes by the number of its trip, which has other costs and an invoice, too. */
function howCostStands(read: ReadRequest, before: AskedBefore): Omit<Understood, 'isCompleted'> | null {
  const again = askedAgain(read, before);
  const wasOfOne = ONE_RECORD.some((rank) => again.says.has(rank));
  // "Tumeshawalipa?" below the repair of one truck, and not all that its garage has ever got
  const isOfTruck =
    before.plates.length === 1 && WE_HAVE_PAID.test(read.words) && saysOnly(read.says, ['paidOut', 'paid', 'that']);
  const isMeant = isOfTruck || (wasOfOne && asksHowTheyStand(read, before));
  if (!isMeant || topicOf(again) !== 'expenses') return null;
  const asked = [...again.says].filter((said) => !isOfTruck || !WHOM.includes(said));
  const whole = { ...again, pointsBack: false, says: new Set<Meaning>([...asked, 'paid', 'unpaid']) };
  const found = findAnswer(whole, 'loosely', 'expenses');
  return found && { found, read: whole };
}

/** "Wamelipa?" below the one invoice of a truck or trip: that one, and not all that its customer has paid. */
function isItPaid(read: ReadRequest, { told, names, shown }: AskedBefore): Omit<Understood, 'isCompleted'> | null {
  const [number, another] = told?.numbers ?? [];
  const wasOfParty = names.some(({ kind }) => !isPlace(kind));
  // "Wamelipa invoice yake" below a truck is about that of its trip.
  const isOfIt = /^[a-z]/i.test(number ?? '') || read.says.has('invoices');
  if (!number || another || !isOfIt || wasOfParty || shown?.lines.length !== 1) return null;
  if (!HAVE_PAID.test(read.words)) return null;
  const whole = {
    ...read,
    numbers: [number],
    pointsBack: false,
    says: new Set<Meaning>(['invoices', 'paid', 'unpaid']),
  };
  const found = findAnswer(whole, 'loosely');
  return found && { found, read: whole };
}

const OUR_DEBT: readonly Meaning[] = ['debt', 'owing', 'that', 'amount', 'count'];

/** "Deni lote kwao ni kiasi gani?" below what a supplier gets for this week's diesel: all that we owe him, for whatever and since whenever. */
function allOweThem(read: ReadRequest, before: AskedBefore): Omit<Understood, 'isCompleted'> | null {
  const isOfDebt = read.says.has('debt') && saysOnly(read.says, OUR_DEBT) && WITH_THEM.test(read.words);
  const isOfSupplier = before.names.length > 0 && before.names.every(({ kind }) => kind === 'supplier');
  if (!isOfDebt || !isOfSupplier || countNamed(read) + read.periods.length > 0) return null;
  const whole = { ...read, names: mentionsOf(before), pointsBack: false, says: new Set<Meaning>(['owing', 'amount']) };
  const found = findAnswer(whole, 'loosely');
  return found && { found, read: whole };
}

const OF_THESE = [
  allOweThem,
  whoDidIt,
  isItPaid,
  ofTrucksOffered,
  sameInOtherDays,
  partsOfFirst,
  restOfList,
  pricesOfPapersShown,
  invoicesOfTripsShown,
  tripOfCostsShown,
  howCostStands,
  allOfThemThere,
  othersThere,
  ofThoseCalled,
  ofFewShown,
  ofThatPerson,
  rankedAmongPeople,
];

/** Of the very records that were told, where others of the same name, truck or trip would be another answer. */
function ofTheseRecords(read: ReadRequest, before: AskedBefore): Understood | null {
  const [found] = OF_THESE.flatMap((of) => of(read, before) ?? []);
  return found ? { ...found, isCompleted: true } : null;
}

function howTheyStand(wholes: readonly ReadRequest[]): Understood | null {
  for (const whole of wholes) {
    const says = new Set([...whole.says].filter((said) => NO_SUBJECT.includes(said) || !STANDS.includes(said)));
    const found = findAnswer({ ...whole, says }, 'loosely');
    if (found) return { found, read: { ...whole, says }, isCompleted: true };
  }
  return null;
}

/** Without a name of its own, it is about whoever was spoken of: never about everybody. */
function isOfThoseNamed(read: ReadRequest, before: AskedBefore | undefined, wholes: readonly ReadRequest[]): boolean {
  const isOfPlaces = read.names.every(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  const isOfNobody = isOfPlaces && read.plates.length + read.numbers.length === 0;
  if (isOfNobody && !before?.says.length && isOfSomebodyUnnamed(read)) return true;
  if (countNamed(read) > 0) return false;
  const named = wholes.filter((whole) => countNamed(whole) > 0);
  // "Ngapi zimefika?" below one company's trucks
  const isOfOthers = named.some((whole) => [...whole.says].some((said) => !read.says.has(said)));
  // "Wanadaiwa?"
  const isOfSomebody = read.pointsBack && [...read.says].every((said) => DOES.includes(said));
  const isOfThing = before !== undefined && before.plates.length + before.numbers.length === 1;
  // "Mteja ni nani na namba yake?" below one invoice asks for no list of customers.
  const asksWhose = isOfThing && read.says.has('who') && LABELS.some((label) => read.says.has(label));
  // "Mteja ameshalipa?" below one trip is about that customer.
  const isOfItsOwn =
    (isOfThing && ONE_PARTY.test(read.words) && !ASKS_WHICH.test(read.words)) || PARTY_DOES.test(read.words);
  return (
    isOfOthers ||
    (isOfSomebody && before !== undefined && countNamed(before) > 0) ||
    (asksWhose && named.length > 0) ||
    isOfItsOwn ||
    (before?.says.length ? isOfUnnamedThing(read) : isOfOneUnnamed(read))
  );
}

const AMONG_THOSE =
  /\bkati ya(?:o| (?:hizo|hizi|hao|hawa|hayo|haya))\b|\b(?:of|between|among) (?:these|those|them|the two)\b/i;

/** It goes on with something that was said, whoever answered it. */
function isPartOfTalk(read: ReadRequest, before: AskedBefore | undefined): boolean {
  const subjects = [...read.says].filter((said) => !NO_SUBJECT.includes(said));
  // "Wa pili kwa deni ni nani?"
  const asksWhole = subjects.length > (read.nth ? 0 : 1) && (read.says.has('which') || read.says.has('who'));
  // "La Mariam ni la nini?", but "za kwenda Lubumbashi zilizo boda ni zipi?"
  const isOfIt = OF_IT.test(read.words.trim()) && !asksWhole;
  if (before?.says.length === 0 && ONES.test(read.words)) return true;
  if (isOfIt && (!before?.says.length || ONLY.test(read.words) || read.says.has('where'))) return true;
  // "Gharama zote, ipi ghali kati ya hizo mbili?"
  if (before && AMONG_THOSE.test(read.words)) return true;
  // "Iringa?" below the breakdowns wants those there, and not whatever else is there.
  const isLonePlace = read.says.size === 0 && read.names.length > 0 && countNamed(read) === read.names.length;
  const areAllPlaces = read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  if (before?.says.length && isLonePlace && areAllPlaces && read.periods.length === 0) return true;
  // "Nuru Isaka?", and then "na Mkuki Chalinze?"
  const [name] = read.names;
  const wasNameAlone = before?.says.length === 0 && before.names.some(({ kind }) => name?.meant[0]?.kind === kind);
  // "Na Lubumbashi?" below a price asks for the one there, and lists no trips.
  return addsToQuestion(read) && !wasNameAlone && [...read.says].every((said) => NO_SUBJECT.includes(said));
}

/** "Mteja huyo ana nyingine ngapi?" below one invoice counts all but this one. */
export function withoutThatOne(whole: Understood, { says }: ReadRequest, before: AskedBefore | undefined): Understood {
  const [number, another] = before?.numbers.length ? before.numbers : (before?.told?.numbers ?? []);
  const list = listOf(whole.found);
  const areOthers = says.has('others') && whole.read.numbers.length === 0;
  const isOfList = /^[a-z]/i.test(number ?? '') && (seriesOf(number)?.topic ?? 'invoices') === list;
  if (!number || another || !areOthers || !isOfList) return whole;
  const one = { from: 0, to: 0, meant: [{ kind: 'number' as const, name: number, id: '' }] };
  const read = { ...whole.read, leftOut: [...whole.read.leftOut, one] };
  const found = findAnswer(read, 'loosely', list);
  return found ? { ...whole, found, read } : whole;
}

/** "Lile lingine liko safari?": where no answer has told of two, nobody knows which. */
const THE_OTHER_ONE =
  /(?<!\p{L})(?:(?:ile|lile|hilo|hiyo|yule|huyo)\s+(?:nyingine|lingine|mwingine)|the other one)(?!\p{L})/iu;

const OF_EACH_TRUCK: readonly Meaning[] = ['howLong', 'when', 'where', 'drivers', 'owners', 'contact', 'that', 'who'];

/** "Since when?" below the trucks of which there is none */
const asksOfNone = (read: ReadRequest, { answered, shown, plates, numbers }: AskedBefore) =>
  (answered?.about === 'trucks' || answered?.about === 'trips') &&
  !shown &&
  plates.length + numbers.length + countNamed(read) + read.periods.length === 0 &&
  read.says.size > 0 &&
  [...read.says].every((said) => OF_EACH_TRUCK.includes(said));

/** The message as a whole request: by itself, or with what was said before it. */
export function understand(
  read: ReadRequest,
  before: AskedBefore | undefined,
  care: Care = 'closely',
): Understood | null {
  // "Wana magari mengine?" below a truck's driver means a firm that nobody has named.
  const isOfDriver = before?.told?.names.length === 1 && before.told.names[0]?.kind === 'driver';
  if (isOfDriver && countNamed(read) === 0 && THEY_HAVE.test(read.words)) return null;
  if (before && !before.shown && THE_OTHER_ONE.test(read.words)) return null;
  if (before && asksOfNone(read, before)) return null;
  const whole = understandWhole(read, before, care) ?? ofRowsBefore(read, before, care);
  if (whole && before && countsFewer(read, before, whole.read)) return null;
  return whole && withoutThatOne(whole, read, before);
}

function understandWhole(typedNow: ReadRequest, asked: AskedBefore | undefined, care: Care): Understood | null {
  const said = withTrucksPointedAt(
    trucksThatLose(ofTheirTrucks(comparedAsWhole(typedNow, asked), asked), asked),
    asked,
  );
  const typed = withGoodsMeant(withNthAsked(withWhatWasSpokenOf(said, asked), asked), asked);
  // "La kwanza" has its own name by now.
  const alone = said.nth !== undefined && typed.nth === undefined ? understandWhole(typed, undefined, care) : null;
  if (alone) return { ...alone, isCompleted: true };
  // "Dereva alipewa posho ngapi?" below one trip is asked of the trip, before anybody looks for that driver's truck.
  const ofTrips = asked && costsOfTripsShown(typed, asked);
  if (ofTrips) return { ...ofTrips, isCompleted: true };
  const before = meantBefore(typed, asked);
  const whose = withWhoseThere(typed, asked);
  const read = withHorsesMeant(withWhoseMeant(withPartsMeant(asksToReach(whose, before), before), before), before);
  const ofThese = before && ofTheseRecords(read, before);
  if (ofThese) return ofThese;
  if (before && isOfOthersCalled(read, before)) return null;
  const wholes = withBefore(read, before).map(withAccountFilled).map(withDebtOfDays);
  const list = before && listPointedAt(read, before);
  if (list) {
    const among = amongShown(read, list, list === before ? wholes : withBefore(read, list));
    return among ? { ...among, isCompleted: true } : furtherOfRows(read, list, care);
  }
  const completed = completedBy(wholes, read, before, care);
  if (completed) {
    // A whole question needs nobody of whom it isn't known yet who he is.
    const isUnsure = 'unsure' in completed.found && before?.choices;
    return (isUnsure && understandWhole(typed, undefined, care)) || completed;
  }
  if (wholes.length > 0 && asksHowTheyStand(read, before)) return howTheyStand(wholes);
  const ofRows = furtherOfRows(read, before, care);
  if (ofRows) return ofRows;
  if (isOfThoseNamed(read, before, wholes) || isPartOfTalk(read, before)) return null;
  const followed = before && rowsFollowed(read, before);
  if (followed) return { ...followed, isCompleted: true };
  const own = inSameDays(withThisMonth(withoutPointing(withDebtOfDays(withAccountFilled(read)))), before);
  if (read.left.length > 0 || own.says.has('that') || (!before?.says.length && isHalf(read))) return null;
  const found = findAnswer(own, care);
  return found && { found, read: own, isCompleted: false };
}

/** "Zimelipwa?" below the trucks of some costs: what the last rows don't tell is asked of those told before them. */
function ofRowsBefore(read: ReadRequest, before: AskedBefore | undefined, care: Care): Understood | null {
  const earlier = before?.after;
  // "Wamebeba nini?" below one customer is about him, whoever was told before.
  if (
    !before ||
    !earlier?.shown ||
    partiesNamed(before) ||
    care === 'closely' ||
    !speaksOfRows(read) ||
    countNamed(read) > 0
  )
    return null;
  const whole = understandWhole(read, earlier, care);
  return whole?.isCompleted ? whole : null;
}

/** Only where nothing else is understood more closely. */
function furtherOfRows(read: ReadRequest, before: AskedBefore | undefined, care: Care): Understood | null {
  const ofRows = before && care !== 'closely' ? ofRowsShown(read, before) : null;
  return ofRows && { ...ofRows, isCompleted: true };
}

/** "How much allowance did Stella get for hers?" below who made the most trips this month */
function isOfOneTold({ names, plates }: ReadRequest, { told, shown }: AskedBefore): boolean {
  const rows = [...(told?.names ?? []), ...(shown?.names ?? [])];
  const isTold = ({ meant }: ReadRequest['names'][number]) =>
    meant.some(({ kind, name }) => !isPlace(kind) && rows.some((each) => each.kind === kind && each.name === name));
  return names.length > 0 && plates.length === 0 && names.every(isTold);
}

/** What comes in, goes out, is billed, earned or spent does so in some time. */
const FLOWS: readonly (RecordTopic | undefined)[] = [
  ...(['invoices', 'received', 'moves', 'expenses', 'monthlyExpenses', 'orders', 'result'] as const),
];
const isFlow = (read: ReadRequest) => FLOWS.includes(topicOf(read));

const isUnanswered = ({ answered, shown, says }: AskedBefore) => !answered && !shown && says.length > 0;

/** "Baobab walilipa invoice zipi?" below the payments of a day is about these. */
function inSameDays(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  // "Ya pili imeenda safari ngapi?" below what each truck has burned in December: in December.
  const isOfShown =
    (read.plates.length > 0 && read.plates.every((plate) => before?.shown?.plates.includes(plate))) ||
    (before !== undefined && isOfOneTold(read, before));
  // "Faida ya ile ya kwanza?"
  const isMeasured = isOfShown && read.periods.length === 0 && [...read.says].some(isMeasure);
  const list = before && topicOf(read);
  const isSameList = before !== undefined && list !== undefined && list === topicOf(askedAgain(read, before));
  // "Njia gani inaongoza?" below the trips of this month
  const isRanked =
    isSameList &&
    read.periods.length === 0 &&
    // So is "gari zipi zina hasara?" below the profit of a month.
    (list === 'result' || RANKS.some((rank) => read.says.has(rank))) &&
    !isOfNow(read);
  // "Escort?" below what the insurance has cost this year
  const isOtherCost = isBrief(read) && read.says.size > 0 && [...read.says].every(isMeasure) && !isOfNow(read);
  // "And how much money came in?" below what was billed in two months
  const isOtherFlow =
    before !== undefined &&
    isFlow(read) &&
    // "What did it spend?" below what nobody could tell of this month's trucks
    (isUnanswered(before) || (countNamed(read) === 0 && isFlow(askedAgain(read, before))));
  // "Na malipo ya wateja?" goes on with what was billed in two months.
  const isNextFlow = isOtherFlow && read.periods.length === 0 && FOLLOWS.test(read.words.trim()) && !isOfNow(read);
  const isOfThose = isMeasured || isRanked || isNextFlow || (isOtherCost && read.periods.length === 0);
  const periods = isOfThose && before ? before.periods : daysAsked(read, before);
  if (!before || periods.length === read.periods.length) return read;
  // "Ililipa invoice ipi?" below the one payment of so much that day
  const limit = read.limit ?? (isSameList && before.shown?.lines.length === 1 ? before.limit : undefined);
  const comparesTimes = read.comparesTimes || periods.length > 1;
  return isSameList || isOfShown || isOtherCost || isOtherFlow || addsCount(read)
    ? { ...read, periods, comparesTimes, limit }
    : read;
}

/** "Zimepanda kuliko mwezi uliopita?" holds this month against it. */
function withThisMonth(read: ReadRequest): ReadRequest {
  const [month, another] = read.periods;
  // "Linganisha Kigali na Lusaka mwezi wa tisa" holds these against each other.
  if (!month || another || !read.says.has('compare') || countNamed(read) > 1) return read;
  // "Mapato dhidi ya matumizi, Novemba" holds what came in against what went out.
  if (read.says.has('expenses') && (['income', 'invoices', 'received'] as const).some((said) => read.says.has(said)))
    return { ...read, says: new Set([...read.says].filter((said) => said !== 'compare')) };
  const now = thisMonth();
  const isEarlier = month.from.endsWith('-01') && month.from < month.to && month.to < now.from;
  return isEarlier ? { ...read, periods: [month, now], comparesTimes: true } : read;
}

const ONE_PARTY = /\b(?:mteja|customer|client|supplier|mmiliki|owner)\b/i;
/** "Mteja amelipa?": he is one, whoever it is. */
const PARTY_DOES =
  /^\W*(?:na\s+)?(?:mteja|supplier|mmiliki|dereva)\s+(?:wake\s+|huyo\s+)?(?:ha)?a(?:me|mesha|li|ja)[a-z]{3,}/i;
const ASKS_WHICH = /\b(?:gani|yupi|ipi|which|each|kila)\b/i;

/** How much of something is paid, and how much is left. */
const STANDS: readonly Meaning[] = ['paid', 'unpaid', 'half', 'balance', ...NO_SUBJECT];

/** Of what came and went, nothing is left to pay. */
const MOVED: readonly string[] = ['received', 'wentOut', 'movements', 'transfers'];

/** What somebody does, without a word for what it is about. */
const DOES: readonly Meaning[] = ['owed', 'owing', 'received', 'paidOut', 'income', ...NO_SUBJECT];

const HORSES =
  /(?<!\p{L})(?:ki|vi)chwa(?!\p{L})|\b(?:horses?|trucks?|lori|gari|magari)\b.*\b(?:tu|pekee|only|not|sio|si|bila)\b|\bonly\b.*\btrucks?\b/iu;

/** "Za kichwa pekee", "only the trucks" below papers: those of trailers are none of them. */
function withHorsesMeant(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const isOfPapers = before?.says.some((said) => said === 'papers' || PAPER_TYPES.includes(said));
  if (!isOfPapers || !read.says.has('trucks') || !HORSES.test(read.words)) return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'trucks' ? 'horses' : said))) };
}

const THESE = /^\W*(?:hizi|hii|hawa|huyu|ile|zile|wale|hiyo|hizo|these|those|this)\s+\w/i;

/** "Hizi gari zilizochelewa": it says itself which ones it means. */
function withoutPointing(read: ReadRequest): ReadRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const subjects = [...says].filter((said) => !NO_SUBJECT.includes(said));
  return THESE.test(read.words) && subjects.length > 1 ? { ...read, says, pointsBack: false } : read;
}

const THEIR_SUM =
  /^\W*(?:na\s+)?(?:jumla|total)\s+(?:yao|zao|yake hao|of them|of these)(?:\s+ni)?(?:\s+(?:\w*ngapi|kiasi gani))?\W*$/i;

/** "Hela yetu kwao, usihesabu Isaka": whoever is left out is never the one who is asked for. */
const asksForLeftOut = ({ names, leftOut }: ReadRequest) =>
  names.some(({ meant }) =>
    leftOut.some((other) => other.meant.some(({ name }) => meant.every((each) => each.name === name))),
  );

/** What the message may mean behind the one before it. */
function withBefore(read: ReadRequest, before: AskedBefore | undefined): readonly ReadRequest[] {
  // "Jumla yao?" below the largest or the last few: no answer adds them up.
  const isOfFew = before?.says.includes('last') === true && (before.shown?.lines.length ?? 0) > 1;
  if ((isOfFew || before?.says.includes('most')) && THEIR_SUM.test(read.words)) return [];
  const { wholes, isMeant } = ofLastTold(read, before);
  const goneOn = continued(read, before) ?? [];
  const all = isMeant ? [...wholes, goneOn].flat() : [goneOn, ...wholes].flat();
  return all.filter((whole) => !asksForLeftOut(whole));
}

export const TELLS: readonly AssistantAction['kind'][] = ['tell_records', 'truck_location', 'ops_brief', 'ceo_intel'];
