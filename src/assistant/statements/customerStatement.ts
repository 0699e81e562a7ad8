import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { isCancelText } from '@/assistant/reading/yes-no/replyWords';
import { openInvoiceCheck } from '@/assistant/statements/invoice-search/invoiceBatchCheck';
import { notHeard, saidOfInvoices } from '@/assistant/statements/listed-lines/linesSaid';
import { numberCorrected } from '@/assistant/statements/listed-lines/numberCorrected';
import { saysInvoicesLack } from '@/assistant/statements/listed-lines/saidOfLine';
import { withCurrencyTold } from '@/assistant/statements/listed-lines/statementCurrency';
import { rateIn, withRate } from '@/assistant/statements/new-invoices/dollarRate';
import { createListedInvoice, lineToCreate } from '@/assistant/statements/new-invoices/listedInvoice';
import { withNextNumbers } from '@/assistant/statements/new-invoices/nextNumbers';
import {
  agreeTo,
  lookAgain,
  postStatement,
  sumUp,
  sumUpChanged,
  sumUpNumbered,
  sumUpSaid,
  withInvoiceOrdered,
} from '@/assistant/statements/new-invoices/postStatement';
import { claimedText, noneCame, withMoneyPlaced } from '@/assistant/statements/payments/claimedPayments';
import { asksForPayments, claimedPayments, paymentsText } from '@/assistant/statements/payments/paidByCustomer';
import { sharesSaid, withShares } from '@/assistant/statements/payments/paymentsAlone';
import { paymentsNamed } from '@/assistant/statements/payments/paymentsNamed';
import {
  afterPayment,
  payAll,
  proposePayments,
  showPayments,
  showUnheard,
  showUnheardClaim,
} from '@/assistant/statements/payments/paymentsShown';
import {
  lacksOneLeft,
  ordersNamed,
  paymentsTold,
  saysWhere,
  withPaymentsChosen,
} from '@/assistant/statements/payments/paymentsTold';
import { tellLeftAsItIs } from '@/assistant/statements/questions/leftToBook';
import { tellOf } from '@/assistant/statements/questions/statementQuestions';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { parseApiError } from '@/core/http/errorSentences';
import { hasQuestionWord } from '../language/questionTests';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { PAYMENT_TEXTS } from '../money/invoice-payment/invoicePayment';
import type { Conversation } from '../turn/conversation';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { unnumberedText } from './customerStatementReport';
import { asksForNext, createdNumber, isForOthers, placeWithout, withoutHalfNo } from './meantForOthers';
import { asksToPostAllOf } from './postRequest';
import {
  asksForBoth,
  CHECKS_AGAIN,
  currencyTold,
  isOwn,
  ordersInvoices,
  ordersPayments,
  saysPaidAgain,
  speaksOfLine,
  withIssuerSaid,
} from './saidOfStatement';
import { saysAgreed } from './statementCommands';
import {
  type CustomerStatementDraft,
  isSettled,
  lacksOnlyNumbers,
  lacksOnlyPayments,
  numbersThatAre,
  openStatement,
  summed,
} from './statementDraft';
import { askForStatement, asksForStatement, checkPastedStatement, pastedStatementIn } from './statementStart';
import { afterCreated, agreesToAll, handleCustomerInvoiceStatementTurn, nextSteps } from './statementTurn';

