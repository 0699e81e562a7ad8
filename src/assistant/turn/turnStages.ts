import { answerPositionReport } from '../actions/answerPositionReport';
import { answerCompanyFigures, answerOperations } from '../answers/questions/companyQuestions';
import { exportLastAnswer, exportPersonalVoucher, exportTransferVoucher } from '../exports/exportLastAnswer';
import { isLastAnswerExportRequest } from '../exports/exportRequest';
import { isAppSuggestion } from '../help/isAppSuggestion';
import { isCustomerExpenseCommand } from '../imports/customer-expense/customerExpenseStart';
import { isExpenseUploadRequest } from '../imports/importCommands';
import { askForSupplierStatement } from '../imports/supplierStatementRequest';
import { beginsWithCommand } from '../language/commandWords';
import { completeQuestionFromConversation } from '../language/completion';
import { createPhraseRegex, createPoliteExactPhraseRegex } from '../language/phrases';
import { isQuestionMessage, isWritingRequest, mentionsSeveralRecords } from '../language/questionChecks';
import { readPlateToLocate } from '../language/truckLocationRequest';
import { answerPaymentCommand } from '../money/answerPaymentCommand';
import { balanceAddConversation } from '../money/balance-add/balanceAddConversation';
import { batchPaymentConversation } from '../money/batch-payment/batchPaymentConversation';
import { isPaymentMessage } from '../money/commandChecks';
import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import { askForInvoicePicture } from '../money/invoice/scannedInvoice';
import { invoicePaymentConversation } from '../money/invoice-payment/invoicePaymentConversation';
import type { MoneyConversation } from '../money/moneyConversation';
import {
  answerMissingTruckSplit,
  monthlyExpenseConversation,
} from '../money/monthly-expense/monthlyExpenseConversation';
import { answerChosenPaymentKind } from '../money/multiMessageCommands';
import { personalFinanceConversation, startOwnerExpense } from '../money/personal/personalFinanceConversation';
import { isCommandWithoutAmount } from '../money/recognizedCommands';
import { answerBookingStatus, answerRepeatOrUndoRequest, isRepeatOrUndoRequest } from '../money/repeatOrUndo';
import { replaceSupplierPronouns } from '../money/replaceSupplierPronouns';
import type { SlipTaker } from '../money/slips/fillDraft';
import { createSlipConversation } from '../money/slips/slipBatchConversation';
import { supplierTopupConversation } from '../money/topup/supplierTopupConversation';
import { balanceTransfer } from '../money/transfer/balanceTransfer';
import { truckEditConversation } from '../money/truck-edit/truckEditConversation';
import { cashWithdraw } from '../money/withdrawal/cashWithdraw';
import { isEveryWordExplained } from '../requests/actionWords';
import { answerFromRecords, answerPartlyUnderstoodQuestion } from '../requests/answerFromRecords';
import { answerRequest, confirmOrRun } from '../requests/answerRequest';
import { needsServerAnswer, readFollowUpSubject } from '../requests/followUp';
import { hasAmountLimit, mentionsExistingRecords } from '../requests/questionLimits';
import { isPaidPeriodQuestion } from '../requests/readRequest';
import { findOnlyCustomerName, readWithCompanyNames } from '../requests/readWithCompanyNames';
import { understandRequest } from '../requests/understandRequest';
import { ANSWER_ACTION_KINDS } from '../requests/understandWithPreviousQuestion';
import { invoiceCheckConversation, isInvoiceNumberList } from '../statements/invoiceCheckConversation';
import { handleVoiceProfileCommands } from '../voice/profileCommands';
import type { Conversation } from './conversation';
import { findOpenDraftSlots, hasOpenDraftOrAction } from './draftSlots';
import {
  closeSettledChecksIfOpen,
  expenseImport,
  lazyBankReconciliation,
  lazyCustomerExpense,
  lazyCustomerStatement,
} from './lazyFileConversations';
import { formatAuditTrailMessage } from './trail';
import { type AssistantTurnResult, createTurn, mentionsPhrase, type Turn } from './turn';
import {
  answerUnexpectedYesOrNo,
  askForClearCorrection,
  closedDraftNote,
  closePendingDraft,
  pendingAction,
} from './waitingAnswers';

