import type { NamedEntity } from '@/records/matching/mentions';
import { readTripNumber } from '../answers/records/expenses';
import { isWritingRequest } from '../language/questionChecks';
import type { ConversationMemory, PreviousQuestion } from '../turn/conversationMemory';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import type { UnderstoodRequest } from './readRequest';

export const PARTY_TYPE_MEANINGS: readonly Meaning[] = ['customers', 'suppliers', 'banks', 'owners', 'drivers'];

/** Meanings that say who somebody is. */
export const PERSON_ROLE_MEANINGS: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'drivers'];
/** Meanings that ask something, but don't say about what. */
export const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'mail', 'whatsapp', 'file'];

/** True if `meant` has this name, and no other of the same kind. */
function isOneOf(meant: readonly NamedEntity[], taken: NamedEntity): boolean {
  return (
    meant.some(({ kind, name }) => kind === taken.kind && name === taken.name) &&
    !meant.some(({ kind, name }) => kind === taken.kind && name !== taken.name)
  );
}

/**
 * What the next message can refer to. If a name fits several records, such as an owner who also drives, `taken` says
 * which one the answer was about.
 */
export function buildPreviousQuestion(
  read: UnderstoodRequest,
  taken: PreviousQuestion['names'] = [],
): PreviousQuestion {
  const asked = [...read.says].filter((meaning) => meaning !== 'that');
  const [number] = read.numbers;
  const ofNumber: readonly Meaning[] = number ? [/^so/i.test(number) ? 'orders' : 'invoices'] : [];
  return {
    says: asked.length > 0 ? asked : ofNumber,
    // "Bado iko Kasumulu?" (is it still in Kasumulu?) is about the truck, so the town isn't remembered.
    names: read.names.flatMap(({ meant, also = [] }) => {
      const [first, another] = meant;
      // "QIM's trucks" means the company QIM TRANSPORT, not the supplier QIM.
      const one = taken.find((name) => isOneOf([...meant, ...also], name)) ?? (another ? undefined : first);
      // "Petty cash" stands for two accounts. Both are remembered, for "which has more?".
      const all = taken.filter(({ kind, name }) => meant.some((each) => each.kind === kind && each.name === name));
      return (one && all.length < 2 ? [one] : all).filter(({ kind }) => !(read.plates.length > 0 && isPlace(kind)));
    }),
    plates: read.plates,
    numbers: read.numbers,
    periods: read.periods,
    currency: read.currency,
    format: read.format,
    limit: read.limit,
    except: read.except,
    leftOut: read.leftOut,
    search: read.search,
  };
}

const HALF = /^(?:na|and)\s|\s(?:tu|pekee|peke yake|only)\W*$/i;
const LONGEST_HALF = 3;

/** True for half a question, such as "and the suppliers?", which needs the previous one. */
export function isIncompleteQuestion({ words, names, plates, periods }: UnderstoodRequest): boolean {
  const isShort = words.trim().split(/\s+/).length <= LONGEST_HALF;
  return isShort && HALF.test(words.trim()) && names.length + plates.length + periods.length === 0;
}

const ADDS = /^\W*(?:na|and|vipi|what about|how about)\s+\S+(?:\s+\S+){0,3}\W*$|^\W*\S+(?:\s+\S+)?\s+je\W*$/i;
const ASKS: readonly string[] = ['which', 'who', 'count', 'amount', 'that'];

/** True for an addition to the previous question, such as "and Tunduma?". */
export function isQuestionAddition({ words, says, names, plates, periods }: UnderstoodRequest): boolean {
  const isWhole = [...says].some((said) => !ASKS.includes(said)) && names.length + plates.length + periods.length > 0;
  return ADDS.test(words) && !/\d/.test(words) && !isWhole;
}

const BY_SERVER = ['ask_question', 'smart_query', 'research_query'];

/** Asks about one of the things mentioned before, as in "which one is cheaper?" */
const CHOOSES =
  /^\W*(?:(?:na|ni|and|so)\s+)?(?:[iuy]pi|yupi|zipi|yapi|lipi|(?:ile|lile|zile|yale|wale) [ywzl]a|which (?:one|of (?:them|these|those)))\b/i;

/** A name with a question mark, such as "Carriers?" */
const isOnlyName = ({ words, says, names }: UnderstoodRequest) =>
  says.size === 0 && names.length === 1 && words.endsWith('?');

/**
 * True for texts to write, and for follow-ups to a question that the company's server has answered. Both go to the
 * server.
 */
export function needsServerAnswer(
  read: UnderstoodRequest,
  { lastActionKind = '', lastAsked }: ConversationMemory,
): boolean {
  // "Do they owe us?", when we don't know who "they" are.
  const isOfUnknown = read.pointsBack && lastAsked === undefined;
  const goesOn = isQuestionAddition(read) || CHOOSES.test(read.words) || isOnlyName(read) || isOfUnknown;
  return isWritingRequest(read.words) || (BY_SERVER.includes(lastActionKind) && goesOn);
}

/** The person, company or truck named in a message for the company's server, so that "their debt?" can follow. */
export function readOnlySubject({ names, plates }: UnderstoodRequest): PreviousQuestion | undefined {
  const one = names.flatMap(({ meant }) => (meant.length === 1 ? meant.filter(({ kind }) => !isPlace(kind)) : []));
  if (one.length + plates.length !== 1) return undefined;
  return { says: [], names: one, plates, numbers: [], periods: [] };
}

const isAsking = (said: string) => [...ASKS, 'when', 'last', 'howLong'].includes(said) && said !== 'who';

/**
 * What the next message can refer to, after one that wasn't answered here. Half a question keeps the subject before it.
 */
