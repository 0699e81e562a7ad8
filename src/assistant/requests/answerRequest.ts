import { previewAssistantAction, runAssistantAction } from '../actions/actionHandlers';
import type { AssistantActionResult } from '../actions/actionResult';
import { isMoneyWriteActionKind, roleAllowsAction } from '../actions/roleGate';
import { createStartPhraseRegex } from '../language/phrases';
import { mentionsSeveralRecords } from '../language/questionChecks';
import { clearOtherConfirmations } from '../turn/draftSlots';
import { finalizeTurnResult, withAuditEntry } from '../turn/finishTurn';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isEveryWordExplained } from './actionWords';
import type { AssistantAction } from './assistantAction';
import { actionNeedsConfirmation, directExecuteAck, shouldExecuteActionImmediately } from './confirmationRules';
import type { ResolvedIntent } from './intentResolution';
import { askForKnownName } from './nameClarification';
import { readWithCompanyNames } from './readWithCompanyNames';
import { parseAssistantRequest } from './requestParser';
import { understandRequest } from './understandRequest';

const ASSISTANT_CONFIRM_FOOTER = '\n\nThibitisha? Jibu ndio / yes kufanya, au ghairi / cancel kuacha.';

const CHANGES_RECORDS = createStartPhraseRegex(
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

/** The last stage: does what the older rules propose, or asks the company's server. */
export async function answerRequest(turn: Turn): Promise<AssistantTurnResult> {
  const { typedText, session, options } = turn;
  const { action, guessedFrom } = await wholeRequest(turn);
  const unknown =
    NEEDS_NAME.includes(action.kind) && options.token
      ? await askForKnownName(await readWithCompanyNames(turn), turn)
      : null;
  if (unknown) return unknown;

  if (ONLY_ANSWERS.includes(action.kind) && CHANGES_RECORDS.test(typedText.replace(POLITELY, ''))) {
    const blocked: AssistantAction = { kind: 'reply', message: 'write_blocked' };
    return finalizeTurnResult({ message: NOTHING_CHANGED, session }, typedText, blocked, options);
  }
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) return { message: reason, session: withAuditEntry(session, typedText, action.kind, 'denied', options) };
  if (guessedFrom && actsOnExample(action)) {
    return {
      message: 'Unamaanisha hii? Bonyeza hapa chini, au andika tena kwa majina sahihi.',
      session,
      suggestions: [guessedFrom],
    };
  }
  return confirmOrRun(action, turn);
}

/** Actions that need a known name. If nobody has the typed name, we ask for the right one. */
const NEEDS_NAME: readonly AssistantAction['kind'][] = [
  'ask_question',
  'research_query',
  'email_truck_owner_report',
  'export_truck_owner_report',
];

const OF_DAYS = ['fetch_data', 'export_data', 'export_module_list', 'email_invoices'];

/** What the older rules propose. If they ignored a word, the company's server gets the question as it was typed. */
async function wholeRequest(turn: Turn): Promise<ResolvedIntent> {
  const { typedText, session, options } = turn;
  const wanted = mentionsSeveralRecords(typedText) ? `onyesha ${typedText}` : typedText;
  const understood = understandRequest(wanted, session.conversationMemory);
  if (!options.token) return understood;
  const read = await readWithCompanyNames(turn);
  const [period, another] = read.periods;
  const isOfDays = OF_DAYS.includes(understood.action.kind) || understood.action.kind.startsWith('export_invoices');
  const action = isOfDays && period && !another ? { ...understood.action, period } : understood.action;
  if (isEveryWordExplained(action, read)) return { ...understood, action };
  // "How can I see unpaid invoices?" has a guide, although the rules propose to open them.
  const own = parseAssistantRequest(typedText);
  return { action: own.kind === 'guide' ? own : { kind: 'ask_question', question: typedText } };
}

const NAMES_SOMEBODY: readonly AssistantAction['kind'][] = [
  'export_truck_owner_report',
  'export_bank_balance_report',
  'export_supplier_balance_report',
];

/**
 * True if a guess must not run. Its names and amounts are those of an example, so it could pay, mail or create
 * something wrong, or give out somebody's balance.
 */
function actsOnExample({ kind }: AssistantAction): boolean {
  return isMoneyWriteActionKind(kind) || kind.startsWith('email_') || NAMES_SOMEBODY.includes(kind);
}

/**
 * Runs the action, or shows what it will do and waits for a yes. Files and mails always need a yes if the previous
 * question completed the request (`isCompleted`).
 */
export async function confirmOrRun(
  action: AssistantAction,
  { typedText, session, options }: Turn,
  isCompleted = false,
): Promise<AssistantTurnResult> {
  const asked = { ...options, userText: typedText, shown: session.lastDataSnapshot };
  const mayRun = !isCompleted && shouldExecuteActionImmediately(options, typedText, action);
  if (actionNeedsConfirmation(action) && !mayRun) {
    const preview = await previewAssistantAction(action, asked);
    if (preview && !preview.ok) return { message: preview.message, session };
    if (preview) {
      const pendingAction = { ...action, askedWith: typedText };
      const waiting = clearOtherConfirmations({ ...session, pendingAction, handsOut: action }, 'pendingAction');
      return { message: preview.message + ASSISTANT_CONFIRM_FOOTER, session: waiting, suggestions: ['ndio', 'ghairi'] };
    }
  }
  const { dataSnapshot, proposal, told, message, ...reply } = await runAssistantAction(action, asked);
  const done = reply.exported ? directExecuteAck(options, typedText, action) : undefined;
  const result = {
    ...reply,
    message: done ? `${done}\n\n${message}` : message,
    session: afterAction(session, { dataSnapshot, proposal, told }),
  };
  return finalizeTurnResult(result, typedText, action, options, dataSnapshot);
}

/** Saves in the session which rows the action has shown, and what it proposes next. */
function afterAction(
  session: AssistantSession,
  { dataSnapshot, proposal, told }: Pick<AssistantActionResult, 'dataSnapshot' | 'proposal' | 'told'>,
): AssistantSession {
  const { conversationMemory: memory } = session;
  const lastAsked = memory.lastAsked && { ...memory.lastAsked, told };
  const known = { ...session, conversationMemory: { ...memory, lastAsked } };
  const next = dataSnapshot ? { ...known, lastDataSnapshot: dataSnapshot } : known;
  return proposal ? clearOtherConfirmations({ ...next, pendingAction: proposal }, 'pendingAction') : next;
}
