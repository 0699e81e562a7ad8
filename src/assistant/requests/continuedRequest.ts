import type { Mention, NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import { choicesIn } from '../answers/records/tellRecords';
import type { AskedBefore } from '../turn/conversationMemory';
import { andThatToo } from './andThatToo';
import { daysAsked } from './askedDays';
import { inSameMoney } from './askedLimits';
import { allOfTheirs, theTripBefore } from './beyondThose';
import { IS_ITS, isHalf, LABELS, NAMES_KIND } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import {
  afterDeductions,
  allOfTheirKind,
  allOfThese,
  asksOfRecords,
  asksWhoseItIs,
  besideThatTruck,
  bothOfThem,
  brokenDown,
  endsOfMoney,
  fromThere,
  NOT_YET,
  ofOneInList,
  ofThatItem,
  oneOfNamesakes,
  onTheWayBack,
  onTheWayThere,
  peopleOfTrips,
  phonesOfDrivers,
  pointsAmong,
  repeats,
  requestsForThat,
  sinceWhenHere,
  thatOfSomebody,
  theOthers,
  thoseInFile,
  whatIsOwedFor,
  whatWeOweThem,
  whereTheyAre,
  whichTheyAre,
  whoClaimsMost,
  whoMendsIt,
} from './ofThoseBefore';
import { othersLikeIt } from './othersLikeIt';
import { isPlace } from './placeRoles';
import { findAnswer, isClear } from './question-frame/findAnswer';
import type { ReadRequest } from './readRequest';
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
  mentionsOf,
  NO_SUBJECT,
  namedTogether,
  ONLY,
  periodsTogether,
  SENDS,
  STATES,
  type Step,
  saidTogether,
  soughtTogether,
  topicOf,
  wasOfDebt,
} from './talkBefore';
import { isOfUnnamedThing } from './unnamedSubject';

/** "Tangu lini?", "lini mara ya mwisho?" */
const OF_ITS_TIME: readonly Meaning[] = ['howLong', 'when', 'last'];

const AGAIN = /\b(?:tena|again)\b/i;

function speaksOfBefore({ says, words, pointsBack }: ReadRequest, { plates }: AskedBefore): boolean {
  // "Mpigie dereva" means that of the truck.
  const isHisDriver = says.has('call') && says.has('drivers') && plates.length > 0;
  const isLone = says.size > 0 && [...says].every((said) => OF_ITS_TIME.includes(said));
  return pointsBack || AGAIN.test(words) || isHisDriver || isLone || IS_ITS.test(words.trim());
}

/** Another subject is a question of its own, unless it speaks of whoever was named: "wamelipa lini?" */
function namesAnother(talk: FollowUp): boolean {
  const { read, before, subject, saidBefore } = talk;
  // "LATRA ngapi zimeisha?", and then "za trailer tu"
  const wasOfPapers = before.says.some((said) => said === 'papers' || PAPER_TYPES.includes(said));
  const refines: readonly string[] = [
    ...(wasOfDebt(talk) ? ['debt'] : []),
    ...SENDS,
    ...STATES,
    ...alternativesTo(subject, talk),
    ...(wasOfPapers ? ['trailers'] : []),
    // "Yenye mzigo wa Twiga tu" below the trucks at a border
    ...(ONLY.test(read.words) && saidBefore.includes('trucks') ? ['trips'] : []),
    ...(isOtherMeasure(talk) ? subject : []),
  ];
  const isSaidAgain = (said: Meaning) => isBrief(read) && !asksAnybody(talk) && saidBefore.includes(said);
  return !subject.every((meaning) => refines.includes(meaning) || isSaidAgain(meaning));
}

/** "Tairi je?" after the oil is about tyres alone. */
const staysNamed =
  ({ says }: ReadRequest) =>
  ({ kind }: { readonly kind: NameKind }) =>
    !(kind === 'item' && COST_TYPES.some((type) => says.has(type)));

/** "Since when is the oldest one open?" */
const OF_ONE = /\bthe \w+ ones?\b/i;

