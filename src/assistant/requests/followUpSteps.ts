import type { NameMention } from '@/records/matching/mentions';
import { isBorderText } from '../answers/logistics/places';
import { COST_TYPES } from '../answers/records/expenses';
import { PARTY_TYPE_MEANINGS } from './followUp';
import {
  AMONG_THEM,
  EXCLUSIVE_MEANING_GROUPS,
  FILTER_AND_TRUCK_MEANINGS,
  FILTER_MEANINGS,
  FOLLOW_UP_DELIVERY_MEANINGS,
  FOLLOW_UP_WORDS,
  type FollowUp,
  type FollowUpStep,
  findRecordTopic,
  hasNewMeasure,
  isAboutSpecificSubject,
  isBriefQuestion,
  isGeneralWhoQuestion,
  isShortExceptNames,
  mergeMeanings,
  mergeMentionedNames,
  mergePeriods,
  NAME_KIND_MEANINGS,
  readOtherFilters,
  STARTS_WITH_POSSESSIVE,
} from './followUpContext';
import { isMeaning, type Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { findAnswer } from './question-frame/findAnswer';

/** "Compare with T 504 DWS" compares it with the truck named before. */
export const completeTruckComparison: FollowUpStep = ({ read, before, saidBefore }) => {
  const [first, another] = before.plates;
  const isOfTwo = first !== undefined && !another && read.plates.length === 1 && read.plates[0] !== first;
  if (!isOfTwo || !read.says.has('compare') || read.says.size > 1 || saidBefore.length === 0) return undefined;
  const whole = { ...read, plates: [first, ...read.plates], periods: before.periods };
  return { ...whole, says: new Set([...saidBefore, 'compare']) };
};

/**
 * "Zinazoenda tu" (only those going there) after "gari za Lubumbashi" (the Lubumbashi trucks) asks for trips to that
 * town. A border is never the destination.
 */
export const completeTripsToTown: FollowUpStep = ({ read, before, subject, saidBefore, isNamed }) => {
  const isOfRoad = saidBefore.some((said) => said === 'trucks' || said === 'trips');
  const asksRoad = subject.length === 1 && subject[0] === 'goingTo' && /\b(?:tu|pekee|only)\W*$/i.test(read.words);
  const isThere = before.names.every(({ kind, name }) => kind === 'place' && !isBorderText(name));
  if (!isOfRoad || !asksRoad || isNamed || before.names.length === 0 || !isThere) return undefined;
  const names = before.names.map((name) => ({ from: 0, to: 0, meant: [{ ...name, kind: 'destination' as const }] }));
  return { ...read, names, says: new Set(['trips']) };
};

const THE_OTHERS =
  /\b(?:zingine|nyingine|wengine|mengine|(?:zili|wali|yali|ili)(?:zo|o|yo)baki(?:a)?|the rest|the others?|others|remaining)\b/i;
const OF_OTHERS: readonly Meaning[] = ['where', 'balance'];
/** More rows than this are too many to read in a reply. */
const ALL_OF_THEM = 60;

/**
 * "Where are the others?" means those that the previous answer left out. After a long list, it means more of its rows.
 */
export const completeOtherRecords: FollowUpStep = ({ read, before, saidBefore, subject, isNamed }) => {
  const asksOthers = THE_OTHERS.test(read.words) && !isNamed && subject.every((said) => OF_OTHERS.includes(said));
  if (!asksOthers || !isShortExceptNames(read) || saidBefore.length === 0) return undefined;
  const { after } = before;
  const chosen = saidBefore.filter((said) => FILTER_MEANINGS.includes(said) && after?.says.includes(said) === false);
  const of = chosen.length > 0 && after ? after : before;
  const names = of.names.map((name) => ({ from: 0, to: 0, meant: [name] }));
  const whole = {
    ...read,
    ...readOtherFilters(of),
    names,
    plates: of.plates,
    numbers: of.numbers,
    periods: of.periods,
  };
  const says = new Set(of.says.filter(isMeaning).filter((said) => said !== 'count'));
  return chosen.length > 0 ? { ...whole, says, except: chosen } : { ...whole, says, first: ALL_OF_THEM };
};

/** "How many trucks?" after one truck isn't about that truck, so the previous question can't complete it. */
export const rejectTruckCount: FollowUpStep = ({ read: { says }, before, isNamed }) =>
  !isNamed && before.plates.length > 0 && says.has('trucks') && says.has('count') ? null : undefined;

/** "Ziko wapi?" (where are they?) asks about things such as trucks. For people, it would be "wako wapi?" */
const THINGS_ARE = /\b(?:i|zi|li|ya)(?:po|ko)\b/i;

const OF_THINGS: readonly Meaning[] = [...FILTER_AND_TRUCK_MEANINGS, 'trips'];

export const completeLocationQuestion: FollowUpStep = ({ read, was, subject, saidBefore, pointsBack, isNamed }) => {
  const asksPlace = THINGS_ARE.test(read.words) && subject.every((said) => said === 'where');
  const things = saidBefore.filter((said) => OF_THINGS.includes(said));
  if (!pointsBack || isNamed || !asksPlace || things.length === 0) return undefined;
  return { ...read, ...was, says: new Set([...things, 'where']) };
};

/** "List them" and "nitajie" (tell me which). */
const LISTS_THEM =
  /\b(?:majina|names|list|show|(?:ni)?onyesh[ae]|(?:ni)?orodhesh(?:a|ee)|(?:ni)?taj(?:a|ie)|(?:zi|ya|wa)taje)\b/i;

/** "Yapi?" (which ones?) and nothing else. */
const ONLY_WHICH =
  /^\W*(?:(?:na|ni)\s+)?(?:zipi|yapi|which(?: ones?)?|akina nani|kina nani)(?:\s+(?:hizo|hayo|hao))?\W*$/i;

export const completeListRequest: FollowUpStep = ({ read, before, was, asked, saidBefore, isNamed }) => {
  const asksThem = asked.length === 0 ? LISTS_THEM.test(read.words) : ONLY_WHICH.test(read.words);
  if (!asksThem || isNamed || saidBefore.length === 0) return undefined;
  const shown = saidBefore.filter((said) => !['count', 'amount'].includes(said));
  return { ...read, ...was, says: new Set([...shown, 'which']), periods: before.periods, currency: before.currency };
};

const ALL = /\b(?:wote|zote|yote|all)\b/i;

const THINGS_ALL = /\b(?:zote|yote)\b/i;

/** "Wote wa mafuta kwa pamoja" (all for fuel together), after the balance of one fuel supplier. */
export const completeAllOfType: FollowUpStep = ({ read, before, was, saidBefore, isNamed }) => {
  const [name] = before.names;
  const kind = name && NAME_KIND_MEANINGS[name.kind];
  const isKind = [...read.says].every(
    (said) => said === 'amount' || EXCLUSIVE_MEANING_GROUPS.some((kinds) => kinds.includes(said)),
  );
  if (!kind || isNamed || !isShortExceptNames(read) || !isKind || !ALL.test(read.words)) return undefined;
  const whole = { ...read, says: new Set([...saidBefore, ...read.says]), periods: before.periods };
  // "Zote zina ngapi?" (how much do they all have?) after several accounts means only these.
  if (!before.told && THINGS_ALL.test(read.words)) return { ...whole, ...was };
  return { ...whole, says: new Set([...whole.says, kind]) };
};

/** Meanings that ask something new about whoever was named before, as in "who is its driver?". */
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

/** "Its driver?" after a list doesn't say which row is meant. Never answer it with all drivers. */
export const rejectUnclearListRow: FollowUpStep = (talk) =>
  asksOwn(talk) && talk.read.says.has('that') && !talk.isNamed && talk.wasOfNobody ? null : undefined;

const THEIRS = /\b(?:[zyw]ao|their)\b/i;

/** "Their phones?" after the drivers of some trips shows the same drivers, with their phone numbers. */
export const completePhoneQuestion: FollowUpStep = ({ read, before, was, saidBefore, isNamed }) => {
  const asksPhones = (read.says.has('contact') || read.says.has('call')) && !isNamed;
  // "His number?" after a guarantor means the guarantor, not the employee.
  const isOfThem = saidBefore.includes('guarantors') || (saidBefore.includes('drivers') && THEIRS.test(read.words));
  if (!asksPhones || !isOfThem || before.names.length === 0) return undefined;
  return { ...read, ...was, says: new Set(saidBefore), periods: before.periods };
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

/** "Since when?" after an employee asks when they joined. */
export const completeJoiningDateQuestion: FollowUpStep = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const wasOfStaff = before.names.length > 0 && before.names.every(({ kind }) => kind === 'employee');
  const asksSince = subject.length > 0 && subject.every((said) => SINCE.includes(said)) && !isNamed;
  if (!wasOfStaff || !asksSince || saidBefore.some((said) => OF_HR.includes(said))) return undefined;
  return { ...read, ...was, says: new Set(['staff', 'joined']) };
};

const ENDS: readonly Meaning[] = ['where', 'goingTo', 'comingFrom', 'who'];

/** "From where to where?" after a transfer of money */
export const completeTransferSides: FollowUpStep = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const asksEnds = subject.length > 0 && subject.every((said) => ENDS.includes(said)) && !isNamed;
  if (!asksEnds || !saidBefore.includes('transfers')) return undefined;
  return { ...read, ...was, says: new Set(saidBefore), periods: before.periods };
};

