import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { askedWithout, namesPart, withLeftOut } from '@/assistant/requests/left-out/askedWithout';
import { withoutTakenBack } from '@/assistant/requests/left-out/takenBack';
import { openRequest } from '@/assistant/requests/pages-forms/openRequest';
import { isOfNow } from '@/assistant/requests/reader/askedDays';
import { limitsAmount } from '@/assistant/requests/reader/askedLimits';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import type { CompanyName, Mention } from '@/records/matching/mentions';
import { tellsPosition } from '../../actions/positionReport';
import { isTown } from '../../answers/logistics/places';
import { parseCeoIntelRequest } from '../../answers/questions/ceoIntelRequest';
import { asksToHandOut } from '../../exports/handOutRequest';
import { asksToWrite, hasQuestionWord } from '../../language/questionTests';
import { isAnythingOpen } from '../../turn/draftSlots';
import { createTurn, type Turn } from '../../turn/turn';
import { isHalf, NO_SUBJECT } from '../followUp';
import type { Meaning } from '../meanings';
import { askedApart } from '../question-frame/askedApart';
import { askedIfBothSo } from '../question-frame/bothSo';
import { claimAsked } from '../question-frame/claimOfPayment';
import { limitsNext, withDayOfTale } from '../question-frame/clauses';
import { countedParts } from '../question-frame/countedParts';
import { findAnswer } from '../question-frame/findAnswer';
import { isOfThingTold } from '../question-frame/lastSentence';
import { isStaff, ofThingTold, ofWhoeverAsks, withNameTold } from '../question-frame/namedInTale';
import { tellsPaid } from '../question-frame/story';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { SENDS } from '../talkBefore';
import { understand } from '../understand';
import { partedFromAsker } from './asker';
import { withoutLooks } from './fileLooks';
import { withComparedParts, withoutNumbers } from './numbered';
import { withPointedAt } from './pointedAt';
import { withoutPurpose } from './purposeBehind';
import { withoutColleague } from './teller';
import { withToldHere } from './toldHere';
import { type AskedAround, askedBeforeStory, waysAsked } from './waysAsked';
import { withoutMeeting } from './whenNeeded';

const countNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length;

/** "Which number is it?" needs what was told before it. */
const isWhole = (read: ReadRequest) =>
  !isHalf(read) &&
  (countNamed(read) > 0 || (!read.pointsBack && [...read.says].some((said) => !NO_SUBJECT.includes(said))));

const DAYS_AHEAD = 7;
/** "Nataka kuandaa ripoti ya Novemba, nipe gharama" asks for those of then, "nataka kuwalipa leo, …" for what they are owed. */
const isOfThen = ({ from, to }: Period) => to < businessDay() || to > addCalendarDays(from, DAYS_AHEAD);

const isDriver = ({ kind }: CompanyName) => kind === 'driver';
const isParty = (name: Mention) =>
  name.meant.length === 1 && !isStaff(name) && name.meant.every(({ kind }) => !isPlace(kind) && kind !== 'job');
const spokenOfIn = ({ plates, numbers, names }: ReadRequest) => [
  ...plates,
  ...numbers,
  ...names.filter(isParty).flatMap(({ meant }) => meant.map(({ name }) => name)),
];

const OWED: readonly Meaning[] = ['owing', 'owed', 'debt'];
/** "Hawatoi tairi. Tunadaiwa kiasi gani na Kibaha?": whoever is owed, all of it is meant. */
const asksAllOwed = ({ says, names }: ReadRequest) =>
  OWED.some((said) => says.has(said)) && names.some((name) => isParty(name) && !name.meant.some(isDriver));

/** "Zaidi ya milioni 2", "kwa oda za Novemba, …": with it, a story says which records are meant. */
export const limitsRecords = (told: ReadRequest): boolean =>
  Boolean(told.limit || told.format) || told.except.length + told.leftOut.length > 0 || limitsNext(told);

