import { HAPPENED } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { Meaning } from '../meanings';
import { EVERYBODY } from '../settled/people';
import { askedAgain, CHOOSES, NO_SUBJECT, restOf, type Step, topicOf } from '../talkBefore';

/** It is asked for, and then granted or not. */
const ASKED_FOR: readonly Meaning[] = ['leave', 'advance'];

const DECISIONS: readonly Meaning[] = ['requests', 'waiting', 'unapproved', 'approved', 'rejected'];

/** "Maombi yanayosubiri?" below whoever is on leave */
export const requestsForThat: Step = ({ read, subject, saidBefore, isNamed }) => {
  const thing = saidBefore.filter((said) => ASKED_FOR.includes(said));
  const asksRequests = subject.includes('requests') && subject.every((said) => DECISIONS.includes(said)) && !isNamed;
  return asksRequests && thing.length > 0 ? { ...read, says: new Set([...thing, ...read.says]) } : undefined;
};

const THINGS: readonly Meaning[] = [...ASKED_FOR, 'diesel', 'mileage'];
const BESIDE_THING: readonly Meaning[] = [...DECISIONS, 'drivers', 'staff', 'why', 'details'];

/** "Start with the diesel ones", "na za mileage?" below what waits for approval: what is asked for of these, and nothing spent. */
export const thoseRequests: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const [thing, another] = subject.filter((said) => THINGS.includes(said));
  const isOfThing = thing && !another && subject.every((said) => said === thing || BESIDE_THING.includes(said));
  const wasOfRequests = before.answered?.about === 'payRequests' || before.answered?.about === 'dieselRequests';
  // "Diesel ones only" below payment requests are payments for diesel, unless drivers ask for it.
  const areOfMoney = saidBefore.includes('payments') && !read.says.has('drivers');
  if (!isOfThing || !wasOfRequests || areOfMoney || isNamed || read.periods.length > 0) return undefined;
  const decided = DECISIONS.some((said) => said !== 'requests' && read.says.has(said)) ? [] : saidBefore;
  const says = [...decided.filter((said) => DECISIONS.includes(said)), ...read.says, 'requests' as const];
  return { ...read, periods: before.periods, pointsBack: false, says: new Set(says) };
};

const THEIRS = /\b(?:[zyw]ao|their)\b/i;

/** "Simu zao?" below the drivers of a customer's trips: they are told with them. */
export const phonesOfDrivers: Step = ({ read, before, was, saidBefore, isNamed }) => {
  const asksPhones = (read.says.has('contact') || read.says.has('call')) && !isNamed;
  // "Namba yake?" below somebody's guarantor is that of the guarantor.
  const isOfThem = saidBefore.includes('guarantors') || (saidBefore.includes('drivers') && THEIRS.test(read.words));
  if (!asksPhones || !isOfThem || before.names.length === 0) return undefined;
  return { ...read, ...was, says: new Set(saidBefore), periods: before.periods };
};

/** "Namba zao za simu?" below what all customers owe: each of them is told with his. */
export const phonesOfDebtors: Step = ({ read, before, saidBefore, wasOfNobody, isNamed }) => {
  const asksPhones = (read.says.has('contact') || read.says.has('call')) && !isNamed && THEIRS.test(read.words);
  const wasOfAll = wasOfNobody && saidBefore.includes('owed') && (!before.shown || saidBefore.includes('customers'));
  if (!asksPhones || !wasOfAll) return undefined;
  const says = saidBefore.filter((said) => !NO_SUBJECT.includes(said));
  return {
    ...askedAgain(read, before),
    pointsBack: false,
    first: before.first,
    says: new Set([...says, 'customers', 'contact']),
  };
};

/** "Tanga yupo nani?", where the page of customers was opened: who of them is there, and not which trips. */
export const whoIsThere: Step = ({ read, subject, saidBefore, wasOfNobody }) => {
  const page = saidBefore.find((said) => said === 'customers' || said === 'suppliers');
  const isOfTown =
    read.names.length > 0 &&
    read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind))) &&
    read.plates.length + read.numbers.length === 0 &&
    subject.every((said) => said === 'where');
  if (!page || !isOfTown || !saidBefore.includes('open') || !wasOfNobody) return undefined;
  return { ...read, says: new Set([page, ...[...read.says].filter((said) => said !== 'where')]) };
};

