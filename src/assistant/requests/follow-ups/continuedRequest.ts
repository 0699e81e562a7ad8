import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { IS_ITS, isHalf, LABELS, NAMES_KIND } from '@/assistant/requests/followUp';
import { isMeaning, type Meaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import {
  askedAgain,
  currencyOfAccount,
  FOLLOWS,
  type FollowUp,
  mentionsOf,
  NO_SUBJECT,
  SENDS,
  type Step,
} from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { NameKind } from '@/records/matching/mentions';
import { allOfTheirKind, allOfThese, bothOfThem, eachOfThose, theNextOnes, theOthers } from './allOfThem';
import { andThatToo, oneMoreTime, sameOfOther } from './andThatToo';
import { allOfTheirs, theTripBefore } from './beyondThose';
import { howManyOfOthers } from './howManyOfOthers';
import { likeliest } from './likeliest';
import {
  afterDeductions,
  endsOfMoney,
  lessCosts,
  notYetPaid,
  throughThatAccount,
  whatIsOwedFor,
  whatWeOweThem,
  whenItWasPaid,
  whoClaimsMost,
  whoOwesWhom,
} from './money';
import { sumOfOneByOne, thoseAskedOneByOne } from './oneByOne';
import { othersInList, othersInMoney, othersOfTheirs, shillingsBesideDollars } from './othersLikeIt';
import {
  peopleOfTrips,
  phonesOfDebtors,
  phonesOfDrivers,
  requestsForThat,
  sinceWhenHere,
  thoseRequests,
  whoIsThere,
  whoMendedIt,
  whoMendsIt,
} from './people';
import {
  besideThatTruck,
  bothWays,
  fromThere,
  howManyArrived,
  invoiceOfThatTrip,
  isItBack,
  onItsRoad,
  onTheWayBack,
  onTheWayOut,
  onTheWayThere,
  whereTheyAre,
} from './road';
import { brokenDown, reasonOfOne, thoseInFile, whichTheyAre, withWhoseTheyAre } from './sameRows';
import {
  ofOneInList,
  ofThatItem,
  oldestOfTheirs,
  oneOfNamesakes,
  thatOfSomebody,
  theirsOfAnotherDay,
} from './someOfThem';
import { whichMonth, whichOfThose } from './whichOfThose';

/** "Tangu lini?", "lini mara ya mwisho?" */
const OF_ITS_TIME: readonly Meaning[] = ['howLong', 'when', 'last'];

/** "And what each one collected": of several that were named */
const EACH_ONE = /\b(?:each one|each of them|kila m?moja)\b/i;
const AGAIN = /\b(?:tena|again)\b/i;

function speaksOfBefore({ says, words, pointsBack }: ReadRequest, before: AskedBefore): boolean {
  const { plates, names } = before;
  // "Deni", below "Baobab Timber" alone
  const isOfNameAlone =
    before.says.length === 0 && before.names.length === 1 && says.size === 1 && words.trim().split(/\s/).length === 1;
  // "Mpigie dereva" means that of the truck.
  const isHisDriver = says.has('call') && says.has('drivers') && plates.length > 0;
  const isLone = says.size > 0 && [...says].every((said) => OF_ITS_TIME.includes(said));
  const isOfEach = names.length > 1 && EACH_ONE.test(words);
  return (
    pointsBack || isOfEach || isOfNameAlone || AGAIN.test(words) || isHisDriver || isLone || IS_ITS.test(words.trim())
  );
}

/** "Tairi je?" after the oil is about tyres alone. */
const staysNamed =
  ({ says }: ReadRequest) =>
  ({ kind }: { readonly kind: NameKind }) =>
    !(kind === 'item' && COST_TYPES.some((type) => says.has(type)));

/** They mean one thing below what they follow. The first one that knows says what. */
const PHRASES: readonly Step[] = [
  thoseRequests,
  isItBack,
  afterDeductions,
  lessCosts,
  whenItWasPaid,
  howManyOfOthers,
  allOfThese,
  allOfTheirs,
  theTripBefore,
  andThatToo,
  oneMoreTime,
  sameOfOther,
  othersOfTheirs,
  othersInMoney,
  othersInList,
  shillingsBesideDollars,
  theNextOnes,
  theOthers,
  notYetPaid,
  thoseAskedOneByOne,
  sumOfOneByOne,
  whichMonth,
  whichOfThose,
  bothOfThem,
  thoseInFile,
  withWhoseTheyAre,
  brokenDown,
  reasonOfOne,
  oneOfNamesakes,
  besideThatTruck,
  bothWays,
  fromThere,
  onTheWayBack,
  onTheWayOut,
  onTheWayThere,
  howManyArrived,
  oldestOfTheirs,
  thatOfSomebody,
  theirsOfAnotherDay,
  onItsRoad,
  invoiceOfThatTrip,
  whatWeOweThem,
  whatIsOwedFor,
  whoClaimsMost,
  whoOwesWhom,
  ofThatItem,
  whichTheyAre,
  allOfTheirKind,
  eachOfThose,
  whereTheyAre,
  phonesOfDrivers,
  phonesOfDebtors,
  endsOfMoney,
  throughThatAccount,
  sinceWhenHere,
  whoIsThere,
  whoMendsIt,
  whoMendedIt,
  requestsForThat,
  peopleOfTrips,
  ofOneInList,
];

/** "PR-0016 imelipwa?" below a supplier's orders: its letters say what it is. */
const isOfItsOwnNumber = ({ words, says, numbers }: ReadRequest) =>
  /^[a-z]/i.test(numbers[0] ?? '') &&
  [...says].some((said) => !NO_SUBJECT.includes(said)) &&
  !FOLLOWS.test(words.trim());

/** "Dereva ni nani?", "dereva nani na namba yake" */
function asksWhoseTruck({ says }: ReadRequest, { plates }: AskedBefore): boolean {
  const asked = [...says].filter((said) => said !== 'who' && said !== 'contact');
  return (
    plates.length === 1 && asked.length === 1 && asked.length < says.size && LABELS.some((label) => says.has(label))
  );
}

const areAllPlaces = (names: AskedBefore['names']) => names.length > 0 && names.every(({ kind }) => isPlace(kind));

/**
 * "Nitumie za Karanga" below somebody else's invoices asks for the same of him, and not for his address. "Ya Kasumbalesa
 * kwa excel" below the trucks in another town are those there, and not the supplier who is called so.
 */
function withoutSendingAgain(read: ReadRequest, { says, names, answered }: AskedBefore): ReadRequest {
  const isOfTown = areAllPlaces(names) && read.names.every(({ meant }) => areAllPlaces(meant));
  const isGiven = (said: Meaning) =>
    (isOfTown && said === 'that') ||
    (SENDS.includes(said) &&
      (isOfTown ||
        says.includes(said) ||
        (said === 'mail' ? !read.isByMail : said === 'file' && answered !== undefined)));
  const isOnlyGiven = read.names.length > 0 && read.says.size > 0 && [...read.says].every(isGiven);
  return isOnlyGiven ? { ...read, says: new Set() } : read;
}

/** "Nani mwingine leo?" below who paid yesterday: other days have other records anyway. */
function withoutOthers(read: ReadRequest, { periods }: AskedBefore): ReadRequest {
  const isOfOtherDays =
    read.periods.length > 0 && read.periods.every(({ from }) => periods.every((each) => each.from !== from));
  if (!isOfOtherDays || periods.length === 0 || !read.says.has('others')) return read;
  return { ...read, says: new Set([...read.says].filter((said) => said !== 'others')) };
}

/** Which days and which money a message names, no way to go on with it may lose. */
const keepsItsOwn = ({ periods, currency }: ReadRequest, read: ReadRequest): boolean =>
  read.periods.every(({ from }) => periods.some((each) => each.from <= from && from <= each.to)) &&
  (!read.currency || read.currency === currency);

export function besideBefore(read: ReadRequest, before: AskedBefore): FollowUp {
  const { names, plates, numbers } = before;
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  // "Na trip 1212 je?" below the profit of another one: the noun only says what the number is.
  const isNoun = (said: Meaning) => said === 'trips' && read.numbers.length > 0 && plates.length + numbers.length > 0;
  // "Deni la zamani ni la lini?" below what we owe is one of these.
  const isSameDebt = (said: Meaning) =>
    said === 'debt' && before.says.includes('owing') && !isNamed && !NAMES_KIND.some((kind) => read.says.has(kind));
  return {
    read,
    before,
    was: {
      names: mentionsOf({ ...before, names: names.filter(staysNamed(read)) }),
      plates,
      numbers,
      currency: read.currency ?? currencyOfAccount(before),
    },
    saidBefore: before.says.filter(isMeaning),
    wasOfNobody: names.length + plates.length + numbers.length === 0,
    pointsBack: speaksOfBefore(read, before),
    isNamed,
    asked: [...read.says].filter((meaning) => meaning !== 'that'),
    subject: [...read.says].filter(
      (meaning) => !NO_SUBJECT.includes(meaning) && !isNoun(meaning) && !isSameDebt(meaning),
    ),
  };
}

/**
 * "Na Twiga Tiles?" and "mwezi uliopita je?" as whole requests: what they name takes the place of what was named
 * before. "Namba yake ya simu?" and "wamelipa lini?" ask something else about whoever was spoken of. Null for what
 * follows nothing.
 */
export function continued(said: ReadRequest, before: AskedBefore | undefined): ReadRequest | null {
  if (!before || said.left.length > 0) return null;
  const read = withoutOthers(withoutSendingAgain(said, before), before);
  const pointsBack = speaksOfBefore(read, before);
  // Of a message that nobody here understood, only those are known whom it named.
  if (before.says.length === 0 && !pointsBack && !isHalf(read) && !asksWhoseTruck(read, before)) return null;
  if (isOfItsOwnNumber(read)) return null;
  const { plates, numbers } = before;
  // "Imelipwa?" is about what nobody here has understood.
  const isOfUnknown = plates.length + numbers.length === 0 && isOfUnnamedThing(read);
  if (before.says.length > 0 && isOfUnknown && !findAnswer(askedAgain(read, before), 'loosely')) return null;
  const talk = besideBefore(read, before);
  for (const phrase of PHRASES) {
    const whole = phrase(talk);
    if (whole === null || (whole && keepsItsOwn(whole, read))) return whole;
  }
  return likeliest(talk);
}
