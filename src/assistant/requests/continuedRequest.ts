import type { NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import type { PreviousQuestion } from '../turn/conversationMemory';
import { isIncompleteQuestion, OWNERSHIP_QUESTION } from './followUp';
import {
  ENDS_WITH_ONLY,
  EXCLUSIVE_MEANING_GROUPS,
  FILTER_AND_TRUCK_MEANINGS,
  FILTER_MEANINGS,
  FOLLOW_UP_DELIVERY_MEANINGS,
  FOLLOW_UP_WORDS,
  type FollowUp,
  type FollowUpStep,
  hasNewMeasure,
  hasNewQuestionPart,
  isBriefQuestion,
  isOnlyTotalQuestion,
  isShortExceptNames,
  mergeMeanings,
  mergeMentionedNames,
  mergePeriods,
  NO_SUBJECT,
} from './followUpContext';
import {
  completeAllOfType,
  completeJoiningDateQuestion,
  completeListRequest,
  completeLocationQuestion,
  completeNetSalaries,
  completeOtherRecords,
  completePhoneQuestion,
  completeRecordOwners,
  completeRelatedPerson,
  completeSubjectDetails,
  completeTransferSides,
  completeTripPeople,
  completeTripsToTown,
  completeTruckComparison,
  rejectTruckCount,
  rejectUnclearListRow,
} from './followUpSteps';
import { isMeaning, type Meaning } from './meanings';
import { isPlace } from './placeRoles';
import type { UnderstoodRequest } from './readRequest';
import { isAboutUnnamedThing } from './unnamedSubject';

/** Meanings that only ask for a time, as in "since when?" */
const OF_ITS_TIME: readonly Meaning[] = ['howLong', 'when', 'last'];

const AGAIN = /\b(?:tena|again)\b/i;

function speaksOfBefore({ says, words, pointsBack }: UnderstoodRequest): boolean {
  const isLone = says.size > 0 && [...says].every((said) => OF_ITS_TIME.includes(said));
  return pointsBack || AGAIN.test(words) || isLone || OWNERSHIP_QUESTION.test(words.trim());
}

/** A new subject is a question of its own, unless it is about whoever was named before, as in "when did they pay?". */
const somethingElse: FollowUpStep = (talk) => {
  const { read, was, asked, subject, pointsBack, isNamed } = talk;
  const refines: readonly string[] = [
    ...FOLLOW_UP_DELIVERY_MEANINGS,
    ...FILTER_AND_TRUCK_MEANINGS,
    ...EXCLUSIVE_MEANING_GROUPS.flat(),
    ...(hasNewMeasure(talk) ? subject : []),
  ];
  if (subject.every((meaning) => refines.includes(meaning))) return undefined;
  // If nobody was named before, we don't know what "when were they bought?" is about.
  if (talk.wasOfNobody && (isAboutUnnamedThing(read) || read.says.has('that'))) return null;
  return pointsBack && !isNamed ? { ...read, ...was, says: new Set(asked) } : null;
};

/** "And tyres?" after a question about oil drops the oil. */
const staysNamed =
  ({ says }: UnderstoodRequest) =>
  ({ kind }: { readonly kind: NameKind }) =>
    !(kind === 'item' && COST_TYPES.some((type) => says.has(type)));

function goesOn(talk: FollowUp): boolean {
  const { read, asked, subject, pointsBack } = talk;
  // "Which ones have expired?" chooses from the previous answer.
  const isState =
    subject.length > 0 &&
    subject.every((said) => FILTER_MEANINGS.includes(said)) &&
    (asked.length > subject.length || isBriefQuestion(read));
  // The same subject again, as in "how many litres?" after a question about fuel.
  const saysItAgain =
    (isBriefQuestion(read) || (talk.wasOfNobody && isShortExceptNames(read))) &&
    subject.length > 0 &&
    subject.every((said) => talk.saidBefore.includes(said));
  return (
    pointsBack ||
    isState ||
    read.except.length + read.leftOut.length > 0 ||
    saysItAgain ||
    read.says.has('last') ||
    read.first !== undefined ||
    FOLLOW_UP_WORDS.test(read.words.trim()) ||
    subject.length === 0
  );
}

const ITS_OWN_DEED = /^\W*(?:na\s+)?(?:i|li|a|yu)(?:li|me|mesha|na|ko|po|ta)/i;

/**
 * "Ilitoka Lubumbashi lini?" (when did it leave Lubumbashi?) after one truck is about that truck, not about the town.
 */
const onItsRoad: FollowUpStep = ({ read, before, subject }) => {
  // In "ilitoka lini Dar?" (when did it leave Dar?), Dar is the town, not the cash account there.
  const isOfRoad =
    read.names.length > 0 &&
    read.names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  const plates = before.plates.length > 0 ? before.plates : (before.told?.plates ?? []);
  const isOfOne = plates.length === 1 && read.plates.length + read.numbers.length === 0;
  return isOfRoad && isOfOne && subject.length > 0 && ITS_OWN_DEED.test(read.words)
    ? { ...read, names: [], plates }
    : undefined;
};

/** "And the dollar one?" after a shilling account asks for the same company's dollar account. */
function inOtherMoney({ read, before, was }: FollowUp): FollowUp['was'] {
  // A company's account, such as "QIM TRANSPORT collections", not a bank such as "Benki ya Pwani".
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

/** The previous question, with what this message changes. */
const sameWithChanges: FollowUpStep = (talk) => {
  const { read, before, subject, pointsBack, isNamed } = talk;
  // "Export to Excel" is about the rows that were just shown.
  const isSent = subject.some((meaning) => FOLLOW_UP_DELIVERY_MEANINGS.includes(meaning)) && !pointsBack;
  if (!isShortExceptNames(read) || !goesOn(talk) || !(hasNewQuestionPart(talk) || isOnlyTotalQuestion(talk)) || isSent)
    return null;
  // "And the oil filter?" after "tyre 315": the size doesn't apply to the new item.
  const isOfOthers = isNamed && !ENDS_WITH_ONLY.test(read.words);
  const isOfBank = read.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  return {
    ...read,
    says: mergeMeanings(talk),
    ...(isNamed ? { names: mergeMentionedNames(talk) } : inOtherMoney(talk)),
    periods: mergePeriods(read, before),
    comparesTimes: read.comparesTimes || read.says.has('compare'),
    // An account such as "Petty cash ya Tunduma" has its own currency.
    currency: read.currency ?? (isOfBank ? undefined : before.currency),
    format: read.format ?? before.format,
    limit: read.limit ?? (isOfOthers && before.limit?.exactly ? undefined : before.limit),
    except: read.except.length > 0 ? read.except : (before.except ?? []),
    leftOut: read.leftOut.length > 0 ? read.leftOut : (before.leftOut ?? []),
    search: read.search ?? (isOfOthers ? undefined : before.search),
  };
};

/** Tried in this order, until one knows what is meant. */
const STEPS: readonly FollowUpStep[] = [
  completeNetSalaries,
  completeOtherRecords,
  completeTruckComparison,
  completeTripsToTown,
  onItsRoad,
  rejectTruckCount,
  completeLocationQuestion,
  completeListRequest,
  completeAllOfType,
  rejectUnclearListRow,
  completePhoneQuestion,
  completeTransferSides,
  completeJoiningDateQuestion,
  completeTripPeople,
  completeRelatedPerson,
  completeRecordOwners,
  completeSubjectDetails,
  somethingElse,
  sameWithChanges,
];

/**
 * Completes a message such as "and Twiga Tiles?" or "when did they pay?" with parts of the previous question. Null if
 * the message doesn't continue that question.
 */
export function withPreviousQuestion(
  read: UnderstoodRequest,
  before: PreviousQuestion | undefined,
): UnderstoodRequest | null {
  if (!before || read.left.length > 0) return null;
  const pointsBack = speaksOfBefore(read);
  // If only the company's server understood the previous message, we just know whom it named.
  if (before.says.length === 0 && !pointsBack && !isIncompleteQuestion(read)) return null;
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