const SINCE: readonly Meaning[] = ['howLong', 'when', 'began'];

const OF_HR: readonly Meaning[] = [
  'leave',
  'loans',
  'salaries',
  'deducted',
  'licences',
  'contracts',
  'guarantors',
  'advance',
];

/** "Toka lini?" below somebody who works here */
export const sinceWhenHere: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const wasOfStaff = before.names.length > 0 && before.names.every(({ kind }) => kind === 'employee');
  const asksSince = subject.length > 0 && subject.every((said) => SINCE.includes(said)) && !isNamed;
  if (!wasOfStaff || !asksSince || saidBefore.some((said) => OF_HR.includes(said))) return undefined;
  return { ...read, ...was, says: new Set(['staff', 'joined']) };
};

/** "Nani amepewa kazi?" below a breakdown: whoever mends it, and not whoever drives. */
export const whoMendsIt: Step = ({ read, before, was, saidBefore, isNamed }) =>
  saidBefore.includes('broken') && !isNamed && /\b(?:a|ka)\w*pewa (?:hiyo )?kazi\b/i.test(read.words)
    ? { ...read, ...was, periods: before.periods, says: new Set(['broken', 'assigned']) }
    : undefined;

/** "Ilitengenezwa garage gani?" below one truck: whoever has mended that one, and no list of those who mend. */
export const whoMendedIt: Step = ({ read, before, was, isNamed }) =>
  before.plates.length === 1 &&
  !isNamed &&
  read.says.has('suppliers') &&
  read.says.has('repair') &&
  HAPPENED.test(read.words)
    ? { ...read, ...was, pointsBack: false }
    : undefined;

const TOLD_WITH_DRIVER: readonly Meaning[] = ['trucks', 'contact', 'call'];

/** Each trip is told with its driver and its customer: those that were shown, and not whoever else stands there. */
export const peopleOfTrips: Step = ({ read, before, was, subject, saidBefore, wasOfNobody, isNamed }) => {
  // "Magari yapo Kabanga?" was answered with their trips.
  const wasThere = saidBefore.includes('trucks') && before.names.every(({ kind }) => isPlace(kind));
  const isOfOne = before.plates.length + before.numbers.length > 0;
  const wasOfTrips = (saidBefore.includes('trips') || wasThere) && !isOfOne && !wasOfNobody;
  // "Plate na dereva"
  const same = { ...read, ...was, ...restOf(before, read), periods: before.periods, search: before.search };
  // Beside each driver stand his truck and his phone number.
  const [asked, another] = subject.filter((said) => !subject.includes('drivers') || !TOLD_WITH_DRIVER.includes(said));
  // "Madereva wao?" below the trucks that are under way, or the insurances that have run out
  const list = topicOf(askedAgain(read, before));
  const wasOfSome =
    (saidBefore.includes('trucks') || list === 'papers') &&
    saidBefore.some((said) => said !== 'trucks' && CHOOSES.includes(said));
  const theirs = { ...same, says: new Set([...saidBefore, ...subject]) };
  const asksTheirs = asked === 'drivers' && !another && !isNamed && before.plates.length === 0;
  if (asksTheirs && wasOfSome && read.pointsBack) return theirs;
  // "Namba za madereva" below open trips: the list that was told has them, too.
  const asksPhones = read.says.has('contact') && !read.pointsBack && !EVERYBODY.test(read.words);
  const wasOnRoad = list === 'trips' && (wasOfSome || saidBefore.includes('trips'));
  if (asksTheirs && asksPhones && wasOnRoad && topicOf(theirs) === list) return theirs;
  if (!wasOfTrips || another || isNamed || read.periods.length > 0) return undefined;
  const chosen = saidBefore.filter((said) => CHOOSES.includes(said));
  if (asked === 'customers' && !EVERYBODY.test(read.words))
    return { ...same, says: new Set([...chosen, 'trips', 'customers']) };
  return asked === 'drivers' ? { ...same, says: new Set(saidBefore) } : undefined;
};