interface Named {
  readonly name: string;
  /** Whether the answer mentions the draft that the request has closed. */
  readonly noted?: true;
}

export type TurnStage = Named &
  (
    | { answer(turn: Turn): Promise<AssistantTurnResult | null> }
    | { readonly conversation: Conversation<unknown> }
    /** Changes the message for the stages after it. It never answers. */
    | { change(turn: Turn): Turn | Promise<Turn> }
  );

const NO_VOUCHER =
  'Hakuna voucher ya ku-export, kwa sababu hujafanya transfer kwenye chat hii. Voucher za zamani ziko kwenye Balance transfers.';
const VOUCHER = /^(?:export|toa|pakua|download)\b.*\bvoucher\b/i;
const OWN_TRAIL = createPhraseRegex('shughuli za ai, audit trail, amri zangu');

async function answerTruckLocation(turn: Turn): Promise<AssistantTurnResult | null> {
  const plateQuery = readPlateToLocate(turn.typedText);
  // "Monthly expense T 504 DWS GPS" is about the cost of GPS, not the truck's position.
  if (!plateQuery || draftsToStart(turn).length > 0) return null;
  const action = { kind: 'truck_location', plateQuery } as const;
  return isEveryWordExplained(action, await readWithCompanyNames(turn)) ? confirmOrRun(action, turn) : null;
}

/**
 * Matches "toa petty cash Tunduma" or "toa kwa Mkuki" (take it from …). After a question, this names the source of the
 * money.
 */
const TAKES_FROM = /^toa\s+(?:kwa|petty)\s+(?!.*\b(?:pdf|excel|csv|statement|report|ripoti|picha)\b)/i;

/**
 * Whether the message orders a payment or transfer. "Toa benk Petty cash" withdraws money and doesn't export a
 * statement.
 */
async function ordersMoney(turn: Turn): Promise<boolean> {
  const isOfRecords = [
    isQuestionMessage,
    mentionsSeveralRecords,
    isPaidPeriodQuestion,
    hasAmountLimit,
    mentionsExistingRecords,
  ].some((asks) => asks(turn.typedText));
  return (
    !isOfRecords &&
    (isPaymentMessage(turn) ||
      findMoneyStages().some(({ conversation }) => conversation.isStart(turn)) ||
      (await isCommandWithoutAmount(turn, findMoneyStages())))
  );
}

/**
 * Answers requests that were fully understood, so that no other stage is needed. They close what waits for a yes. While
 * a draft is open, a name alone belongs to the draft.
 */
async function answerBeforeOthers(asked: Turn): Promise<AssistantTurnResult | null> {
  const isRequest =
    isQuestionMessage(asked.typedText) || (beginsWithCommand(asked.typedText) && !TAKES_FROM.test(asked.typedText));
  const booked = answerBookingStatus(asked);
  if (booked || isRepeatOrUndoRequest(asked)) return booked;
  if (findOpenDraftSlots(asked.session).length > 0 && !isRequest) return null;
  const isOfFile = isExpenseUploadRequest(asked.typedText) || isCustomerExpenseCommand(asked.typedText);
  if (isOfFile || isInvoiceNumberList(asked.typedText) || (await ordersMoney(asked))) return null;
  const turn = closePendingDraft(asked, []);
  const result = await answerFromRecords(turn);
  return result && { ...result, message: result.message + closedDraftNote(turn) };
}

/**
 * Sends a follow-up question, such as "Na Uganda?" (and Uganda?), to the company's server if the question before went
 * there.
 */
async function askFurther(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const isOfOthers =
    hasOpenDraftOrAction(session) ||
    isLastAnswerExportRequest(typedText) ||
    (draftsToStart(turn).length > 0 && !isWritingRequest(typedText));
  if (!options.token || isOfOthers || !needsServerAnswer(await readWithCompanyNames(turn), session.conversationMemory))
    return null;
  return confirmOrRun({ kind: 'ask_question', question: typedText }, turn);
}

const ASKS_SERVER = ['ask_question', 'smart_query'];

/**
 * Answers a question that was only partly understood, unless another stage could do more than send it to the company's
 * server.
 */
