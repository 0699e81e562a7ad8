import { parseApiError } from '@/core/http/errorSentences';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { beginsWithCommand } from '../language/commandWords';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { INVOICE_PAYMENT_TEXTS } from '../money/invoice-payment/invoicePaymentConversation';
import { missingPermissionMessage } from '../money/missingPermissionMessage';
import { platesIn } from '../reading/readReplyPlate';
import { readYesOrNo } from '../reading/readYesOrNo';
import { isCancelText } from '../reading/replyWords';
import { isPostAllMissingCommand } from '../reconciliation/reconciliationCommands';
import { continueAfterSaving } from '../turn/continueAfterSaving';
import type { FileConversation } from '../turn/conversation';
import { clearOtherConfirmations } from '../turn/draftSlots';
import { withAuditEntry } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { hasFileBookingCommand, isOnlyBookingRequest } from '../uploads/fileBookingRequest';
import { recheckCustomerStatement } from './customerStatementCheck';
import { formatCustomerInvoiceStatementReport } from './customerStatementReport';
import { askForStatementRate, convertDollarLines, readRateAnswer } from './dollarRate';
import { readInvoiceCheckDraft } from './invoiceBatchCheck';
import {
  findCreatedInvoiceNumber,
  isNextInvoiceRequest,
  isUnrelatedRequest,
  positionAfterRemoval,
  removeNoBeforeCommand,
} from './invoiceListReplies';
import { findInvoiceLineToCreate, startInvoiceFromStatement } from './listedInvoice';
import {
  CUSTOMER_PAID_WORDS,
  isStatementPaymentRequest,
  missingPayments,
  missingPaymentsMessage,
} from './missingPayments';
import { applyPaymentShares, paymentOnAccountNote, readPaymentShares } from './paidOnAccount';
import {
  applyPaymentSelection,
  buildPaymentSummary,
  correctPaymentsByClause,
  findMentionedPayments,
  isPaymentAccountReply,
  isPaymentDateReply,
} from './paymentCorrections';
import { postPayments } from './postPayments';
import { isPostStatementRequest, mentionsInvoicePosting } from './postRequest';
import { type BulkPostResult, executeCustomerStatementBulkPost } from './statementBulkPost';
import { isCustomerStatementAgreeCommand, mentionsAgreement } from './statementCommands';
import { readStatementCurrency, withStatementCurrency } from './statementCurrency';
import {
  type CustomerStatementDraft,
  countStatementRows,
  findInvoiceNumbersByStatus,
  isStatementSettled,
  readCustomerStatementDraft,
} from './statementDraft';
import { answerAboutStatement } from './statementQuestions';
import { isStatementUploadRequest } from './statementRequest';
import { askForCustomerStatement, checkPastedStatement, readPastedStatement } from './statementStart';
import {
  buildInvoiceCreatedReply,
  CHECK_AGAIN,
  handleCustomerInvoiceStatementTurn,
  markStatementAgreed,
  readExcludedInvoiceNumbers,
  SETTLED_SUGGESTIONS,
  statementSuggestions,
  withCorrectedAmount,
} from './statementTurn';

const CHECKS_AGAIN = createPhraseRegex(CHECK_AGAIN);

/** "Ni dola" (it's in dollars) only counts while the currency is unknown. */
function currencyTold(words: string, { lines }: CustomerStatementDraft) {
  return lines.some(({ lacksCurrency }) => lacksCurrency) && !isQuestionMessage(words)
    ? readStatementCurrency(words)
    : null;
}

const ISSUER = /(?:\b(?:ni|iwe)\s+(?:ya|za)|\binvoice person)\s+(?:kampuni ya\s+)?(\p{L}[\p{L} ]+)/iu;

