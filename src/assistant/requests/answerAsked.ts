import { isSmallTalk } from '@/assistant/language/beside-requests/greetings';
import { chitchatReplyMessage } from '@/assistant/language/beside-requests/smallTalk';
import { reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import { namedBack } from '@/assistant/reading/words-left/namedBack';
import { hearsChoices } from '@/assistant/requests/answer-checks/choicesHeard';
import { answerClaimOfWhose } from '@/assistant/requests/answer-checks/claimOfWhose';
import { agreeOnCount } from '@/assistant/requests/answer-checks/countAgreed';
import {
  dayMeant,
  doubtsAnswer,
  moneyWonderedAt,
  wondersHowOften,
} from '@/assistant/requests/answer-checks/doubtedAnswer';
import { tellIfHeld } from '@/assistant/requests/answer-checks/holdsThatToo';
import { asksForPartsTold, isToldAgain, NO_REASON, NOTHING_AHEAD } from '@/assistant/requests/answer-checks/toldAgain';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import { missesWhatIsWanted } from '@/assistant/requests/answer-checks/wantedTold';
import { whatIsMeant } from '@/assistant/requests/left-out/whatIsMeant';
import { understandWithRecords } from '@/assistant/requests/name-lookup/soughtInRecords';
import { askWhich, withChosen } from '@/assistant/requests/name-lookup/whichOne';
import { bareModule, nextPage, openRequest } from '@/assistant/requests/pages-forms/openRequest';
import { pageMeant, pageWanted } from '@/assistant/requests/pages-forms/pageWanted';
import { tableAsked } from '@/assistant/requests/question-frame/tableAsked';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { askedOfEach, askedOfRoad, asksOthers } from '@/assistant/requests/rows-shown/askedOfEach';
import { pickedByWord } from '@/assistant/requests/rows-shown/pickedRows';
import { listOfAllThose } from '@/assistant/requests/rows-shown/restOfList';
import { pointsAtShown } from '@/assistant/requests/rows-shown/rowsPointedAt';
import { allAskedAgain, answerEach, ofEach } from '@/assistant/requests/several-questions/answerEach';
import { askedIn } from '@/assistant/requests/several-questions/askedInParts';
import { answerInOneFile, bothInOneFile } from '@/assistant/requests/several-questions/inOneFile';
import {
  answerApart,
  answerBothSo,
  answerEither,
  answerOfBothBefore,
  answerWithAddition,
} from '@/assistant/requests/several-questions/severalAnswers';
import { asksForLanguage, asksWhatYouDo, ONE_LANGUAGE } from '@/assistant/requests/small-talk/aboutAssistant';
import {
  behindRemark,
  HEARD,
  hasAlready,
  LISTENS,
  NOT_WRITTEN,
  remarkIn,
  replyToRemark,
  tellsOfTrip,
} from '@/assistant/requests/small-talk/remarks';
import { tellToday } from '@/assistant/requests/small-talk/todayAsked';
import { isOfListAbove } from '@/assistant/requests/spoken-of/listPassedBy';
import { meantBefore } from '@/assistant/requests/spoken-of/meantBefore';
import { askedOfAll } from '@/assistant/requests/spoken-of/narrowed';
import { ofThoseSpokenOf } from '@/assistant/requests/spoken-of/ofThoseSpokenOf';
import { asksToHandOut } from '../exports/handOutRequest';
import { answerAsFile } from '../exports/listAsFile';
import { ASKS_IF_BOOKED, hasQuestionWord } from '../language/questionTests';
import type { AskedBefore } from '../turn/conversationMemory';
import { withAnswerAtHand } from '../turn/handOut';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { confirmOrRun } from './answerRequest';
import { askedOfStory, isAnswerOf } from './asked-around/askedOfStory';
import { withoutTeller } from './asked-around/teller';
import type { AssistantAction } from './assistantAction';
import { answerInOrder } from './list-above/orderOf';
import { workOnListAbove } from './list-above/workOnListAbove';
import { isMeaning } from './meanings';
import { asksTwice } from './question-frame/asksTwice';
import { paperOfClaim } from './question-frame/claimOfPapers';
import { figureOfClaim, openOfClaim, paymentOfClaim } from './question-frame/claimOfPayment';
import { enoughFor } from './question-frame/enoughFor';
import { findAnswer } from './question-frame/findAnswer';
import { questionBehindTale, restOfTale } from './question-frame/lastSentence';
import { questionBeforeTale } from './question-frame/questionBeforeTale';
import { questionsOf } from './question-frame/questions';
import { spentFromAccount } from './question-frame/spentFromAccount';
import { isOnlyGreeting, readAsked, withoutSeeking } from './readAsked';
import { readPlainly } from './readMessage';
import { type ReadRequest, readRequest } from './readRequest';
import { onlyGuessesMoney, run } from './runAsked';
import { settled } from './settled/settledMeanings';
import { askedAgain, NO_SUBJECT } from './talkBefore';
import { understand } from './understand';

const ONE =
  /^\W*(?:mteja|customer|client|dereva|driver|supplier|mmiliki|owner|trela|trailer|lori|gari|truck|route|njia|safari|trip)\W*$/i;
/** "Deni", below a customer */
const DEBT = /^\W*(?:ma)?deni\W*$|^\W*debts?\W*$/i;
/** "Ya suppliers" and "mteja?" go on with what was asked, and open nothing. */
const JOINS = /^(?:na|and|[ywzl]a)\b|\?$/i;

const UNWRITTEN = /: haijaandikwa$/;
const OF_ROW = ['owners', 'drivers', 'customers', 'suppliers', 'who'] as const;

/** "Mbona mara tatu siku moja?", "mbona shilingi?": the rows at which somebody wonders; undefined where nobody does. */
async function answerWonder(turn: Turn, before?: AskedBefore): Promise<AssistantTurnResult | null | undefined> {
  const { words } = turn;
  const money = before && moneyWonderedAt(words);
  if (money) {
    const told = await answerAsked({ ...turn, words: `za ${money} tu` });
    return told && { ...told, message: `${NO_REASON}.\n\n${told.message}` };
  }
  const repeated = wondersHowOften(words);
  if (repeated === null) return undefined;
  const rows = await (repeated ? answerAsked({ ...turn, words: repeated }) : before && answerChosen(turn, before));
  const day = repeated && rows ? dayMeant(words, rows.session.lastDataSnapshot?.rows ?? []) : undefined;
  const told = (day && (await answerAsked({ ...turn, words: `${repeated} ${day}` }))) || rows;
  return told ? { ...told, message: `${NO_REASON}: hakiki kama kuna iliyorudiwa.\n\n${told.message}` } : null;
}

const WILL = /^(?:i|zi|ya|li|ki|vi|u)ta\p{L}{3,}$/iu;
/** "Itapanda Januari?": what will be of it, only a verb says, and no record. */
const asksWhatWillBe = ({ left }: ReadRequest) => left.length > 0 && left.every((word) => WILL.test(word));

/** "Mbona kubwa hivyo?", "itapanda Januari?": no record says why, or what will be, and what they do say stands below that. */
export async function answerUnwritten(turn: Turn, read: ReadRequest): Promise<AssistantTurnResult | null> {
  const { lastAsked, rowsTold } = turn.session.conversationMemory;
  const before = lastAsked?.answered ? lastAsked : rowsTold;
  const isOfFuture = asksWhatWillBe(read);
  const isOfReason = read.says.has('why') && read.left.length === 0;
  const said = isOfFuture ? { ...read, periods: [], pointsBack: true } : read;
  if (!before || !(isOfFuture || isOfReason) || !isOfListAbove(said, before)) return null;
  const asked = settled(
    read.words,
    new Set([...before.says.filter(isMeaning), ...(isOfReason ? ['why' as const] : [])]),
  );
  const told = await answerChosen(turn, { ...before, says: [...asked].filter((word) => word !== 'why') });
  return told && { ...told, message: `${isOfFuture ? NOTHING_AHEAD : NO_REASON}.\n\n${told.message}` };
}

/** What is understood to its last word, and can be answered from the records. */
export async function answerAsked(
  turn: Turn,
  isBehindStory = false,
  corrects = false,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  if (ASKS_IF_BOOKED.test(words)) {
    return answerAsked({ ...turn, words: words.replace(ASKS_IF_BOOKED, 'imeingia?') }, isBehindStory);
  }
  const before = session.conversationMemory.lastAsked;
  const heard = hasAlready(words) ? HEARD : (before || !isSmallTalk(words)) && replyToRemark(words);
  if (heard) return { message: heard, session: withAnswerAtHand(session) };
  const agreed = agreeOnCount(turn) ?? tellIfHeld(turn);
  if (agreed) return agreed;
  const ofAll = before && askedOfAll(words, before);
  if (ofAll) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: ofAll.before };
    const wider = { ...turn, session: { ...session, conversationMemory } };
    return ofAll.words ? answerAsked({ ...wider, words: ofAll.words }) : answerChosen(wider, ofAll.before);
  }
  const both = before && (await bothInOneFile(turn, before, answerChosen));
  if (both) return both;
  const allThose = before && listOfAllThose(words, before);
  if (allThose) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: allThose };
    const ofList = { ...turn, session: { ...session, conversationMemory } };
    // "Nipe hizo zote pdf" would hand out the record that was told last.
    return asksToHandOut(words)
      ? answerChosen(ofList, { ...allThose, format: reportFormatFromText(words) })
      : answerAsked(ofList, isBehindStory);
  }
  const chosen = before && (await withChosen(turn, before));
  if (chosen) return answerChosen(turn, chosen);
  if (before && before.says.length > 0 && doubtsAnswer(words, before.says)) {
    const told = await answerChosen(turn, before);
    return told && { ...told, message: `Kwa rekodi ni hivi:\n\n${told.message}` };
  }
  const ofBoth = await answerOfBothBefore(turn, answerAsked);
  if (ofBoth) return ofBoth;
  const claimed = await answerClaimOfWhose(turn, answerAsked);
  if (claimed) return claimed;
  const meant = before ? await whatIsMeant(turn, before) : null;
  const told = meant && (await answerAsked({ ...turn, words: meant.words }, isBehindStory, meant.corrects));
  if (told || meant?.isInstead) return told;
  const rowsTold = before?.answered ? before : session.conversationMemory.rowsTold;
  const ofThese = (await askedOfRoad(turn)) ?? (rowsTold && (await askedOfEach(turn, rowsTold)));
  const ofRows = ofThese && (await tellOfRows(turn, ofThese, rowsTold));
  // Another list may have it.
  if (ofRows && !UNWRITTEN.test(ofRows.message)) return ofRows;
  const list = before?.says.length ? before : rowsTold;
  const worked = list && (await workOnListAbove(turn, list));
  if (worked) {
    const told = await run(worked.found.action, turn, worked.read, true);
    return worked.note ? { ...told, message: `${worked.note}\n\n${told.message}` } : told;
  }
  const wondered = await answerWonder(turn, before);
  if (wondered !== undefined) return wondered;
  const today = tellToday(words);
  if (today) return { message: today, session };
  const enough = turn.options.token ? await enoughFor(turn) : null;
  if (enough) return run(enough.action, turn, enough.read, enough.goesOn);
  const asked = await readAsked(turn);
  if (!asked) return null;
  const inOrder = await answerInOrder(turn, answerAsked);
  if (inOrder) return inOrder;
  const asFile = await answerAsFile(turn, answerAsked);
  if (asFile) return asFile;
  const table = await tableAsked(turn, asked);
  if (table) return run(table.action, turn, table.read, false);
  // "Mkopo na mshahara wa Grace" are both hers.
  const areOfOne = asked.names.length + asked.plates.length === 1 && !findAnswer(asked, 'loosely');
  const apart =
    (await answerInOneFile(turn, answerAsked)) ??
    (areOfOne ? await answerEither(turn, answerAsked) : null) ??
    (await answerWithAddition(turn, answerAsked)) ??
    (await answerApart(turn, answerAsked)) ??
    (await answerBothSo(turn, answerAsked));
  if (apart) return apart;
  const rest =
    (await openOfClaim(turn)) ??
    (await paymentOfClaim(turn)) ??
    (await figureOfClaim(turn)) ??
    (await paperOfClaim(turn)) ??
    (await spentFromAccount(turn)) ??
    (await restOfTale(turn));
  const ofRest = rest && findAnswer(rest, 'loosely');
  if (ofRest && 'action' in ofRest) return run(ofRest.action, turn, rest, false);
  const question = behindRemark(words) ?? (await questionBeforeTale(turn)) ?? (await questionBehindTale(turn));
  const answered = question && (await answerAsked({ ...turn, words: question }, isBehindStory));
  if (answered) return answered;
  // "Mteja" below one trip is that of the trip.
  const isOfTruck = ONE.test(words) && before !== undefined && before.plates.length + before.numbers.length === 1;
  const isOfOne = isOfTruck || (DEBT.test(words) && before?.names.length === 1);
  const module =
    openRequest(asked, before) ??
    nextPage(asked, session.conversationMemory) ??
    pageWanted(asked) ??
    pageMeant(asked, before);
  const read = module ? asked : withoutSeeking(asked);
  const opened =
    module ??
    ((JOINS.test(words.trim()) || isOfOne) && understand(read, before)?.isCompleted ? null : bareModule(read));
  if (opened) return run(opened, turn, read, false);
  if (isOnlyGreeting(read)) {
    const message = chitchatReplyMessage(words.replace(/ahsante/i, 'asante'));
    const greeted = await run({ kind: 'reply', message }, turn, read, false);
    // "Asante. Ngoja, ukiondoa Kopa?": what was told before it is still spoken of.
    const conversationMemory = { ...greeted.session.conversationMemory, lastAsked: before };
    return before ? { ...greeted, session: { ...greeted.session, conversationMemory } } : greeted;
  }
  if (asksWhatYouDo(read)) return run({ kind: 'help' }, turn, read, false);
  // What was told last is still spoken of.
  if (asksForLanguage(words)) return { message: ONE_LANGUAGE, session };
  if (/^eleza tu unachotaka\b/i.test(words)) return run({ kind: 'reply', message: LISTENS }, turn, read, false);
  const remark = remarkIn(read);
  if (remark) return { message: remark, session };
  // Each truck tells its own place.
  const places = read.plates.length > 1 && read.says.has('where') ? await ofEach(turn, read) : null;
  if (places) return places;
  const again = allAskedAgain(read, before);
  if (again) return answerEach(again, turn);
  // "Gharama kwa trip moja, ipi ghali kati ya hizo mbili?" goes on with both.
  const isOfThose = before !== undefined && AMONG_COUNTED.test(words);
  const alone = asksTwice(words) && !isOfThose ? null : understand(read, before);
  const closely = (!alone?.isCompleted && (await pickedByWord(turn, before))) || alone;
  const ofStory = closely || isBehindStory ? null : await answerOfStory(turn, answerAsked);
  if (ofStory) return ofStory;
  const all = closely ? null : await ofEach(turn, read);
  if (all) return all;
  const questions = closely || isOfThose ? null : await questionsOf(turn, read.words, before, askedIn(turn));
  if (questions && questions.length > 1) return answerEach(questions, turn);
  const understood =
    closely ?? questions?.[0] ?? understand(read, before, 'loosely') ?? (await understandTheRest(turn, read, before));
  if (!understood) return (await answerWithoutAside(turn)) ?? answerWithoutTeller(turn);
  const whole = ofThoseSpokenOf(understood, read, meantBefore(read, before), corrects);
  if (!whole) return null;
  const { found, isCompleted } = whole;
  if (!(await hearsChoices(turn, whole.read))) return null;
  // No list holds two towns against each other.
  if (isOfThose && whole.read.says.has('most') && areAllPlaces(whole.read)) return null;
  if ('unsure' in found) return (await answerWithoutTeller(turn)) ?? askWhich(found.unsure, whole.read, turn);
  if (before && asksOthers(found.action, read, before)) {
    const ofIt = await askedOfEach(turn, before, true);
    return ofIt && tellOfRows(turn, ofIt, before);
  }
  if (onlyGuessesMoney(found.action, whole.read, turn)) return null;
  const result = await run(found.action, turn, whole.read, isCompleted);
  // Whoever is told the same again, and has asked for something that it only tells along, has asked something else.
  const isAgain = asksSameAgain(read, before) || asksForPartsTold(read, turn);
  if (isCompleted && !isAgain && isToldAgain(result, turn) && !findAnswer(whole.read)) return null;
  // "Who owns it?" below the one truck in a town: the row has an owner, and the town none.
  const isOfRow = NONE.test(result.message) && OF_ROW.some((said) => read.says.has(said));
  // "Kwa kila dereva", where each of them has a row of his own
  const isOfEach = read.says.has('each') && missesWhatIsWanted(words, result.message);
  const ofRow = isCompleted && (isOfRow || isOfEach) && rowsTold ? await askedOfEach(turn, rowsTold, true) : null;
  if (ofRow) return tellOfRows(turn, ofRow, rowsTold);
  // "Hizo za Isaka" below the one row of a truck: of the list from which that was chosen.
  if (before?.after && isCompleted && NONE.test(result.message) && pointsAtShown(turn, before)) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: before.after };
    const ofList = await answerAsked({ ...turn, session: { ...session, conversationMemory } }, isBehindStory);
    if (ofList && !NONE.test(ofList.message)) return ofList;
  }
  const note = tellsOfTrip(read) ? NOT_WRITTEN : asksForQueue(read) ? NO_QUEUE : '';
  return note ? { ...result, message: `${result.message}\n\n${note}` } : result;
}

