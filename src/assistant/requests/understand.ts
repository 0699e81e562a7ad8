import { countWord } from '@/core/money/numberWords';
import { type TextWord, textWords } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import { isHeldInRecords } from '../answers/records/tellRecords';
import { thisMonth } from '../language/askedPeriod';
import { literally } from '../language/phrases';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';
import { daysAsked } from './askedDays';
import { isVerb, meaningAt } from './askedWords';
import type { AssistantAction } from './assistantAction';
import { continued } from './continuedRequest';
import { addsToQuestion, asksToReach, isHalf, LABELS, NO_SUBJECT } from './followUp';
import { ofLastTold } from './lastTold';
import type { Meaning } from './meanings';
import { meantBefore } from './meantBefore';
import { type Care, findAnswer, type Weighed } from './question-frame/findAnswer';
import type { ReadRequest } from './readRequest';
import { settled } from './settledMeanings';
import { amongShown, costsOfTripsShown, isAmongShown } from './shownRows';
import { askedAgain, CHOOSES, topicOf } from './talkBefore';
import { isOfOneUnnamed, isOfUnnamedThing } from './unnamedSubject';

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
  asked: AskedBefore | undefined,
  care: Care = 'closely',
): Understood | null {
  const before = meantBefore(typed, asked);
  const read = asksToReach(typed, before);
  const costs = before && costsOfTripsShown(read, before);
  if (costs) return { ...costs, isCompleted: true };
  const wholes = withBefore(read, before);
  if (before && isAmongShown(read, before)) {
    const among = amongShown(read, before, wholes);
    return among && { ...among, isCompleted: true };
  }
  // "Pending?" below withdrawals asks for no requests.
  const isState = read.says.size > 0 && [...read.says].every((said) => CHOOSES.includes(said));
  const list = before?.shown && isState ? topicOf(askedAgain(read, before)) : undefined;
  for (const whole of wholes) {
    // What goes on for sure needs no closer row than what it was about.
    const isSure = read.pointsBack || whole.plates.length > read.plates.length;
    const completed =
      (list && whole.numbers.length === 0 && findAnswer(whole, 'loosely', list)) ||
      findAnswer(whole, isSure || countNamed(whole) > countNamed(read) ? 'loosely' : care);
    // A whole question needs nobody of whom it isn't known yet who he is.
    const alone = completed && 'unsure' in completed && before?.choices ? understand(typed, undefined, care) : null;
    if (completed) return alone ?? { found: completed, read: whole, isCompleted: true };
  }
  // "Bado ngapi?" below the salaries: each line tells how it stands, and nothing else is meant.
  const isOfStanding =
    before?.says.length &&
    countNamed(read) === 0 &&
    !before.says.some((said) => MOVED.includes(said)) &&
    [...read.says].every((said) => STANDS.includes(said));
  if (isOfStanding && [...read.says].some((said) => !NO_SUBJECT.includes(said))) {
    for (const whole of wholes) {
      const says = new Set([...whole.says].filter((said) => NO_SUBJECT.includes(said) || !STANDS.includes(said)));
      const found = findAnswer({ ...whole, says }, 'loosely');
      if (found) return { found, read: { ...whole, says }, isCompleted: true };
    }
    if (wholes.length > 0) return null;
  }
  // "Ngapi zimefika?" below one company's trucks is never about everybody's.
  const goesOn = (whole: ReadRequest) => countNamed(whole) > 0 && [...whole.says].some((said) => !read.says.has(said));
  const isOfOthers = wholes.some(goesOn) && countNamed(read) === 0;
  // "Wanadaiwa?" is about whoever was named before, and never about everybody.
  const isOfSomebody = read.pointsBack && [...read.says].every((said) => DOES.includes(said));
  if (before && countNamed(before) > 0 && isOfSomebody && countNamed(read) === 0) return null;
  // "Mteja ni nani na namba yake?" below one invoice asks for no list of customers.
  const isOfThing = before !== undefined && before.plates.length + before.numbers.length === 1;
  const asksWhose = isOfThing && read.says.has('who') && LABELS.some((label) => read.says.has(label));
  // "Mteja ameshalipa?" below one trip is about that customer.
  const isOfItsOwn = isOfThing && ONE_PARTY.test(read.words) && !ASKS_WHICH.test(read.words) && countNamed(read) === 0;
  if (isOfItsOwn) return null;
  if (isOfOthers || (asksWhose && wholes.some((whole) => countNamed(whole) > 0) && countNamed(read) === 0)) return null;
  // "La Mariam ni la nini?" is about something that was spoken of, whoever answered it.
  const isOfIt = OF_IT.test(read.words.trim());
  if (isOfIt && (!before?.says.length || ONLY.test(read.words) || read.says.has('where'))) return null;
  // "Na Lubumbashi?" below a price asks for the one there, and lists no trips.
  if (addsToQuestion(read) && [...read.says].every((said) => NO_SUBJECT.includes(said))) return null;
  const isOfUnnamed = before?.says.length ? isOfUnnamedThing(read) : isOfOneUnnamed(read);
  if (isOfUnnamed && countNamed(read) === 0) return null;
  const own = inSameDays(withThisMonth(withoutPointing(read)), before);
  if (read.left.length > 0 || own.says.has('that') || (!before?.says.length && isHalf(read))) return null;
  const found = findAnswer(own, care);
  return found && { found, read: own, isCompleted: false };
}