/** "Parking?" below what the border cost in October, "LATRA?" below the insurances that end this month */
function isOtherKind({ read, subject, saidBefore }: FollowUp): boolean {
  const [kind, another] = subject;
  const isAmong = (types: readonly string[]) =>
    kind !== undefined && types.includes(kind) && saidBefore.some((said) => types.includes(said));
  return (
    !another &&
    isBrief(read) &&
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

const ITS_OWN_DEED = /^\W*(?:na\s+)?(?:i|li|a|yu)(?:li|me|mesha|na|ko|po|ta)/i;
const WENT =
  /^\W*(?:na\s+)?(?:i|li|a)(?:li|me|mesha|na)(?:end|safir|elek|pit|fik|tok|rud|kuwa)\p{L}*|\bdid (?:it|he|she) (?:go|travel|drive)\b/iu;
/** "Ilienda wapi?" speaks of the days before it, "imefika wapi?" of now. */
const WAS_THEN = /^\W*(?:na\s+)?(?:i|li|a)li|\bdid\b/i;
const WAYS: readonly Meaning[] = ['where', 'trips', 'goingTo'];

/** "Ilitoka Lubumbashi lini?", "ilisafiri wapi?" below one truck is about that truck, and not about the town, or its costs. */
const onItsRoad: Step = ({ read, before, asked, subject, saidBefore }) => {
  // "Ilitoka lini Dar?" speaks of no till in Dar.
  const isToPlace =
    read.names.length > 0 &&
    read.names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  const isOfWay = read.names.length === 0 && WENT.test(read.words) && subject.every((said) => WAYS.includes(said));
  // Of money, a truck is only told along.
  const told = isToPlace || saidBefore.includes('trucks') ? before.told?.plates : undefined;
  const plates = before.plates.length > 0 ? before.plates : (told ?? []);
  const isOfOne = plates.length === 1 && read.plates.length + read.numbers.length === 0;
  const isThen = isOfWay && read.periods.length === 0 && WAS_THEN.test(read.words);
  return (isOfWay || (isToPlace && ITS_OWN_DEED.test(read.words))) && isOfOne && subject.length > 0
    ? { ...read, says: new Set(asked), names: [], plates, periods: isThen ? before.periods : read.periods }
    : undefined;
};

/** "Na ile ya dola?" below an account in shillings: the company has another one for dollars. */
function inOtherMoney({ read, before, was }: FollowUp): FollowUp['was'] {
  // "QIM TRANSPORT collections", and no "Benki ya Pwani"
  const isOfAccount =
    before.names.length > 0 && before.names.every(({ kind, name }) => kind === 'bank' && /\s[a-z]+$/.test(name));
  if (!read.currency || read.currency === before.currency || !isOfAccount) return was;
  const companies = before.names.map(({ name }) => ({
    kind: 'company' as const,
    name: name.replace(/\s+\S+$/, ''),
    id: '',
  }));
  return { ...was, names: companies.map((company) => ({ from: 0, to: 0, meant: [company] })) };
}

/** "Za Kopa tu", after all but these */
const isNamedAgain = ({ meant }: Mention, { names }: ReadRequest) =>
  names.some((other) => other.meant.some(({ name }) => meant.some((each) => each.name === name)));

const RANKS: readonly Meaning[] = ['most', 'least', 'longest'];
const isOfPlace = ({ meant }: Mention) => meant.every(({ kind }) => isPlace(kind));

/** The request before it, with what this one changes. */
function withChanges(talk: FollowUp): ReadRequest {
  const { read, before, isNamed } = talk;
  // "Na oil filter?" after "tairi 315": what told that one apart says nothing of another.
  const isOfOthers = isNamed && !ONLY.test(read.words);
  // "Who paid most?" below one customer's payments asks for anybody's.
  const isOfAnybody = asksAnybody(talk) && RANKS.some((rank) => read.says.has(rank));
  const were = isOfAnybody ? { ...talk.was, names: talk.was.names.filter(isOfPlace) } : inOtherMoney(talk);
  const isOfOtherAccount = !isOfAnybody && !isNamed && were !== talk.was;
  const isOfBank = read.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  return {
    ...read,
    says: new Set([
      ...saidTogether(talk),
      ...(isOfAnybody ? (['who'] as const) : []),
      // "Fuel float ina ngapi?" asked for what lies there.
      ...(isOfOtherAccount && talk.saidBefore.every((said) => NO_SUBJECT.includes(said)) ? (['balance'] as const) : []),
      ...(isOfOtherAccount && talk.saidBefore.includes('contact') ? (['banks'] as const) : []),
    ]),
    ...(isNamed ? { names: namedTogether(talk) } : were),
    periods: periodsTogether(read, before),
    comparesTimes: read.comparesTimes || read.says.has('compare'),
    // "Petty cash ya Tunduma je?" has a currency of its own.
    currency: read.currency ?? (isOfBank ? undefined : before.currency),
    format: read.format ?? before.format,
    limit:
      inSameMoney(read.limit, read.currency ?? before.currency) ??
      (isOfOthers && before.limit?.exactly ? undefined : before.limit),
    except: [...new Set([...(before.except ?? []).filter((said) => !read.says.has(said)), ...read.except])],
    leftOut: [...(before.leftOut ?? []).filter((each) => !isNamedAgain(each, read)), ...read.leftOut],
    search: isOfOthers ? read.search : soughtTogether(talk),
  };
}

const IS_LEFT = /^\W*(?:na\s+)?(?:i|zi|li|ya|ki)(?:me|li|ka)(?:yo|zo|lo|cho)?baki/i;

/** What was paid, and what is still owed. */
function debtBehind({ before, saidBefore }: FollowUp, list: string | undefined): Meaning | undefined {
  if (list === 'received') return 'debt';
  // What was put there for them to use is no payment of a debt.
  const isOfSupplier = before.names.length > 0 && before.names.every(({ kind }) => kind === 'supplier');
  return list === 'moves' && isOfSupplier && !saidBefore.includes('topUps') ? 'owing' : undefined;
}

/** "Ambazo bado?", "imebaki ngapi?" below invoices, costs or payments: what is still to be paid. */
const notYetPaid: Step = (talk) => {
  const { read, before, was, subject, isNamed } = talk;
  const asksRest = subject.includes('balance') && subject.every((said) => said === 'balance' || said === 'unpaid');
  const isOfRest = NOT_YET.test(read.words) || (asksRest && IS_LEFT.test(read.words) && !isNamed && isBrief(read));
  if (!isOfRest) return undefined;
  const list = topicOf(askedAgain(read, before));
  const debt = debtBehind(talk, list);
  if (debt) return { ...read, ...was, says: new Set([debt]) };
  return choicesIn(list).flat().includes('unpaid') ? withChanges({ ...talk, subject: ['unpaid'] }) : undefined;
};

/** They mean one thing below what they follow. The first one that knows says what. */
const PHRASES: readonly Step[] = [
  afterDeductions,
  allOfThese,
  allOfTheirs,
  theTripBefore,
  andThatToo,
  othersLikeIt,
  theOthers,
  notYetPaid,
  bothOfThem,
  thoseInFile,
  brokenDown,
  oneOfNamesakes,
  besideThatTruck,
  fromThere,
  onTheWayBack,
  onTheWayThere,
  thatOfSomebody,
  onItsRoad,
  whatWeOweThem,
  whatIsOwedFor,
  whoClaimsMost,
  ofThatItem,
  whichTheyAre,
  allOfTheirKind,
  whereTheyAre,
  phonesOfDrivers,
  endsOfMoney,
  sinceWhenHere,
  whoMendsIt,
  requestsForThat,
  peopleOfTrips,
  ofOneInList,
];

/** What speaks against a way to go on with the talk: above all, that it has no answer. */
const AGAINST = { noAnswer: 3, leftOut: 1, otherList: 0.5, otherQuestion: 0.25 } as const;

/** The more of the message a request leaves out, the less it is what was meant. */
function doubtOf(whole: ReadRequest, { read, subject }: FollowUp): number {
  const isNamed = ({ meant, also = [] }: Mention) =>
    [...meant, ...also].some(({ name }) => whole.names.some((each) => each.meant.some((one) => one.name === name)));
  const leftOut = [...subject.filter((said) => !whole.says.has(said)), ...read.names.filter((name) => !isNamed(name))];
  return leftOut.length * AGAINST.leftOut + (findAnswer(whole, 'loosely') ? 0 : AGAINST.noAnswer);
}

interface Way {
  readonly whole: ReadRequest;
  readonly doubt: number;
}

const namesPeople = ({ subject }: FollowUp) => subject.some((said) => NAMES_KIND.includes(said));
const THEIRS = /\b\p{L}{3,}\s+(?:[ywzl]ao|[ywzl]ake)\b/iu;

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
  // Of a message that is a whole question, only what points at the list is about it.
  const isOfList =
    !asksAnybody(talk) && (asksOfThem || isOfNamed || pointsAmong(read) || !isClear(findAnswer(read, 'loosely')));
  if (!(staysInList && isOfList) && (namesAnother(talk) || !goesOn(talk))) return null;
  // "Trela yake?" below a truck's insurance is one of the papers, "safari yake ya mwisho" no part of what was told.
  const choices = choicesIn(list).flat();
  const isOfTheirs = THEIRS.test(read.words) || asksWhoseItIs(talk);
  const isOfThese = staysInList && (!isOfTheirs || subject.every((said) => choices.includes(said)));
  return { whole, doubt: doubtOf(whole, talk) + (isOfThese ? 0 : AGAINST.otherList) };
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
  // "Gari zilizoenda Lilongwe Oktoba … zimetumia diesel ngapi?": then, and not ever.
  const periods = read.periods.length === 0 && subject.some(isMeasure) ? before.periods : daysAsked(read, before);
  const whole = { ...read, ...was, periods, says: new Set([...asked, ...ofTrip]) };
  if (!pointsBack && !asksWhose && !findAnswer(whole, 'loosely')) return null;
  return { whole, doubt: doubtOf(whole, talk) + AGAINST.otherQuestion };
}

/** Of what a follow-up may mean, the likeliest; null for a question of its own. */
function likeliest(talk: FollowUp): ReadRequest | null {
  const ways = [sameWithChanges(talk), somethingOfTheirs(talk)].filter((way) => way !== null);
  return ways.sort((a, b) => a.doubt - b.doubt)[0]?.whole ?? null;
}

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

/**
 * "Na Twiga Tiles?" and "mwezi uliopita je?" as whole requests: what they name takes the place of what was named
 * before. "Namba yake ya simu?" and "wamelipa lini?" ask something else about whoever was spoken of. Null for what
 * follows nothing.
 */
export function continued(read: ReadRequest, before: AskedBefore | undefined): ReadRequest | null {
  if (!before || read.left.length > 0) return null;
  const pointsBack = speaksOfBefore(read, before);
  // Of a message that nobody here understood, only those are known whom it named.
  if (before.says.length === 0 && !pointsBack && !isHalf(read) && !asksWhoseTruck(read, before)) return null;
  if (isOfItsOwnNumber(read)) return null;
  const { names, plates, numbers } = before;
  // "Imelipwa?" is about what nobody here has understood.
  const isOfUnknown = plates.length + numbers.length === 0 && isOfUnnamedThing(read);
  if (before.says.length > 0 && isOfUnknown && !findAnswer(askedAgain(read, before), 'loosely')) return null;
  const talk: FollowUp = {
    read,
    before,
    was: { names: mentionsOf({ ...before, names: names.filter(staysNamed(read)) }), plates, numbers },
    saidBefore: before.says.filter(isMeaning),
    wasOfNobody: names.length + plates.length + numbers.length === 0,
    pointsBack,
    isNamed: read.names.length + read.plates.length + read.numbers.length > 0,
    asked: [...read.says].filter((meaning) => meaning !== 'that'),
    subject: [...read.says].filter((meaning) => !NO_SUBJECT.includes(meaning)),
  };
  for (const phrase of PHRASES) {
    const whole = phrase(talk);
    if (whole !== undefined) return whole;
  }
  return likeliest(talk);
}
