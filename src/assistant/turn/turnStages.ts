import { paidLater } from '@/assistant/imports/line-orders/afterBooking';
import { tellSumBooked } from '@/assistant/imports/questions/sumBooked';
import { withSameForTruck } from '@/assistant/imports/trucks/sameForTruck';
import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { completeFromTalk } from '@/assistant/language/guessed-commands/completeFromTalk';
import { namesFileFormat, reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import { truckToLocate } from '@/assistant/language/report-requests/truckLocationRequest';
import { tellAmountBooked } from '@/assistant/money/booking/amountBooked';
import { answerOfBooked, speaksOfBooked, tellWhetherBooked } from '@/assistant/money/orders/bookedBefore';
import { ordersWithoutAmount } from '@/assistant/money/orders/framedOrders';
import { answerMoneyOrder } from '@/assistant/money/orders/moneyOrders';
import { answerWhichKind } from '@/assistant/money/orders/orderInMessages';
import { ordersCostPaid, tellsMoney } from '@/assistant/money/orders/orderTests';
import { payTripDebt } from '@/assistant/money/orders/tripDebt';
import { askWhatEachGot } from '@/assistant/money/several-orders/paidTogether';
import { tellRefusedAgain } from '@/assistant/money/slips/refused/refusedPapers';
import { takesFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { takesAll } from '@/assistant/requests/action-rules/heldToAccount';
import { understandRequest } from '@/assistant/requests/action-rules/understandRequest';
import { doubtsAnswer } from '@/assistant/requests/answer-checks/doubtedAnswer';
import { withRestNamed } from '@/assistant/requests/answer-checks/everyPartAnswered';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import { answerAskedBesideMail } from '@/assistant/requests/by-hand/askedBesideMail';
import { openFormFor } from '@/assistant/requests/by-hand/formToOpen';
import { answerMailToOthers, isMailToOthers, refuseMail } from '@/assistant/requests/by-hand/mailToOthers';
import { answerForOthers, withAddressee } from '@/assistant/requests/by-hand/messageToOthers';
import { answerNoticeWanted } from '@/assistant/requests/by-hand/noticeRequest';
import { openToChange } from '@/assistant/requests/by-hand/recordChange';
import { changeFile } from '@/assistant/requests/list-above/changeFile';
import { partyForForm } from '@/assistant/requests/pages-forms/partyGoesOn';
import { newPartyIn } from '@/assistant/requests/pages-forms/partyTold';
import { choosesRecords, limitsAmount } from '@/assistant/requests/reader/askedLimits';
import { pointsAtShown } from '@/assistant/requests/rows-shown/rowsPointedAt';
import { answerInTurn, answerOfBoth } from '@/assistant/requests/several-questions/answerInTurn';
import { asksNothing } from '@/assistant/requests/small-talk/asksNothing';
import { replyToForbidden } from '@/assistant/requests/small-talk/forbidden';
import { isOnlyView } from '@/assistant/requests/small-talk/onlyTold';
import { HEARD } from '@/assistant/requests/small-talk/remarks';
import { isForServer, stillSpokenOf } from '@/assistant/requests/spoken-of/forServer';
import { HAVE_PAID } from '@/assistant/requests/spoken-of/whetherSo';
import { invoiceCheck } from '@/assistant/statements/invoice-search/invoiceCheck';
import { tellRate } from '@/assistant/statements/new-invoices/dollarRate';
import { withDebtorNamed } from '@/assistant/statements/questions/debtorNamed';
import { withInvoiceSaidOnList } from '@/assistant/statements/questions/saidOnList';
import { answerNearlyOfFile } from '@/assistant/turn/open-file/askedOfFile';
import {
  askWhatIsMeant,
  closedDraftNote,
  dropOpenDraft,
  nothingWaits,
  pendingAction,
} from '@/assistant/turn/what-waits/waitingAnswers';
import { wrapped } from '@/core/text/wrapped';
import { withNewsWhole } from '../actions/newsOfTruck';
import { tellsPosition } from '../actions/positionReport';
import { updateTruckPosition } from '../actions/truckPosition';
import { answerCompanyFigures, answerOperations } from '../answers/questions/companyQuestions';
import { FORMAT_WORDS } from '../exports/exportRow';
import { asksToHandOut, withoutWay } from '../exports/handOutRequest';
import { exportPersonalVoucher, exportTransferVoucher, handOutLastAnswer } from '../exports/lastAnswer';
import { withListAsFile } from '../exports/listAsFile';
import { withStatementOfWhom } from '../exports/statementOf';
import { withoutUseOfFile } from '../exports/useOfFile';
import { tellWhereFileIs } from '../exports/whereFileIs';
import { askWhoseStatement } from '../exports/whoseStatement';
import { customerExpense } from '../imports/customer-expense/customerExpense';
import { askForSupplierStatement, expenseImport } from '../imports/expenseImport';
import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { asksToWrite, hasQuestionWord, namesSeveral } from '../language/questionTests';
import { withTruckOfDriver } from '../lists/wholePlates';
import { supplierBalanceAdd } from '../money/balance-add/supplierBalanceAdd';
import { batchPayment } from '../money/batch-payment/batchPayment';
import { invoiceCreate } from '../money/invoice/invoiceCreate';
import { askForInvoicePicture } from '../money/invoice/scannedInvoice';
import { invoicePayment } from '../money/invoice-payment/invoicePayment';
import type { MoneyConversation } from '../money/moneyConversation';
import { answerWithoutSplit, monthlyExpense } from '../money/monthly-expense/monthlyExpense';
import { personalFinance, startForNamedOwner } from '../money/personal/personalFinance';
import type { SlipTaker } from '../money/slips/fillDraft';
import { slipConversation } from '../money/slips/slipBatchConversation';
import { supplierTopup } from '../money/topup/supplierTopup';
import { balanceTransfer } from '../money/transfer/balanceTransfer';
import { truckEdit } from '../money/truck-edit/truckEdit';
import { cashWithdraw } from '../money/withdrawal/cashWithdraw';
import { bankReconciliation } from '../reconciliation/reconciliation';
import { answerAsked, answerOfRowsTold } from '../requests/answerAsked';
import { answerNearly } from '../requests/answerNearly';
import { answerRequest, confirmOrRun } from '../requests/answerRequest';
import { askedByItself } from '../requests/asked-around/askedByItself';
import { withBareQuestion } from '../requests/asked-around/bareQuestion';
import { withoutCourtesies } from '../requests/asked-around/courtesies';
import { withRoadMeant } from '../requests/asked-around/roadMeant';
import { withSeveralMeant } from '../requests/asked-around/severalMeant';
import { withSuppliersMeant } from '../requests/asked-around/suppliersMeant';
import { withTrucksThere } from '../requests/asked-around/trucksThere';
import { spokenOf } from '../requests/followUp';
import { inSwahili, pointingInSwahili } from '../requests/in-swahili/inSwahili';
import { isOfPaidMonth } from '../requests/reader/paidThen';
import { customerIn, readMessage } from '../requests/readMessage';
import { changePlan } from '../schedules/planChange';
import { planAnswerAbove } from '../schedules/planOfAnswer';
import { closeSettledChecks, customerStatement } from '../statements/customerStatement';
import { handleVoiceProfileCommands } from '../voice/profileCommands';
import type { Conversation } from './conversation';
import { truckSpokenOf } from './conversationMemory';
import { isAnythingOpen, openDrafts } from './draftSlots';
import { withAnswerAtHand } from './handOut';
import { formatAuditTrailMessage, tellRecorded } from './trail';
import { type AssistantTurnResult, createTurn, says, type Turn } from './turn';

interface Named {
  readonly name: string;
  /** Its answer tells which draft this request has closed. */
  readonly noted?: true;
  /** Only looks into the books: what is told of something open is none of it. */
  readonly looksUp?: true;
}

export type TurnStage = Named &
  (
    | { answer(turn: Turn): Promise<AssistantTurnResult | null> }
    | { readonly conversation: Conversation<unknown> }
    /** Never answers. */
    | { change(turn: Turn): Turn | Promise<Turn> }
  );

const NO_VOUCHER = 'Hakuna voucher ya ku-export: hujafanya transfer kwenye chat hii. Za zamani ziko Balance transfers.';
const VOUCHER = /^(?:export|toa|pakua|download)\b.*\bvoucher\b/i;
const OWN_TRAIL = anywhere('shughuli za ai, audit trail, amri zangu');
/** "Mpaka sasa umerekodi nini?", "what did you book today?" */
const ASKS_WHAT_IT_RECORDED = new RegExp(
  wrapped`
    \b(?:nini|vitu gani)\s+u(?:me|li)(?:rekodi|andika|post|book)\b|
    \bu(?:me(?:sha)?|li)(?:rekodi|andika|weka|ingiza|hifadhi|post|book)\s+(?:\w+\s+){0,2}?(?:nini|gani|\w*ngapi)\b|
    \bwhat\s+(?:have|did)\s+you\s+(?:already\s+)?(?:record|book|enter|post|save)(?:e?d)?\b
  `,
  'i',
);

async function answerTruckLocation(turn: Turn): Promise<AssistantTurnResult | null> {
  const plateQuery = truckToLocate(turn.words);
  // "Monthly expense T 504 DWS GPS" is about its cost.
  if (!plateQuery || draftsToStart(turn).length > 0) return null;
  const action = { kind: 'truck_location', plateQuery } as const;
  return takesAll(action, await readMessage(turn)) ? confirmOrRun(action, turn) : null;
}

/** "Toa petty cash Tunduma", "toa kwa Mkuki": below a question, the source of the money. */
const TAKES_FROM = /^toa\s+(?:kwa|petty)\s+(?!.*\b(?:pdf|excel|csv|statement|report|ripoti|picha)\b)/i;

/** "Toa benk Petty cash" and "toa kwenye salio letu Nuru" take money out, and hand out no statement. */
async function ordersMoney(turn: Turn): Promise<boolean> {
  // "Wamelipa invoice yake" below a truck asks whether they have.
  if (turn.session.conversationMemory.lastAsked && HAVE_PAID.test(turn.words)) return false;
  const isOfRecords = [hasQuestionWord, namesSeveral, isOfPaidMonth, limitsAmount, choosesRecords, doubtsAnswer].some(
    (asks) => asks(turn.words),
  );
  return (
    !isOfRecords &&
    (tellsMoney(turn) ||
      ordersCostPaid(turn.words) ||
      takesFromFunds(turn.words) ||
      moneyStages().some(({ conversation }) => conversation.starts(turn)) ||
      (await ordersWithoutAmount(turn, moneyStages())))
  );
}

async function answerWhole(turn: Turn): Promise<AssistantTurnResult | null> {
  const result = (await answerAsked(turn)) ?? (await answerOfRowsTold(turn));
  return result && withRestNamed(result, turn);
}

/**
 * What is understood to its end needs no other stage. It ends what waits, as any request does. While a draft is open, a
 * bare name belongs to it.
 */
async function answerBeforeOthers(asked: Turn): Promise<AssistantTurnResult | null> {
  const isRequest = hasQuestionWord(asked.words) || (beginsWithCommand(asked.words) && !TAKES_FROM.test(asked.words));
  const booked = tellWhetherBooked(asked) ?? tellSumBooked(asked) ?? tellAmountBooked(asked);
  if (booked || speaksOfBooked(asked)) return booked;
  if (openDrafts(asked.session).length > 0 && !isRequest) return null;
  if (await ordersMoney(asked)) return null;
  const turn = dropOpenDraft(asked, []);
  const toAll = await answerWhole(turn);
  const told =
    (await answerInTurn(turn, toAll, answerWhole)) ?? (await answerOfBoth(turn, toAll, answerWhole)) ?? toAll;
  return told && { ...told, message: told.message + closedDraftNote(turn) };
}

const FORMAT_BEHIND = /[\s,]+(?:pdf|excel|xlsx|csv)\W*$/i;

/** "Za December tu, kwa excel" below a list: what would be told without a file leaves as one. */
async function answerThenHandOut(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!options.token || !namesFileFormat(words) || isAnythingOpen(session)) return null;
  const asked = withoutWay(words.replace(FORMAT_BEHIND, ''));
  if (asked === '' || namesFileFormat(asked)) return null;
  const told = await answerBeforeOthers({ ...turn, words: asked });
  const { handsOut } = told?.session ?? {};
  if (!told || handsOut?.kind !== 'rows' || handsOut === session.handsOut) return null;
  return handOutLastAnswer({
    ...turn,
    words: `toa ${FORMAT_WORDS[reportFormatFromText(words)]}`,
    session: told.session,
  });
}

/** "Which haven't arrived yet?" is asked in Swahili, where that says more. */
const answerInSwahili =
  (said: (words: string) => string | null) =>
  async (turn: Turn): Promise<AssistantTurnResult | null> => {
    const { words, session, options } = turn;
    const asked = options.token && !isAnythingOpen(session) ? said(words) : null;
    // "Which one has the most?" goes on with what only the company's server knows, in either language.
    if (!asked || isForServer(await readMessage(turn), session.conversationMemory)) return null;
    return answerBeforeOthers({ ...turn, words: asked });
  };

/** A phone number or TIN in its data is no money. */
async function addNewParty(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const isTold = newPartyIn(words) !== null || partyForForm(session.handsOut, words) !== null;
  return isTold && !isAnythingOpen(session) ? answerRequest(turn) : null;
}

/** "Na Uganda?" below an answer of the company's server, and what points at a row that isn't found: no other list is asked. */
async function askFurther(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isOfOthers =
    isAnythingOpen(session) || asksToHandOut(words) || (draftsToStart(turn).length > 0 && !asksToWrite(words));
  if (!options.token || isOfOthers) return null;
  const { conversationMemory: memory } = session;
  if (!pointsAtShown(turn, memory.lastAsked) && !isForServer(await readMessage(turn), memory)) return null;
  return confirmOrRun({ kind: 'ask_question', question: words }, turn);
}

/** "Ongeza laki… aah basi acha" */
function hearForbidden({ words, session }: Turn): AssistantTurnResult | null {
  const message = isAnythingOpen(session) ? undefined : replyToForbidden(words);
  return message === undefined ? null : { message, session: withAnswerAtHand(session) };
}

/** "Ok nimemjibu, ametulia": whom it names is spoken of from now on. */
async function hearRemark(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  // Whoever only says thanks waits for no lists.
  if (!options.token || openDrafts(session).length > 0 || isAssistantChitchat(words)) return null;
  const read = await readMessage(turn);
  if (!asksNothing({ ...read, words }) && !isOnlyView({ ...read, words })) return null;
  const { conversationMemory: memory } = session;
  const conversationMemory = { ...memory, lastAsked: spokenOf(read) ?? memory.lastAsked };
  return { message: HEARD, session: withAnswerAtHand({ ...session, conversationMemory }) };
}

const ASKS_SERVER = ['ask_question', 'smart_query'];

/** What would only go to the company's server. */
async function answerWithoutSome(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isOfOrder = session.lastOrder?.isNew === true && !hasQuestionWord(words);
  if (!options.token || isOfOrder || isAnythingOpen(session) || draftsToStart(turn).length > 0) return null;
  if (await ordersMoney(turn)) return null;
  const { action } = understandRequest(words, session.conversationMemory);
  const isOfOthers = !ASKS_SERVER.includes(action.kind) && takesAll(action, await readMessage(turn));
  const result = isOfOthers ? null : await answerNearly(turn);
  const told = result && (await withRestNamed(result, turn));
  return told ?? (isOfOthers ? null : answerByItself(turn));
}

/** "Nina cash kidogo. Fundi tunadaiwa nao ngapi ya oda?": what is told around a question that needs none of it */
async function answerByItself(turn: Turn): Promise<AssistantTurnResult | null> {
  const asked = await askedByItself(turn);
  const result = asked && (await answerAsked(asked));
  return result && !NONE.test(result.message) ? withRestNamed(result, asked) : null;
}

/** What is left may still be half of a question. Whoever asks for something else speaks of nothing before it. */
async function completeFollowUp(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const { lastAsked, ...memory } = session.conversationMemory;
  const read = options.token ? await readMessage(turn) : undefined;
  const customer = read && customerIn(read);
  // Whoever gets a list as a file still speaks of that list.
  const spokenOf = asksToHandOut(words) ? lastAsked : read && stillSpokenOf(read, lastAsked);
  const known = { ...memory, lastAsked: spokenOf };
  const conversationMemory = customer ? { ...known, lastCustomerLabel: customer } : known;
  const next = { ...turn, session: { ...session, conversationMemory } };
  if (turn.isBeside || asksToHandOut(words) || isAnythingOpen(session) || draftsToStart(turn).length > 0) return next;
  // "Hapana, sasa ipo Singida" tells where the truck is that was spoken of.
  const ofTruck = hasQuestionWord(words)
    ? words
    : await withTruckOfDriver(words, options.token, truckSpokenOf(session.conversationMemory));
  if (ofTruck !== words && tellsPosition(ofTruck)) return createTurn(ofTruck, next.session, options);
  // "Na T 726 DLK pia gharama kama hiyo, 230k" orders something, and is half of no question.
  const isWhole = tellsMoney(turn) || tellsPosition(words, memory.lastActionKind);
  const meant = isWhole ? words : completeFromTalk(words, options.conversationContext, conversationMemory);
  return meant === words ? next : createTurn(meant, next.session, options);
}

function draftsToStart(turn: Turn): readonly Conversation<unknown>['slot'][] {
  return turnStages.flatMap((stage) =>
    'conversation' in stage && stage.conversation.starts(turn) ? stage.conversation.slot : [],
  );
}

function takesSlips(conversation: Conversation<unknown>): conversation is SlipTaker & Conversation<unknown> {
  // That of an invoice reads invoices.
  return (
    'takeSlip' in conversation && conversation.takeSlip !== undefined && conversation.slot !== 'invoiceCreateDraft'
  );
}

function takesOrders(conversation: Conversation<unknown>): conversation is MoneyConversation<unknown> {
  return 'answerFit' in conversation;
}

const ANSWERS_ONLY = ['ask_question', 'smart_query', 'reply', 'ops_brief', 'truck_location', 'fleet_ops'];

/** Would a request with an amount do something else than book money? */
function asksForOthers(turn: Turn): boolean {
  const { action } = understandRequest(turn.words, turn.session.conversationMemory);
  return !(ANSWERS_ONLY.includes(action.kind) || action.kind.startsWith('export_'));
}

const otherRequests = { start: (turn: Turn) => draftsToStart(turn).length > 0, ask: asksForOthers };

export function moneyStages() {
  return turnStages.flatMap((stage) =>
    'conversation' in stage && takesOrders(stage.conversation)
      ? { name: stage.name, conversation: stage.conversation }
      : [],
  );
}

/** Every other conversation with a `takeSlip` can be filled from payment slips. */
export const slips = slipConversation({
  takers: () =>
    turnStages.flatMap((stage) =>
      'conversation' in stage && takesSlips(stage.conversation) ? stage.conversation : [],
    ),
  order: (turn) => answerMoneyOrder(turn, moneyStages(), otherRequests),
});

/** From the first to the last: whoever answers ends the turn. */
export const turnStages: readonly TurnStage[] = [
  { name: 'use of the file', change: withoutUseOfFile },
  { name: 'whose statement', answer: askWhoseStatement },
  { name: 'statement of whom', change: withStatementOfWhom },
  { name: 'invoice on their list', change: withInvoiceSaidOnList },
  { name: 'debt of whose list', change: withDebtorNamed },
  { name: 'same cost for a truck', change: withSameForTruck },
  { name: 'booked costs paid', answer: async (turn) => (paidLater(turn) ? expenseImport.answer(turn) : null) },
  { name: 'settled checks', change: closeSettledChecks },
  { name: 'dollar rate', answer: tellRate },
  { name: 'changed plan', answer: changePlan },
  { name: 'plan of the answer', answer: planAnswerAbove },
  { name: 'change of the file', answer: changeFile },
  { name: 'list as a file', change: withListAsFile },
  { name: 'place of the file', answer: tellWhereFileIs },
  { name: 'courtesies', change: withoutCourtesies },
  { name: 'suppliers meant', change: withSuppliersMeant },
  { name: 'several meant', change: withSeveralMeant },
  { name: 'trucks there', change: withTrucksThere },
  { name: 'road meant', change: withRoadMeant },
  { name: 'news of a truck', change: withNewsWhole },
  { name: 'bare question', change: withBareQuestion },
  { name: 'debt of a trip', answer: payTripDebt },
  { name: 'order in messages', answer: (turn) => answerWhichKind(turn, moneyStages()) },
  { name: 'addressed mail', change: withAddressee },
  { name: 'message to others', answer: answerForOthers },
  { name: 'asked beside mail', answer: answerAskedBesideMail },
  { name: 'mail to others', answer: answerMailToOthers },
  { name: 'notice wanted', answer: answerNoticeWanted },
  { name: 'trip or order to place', answer: openFormFor },
  { name: 'record to change', answer: openToChange },
  { name: 'new customer or supplier', answer: addNewParty },
  { name: 'nothing to do', answer: async (turn) => hearForbidden(turn) },
  { name: 'remark', answer: hearRemark },
  { name: 'pointed at in English', answer: answerInSwahili(pointingInSwahili), looksUp: true },
  { name: 'request', answer: answerBeforeOthers, looksUp: true },
  { name: 'asked in English', answer: answerInSwahili(inSwahili), looksUp: true },
  { name: 'answer as a file', answer: answerThenHandOut, looksUp: true },
  { name: 'further question', answer: askFurther, looksUp: true },
  { name: 'nearly understood', answer: answerWithoutSome, looksUp: true },
  { name: 'follow-up', change: completeFollowUp },
  { name: 'truck position', answer: updateTruckPosition },
  {
    name: 'own trail',
    async answer(turn) {
      const { words, session } = turn;
      if (ASKS_WHAT_IT_RECORDED.test(words)) return { message: tellRecorded(session.auditTrail), session };
      return says(turn, OWN_TRAIL) ? { message: formatAuditTrailMessage(session.auditTrail), session } : null;
    },
  },
  {
    name: 'booked before',
    answer: (turn) => answerOfBooked(turn, moneyStages()),
  },
  { name: 'one sum for several invoices', answer: askWhatEachGot },
  { name: 'money order', answer: (turn) => answerMoneyOrder(turn, moneyStages(), otherRequests) },
  { name: 'bank reconciliation', conversation: bankReconciliation },
  { name: 'customer statement', conversation: customerStatement },
  { name: 'invoice check', conversation: invoiceCheck },
  { name: 'voice profile commands', answer: handleVoiceProfileCommands },
  { name: 'expense import', conversation: expenseImport },
  { name: 'customer expense', conversation: customerExpense },
  { name: 'supplier statement', answer: askForSupplierStatement },
  { name: 'slips', conversation: slips },
  { name: 'last data', answer: handOutLastAnswer },
  { name: 'last personal finance voucher', answer: exportPersonalVoucher },
  {
    name: 'last balance transfer voucher',
    answer: async (turn) => {
      const { words, session } = turn;
      const voucher = await exportTransferVoucher(turn);
      return voucher ?? (VOUCHER.test(words) ? { message: NO_VOUCHER, session } : null);
    },
  },
  { name: 'other command', change: (turn) => dropOpenDraft(turn, draftsToStart(turn)) },
  { name: 'balance transfer', conversation: balanceTransfer, noted: true },
  { name: 'cash withdrawal', conversation: cashWithdraw, noted: true },
  { name: 'supplier top-up', conversation: supplierTopup, noted: true },
  { name: 'personal finance', conversation: personalFinance, noted: true },
  { name: 'truck owner by name', answer: startForNamedOwner, noted: true },
  { name: 'operations', answer: answerOperations, noted: true, looksUp: true },
  { name: 'company figures', answer: answerCompanyFigures, noted: true, looksUp: true },
  { name: 'truck location', answer: answerTruckLocation, noted: true, looksUp: true },
  { name: 'supplier balance', conversation: supplierBalanceAdd, noted: true },
  { name: 'truck edit', conversation: truckEdit, noted: true },
  { name: 'monthly expense', conversation: monthlyExpense, noted: true },
  { name: 'shared cost', answer: answerWithoutSplit },
  { name: 'invoice picture', answer: askForInvoicePicture },
  { name: 'invoice', conversation: invoiceCreate, noted: true },
  { name: 'batch payment', conversation: batchPayment, noted: true },
  { name: 'invoice payment', conversation: invoicePayment, noted: true },
  { name: 'pending action', conversation: pendingAction },
  {
    name: 'refused papers',
    answer: async (turn) => (readAnswer(turn.words) === null ? null : tellRefusedAgain(turn)),
  },
  { name: 'nothing waits', answer: nothingWaits },
  { name: 'unclear correction', answer: askWhatIsMeant, noted: true },
  { name: 'nearly asked of the file', answer: answerNearlyOfFile, looksUp: true },
  {
    name: 'request',
    async answer(turn) {
      const result = await answerRequest(turn);
      if (!result.isUnanswered) return result;
      return tellRefusedAgain(turn) ?? (isMailToOthers(turn) ? refuseMail(turn.session, null) : result);
    },
    noted: true,
    looksUp: true,
  },
];
