import { countWord } from '@/core/money/numberWords';
import { type NameKind, textWords } from '@/records/matching/mentions';
import { isHeldInRecords } from '../answers/records/tellRecords';
import { companyNames, itemNames, makeNames, placeNames, staffNames } from '../lists/companyNames';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';
import { isVerb } from './askedWords';
import type { AssistantAction } from './assistantAction';
import { continued } from './continuedRequest';
import { ALL_ROWS, CLOSE_ROWS, type Found, findAnswer } from './findAnswer';
import { aboutTold, addsToQuestion, asksToReach, isHalf, isOfFirstTold, isOfToldNumber } from './followUp';
import { type ReadRequest, readRequest } from './readRequest';
import { IS_TOLD, LABELS, NO_SUBJECT, questionInStory } from './storyQuestion';
import { isOfOneUnnamed, isOfUnnamedThing } from './unnamedSubject';

export interface Understood {
  readonly found: Found;
  readonly read: ReadRequest;
  /** By what was said before, and not by the message alone. */
  readonly isCompleted: boolean;
}

/** "Ya staff tu" */
const ONLY = /\b(?:tu|pekee|only)\W*$/i;
const OF_IT = /^(?:(?:na|ni)\s+)?[ywzl]a\s/i;

/** The message as a whole request: by itself, or with what was said before it. */
export function understand(typed: ReadRequest, before: AskedBefore | undefined, rows = CLOSE_ROWS): Understood | null {
  const read = asksToReach(typed, before);
  const wholes = withBefore(read, before);
  for (const whole of wholes) {
    // What goes on for sure needs no closer row than what it was about.
    const isSure = read.pointsBack || whole.plates.length > read.plates.length;
    const completed = findAnswer(whole, isSure || countNamed(whole) > countNamed(read) ? ALL_ROWS : rows);
    if (completed) return { found: completed, read: whole, isCompleted: true };
  }
  // "Ngapi zimefika?" below one company's trucks is never about everybody's.
  const goesOn = (whole: ReadRequest) => countNamed(whole) > 0 && [...whole.says].some((said) => !read.says.has(said));
  const isOfOthers = wholes.some(goesOn) && countNamed(read) === 0;
  // "Mteja ni nani na namba yake?" below one invoice asks for no list of customers.
  const isOfThing = before !== undefined && before.plates.length + before.numbers.length === 1;
  const asksWhose = isOfThing && read.says.has('who') && LABELS.some((label) => read.says.has(label));
  if (isOfOthers || (asksWhose && wholes.some((whole) => countNamed(whole) > 0) && countNamed(read) === 0)) return null;
  // "La Mariam ni la nini?" is about something that was spoken of, whoever answered it.
  const isOfIt = OF_IT.test(read.words.trim());
  if (isOfIt && (!before?.says.length || ONLY.test(read.words) || read.says.has('where'))) return null;
  if (!before?.says.length && addsToQuestion(read) && read.says.size === 0) return null;
  const isOfUnnamed = before?.says.length ? isOfUnnamedThing(read) : isOfOneUnnamed(read);
  if (isOfUnnamed && countNamed(read) === 0) return null;
  const own = withoutPointing(read);
  if (read.left.length > 0 || own.says.has('that') || (!before?.says.length && isHalf(read))) return null;
  const found = findAnswer(own, rows);
  return found && { found, read: own, isCompleted: false };
}

const THESE = /^\W*(?:hizi|hii|hawa|huyu|ile|zile|wale|hiyo|hizo|these|those|this)\s+\w/i;

/** "Hizi gari zilizochelewa": it says itself which ones it means. */
function withoutPointing(read: ReadRequest): ReadRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const subjects = [...says].filter((said) => !NO_SUBJECT.includes(said));
  return THESE.test(read.words) && subjects.length > 1 ? { ...read, says, pointsBack: false } : read;
}

const THEIR_SUM = /^\W*(?:na\s+)?(?:jumla|total)\s+(?:yao|zao|yake hao|of them|of these)\W*$/i;

const countNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length;

