import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { RANKS } from '@/assistant/answers/records/recordList';
import { asksSeveralOfTheirs } from '@/assistant/requests/follow-ups/beyondThose';
import type { Meaning } from '@/assistant/requests/meanings';
import { speaksOfItsCustomer } from '@/assistant/requests/name-lookup/customerOfTruck';
import { findAnswer, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { saysAny, saysOnly } from '@/assistant/requests/settled/settling';
import { askedAgain, NO_SUBJECT, topicOf } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

const OF_ROAD: readonly Meaning[] = ['trips', 'cargo', 'goingTo', 'comingFrom', 'customers'];
const SAID_OF_ROAD: readonly Meaning[] = [...OF_ROAD, ...NO_SUBJECT, 'where', 'drivers', 'when'];
/** "Na mteja tunamcharge ngapi?" */
const OF_PRICE: readonly Meaning[] = ['income', 'invoices', 'fees'];
const SAID_OF_PRICE: readonly Meaning[] = [...OF_PRICE, ...NO_SUBJECT, 'customers', 'trips', 'thisTrip'];
/** "Mteja analipa ngapi?": what he pays for a trip, its invoice tells. */
const SAID_OF_CUSTOMER: readonly Meaning[] = [...SAID_OF_PRICE, 'received', 'paid'];
/** "Inabaki ngapi baada ya gharama?", "ukitoa gharama?" */
const SAID_OF_PROFIT: readonly Meaning[] = [...NO_SUBJECT, 'profit', 'loss', 'trips', 'thisTrip'];
const LESS_COSTS: readonly Meaning[] = [...NO_SUBJECT, 'without', 'expenses'];
const WE_KEEP = /(?<!\p{L})tu(?:na|ta|me)?baki(?:a|wa)?\s+na(?!\p{L})|\bwe (?:be |are |remain(?:ing)? |left )+with\b/iu;

/** "Na tunamdai mteja kiasi gani?" */
const SAID_OF_DEBT: readonly Meaning[] = [...SAID_OF_PRICE, 'owed', 'debt', 'unpaid'];

const ONE_TRIP = /^\d{4}(?:-\d)?$/;

/** One trip was spoken of, and no other one of its truck. */
export function tripSpokenOf({ plates, numbers: [trip = '', another] }: AskedBefore): string | undefined {
  return ONE_TRIP.test(trip) && !another && plates.length === 0 ? trip : undefined;
}

/** "Na tumewacharge ngapi hao Karanga?": whose load it was */
const POINTS_TO_THEM = /\b(?:hao|hawa|those|these)\b/i;

/**
 * "Ilikuwa inaenda wapi?", "na mteja tunamtoza ngapi?" below what a truck's trip has cost: asked of that very trip, and of no
 * other one of the truck.
 */
export function tripOfCostsShown(
  read: ReadRequest,
  { shown, says: before, plates: spokenOf, numbers: asked }: AskedBefore,
): { found: Weighed; read: ReadRequest } | null {
  const { says, names, numbers, periods, left } = read;
  const { tripOf = {} } = shown ?? {};
  // "Mteja analipa ngapi kwa hii trip?"
  const isOfThisTrip = says.has('thisTrip') && before.includes('thisTrip') && read.plates.length === 1;
  const plates = isOfThisTrip ? [] : read.plates;
  const [plate = '', another] = plates.length > 0 ? plates : spokenOf;
  // "Safari ya 1203 imetugharimu kiasi gani?"
  const [ownTrip = '', anotherTrip] = plates.length > 0 ? [] : asked;
  const isOfOneTrip = ONE_TRIP.test(ownTrip) && !anotherTrip;
  const trip = isOfOneTrip ? ownTrip : another ? undefined : tripOf[formatSystemTruckPlate(plate)];
  const isOfDebt = isOfOneTrip && speaksOfItsCustomer(read.words) && saysOnly(says, SAID_OF_DEBT);
  const isOfCustomer = says.has('customers') && says.has('received') && saysOnly(says, SAID_OF_CUSTOMER);
  const isOfPrice =
    isOfDebt ||
    isOfCustomer ||
    (saysAny(says, OF_PRICE) && saysOnly(says, SAID_OF_PRICE) && !asksSeveralOfTheirs(read));
  // "Faida yake?" below what a truck has cost this month is that of the month.
  const isOfProfit =
    (isOfOneTrip || before.includes('thisTrip')) &&
    ((says.has('profit') && saysOnly(says, SAID_OF_PROFIT)) ||
      (says.has('without') && says.has('expenses') && saysOnly(says, LESS_COSTS)) ||
      (WE_KEEP.test(read.words) && saysOnly(says, [...NO_SUBJECT, 'balance'])));
  const isOfRoad = saysAny(says, OF_ROAD) && saysOnly(says, SAID_OF_ROAD);
  const [customer, other] = names;
  const isCustomer = !other && customer?.meant[0]?.kind === 'customer';
  const isOfItsCustomer = isOfPrice && isCustomer && (isOfOneTrip || POINTS_TO_THEM.test(read.words));
  const isOther = (names.length > 0 && !isOfItsCustomer) || numbers.length + periods.length + left.length > 0;
  if (!trip || !(isOfPrice || isOfRoad || isOfProfit) || isOther) return null;
  const about = isOfProfit ? 'result' : isOfPrice ? 'invoices' : 'trips';
  const whole = {
    ...read,
    says: new Set<Meaning>(
      isOfProfit
        ? ['profit']
        : isOfDebt || isOfCustomer
          ? ['invoices', 'paid', 'unpaid']
          : isOfPrice
            ? ['invoices', 'which']
            : [...says, 'trips'],
    ),
    numbers: [trip],
    pointsBack: false,
  };
  const found = findAnswer(whole, 'loosely', about);
  return found && { found, read: whole };
}

const COSTS: readonly string[] = ['expenses', ...COST_TYPES];
const ONE_PERSON =
  /(?<!\p{L})(?:s?he|his|her|[ywzl]ake|ha?a(?:me|li|na|ja)\p{L}{3,}|a(?:me|li|na)\p{L}{3,})(?!\p{L})/iu;
const SAID_OF_COSTS: readonly Meaning[] = ['trips', 'took', 'paidOut', 'money', 'average', ...NO_SUBJECT];

/**
 * "Gharama zake zote?", "zimetumia mafuta kiasi gani?" below some trips: what these have cost, and no other trip of their
 * trucks. Below a single one, "dereva alipewa posho ngapi?" needs no word that points at it.
 */
export function costsOfTripsShown(
  read: ReadRequest,
  { shown, told, says: before }: AskedBefore,
): { found: Weighed; read: ReadRequest } | null {
  const { names, plates, numbers, periods, left, pointsBack } = read;
  // "Ipi imeingiza zaidi?", and then "gharama zake": of the trip that came first
  const wasRanked = RANKS.some((rank) => before.includes(rank)) && told?.numbers.length === 1;
  // Below who has made most of them, "he" is one, and the trips are everybody's.
  const areOfAll = shown?.each !== undefined && told?.names.length === 1 && ONE_PERSON.test(read.words);
  const trips = (wasRanked ? told.numbers : areOfAll ? [] : shown?.trips) ?? [];
  const isOfOne = trips.length === 1 && !RANKS.some((rank) => read.says.has(rank));
  // "Trip moja inatugharimu wastani wa ngapi?" is asked of those in the list.
  const isOfEach = read.says.has('average') && read.says.has('trips') && trips.length > 1;
  const dropped: readonly Meaning[] = isOfOne ? ['that', 'trips', 'drivers'] : isOfEach ? ['that'] : ['that', 'trips'];
  const says = new Set([...read.says].filter((said) => !dropped.includes(said)));
  const asksCosts =
    [...says].some((said) => COSTS.includes(said)) &&
    [...says].every((said) => COSTS.includes(said) || SAID_OF_COSTS.includes(said));
  const isOfThem = names.length + plates.length + numbers.length + periods.length + left.length === 0;
  if (!(isOfOne || (trips.length > 1 && (pointsBack || isOfEach))) || !asksCosts || !isOfThem) return null;
  const whole = { ...read, says, numbers: trips, pointsBack: false };
  const found = findAnswer(whole, 'loosely', 'expenses');
  return found && { found, read: whole };
}

const SAID_OF_PRICES: readonly Meaning[] = ['paid', 'unpaid', 'half', 'received', 'trips', ...NO_SUBJECT];
/** "Mteja amelipa?" */
const CUSTOMER_PAYS =
  /^\W*(?:na\s+)?(?:mteja|the customer)\s+(?:wake\s+|huyo\s+)?(?:ha)?(?:a(?:me|mesha|li|ja)lip|has)/i;
/** "Yote yamelipiwa?" */
const ALL_OF_THEM = /^\W*(?:na\s+)?(?:[zy]ote|all(?: of them)?)\s/i;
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
  const isOfCustomer = !ALL_OF_THEM.test(read.words) && before.names.some(({ kind }) => kind === 'customer');
  if (trips.length === 0 || !asksMoney || !isOfThem || isOfCustomer) return null;
  if (topicOf(askedAgain(read, before)) !== 'trips') return null;
  const says: readonly Meaning[] = isPaying ? ['invoices', 'paid', 'unpaid'] : ['invoices', 'which'];
  const whole = { ...read, says: new Set(says), numbers: trips, pointsBack: false };
  const found = findAnswer(whole, 'loosely', 'invoices');
  return found && { found, read: whole };
}