/** The payments come last: a yes sums them up, and the next one books them. */
async function answerPayments(open: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const shares = sharesSaid(words, open);
  if (shares && open.onAccount) {
    const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
    return refusal
      ? { message: refusal, session }
      : showPayments({ ...open, lines: withShares(open, open.onAccount, shares) }, turn);
  }
  const draft = withPaymentsChosen(words, open);
  const isYes = readAnswer(words) === 'yes';
  const areLeft = lacksOnlyPayments(draft);
  const isNamed = !isYes && paymentsNamed(words, draft) !== null;
  const areOnlyClaimed = isSettled(draft) && claimedPayments(draft).length > 0;
  if (areOnlyClaimed && (isYes || saysPutIn(words) || asksToPostAllOf(draft, turn)) && !session.pendingAction)
    return { message: claimedText(draft), session };
  const isMeant =
    draft.asks === 'payments' || asksForPayments(words, draft) || areLeft || isNamed || saysWhere(words, draft);
  if (!isMeant || isCancelText(words) || (isYes && session.pendingAction)) return null;
  const isOrder =
    isYes ||
    saysPutIn(words) ||
    ordersPayments(words, draft) ||
    ordersNamed(words, draft) ||
    asksToPostAllOf(draft, turn);
  const isSummedUp = draft.asks === 'payments' && draft.awaitingConfirmation === true && !session.isSummaryPast;
  const told = isYes ? null : await paymentsTold(words, draft, options.token ?? '');
  const changed = told && !told.unheard ? told.draft : null;
  // "Mlima wamelipa" says once more what is summed up.
  const isAgain = words === '' || draft !== open || (saysPaidAgain(words, draft) && !isNamed);
  const isOfPayments = draft.asks === 'payments' || paymentsNamed(told?.unheard ?? '', draft) !== null;
  const isUnread = told?.unheard !== undefined && draft === open && isOfPayments;
  if (!changed && !isOrder && !asksForPayments(words, draft) && !isAgain && !isUnread) return null;
  const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
  if (refusal) return { message: refusal, session };
  if (isUnread) return showUnheard(told?.unheard ?? words, draft, turn);
  // The invoices come first.
  if (changed && draft.asks === 'invoices') return sumUpChanged(changed, turn);
  if (isOrder && !changed && draft === open && lacksOneLeft(words, draft)) return showUnheard(words, draft, turn);
  return isSummedUp && isOrder && !changed && draft === open
    ? payAll(draft, turn)
    : showPayments(changed ?? draft, turn);
}

async function answerOpen(draft: CustomerStatementDraft, said: Turn): Promise<AssistantTurnResult | null> {
  const turn = withoutHalfNo(said, isOwn);
  const { words, session, options } = turn;
  const told = saysPutIn(words) || ordersPayments(words, draft) ? null : tellOf(draft, words);
  if (told) return { message: told, session: turn.session, suggestions: nextSteps(draft) };
  const left = tellLeftAsItIs(words, draft);
  // What was summed up still waits for its yes.
  const waits = draft.asks === 'payments' && draft.awaitingConfirmation === true;
  const again = left && waits ? await showPayments(draft, turn) : null;
  if (again) return { ...again, message: `${left}\n\n${again.message}` };
  if (left) return { message: left, session, suggestions: nextSteps(draft) };
  const numbered = numberCorrected(words, draft);
  if (numbered) return sumUpNumbered(numbered, turn);
  const issued = withIssuerSaid(words, draft);
  if (issued) return sumUpChanged(issued, turn);
  const isKnown = saysInvoicesLack(words) && numbersThatAre(draft, 'not_posted').length > 0;
  const isAskedAgain =
    isKnown || (words === '' && (draft.asks === 'invoices' || numbersThatAre(draft, 'not_posted').length > 0));
  if (isAskedAgain || asksForBoth(words, draft)) return sumUp(draft, turn);
  const paid = await answerPayments(draft, turn);
  if (paid) return paid;
  const ofInvoices = saidOfInvoices(words, draft);
  if (ofInvoices) return sumUpSaid(await withInvoiceOrdered(ofInvoices, turn), turn);
  const created = ordersInvoices(draft, turn) ? await withNextNumbers(draft, options.token ?? '') : null;
  if (created) return sumUpSaid(created, turn);
  const line = lineToCreate(turn, draft);
  if (line) return createListedInvoice(line, draft, turn);
  if (!isOwn(turn) && speaksOfLine(turn)) return sumUpSaid(notHeard(words, draft), turn);
  if (!isOwn(turn) && isForOthers(turn)) return null;
  if (!isOwn(turn) && mayChangeLine(words)) return sumUpSaid(notHeard(words, draft), turn);
  if (lacksOnlyNumbers(draft) && !isCancelText(words)) {
    return { message: unnumberedText(draft.lines), session, suggestions: ['Post zote', 'Ghairi'] };
  }
  if (!options.token) return { message: INVOICE_TEXTS.signIn, session };
  const rate = rateIn(words, draft);
  const currency = currencyTold(words, draft);
  if (currency) {
    return lookAgain({ ...draft, lines: withCurrencyTold(draft.lines, [], currency) }, turn);
  }
  const isYes = readAnswer(words) === 'yes' && !asksForNext(words);
  // A yes to the report names no invoice: those that the next one creates are listed first.
  if (isYes && !draft.agreedToPost && draft.asks !== 'invoices') return sumUp(draft, turn);
  // Below the list of what will be created, it is the yes that was asked for.
  const isSummedUp = draft.asks === 'invoices' && draft.askedRate === undefined && !session.isSummaryPast;
  const isAgreed = isSummedUp && !draft.agreedToPost && agreesToAll(words);
  // "Boss amekubali makato": where no invoice is missing, nothing waits for an agreement.
  const areOnlyClaimed = isSettled(draft) && claimedPayments(draft).length > 0;
  const agreesFirst = !isAgreed && !areOnlyClaimed && !draft.agreedToPost && saysAgreed(words);
  const isOrder = isYes || isAgreed || saysPutIn(words) || asksToPostAllOf(draft, turn);
  try {
    if (CHECKS_AGAIN.test(words)) return await lookAgain(draft, turn);
    if (rate !== null || (isOrder && !agreesFirst)) {
      // Whoever says yes to "agreed?", after the order to post, wants both.
      const agreed = { ...draft, agreedToPost: draft.agreedToPost || isYes || isAgreed };
      const rated = rate === null ? agreed : withRate(agreed, rate);
      return await postStatement(rated, turn);
    }
  } catch (error) {
    const message = parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.');
    return { message, session, suggestions: nextSteps(draft) };
  }
  if (agreesFirst) return agreeTo(draft, turn);
  const next = handleCustomerInvoiceStatementTurn(words, session);
  const open = next && openStatement(next.session);
  if (!next || !open) return next;
  // "HL-0316 iache, weka nyingine": what is left is summed up.
  const isList = next.message === paymentsText(open);
  const summary =
    isList || open !== draft ? await proposePayments(open, { ...turn, words: '', session: next.session }) : null;
  if (!summary) return next;
  return isList ? summary : { ...summary, message: `${next.message.split('\n')[0]}\n\n${summary.message}` };
}

