import { tellsPosition } from '../actions/positionReport';
import { roleAllowsAction } from '../actions/roleGate';
import { hearsOfMoney, isAboutMoney, isKeptMoney, ONLY_BOOKS } from '../answers/records/whoMayHear';
import { asksToHandOut } from '../exports/handOutRequest';
import { isSmallTalk } from '../language/greetings';
import { hasQuestionWord } from '../language/questionTests';
import { chitchatReplyMessage, isAssistantChitchat } from '../language/smallTalk';
import { companyNames, placeNames } from '../lists/companyNames';
import { isLastPersonalFinanceExportFollowUp } from '../money/personal/lastPersonalFinance';
import { isPolite, readAnswer } from '../reading/readAnswer';
import { planIn } from '../schedules/planIn';
import type { AskedBefore } from '../turn/conversationMemory';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { confirmOrRun } from './answerRequest';
import { askWhich } from './askBack';
import type { Meaning } from './askedWords';
import type { AssistantAction } from './assistantAction';
import { continued } from './continuedRequest';
import { type Found, findAnswer } from './findAnswer';
import { aboutTold, asksToReach, isHalf, toRemember } from './followUp';
import { bareModule, openRequest } from './openRequest';
import { readMessage } from './readMessage';
import { type ReadRequest, readRequest } from './readRequest';
import { LISTENS, remarkIn } from './remarks';
import { LABELS, NO_SUBJECT, questionInStory } from './storyQuestion';

interface Understood {
  readonly found: Found;
  readonly read: ReadRequest;
  /** By what was said before, and not by the message alone. */
  readonly isCompleted: boolean;
}

const OF_IT = /^(?:(?:na|ni)\s+)?[ywzl]a\s/i;

function understand(typed: ReadRequest, before: AskedBefore | undefined): Understood | null {
  const read = asksToReach(typed, before);
  const told = aboutTold(read, before);
  // "Mteja wake nani?", and then "anadaiwa kiasi gani?" is about that customer, not the truck.
  const isOfPerson =
    !read.says.has('where') &&
    !before?.names.length &&
    !before?.numbers.length &&
    LABELS.some((label) => before?.says.includes(label)) &&
    !LABELS.some((label) => read.says.has(label));
  const candidates = isOfPerson ? [...told, continued(read, before)] : [continued(read, before), ...told];
  for (const whole of candidates) {
    const completed = whole && findAnswer(whole);
    if (whole && completed) return { found: completed, read: whole, isCompleted: true };
  }
  // "La Mariam ni la nini?" is about something that was spoken of, whoever answered it.
  if (OF_IT.test(read.words.trim()) && !before?.says.length) return null;
  if (read.left.length > 0 || read.says.has('that') || (!before?.says.length && isHalf(read))) return null;
  const found = findAnswer(read);
  return found && { found, read, isCompleted: false };
}

/** "Ya suppliers" and "mteja?" go on with what was asked, and open nothing. */
const JOINS = /^(?:na|and|[ywzl]a)\b|\?$/i;
/** Why somebody asks is no part of the question. */
const REASON =
  /[\s,.]+(?:ili|maa?na|kabla (?:sija|haja|hatuja)|before (?:i|we)\b|kwa sababu|kwasababu|kwani|because|so that|so i can).*$/is;
const JOINT = /(?:,\s*|\s+)(?:na|and)\s+|\?\s+/gi;
const TELLS: readonly AssistantAction['kind'][] = ['tell_records', 'truck_location', 'ops_brief', 'ceo_intel'];
/** "Invoice ngapi, na zimelipwa ngapi?" */
const TWO_COUNTS = /\b\w*ngapi\b.*\b(?:na|and)\b.*(?<!\bsiku\s)\b\w*ngapi\b/i;

