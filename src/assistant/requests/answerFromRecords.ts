import { isPositionReport } from '../actions/positionReport';
import { roleAllowsAction } from '../actions/roleGate';
import {
  canAskAboutMoney,
  isAboutMoney,
  lacksMoneyPermission,
  limitDebtsToOwnAccount,
  MONEY_PERMISSION_MESSAGE,
} from '../answers/records/recordPermissions';
import { isLastAnswerExportRequest } from '../exports/exportRequest';
import { isSmallTalk } from '../language/greetings';
import { isQuestionMessage } from '../language/questionChecks';
import { chitchatReplyMessage, isAssistantChitchat } from '../language/smallTalk';
import { completeShortPlates, replaceDriverByPlate } from '../lists/completePlates';
import { isLastPersonalFinanceExportFollowUp } from '../money/personal/lastPersonalFinance';
import { hasOnlyPoliteWords, readYesOrNo } from '../reading/readYesOrNo';
import { unusedWordsNote } from '../reading/unusedWordsNote';
import { readScheduleRequest } from '../schedules/readScheduleRequest';
import type { PreviousQuestion } from '../turn/conversationMemory';
import { withAuditEntry } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { confirmOrRun } from './answerRequest';
import type { AssistantAction } from './assistantAction';
import { actionNeedsConfirmation } from './confirmationRules';
import { withPreviousQuestion } from './continuedRequest';
import { buildPreviousQuestion, NO_SUBJECT, needsServerAnswer } from './followUp';
import type { Meaning } from './meanings';
import { askWhichNameIsMeant, missingBankAccountMessage } from './nameClarification';
import { isPlace } from './placeRoles';
import { findAnswer, type MatchStrictness } from './question-frame/findAnswer';
import { findWordsForMeanings, removeUnknownWords } from './question-frame/removeUnknownWords';
import { splitIntoQuestions, type UnderstoodQuestion } from './question-frame/splitIntoQuestions';
import { readModuleNameRequest, readOpenRequest } from './readOpenRequest';
import { readRequest, type UnderstoodRequest } from './readRequest';
import { readWithCompanyNames, readWithFewerNames } from './readWithCompanyNames';
import {
  findRemarkReply,
  findStatementReply,
  isTripProgressReport,
  LISTENING_REPLY,
  UNSAVED_REPORT_WARNING,
} from './remarks';
import {
  ANSWER_ACTION_KINDS,
  type UnderstoodMessage,
  understandWithPreviousQuestion,
  understandWithRecords,
} from './understandWithPreviousQuestion';

const ONE = /^\W*(?:mteja|customer|client|dereva|driver|supplier|mmiliki|owner|trela|trailer|lori|gari|truck)\W*$/i;
/**
 * "Ya suppliers" (of the suppliers) and "mteja?" (the customer?) continue the previous question. They don't open a
 * module.
 */
const JOINS = /^(?:na|and|[ywzl]a)\b|\?$/i;
/** Two questions in one, such as "how many invoices, and how many are paid?" */
const TWO_COUNTS =
  /\b\w*ngapi\b.*\b(?:na|and)\b.*(?<!\bsiku\s)\b\w*ngapi\b|\b\w*ngapi\b.*\bna\s+(?:zipi|yapi)\b|\bhow many\b.*\band which\b|\bhow (?:many|much)\b.*\band\b.*\bhow (?:many|much)\b/i;

/** Meanings that may be about money, but also about things: tyres are bought and fitted, money and trucks come in. */
const OF_GOODS: readonly Meaning[] = [
  ...(['received', 'took', 'wentOut', 'made', 'diesel', 'tyres', 'spares', 'repair', 'escort', 'parking'] as const),
  ...(['trucks', 'trailers', 'trips', 'drivers', 'staff', 'when', 'last', 'howLong', 'waiting', 'or'] as const),
];

/**
 * True if the user may not see the money in this answer, but may have asked about something else. Then we don't refuse.
 */
function onlyGuessesMoney(action: AssistantAction, read: UnderstoodRequest, { options }: Turn): boolean {
  const subject = [...read.says].filter((said) => !NO_SUBJECT.includes(said));
  const isOfGoods = subject.length > 0 && subject.every((said) => OF_GOODS.includes(said)) && !read.says.has('amount');
  const isOfParty =
    read.numbers.length > 0 || !read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  return isOfGoods && !isOfParty && !read.currency && !read.limit && lacksMoneyPermission(action, options);
}