/** Undefined if several companies begin with these words, as with "Harbo". */
function companyNamed(said: string, { result }: CustomerStatementDraft): string | undefined {
  const companies = new Set(result.rows.flatMap(({ matches }) => matches.map((invoice) => invoice.registrationName)));
  const [only, another] = [...companies].filter((name) => name.toLowerCase().startsWith(said.trim().toLowerCase()));
  return another ? undefined : only;
}

/** "Hiyo invoice mpya ni ya QIM" (that new invoice is QIM's) says which company issues the missing invoices. */
function withIssuerSaid(words: string, draft: CustomerStatementDraft): CustomerStatementDraft | null {
  const isOfInvoice = draft.asks === 'invoices' || /\b(?:invoice|ankara)\b/i.test(words);
  const said = isOfInvoice && !isQuestionMessage(words) ? ISSUER.exec(words)?.[1] : undefined;
  const company = said && companyNamed(said, draft);
  const missing = findInvoiceNumbersByStatus(draft, 'not_posted');
  if (!company || missing.length === 0) return null;
  const lines = draft.lines.map((line) =>
    missing.includes(line.invoiceNumber) ? { ...line, registrationNameHint: company } : line,
  );
  return { ...draft, lines };
}

/** "HC-0384 ni lori T 748 DUG" (HC-0384 is truck T 748 DUG) names the truck of a missing invoice. */
function withTruckSaid(words: string, draft: CustomerStatementDraft): CustomerStatementDraft | null {
  const [[number, other], [plate, another]] = [findInvoiceNumbers(words), platesIn(words)];
  const key = normalizeInvoiceNumberKey(number);
  const line = draft.lines.find(({ invoiceNumber }) => number && normalizeInvoiceNumberKey(invoiceNumber) === key);
  const isMissing = line && findInvoiceNumbersByStatus(draft, 'not_posted').includes(line.invoiceNumber);
  if (!isMissing || !plate || other || another || isQuestionMessage(words) || beginsWithCommand(words)) return null;
  const truckHint = formatSystemTruckPlate(plate);
  return { ...draft, lines: draft.lines.map((each) => (each === line ? { ...each, truckHint } : each)) };
}

const LEAVES_SOME = /\b(?:isipokuwa|ila|kasoro|except|but|bila|usi\w+|(?:i|zi)?ach[ae]|sio|siyo|not)\b/i;

/** "Weka walicholipa tu, 150 ibaki deni" (enter only what they paid, 150 stays unpaid) orders to book the payments. */
function ordersPayments(words: string, draft: CustomerStatementDraft): boolean {
  const isAll = !LEAVES_SOME.test(words) && findInvoiceNumbers(words).length === 0;
  // "Angalia ipi haijawekwa, uiweke" (check which one isn't entered, and enter it) is an order.
  const isOrder = hasFileBookingCommand(words) || (isPostAllMissingCommand(words) && !isQuestionMessage(words));
  return isAll && isOrder && missingPayments(draft).length > 0;
}

const saysPaidAgain = (words: string, { asks }: CustomerStatementDraft) =>
  asks === 'payments' &&
  CUSTOMER_PAID_WORDS.test(words) &&
  !isQuestionMessage(words) &&
  findInvoiceNumbers(words).length === 0;

function isOwn(turn: Turn): boolean {
  const { typedText, session } = turn;
  const draft = readCustomerStatementDraft(session);
  return (
    (draft !== null &&
      (readRateAnswer(typedText, draft) !== null ||
        currencyTold(typedText, draft) !== null ||
        readPaymentShares(typedText, draft) !== null ||
        withCorrectedAmount(typedText, draft) !== null ||
        withIssuerSaid(typedText, draft) !== null ||
        withTruckSaid(typedText, draft) !== null ||
        (!beginsWithCommand(typedText) &&
          !isQuestionMessage(typedText) &&
          (findMentionedPayments(typedText, draft) !== null ||
            isPaymentDateReply(typedText, draft) ||
            isPaymentAccountReply(typedText, draft))) ||
        isStatementPaymentRequest(typedText, draft) ||
        ordersPayments(typedText, draft) ||
        saysPaidAgain(typedText, draft) ||
        isOnlyBookingRequest(typedText) ||
        (draft.asks !== undefined && readYesOrNo(typedText) === 'yes') ||
        readExcludedInvoiceNumbers(typedText, draft).length > 0)) ||
    isCancelText(typedText) ||
    isNextInvoiceRequest(typedText) ||
    isCustomerStatementAgreeCommand(typedText) ||
    mentionsInvoicePosting(turn) ||
    CHECKS_AGAIN.test(typedText)
  );
}

