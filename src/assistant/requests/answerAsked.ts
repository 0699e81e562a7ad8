import { tellsPosition } from '../actions/positionReport';
import { roleAllowsAction } from '../actions/roleGate';
import { withTownsOfSites } from '../actions/siteOfTown';
import {
  aboutAsker,
  hearsOfMoney,
  isAboutMoney,
  isKeptMoney,
  ONLY_BOOKS,
  refusalFor,
} from '../answers/records/whoMayHear';
import { asksToHandOut } from '../exports/handOutRequest';
import { isSmallTalk } from '../language/greetings';
import { ASKS_IF_BOOKED, hasQuestionWord } from '../language/questionTests';
import { reportFormatFromText } from '../language/reportFormats';
import { chitchatReplyMessage, isAssistantChitchat } from '../language/smallTalk';
import { withBegunPlates, withTruckOfDriver, withWholePlates } from '../lists/wholePlates';
import { isLastPersonalFinanceExportFollowUp } from '../money/personal/lastPersonalFinance';
import { namedBack } from '../reading/namedBack';
import { isPolite, readAnswer } from '../reading/readAnswer';
import { planIn } from '../schedules/planIn';
import { type AskedBefore, truckSpokenOf } from '../turn/conversationMemory';
import { noteInTrail } from '../turn/finishTurn';
import { withAnswerAtHand } from '../turn/handOut';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { asksForLanguage, asksWhatYouDo, ONE_LANGUAGE } from './aboutAssistant';
import { confirmOrRun } from './answerRequest';
import { askedOfStory, isAnswerOf } from './asked-around/askedOfStory';
import { questionBeforeStory } from './asked-around/bareQuestion';
import { withoutTeller } from './asked-around/teller';
import { asksWhatItHolds } from './askedDays';
import type { AssistantAction } from './assistantAction';
import { hearsChoices } from './choicesHeard';
import { actionNeedsConfirmation } from './confirmationRules';
import { continued } from './continuedRequest';
import { agreeOnCount } from './countAgreed';
import { dayMeant, doubtsAnswer, moneyWonderedAt, wondersHowOften } from './doubtedAnswer';
import { NO_SUBJECT, toRemember, withItsNoun } from './followUp';
import { isForServer } from './forServer';
import { tellIfHeld } from './holdsThatToo';
import { workOnListAbove } from './list-above/workOnListAbove';
import type { Meaning } from './meanings';
import { askedOfAll } from './narrowed';
import { bareModule, nextPage, openRequest } from './openRequest';
import { pageMeant, pageWanted } from './pageWanted';
import { pickedByWord } from './pickedRows';
import { isPlace } from './placeRoles';
import { asksTwice, doubtOfOneAnswer } from './question-frame/asksTwice';
import { figureOfClaim, openOfClaim, paymentOfClaim } from './question-frame/claimOfPayment';
import { enoughFor } from './question-frame/enoughFor';
import { type Care, findAnswer, isClear, listOf } from './question-frame/findAnswer';
import { questionBehindTale, restOfTale } from './question-frame/lastSentence';
import { questionBeforeTale } from './question-frame/questionBeforeTale';
import { questionsOf } from './question-frame/questions';
import { spentFromAccount } from './question-frame/spentFromAccount';
import type { Asked } from './question-frame/understoodIn';
import { withoutUnknown, wordsFor } from './question-frame/untaken';
import { readMessage, readPlainly } from './readMessage';
import { type ReadRequest, readRequest } from './readRequest';
import { behindRemark, HEARD, hasAlready, LISTENS, NOT_WRITTEN, remarkIn, replyToRemark, tellsOfTrip } from './remarks';
import { listOfAllThose, pickedFrom } from './restOfList';
import { answerApart, answerWithAddition, asOneReply, fewBefore } from './severalAnswers';
import { GUESSES, spacedNumber, understandWithRecords } from './soughtInRecords';
import { askedAgain } from './talkBefore';
import { tellToday } from './todayAsked';
import { isToldAgain, lastReply } from './toldAgain';
import { TELLS, type Understood, understand } from './understand';
import { NONE, withUnknownTrucks } from './unknownTrucks';
import { whatIsMeant } from './whatIsMeant';
import { askWhich, withChosen } from './whichOne';

const ONE =
  /^\W*(?:mteja|customer|client|dereva|driver|supplier|mmiliki|owner|trela|trailer|lori|gari|truck|route|njia|safari|trip)\W*$/i;