/** True for an order to book money: it has an amount and asks nothing. */
function isMoneyOrder({ words }: UnderstoodRequest): boolean {
  return (
    !(isQuestionMessage(words) || /ngapi\b/i.test(words) || SEEKS.test(words) || NOT_PAID.test(words)) &&
    readRequest(words).left.some((word) => /\d/.test(word))
  );
}

/** "Not paid" asks about records. It isn't an order to pay. */
const NOT_PAID = /\bha(?:wa|i|zi|tu)?jalipw?a\b|\bnot paid\b|\bunpaid\b/i;

/** Words that begin a search, as in "find the one of 17.68m" or "price of the 12.00 tyre". */
const SEEKS = /^(?:bei|price|thamani|\w{0,3}(?:tafut|onyesh|onesh|angali)\w*|find|show|search|which)\b/i;

function isOnlyGreeting({ words, says, left, names, plates, periods }: UnderstoodRequest): boolean {
  if (hasOnlyPoliteWords(words) || isSmallTalk(words)) return true;
  return says.size + left.length + names.length + plates.length + periods.length === 0 && isAssistantChitchat(words);
}

/** True for a bare yes or no, false for "hapana, Kopa Ridge" (no, Kopa Ridge). */
function isAnswer(words: string): boolean {
  const rest = words.replace(/^(?:hapana|no)\b[\s,]*/i, '');
  return (
    readYesOrNo(words) !== null &&
    (rest === words || rest === '' || hasOnlyPoliteWords(rest) || readYesOrNo(rest) !== null)
  );
}

/** Reads the message. Null if it belongs to another stage, such as an order or a yes. */
async function readAsked(turn: Turn): Promise<UnderstoodRequest | null> {
  const { typedText, session, options } = turn;
  if (
    !options.token ||
    !typedText ||
    isAnswer(typedText) ||
    isLastAnswerExportRequest(typedText) ||
    readScheduleRequest(typedText)
  )
    return null;
  // After a personal record, this asks for the voucher of that record.
  if (session.lastPersonalFinance && isLastPersonalFinanceExportFollowUp(typedText)) return null;
  // "T 125 DEF yupo Dar" (T 125 DEF is in Dar) reports a position. It asks nothing.
  if (
    !isQuestionMessage(typedText) &&
    isPositionReport(await replaceDriverByPlate(await completeShortPlates(typedText, options.token), options.token))
  )
    return null;
  const read = isSmallTalk(typedText) ? readRequest(typedText) : await readWithCompanyNames(turn);
  return isMoneyOrder(read) || needsServerAnswer(read, session.conversationMemory) ? null : read;
}

/** Answers a question from the company's records. Null unless every word is understood. */
export async function answerFromRecords(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session } = turn;
  const before = session.conversationMemory.lastAsked;
  const heard = before && findRemarkReply(typedText);
  if (heard) return { message: heard, session };
  const read = await readAsked(turn);
  if (!read) return null;
  // "Mteja" (customer) after a question about one truck or trip asks for its customer.
  const isOfOne = ONE.test(typedText) && before !== undefined && before.plates.length + before.numbers.length === 1;
  const opened =
    readOpenRequest(read, before?.names) ??
    ((JOINS.test(typedText.trim()) || isOfOne) && understandWithPreviousQuestion(read, before)?.isCompleted
      ? null
      : readModuleNameRequest(read));
  if (opened) return run(opened, turn, read, false);
  if (isOnlyGreeting(read))
    return run(
      { kind: 'reply', message: chitchatReplyMessage(typedText.replace(/ahsante/i, 'asante')) },
      turn,
      read,
      false,
    );
  if (/^eleza tu unachotaka\b/i.test(typedText))
    return run({ kind: 'reply', message: LISTENING_REPLY }, turn, read, false);
  const remark = findStatementReply(read);
  if (remark) return { message: remark, session };
  const missingBank = await missingBankAccountMessage(read, turn);
  if (missingBank) {
    // "Na CRDB?" (and CRDB?) asks the same about another bank.
    const lastAsked = read.says.size > 0 ? buildPreviousQuestion(read) : before;
    return {
      message: missingBank,
      session: { ...session, conversationMemory: { ...session.conversationMemory, lastAsked } },
    };
  }
  // If several trucks are named, the answer says where each of them is.
  const places = read.plates.length > 1 && read.says.has('where') ? await ofEach(turn, read) : null;
  if (places) return places;
  const closely = TWO_COUNTS.test(typedText) ? null : understandWithPreviousQuestion(read, before);
  const all = closely ? null : await ofEach(turn, read);
  if (all) return all;
  const questions = closely ? null : await splitIntoQuestions(turn, read.words, before, askedIn(turn));
  if (questions && questions.length > 1) return answerEach(questions, turn);
  const whole =
    closely ??
    questions?.[0] ??
    understandWithPreviousQuestion(read, before, 'loosely') ??
    (await understandTheRest(turn, read, before));
  if (!whole) return null;
  const { found, isCompleted } = whole;
  if ('unsure' in found) return askWhichNameIsMeant(found.unsure, read, turn);
  if (onlyGuessesMoney(found.action, whole.read, turn)) return null;
  const result = await run(found.action, turn, whole.read, isCompleted);
  return isTripProgressReport(read) ? { ...result, message: `${result.message}\n\n${UNSAVED_REPORT_WARNING}` } : result;
}