const NO_QUEUE = 'Foleni yenyewe haiandikwi kwenye mfumo: hizo ni gari zetu tu.';
/** "Foleni ya Tunduma ikoje?" asks for all that stand there. */
const asksForQueue = ({ words, says }: ReadRequest) =>
  /(?<!\p{L})(?:foleni|queue)(?!\p{L})(?!.*\b(?:[yz]etu|our)\b)/iu.test(words) &&
  says.has('atBorder') &&
  [...says].every((said) => said === 'atBorder' || NO_SUBJECT.some((each) => each === said));

/** What stands behind a story, asked of whoever that one speaks of. */
export async function answerOfStory(turn: Turn, answer: typeof answerAsked): Promise<AssistantTurnResult | null> {
  for (const { question, of } of await askedOfStory(turn)) {
    const result = await answer(question, true);
    if (result && isAnswerOf(result.session, of)) return result;
  }
  return null;
}

/** The question that waited until somebody said whom it means. */
async function answerChosen(turn: Turn, before: AskedBefore): Promise<AssistantTurnResult | null> {
  const again = askedAgain(readRequest(''), before);
  const read = { ...again, format: before.format, isByMail: again.says.has('mail') };
  const found = findAnswer(read, 'loosely');
  if (!found) return null;
  return 'unsure' in found ? askWhich(found.unsure, read, turn) : run(found.action, turn, read, false);
}