/** "Deni", below a customer */
const DEBT = /^\W*(?:ma)?deni\W*$|^\W*debts?\W*$/i;
/** "Ya suppliers" and "mteja?" go on with what was asked, and open nothing. */
const JOINS = /^(?:na|and|[ywzl]a)\b|\?$/i;
/** Costs and payments are told by them, but tyres are also fitted, and trucks come in. */
const OF_GOODS: readonly Meaning[] = [
  ...(['received', 'took', 'wentOut', 'made', 'diesel', 'tyres', 'spares', 'repair', 'escort', 'parking'] as const),
  ...([
    'trucks',
    'trailers',
    'trips',
    'drivers',
    'staff',
    'where',
    'when',
    'last',
    'howLong',
    'waiting',
    'or',
  ] as const),
];

/** Whoever isn't told of money, and speaks of none, meant something else: nothing to refuse. */
function onlyGuessesMoney(action: AssistantAction, read: ReadRequest, { options }: Turn): boolean {
  const subject = [...read.says].filter((said) => !NO_SUBJECT.includes(said));
  const isOfGoods = subject.every((said) => OF_GOODS.includes(said)) && !read.says.has('amount');
  const isOfParty =
    read.numbers.length > 0 || !read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  return isOfGoods && !isOfParty && !read.currency && !read.limit && isKeptMoney(action, options);
}

/** "Tairi 315" is a size: nobody books so little. */
const MAY_BE_MONEY = /^(?!\d{1,3}$).*\d/;

/** Amounts are booked, and not asked about. The digits of "HL 347" are none. */
function isMoneyOrder({ words, left }: ReadRequest): boolean {
  const isAsked = [/ngapi\b/i, SEEKS, NOT_PAID, GUESSES].some((form) => form.test(words));
  if (hasQuestionWord(words) || isAsked) return false;
  // "Tyre 12.00 R20" is called so.
  if (!left.some((word) => MAY_BE_MONEY.test(word))) return false;
  const read = readRequest(words);
  return (spacedNumber(read) ?? read).left.some((word) => MAY_BE_MONEY.test(word));
}

/** What hasn't been paid is no order. */
const NOT_PAID = /\bha(?:wa|i|zi|tu)?jalipw?a\b|\bnot paid\b|\bunpaid\b/i;

/** "Nitafutie ile ya 17.68m", "bei ya tairi ya 12.00" */
const SEEKS = /^(?:bei|price|thamani|\w{0,3}(?:tafut|onyesh|onesh|angali|fungu)\w*|find|show|search|open|which)\b/i;

function isOnlyGreeting({ words, says, left, names, plates, periods }: ReadRequest): boolean {
  if (isPolite(words) || isSmallTalk(words)) return true;
  return says.size + left.length + names.length + plates.length + periods.length === 0 && isAssistantChitchat(words);
}

/** A bare yes or no, and no "hapana, Kopa Ridge". */
function isAnswer(words: string): boolean {
  const rest = words.replace(/^(?:hapana|no)\b[\s,]*/i, '');
  return readAnswer(words) !== null && (rest === words || rest === '' || isPolite(rest) || readAnswer(rest) !== null);
}

/** What a message says that isn't somebody else's to answer. */
async function readAsked(turn: Turn): Promise<ReadRequest | null> {
  const { words, session, options } = turn;
  if (!options.token || !words || isAnswer(words) || asksToHandOut(words) || planIn(words)) return null;
  // Right behind a personal record, its voucher is meant.
  if (session.lastPersonalFinance && isLastPersonalFinanceExportFollowUp(words)) return null;
  // "T 125 DEF yupo Dar" tells it, and asks nothing.
  if (!hasQuestionWord(words)) {
    const [told = ''] = await withBegunPlates(await withWholePlates(words, options.token), options.token);
    const { conversationMemory: memory } = session;
    const ofTruck = await withTruckOfDriver(told, options.token, truckSpokenOf(memory));
    if (tellsPosition(await withTownsOfSites(ofTruck, options.token), memory.lastActionKind)) return null;
  }
  const read = isSmallTalk(words) ? readRequest(words) : await readMessage(turn);
  return isMoneyOrder(read) || isForServer(read, session.conversationMemory) ? null : read;
}