/** "Who are our customers?" is about all of them, not only those mentioned before. */
const EVERYBODY = /\b(?:a?kina nani|wetu|wote|our|all)\b/i;

/** "Drivers?" or "customers?" after some trips asks for those of these trips. */
export const completeTripPeople: FollowUpStep = ({ read, before, was, subject, saidBefore, wasOfNobody, isNamed }) => {
  // "Are there trucks in Kabanga?" was answered with their trips.
  const wasThere = saidBefore.includes('trucks') && before.names.every(({ kind }) => isPlace(kind));
  const wasOfTrips = (saidBefore.includes('trips') || wasThere) && before.plates.length === 0 && !wasOfNobody;
  const [asked, another] = subject;
  if (!wasOfTrips || another || isNamed || read.periods.length > 0) return undefined;
  if (asked === 'customers' && wasThere && !EVERYBODY.test(read.words))
    return { ...read, ...was, says: new Set(['trips', 'customers']), periods: before.periods };
  return asked === 'drivers' ? { ...read, ...was, says: new Set(saidBefore), periods: before.periods } : undefined;
};

const NET =
  /^\W*(?:na\s+|and\s+)?(?:the\s+)?(?:net(?: pay| salary)?|baada ya makato|after deductions|take[- ]home)(?:\s+(?:je|ni ngapi|ngapi|ilikuwa ngapi|ni kiasi gani))?\W*$/i;