/** "Baobab walilipa invoice zipi?" below the payments of a day is about these. */
function inSameDays(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const periods = daysAsked(read, before);
  if (!before || periods.length === read.periods.length) return read;
  const list = topicOf(read);
  return list !== undefined && list === topicOf(askedAgain(read, before)) ? { ...read, periods } : read;
}

/** "Zimepanda kuliko mwezi uliopita?" holds this month against it. */
function withThisMonth(read: ReadRequest): ReadRequest {
  const [month, another] = read.periods;
  // "Linganisha Kigali na Lusaka mwezi wa tisa" holds these against each other.
  if (!month || another || !read.says.has('compare') || countNamed(read) > 1) return read;
  const now = thisMonth();
  const isEarlier = month.from.endsWith('-01') && month.from < month.to && month.to < now.from;
  return isEarlier ? { ...read, periods: [month, now], comparesTimes: true } : read;
}

const ONE_PARTY = /\b(?:mteja|customer|client|supplier|mmiliki|owner)\b/i;
const ASKS_WHICH = /\b(?:gani|yupi|ipi|which|each|kila)\b/i;
/** How much of something is paid, and how much is left. */
const STANDS: readonly Meaning[] = ['paid', 'unpaid', 'half', 'balance', ...NO_SUBJECT];

/** Of what came and went, nothing is left to pay. */
const MOVED: readonly string[] = ['received', 'wentOut', 'movements', 'transfers'];

/** What somebody does, without a word for what it is about. */
const DOES: readonly Meaning[] = ['owed', 'owing', 'received', 'paidOut', 'income', ...NO_SUBJECT];

const THESE = /^\W*(?:hizi|hii|hawa|huyu|ile|zile|wale|hiyo|hizo|these|those|this)\s+\w/i;

/** "Hizi gari zilizochelewa": it says itself which ones it means. */
function withoutPointing(read: ReadRequest): ReadRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const subjects = [...says].filter((said) => !NO_SUBJECT.includes(said));
  return THESE.test(read.words) && subjects.length > 1 ? { ...read, says, pointsBack: false } : read;
}

const THEIR_SUM =
  /^\W*(?:na\s+)?(?:jumla|total)\s+(?:yao|zao|yake hao|of them|of these)(?:\s+ni)?(?:\s+(?:\w*ngapi|kiasi gani))?\W*$/i;

const countNamed = ({ names, plates, numbers }: Pick<AskedBefore, 'names' | 'plates' | 'numbers'> | ReadRequest) =>
  names.length + plates.length + numbers.length;