const SEEKS_FIRST = /^\W*(?:naomba\s+)?(?:ni|u|m|uni)?(?:tafu?t|angali)[a-z]*\b|^\W*(?:find|search)\b/i;

/** "Tafuta trela ya T 617 DAR": what isn't opened is only asked for. */
function withoutSeeking(read: ReadRequest): ReadRequest {
  if (!read.says.has('open') || read.says.size < 2 || !SEEKS_FIRST.test(read.words)) return read;
  return { ...read, says: new Set([...read.says].filter((said) => said !== 'open')) };
}

const NO_REASON = 'Kwa nini, rekodi hazisemi. Hizi ndizo zilizoandikwa';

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

/** What is understood to its last word, and can be answered from the records. */
export async function answerAsked(turn: Turn, isBehindStory = false): Promise<AssistantTurnResult | null> {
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
  const list = before && listOfAllThose(words, before);
  if (list) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: list };
    const ofList = { ...turn, session: { ...session, conversationMemory } };
    // "Nipe hizo zote pdf" would hand out the record that was told last.
    return asksToHandOut(words)
      ? answerChosen(ofList, { ...list, format: reportFormatFromText(words) })
      : answerAsked(ofList, isBehindStory);
  }
  const chosen = before && (await withChosen(turn, before));
  if (chosen) return answerChosen(turn, chosen);
  if (before && before.says.length > 0 && doubtsAnswer(words, before.says)) {
    const told = await answerChosen(turn, before);
    return told && { ...told, message: `Kwa rekodi ni hivi:\n\n${told.message}` };
  }
  const meant = before ? await whatIsMeant(turn, before) : null;
  const told = meant && (await answerAsked({ ...turn, words: meant.words }, isBehindStory));
  if (told || meant?.isInstead) return told;
  const worked = before && (await workOnListAbove(turn, before));
  if (worked) return run(worked.found.action, turn, worked.read, true);
  const wondered = await answerWonder(turn, before);
  if (wondered !== undefined) return wondered;
  const today = tellToday(words);
  if (today) return { message: today, session };
  const enough = turn.options.token ? await enoughFor(turn) : null;
  if (enough) return run(enough.action, turn, enough.read, false);
  const asked = await readAsked(turn);
  if (!asked) return null;
  const apart = (await answerWithAddition(turn, answerAsked)) ?? (await answerApart(turn, answerAsked));
  if (apart) return apart;
  const rest =
    (await openOfClaim(turn)) ??
    (await paymentOfClaim(turn)) ??
    (await figureOfClaim(turn)) ??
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
  const whole =
    closely ?? questions?.[0] ?? understand(read, before, 'loosely') ?? (await understandTheRest(turn, read, before));
  if (!whole) return (await answerWithoutAside(turn)) ?? answerWithoutTeller(turn);
  const { found, isCompleted } = whole;
  if (!(await hearsChoices(turn, whole.read))) return null;
  // No list holds two towns against each other.
  if (isOfThose && whole.read.says.has('most') && areAllPlaces(whole.read)) return null;
  if ('unsure' in found) return askWhich(found.unsure, whole.read, turn);
  if (onlyGuessesMoney(found.action, whole.read, turn)) return null;
  const result = await run(found.action, turn, whole.read, isCompleted);
  // Whoever is told the same again, and has asked for something that it only tells along, has asked something else.
  if (isCompleted && !asksSameAgain(read, before) && isToldAgain(result, turn) && !findAnswer(whole.read)) return null;
  return tellsOfTrip(read) ? { ...result, message: `${result.message}\n\n${NOT_WRITTEN}` } : result;
}

/** What stands behind a story, asked of whoever that one speaks of. */
async function answerOfStory(turn: Turn, answer: typeof answerAsked): Promise<AssistantTurnResult | null> {
  for (const { question, of } of await askedOfStory(turn)) {
    const result = await answer(question, true);
    if (result && isAnswerOf(result.session, of)) return result;
  }
  return null;
}

