import { parseApiError } from '@/core/http/errorSentences';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { PAYMENT_TEXTS } from '../money/invoice-payment/invoicePayment';
import { moneyRefusal } from '../money/moneyRights';
import { readAnswer } from '../reading/readAnswer';
import { platesIn } from '../reading/readReplyPlate';
import { isCancelText } from '../reading/replyWords';
import { ordersAll } from '../reconciliation/reconciliationCommands';
import type { WorkWithFiles } from '../turn/conversation';
import { clearOtherConfirmations } from '../turn/draftSlots';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { withNextStep } from '../turn/withNextStep';
import { asksToBook, ordersFile } from '../uploads/asksToBook';
import { asksForNext, createdNumber, placeWithout, speaksOfOtherWork, withoutHalfNo } from './besideWork';
import { checkAgain } from './customerStatementCheck';
import { formatCustomerInvoiceStatementReport } from './customerStatementReport';
import { askForRate, rateIn, withRate } from './dollarRate';
import { openInvoiceCheck } from './invoiceBatchCheck';
import { createListedInvoice, lineToCreate } from './listedInvoice';
import { asksForPayments, missingPayments, paymentsText, SAYS_PAID } from './paidByCustomer';
import { onAccountText, sharesSaid, withShares } from './paidOnAccount';
import { applyPaymentSelection, paymentsNamed, paymentsTold, saysDay, saysWhere, sumUpPayments } from './paymentsPlan';
import { postPayments } from './paymentsPost';
import { asksToPostAllOf, speaksOfPosting } from './postRequest';
import { type BulkPost, executeCustomerStatementBulkPost } from './statementBulkPost';
import { isCustomerStatementAgreeCommand, saysAgreed } from './statementCommands';
import { currencySaid, withCurrencyTold } from './statementCurrency';
import {
  type CustomerStatementDraft,
  countStatementRows,
  isSettled,
  numbersThatAre,
  openStatement,
} from './statementDraft';
import { answerAboutStatement } from './statementQuestions';
import { asksForStatement } from './statementRequest';
import { askForStatement, checkPastedStatement, pastedStatementIn } from './statementStart';
import {
  AFTER_ALL,
  afterCreated,
  agree,
  CHECK_AGAIN,
  handleCustomerInvoiceStatementTurn,
  nextSteps,
  numbersLeftOut,
  withAmountSaid,
} from './statementTurn';

const CHECKS_AGAIN = anywhere(CHECK_AGAIN);

/** "Ni dola" (it's in dollars) only counts while the currency is unknown. */
function currencyTold(words: string, { lines }: CustomerStatementDraft) {
  return lines.some(({ lacksCurrency }) => lacksCurrency) && !hasQuestionWord(words) ? currencySaid(words) : null;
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
  const said = isOfInvoice && !hasQuestionWord(words) ? ISSUER.exec(words)?.[1] : undefined;
  const company = said && companyNamed(said, draft);
  const missing = numbersThatAre(draft, 'not_posted');
  if (!company || missing.length === 0) return null;
  const lines = draft.lines.map((line) =>
    missing.includes(line.invoiceNumber) ? { ...line, registrationNameHint: company } : line,
  );
  return { ...draft, lines };
}

/** "HC-0384 ni lori T 748 DUG" (HC-0384 is truck T 748 DUG) names the truck of a missing invoice. */
function withTruckSaid(words: string, draft: CustomerStatementDraft): CustomerStatementDraft | null {
  const [[number, other], [plate, another]] = [invoiceNumbersIn(words), platesIn(words)];
  const key = normalizeInvoiceNumberKey(number);
  const line = draft.lines.find(({ invoiceNumber }) => number && normalizeInvoiceNumberKey(invoiceNumber) === key);
  const isMissing = line && numbersThatAre(draft, 'not_posted').includes(line.invoiceNumber);
  if (!isMissing || !plate || other || another || hasQuestionWord(words) || beginsWithCommand(words)) return null;
  const truckHint = formatSystemTruckPlate(plate);
  return { ...draft, lines: draft.lines.map((each) => (each === line ? { ...each, truckHint } : each)) };
}

const LEAVES_SOME = /\b(?:isipokuwa|ila|kasoro|except|but|bila|usi\w+|(?:i|zi)?ach[ae]|sio|siyo|not)\b/i;