/** What the message may mean behind the one before it. */
function withBefore(read: ReadRequest, before: AskedBefore | undefined): readonly ReadRequest[] {
  // "Jumla yao?" below the largest or the last few: no answer adds them up.
  const isOfFew = before?.says.includes('last') === true && (before.shown?.lines.length ?? 0) > 1;
  if ((isOfFew || before?.says.includes('most')) && THEIR_SUM.test(read.words)) return [];
  const { wholes, isMeant } = ofLastTold(read, before);
  const goneOn = continued(read, before) ?? [];
  return isMeant ? [...wholes, goneOn].flat() : [goneOn, ...wholes].flat();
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
  const ofSpaced = spaced && (await heldInRecords(spaced, before, turn));
  if (ofSpaced) return ofSpaced;
  const number = left.find((word) => NUMBER.test(word));
  if (number) {
    const others = left.filter((word) => word !== number);
    const calledBy = (written: string) => heldInRecords(withNumber(read, written, number, others), before, turn);
    const ofNumber = await calledBy(number);
    if (ofNumber) return ofNumber;
    // "Tairi 315"
    const ofText = { ...withoutAmount(read, number), left: [], search: left };
    const inText = await heldInRecords(ofText, before, turn);
    // "368 ya Jengo" is HC-0368.
    const whole = inText ?? (await calledBy(number.padStart(DIGITS, '0')));
    if (whole) return whole;
  }
  const { amounts } = read;
  const [amount, another] = amounts;
  const written = amounts.map(({ from, to }) => words.slice(from, to));
  const search = left.filter((word) => !written.includes(word));
  const isSought = search.every((word) => word.length >= SHORTEST_SOUGHT && !isVerb(word) && !countWord(word));
  // "Hela ya tairi kuukuu": nobody buys these.
  const isOfOldThings = read.says.has('money') && left.some((word) => /^(?:kuukuu|chakavu)$/.test(word));
  const isSale = read.says.has('income') || (read.says.has('received') && left.length > 0) || isOfOldThings;
  const goods = isSale ? COST_TYPES.filter((type) => read.says.has(type)) : [];
  if (left.length + goods.length === 0 || search.length > MOST_SOUGHT || !isSought || another) return null;
  const currency = amount?.currency === 'USD' ? ({ currency: 'USD' } as const) : {};
  const limit = amount?.value ? { exactly: amount.value, name: written.join(), ...currency } : read.limit;
  // "Ile ya Twiga ya 17m imelipwa?" asks about the invoice, and not for payments of so much.
  const isOfInvoice =
    read.says.has('paid') && read.names.every(({ meant }) => meant.every(({ kind }) => kind === 'customer'));
  const says = amount && isOfInvoice ? new Set([...read.says, 'invoices' as const]) : read.says;
  const sought = search.length > 0 ? withEither(search, words) : undefined;
  const rest = { ...read, says, left: [], amounts: [], limit, search: sought };
  const ofAmount = amount?.value === null ? null : await heldInRecords(rest, before, turn);
  if (ofAmount) return ofAmount;
  // "Uniform zimegharimu nini?" may be a cost of offices, or one of each month, and "hospitali za owners" their own.
  const isOfOwners = says.has('owners') || isOfOwner(read);
  const costs = isOfOwners ? (['personal'] as const) : isOfCosts(read) ? (['office', 'monthly'] as const) : [];
  for (const cost of search.length > 0 ? costs : []) {
    const ofOthers = { ...rest, says: settled(words, new Set([...says, cost])) };
    const found = await heldInRecords(ofOthers, before, turn);
    if (found) return found;
  }
  // "Matairi chakavu yameingiza ngapi?": they were sold, and cost nothing.
  const isGoods = ({ word }: TextWord) => goods.some((type) => type === meaningAt([word])?.says);
  const sold = textWords(words).filter(isGoods);
  if (sold.length > 0) {
    // "Used" tells how they were.
    const others = [...says].filter((said) => !['income', 'expenses', ...goods].includes(said));
    const ofSale = {
      ...rest,
      says: new Set([...others, 'movements', 'received'] as const),
      search: [...(sought ?? []), ...sold.map(({ word }) => word)],
    };
    const found = await heldInRecords(ofSale, before, turn);
    if (found) return found;
  }
  if (!amount) return null;
  // "Deni lao ni dola 27,550, sio?" only guesses how much it is.
  if (GUESSES.test(words) && search.length === 0)
    return understand({ ...read, left: [], amounts: [] }, before, 'loosely');
  // "Tairi ya 12.00" is called so.
  return heldInRecords({ ...rest, limit: read.limit, search: left }, before, turn);
}

