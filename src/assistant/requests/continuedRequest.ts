import type { NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import type { AskedBefore } from '../turn/conversationMemory';
import { IS_ITS, isHalf } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import {
  afterDeductions,
  allOfTheirKind,
  besideThatTruck,
  endsOfTransfer,
  ofOneInList,
  ofThatOne,
  onTheWayThere,
  peopleOfTrips,
  phonesOfDrivers,
  sinceWhenHere,
  theOthers,
  trucksOfItsOwner,
  whereTheyAre,
  whichTheyAre,
  whoseItIs,
  whoseTheyAre,
} from './ofThoseBefore';
import { isPlace } from './placeRoles';
import type { ReadRequest } from './readRequest';
import {
  asksSum,
  CHOOSES,
  changesIt,
  FOLLOWS,
  type FollowUp,
  isBrief,
  isOtherMeasure,
  isShort,
  KINDS_OF,
  NO_SUBJECT,
  namedTogether,
  ONLY,
  periodsTogether,
  SENDS,
  STATES,
  type Step,
  saidTogether,
} from './talkBefore';
import { isOfUnnamedThing } from './unnamedSubject';

/** "Tangu lini?", "lini mara ya mwisho?" */
const OF_ITS_TIME: readonly Meaning[] = ['howLong', 'when', 'last'];

const AGAIN = /\b(?:tena|again)\b/i;

function speaksOfBefore({ says, words, pointsBack }: ReadRequest): boolean {
  const isLone = says.size > 0 && [...says].every((said) => OF_ITS_TIME.includes(said));
  return pointsBack || AGAIN.test(words) || isLone || IS_ITS.test(words.trim());
}

/** Another subject is a question of its own, unless it speaks of whoever was named: "wamelipa lini?" */
const somethingElse: Step = (talk) => {
  const { read, was, asked, subject, pointsBack, isNamed } = talk;
  const refines: readonly string[] = [
    ...SENDS,
    ...STATES,
    ...KINDS_OF.flat(),
    ...(isOtherMeasure(talk) ? subject : []),
  ];
  if (subject.every((meaning) => refines.includes(meaning))) return undefined;
  // "Yamenunuliwa lini?" is about what was listed, of which this asks something else, and "alilipa lini?" about one of them.
  if (talk.wasOfNobody && (isOfUnnamedThing(read) || read.says.has('that'))) return null;
  return pointsBack && !isNamed ? { ...read, ...was, says: new Set(asked) } : null;
};

/** "Tairi je?" after the oil is about tyres alone. */
const staysNamed =
  ({ says }: ReadRequest) =>
  ({ kind }: { readonly kind: NameKind }) =>
    !(kind === 'item' && COST_TYPES.some((type) => says.has(type)));

function goesOn(talk: FollowUp): boolean {
  const { read, asked, subject, pointsBack } = talk;
  // "Zipi zimeisha?" chooses among what was told.
  const isState =
    subject.length > 0 &&
    subject.every((said) => CHOOSES.includes(said)) &&
    (asked.length > subject.length || isBrief(read));
  // "Lita ngapi?" after "mafuta ya mwezi huu"
  // "Lita zote ni ngapi?" after the price of a litre this month
  const saysItAgain =
    (isBrief(read) || (talk.wasOfNobody && isShort(read))) &&
    subject.length > 0 &&
    subject.every((said) => talk.saidBefore.includes(said));
  return (
    pointsBack ||
    isState ||
    read.except.length + read.leftOut.length > 0 ||
    saysItAgain ||
    read.says.has('last') ||
    read.first !== undefined ||
    FOLLOWS.test(read.words.trim()) ||
    subject.length === 0
  );
}

const ITS_OWN_DEED = /^\W*(?:na\s+)?(?:i|li|a|yu)(?:li|me|mesha|na|ko|po|ta)/i;

/** "Ilitoka Lubumbashi lini?" below one truck is about that truck, and not about the town. */
const onItsRoad: Step = ({ read, before, subject }) => {
  // "Ilitoka lini Dar?" speaks of no till in Dar.
  const isOfRoad =
    read.names.length > 0 &&
    read.names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  const plates = before.plates.length > 0 ? before.plates : (before.told?.plates ?? []);
  const isOfOne = plates.length === 1 && read.plates.length + read.numbers.length === 0;
  return isOfRoad && isOfOne && subject.length > 0 && ITS_OWN_DEED.test(read.words)
    ? { ...read, names: [], plates }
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

/** The request before it, with what this one changes. */
const sameWithChanges: Step = (talk) => {
  const { read, before, subject, pointsBack, isNamed } = talk;
  // "Toa Excel" is about the rows that were shown.
  const isSent = subject.some((meaning) => SENDS.includes(meaning)) && !pointsBack;
  if (!isShort(read) || !goesOn(talk) || !(changesIt(talk) || asksSum(talk)) || isSent) return null;
  // "Na oil filter?" after "tairi 315": what told that one apart says nothing of another.
  const isOfOthers = isNamed && !ONLY.test(read.words);
  const isOfBank = read.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  return {
    ...read,
    says: saidTogether(talk),
    ...(isNamed ? { names: namedTogether(talk) } : inOtherMoney(talk)),
    periods: periodsTogether(read, before),
    comparesTimes: read.comparesTimes || read.says.has('compare'),
    // "Petty cash ya Tunduma je?" has a currency of its own.
    currency: read.currency ?? (isOfBank ? undefined : before.currency),
    format: read.format ?? before.format,
    limit: read.limit ?? (isOfOthers && before.limit?.exactly ? undefined : before.limit),
    except: read.except.length > 0 ? read.except : (before.except ?? []),
    leftOut: read.leftOut.length > 0 ? read.leftOut : (before.leftOut ?? []),
    search: read.search ?? (isOfOthers ? undefined : before.search),
  };
};

/** The first one that knows says what is meant. */
const STEPS: readonly Step[] = [
  afterDeductions,
  theOthers,
  besideThatTruck,
  onTheWayThere,
  onItsRoad,
  trucksOfItsOwner,
  whereTheyAre,
  whichTheyAre,
  allOfTheirKind,
  ofOneInList,
  phonesOfDrivers,
  endsOfTransfer,
  sinceWhenHere,
  peopleOfTrips,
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
  const pointsBack = speaksOfBefore(read);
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