/** "Weka walicholipa tu, 150 ibaki deni" (enter only what they paid, 150 stays unpaid) orders to book the payments. */
function ordersPayments(words: string, draft: CustomerStatementDraft): boolean {
  const isAll = !LEAVES_SOME.test(words) && invoiceNumbersIn(words).length === 0;
  // "Angalia ipi haijawekwa, uiweke" (check which one isn't entered, and enter it) is an order.
  const isOrder = ordersFile(words) || (ordersAll(words) && !hasQuestionWord(words));
  return isAll && isOrder && missingPayments(draft).length > 0;
}

const saysPaidAgain = (words: string, { asks }: CustomerStatementDraft) =>
  asks === 'payments' && SAYS_PAID.test(words) && !hasQuestionWord(words) && invoiceNumbersIn(words).length === 0;

function isOwn(turn: Turn): boolean {
  const { words, session } = turn;
  const draft = openStatement(session);
  return (
    (draft !== null &&
      (rateIn(words, draft) !== null ||
        currencyTold(words, draft) !== null ||
        sharesSaid(words, draft) !== null ||
        withAmountSaid(words, draft) !== null ||
        withIssuerSaid(words, draft) !== null ||
        withTruckSaid(words, draft) !== null ||
        (!beginsWithCommand(words) &&
          !hasQuestionWord(words) &&
          (paymentsNamed(words, draft) !== null || saysDay(words, draft) || saysWhere(words, draft))) ||
        asksForPayments(words, draft) ||
        ordersPayments(words, draft) ||
        saysPaidAgain(words, draft) ||
        asksToBook(words) ||
        (draft.asks !== undefined && readAnswer(words) === 'yes') ||
        numbersLeftOut(words, draft).length > 0)) ||
    isCancelText(words) ||
    asksForNext(words) ||
    isCustomerStatementAgreeCommand(words) ||
    speaksOfPosting(turn) ||
    CHECKS_AGAIN.test(words)
  );
}

/** The reply after the missing invoices were created. */
function afterBulkPost({ message, draft, created }: BulkPost, turn: Turn): AssistantTurnResult {
  const session = { ...turn.session, customerInvoiceStatementDraft: draft };
  const written = `Invoice ${created.join(', ')}`;
  return {
    message,
    session: created.length > 0 ? noteInTrail(session, written, 'invoice_create', 'executed', turn.options) : session,
    suggestions: draft ? nextSteps(draft) : ['Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'],
  };
}

/** Once the invoices are created, the customer's payments follow. */
async function withPayments(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = openStatement(result.session);
  if (!draft?.agreedToPost || draft.askedRate !== undefined || missingPayments(draft).length === 0) return result;
  if (moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS)) return result;
  const after = { ...turn, session: result.session };
  if (!draft.paysToo) return showPayments(draft, after, result.message);
  const paid = await payAll(draft, after);
  const message = `${result.message}\n\n${paid.message}`;
  const left = openStatement(paid.session);
  const isMore = left !== null && missingPayments(left).length > 0;
  return isMore ? showPayments(left, { ...turn, session: paid.session }, message) : { ...paid, message };
}

const ALL_AT_ONCE = 'Jibu **ndio** kuweka invoice na malipo haya yote, au taja akaunti au tarehe nyingine.';

/** Adds the payments to the list of invoices, if their accounts are known. */
async function withPaymentsListed(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = openStatement(result.session);
  const payments = draft ? missingPayments(draft) : [];
  if (!draft || payments.length === 0) return result;
  const { list, draft: planned } = await sumUpPayments(turn.options.token ?? '', draft);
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
export async function postStatement(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { token, role, showAllModules } = turn.options;
  const posted = await executeCustomerStatementBulkPost(token ?? '', draft, { role, showAllModules });
  const result = afterBulkPost(posted, turn);
  return withNextStep(result, draft.agreedToPost ? withPayments(result, turn) : withPaymentsListed(result, turn));
}

async function lookAgain(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  return {
    message: formatCustomerInvoiceStatementReport(now.customerLabel, now.result),
    session: { ...session, customerInvoiceStatementDraft: now },
    suggestions: nextSteps(now),
  };
}

/** Shows which payments are left. */
async function afterPayment(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  const held = { ...session, customerInvoiceStatementDraft: now };
  return { message: paymentsText(now), session: held, suggestions: isSettled(now) ? undefined : nextSteps(now) };
}

/** Lists the customer's payments for a yes. */
async function showPayments(draft: CustomerStatementDraft, turn: Turn, said = ''): Promise<AssistantTurnResult> {
  const { message, draft: asked, suggestions } = await sumUpPayments(turn.options.token ?? '', draft);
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
  if (!isLeft || moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS)) return null;
  const told = (await paymentsTold(turn.words, draft, turn.options.token ?? '')) ?? draft;
  return showPayments(told, turn, onAccountText(draft));
}

