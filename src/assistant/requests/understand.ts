import { countWord } from '@/core/money/numberWords';
import { textWords } from '@/records/matching/mentions';
import { isHeldInRecords } from '../answers/records/tellRecords';
import { thisMonth } from '../language/askedPeriod';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';
import { isVerb } from './askedWords';
import type { AssistantAction } from './assistantAction';
import { continued } from './continuedRequest';
import { aboutTold, addsToQuestion, asksToReach, isHalf, isOfToldNumber, LABELS, NO_SUBJECT } from './followUp';
import { type Care, findAnswer, type Weighed } from './question-frame/findAnswer';
import type { ReadRequest } from './readRequest';
import { FOLLOWS } from './talkBefore';
import { isOfOneUnnamed, isOfUnnamedThing, namesSubject } from './unnamedSubject';

export interface Understood {
  readonly found: Weighed;
  readonly read: ReadRequest;
  /** By what was said before, and not by the message alone. */
  readonly isCompleted: boolean;
}

/** "Ya staff tu" */
const ONLY = /\b(?:tu|pekee|only)\W*$/i;
const OF_IT = /^(?:(?:na|ni)\s+)?[ywzl]a\s/i;

/** The message as a whole request: by itself, or with what was said before it. */
export function understand(
  typed: ReadRequest,
  before: AskedBefore | undefined,
  care: Care = 'closely',
): Understood | null {
  const read = asksToReach(typed, before);
  const isWhole = before !== undefined && standsAlone(read, before);
  const wholes = isWhole && !ASKS_HALF.test(read.words) ? [] : withBefore(read, before);
  for (const whole of wholes) {
    // What goes on for sure needs no closer row than what it was about.
    const isSure = !isWhole && (read.pointsBack || countNamed(whole) > countNamed(read));
    const completed = findAnswer(whole, isSure ? 'loosely' : care);
    if (completed) return { found: completed, read: whole, isCompleted: true };
  }
  if (isWhole) return understand(read, undefined, care);
  // "Ngapi zimefika?" below one company's trucks is never about everybody's.
  const goesOn = (whole: ReadRequest) => countNamed(whole) > 0 && [...whole.says].some((said) => !read.says.has(said));
  const isOfOthers = wholes.some(goesOn) && countNamed(read) === 0;
  if (isOfOthers || (before && isOfItsOwn(read, before))) return null;
  // "La Mariam ni la nini?" is about something that was spoken of, whoever answered it.
  const isOfIt = OF_IT.test(read.words.trim());
  if (isOfIt && (!before?.says.length || ONLY.test(read.words) || read.says.has('where'))) return null;
  if (!before?.says.length && addsToQuestion(read) && read.says.size === 0) return null;
  const isOfUnnamed = before?.says.length ? isOfUnnamedThing(read) : isOfOneUnnamed(read);
  if (isOfUnnamed && countNamed(read) === 0) return null;
  const own = withThisMonth(withoutPointing(read));
  if (read.left.length > 0 || own.says.has('that') || (!before?.says.length && isHalf(read))) return null;
  const found = findAnswer(own, care);
  return found && { found, read: own, isCompleted: false };
}

/** As clearly as a noun calls an answer. */
const CALLED = 2;

/** "Trela gani?", "invoice ngapi?", "gari gani imelipa zaidi?": half a question, where the one before can tell it. */
const ASKS_HALF = /^\W*(?:\S+ (?:gani|ngapi|nani|ipi)|which \S+)(?: .*\b(?:zaidi|nyingi|most))?\W*$/i;

/** "Ile ya Thomas", "zipi haziko safarini", "wote wa mafuta", "ngapi kati ya hizo": some of those that were told. */
const OF_THOSE = /^\W*(?:[iuy]pi|yupi|zipi|yapi|lipi|ngapi|ile|lile|zile|yale|wale|wote|zote|yote)\b/i;

/** "Lori ngapi tuna?", "HL-0359 imelipwa?": a question with a subject of its own, whatever was asked before it. */
function standsAlone(read: ReadRequest, before: AskedBefore): boolean {
  const typed = read.words.trim();
  const isPart = read.says.has('last') || FOLLOWS.test(typed) || OF_THOSE.test(typed) || isOfItsOwn(read, before);
  // "Faida ya mwezi huu", "breakdown zipi bado ziko open": a noun beside its days, or how it stands
  const said = [...read.says].filter((meaning) => !NO_SUBJECT.includes(meaning)).length + read.periods.length;
  const isNamed =
    namesSubject(read) || read.numbers.length > 0 || (said > 1 && (findAnswer(read)?.weight ?? 0) >= CALLED);
  return isNamed && !(isPart || read.pointsBack || read.left.length > 0 || !typed.includes(' '));
}

