import { parseApiError } from '@/core/http/errorSentences';

import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { invoicePayment } from '../money/invoice-payment/invoicePayment';
import { isCancelText } from '../reading/replyWords';
import type { Conversation } from '../turn/conversation';
import { noteInTrail } from '../turn/finishTurn';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { tellOfFile } from '../uploads/fileQuestions';
import { asksForNext, createdNumber, isForOthers, placeWithout, withoutHalfNo } from './besideWork';
import { checkAgain } from './customerStatementCheck';
import { formatCustomerInvoiceStatementReport } from './customerStatementReport';
import { rateIn, withRate } from './dollarRate';
import { openInvoiceCheck } from './invoiceBatchCheck';
import { createListedInvoice, lineToCreate } from './listedInvoice';
import { firstPayment, paymentsText } from './paidByCustomer';
import { asksToPostAllOf, speaksOfPosting } from './postRequest';
import { type BulkPost, executeCustomerStatementBulkPost } from './statementBulkPost';
import { isCustomerStatementAgreeCommand, saysAgreed } from './statementCommands';
import { currencySaid, withCurrencyTold } from './statementCurrency';
import { type CustomerStatementDraft, isSettled, numbersThatAre, openStatement, summed } from './statementDraft';
import { askForStatement, asksForStatement, checkPastedStatement, pastedStatementIn } from './statementStart';
import {
  afterCreated,
  CHECK_AGAIN,
  handleCustomerInvoiceStatementTurn,
  nextSteps,
  numbersLeftOut,
  withAmountSaid,
} from './statementTurn';

const CHECKS_AGAIN = anywhere(CHECK_AGAIN);

function tellOf({ customerLabel, lines, result }: CustomerStatementDraft, words: string): string | null {
  const isInBooks = new Map(
    result.rows.map(({ query, status }) => [query, status === 'posted' || status === 'multiple']),
  );
  const entries = lines.flatMap((line) =>
    (line.parts ?? [line]).map(({ amount, amountUsd, date, truckHint }) => ({
      ...{ name: line.invoiceNumber, isNumber: true, day: date, truck: truckHint },
      ...{ amount: amountUsd ?? amount, currency: amountUsd ? 'USD' : 'TZS' },
      isInBooks: isInBooks.get(line.invoiceNumber) ?? false,
    })),
  );
  return tellOfFile(words, { title: `statement ya ${customerLabel}`, entries });
}

/** "Ni dola", while nobody knows it. */
function currencyTold(words: string, { lines }: CustomerStatementDraft) {
  return lines.some(({ lacksCurrency }) => lacksCurrency) && !hasQuestionWord(words) ? currencySaid(words) : null;
}

/** Does the text tell what to do with the statement that lies open? */
function isOwn(turn: Turn): boolean {
  const { words, session } = turn;
  const draft = openStatement(session);
  return (
    (draft !== null &&
      (rateIn(words, draft) !== null ||
        currencyTold(words, draft) !== null ||
        withAmountSaid(words, draft) !== null ||
        numbersLeftOut(words, draft).length > 0)) ||
    isCancelText(words) ||
    asksForNext(words) ||
    isCustomerStatementAgreeCommand(words) ||
    (draft !== null && firstPayment(words, draft) !== undefined) ||
    speaksOfPosting(turn) ||
    CHECKS_AGAIN.test(words)
  );
}

/** The reply after a bulk post, here or right after an upload. */
export function afterBulkPost({ message, draft, created }: BulkPost, turn: Turn): AssistantTurnResult {
  const session = { ...turn.session, customerInvoiceStatementDraft: draft };
  const written = `Invoice ${created.join(', ')}`;
  return {
    message,
    session: created.length > 0 ? noteInTrail(session, written, 'invoice_create', 'executed', turn.options) : session,
    suggestions: draft ? nextSteps(draft) : ['Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'],
  };
}

async function lookAgain(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  return {
    message: formatCustomerInvoiceStatementReport(now.customerLabel, now.result),
    session: { ...session, customerInvoiceStatementDraft: now },
    suggestions: nextSteps(now),
  };
}

/** The next of the invoices that the customer has paid. */
async function afterPayment(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  const held = { ...session, customerInvoiceStatementDraft: now };
  return { message: paymentsText(now), session: held, suggestions: isSettled(now) ? undefined : nextSteps(now) };
}

async function answerOpen(draft: CustomerStatementDraft, said: Turn): Promise<AssistantTurnResult | null> {
  const turn = withoutHalfNo(said, isOwn);
  const { words, session, options } = turn;
  const told = tellOf(draft, turn.words);
  if (told) return { message: told, session: turn.session, suggestions: nextSteps(draft) };
  const payment = firstPayment(words, draft);
  if (payment) return invoicePayment.answer(createTurn(payment, session, options));
  const line = lineToCreate(turn, draft);
  if (line) return createListedInvoice(line, draft, turn);
  if (!isOwn(turn) && isForOthers(turn)) return null;
  const { token, role, showAllModules } = options;
  if (!token) return { message: INVOICE_TEXTS.signIn, session };
  const rate = rateIn(words, draft);
  const currency = currencyTold(words, draft);
  if (currency) {
    return lookAgain({ ...draft, lines: withCurrencyTold(draft.lines, [], currency) }, turn);
  }
  const agreesFirst = !draft.agreedToPost && saysAgreed(words);
  try {
    if (CHECKS_AGAIN.test(words)) return await lookAgain(draft, turn);
    if (rate !== null || (asksToPostAllOf(draft, turn) && !agreesFirst)) {
      const rated = rate === null ? draft : withRate(draft, rate);
      return afterBulkPost(await executeCustomerStatementBulkPost(token, rated, { role, showAllModules }), turn);
    }
  } catch (error) {
    const message = parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.');
    return { message, session, suggestions: nextSteps(draft) };
  }
  return handleCustomerInvoiceStatementTurn(words, session);
}

/** A customer's list of invoices: it is checked, agreed on, and what the books lack is created. */
export const customerStatement: Conversation<unknown> = {
  slot: 'customerInvoiceStatementDraft',
  starts: (turn) => pastedStatementIn(turn) !== null || asksForStatement(turn),
  continues(_, turn) {
    const draft = openStatement(turn.session);
    if (draft === null || pastedStatementIn(turn) !== null) return false;
    return isOwn(turn) || lineToCreate(turn, draft) !== undefined || tellOf(draft, turn.words) !== null;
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

/** Once nothing is missing, a list of invoices answers only its own words: any other message closes it. */
export function closeSettledChecks(turn: Turn): Turn {
  const { session } = turn;
  const [statement, check] = [openStatement(session), openInvoiceCheck(session)];
  const isStatementDone = statement !== null && isSettled(statement);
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