/** "Mwezi uliopita?", "na Kopa Ridge?" below several questions: each of them, with what this one changes. */
function allAskedAgain(read: ReadRequest, before: AskedBefore | undefined): readonly Understood[] | null {
  const isOnlyChange = read.names.length + read.plates.length + read.periods.length > 0 && read.says.size === 0;
  if (!before?.beside || !isOnlyChange) return null;
  const all = [...before.beside, before].map((one) => understand(read, one));
  return all.every((one) => one?.isCompleted && 'action' in one.found && tells(one.found.action))
    ? all.filter((one) => one !== null)
    : null;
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

const tells = ({ kind }: AssistantAction) => TELLS.includes(kind);

/** What nobody has understood to its end: answered where the words that are left out hardly change it, and then named. */
export async function answerNearly(turn: Turn, isBehindStory = false): Promise<AssistantTurnResult | null> {
  // "… wa T 125 DEF. Amefika Dodoma, rekebisha mahali lilipo": its last sentence asks nothing by itself.
  if (!hasQuestionWord(turn.words) && tellsPosition(turn.words)) return null;
  const question = await questionBehindTale(turn);
  const answered = question && (await answerNearly({ ...turn, words: question }, isBehindStory));
  if (answered) return answered;
  const ofStory = isBehindStory ? null : await answerOfStory(turn, answerNearly);
  if (ofStory) return ofStory;
  const { lastAsked } = turn.session.conversationMemory;
  if (lastAsked && AMONG_COUNTED.test(turn.words)) return null;
  const meant = lastAsked ? await whatIsMeant(turn, lastAsked) : null;
  // Of what is only left out, nothing is told.
  if (meant?.isInstead) return meant.isLeftOut ? null : answerNearly({ ...turn, words: meant.words }, isBehindStory);
  const read = await readAsked(turn);
  const questions = read && (await questionsOf(turn, read.words, lastAsked, nearlyAskedIn(turn), true));
  const result = questions && (await answerEach(questions, turn));
  if (result && isToldAgain(result, turn)) return null;
  // "Hakuna" may be so only because a word was left out.
  const isNone = result !== null && NONE.test(result.message);
  const told = isNone && questions?.some(({ untaken = [] }) => untaken.length > 0) ? null : result;
  return told ?? (read && amongNobody(read, turn)) ?? answerBeforeStory(turn);
}

async function answerBeforeStory(turn: Turn): Promise<AssistantTurnResult | null> {
  const question = await questionBeforeStory(turn);
  return question === null ? null : answerAsked({ ...turn, words: question });
}

/** "Mwenye kubwa kati yao nipe namba yake", where the answer before it has found nobody. */
function amongNobody({ pointsBack, left, ...read }: ReadRequest, turn: Turn): AssistantTurnResult | null {
  const [last = ''] = lastReply(turn)?.split('\n', 1) ?? [];
  const { lastAsked } = turn.session.conversationMemory;
  // Who has no debt is still known.
  const isOfNobody = [read, lastAsked].every(
    (one) => one !== undefined && one.names.length + one.plates.length + one.numbers.length === 0,
  );
  return pointsBack && left.length === 0 && isOfNobody && NONE.test(last)
    ? { message: `Hakuna wa kuuliza: ${last}`, session: turn.session }
    : null;
}

/** A file or a mail is shown first. */
const tellsOrSends = (action: AssistantAction) => tells(action) || actionNeedsConfirmation(action);

/** "Nione deni ni kiasi gani": of what the part before it has told, and never of everybody. */
const LOOKS_AT = /^\W*(?:ni|tu)(?:one|jue)\b/i;

/** What a part of a message asks: each further way to understand it says less for the answer. */
function askedIn(turn: Turn, cares: readonly Care[] = ['closely', 'loosely'], isAnswer = tells) {
  return (read: ReadRequest, before: AskedBefore | undefined) => {
    for (const [at, care] of cares.entries()) {
      const asked = understand(read, before, care);
      if (!asked) continue;
      if (!('action' in asked.found) || !isAnswer(asked.found.action)) return null;
      if (onlyGuessesMoney(asked.found.action, asked.read, turn)) return null;
      if (before && !asked.isCompleted && LOOKS_AT.test(read.words)) return null;
      // "Nimeongea na Twiga" only names somebody, but "how much is in Petty cash Tunduma" asks for what it holds.
      const isBare = !asksWhatItHolds(read) && [...read.says].every((said) => NO_SUBJECT.includes(said));
      const { kind } = asked.found.action;
      const topic = kind === 'truck_location' ? 'trips' : (listOf(asked.found) ?? kind);
      // What came in, what went out and what was left are one answer.
      const ofOneAnswer = topic === 'result' && read.says.has('profit') ? 0 : doubtOfOneAnswer(read.words);
      const doubt = (at + Number(isBare)) * LOOSELY + ofOneAnswer;
      return { ...asked, doubt, topic, taken: asked.found.asked.names };
    }
    return null;
  };
}

/** The same, where the words that the answer leaves out hardly change it. */
function nearlyAskedIn(turn: Turn) {
  const ask = askedIn(turn, ['closely', 'loosely', 'freely'], tellsOrSends);
  return (read: ReadRequest, before: AskedBefore | undefined): (Answered & Asked) | null => {
    const known = withoutUnknown(read);
    const asked = known && ask(known.read, before);
    const unheeded = asked && wordsFor(asked.found.unheeded, asked.read);
    // "… na simu yake": whose it is, the answer before it will tell.
    const isLater = before !== undefined && read.pointsBack && read.left.length === 0;
    if (!unheeded) return isLater && !asked ? { read, doubt: LOOSELY, untaken: [] } : null;
    const untaken = [...known.untaken, ...unheeded];
    // "Tumewachaji ngapi?": the word that nobody knows is all that it asks.
    if (untaken.length > 0 && [...read.says].every((said) => NO_SUBJECT.includes(said))) return null;
    // What isn't clear may be anything beside a word that it doesn't heed.
    return untaken.length === 0 || isClear(asked.found) ? { ...asked, doubt: asked.doubt + known.cost, untaken } : null;
  };
}

/** What speaks against an answer that leaves out what goes without saying. */
const LOOSELY = 0.5;

async function understandTheRest(turn: Turn, read: ReadRequest, before: AskedBefore | undefined) {
  const plainly = await readPlainly(turn);
  return (
    (await understandWithRecords(turn, read, before)) ??
    (plainly === read ? null : await understandWithRecords(turn, plainly, before))
  );
}

/** "Wapi T 938 DBQ na T 160 DXJ?": what no list holds against each other is told of each. */
async function ofEach(turn: Turn, asked: ReadRequest): Promise<AssistantTurnResult | null> {
  const before = turn.session.conversationMemory.lastAsked;
  const read = (asked.says.has('compare') && continued(asked, before)) || asked;
  const comparesNames = (read.says.has('compare') || read.says.has('or')) && read.names.length > 1;
  const isOfSeveral = read.plates.length > 1 || read.periods.length > 1 || comparesNames;
  if (!isOfSeveral || read.left.length > 0 || read.says.size === 0) return null;
  const says = new Set([...read.says].filter((said) => said !== 'compare'));
  const plates = read.plates.length > 1 ? read.plates.map((plate) => [plate]) : [read.plates];
  const periods = read.periods.length > 1 ? read.periods.map((period) => [period]) : [read.periods];
  const names = comparesNames ? read.names.map((name) => [name]) : [read.names];
  const each = plates.flatMap((own) =>
    periods.flatMap((days) => names.map((named) => ({ ...read, says, plates: own, periods: days, names: named }))),
  );
  const questions = each.flatMap((one) => {
    const found = findAnswer(one);
    const isTold = found && 'action' in found && TELLS.includes(found.action.kind);
    return isTold && !onlyGuessesMoney(found.action, one, turn) ? { found, read: one, isCompleted: false } : [];
  });
  return questions.length === each.length ? answerEach(questions, turn) : null;
}

const AMONG_COUNTED =
  /\bkati ya (?:hizo|hizi|hao|hawa|hayo|haya) \p{L}+|\b(?:of|between) (?:those|these|the) (?:two|three)\b/iu;

const areAllPlaces = ({ names, plates }: ReadRequest) =>
  names.length > 1 && plates.length === 0 && names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));