const ASKS_SUM: readonly string[] = ['amount', 'count', 'that', 'paid', 'unpaid'];

/** "Lita ngapi?" below the diesel, "imelipwa?" below an invoice: what was told holds it, and nothing else is asked. */
const asksSameAgain = ({ says }: ReadRequest, before: AskedBefore | undefined) =>
  says.size > 0 && [...says].every((said) => ASKS_SUM.includes(said) || before?.says.includes(said));

const ASIDE = /\s*\(([^()]+)\)/;

/** "… ambazo hazijalipwa (bima, mizani hizo)": what stands in brackets only says more, and is named back. */
async function answerWithoutAside(turn: Turn): Promise<AssistantTurnResult | null> {
  const [aside = '', said = ''] = ASIDE.exec(turn.words) ?? [];
  const result = aside ? await answerAsked({ ...turn, words: turn.words.replace(aside, '') }) : null;
  return result && { ...result, message: [result.message, ...namedBack('Sijazingatia', [said])].join('\n\n') };
}

async function answerWithoutTeller(turn: Turn): Promise<AssistantTurnResult | null> {
  const words = hasQuestionWord(turn.words) ? await withoutTeller(turn) : null;
  return words ? answerAsked({ ...turn, words }) : null;
}

/** What nobody has understood, asked of the rows on the screen. */
export async function answerOfRowsTold(turn: Turn): Promise<AssistantTurnResult | null> {
  const { lastAsked, rowsTold } = turn.session.conversationMemory;
  const before = lastAsked?.answered ? lastAsked : rowsTold;
  const asked = turn.options.token && before ? await askedOfEach(turn, before, true) : null;
  return asked && tellOfRows(turn, asked, before);
}

/** The rows stay what was asked for last, whatever nobody could answer since. */
function tellOfRows(turn: Turn, asked: AssistantAction, lastAsked?: AskedBefore): Promise<AssistantTurnResult> {
  const { conversationMemory: memory } = turn.session;
  const list = lastAsked ?? memory.lastAsked;
  const isChosen = asked.kind === 'tell_records' && asked.ofEach === undefined;
  const conversationMemory = { ...memory, lastAsked: list && isChosen ? { ...list, says: asked.says } : list };
  return confirmOrRun(asked, { ...turn, session: { ...turn.session, conversationMemory } }, true);
}

async function understandTheRest(turn: Turn, read: ReadRequest, before: AskedBefore | undefined) {
  const plainly = await readPlainly(turn);
  return (
    (await understandWithRecords(turn, read, before)) ??
    (plainly === read ? null : await understandWithRecords(turn, plainly, before))
  );
}

export const AMONG_COUNTED =
  /\bkati ya (?:hizo|hizi|hao|hawa|hayo|haya) \p{L}+|\b(?:of|between) (?:those|these|the) (?:two|three)\b/iu;

const areAllPlaces = ({ names, plates }: ReadRequest) =>
  names.length > 1 && plates.length === 0 && names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
