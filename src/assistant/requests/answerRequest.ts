import { asOffered } from '@/assistant/language/guessed-commands/smartCommand';
import {
  actionNeedsConfirmation,
  directExecuteAck,
  isListInFormat,
  isSameFileAgain,
  shouldExecuteActionImmediately,
} from '@/assistant/requests/action-rules/confirmationRules';
import { takesAll } from '@/assistant/requests/action-rules/heldToAccount';
import type { ResolvedIntent } from '@/assistant/requests/action-rules/intentResolution';
import { understandRequest } from '@/assistant/requests/action-rules/understandRequest';
import { refuseMail } from '@/assistant/requests/by-hand/mailToOthers';
import { askForKnownName } from '@/assistant/requests/name-lookup/askBack';
import { partyForForm } from '@/assistant/requests/pages-forms/partyGoesOn';
import { withPlacesTold } from '@/assistant/requests/rows-shown/rowNamed';
import { trucksListed } from '@/assistant/requests/rows-shown/rowsPointedAt';
import { isOnlyTold } from '@/assistant/requests/small-talk/onlyTold';
import { HEARD } from '@/assistant/requests/small-talk/remarks';
import type { AssistantActionResult } from '../actions/actionResult';
import { previewAssistantAction, runAssistantAction } from '../actions/actionTable';
import { isMoneyWriteActionKind, roleAllowsAction } from '../actions/roleGate';
import { fileOf, formatOf } from '../exports/fileOf';
import { isForOthers } from '../exports/forOthers';
import { atStart } from '../language/phrases';
import { namesSeveral } from '../language/questionTests';
import { planIn } from '../schedules/planIn';
import type { AskedBefore } from '../turn/conversationMemory';
import { askToConfirm, isAnythingOpen } from '../turn/draftSlots';
import { finalizeTurnResult, noteInTrail } from '../turn/finishTurn';
import { withAnswerAtHand } from '../turn/handOut';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import type { AssistantAction } from './assistantAction';
import { readMessage, readPlainly } from './readMessage';
import type { ReadRequest } from './readRequest';

const ASSISTANT_CONFIRM_FOOTER = '\n\nThibitisha? Jibu ndio / yes kufanya, au ghairi / cancel kuacha.';

const CHANGES_RECORDS = atStart(
  'futa, delete, remove, ondoa, badilisha, edit, update, hariri, approve, idhinisha, reject, kataa, cancel invoice, void',
);
const POLITELY = /^(?:tafadhali|please)\s+/i;
const ONLY_ANSWERS = ['ask_question', 'smart_query', 'reply'];
const NOTHING_CHANGED = [
  'Hilo lingebadilisha data ya kampuni, na sijabadilisha chochote.',
  'Kwa sasa Ask inasoma tu rekodi za fedha, safari, lori na hati.',
  'Mabadiliko ninayoweza kufanya (invoice, malipo, uhamisho, kuunda mteja/supplier) nakuonyesha kwanza kinachobadilika na nasubiri useme "ndio".',
  'Kwa hili, fungua module husika au niambie kwa undani zaidi.',
].join('\n');

/** "Make it the 25th" behind it is still about the plan. */
const refusedPlan = (action: AssistantAction) =>
  action.kind === 'manage_schedule' && 'schedule' in action
    ? ({ kind: 'manage_schedule', operation: 'refuse', schedule: action.schedule } as const)
    : null;

/** The last stage: whatever nobody else has answered is a request or a question. */
export async function answerRequest(turn: Turn): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const { action, guessedFrom } = await wholeRequest(turn);
  // "Tembo" is a make of trucks, too: nobody asks for these here.
  const unknown =
    NEEDS_NAME.includes(action.kind) && options.token
      ? ((await askForKnownName(await readMessage(turn), turn)) ??
        (await askForKnownName(await readPlainly(turn), turn)))
      : null;
  if (unknown) return unknown;

  if (ONLY_ANSWERS.includes(action.kind) && CHANGES_RECORDS.test(words.replace(POLITELY, ''))) {
    const blocked: AssistantAction = { kind: 'reply', message: 'write_blocked' };
    return finalizeTurnResult({ message: NOTHING_CHANGED, session }, words, blocked, options);
  }
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) {
    const denied = noteInTrail(session, words, action.kind, 'denied', options);
    return { message: reason, session: { ...denied, handsOut: refusedPlan(action) } };
  }
  if (guessedFrom && actsOnExample(action)) {
    return {
      message: 'Unamaanisha hii? Gusa hapa chini, au andika kwa majina yako.',
      session,
      suggestions: [asOffered(guessedFrom)],
    };
  }
  return confirmOrRun(action, turn);
}

/** What they would do with a name that nobody has: the user is asked first. */
const NEEDS_NAME: readonly AssistantAction['kind'][] = [
  'ask_question',
  'research_query',
  'email_truck_owner_report',
  'export_truck_owner_report',
];

const OF_DAYS = ['fetch_data', 'export_data', 'export_module_list', 'email_invoices'];

/** What leaves out a word of the message is only a guess: the company's server gets it as it was typed. */
async function wholeRequest(turn: Turn): Promise<ResolvedIntent> {
  const { words, session, options } = turn;
  const party = partyForForm(session.handsOut, words);
  if (party) return { action: { kind: 'crud_create', ...party } };
  const wanted = namesSeveral(words) && !planIn(words) ? `onyesha ${words}` : words;
  const understood = understandRequest(wanted, session.conversationMemory);
  if (!options.token) return understood;
  const read = await readMessage(turn);
  const [period, another] = read.periods;
  const isOfDays = OF_DAYS.includes(understood.action.kind) || understood.action.kind.startsWith('export_invoices');
  const action = isOfDays && period && !another ? { ...understood.action, period } : understood.action;
  return takesAll(action, read)
    ? { ...understood, action: seekingRecord(action, read) }
    : { action: { kind: 'ask_question', question: words } };
}