/** The reply after the missing invoices were created. */
function afterBulkPost({ message, draft, created }: BulkPostResult, turn: Turn): AssistantTurnResult {
  const session = { ...turn.session, customerInvoiceStatementDraft: draft };
  const written = `Invoice ${created.join(', ')}`;
  return {
    message,
    session:
      created.length > 0 ? withAuditEntry(session, written, 'invoice_create', 'executed', turn.options) : session,
    suggestions: draft
      ? statementSuggestions(draft)
      : ['Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'],
  };
}

/** Once the invoices are created, the customer's payments follow. */
async function withPayments(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = readCustomerStatementDraft(result.session);
  if (!draft?.agreedToPost || draft.askedRate !== undefined || missingPayments(draft).length === 0) return result;
  if (missingPermissionMessage(turn, ['invoices'], INVOICE_PAYMENT_TEXTS)) return result;
  const after = { ...turn, session: result.session };
  if (!draft.paysToo) return showPayments(draft, after, result.message);
  const paid = await payAll(draft, after);
  const message = `${result.message}\n\n${paid.message}`;
  const left = readCustomerStatementDraft(paid.session);
  const isMore = left !== null && missingPayments(left).length > 0;
  return isMore ? showPayments(left, { ...turn, session: paid.session }, message) : { ...paid, message };
}

const ALL_AT_ONCE = 'Jibu **ndio** kuweka invoice na malipo haya yote, au taja akaunti au tarehe nyingine.';

/** Adds the payments to the list of invoices, if their accounts are known. */
async function withPaymentsListed(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = readCustomerStatementDraft(result.session);
  const payments = draft ? missingPayments(draft) : [];
  if (!draft || payments.length === 0) return result;
  const { list, draft: planned } = await buildPaymentSummary(turn.options.token ?? '', draft);
  if (!planned.awaitingConfirmation) return result;
  const paysToo = payments.map(({ number }) => number);
  const session = {
    ...result.session,
    customerInvoiceStatementDraft: { ...planned, asks: 'invoices' as const, paysToo },
  };
  return {
    ...result,
    message: [result.message, list, ALL_AT_ONCE].join('\n\n'),
    session,
    suggestions: ['ndio', 'Ghairi'],
  };
}

/** Creates the missing invoices, and books the payments that were listed with them. */
export async function postCustomerStatement(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { token, role, showAllModules } = turn.options;
  const posted = await executeCustomerStatementBulkPost(token ?? '', draft, { role, showAllModules });
  const result = afterBulkPost(posted, turn);
  return continueAfterSaving(
    result,
    draft.agreedToPost ? withPayments(result, turn) : withPaymentsListed(result, turn),
  );
}

async function lookAgain(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await recheckCustomerStatement(options.token ?? '', draft)).draft;
  return {
    message: formatCustomerInvoiceStatementReport(now.customerLabel, now.result),
    session: { ...session, customerInvoiceStatementDraft: now },
    suggestions: statementSuggestions(now),
  };
}

/** Shows which payments are left. */
async function afterPayment(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await recheckCustomerStatement(options.token ?? '', draft)).draft;
  const held = { ...session, customerInvoiceStatementDraft: now };
  return {
    message: missingPaymentsMessage(now),
    session: held,
    suggestions: isStatementSettled(now) ? undefined : statementSuggestions(now),
  };
}