/** "Nassoro Nyerenda hospitali katumia ngapi?" */
const isOfOwner = ({ names }: ReadRequest) =>
  names.length > 0 && names.every(({ meant }) => meant.every(({ kind }) => kind === 'owner'));

/** "Umeme na maji": either of them. */
function withEither(search: readonly string[], words: string): readonly string[] {
  const sought: string[] = [];
  for (const [at, word] of search.entries()) {
    const [before, next] = [search[at - 1] ?? '', word].map(literally);
    const isOther = new RegExp(`\\b${before}(?:\\s*,\\s*|\\s+(?:na|and|au|or)\\s+)${next}\\b`, 'i').test(words);
    sought.push(isOther ? `${sought.pop()}/${word}` : word);
  }
  return sought;
}

export const GUESSES = /\b(?:sio|siyo|si ndio|right|correct|ni kweli)\W*$/i;
/** "Umeme okt ngapi?" asks for a cost, too. */
const isOfCosts = ({ says, periods }: ReadRequest) =>
  (['expenses', 'paid', 'unpaid', 'paidOut', 'owing'] as const).some((said) => says.has(said)) ||
  (says.size + periods.length > 0 && [...says].every((said) => said === 'count' || said === 'amount'));

const LETTERS_AND_DIGITS = /\b([a-z]{2,3})[\s-]?(\d{1,4})\b/gi;
const DIGITS = 4;

/** "Pr 16", "inv hl 347": in the records they are PR-0016 and HL-0347. */
export function spacedNumber(read: ReadRequest): ReadRequest | null {
  for (const [, letters = '', digits = ''] of read.words.matchAll(LETTERS_AND_DIGITS)) {
    const parts = [letters.toLowerCase(), digits];
    // "So" is also English.
    const isOneWord = read.left.includes(parts.join(''));
    if (!isOneWord && !parts.every((part) => read.left.includes(part) || part === 'so')) continue;
    const number = `${letters.toUpperCase()}-${digits.padStart(DIGITS, '0')}`;
    const left = read.left.filter((word) => ![...parts, parts.join('')].includes(word));
    return withNumber(read, number, digits, left);
  }
  return null;
}

/** "1095" may be a trip, or an invoice. */
const NUMBER = /^\d{3,5}(?:-\d)?$/;

/** What it names by that number needs nobody who was spoken of before. */
function withNumber(read: ReadRequest, number: string, typed: string, left: readonly string[]): ReadRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  return { ...withoutAmount(read, typed), left, says, pointsBack: false, numbers: [...read.numbers, number] };
}

function withoutAmount(read: ReadRequest, number: string): ReadRequest {
  return { ...read, amounts: read.amounts.filter(({ from, to }) => read.words.slice(from, to) !== number) };
}

/** Whatever the message goes on with, what it seeks has to be sought there: the last order is none of "12.00" tyres. */
const seeksStill = ({ search, limit }: ReadRequest, whole: ReadRequest) =>
  (!search || whole.search !== undefined) && (!limit || whole.limit !== undefined);

async function heldInRecords(
  read: ReadRequest,
  before: AskedBefore | undefined,
  { options }: Turn,
): Promise<Understood | null> {
  const understood = understand(read, before, 'loosely');
  const action = understood && 'action' in understood.found ? understood.found.action : undefined;
  if (!understood || !action || !('about' in action) || !seeksStill(read, understood.read)) return null;
  const about = action.about === 'invoice' ? 'invoices' : action.about;
  return (await isHeldInRecords({ ...action, about }, options.token ?? '')) ? understood : null;
}

export const TELLS: readonly AssistantAction['kind'][] = ['tell_records', 'truck_location', 'ops_brief', 'ceo_intel'];