const tells = ({ kind }: AssistantAction) => ANSWER_ACTION_KINDS.includes(kind);
const NONE = /^[^\n]*: hakuna\b/;

/**
 * Answers a question with words that weren't understood, if they hardly change it. The reply names the ignored words.
 */
export async function answerPartlyUnderstoodQuestion(turn: Turn): Promise<AssistantTurnResult | null> {
  const { lastAsked } = turn.session.conversationMemory;
  const read = await readAsked(turn);
  const questions = read && (await splitIntoQuestions(turn, read.words, lastAsked, nearlyAskedIn(turn), true));
  const result = questions && (await answerEach(questions, turn));
  // "Hakuna" (none) may only be the answer because a word was ignored.
  const isNone = result !== null && NONE.test(result.message);
  return isNone && questions?.some(({ untaken = [] }) => untaken.length > 0) ? null : result;
}

/** Also true for files and mails, which the user confirms first. */
const tellsOrSends = (action: AssistantAction) => tells(action) || actionNeedsConfirmation(action);

/**
 * Returns a function that finds the answer to a part of a message. The less strictly the words fit, the higher its
 * doubt.
 */
function askedIn(turn: Turn, cares: readonly MatchStrictness[] = ['closely', 'loosely'], isAnswer = tells) {
  return (read: UnderstoodRequest, before: PreviousQuestion | undefined) => {
    for (const [at, care] of cares.entries()) {
      const asked = understandWithPreviousQuestion(read, before, care);
      if (!asked) continue;
      if (!('action' in asked.found) || !isAnswer(asked.found.action)) return null;
      if (onlyGuessesMoney(asked.found.action, asked.read, turn)) return null;
      // "Nimeongea na Twiga" (I've talked to Twiga) only names somebody.
      const isBare = [...read.says].every((said) => NO_SUBJECT.includes(said));
      return { ...asked, doubt: (at + Number(isBare)) * LOOSELY + (TWO_COUNTS.test(read.words) ? TWICE : 0) };
    }
    return null;
  };
}

/** An answer that ignores words must have at least this weight. */
const CLEAR = 2;

/** Like `askedIn`, but also for parts with words that have to be ignored, if these hardly change the question. */
function nearlyAskedIn(turn: Turn) {
  const ask = askedIn(turn, ['closely', 'loosely', 'freely'], tellsOrSends);
  return (read: UnderstoodRequest, before: PreviousQuestion | undefined): (Answered & UnderstoodQuestion) | null => {
    const known = removeUnknownWords(read);
    const asked = known && ask(known.read, before);
    const unheeded = asked && findWordsForMeanings(asked.found.unheeded, asked.read);
    // "… na simu yake" (and his phone number) is about whoever the previous answer names.
    const isLater = before !== undefined && read.pointsBack && read.left.length === 0;
    if (!unheeded) return isLater && !asked ? { read, doubt: LOOSELY, untaken: [] } : null;
    const untaken = [...known.untaken, ...unheeded];
    // "Tumewachaji ngapi?" (how much did we charge them?): the unknown word is the whole question.
    if (untaken.length > 0 && [...read.says].every((said) => NO_SUBJECT.includes(said))) return null;
    // An answer found only by a town or a verb is too uncertain if it ignores a word.
    const isClear = untaken.length === 0 || asked.found.weight >= CLEAR;
    return isClear ? { ...asked, doubt: asked.doubt + known.cost, untaken } : null;
  };
}

/** Doubt about an answer whose words fit only loosely, and about a single answer to two questions. */
const LOOSELY = 0.5;
const TWICE = 0.5;