/** Does a story choose what is asked for: by a limit, a kind of cost, or somebody whom the question leaves out? */
function choosesInStory(told: ReadRequest, read: ReadRequest): boolean {
  const isOfTrip = told.says.has('thisTrip') && !read.says.has('thisTrip');
  const asked = spokenOfIn(read);
  // Whose invoice or truck it is, its number tells.
  const isOfRecord = read.numbers.length + read.plates.length > 0;
  const isOfOthers = !isOfRecord && spokenOfIn(told).some((one) => !asked.includes(one));
  // "Gari moja limeharibika Iringa, ni lipi?"
  const isOfBroken = told.says.has('broken') && !read.says.has('broken');
  return (
    isOfTrip || isOfBroken || limitsRecords(told) || (isOfThingTold(told, read) && !asksAllOwed(read)) || isOfOthers
  );
}

/** Does the question hold all that its story wants to see? */
const answersToo = (read: ReadRequest, seen: ReadRequest) =>
  countNamed(seen) === 0 && [...seen.says].every((said) => read.says.has(said) || NO_SUBJECT.includes(said));

/** "Tuna hela ngapi kwao na order zipi hatujalipa": each part needs the story for itself. */
const asksMore = (words: string) => words.split(/\s(?:na|and)\s|[?;.]\s/i).filter(hasQuestionWord).length > 1;

/**
 * "Nataka kuandaa ripoti ya Novemba, nipe gharama", "wametuma pesa leo, wametulipa kiasi gani?": the days of the story are
 * those of the question.
 */
export function isOfDaysTold(read: ReadRequest, told: Pick<ReadRequest, 'periods' | 'says'>): boolean {
  const asksWhen = read.says.has('when') || read.says.has('howLong');
  const isOfPayment = read.says.has('received') && tellsPaid(told);
  return read.periods.length === 0 && !asksWhen && told.periods.some((period) => isOfPayment || isOfThen(period));
}

/** Is it understood to its last word, and would the story change nothing of it? */
function isAskedAlone(read: ReadRequest, told: ReadRequest): boolean {
  const isAnswered =
    openRequest(read) !== null ||
    findAnswer(read) !== null ||
    parseCeoIntelRequest(read.words)?.topic === 'free_trucks';
  return read.left.length === 0 && isAnswered && !asksMore(read.words) && !choosesInStory(told, read);
}

const MONEY = /(?<!\p{L})(?:dola|dollars?|usd|shilingi|shillings?|tzs|tsh)(?!\p{L})/iu;

const OF_ONE_PERSON = /(?<!\p{L})(?:s?he|his|her|him|[ywzl]ake)(?!\p{L})/iu;

/** Whoever works here only tells of others, unless "he" stands below many: "Thomas called me about his, why does he …?" */
const onlyTells = (name: Mention, asked: string, { session }: Turn) =>
  isStaff(name) && !((session.conversationMemory.lastAsked?.shown?.lines.length ?? 0) > 1 && OF_ONE_PERSON.test(asked));

/** "Lucy needs her own notes beside each line, so make an Excel of this list": it goes on with the answer above, and not with the story. */
function goesOnWithTalk(read: ReadRequest, told: ReadRequest, turn: Turn): boolean {
  const { lastAsked } = turn.session.conversationMemory;
  // "Wanasema Rusumo hawaipitishi, karatasi zake ziko sawa?": below one truck, that is where it stands.
  const isThere = ({ from, to }: Mention) => lastAsked?.plates.length === 1 && isTown(told.words.slice(from, to));
  const isOfOthers =
    told.plates.length + told.numbers.length > 0 ||
    told.names.some((name) => !onlyTells(name, read.words, turn) && !isThere(name));
  if (!lastAsked?.says.length || isOfOthers || read.left.length > 0 || countNamed(read) > 0) return false;
  const isSentAlready = SENDS.some((said) => told.says.has(said));
  return (
    (!isSentAlready && asksToHandOut(read.words)) ||
    (read.pointsBack && understand(read, lastAsked)?.isCompleted === true)
  );
}