/** A customer's list of invoices: it is checked, agreed on, and what the books lack is created. */
export const customerStatement: Conversation<unknown> = {
  slot: 'customerInvoiceStatementDraft',
  starts: (turn) => pastedStatementIn(turn) !== null || asksForStatement(turn),
  continues(_, turn) {
    const draft = openStatement(turn.session);
    if (draft === null || pastedStatementIn(turn) !== null) return false;
    return (
      isOwn(turn) ||
      tellLeftAsItIs(turn.words, draft) !== null ||
      lineToCreate(turn, draft) !== undefined ||
      tellOf(draft, turn.words) !== null
    );
  },
  speaksOf: (_, turn) => speaksOfLine(turn),
  async hears(_, turn) {
    const open = openStatement(turn.session);
    if (open && noneCame(turn.words, open)) {
      const lines = open.lines.map((line) => (line.paid ? { ...line, isClaimed: true as const } : line));
      const left = {
        ...open,
        lines,
        awaitingConfirmation: false,
        asks: open.asks === 'payments' ? undefined : open.asks,
      };
      const session = { ...turn.session, customerInvoiceStatementDraft: left };
      return { message: `Sawa, sijaweka kitu.\n\n${claimedText(left)}`, session };
    }
    const told = open && (await withMoneyPlaced(turn.words, open, turn.options.token ?? ''));
    if (!told) return null;
    const { draft, unheard } = told;
    const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
    if (refusal) return { message: refusal, session: turn.session };
    if (unheard !== undefined) return showUnheardClaim(unheard, draft, turn);
    // The invoices come first.
    return draft.asks === 'invoices' ? sumUpChanged(draft, turn) : showPayments(draft, turn);
  },
  async answer(turn) {
    const pasted = pastedStatementIn(turn);
    if (pasted) return checkPastedStatement(pasted, turn);
    const draft = openStatement(turn.session);
    if (draft) return answerOpen(draft, turn);
    // "Post zisizokuwa" goes through the numbers of an invoice check.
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
      // The number may stand over other trucks, too: "Kagua tena" tells.
      row.query === created && !row.parts ? { ...row, status: 'posted' as const, customerMismatch: undefined } : row,
    );
    return afterCreated(
      {
        ...draft,
        result: summed(rows),
        missingVuzazo: placeWithout(draft.missingVuzazo, numbersThatAre(draft, 'not_posted'), created),
        unanswered: draft.unanswered.filter(({ number }) => number !== created),
      },
      session,
    );
  },
};

/** Once nothing is missing, a list of invoices answers only its own words and questions: any other order closes it. */
export function closeSettledChecks(turn: Turn): Turn {
  const { session, words } = turn;
  if (hasQuestionWord(words) || words.includes('?')) return turn;
  const [statement, check] = [openStatement(session), openInvoiceCheck(session)];
  const isStatementDone =
    statement !== null &&
    isSettled(statement) &&
    claimedPayments(statement).length === 0 &&
    tellOf(statement, turn.words) === null;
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