/** "Net?" after salaries before deductions asks for the same salaries after deductions. */
export const completeNetSalaries: FollowUpStep = ({ read, before, was, saidBefore }) =>
  saidBefore.includes('gross') && NET.test(read.words)
    ? {
        ...read,
        ...was,
        says: new Set<Meaning>([...saidBefore.filter((said) => said !== 'gross'), 'salaries']),
        periods: before.periods,
      }
    : undefined;

/** "Who is the customer?" after one trip, or "and the driver?" after one truck */
export const completeRelatedPerson: FollowUpStep = (talk) => {
  const { read, before, was, asked, subject, saidBefore, pointsBack, isNamed } = talk;
  const wasOfThing = before.plates.length + before.numbers.length === 1;
  const asksForAll = read.says.has('count') || EVERYBODY.test(read.words);
  const isOfThing = wasOfThing && !asksForAll && read.periods.length === 0;
  const asksWho = isOfThing && read.says.has('who') && subject.length === 0;
  // "Ya kwanza ni ya mteja gani?" (which customer's is the first one?) asks about a row of the previous list.
  const asksItsOwn = (pointsBack || isOfThing) && !isNamed && !read.nth && asksOwn(talk);
  // The row of a trip also has its truck and driver.
  const ofTrip = before.numbers.length > 0 && saidBefore.includes('trips') ? (['trips'] as const) : [];
  return asksItsOwn || asksWho ? { ...read, ...was, says: new Set([...asked, ...ofTrip]) } : undefined;
};

/**
 * "Za gari gani?" (of which truck?) asks whose the records in the previous answer are. Undefined if their list doesn't
 * have that.
 */
