import { readCountWord } from '@/core/money/numberWords';
import { findWordPositions } from '@/records/matching/mentions';
import { isFoundInRecords } from '../answers/records/recordTopicHandlers';
import { currentMonthPeriod } from '../language/periodRanges';
import type { PreviousQuestion } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';
import type { AssistantAction } from './assistantAction';
import { withPreviousQuestion } from './continuedRequest';
import {
  completeWithLastAnswer,
  convertToContactQuestion,
  isAboutLastRecord,
  isIncompleteQuestion,
  isQuestionAddition,
  NO_SUBJECT,
  PERSON_ROLE_MEANINGS,
} from './followUp';
import { FOLLOW_UP_WORDS } from './followUpContext';
import { findAnswer, type MatchStrictness, type WeightedAnswer } from './question-frame/findAnswer';
import type { UnderstoodRequest } from './readRequest';
import { isAboutOneUnnamedThing, isAboutUnnamedThing, mentionsSubject } from './unnamedSubject';
import { isVerb } from './wordMeanings';

export interface UnderstoodMessage {
  readonly found: WeightedAnswer;
  readonly read: UnderstoodRequest;
  /** True if the previous question completed the message. */
  readonly isCompleted: boolean;
}

/** "Ya staff tu" (only the staff's) */
const ONLY = /\b(?:tu|pekee|only)\W*$/i;
const OF_IT = /^(?:(?:na|ni)\s+)?[ywzl]a\s/i;

/** Finds the answer to a message, either alone or together with the previous question. */
export function understandWithPreviousQuestion(
  typed: UnderstoodRequest,
  before: PreviousQuestion | undefined,
  care: MatchStrictness = 'closely',
): UnderstoodMessage | null {
  const read = convertToContactQuestion(typed, before);
  const isWhole = before !== undefined && standsAlone(read, before);
  const wholes = isWhole && !ASKS_HALF.test(read.words) ? [] : withBefore(read, before);
  for (const whole of wholes) {
    // If the message surely continues the previous question, a looser match is enough.
    const isSure = !isWhole && (read.pointsBack || countNamed(whole) > countNamed(read));
    const completed = findAnswer(whole, isSure ? 'loosely' : care);
    if (completed) return { found: completed, read: whole, isCompleted: true };
  }
  if (isWhole) return understandWithPreviousQuestion(read, undefined, care);
  // "How many have arrived?" after one company's trucks is never answered with all trucks.
  const goesOn = (whole: UnderstoodRequest) =>
    countNamed(whole) > 0 && [...whole.says].some((said) => !read.says.has(said));
  const isOfOthers = wholes.some(goesOn) && countNamed(read) === 0;
  if (isOfOthers || (before && isOfItsOwn(read, before))) return null;
  // "La Mariam ni la nini?" (what is Mariam's for?) is about something mentioned before, even if another stage answered
  // that.
  const isOfIt = OF_IT.test(read.words.trim());
  if (isOfIt && (!before?.says.length || ONLY.test(read.words) || read.says.has('where'))) return null;
  if (!before?.says.length && isQuestionAddition(read) && read.says.size === 0) return null;
  const isOfUnnamed = before?.says.length ? isAboutUnnamedThing(read) : isAboutOneUnnamedThing(read);
  if (isOfUnnamed && countNamed(read) === 0) return null;
  const own = withThisMonth(withoutPointing(read));
  if (read.left.length > 0 || own.says.has('that') || (!before?.says.length && isIncompleteQuestion(read))) return null;
  const found = findAnswer(own, care);
  return found && { found, read: own, isCompleted: false };
}

/** Weight of an answer that a noun asks for. */
const CALLED = 2;

/** Half a question that the previous one may complete, such as "which trailer?". */
const ASKS_HALF = /^\W*(?:\S+ (?:gani|ngapi|nani|ipi)|which \S+)(?: .*\b(?:zaidi|nyingi|most))?\W*$/i;

/** Chooses some records of the previous answer, as in "zipi haziko safarini?" (which ones aren't on a trip?). */
const OF_THOSE = /^\W*(?:[iuy]pi|yupi|zipi|yapi|lipi|ngapi|ile|lile|zile|yale|wale|wote|zote|yote)\b/i;