async function answerWithoutSome(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const isOfOrder = session.lastOrder?.isNew === true && !isQuestionMessage(typedText);
  if (!options.token || isOfOrder || hasOpenDraftOrAction(session) || draftsToStart(turn).length > 0) return null;
  if (await ordersMoney(turn)) return null;
  const { action } = understandRequest(typedText, session.conversationMemory);
  const isOfOthers =
    !ASKS_SERVER.includes(action.kind) && isEveryWordExplained(action, await readWithCompanyNames(turn));
  return isOfOthers ? null : answerPartlyUnderstoodQuestion(turn);
}

/**
 * Completes a follow-up question from the messages before it. If the user has changed the subject, those no longer
 * count.
 */
async function completeFollowUp(turn: Turn): Promise<Turn> {
  const { typedText, session, options } = turn;
  const { lastAsked, ...memory } = session.conversationMemory;
  const read = options.token ? await readWithCompanyNames(turn) : undefined;
  const customer = read && findOnlyCustomerName(read);
  const known = { ...memory, lastAsked: read && readFollowUpSubject(read, lastAsked) };
  const conversationMemory = customer ? { ...known, lastCustomerLabel: customer } : known;
  const next = { ...turn, session: { ...session, conversationMemory } };
  if (
    turn.isBeside ||
    isLastAnswerExportRequest(typedText) ||
    hasOpenDraftOrAction(session) ||
    draftsToStart(turn).length > 0
  )
    return next;
  const order = replaceSupplierPronouns(typedText, lastAsked);
  // "Na T 726 DLK pia gharama kama hiyo, 230k" (and T 726 DLK the same cost too) is an order, not a follow-up question.
  const meant =
    order === typedText && !isPaymentMessage(turn)
      ? completeQuestionFromConversation(typedText, options.conversationContext, conversationMemory)
      : order;
  return meant === typedText ? next : createTurn(meant, next.session, options);
}

function draftsToStart(turn: Turn): readonly Conversation<unknown>['slot'][] {
  return turnStages.flatMap((stage) =>
    'conversation' in stage && stage.conversation.isStart(turn) ? stage.conversation.slot : [],
  );
}

function takesSlips(conversation: Conversation<unknown>): conversation is SlipTaker & Conversation<unknown> {
  // Files for new invoices aren't payment slips.
  return (
    'takeSlip' in conversation && conversation.takeSlip !== undefined && conversation.slot !== 'invoiceCreateDraft'
  );
}

function takesOrders(conversation: Conversation<unknown>): conversation is MoneyConversation<unknown> {
  return 'answerFit' in conversation;
}

const ANSWERS_ONLY = ['ask_question', 'smart_query', 'reply', 'ops_brief', 'truck_location', 'fleet_ops'];

/** Whether a request with an amount does something else than record money. */
function asksForOthers(turn: Turn): boolean {
  const { action } = understandRequest(turn.typedText, turn.session.conversationMemory);
  return !(ANSWERS_ONLY.includes(action.kind) || action.kind.startsWith('export_'));
}

const otherRequests = { start: (turn: Turn) => draftsToStart(turn).length > 0, ask: asksForOthers };

export function findMoneyStages() {
  return turnStages.flatMap((stage) =>
    'conversation' in stage && takesOrders(stage.conversation)
      ? { name: stage.name, conversation: stage.conversation }
      : [],
  );
}

/** Reads payment slips. Each conversation with a `takeSlip`, except for new invoices, can be filled from them. */
export const paymentSlipConversation = createSlipConversation(
  () =>
    turnStages.flatMap((stage) =>
      'conversation' in stage && takesSlips(stage.conversation) ? stage.conversation : [],
    ),
  (turn) => answerPaymentCommand(turn, findMoneyStages(), otherRequests),
);

/** Examples and chips that the app offers are complete requests, so the messages before them don't count. */
function forgetTalkBefore(turn: Turn): Turn {
  const { typedText, session } = turn;
  if (!isAppSuggestion(typedText)) return turn;
  const { lastAsked: _, ...conversationMemory } = session.conversationMemory;
  return { ...turn, session: { ...session, conversationMemory } };
}

const AGAIN = createPoliteExactPhraseRegex(
  'tena, hiyo tena, hizo tena, hii tena, hilo tena, hiyo, hizo, hii, hilo, vilevile, same, same again, again',
);

