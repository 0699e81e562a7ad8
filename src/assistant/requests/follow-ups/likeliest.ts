import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { asksLitres } from '@/assistant/requests/question-frame/rowsAsked';
import { daysAsked, hasDoneIt, isOfNow } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import type { CompanyName, Mention } from '@/records/matching/mentions';
import { EACH } from '../../answers/records/recordList';
import { choicesIn } from '../../answers/records/tellRecords';
import { IS_ITS, LABELS, NAMES_KIND } from '../followUp';
import type { Meaning } from '../meanings';
import { findAnswer, isClear } from '../question-frame/findAnswer';
import type { ReadRequest } from '../readRequest';
import { ON_ROAD } from '../rows-shown/rowsFollowed';
import { ASKS_IF_PAID } from '../settled/debts';
import {
  alternativesTo,
  askedAgain,
  asksAnybody,
  asksSum,
  CHOOSES,
  changesIt,
  FOLLOWS,
  type FollowUp,
  isBrief,
  isMeasure,
  isOfAll,
  isOfParty,
  isOtherMeasure,
  isShort,
  NO_SUBJECT,
  ONLY,
  SENDS,
  STATES,
  topicOf,
  wasOfDebt,
} from '../talkBefore';
import { asksOfRecords, asksWhoseItIs, pointsAmong, repeats } from './ofRecords';
import { withChanges } from './withChanges';

/** "Na za Karanga ziko wapi?": what of his, only the question before it tells. */
const LACKS_NOUN = /^\W*(?:(?:na|and|pia)\s+)?[ywzl]a\s/i;

/** "Ni magari mangapi hayo?" */
const OF_THESE = /(?<!\p{L})(?:hayo|haya|hizo|hizi|these|those)(?!\p{L})/iu;
/** "Average per trip?" shares out what was told, and "how many trucks are these?" counts it. */
const SHARED: readonly string[] = ['average', ...EACH.map(([word]) => word)];
const asksOfEach = ({ says, words }: ReadRequest) =>
  (says.has('average') || (says.has('count') && OF_THESE.test(words))) &&
  [...says].every((said) => SHARED.includes(said) || said === 'goingTo' || NO_SUBJECT.includes(said));

/** Another subject is a question of its own, unless it speaks of whoever was named: "wamelipa lini?" */
function namesAnother(talk: FollowUp): boolean {
  const { read, before, subject, saidBefore } = talk;
  // "LATRA ngapi zimeisha?", and then "za trailer tu"
  const wasOfPapers = before.says.some((said) => said === 'papers' || PAPER_TYPES.includes(said));
  const refines: readonly string[] = [
    ...(isOtherKind(talk) ? subject : []),
    ...(wasOfDebt(talk) ? ['debt'] : []),
    ...SENDS,
    ...STATES,
    ...alternativesTo(subject, talk),
    ...(wasOfPapers ? ['trailers'] : []),
    // "Yenye mzigo wa Twiga tu" below the trucks at a border
    ...(ONLY.test(read.words) && saidBefore.includes('trucks') ? ['trips'] : []),
    // "Just the border agents" below whom we owe
    ...(saidBefore.includes('owing') && isBrief(read) ? ['suppliers', ...COST_TYPES] : []),
    ...(isOtherMeasure(talk) ? subject : []),
    ...(asksOfEach(read) ? SHARED : []),
  ];
  // "Hao wote wanadaiwa dola ngapi?"
  const isOfThem = isBrief(read) || LACKS_NOUN.test(read.words) || read.says.has('that');
  const isSaidAgain = (said: Meaning) => isOfThem && !asksAnybody(talk) && saidBefore.includes(said);
  return !subject.every((meaning) => refines.includes(meaning) || isSaidAgain(meaning));
}

/** "Since when is the oldest one open?" */
const OF_ONE = /\bthe \w+ ones?\b/i;

/** "Gharama zote", "all costs": of whoever was spoken of, as long as it doesn't say "ours". */
const ALL_COSTS =
  /^\W*(?:na\s+|and\s+)?(?:(?:gharama|matumizi)\s+(?:zake\s+|yake\s+)?[zy]ote|all (?:the |its )?(?:costs|expenses))\W*$/i;

/** "Parking?" below what the border cost in October, "LATRA?" below the insurances that end this month */
function isOtherKind({ read, subject, saidBefore }: FollowUp): boolean {
  // "Border" below the diesel says that it means what was paid there.
  const kinds = subject.filter((said) => said !== 'expenses');
  const [kind, another] = kinds.length > 0 ? kinds : subject;
  const isAmong = (types: readonly string[]) =>
    kind !== undefined && types.includes(kind) && saidBefore.some((said) => types.includes(said));
  return (
    !another &&
    (isBrief(read) || ALL_COSTS.test(read.words)) &&
    [
      ['expenses', ...COST_TYPES],
      ['papers', ...PAPER_TYPES],
      ['office', 'yard'],
    ].some(isAmong)
  );
}