/** True for a question with its own subject, such as "Is HL-0359 paid?". */
function standsAlone(read: UnderstoodRequest, before: PreviousQuestion): boolean {
  const typed = read.words.trim();
  const isPart =
    read.says.has('last') || FOLLOW_UP_WORDS.test(typed) || OF_THOSE.test(typed) || isOfItsOwn(read, before);
  // A noun with a period or a state, as in "this month's profit"
  const said = [...read.says].filter((meaning) => !NO_SUBJECT.includes(meaning)).length + read.periods.length;
  const isNamed =
    mentionsSubject(read) || read.numbers.length > 0 || (said > 1 && (findAnswer(read)?.weight ?? 0) >= CALLED);
  return isNamed && !(isPart || read.pointsBack || read.left.length > 0 || !typed.includes(' '));
}

/** "Are they higher than last month?" compares with this month. */
function withThisMonth(read: UnderstoodRequest): UnderstoodRequest {
  const [month, another] = read.periods;
  if (!month || another || !read.says.has('compare')) return read;
  const now = currentMonthPeriod();
  const isEarlier = month.from.endsWith('-01') && month.from < month.to && month.to < now.from;
  return isEarlier ? { ...read, periods: [month, now], comparesTimes: true } : read;
}

const ONE_PARTY = /\b(?:mteja|customer|client|supplier|mmiliki|owner|dereva|driver)\b/i;
const ASKS_WHICH = /\b(?:gani|yupi|ipi|which|each|kila)\b/i;

/** "Has the customer paid?" after one trip is only about the customer of that trip. */
function isOfItsOwn(read: UnderstoodRequest, { plates, numbers }: PreviousQuestion): boolean {
  const isOfOne = plates.length + numbers.length === 1 && countNamed(read) === 0;
  return isOfOne && ONE_PARTY.test(read.words) && !ASKS_WHICH.test(read.words);
}

const THESE = /^\W*(?:hizi|hii|hawa|huyu|ile|zile|wale|hiyo|hizo|these|those|this)\s+\w/i;

/** "These late trucks" says itself which ones are meant. */
function withoutPointing(read: UnderstoodRequest): UnderstoodRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const subjects = [...says].filter((said) => !NO_SUBJECT.includes(said));
  return THESE.test(read.words) && subjects.length > 1 ? { ...read, says, pointsBack: false } : read;
}

const THEIR_SUM = /^\W*(?:na\s+)?(?:jumla|total)\s+(?:yao|zao|yake hao|of them|of these)\W*$/i;

const countNamed = ({
  names,
  plates,
  numbers,
}: Pick<PreviousQuestion, 'names' | 'plates' | 'numbers'> | UnderstoodRequest) =>
  names.length + plates.length + numbers.length;

/** Ways to complete a message with the previous question and its answer, the likeliest first. */
function withBefore(read: UnderstoodRequest, before: PreviousQuestion | undefined): readonly UnderstoodRequest[] {
  // "Total of these?" after the largest few: no answer adds up only these.
  if (before?.says.includes('most') && THEIR_SUM.test(read.words)) return [];
  const told = completeWithLastAnswer(read, before);
  // "How much does he owe?" after "who is its customer?" is about the customer, not the truck.
  const isOfPerson =
    !read.says.has('where') &&
    !isAboutUnnamedThing(read) &&
    !before?.names.length &&
    !before?.numbers.length &&
    PERSON_ROLE_MEANINGS.some((label) => before?.says.includes(label)) &&
    !PERSON_ROLE_MEANINGS.some((label) => read.says.has(label));
  // "Is it paid?" after the last invoice is about that invoice.
  const isOfOne = before !== undefined && isAboutLastRecord(read, before);
  const candidates =
    isOfPerson || isOfOne
      ? [...told, withPreviousQuestion(read, before)]
      : [withPreviousQuestion(read, before), ...told];
  return candidates.filter((whole) => whole !== null);
}

const MOST_SOUGHT = 3;
const SHORTEST_SOUGHT = 3;