async function understandTheRest(turn: Turn, read: UnderstoodRequest, before: PreviousQuestion | undefined) {
  const plainly = await readWithFewerNames(turn);
  return (
    (await understandWithRecords(turn, read, before)) ??
    (plainly === read ? null : await understandWithRecords(turn, plainly, before))
  );
}

/** "Wapi T 938 DBQ na T 160 DXJ?" (where are they?): answers for each truck or period, if no list compares them. */
async function ofEach(turn: Turn, asked: UnderstoodRequest): Promise<AssistantTurnResult | null> {
  const before = turn.session.conversationMemory.lastAsked;
  const read = (asked.says.has('compare') && withPreviousQuestion(asked, before)) || asked;
  const isOfSeveral = read.plates.length > 1 || read.periods.length > 1;
  if (!isOfSeveral || read.left.length > 0 || read.says.size === 0) return null;
  const says = new Set([...read.says].filter((said) => said !== 'compare'));
  const plates = read.plates.length > 1 ? read.plates.map((plate) => [plate]) : [read.plates];
  const periods = read.periods.length > 1 ? read.periods.map((period) => [period]) : [read.periods];
  const each = plates.flatMap((own) => periods.map((days) => ({ ...read, says, plates: own, periods: days })));
  const questions = each.flatMap((one) => {
    const found = findAnswer(one);
    const isTold = found && 'action' in found && ANSWER_ACTION_KINDS.includes(found.action.kind);
    return isTold && !onlyGuessesMoney(found.action, one, turn) ? { found, read: one, isCompleted: false } : [];
  });
  return questions.length === each.length ? answerEach(questions, turn) : null;
}

interface Answered extends Partial<Pick<UnderstoodMessage, 'found'>> {
  /** Without `found`, this question is about the previous answer, as in "… na simu yake" (and his phone number). */
  readonly read: UnderstoodRequest;
  /** Words that the answer ignores. */
  readonly untaken?: readonly string[];
}

async function answerEach(questions: readonly Answered[], turn: Turn): Promise<AssistantTurnResult | null> {
  const replies: { readonly result: AssistantTurnResult; readonly untaken: readonly string[] }[] = [];
  const unanswered: string[] = [];
  for (const question of questions) {
    const { session } = replies.at(-1)?.result ?? turn;
    const now = question.found
      ? question
      : understandWithPreviousQuestion(question.read, session.conversationMemory.lastAsked, 'loosely');
    if (now?.found && 'action' in now.found) {
      const result = await run(now.found.action, { ...turn, session }, now.read, false);
      // A refusal has no suggestions, and ignores no words.
      replies.push({ result, untaken: (result.suggestions && question.untaken) || [] });
    } else if (question.found) return null;
    else unanswered.push(question.read.words.trim());
  }
  const last = replies.at(-1)?.result;
  // "Hakuna" (none) isn't shown if words were ignored and another question has an answer.
  const told = replies.filter(({ result, untaken }) => !(untaken.length > 0 && NONE.test(result.message)));
  const shown = told.length > 0 ? told : replies;
  const untaken = [...shown.flatMap((reply) => reply.untaken), ...unanswered];
  const messages = [...new Set(shown.map(({ result }) => result.message)), ...unusedWordsNote('Sijazingatia', untaken)];
  return last ? { ...last, message: messages.join('\n\n') } : null;
}

async function run(
  asked: AssistantAction,
  turn: Turn,
  read: UnderstoodRequest,
  isCompleted: boolean,
): Promise<AssistantTurnResult> {
  const { typedText, session, options } = turn;
  const action = limitDebtsToOwnAccount(asked, options);
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) return { message: reason, session: withAuditEntry(session, typedText, action.kind, 'denied', options) };
  if (isAboutMoney(action) && !canAskAboutMoney(options)) {
    const kind = 'topic' in action ? `ceo_${action.topic}` : action.kind;
    return { message: MONEY_PERMISSION_MESSAGE, session: withAuditEntry(session, typedText, kind, 'denied', options) };
  }
  const { lastAsked } = session.conversationMemory;
  const now = buildPreviousQuestion(read, 'names' in action ? action.names : []);
  const after = isCompleted && lastAsked ? { ...lastAsked, after: undefined } : undefined;
  const conversationMemory = { ...session.conversationMemory, lastAsked: { ...now, after } };
  return confirmOrRun(action, { ...turn, session: { ...session, conversationMemory } }, isCompleted);
}