/** "Hiyo tena" (that again) repeats the last question. Requests that save or send something aren't repeated. */
function repeatLastQuestion(turn: Turn): Turn {
  const { typedText, session, options } = turn;
  const { lastUserCommand: last, lastActionKind: kind } = session.conversationMemory;
  const isAnswered = ANSWER_ACTION_KINDS.some((each) => each === kind) && session.lastOrder?.isNew !== true;
  return last && isAnswered && !hasOpenDraftOrAction(session) && AGAIN.test(typedText)
    ? createTurn(last, session, options)
    : turn;
}

/** Every message goes through these stages in this order. The first one that answers ends the search. */
export const turnStages: readonly TurnStage[] = [
  { name: 'settled checks', change: closeSettledChecksIfOpen },
  { name: 'repeated question', change: repeatLastQuestion },
  { name: 'offered by the app', change: forgetTalkBefore },
  { name: 'order in messages', answer: (turn) => answerChosenPaymentKind(turn, findMoneyStages()) },
  { name: 'request', answer: answerBeforeOthers },
  { name: 'further question', answer: askFurther },
  { name: 'nearly understood', answer: answerWithoutSome },
  { name: 'follow-up', change: completeFollowUp },
  { name: 'truck position', answer: answerPositionReport },
  {
    name: 'own trail',
    answer: async (turn) =>
      mentionsPhrase(turn, OWN_TRAIL)
        ? { message: formatAuditTrailMessage(turn.session.auditTrail), session: turn.session }
        : null,
  },
  {
    name: 'booked before',
    answer: (turn) =>
      answerRepeatOrUndoRequest(
        turn,
        findMoneyStages().map(({ conversation }) => conversation),
      ),
  },
  { name: 'money order', answer: (turn) => answerPaymentCommand(turn, findMoneyStages(), otherRequests) },
  { name: 'bank reconciliation', conversation: lazyBankReconciliation },
  { name: 'customer statement', conversation: lazyCustomerStatement },
  { name: 'invoice check', conversation: invoiceCheckConversation },
  { name: 'voice profile commands', answer: handleVoiceProfileCommands },
  { name: 'expense import', conversation: expenseImport },
  { name: 'customer expense', conversation: lazyCustomerExpense },
  { name: 'supplier statement', answer: askForSupplierStatement },
  { name: 'slips', conversation: paymentSlipConversation },
  { name: 'last data', answer: exportLastAnswer },
  { name: 'last personal finance voucher', answer: exportPersonalVoucher },
  {
    name: 'last balance transfer voucher',
    answer: async (turn) => {
      const { typedText, session } = turn;
      const voucher = await exportTransferVoucher(turn);
      return voucher ?? (VOUCHER.test(typedText) ? { message: NO_VOUCHER, session } : null);
    },
  },
  { name: 'other command', change: (turn) => closePendingDraft(turn, draftsToStart(turn)) },
  { name: 'balance transfer', conversation: balanceTransfer, noted: true },
  { name: 'cash withdrawal', conversation: cashWithdraw, noted: true },
  { name: 'supplier top-up', conversation: supplierTopupConversation, noted: true },
  { name: 'personal finance', conversation: personalFinanceConversation, noted: true },
  { name: 'truck owner by name', answer: startOwnerExpense, noted: true },
  { name: 'operations', answer: answerOperations, noted: true },
  { name: 'company figures', answer: answerCompanyFigures, noted: true },
  { name: 'truck location', answer: answerTruckLocation, noted: true },
  { name: 'supplier balance', conversation: balanceAddConversation, noted: true },
  { name: 'truck edit', conversation: truckEditConversation, noted: true },
  { name: 'monthly expense', conversation: monthlyExpenseConversation, noted: true },
  { name: 'shared cost', answer: answerMissingTruckSplit },
  { name: 'invoice picture', answer: askForInvoicePicture },
  { name: 'invoice', conversation: invoiceCreateConversation, noted: true },
  { name: 'batch payment', conversation: batchPaymentConversation, noted: true },
  { name: 'invoice payment', conversation: invoicePaymentConversation, noted: true },
  { name: 'pending action', conversation: pendingAction },
  { name: 'nothing waits', answer: answerUnexpectedYesOrNo },
  { name: 'unclear correction', answer: askForClearCorrection, noted: true },
  { name: 'request', answer: answerRequest, noted: true },
];