/** The question of a message that also tells why it is asked, or what happened before. */
async function askedInStory(turn: Turn, read: ReadRequest): Promise<Understood | null> {
  if (read.left.length === 0) return null;
  const known = [...(await companyNames(turn)), ...(await placeNames(turn))];
  const asked = read.words.replace(REASON, '');
  const reason = readRequest(read.words.slice(asked.length), known);
  const isReason = asked !== read.words && reason.names.length + reason.plates.length + reason.numbers.length === 0;
  const question = isReason ? readRequest(asked, known) : null;
  const inStory = question && (understand(question, undefined) ?? questionInStory(question, known));
  const whole = inStory ?? questionInStory(read, known);
  return whole && { ...whole, isCompleted: true };
}

/** Costs and payments are told by them, but tyres are also fitted, and trucks come in. */
const OF_GOODS: readonly Meaning[] = [
  ...(['received', 'took', 'wentOut', 'made', 'diesel', 'tyres', 'spares', 'repair', 'escort', 'parking'] as const),
  ...(['trucks', 'trailers', 'trips', 'drivers', 'staff', 'when', 'last', 'howLong'] as const),
];

/** Whoever isn't told of money, and speaks of none, meant something else: nothing to refuse. */
function onlyGuessesMoney(action: AssistantAction, read: ReadRequest, { options }: Turn): boolean {
  const subject = [...read.says].filter((said) => !NO_SUBJECT.includes(said));
  const isOfGoods = subject.length > 0 && subject.every((said) => OF_GOODS.includes(said)) && !read.says.has('amount');
  const isOfParty = read.names.length + read.numbers.length > 0;
  return isOfGoods && !isOfParty && !read.currency && !read.limit && isKeptMoney(action, options);
}

/** What can be told along with another answer. */
function toldBeside(found: Found | null, read: ReadRequest, turn: Turn): AssistantAction | null {
  if (!found || !('action' in found) || !TELLS.includes(found.action.kind)) return null;
  return onlyGuessesMoney(found.action, read, turn) ? null : found.action;
}

/** Amounts are booked, and not asked about. */
function isMoneyOrder({ words }: ReadRequest): boolean {
  return readRequest(words).left.some((word) => /\d/.test(word));
}

function isOnlyGreeting({ words, says, left, names, plates, periods }: ReadRequest): boolean {
  if (isPolite(words)) return true;
  return says.size + left.length + names.length + plates.length + periods.length === 0 && isAssistantChitchat(words);
}

/** A bare yes or no, and no "hapana, Kopa Ridge". */
function isAnswer(words: string): boolean {
  const rest = words.replace(/^(?:hapana|no)\b[\s,]*/i, '');
  return readAnswer(words) !== null && (rest === words || rest === '' || isPolite(rest) || readAnswer(rest) !== null);
}

/** What is understood to its last word, and can be answered from the records. */
export async function answerAsked(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!options.token || !words || isAnswer(words) || asksToHandOut(words) || planIn(words)) return null;
  // Right behind a personal record, its voucher is meant.
  if (session.lastPersonalFinance && isLastPersonalFinanceExportFollowUp(words)) return null;
  // "T 125 DEF yupo Dar" tells it, and asks nothing.
  if (tellsPosition(words) && !hasQuestionWord(words)) return null;
  const read = isSmallTalk(words) ? readRequest(words) : await readMessage(turn);
  if (isMoneyOrder(read)) return null;
  const before = session.conversationMemory.lastAsked;
  const opened =
    openRequest(read, before?.names) ??
    (JOINS.test(words.trim()) && understand(read, before)?.isCompleted ? null : bareModule(read));
  if (opened) return run(opened, turn, read, false);
  if (isOnlyGreeting(read))
    return run(
      { kind: 'reply', message: chitchatReplyMessage(words.replace(/ahsante/i, 'asante')) },
      turn,
      read,
      false,
    );
  if (/^eleza tu unachotaka\b/i.test(words)) return run({ kind: 'reply', message: LISTENS }, turn, read, false);
  const remark = remarkIn(read);
  if (remark) return { message: remark, session };
  const both = TWO_COUNTS.test(words) ? await ofBoth(turn, read) : null;
  if (both) return both;
  const understood = understand(read, before) ?? (await askedInStory(turn, read));
  if (!understood) return (await ofEach(turn, read)) ?? ofBoth(turn, read);
  const { found, isCompleted } = understood;
  if ('unsure' in found) return askWhich(found.unsure, read, turn);
  if (onlyGuessesMoney(found.action, understood.read, turn)) return null;
  return run(found.action, turn, understood.read, isCompleted);
}