/** Lists the customer's payments for a yes. */
async function showPayments(draft: CustomerStatementDraft, turn: Turn, said = ''): Promise<AssistantTurnResult> {
  const { message, draft: asked, suggestions } = await buildPaymentSummary(turn.options.token ?? '', draft);
  const session = { ...turn.session, customerInvoiceStatementDraft: asked };
  return {
    message: [said, message].filter(Boolean).join('\n\n'),
    session: clearOtherConfirmations(session, 'customerInvoiceStatementDraft'),
    suggestions,
  };
}

/** If only payments are missing, lists them for a yes. */
export async function proposePayments(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const isLeft = draft.result.notPosted === 0 && missingPayments(draft).length > 0;
  if (!isLeft || missingPermissionMessage(turn, ['invoices'], INVOICE_PAYMENT_TEXTS)) return null;
  const told = (await correctPaymentsByClause(turn.typedText, draft, turn.options.token ?? '')) ?? draft;
  return showPayments(told, turn, paymentOnAccountNote(draft));
}

async function payAll(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { message, draft: now } = await postPayments(turn.options.token ?? '', draft);
  const left = isStatementSettled(now) ? null : now;
  const session = { ...turn.session, customerInvoiceStatementDraft: left };
  return { message, session, suggestions: left ? statementSuggestions(left) : SETTLED_SUGGESTIONS };
}

/** Payments come after the invoices. One yes lists them, and the next one books them. */
async function answerPayments(open: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const shares = readPaymentShares(typedText, open);
  if (shares && open.onAccount) {
    const refusal = missingPermissionMessage(turn, ['invoices'], INVOICE_PAYMENT_TEXTS);
    return refusal
      ? { message: refusal, session }
      : showPayments({ ...open, lines: applyPaymentShares(open, open.onAccount, shares) }, turn);
  }
  const draft = applyPaymentSelection(typedText, open);
  const isYes = readYesOrNo(typedText) === 'yes';
  const areLeft = draft.result.notPosted === 0 && missingPayments(draft).length > 0;
  const isNamed = !isYes && findMentionedPayments(typedText, draft) !== null;
  const isMeant = draft.asks === 'payments' || isStatementPaymentRequest(typedText, draft) || areLeft || isNamed;
  if (!isMeant || isCancelText(typedText) || (isYes && session.pendingAction)) return null;
  const isOrder =
    isYes || isOnlyBookingRequest(typedText) || ordersPayments(typedText, draft) || isPostStatementRequest(draft, turn);
  const isSummedUp = draft.asks === 'payments' && draft.awaitingConfirmation === true && !session.isSummaryPast;
  const changed = isYes ? null : await correctPaymentsByClause(typedText, draft, options.token ?? '');
  // "Mlima wamelipa" (Mlima have paid) only repeats what the list says.
  const isAgain = typedText === '' || saysPaidAgain(typedText, draft);
  if (!changed && !isOrder && !isStatementPaymentRequest(typedText, draft) && !isAgain) return null;
  const refusal = missingPermissionMessage(turn, ['invoices'], INVOICE_PAYMENT_TEXTS);
  if (refusal) return { message: refusal, session };
  // Invoices come before payments, so they are listed again.
  if (changed && draft.asks === 'invoices') return sumUpChanged(changed, turn);
  if (changed && draft.asks !== 'payments' && !areLeft) {
    const held = { ...session, customerInvoiceStatementDraft: changed };
    return {
      message: `✓ Imebadilishwa.\n\n${missingPaymentsMessage(changed)}`,
      session: held,
      suggestions: statementSuggestions(changed),
    };
  }
  return isSummedUp && isOrder && !changed && draft === open
    ? payAll(draft, turn)
    : showPayments(changed ?? draft, turn);
}

/**
 * The customer agrees. Asks for the exchange rate if an invoice needs it, so that the next yes can create the invoices.
 */