/** The question of a message as it stands by itself, with the name that only its story has; null where it needs more of that. */
async function questionIn(turn: Turn, way: AskedAround): Promise<string | null> {
  const { asked, around, isSure, isBehindStory, isSentence, seen } = way;
  const [story, first] = [await readPart(turn, around), await readPart(turn, asked)];
  if (seen && !answersToo(first, await readPart(turn, seen))) return null;
  // "Anahitaji na za shilingi, kila moja ina ngapi?"
  if (MONEY.test(around) && !first.currency) return null;
  if (!isSure && goesOnWithTalk(first, story, turn)) return asked;
  const question = withPointedAt(asked, first, around, story);
  const read = question === asked ? first : await readPart(turn, question);
  // Below an answer, "Peter anauliza dereva wake ni nani" goes on with that one.
  const told = turn.session.conversationMemory.lastAsked
    ? { ...story, names: story.names.filter((name) => !onlyTells(name, asked, turn)) }
    : story;
  const whole = { ...told, words: around };
  const asking = { ...read, words: question };
  const named = withNameTold(asking, whole) ?? (isSentence ? ofThingTold(asking, told) : null);
  const isAlone = isWhole(read) && (countNamed(read) > 0 || countNamed(told) === 0);
  const isOfDays = isOfDaysTold(read, told) && !(isBehindStory && isOfNow(read));
  if (!isSure && ((!named && !isAlone) || isOfDays)) return null;
  const bare = named ? await readPart(turn, named) : read;
  const { lastAsked } = turn.session.conversationMemory;
  // "Thomas called me about his, why does he need that much?" is asked of his row above.
  const isOfRowAbove = named !== null && told.names.some(isStaff) && understand(bare, lastAsked)?.isCompleted === true;
  if (isBehindStory && !isOfRowAbove && !isAskedAlone(bare, story)) return null;
  return named ?? ofWhoeverAsks(asking, told);
}

/** What is asked, without who asks it and why. A name or place that only these have stays where the question points at it. */
export async function withBareQuestion(whole: Turn): Promise<Turn> {
  const { session, options } = whole;
  const about = options.token && !isAnythingOpen(session) ? await withoutColleague(whole) : whole.words;
  const typed = about === whole.words ? whole : createTurn(about, session, options);
  if (options.token && !isAnythingOpen(session) && (await countedParts(typed))) return typed;
  const claim = isAnythingOpen(session) ? null : claimAsked(typed.words);
  if (claim) return createTurn(claim, session, options);
  const said = withDayOfTale(withComparedParts(typed.words));
  // "1. diesel 2. tairi" may tell the lines of what is open.
  const asked = hasMoney(said) || isAnythingOpen(session) ? said : withoutNumbers(said);
  // Of "ni nani anatudai... samahani, tunayemdai?", neither half asks by itself.
  const words = hasQuestionWord(asked) && !isAnythingOpen(session) ? withoutTakenBack(asked) : asked;
  const turn = words === typed.words ? typed : createTurn(words, session, options);
  const isReport = tellsPosition(words) && partedFromAsker(words) === null;
  if (!options.token || isReport || (hasMoney(words) && !limitsAmount(words)) || asksToWrite(words)) return turn;
  const purposeless = isAnythingOpen(session) ? null : await withoutPurpose(turn);
  if (purposeless !== null) return createTurn(purposeless, session, options);
  const without = isAnythingOpen(session) ? null : await askedWithout(turn);
  if (without) {
    const { words: bare } = await withBareQuestion(createTurn(without.asked, session, options));
    return createTurn(withLeftOut(bare, without.out), session, options);
  }
  // Neither of two questions tells why the other is asked.
  if (await askedApart(turn)) return turn;
  if (partedFromAsker(words) === null && (await askedIfBothSo(turn))) return turn;
  const question = withToldHere(withoutLooks(withoutMeeting(words)));
  for (const way of waysAsked(question)) {
    // What is told beside a draft is about that.
    const bare = way.isBehindStory && isAnythingOpen(session) ? null : await questionIn(turn, way);
    if (bare !== null) return createTurn(bare, session, options);
  }
  return question === words ? turn : createTurn(question, session, options);
}

/** "…, kuna kazi ya yard": the question of a message that nobody understands, without what is told behind it. */
export async function questionBeforeStory(turn: Turn): Promise<string | null> {
  const { asked, around } = askedBeforeStory(turn.words) ?? {};
  if (!asked || !around) return null;
  const [read, told] = [await readPart(turn, asked), await readPart(turn, around)];
  // What an answer to both would heed chooses among the records.
  const mayChoose = told.says.size > 0 && findAnswer({ ...read, says: new Set([...read.says, ...told.says]) }) !== null;
  return !mayChoose && !namesPart(told) && isWhole(read) && isAskedAlone(read, told) ? asked : null;
}