/** Answers questions with unknown words or amounts if the records contain them, as in "who asked for welding gas?" */
export async function understandWithRecords(
  turn: Turn,
  read: UnderstoodRequest,
  before: PreviousQuestion | undefined,
): Promise<UnderstoodMessage | null> {
  const { left, words } = read;
  const spaced = spacedNumber(read);
  const ofSpaced = spaced && (await heldInRecords(understandWithPreviousQuestion(spaced, before, 'loosely'), turn));
  if (ofSpaced) return ofSpaced;
  const number = left.find((word) => NUMBER.test(word));
  if (number) {
    const asked = { ...read, left: left.filter((word) => word !== number), numbers: [...read.numbers, number] };
    const ofNumber = await heldInRecords(
      understandWithPreviousQuestion(withoutAmount(asked, number), before, 'loosely'),
      turn,
    );
    if (ofNumber) return ofNumber;
    // In "tyre 315", the number is part of the item's name.
    const ofText = { ...withoutAmount(read, number), left: [], search: left };
    const inText = await heldInRecords(understandWithPreviousQuestion(ofText, before, 'loosely'), turn);
    if (inText) return inText;
  }
  const { amounts } = read;
  const [amount, another] = amounts;
  const written = amounts.map(({ from, to }) => words.slice(from, to));
  const search = left.filter((word) => !written.includes(word));
  const isSought = search.every((word) => word.length >= SHORTEST_SOUGHT && !isVerb(word) && !readCountWord(word));
  if (left.length === 0 || search.length > MOST_SOUGHT || !isSought || another) return null;
  const currency = amount?.currency === 'USD' ? ({ currency: 'USD' } as const) : {};
  const limit = amount?.value ? { exactly: amount.value, name: written.join(), ...currency } : read.limit;
  // "Is Twiga's one of 17m paid?" asks about an invoice, not about a payment of 17m.
  const isOfInvoice =
    read.says.has('paid') && read.names.every(({ meant }) => meant.every(({ kind }) => kind === 'customer'));
  const says = amount && isOfInvoice ? new Set([...read.says, 'invoices' as const]) : read.says;
  const rest = { ...read, says, left: [], amounts: [], limit, search: search.length > 0 ? search : undefined };
  const ofAmount =
    amount?.value === null ? null : await heldInRecords(understandWithPreviousQuestion(rest, before, 'loosely'), turn);
  if (ofAmount) return ofAmount;
  // "What did uniforms cost?" may be about office costs or monthly expenses.
  for (const cost of isOfCosts(says) && search.length > 0 ? (['office', 'monthly'] as const) : []) {
    const ofOthers = { ...rest, says: new Set([...says, cost]) };
    const found = await heldInRecords(understandWithPreviousQuestion(ofOthers, before, 'loosely'), turn);
    if (found) return found;
  }
  if (!amount) return null;
  // In "deni lao ni dola 27,550, sio?" (their debt is 27,550 dollars, isn't it?), the amount is only a guess.
  if (GUESSES.test(words) && search.length === 0)
    return understandWithPreviousQuestion({ ...read, left: [], amounts: [] }, before, 'loosely');
  // In "the 12.00 tyre", the number is part of the item's name.
  const called = findWordPositions(left.join(' ')).map(({ word }) => word);
  return heldInRecords(
    understandWithPreviousQuestion({ ...rest, limit: read.limit, search: called }, before, 'loosely'),
    turn,
  );
}

const GUESSES = /\b(?:sio|siyo|si ndio|right|correct|ni kweli)\W*$/i;
const isOfCosts = (says: UnderstoodRequest['says']) =>
  (['expenses', 'paid', 'unpaid', 'paidOut', 'owing'] as const).some((said) => says.has(said));

const LETTERS_AND_DIGITS = /\b([a-z]{2,3})[\s-]?(\d{1,4})\b/gi;
const DIGITS = 4;

/** Reads "Pr 16" as PR-0016, and "inv hl 347" as HL-0347. */
function spacedNumber(read: UnderstoodRequest): UnderstoodRequest | null {
  for (const [, letters = '', digits = ''] of read.words.matchAll(LETTERS_AND_DIGITS)) {
    const parts = [letters.toLowerCase(), digits];
    if (!parts.every((part) => read.left.includes(part))) continue;
    const number = `${letters.toUpperCase()}-${digits.padStart(DIGITS, '0')}`;
    const left = read.left.filter((word) => !parts.includes(word));
    return { ...withoutAmount(read, digits), left, numbers: [...read.numbers, number] };
  }
  return null;
}

/** A number such as 1095 may be a trip or an invoice. */
const NUMBER = /^\d{3,5}(?:-\d)?$/;

function withoutAmount(read: UnderstoodRequest, number: string): UnderstoodRequest {
  return { ...read, amounts: read.amounts.filter(({ from, to }) => read.words.slice(from, to) !== number) };
}

async function heldInRecords(
  understood: UnderstoodMessage | null,
  { options }: Turn,
): Promise<UnderstoodMessage | null> {
  const action = understood && 'action' in understood.found ? understood.found.action : undefined;
  if (!action || !('about' in action)) return null;
  const about = action.about === 'invoice' ? 'invoices' : action.about;
  return (await isFoundInRecords({ ...action, about }, options.token ?? '')) ? understood : null;
}

export const ANSWER_ACTION_KINDS: readonly AssistantAction['kind'][] = [
  'tell_records',
  'truck_location',
  'ops_brief',
  'ceo_intel',
];