interface Answered extends Partial<Pick<Understood, 'found'>> {
  /** Without an answer yet, it is about what the one before it will tell: "… na simu yake". */
  readonly read: ReadRequest;
  /** Words that its answer doesn't heed. */
  readonly untaken?: readonly string[];
}

const asksWhoTheyAre = ({ says, words }: ReadRequest) =>
  says.has('who') && /\b(?:them|those|these|hizo|hayo)\b/i.test(words);

async function answerEach(questions: readonly Answered[], turn: Turn): Promise<AssistantTurnResult | null> {
  const replies: {
    readonly result: AssistantTurnResult;
    readonly untaken: readonly string[];
    readonly whoAreThey: string;
  }[] = [];
  const unanswered: string[] = [];
  for (const { read } of questions) if (!(await hearsChoices(turn, read))) return null;
  for (const question of questions) {
    const { session } = replies.at(-1)?.result ?? turn;
    const now = question.found ? question : understand(question.read, session.conversationMemory.lastAsked, 'loosely');
    if (now?.found && 'action' in now.found) {
      if (onlyGuessesMoney(now.found.action, now.read, turn)) return null;
      // What the answer leaves out is no part of what was spoken of.
      const { unheeded } = now.found;
      const says = new Set([...now.read.says].filter((said) => !unheeded.includes(said)));
      const result = await run(now.found.action, { ...turn, session }, { ...now.read, says }, false);
      // A refusal has left out nothing.
      const untaken = (result.suggestions?.length && question.untaken) || [];
      replies.push({ result, untaken, whoAreThey: asksWhoTheyAre(question.read) ? question.read.words.trim() : '' });
    } else if (question.found) return null;
    else unanswered.push(question.read.words.trim());
  }
  const last = replies.at(-1)?.result;
  // Of a part that was only nearly understood, "hakuna" tells nothing beside the answer to another one.
  // Nor does that of what only points at those whom another part names: "… at Kasumbalesa, and who owns them?"
  const told = replies.filter(
    ({ result, untaken, whoAreThey }) => !((untaken.length > 0 || whoAreThey) && NONE.test(result.message)),
  );
  const shown = told.length > 0 ? told : replies;
  const notTold = replies.flatMap((reply) => (shown.includes(reply) ? [] : reply.whoAreThey || []));
  const untaken = [...shown.flatMap((reply) => reply.untaken), ...notTold, ...unanswered];
  const results = shown.map(({ result }) => result);
  return last ? asOneReply(results, last, turn, untaken) : null;
}