/** What the message may mean behind the one before it. */
function withBefore(read: ReadRequest, before: AskedBefore | undefined): readonly ReadRequest[] {
  // "Jumla yao?" below the largest few: no answer adds them up.
  if (before?.says.includes('most') && THEIR_SUM.test(read.words)) return [];
  const told = aboutTold(read, before);
  // "Mteja wake nani?", and then "anadaiwa kiasi gani?" is about that customer, not the truck.
  const isOfPerson =
    !read.says.has('where') &&
    !before?.names.length &&
    !before?.numbers.length &&
    LABELS.some((label) => before?.says.includes(label)) &&
    !LABELS.some((label) => read.says.has(label));
  // "Imelipwa?" below the last invoice, "gharama zake?" below a trip: that one is meant.
  const isOfOne = before !== undefined && (isOfToldNumber(read, before) || isOfFirstTold(read, before));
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
  const number = left.find((word) => NUMBER.test(word));
  if (number) {
    const asked = { ...read, left: left.filter((word) => word !== number), numbers: [...read.numbers, number] };
    const ofNumber = await heldInRecords(understand(withoutAmount(asked, number), before, ALL_ROWS), turn);
    if (ofNumber) return ofNumber;
    // "Tairi 315"
    const ofText = { ...withoutAmount(read, number), left: [], search: left };
    const inText = await heldInRecords(understand(ofText, before, ALL_ROWS), turn);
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
  const ofAmount = amount?.value === null ? null : await heldInRecords(understand(rest, before, ALL_ROWS), turn);
  if (ofAmount || !amount) return ofAmount;
  // "Tairi ya 12.00" is called so.
  const called = textWords(left.join(' ')).map(({ word }) => word);
  return heldInRecords(understand({ ...rest, limit: read.limit, search: called }, before, ALL_ROWS), turn);
}

/** "1095" may be a trip, or an invoice. */
const NUMBER = /^\d{3,5}(?:-\d)?$/;

function withoutAmount(read: ReadRequest, number: string): ReadRequest {
  return { ...read, amounts: read.amounts.filter(({ from, to }) => read.words.slice(from, to) !== number) };
}

async function heldInRecords(understood: Understood | null, { options }: Turn): Promise<Understood | null> {
  const action = understood && 'action' in understood.found ? understood.found.action : undefined;
  return action && 'about' in action && (await isHeldInRecords(action, options.token ?? '')) ? understood : null;
}

/** Why somebody asks is no part of the question. */
const REASON =
  /[\s,.]+(?:(?<=,\s*)(?:nataka|tunataka) (?:ku|ni|tu)(?:m|wa)?(?:lip|pig|pang|jib|elez|ongel)|ni(?:m|wa)(?:tumie|jibu|patie|pelekee|ambie|eleze|pigie)\b|ili\b|maa?na|kabla (?:sija|haja|hatuja)|before (?:i|we)\b|kwa sababu(?! ya\b)|kwasababu(?! ya\b)|kwani|because|so that|so i can|naona|nadhani|i think|i guess).*$/is;

/** "Ni kweli au ananidanganya?" asks about what was said before it. */
const IS_TRUE =
  /[\s,.]+(?:(?:hebu\s+)?(?:cheki|angalia)\s+)?(?:kama\s+)?(?:hii\s+|hiyo\s+)?ni kweli(?:\s+au\s.*)?\W*$/is;
/** What somebody only guesses may name a wrong one. */
const GUESS = /^[\s,.]*(?:naona|nadhani|i think|i guess)\b/i;

/** The question of a message that also tells why it is asked, or what happened before. */
export async function askedInStory(turn: Turn, read: ReadRequest): Promise<Understood | null> {
  if (read.left.length === 0 && ![REASON, IS_TRUE, IS_TOLD].some((told) => told.test(read.words))) return null;
  const isOf = (kind: NameKind) => read.names.some(({ meant }) => meant.some((name) => name.kind === kind));
  const lists = [
    companyNames,
    placeNames,
    ...(isOf('employee') ? [staffNames] : []),
    ...(isOf('item') ? [itemNames] : []),
    ...(isOf('make') ? [makeNames] : []),
  ];
  const known = (await Promise.all(lists.map((names) => names(turn)))).flat();
  const asked = read.words.replace(REASON, '').replace(IS_TRUE, '');
  const reason = readRequest(read.words.slice(asked.length), known);
  const typed = readRequest(asked, known);
  // "Engine oil ngapi, kwa sababu fundi anataka …": whoever has named what is meant may name others in the reason.
  const isSure = countNamed(reason) === 0 || countNamed(typed) > 0 || GUESS.test(reason.words);
  const question = asked !== read.words && isSure ? typed : null;
  const inStory =
    question &&
    (understand(question, undefined) ?? questionInStory(question, known) ?? understand(question, undefined, ALL_ROWS));
  const whole = inStory ?? questionInStory(read, known);
  return whole && { ...whole, isCompleted: true };
}

export const TELLS: readonly AssistantAction['kind'][] = ['tell_records', 'truck_location', 'ops_brief', 'ceo_intel'];