export async function answerStatementAgreement(
  draft: CustomerStatementDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { typedText, session: before } = turn;
  const isSaid = mentionsAgreement(typedText) && readYesOrNo(typedText) === null;
  const result =
    (isSaid && handleCustomerInvoiceStatementTurn(typedText, before)) || markStatementAgreed(draft, before);
  const agreed = readCustomerStatementDraft(result.session);
  if (!agreed?.agreedToPost) return result;
  const question = await askForStatementRate(turn.options.token ?? '', agreed);
  if (!question) return withPaymentsListed(result, turn);
  const session = { ...result.session, customerInvoiceStatementDraft: question.draft };
  const asked = {
    ...result,
    message: `${result.message}\n\n${question.message}`,
    session,
    suggestions: statementSuggestions(question.draft),
  };
  return withPaymentsListed(asked, turn);
}

/** Lists what the next yes will do. */
function sumUp(draft: CustomerStatementDraft, { session, ...turn }: Turn): Promise<AssistantTurnResult> {
  const held = { ...turn, typedText: '', session: { ...session, customerInvoiceStatementDraft: draft } };
  return draft.agreedToPost ? answerStatementAgreement(draft, held) : postCustomerStatement(draft, held);
}

async function sumUpChanged(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const next = await sumUp(draft, turn);
  return { ...next, message: `✓ Imebadilishwa.\n\n${next.message}` };
}

/** "Tengeneza invoice na weka malipo" (create the invoices and enter the payments) asks for both. */
function asksForBoth(words: string, draft: CustomerStatementDraft): boolean {
  const isOfInvoices = /\b(?:invoices?|ankara)\b/i.test(words) && findMentionedPayments(words, draft) === null;
  return isOfInvoices && draft.result.notPosted > 0 && isStatementPaymentRequest(words, draft);
}

async function answerOpen(draft: CustomerStatementDraft, said: Turn): Promise<AssistantTurnResult | null> {
  const turn = removeNoBeforeCommand(said, isOwn);
  const { typedText, session, options } = turn;
  const told = ordersPayments(typedText, draft) ? null : answerAboutStatement(draft, typedText);
  if (told) return { message: told, session: turn.session, suggestions: statementSuggestions(draft) };
  const issued = withIssuerSaid(typedText, draft) ?? withTruckSaid(typedText, draft);
  if (issued) return sumUpChanged(issued, turn);
  if ((typedText === '' && draft.asks === 'invoices') || asksForBoth(typedText, draft)) return sumUp(draft, turn);
  const paid = await answerPayments(draft, turn);
  if (paid) return paid;
  const line = findInvoiceLineToCreate(turn, draft);
  if (line) return startInvoiceFromStatement(line, draft, turn);
  if (!isOwn(turn) && isUnrelatedRequest(turn)) return null;
  if (!options.token) return { message: INVOICE_TEXTS.signIn, session };
  const rate = readRateAnswer(typedText, draft);
  const currency = currencyTold(typedText, draft);
  if (currency) {
    return lookAgain({ ...draft, lines: withStatementCurrency(draft.lines, [], currency) }, turn);
  }
  const isYes = readYesOrNo(typedText) === 'yes' && !isNextInvoiceRequest(typedText);
  // The report has asked whether the customer agrees. After other replies, a yes lists again what would be created.
  const isListed = draft.asks === 'invoices' && draft.awaitingConfirmation === true;
  if (isYes && !isListed) return answerStatementAgreement(draft, turn);
  const agreesFirst = !draft.agreedToPost && mentionsAgreement(typedText);
  const isOrder = isYes || isOnlyBookingRequest(typedText) || isPostStatementRequest(draft, turn);
  try {
    if (CHECKS_AGAIN.test(typedText)) return await lookAgain(draft, turn);
    if (rate !== null || (isOrder && !agreesFirst)) {
      // The user has ordered the invoices before confirming that the customer agrees, and wants both.
      const agreed = { ...draft, agreedToPost: draft.agreedToPost || isYes };
      const rated = rate === null ? agreed : convertDollarLines(agreed, rate);
      return await postCustomerStatement(rated, turn);
    }
  } catch (error) {
    const message = parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.');
    return { message, session, suggestions: statementSuggestions(draft) };
  }
  if (agreesFirst) return answerStatementAgreement(draft, turn);
  const next = handleCustomerInvoiceStatementTurn(typedText, session);
  const left = next && readCustomerStatementDraft(next.session);
  if (!next || !left) return next;
  // After "HL-0316 iache, weka nyingine" (leave out HL-0316, enter the others), the remaining payments are listed.
  const isList = next.message === missingPaymentsMessage(left);
  const summary =
    isList || left !== draft ? await proposePayments(left, { ...turn, typedText: '', session: next.session }) : null;
  if (!summary) return next;
  return isList ? summary : { ...summary, message: `${next.message.split('\n')[0]}\n\n${summary.message}` };
}