/** Whoever may see invoices, but not all the money, hears what of them is open: that of one customer, or of all. */
function openInvoices(action: AssistantAction, { names }: ReadRequest, options: Turn['options']) {
  if (!('topic' in action) || refusalFor('invoices', options) !== null) return null;
  const customers = names.flatMap(({ meant }) => meant.filter(({ kind }) => kind === 'customer'));
  const isOfOne = action.topic === 'customer' && customers.length === 1;
  return isOfOne || action.topic === 'owed_to_us'
    ? ({ kind: 'tell_records', about: 'invoices', says: ['unpaid'], names: customers } as const)
    : null;
}

/** "Deni la Nyota", and then "deni la Baobab": the same was asked of each. */
function isSameOfAnother(now: AskedBefore, before: AskedBefore): boolean {
  const [one, other] = [now, before].map(({ names, plates }) => [...names.map(({ name }) => name), ...plates]);
  const areOneEach = one?.length === 1 && other?.length === 1 && one[0] !== other[0];
  // "Petty cash Dar", and then "Tunduma": what lies there goes without saying.
  const [says, saidBefore] = [now, before].map((each) => each.says.filter((said) => said !== 'balance'));
  return (
    areOneEach && says?.length === saidBefore?.length && says?.every((said) => saidBefore?.includes(said)) === true
  );
}

async function run(
  asked: AssistantAction,
  turn: Turn,
  read: ReadRequest,
  isCompleted: boolean,
): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const action = aboutAsker(asked, options);
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) return { message: reason, session: noteInTrail(session, words, action.kind, 'denied', options) };
  if (isAboutMoney(action) && !hearsOfMoney(options)) {
    const debt = openInvoices(action, read, options);
    if (debt) return run(debt, turn, read, isCompleted);
    const kind = 'topic' in action ? `ceo_${action.topic}` : action.kind;
    return { message: ONLY_BOOKS, session: noteInTrail(session, words, kind, 'denied', options) };
  }
  const { lastAsked } = session.conversationMemory;
  const now = withItsNoun(
    toRemember(read, 'names' in action ? action.names : []),
    'about' in action ? action.about : '',
  );
  const goesOn = lastAsked !== undefined && (isCompleted || isSameOfAnother(now, lastAsked));
  const after = goesOn ? { ...lastAsked, after: fewBefore(lastAsked.after), beside: undefined } : undefined;
  const conversationMemory = {
    ...session.conversationMemory,
    lastAsked: { ...now, after, pickedFrom: pickedFrom(now, lastAsked) },
  };
  const result = await confirmOrRun(action, { ...turn, session: { ...session, conversationMemory } }, isCompleted);
  return withUnknownTrucks(result, read, turn);
}