/** "Zimepanda kuliko mwezi uliopita?" holds this month against it. */
function withThisMonth(read: ReadRequest): ReadRequest {
  const [month, another] = read.periods;
  if (!month || another || !read.says.has('compare')) return read;
  const now = thisMonth();
  const isEarlier = month.from.endsWith('-01') && month.from < month.to && month.to < now.from;
  return isEarlier ? { ...read, periods: [month, now], comparesTimes: true } : read;
}

const ONE_PARTY = /\b(?:mteja|customer|client|supplier|mmiliki|owner|dereva|driver)\b/i;
const ASKS_WHICH = /\b(?:gani|yupi|ipi|which|each|kila)\b/i;

/** "Mteja ni nani?", "mteja ameshalipa?" below one trip: about that customer, and nobody else. */
function isOfItsOwn(read: ReadRequest, { plates, numbers }: AskedBefore): boolean {
  const isOfOne = plates.length + numbers.length === 1 && countNamed(read) === 0;
  return isOfOne && ONE_PARTY.test(read.words) && !ASKS_WHICH.test(read.words);
}

const THESE = /^\W*(?:hizi|hii|hawa|huyu|ile|zile|wale|hiyo|hizo|these|those|this)\s+\w/i;

/** "Hizi gari zilizochelewa": it says itself which ones it means. */
function withoutPointing(read: ReadRequest): ReadRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const subjects = [...says].filter((said) => !NO_SUBJECT.includes(said));
  return THESE.test(read.words) && subjects.length > 1 ? { ...read, says, pointsBack: false } : read;
}

const THEIR_SUM = /^\W*(?:na\s+)?(?:jumla|total)\s+(?:yao|zao|yake hao|of them|of these)\W*$/i;

const countNamed = ({ names, plates, numbers }: Pick<AskedBefore, 'names' | 'plates' | 'numbers'> | ReadRequest) =>
  names.length + plates.length + numbers.length;

/** What the message may mean behind the one before it. */
function withBefore(read: ReadRequest, before: AskedBefore | undefined): readonly ReadRequest[] {
  // "Jumla yao?" below the largest few: no answer adds them up.
  if (before?.says.includes('most') && THEIR_SUM.test(read.words)) return [];
  const told = aboutTold(read, before);
  // "Mteja wake nani?", and then "anadaiwa kiasi gani?" is about that customer, not the truck.
  const isOfPerson =
    !read.says.has('where') &&
    !isOfUnnamedThing(read) &&
    !before?.names.length &&
    !before?.numbers.length &&
    LABELS.some((label) => before?.says.includes(label)) &&
    !LABELS.some((label) => read.says.has(label));
  // "Imelipwa?" below the last invoice, "gharama zake?" below a trip: that one is meant.
  const isOfOne = before !== undefined && isOfToldNumber(read, before);
  const candidates = isOfPerson || isOfOne ? [...told, continued(read, before)] : [continued(read, before), ...told];
  return candidates.filter((whole) => whole !== null);
}

const MOST_SOUGHT = 3;
const SHORTEST_SOUGHT = 3;

/**
 * "Nani ameomba matumizi ya welding gas?", "ile ya 17.68m": words that nobody knows, but the records that the rest of the
 * question speaks of.
 */