function goesOn(talk: FollowUp): boolean {
  const { read, asked, subject, wasOfNobody, pointsBack } = talk;
  // "Zipi zimeisha?" chooses among what was told.
  const isState =
    subject.length > 0 &&
    subject.every((said) => CHOOSES.includes(said)) &&
    (asked.length > subject.length || isBrief(read) || OF_ONE.test(read.words));
  // "Lita ngapi?" after "mafuta ya mwezi huu"
  // "Lita zote ni ngapi?" after the price of a litre this month
  const saysItAgain =
    (isBrief(read) || (talk.wasOfNobody && isShort(read))) &&
    subject.length > 0 &&
    subject.every((said) => talk.saidBefore.includes(said));
  return (
    pointsBack ||
    isOtherKind(talk) ||
    // "Faida?" below what the same month has brought in
    (isOtherMeasure(talk) && asked.every(isMeasure) && isBrief(read)) ||
    (asksLitres(read) && subject.every((said) => talk.saidBefore.includes(said))) ||
    isState ||
    read.except.length + read.leftOut.length > 0 ||
    saysItAgain ||
    (wasOfDebt(talk) && !wasOfNobody && read.says.has('debt')) ||
    read.says.has('last') ||
    read.first !== undefined ||
    FOLLOWS.test(read.words.trim()) ||
    subject.length === 0
  );
}

/** What speaks against a way to go on with the talk: above all, that it has no answer. */
const AGAINST = { noAnswer: 3, leftOut: 1, otherList: 0.5, otherQuestion: 0.25 } as const;

/** The more of the message a request leaves out, the less it is what was meant. */
function doubtOf(whole: ReadRequest, { read, subject }: FollowUp): number {
  const isNamed = ({ meant, also = [] }: Mention) =>
    [...meant, ...also].some(({ name }) => whole.names.some((each) => each.meant.some((one) => one.name === name)));
  // How something stands, its whole list tells.
  const isHeard = (said: Meaning) => whole.says.has(said) || (said === 'paid' && ASKS_IF_PAID.test(read.words));
  const leftOut = [...subject.filter((said) => !isHeard(said)), ...read.names.filter((name) => !isNamed(name))];
  return leftOut.length * AGAINST.leftOut + (findAnswer(whole, 'loosely') ? 0 : AGAINST.noAnswer);
}

interface Way {
  readonly whole: ReadRequest;
  readonly doubt: number;
}

const namesPeople = ({ subject }: FollowUp) => subject.some((said) => NAMES_KIND.includes(said));
/** "Invoice zao", "their cargo", "tumewalipa" */
const THEIRS =
  /\b\p{L}{3,}\s+(?:[ywzl]ao|[ywzl]ake)\b|\b(?:their|his|her|its)\s+\p{L}{3,}|\btu(?:li|me(?:sha)?)(?:wa|m)lipa\b|\bwe (?:paid|pay) (?:them|him|her)\b/iu;

/** "Mwezi uliopita je?", "trela yake?": the request before it, with what this one changes. */
function sameWithChanges(talk: FollowUp): Way | null {
  const { read, before, subject, pointsBack, isNamed } = talk;
  // "Toa Excel" is about the rows that were shown, and "top 5 pdf" about the first of them.
  const isSent = subject.some((meaning) => SENDS.includes(meaning)) && !pointsBack && read.first === undefined;
  if (!isShort(read) || isSent || !(changesIt(talk) || asksSum(talk))) return null;
  const list = topicOf(askedAgain(read, before));
  const asksOfThem = asksOfRecords(talk, list);
  const whole = withChanges(asksOfThem ? { ...talk, subject: subject.filter((said) => !repeats(said, talk)) } : talk);
  const staysInList = list !== undefined && topicOf(whole) === list;
  // "Nione mafuta ni kiasi gani" below what one truck has cost
  const isOfNamed = isOfParty(before) && !isNamed && subject.length <= 2 && !namesPeople(talk) && !isOfAll(read);
  // "Gari ipi imeingiza zaidi?" below the report of one owner is one of his.
  const isOfOwner =
    before.names.length === 1 &&
    before.names[0]?.kind === 'owner' &&
    read.says.has('trucks') &&
    read.says.has('which') &&
    !isNamed;
  // Of a message that is a whole question, only what points at the list is about it.
  const isOfList =
    !asksAnybody(talk) &&
    (asksOfThem ||
      isOfNamed ||
      (isOfOwner && !isOfAll(read)) ||
      pointsAmong(read) ||
      asksOfEach(read) ||
      asksLitres(read) ||
      !isClear(findAnswer(read, 'loosely')));
  if (!(staysInList && isOfList) && (namesAnother(talk) || !goesOn(talk))) return null;
  // "Trela yake?" below a truck's insurance is one of the papers, "safari yake ya mwisho" no part of what was told.
  const choices = choicesIn(list).flat();
  // "Ya zamani kabisa, gari lake?" is about that row.
  const isOfTheirs = (THEIRS.test(read.words) && !subject.includes('longest')) || asksWhoseItIs(talk);
  const isOfThese = staysInList && (!isOfTheirs || subject.every((said) => choices.includes(said)));
  return { whole, doubt: doubtOf(whole, talk) + (isOfThese ? 0 : AGAINST.otherList) };
}