/** Compares a customer's list of invoices with the books, and creates the missing ones once the customer agrees. */
export const customerStatementConversation: FileConversation = {
  belongsToDraft(_, turn) {
    const draft = readCustomerStatementDraft(turn.session);
    if (draft === null || readPastedStatement(turn) !== null) return false;
    return (
      isOwn(turn) ||
      findInvoiceLineToCreate(turn, draft) !== undefined ||
      answerAboutStatement(draft, turn.typedText) !== null
    );
  },
  async answer(turn) {
    const pasted = readPastedStatement(turn);
    if (pasted) return checkPastedStatement(pasted, turn);
    const draft = readCustomerStatementDraft(turn.session);
    if (draft) return answerOpen(draft, turn);
    // During an invoice check, "post zisizokuwa" (post the missing ones) is about its numbers.
    return readInvoiceCheckDraft(turn.session) || !isStatementUploadRequest(turn)
      ? null
      : askForCustomerStatement(turn);
  },
  async goesOn(ended, turn) {
    const { session } = turn;
    const draft = readCustomerStatementDraft(session);
    if (draft && ended.slot === 'invoicePaymentDraft' && ended.outcome !== 'cancelled')
      return afterPayment(draft, turn);
    const created =
      draft && findCreatedInvoiceNumber(ended, findInvoiceNumbersByStatus(draft, 'not_posted', 'not_checked'));
    if (!created) return { message: '', session };
    const rows = draft.result.rows.map((row) =>
      // The number may still be missing for other trucks. "Kagua tena" (check again) finds out.
      row.query === created && !row.parts ? { ...row, status: 'posted' as const, customerMismatch: undefined } : row,
    );
    return buildInvoiceCreatedReply(
      {
        ...draft,
        result: countStatementRows(rows),
        missingVuzazo: positionAfterRemoval(
          draft.missingVuzazo,
          findInvoiceNumbersByStatus(draft, 'not_posted'),
          created,
        ),
        unanswered: draft.unanswered.filter(({ number }) => number !== created),
      },
      session,
    );
  },
};

/** Once nothing is missing, any message about something else closes the list. */
export function closeSettledChecks(turn: Turn): Turn {
  const { session } = turn;
  const [statement, check] = [readCustomerStatementDraft(session), readInvoiceCheckDraft(session)];
  const isStatementDone =
    statement !== null && isStatementSettled(statement) && answerAboutStatement(statement, turn.typedText) === null;
  const isCheckDone = check !== null && check.result.notPosted === 0;
  if (!isStatementDone && !isCheckDone) return turn;
  return {
    ...turn,
    session: {
      ...session,
      ...(isStatementDone && { customerInvoiceStatementDraft: null }),
      ...(isCheckDone && { invoiceBatchCheckDraft: null }),
    },
  };
}