export async function understandWithRecords(
  turn: Turn,
  read: ReadRequest,
  before: AskedBefore | undefined,
): Promise<Understood | null> {
  const { left, words } = read;
  const spaced = spacedNumber(read);
  const ofSpaced = spaced && (await heldInRecords(understand(spaced, before, 'loosely'), turn));
  if (ofSpaced) return ofSpaced;
  const number = left.find((word) => NUMBER.test(word));
  if (number) {
    const asked = { ...read, left: left.filter((word) => word !== number), numbers: [...read.numbers, number] };
    const ofNumber = await heldInRecords(understand(withoutAmount(asked, number), before, 'loosely'), turn);
    if (ofNumber) return ofNumber;
    // "Tairi 315"
    const ofText = { ...withoutAmount(read, number), left: [], search: left };
    const inText = await heldInRecords(understand(ofText, before, 'loosely'), turn);
    if (inText) return inText;
  }
  const { amounts } = read;
  const [amount, another] = amounts;
  const written = amounts.map(({ from, to }) => words.slice(from, to));
  const search = left.filter((word) => !written.includes(word));
  const isSought = search.every((word) => word.length >= SHORTEST_SOUGHT && !isVerb(word) && !countWord(word));
  if (left.length === 0 || search.length > MOST_SOUGHT || !isSought || another) return null;
  const currency = amount?.currency === 'USD' ? ({ currency: 'USD' } as const) : {};
  const limit = amount?.value ? { exactly: amount.value, name: written.join(), ...currency } : read.limit;
  // "Ile ya Twiga ya 17m imelipwa?" asks about the invoice, and not for payments of so much.
  const isOfInvoice =
    read.says.has('paid') && read.names.every(({ meant }) => meant.every(({ kind }) => kind === 'customer'));
  const says = amount && isOfInvoice ? new Set([...read.says, 'invoices' as const]) : read.says;
  const rest = { ...read, says, left: [], amounts: [], limit, search: search.length > 0 ? search : undefined };
  const ofAmount = amount?.value === null ? null : await heldInRecords(understand(rest, before, 'loosely'), turn);
  if (ofAmount) return ofAmount;
  // "Uniform zimegharimu nini?" may be a cost of offices, or one of each month.
  for (const cost of isOfCosts(says) && search.length > 0 ? (['office', 'monthly'] as const) : []) {
    const ofOthers = { ...rest, says: new Set([...says, cost]) };
    const found = await heldInRecords(understand(ofOthers, before, 'loosely'), turn);
    if (found) return found;
  }
  if (!amount) return null;
  // "Deni lao ni dola 27,550, sio?" only guesses how much it is.
  if (GUESSES.test(words) && search.length === 0)
    return understand({ ...read, left: [], amounts: [] }, before, 'loosely');
  // "Tairi ya 12.00" is called so.
  const called = textWords(left.join(' ')).map(({ word }) => word);
  return heldInRecords(understand({ ...rest, limit: read.limit, search: called }, before, 'loosely'), turn);
}

const GUESSES = /\b(?:sio|siyo|si ndio|right|correct|ni kweli)\W*$/i;
const isOfCosts = (says: ReadRequest['says']) =>
  (['expenses', 'paid', 'unpaid', 'paidOut', 'owing'] as const).some((said) => says.has(said));

const LETTERS_AND_DIGITS = /\b([a-z]{2,3})[\s-]?(\d{1,4})\b/gi;
const DIGITS = 4;

/** "Pr 16", "inv hl 347": in the records they are PR-0016 and HL-0347. */
function spacedNumber(read: ReadRequest): ReadRequest | null {
  for (const [, letters = '', digits = ''] of read.words.matchAll(LETTERS_AND_DIGITS)) {
    const parts = [letters.toLowerCase(), digits];
    if (!parts.every((part) => read.left.includes(part))) continue;
    const number = `${letters.toUpperCase()}-${digits.padStart(DIGITS, '0')}`;
    const left = read.left.filter((word) => !parts.includes(word));
    return { ...withoutAmount(read, digits), left, numbers: [...read.numbers, number] };
  }
  return null;
}

/** "1095" may be a trip, or an invoice. */
const NUMBER = /^\d{3,5}(?:-\d)?$/;

function withoutAmount(read: ReadRequest, number: string): ReadRequest {
  return { ...read, amounts: read.amounts.filter(({ from, to }) => read.words.slice(from, to) !== number) };
}

async function heldInRecords(understood: Understood | null, { options }: Turn): Promise<Understood | null> {
  const action = understood && 'action' in understood.found ? understood.found.action : undefined;
  if (!action || !('about' in action)) return null;
  const about = action.about === 'invoice' ? 'invoices' : action.about;
  return (await isHeldInRecords({ ...action, about }, options.token ?? '')) ? understood : null;
}

export const TELLS: readonly AssistantAction['kind'][] = ['tell_records', 'truck_location', 'ops_brief', 'ceo_intel'];