const NOW_AT_WORK: readonly Meaning[] = [
  ...(['loading', 'loaded', 'offloading', 'offloaded', 'atBorder', 'arrived', 'underWay', 'where'] as const),
];

const HIS = /(?<!\p{L})(?:yake|his|her)(?!\p{L})/iu;

/** Who was spoken of, without what only chose the records. */
function themselves({ read, before, was, asked }: FollowUp): FollowUp['was']['names'] {
  const without = (isOther: (name: CompanyName) => boolean) => was.names.filter(({ meant }) => !meant.some(isOther));
  const nowhere = without(({ kind }) => isPlace(kind));
  // A file has the rows that would be told.
  const isOfTrips = (request: ReadRequest) => topicOf({ ...request, format: undefined }) === 'trips';
  // "Madeni yao" below their truck at Ndola is all that they owe.
  const wasOnlyThere =
    nowhere.length > 0 && isOfTrips(askedAgain(read, before)) && !isOfTrips({ ...read, ...was, says: new Set(asked) });
  // "Iko wapi sasa?" below what its trip from Lubumbashi has cost is about the truck.
  if (was.plates.length > 0 || wasOnlyThere) return nowhere;
  // "Namba yake?" below what somebody owes to one of our companies is his, and so it is below several of his trucks.
  const isOfOne = HIS.test(read.words) && (before.shown?.lines.length ?? 0) > 1;
  const people =
    read.says.has('contact') || read.says.has('call')
      ? without(({ kind }) => kind === 'company' || (isOfOne && isPlace(kind)))
      : [];
  return people.length > 0 ? people : was.names;
}

/** "Wamelipa lini?", "safari zao ziko wapi?": something else of whoever or whatever was spoken of. */
function somethingOfTheirs(talk: FollowUp): Way | null {
  const { read, before, was, asked, subject, saidBefore, wasOfNobody, pointsBack, isNamed } = talk;
  const sent = subject.filter((said) => SENDS.includes(said));
  const isOfOne =
    isOfParty(before) && isBrief(read) && read.periods.length === 0 && sent.length === 0 && !namesPeople(talk);
  // "Yamenunuliwa lini?" is about what was listed, and "alilipa lini?" about one of them.
  const isOfList = wasOfNobody && (!namesAnother(talk) || isOfUnnamedThing(read) || read.says.has('that'));
  // "Tuma pdf kwake" sends what was told.
  const isOfThem = subject.length > sent.length && !asksAnybody(talk) && (isOfOne || (pointsBack && !isOfList));
  const asksWhose = asksWhoseItIs(talk);
  if (isNamed || !(isOfThem || asksWhose)) return null;
  // The invoice of a trip is found by the trip's number.
  const ofTrip = before.numbers.length > 0 && saidBefore.includes('trips') ? (['trips'] as const) : [];
  // "Hizo gharama" are still those of the present trip.
  const isOfTrip = saidBefore.includes('thisTrip') && read.says.has('that') && subject.includes('expenses');
  // "Mafuta alipewa wapi?" below where a truck loads: for the trip that it is on.
  const wasOfPresent = saidBefore.some((said) => NOW_AT_WORK.includes(said)) && before.periods.length === 0;
  const isGiven = wasOfPresent && read.says.has('took') && subject.some(isMeasure) && before.plates.length === 1;
  const ofThisTrip = isOfTrip || isGiven ? (['thisTrip'] as const) : [];
  // "Gari zilizoenda Lilongwe Oktoba … zimetumia diesel ngapi?": then, and not ever.
  // "And what each one collected" below what two companies have billed this month
  const isOfSameDays = subject.some(isMeasure) || (read.says.has('each') && !isOfNow(read));
  const periods = read.periods.length === 0 && isOfSameDays ? before.periods : daysAsked(read, before);
  const names = themselves(talk);
  const whole = { ...read, ...was, names, periods, says: new Set([...asked, ...ofTrip, ...ofThisTrip]) };
  if (!pointsBack && !asksWhose && !findAnswer(whole, 'loosely')) return null;
  return { whole, doubt: doubtOf(whole, talk) + AGAINST.otherQuestion };
}