async function payAll(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { message, draft: now } = await postPayments(turn.options.token ?? '', draft);
  const left = isSettled(now) ? null : now;
  const session = { ...turn.session, customerInvoiceStatementDraft: left };
  return { message, session, suggestions: left ? nextSteps(left) : AFTER_ALL };
}

/** Payments come after the invoices. One yes lists them, and the next one books them. */
async function answerPayments(open: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const shares = sharesSaid(words, open);
  if (shares && open.onAccount) {
    const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
    return refusal
      ? { message: refusal, session }
      : showPayments({ ...open, lines: withShares(open, open.onAccount, shares) }, turn);
  }
  const draft = applyPaymentSelection(words, open);
  const isYes = readAnswer(words) === 'yes';
  const areLeft = draft.result.notPosted === 0 && missingPayments(draft).length > 0;
  const isNamed = !isYes && paymentsNamed(words, draft) !== null;
  const isMeant = draft.asks === 'payments' || asksForPayments(words, draft) || areLeft || isNamed;
  if (!isMeant || isCancelText(words) || (isYes && session.pendingAction)) return null;
  const isOrder = isYes || asksToBook(words) || ordersPayments(words, draft) || asksToPostAllOf(draft, turn);
  const isSummedUp = draft.asks === 'payments' && draft.awaitingConfirmation === true && !session.isSummaryPast;
  const changed = isYes ? null : await paymentsTold(words, draft, options.token ?? '');
  // "Mlima wamelipa" (Mlima have paid) only repeats what the list says.
  const isAgain = words === '' || saysPaidAgain(words, draft);
  if (!changed && !isOrder && !asksForPayments(words, draft) && !isAgain) return null;
  const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
  if (refusal) return { message: refusal, session };
  // Invoices come before payments, so they are listed again.
  if (changed && draft.asks === 'invoices') return sumUpChanged(changed, turn);
  if (changed && draft.asks !== 'payments' && !areLeft) {
    const held = { ...session, customerInvoiceStatementDraft: changed };
    return { message: `✓ Imebadilishwa.\n\n${paymentsText(changed)}`, session: held, suggestions: nextSteps(changed) };
  }
  return isSummedUp && isOrder && !changed && draft === open
    ? payAll(draft, turn)
    : showPayments(changed ?? draft, turn);
}

/**
 * The customer agrees. Asks for the exchange rate if an invoice needs it, so that the next yes can create the invoices.
 */
export async function agreeTo(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { words, session: before } = turn;
  const isSaid = saysAgreed(words) && readAnswer(words) === null;
  const result = (isSaid && handleCustomerInvoiceStatementTurn(words, before)) || agree(draft, before);
  const agreed = openStatement(result.session);
  if (!agreed?.agreedToPost) return result;
  const question = await askForRate(turn.options.token ?? '', agreed);
  if (!question) return withPaymentsListed(result, turn);
  const session = { ...result.session, customerInvoiceStatementDraft: question.draft };
  const asked = {
    ...result,
    message: `${result.message}\n\n${question.message}`,
    session,
    suggestions: nextSteps(question.draft),
  };
  return withPaymentsListed(asked, turn);
}

/** Lists what the next yes will do. */
function sumUp(draft: CustomerStatementDraft, { session, ...turn }: Turn): Promise<AssistantTurnResult> {
  const held = { ...turn, words: '', session: { ...session, customerInvoiceStatementDraft: draft } };
  return draft.agreedToPost ? agreeTo(draft, held) : postStatement(draft, held);
}

async function sumUpChanged(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const next = await sumUp(draft, turn);
  return { ...next, message: `✓ Imebadilishwa.\n\n${next.message}` };
}

/** "Tengeneza invoice na weka malipo" (create the invoices and enter the payments) asks for both. */
function asksForBoth(words: string, draft: CustomerStatementDraft): boolean {
  const isOfInvoices = /\b(?:invoices?|ankara)\b/i.test(words) && paymentsNamed(words, draft) === null;
  return isOfInvoices && draft.result.notPosted > 0 && asksForPayments(words, draft);
}