export function readFollowUpSubject(
  read: UnderstoodRequest,
  before: PreviousQuestion | undefined,
): PreviousQuestion | undefined {
  // Another stage answers this question, but "za HARBO tu?" (only HARBO's?) can still follow it.
  if (read.left.length === 0 && !read.pointsBack && read.says.size > 1) return buildPreviousQuestion(read);
  const asksMore = read.left.length === 0 && (read.pointsBack || isIncompleteQuestion(read)) && !read.says.has('who');
  // "Mara ya mwisho kuonekana lini?" (when last seen?) has one unknown word, but no subject of its own.
  const goesOn = asksMore || (read.left.length === 1 && read.says.size > 0 && [...read.says].every(isAsking));
  if (!before || !goesOn || read.names.length + read.plates.length > 0) return readOnlySubject(read);
  return before.names.length + before.plates.length === 1
    ? { ...before, says: [], numbers: [], periods: [] }
    : undefined;
}

const ADDRESS = /^(?:na\s+)?(?:e-?mail|barua pepe)(\s+(?:yao|yake))?\W*$/i;
const NUMBER = /^(?:na\s+|(?:ni|m)?pe\s+)?(?:namba|number)(?:\s+(?:basi|tu|tafadhali|please))?\W*$/i;
const PEOPLE: readonly string[] = [...PARTY_TYPE_MEANINGS, 'contact', 'call', 'staff'];

/** Turns "na email yao?" (and their email?) and "namba?" (the number?) into a question for contact details. */
export function convertToContactQuestion(
  read: UnderstoodRequest,
  before: PreviousQuestion | undefined,
): UnderstoodRequest {
  const address = ADDRESS.exec(read.words.trim());
  const isOfPeople = before?.says.some((said) => PEOPLE.includes(said)) === true;
  const asks = address ? address[1] !== undefined || before?.says.includes('contact') : NUMBER.test(read.words.trim());
  if (!before || !asks || !(address?.[1] || isOfPeople)) return read;
  return { ...read, says: new Set(['contact']), isByMail: false, pointsBack: true };
}

/** Costs and income of a single trip can be found by its number. */
const OF_TRIP: readonly Meaning[] = ['expenses', 'income', 'profit', 'loss', 'invoices'];
const OF_ITSELF: readonly Meaning[] = ['paid', 'unpaid', 'balance', 'trucks', 'when', 'late'];
const RANKS = ['last', 'most', 'least', 'longest'];
const OF_ALL = /\b(?:wote|zote|yote|all|total|tuna\w*|tume\w*|we|\w*ngapi)\b/i;
const FEW_WORDS = 3;

/** "Ni ya kampuni ipi?" (which company's is it?) */
export const OWNERSHIP_QUESTION = /^(?:\w*ngapi\s+)?ni\s+[ywzl]a\b/i;

/** True if the question is about the record in the previous answer, as in "is it paid?" after the last invoice. */
export function isAboutLastRecord(
  { words, says, periods, pointsBack }: UnderstoodRequest,
  before: PreviousQuestion,
): boolean {
  const subject = [...says].filter((said) => !ASKS.includes(said));
  if (before.told?.numbers.length !== 1 || subject.length === 0 || periods.length > 0) return false;
  const isBare = words.trim().split(/\s+/).length <= FEW_WORDS && !OF_ALL.test(words) && subject.length === 1;
  const isOfTrip = subject.some((said) => OF_TRIP.includes(said)) && before.says.some((said) => !RANKS.includes(said));
  const isOfItself =
    before.says.some((said) => RANKS.includes(said)) && subject.every((said) => OF_ITSELF.includes(said));
  return (isOfTrip && (isBare || pointsBack)) || (isOfItself && (pointsBack || OWNERSHIP_QUESTION.test(words.trim())));
}

const OF_TRUCK: readonly Meaning[] = ['where', 'drivers', 'owners', 'trailers'];
const OF_THING = /^\W*(?:na\s+)?(?:i|li|ki)(?:ko|po|na|me|li)/i;

/**
 * Completes a question such as "his number?" with whoever or whatever the previous answer was about. Try the results in
 * this order.
 */
export function completeWithLastAnswer(
  read: UnderstoodRequest,
  before: PreviousQuestion | undefined,
): readonly UnderstoodRequest[] {
  const { told } = before ?? {};
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  const isOfOne = before !== undefined && isAboutLastRecord(read, before);
  if (!told || isNamed || !(read.pointsBack || isOfOne) || read.left.length > 0) return [];
  const says: ReadonlySet<Meaning> = new Set([...read.says].filter((said) => said !== 'that'));
  const own = { ...read, says, pointsBack: false };
  const ofNames = told.names.map((name) => ({ ...own, names: [{ from: 0, to: 0, meant: [name] }] }));
  const ofPlates = told.plates.slice(0, 1).map((plate) => ({ ...own, plates: [plate] }));
  const ofNumbers = told.numbers.slice(0, 1).map((number) => ({ ...own, numbers: [number] }));
  // The costs and the invoice of a trip may be recorded on its other leg.
  if (isOfOne)
    return ofNumbers.map((whole) => ({
      ...whole,
      numbers: whole.numbers.map((own) => (/^\d/.test(own) ? readTripNumber(own) : own)),
    }));
  // "Iko kwenye dola ngapi?" (how many dollars is it at?) asks about the invoice, not about its customer.
  if (OF_THING.test(read.words) && !says.has('where')) return [...ofNumbers, ...ofPlates, ...ofNames];
  return [
    // Questions for a place, driver, owner or trailer are about the truck first, then about the person.
    ...(OF_TRUCK.some((said) => says.has(said)) ? [...ofPlates, ...ofNames] : [...ofNames, ...ofPlates]),
    ...ofNumbers,
  ];
}