const WHO_IS_THERE = /\bnani yuko\s/i;

/** "Is there a truck at Ndola?", "kuna gari Mbeya?" below somebody's debt: whoever it is */
const SEEKS_TRUCK =
  /^\W*(?:(?:je|na|and|ok|sawa)\W+)*(?:(?:is|are) there|kuna)\s+(?:an?y?\s+)?(?:(?:ma)?gari|(?:ma)?lori|trucks?)(?!\p{L})/iu;
const OF_ROAD: readonly Meaning[] = ['trucks', 'trips', 'where', 'drivers', 'cargo', ...NOW_AT_WORK];

const DRIVES_WHAT = /(?<!\p{L})(?:w?anaendesha|drives?|driving)(?!\p{L})/iu;

/** "T 202 DMW dereva nani?" says of what and whom it asks, whatever was asked before. */
const isWhole = ({ read, before, saidBefore, isNamed, subject }: FollowUp) =>
  (hasDoneIt(read) &&
    // "Na T 728 DWS iko free?" below the papers of another truck asks for none.
    !(FOLLOWS.test(read.words.trim()) && ON_ROAD.includes(topicOf(askedAgain(read, before))))) ||
  // "T 764 DHM ilienda wapi mwezi huu?" below the diesel of all lacks nothing, nor does "T 249 DGQ ilianza lini?"
  (read.plates.length > 0 &&
    (read.periods.length > 0 || read.says.has('when')) &&
    subject.length > 0 &&
    !FOLLOWS.test(read.words.trim()) &&
    findAnswer(read) !== null) ||
  // "Foleni ya Kasumbalesa ikoje?" below the trucks that go somewhere names its own border.
  (read.says.has('atBorder') &&
    read.names.length > 0 &&
    before.plates.length + before.numbers.length === 0 &&
    before.names.every(({ kind }) => isPlace(kind)) &&
    !FOLLOWS.test(read.words.trim())) ||
  // "Nani yuko Tunduma?" isn't about the one truck that was spoken of.
  (WHO_IS_THERE.test(read.words) && isNamed && before.plates.length === 1) ||
  // "Agnes Bakari anaendesha gari gani?" below what drivers have asked for
  (DRIVES_WHAT.test(read.words) && read.names.length > 0 && read.says.has('trucks')) ||
  (SEEKS_TRUCK.test(read.words) && isNamed && !OF_ROAD.some((said) => saidBefore.includes(said))) ||
  (read.plates.length > 0 &&
    read.says.has('who') &&
    LABELS.some((label) => read.says.has(label) && !saidBefore.includes(label)) &&
    !FOLLOWS.test(read.words.trim()));

/** "Ni ya tarehe gani?" below whether one invoice is paid: its own day, and not that of the payment. */
const asksItsDay = ({ read, before, subject }: FollowUp) =>
  before.numbers.length === 1 && subject.length === 1 && read.says.has('when') && IS_ITS.test(read.words.trim());

/** "Safari ngapi za kwenda hizo?" below those from a town asks for the ones to it. */
function onWayThere({ read, isNamed }: FollowUp, whole: ReadRequest): ReadRequest {
  if (!read.says.has('goingTo') || isNamed) return whole;
  const turned = (name: CompanyName) => (name.kind === 'origin' ? { ...name, kind: 'destination' as const } : name);
  return { ...whole, names: whole.names.map((name) => ({ ...name, meant: name.meant.map(turned) })) };
}

/** Of what a follow-up may mean, the likeliest; null for a question of its own. */
export function likeliest(talk: FollowUp): ReadRequest | null {
  if (isWhole(talk)) return null;
  const same = asksItsDay(talk) ? null : sameWithChanges(talk);
  // "Ni magari mangapi hayo?" below costs counts those that had them, and none elsewhere.
  if (same && asksOfEach(talk.read)) return onWayThere(talk, same.whole);
  const ways = [same, somethingOfTheirs(talk)].filter((way) => way !== null);
  return ways.sort((a, b) => a.doubt - b.doubt)[0]?.whole ?? null;
}