/** "Wapi T 938 DBQ na T 160 DXJ?", "gharama za September na October": what is asked of several is told of each. */
async function ofEach(turn: Turn, asked: ReadRequest): Promise<AssistantTurnResult | null> {
  const before = turn.session.conversationMemory.lastAsked;
  const read = (asked.says.has('compare') && continued(asked, before)) || asked;
  const isOfSeveral = read.plates.length > 1 || read.periods.length > 1;
  if (!isOfSeveral || read.left.length > 0 || read.says.size === 0) return null;
  const says = new Set([...read.says].filter((said) => said !== 'compare'));
  const plates = read.plates.length > 1 ? read.plates.map((plate) => [plate]) : [read.plates];
  const periods = read.periods.length > 1 ? read.periods.map((period) => [period]) : [read.periods];
  const each = plates.flatMap((own) => periods.map((days) => ({ ...read, says, plates: own, periods: days })));
  const actions = each.map((one) => toldBeside(findAnswer(one), one, turn));
  const replies: AssistantTurnResult[] = [];
  for (const [at, action] of actions.entries()) {
    if (!action) return null;
    const next = { ...turn, session: replies.at(-1)?.session ?? turn.session };
    replies.push(await run(action, next, each[at] ?? read, false));
  }
  const last = replies.at(-1);
  return last ? { ...last, message: replies.map(({ message }) => message).join('\n\n') } : null;
}

/** "Salio la Fundi na order ambazo hazijalipwa": two questions about one of them have an answer each. */
async function ofBoth(turn: Turn, read: ReadRequest): Promise<AssistantTurnResult | null> {
  const known = [...(await companyNames(turn)), ...(await placeNames(turn))];
  for (const { index, 0: joint } of read.words.matchAll(JOINT)) {
    const parts = [read.words.slice(0, index), read.words.slice(index + joint.length)].map((part) => {
      const own = readRequest(part, known);
      const isNamed = own.names.length + own.plates.length + own.numbers.length > 0;
      return isNamed ? own : { ...own, names: read.names, plates: read.plates, numbers: read.numbers };
    });
    const found = parts.map((part) => {
      const asks = [...part.says].some((said) => !NO_SUBJECT.includes(said));
      const isWhole = asks && part.left.length === 0 && !part.says.has('that');
      return isWhole ? toldBeside(findAnswer(part), part, turn) : null;
    });
    const [first, second] = found;
    if (!first || !second || read.names.length + read.plates.length + read.numbers.length !== 1) continue;
    const one = await run(first, turn, read, false);
    const other = await run(second, { ...turn, session: one.session }, read, false);
    return { ...other, message: `${one.message}\n\n${other.message}` };
  }
  return null;
}

async function run(
  action: AssistantAction,
  turn: Turn,
  read: ReadRequest,
  isCompleted: boolean,
): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) return { message: reason, session: noteInTrail(session, words, action.kind, 'denied', options) };
  if (isAboutMoney(action) && !hearsOfMoney(options)) {
    const kind = 'topic' in action ? `ceo_${action.topic}` : action.kind;
    return { message: ONLY_BOOKS, session: noteInTrail(session, words, kind, 'denied', options) };
  }
  const conversationMemory = { ...session.conversationMemory, lastAsked: toRemember(read) };
  return confirmOrRun(action, { ...turn, session: { ...session, conversationMemory } }, isCompleted);
}