async function answerOpen(draft: CustomerStatementDraft, said: Turn): Promise<AssistantTurnResult | null> {
  const turn = withoutHalfNo(said, isOwn);
  const { words, session, options } = turn;
  const told = ordersPayments(words, draft) ? null : answerAboutStatement(draft, words);
  if (told) return { message: told, session: turn.session, suggestions: nextSteps(draft) };
  const issued = withIssuerSaid(words, draft) ?? withTruckSaid(words, draft);
  if (issued) return sumUpChanged(issued, turn);
  if ((words === '' && draft.asks === 'invoices') || asksForBoth(words, draft)) return sumUp(draft, turn);
  const paid = await answerPayments(draft, turn);
  if (paid) return paid;
  const line = lineToCreate(turn, draft);
  if (line) return createListedInvoice(line, draft, turn);
  if (!isOwn(turn) && speaksOfOtherWork(turn)) return null;
  if (!options.token) return { message: INVOICE_TEXTS.signIn, session };
  const rate = rateIn(words, draft);
  const currency = currencyTold(words, draft);
  if (currency) {
    return lookAgain({ ...draft, lines: withCurrencyTold(draft.lines, [], currency) }, turn);
  }
  const isYes = readAnswer(words) === 'yes' && !asksForNext(words);
  // The report has asked whether the customer agrees.
  if (isYes && !draft.agreedToPost && draft.asks !== 'invoices') return agreeTo(draft, turn);
  const agreesFirst = !draft.agreedToPost && saysAgreed(words);
  const isOrder = isYes || asksToBook(words) || asksToPostAllOf(draft, turn);
  try {
    if (CHECKS_AGAIN.test(words)) return await lookAgain(draft, turn);
    if (rate !== null || (isOrder && !agreesFirst)) {
      // The user has ordered the invoices before confirming that the customer agrees, and wants both.
      const agreed = { ...draft, agreedToPost: draft.agreedToPost || isYes };
      const rated = rate === null ? agreed : withRate(agreed, rate);
      return await postStatement(rated, turn);
    }
  } catch (error) {
    const message = parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.');
    return { message, session, suggestions: nextSteps(draft) };
  }
  if (agreesFirst) return agreeTo(draft, turn);
  const next = handleCustomerInvoiceStatementTurn(words, session);
  const left = next && openStatement(next.session);
  if (!next || !left) return next;
  // After "HL-0316 iache, weka nyingine" (leave out HL-0316, enter the others), the remaining payments are listed.
  const isList = next.message === paymentsText(left);
  const summary =
    isList || left !== draft ? await proposePayments(left, { ...turn, words: '', session: next.session }) : null;
  if (!summary) return next;
  return isList ? summary : { ...summary, message: `${next.message.split('\n')[0]}\n\n${summary.message}` };
}

/** Compares a customer's list of invoices with the books, and creates the missing ones once the customer agrees. */
export const customerStatement: WorkWithFiles = {
  continues(_, turn) {
    const draft = openStatement(turn.session);
    if (draft === null || pastedStatementIn(turn) !== null) return false;
    return isOwn(turn) || lineToCreate(turn, draft) !== undefined || answerAboutStatement(draft, turn.words) !== null;
  },
  async answer(turn) {
    const pasted = pastedStatementIn(turn);
    if (pasted) return checkPastedStatement(pasted, turn);
    const draft = openStatement(turn.session);
    if (draft) return answerOpen(draft, turn);
    // During an invoice check, "post zisizokuwa" (post the missing ones) is about its numbers.
    return openInvoiceCheck(turn.session) || !asksForStatement(turn) ? null : askForStatement(turn);
  },
  async goesOn(ended, turn) {
    const { session } = turn;
    const draft = openStatement(session);
    if (draft && ended.slot === 'invoicePaymentDraft' && ended.outcome !== 'cancelled')
      return afterPayment(draft, turn);
    const created = draft && createdNumber(ended, numbersThatAre(draft, 'not_posted', 'not_checked'));
    if (!created) return { message: '', session };
    const rows = draft.result.rows.map((row) =>
      // The number may still be missing for other trucks. "Kagua tena" (check again) finds out.
      row.query === created && !row.parts ? { ...row, status: 'posted' as const, customerMismatch: undefined } : row,
    );
    return afterCreated(
      {
        ...draft,
        result: countStatementRows(rows),
        missingVuzazo: placeWithout(draft.missingVuzazo, numbersThatAre(draft, 'not_posted'), created),
        unanswered: draft.unanswered.filter(({ number }) => number !== created),
      },
      session,
    );
  },
};

/** Once nothing is missing, any message about something else closes the list. */
export function closeSettledChecks(turn: Turn): Turn {
  const { session } = turn;
  const [statement, check] = [openStatement(session), openInvoiceCheck(session)];
  const isStatementDone =
    statement !== null && isSettled(statement) && answerAboutStatement(statement, turn.words) === null;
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