export const completeRecordOwners: FollowUpStep = (talk) => {
  const { read, before, saidBefore, was, isNamed, wasOfNobody } = talk;
  const asksWho = read.says.has('who') && OF_WHOM.test(read.words.trim());
  // The previous answer had a single record, whose row says whose it is.
  const isOfOne = ['most', 'least', 'last', 'longest'].some((rank) => before.says.includes(rank));
  // "Kwa nani zaidi?" (for whom most?) after trips asks for customers.
  const whom = saidBefore.includes('trips') ? ('customers' as const) : ('who' as const);
  const ranks = talk.subject.filter((said) => RANKS.includes(said));
  const subject = asksWho ? (isOfOne ? [] : [whom, ...ranks]) : talk.subject.filter((said) => !repeats(said, talk));
  const isAmong =
    STARTS_WITH_POSSESSIVE.test(read.words) || read.pointsBack || read.says.has('that') || AMONG_THEM.test(read.words);
  // "Outstanding?" or "how many invoices?" after somebody was named.
  const isOfNamed =
    isAboutSpecificSubject(before) &&
    subject.length <= 2 &&
    !subject.some((said) => PARTY_TYPE_MEANINGS.includes(said));
  const topic = findRecordTopic({ ...read, ...was, says: new Set(saidBefore) });
  // "Invoice ngapi?" (how many invoices?) after a debt counts the invoices in that debt.
  const isOfRecords = (said: Meaning) => OF_RECORDS.includes(said) || (said === topic && isBriefQuestion(read));
  const isOfThem =
    asksWho || (subject.length > 0 && (isOfNamed || subject.every((said) => isAmong || isOfRecords(said))));
  if (
    !isOfThem ||
    isGeneralWhoQuestion(talk) ||
    subject.some((said) => FOLLOW_UP_DELIVERY_MEANINGS.includes(said)) ||
    (isNamed && !FOLLOW_UP_WORDS.test(read.words.trim()) && !AMONG_THEM.test(read.words)) ||
    !isShortExceptNames(read) ||
    (before.numbers.length === 0 && saidBefore.length === 0)
  )
    return undefined;
  const chosen = { ...readOtherFilters(before), search: read.search ?? before.search };
  // "Which customer paid most?" after the payments of one customer is about all customers.
  const stays = ({ meant: [name] }: NameMention) =>
    !(name && subject.some((said) => said === NAME_KIND_MEANINGS[name.kind]));
  const named = isNamed ? { names: mergeMentionedNames(talk) } : { ...was, names: was.names.filter(stays) };
  const periods = mergePeriods(read, before);
  const asked = { ...read, ...named, says: new Set(saidBefore), periods, ...chosen };
  const both = { ...asked, says: mergeMeanings({ ...talk, subject }) };
  const [old, now] = [findRecordTopic(asked), findRecordTopic(both)];
  // "Which account?" after payments is answered from another list.
  const isOfMoney = old === 'received' && now === 'moves' && subject.includes('banks');
  const isSame = old === now || isOfMoney || (now !== undefined && subject.length < talk.subject.length);
  return old !== undefined && isSame && !(wasOfNobody && saidBefore.every((said) => OF_RECORDS.includes(said)))
    ? both
    : undefined;
};

const RANKS: readonly Meaning[] = ['most', 'least'];
const PAYING: readonly Meaning[] = ['took', 'received', 'payments', 'paid', 'paidOut', 'expenses', 'money'];

/** True if the verb only repeats the subject, as in "which truck paid most?" after a cost. */
function repeats(said: Meaning, { saidBefore, subject }: FollowUp): boolean {
  const wasPaid = saidBefore.some((word) => PAYING.includes(word) || COST_TYPES.some((type) => type === word));
  return subject.length > 1 && PAYING.includes(said) && wasPaid;
}

/** "How much is left?" or "how much fuel?" about whoever was just named, if that question has an answer. */
export const completeSubjectDetails: FollowUpStep = (talk) => {
  const { read, before, was, asked, subject, saidBefore, isNamed } = talk;
  if (!isAboutSpecificSubject(before) || isNamed || subject.length === 0) return undefined;
  if (!isBriefQuestion(read) || read.periods.length > 0) return undefined;
  if (subject.some((said) => [...FOLLOW_UP_DELIVERY_MEANINGS, ...PARTY_TYPE_MEANINGS].includes(said))) return undefined;
  // "Wamelipa ngapi?" (how much did they pay?) after the invoices of a month is about the same month.
  const isOfMoney = subject.includes('received') || subject.includes('expenses');
  const staysInTime = hasNewMeasure(talk) || (isOfMoney && saidBefore.includes('invoices'));
  const periods = staysInTime ? before.periods : read.periods;
  const whole = { ...read, ...was, periods, says: new Set(asked) };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "Whose is it?" and "from whom?" */
const OF_WHOM = /^(?:na\s+|ni\s+)?(?:(?:kutoka\s+)?kwa|[ywzl]a)\s+nani\b|^(?:from|for|of)\s+whom?\b|^whose\b/i;

const OF_RECORDS: readonly Meaning[] = [
  ...PARTY_TYPE_MEANINGS,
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