/** "Futa mteja Kopa Ridge, hatufanyi nao kazi tena", "expenses alizoingiza Halima": only whom it names is looked for. */
function seekingRecord(action: AssistantAction, { words, names }: ReadRequest): AssistantAction {
  if (!('searchQuery' in action) || !action.searchQuery) return action;
  const { searchQuery: sought } = action;
  const [named, another] = names.filter(({ from, to }) => sought.includes(words.slice(from, to)));
  return named && !another ? { ...action, searchQuery: words.slice(named.from, named.to) } : action;
}

const NAMES_SOMEBODY: readonly AssistantAction['kind'][] = [
  'export_truck_owner_report',
  'export_bank_balance_report',
  'export_supplier_balance_report',
];

/**
 * Its names and amounts are those of an example: it must not pay, mail or create anything by itself, nor hand out
 * somebody's balance.
 */
function actsOnExample({ kind }: AssistantAction): boolean {
  return isMoneyWriteActionKind(kind) || kind.startsWith('email_') || NAMES_SOMEBODY.includes(kind);
}

/** Also a file that a mail shall take along: "watumie kwa email hizo details". */
async function isMailedToOthers({ kind }: AssistantAction, turn: Turn): Promise<boolean> {
  const isMail = kind.startsWith('email_');
  if (!isMail && !kind.startsWith('export_')) return false;
  const read = await readMessage(turn);
  return (isMail || read.isByMail) && (isForOthers(turn.words) || read.isForOthers);
}

/** What will be done waits for a yes; null for what has no summary. */
export async function showFirst(
  action: AssistantAction,
  { words, session, options }: Turn,
): Promise<AssistantTurnResult | null> {
  const preview = await previewAssistantAction(action, {
    ...options,
    userText: words,
    shown: session.lastDataSnapshot,
  });
  if (!preview?.ok) return preview ? { message: preview.message, session } : null;
  const pendingAction = { ...action, askedWith: words };
  const waiting = askToConfirm({ ...session, pendingAction, handsOut: action }, 'pendingAction');
  return { message: preview.message + ASSISTANT_CONFIRM_FOOTER, session: waiting, suggestions: ['ndio', 'ghairi'] };
}

const ASKS_SERVER: readonly AssistantAction['kind'][] = ['ask_question', 'smart_query', 'research_query'];

/** Shows what will be done and waits for a yes, or does it at once. What was only guessed from the talk is shown. */
export async function confirmOrRun(
  action: AssistantAction,
  turn: Turn,
  isCompleted = false,
): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  // What is told while something is open is said of that.
  const mayBeTold = ASKS_SERVER.includes(action.kind) && options.token && !isAnythingOpen(session);
  if (mayBeTold && (await isOnlyTold(turn))) return { message: HEARD, session: withAnswerAtHand(session) };
  const asked = { ...options, userText: words, shown: session.lastDataSnapshot };
  const isToOthers = await isMailedToOthers(action, turn);
  const file = isToOthers ? fileOf(action, formatOf(action)) : null;
  if (file) return refuseMail(session, file);
  const mayRun =
    (isCompleted && isSameFileAgain(action, words, session.conversationMemory.lastActionKind)) ||
    ((!isCompleted || isListInFormat(action, words)) && shouldExecuteActionImmediately(options, words, action));
  const summary = actionNeedsConfirmation(action) && !mayRun ? await showFirst(action, turn) : null;
  if (summary) return summary;
  const { dataSnapshot, proposal, told, shown, message, ...reply } = await runAssistantAction(action, asked);
  const rows = { dataSnapshot, proposal, told, shown: shown ?? trucksListed(message) };
  const done = reply.exported ? directExecuteAck(options, words, action) : undefined;
  const result = {
    ...reply,
    message: done ? `${done}\n\n${message}` : message,
    session: afterAction(session, action, rows, reply.isUnanswered),
  };
  return finalizeTurnResult(result, words, action, options, dataSnapshot);
}

const LISTS_KEPT = 4;
/** Without the talk before it. */
const alone = (asked: AskedBefore): AskedBefore => ({
  ...asked,
  after: undefined,
  beside: undefined,
  earlier: undefined,
});

/** The session with the rows that an action has shown, and with what it asks about. */
function afterAction(
  session: AssistantSession,
  action: AssistantAction,
  { dataSnapshot, proposal, told, shown }: Pick<AssistantActionResult, 'dataSnapshot' | 'proposal' | 'told' | 'shown'>,
  isUnanswered = false,
): AssistantSession {
  const { conversationMemory: memory } = session;
  const { lastAsked: before } = memory;
  const question = action.kind === 'tell_records' ? action : undefined;
  // What was told of each row leaves the list as it was.
  const isOfEach = question?.ofEach !== undefined && before?.answered !== undefined;
  const answered = isOfEach ? before.answered : question && { ...question, ofEach: undefined };
  const lastAsked = before && { ...before, told, shown: isOfEach ? before.shown : shown, answered };
  const rowsTold = isUnanswered ? memory.rowsTold : answered && lastAsked;
  const list = answered && dataSnapshot && lastAsked ? [{ ...alone(lastAsked), shown: undefined }] : [];
  const listsTold = [...(memory.listsTold ?? []), ...list].slice(-LISTS_KEPT);
  const known = { ...session, conversationMemory: { ...memory, lastAsked, rowsTold, listsTold } };
  const next = dataSnapshot ? { ...known, lastDataSnapshot: dataSnapshot } : known;
  return withPlacesTold(proposal ? askToConfirm({ ...next, pendingAction: proposal }, 'pendingAction') : next, shown);
}
