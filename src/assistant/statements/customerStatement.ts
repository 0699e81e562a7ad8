import { parseApiError } from '@/core/http/errorSentences';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';

import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { PAYMENT_TEXTS } from '../money/invoice-payment/invoicePayment';
import { moneyRefusal } from '../money/moneyRights';
import { readAnswer } from '../reading/readAnswer';
import { isCancelText } from '../reading/replyWords';
import { ordersAll } from '../reconciliation/reconciliationCommands';
import type { Conversation } from '../turn/conversation';
import { askToConfirm } from '../turn/draftSlots';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { asksOfLines } from '../uploads/eachClause';
import { tellOfLeft } from '../uploads/leftParts';
import { namesLineNumber } from '../uploads/lineOrdinals';
import { isWordOf, ordersFile, saysPutIn } from '../uploads/saysPutIn';
import { mayChangeLine } from '../uploads/unheard';
import { asksForNext, createdNumber, isForOthers, placeWithout, tellsOwnPayment, withoutHalfNo } from './besideWork';
import { claimedText, withMoneySeen } from './claimedPayments';
import { checkAgain, differencesBelow } from './customerStatementCheck';
import { formatCustomerInvoiceStatementReport, unnumberedText } from './customerStatementReport';
import { askForRate, rateIn, withRate } from './dollarRate';
import { openInvoiceCheck } from './invoiceBatchCheck';
import { tellLeftAsItIs } from './leftToBook';
import { notHeard, type SaidOfInvoices, saidOfInvoices, unreadNamed } from './linesSaid';
import { createListedInvoice, lineToCreate } from './listedInvoice';
import { entriesIn, tripsToNumber } from './listedLines';
import { withNextNumbers } from './nextNumbers';
import { numberCorrected } from './numberCorrected';
import { asksForPayments, claimedPayments, missingPayments, paymentsText, SAYS_PAID } from './paidByCustomer';
import { onAccountText, sharesSaid, withShares } from './paidOnAccount';
import { paymentsNamed } from './paymentsNamed';
import { sumUpPayments } from './paymentsPlan';
import { postPayments } from './paymentsPost';
import { lacksOneLeft, paymentsTold, saysDay, saysWhere, withPaidLater, withPaymentsChosen } from './paymentsTold';
import { asksToPostAllOf, speaksOfPosting } from './postRequest';
import { saysInvoicesLack } from './saidOfLine';
import { type BulkPost, executeCustomerStatementBulkPost } from './statementBulkPost';
import { isCustomerStatementAgreeCommand, saysAgreed } from './statementCommands';
import { currencySaid, withCurrencyTold } from './statementCurrency';
import {
  type CustomerStatementDraft,
  isSettled,
  lacksOnlyNumbers,
  lacksOnlyPayments,
  numbersThatAre,
  openStatement,
  summed,
  unreadOf,
} from './statementDraft';
import { tellOf } from './statementQuestions';
import { askForStatement, asksForStatement, checkPastedStatement, pastedStatementIn } from './statementStart';
import {
  afterCreated,
  agree,
  agreesToAll,
  CHECK_AGAIN,
  handleCustomerInvoiceStatementTurn,
  nextSteps,
} from './statementTurn';

const CHECKS_AGAIN = anywhere(CHECK_AGAIN);

/** "Ni dola", while nobody knows it. */
function currencyTold(words: string, { lines }: CustomerStatementDraft) {
  return lines.some(({ lacksCurrency }) => lacksCurrency) && !hasQuestionWord(words) ? currencySaid(words) : null;
}

const ISSUER = /(?:\b(?:ni|iwe)\s+(?:ya|za)|\binvoice person)\s+(?:kampuni ya\s+)?(\p{L}[\p{L} ]+)/iu;

/** The only one of whose name these are the first words: "Harbo" may be two of them. */
function companyNamed(said: string, { result }: CustomerStatementDraft): string | undefined {
  const companies = new Set(result.rows.flatMap(({ matches }) => matches.map((invoice) => invoice.registrationName)));
  const [only, another] = [...companies].filter((name) => name.toLowerCase().startsWith(said.trim().toLowerCase()));
  return another ? undefined : only;
}

/** "Hiyo invoice mpya ni ya QIM": who issues those that are missing, of the companies that the list has. */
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

const LEAVES_SOME = /\b(?:isipokuwa|ila|kasoro|except|but|bila|usi\w+|(?:i|zi)?ach[ae]|sio|siyo|not)\b/i;

/** "Weka walicholipa tu, 150 ibaki deni", "ndio zote" */
function ordersPayments(words: string, draft: CustomerStatementDraft): boolean {
  const isAll = !LEAVES_SOME.test(words) && invoiceNumbersIn(words).length === 0;
  // "Angalia ipi haijawekwa, uiweke" asks nothing.
  const isOrder = ordersFile(words) || (ordersAll(words) && !hasQuestionWord(words));
  return isAll && isOrder && missingPayments(draft).length > 0;
}

/** "Tengeneza kwa namba zetu zinazofuata", of trips without an invoice */
const CREATES = /\b(?:zi)?(?:tengenez[ae]|und[ae]|create|make|issue)\b.*\b(?:namba|invoices?|ankara|numbers?)\b/i;

const saysPaidAgain = (words: string, { asks }: CustomerStatementDraft) =>
  asks === 'payments' && SAYS_PAID.test(words) && !hasQuestionWord(words) && invoiceNumbersIn(words).length === 0;

/** Does the text tell what to do with the statement that lies open? */
function isOwn(turn: Turn): boolean {
  const { words, session } = turn;
  const draft = openStatement(session);
  if (tellsOwnPayment(words)) return false;
  return (
    (draft !== null &&
      (rateIn(words, draft) !== null ||
        currencyTold(words, draft) !== null ||
        numberCorrected(words, draft) !== null ||
        sharesSaid(words, draft) !== null ||
        saidOfInvoices(words, draft) !== null ||
        (lacksOnlyNumbers(draft) && (CREATES.test(words) || saysInvoicesLack(words)) && !hasQuestionWord(words)) ||
        withIssuerSaid(words, draft) !== null ||
        (!beginsWithCommand(words) &&
          !hasQuestionWord(words) &&
          (paymentsNamed(words, draft) !== null || saysDay(words, draft) || saysWhere(words, draft))) ||
        asksForPayments(words, draft) ||
        ordersPayments(words, draft) ||
        saysPaidAgain(words, draft) ||
        saysPutIn(words) ||
        (draft.asks !== undefined && readAnswer(words) === 'yes'))) ||
    isCancelText(words) ||
    asksForNext(words) ||
    isCustomerStatementAgreeCommand(words) ||
    speaksOfPosting(turn) ||
    CHECKS_AGAIN.test(words)
  );
}

/** The reply after a bulk post, here or right after an upload. */
function afterBulkPost(
  { message, draft, created }: BulkPost,
  turn: Turn,
  before: CustomerStatementDraft,
): AssistantTurnResult {
  const session = { ...turn.session, customerInvoiceStatementDraft: draft };
  const written = `Invoice ${created.join(', ')}`;
  return {
    message,
    session: created.length > 0 ? noteInTrail(session, written, 'invoice_create', 'executed', turn.options) : session,
    suggestions: draft
      ? nextSteps(draft)
      : [...tellOfLeft(unreadOf(before)).chips, 'Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'],
  };
}

/** Once the invoices are there, or none can be created, what was paid on the others follows. */
async function withPayments(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = openStatement(result.session);
  if (!draft || draft.askedRate !== undefined || missingPayments(draft).length === 0) return result;
  if (moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS)) return result;
  return showPayments(draft, { ...turn, session: result.session }, result.message);
}

/** Creates the missing invoices of a statement. What was paid on it has a summary and a yes of its own. */
export async function postStatement(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { token, role, showAllModules } = turn.options;
  const posted = await executeCustomerStatementBulkPost(token ?? '', draft, { role, showAllModules });
  const result = afterBulkPost(posted, turn, draft);
  return draft.agreedToPost || posted.areHeldUp ? withPayments(result, turn) : result;
}

async function lookAgain(draft: CustomerStatementDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  return {
    message: formatCustomerInvoiceStatementReport(now.customerLabel, now.result, now.lines) + differencesBelow(now),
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

/** What the customer has paid, summed up below what was said before. */
async function showPayments(draft: CustomerStatementDraft, turn: Turn, said = ''): Promise<AssistantTurnResult> {
  const { message, draft: asked, suggestions } = await sumUpPayments(turn.options.token ?? '', draft);
  const session = { ...turn.session, customerInvoiceStatementDraft: asked };
  return {
    message: [said, message].filter(Boolean).join('\n\n'),
    session: askToConfirm(session, 'customerInvoiceStatementDraft'),
    suggestions,
  };
}

/** Where only payments are missing, a yes to the report books them: it sums them up, with what was said beside the list. */
export async function proposePayments(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  if (!lacksOnlyPayments(draft) || moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS)) return null;
  const told = await paymentsTold(turn.words, draft, turn.options.token ?? '');
  if (told?.unheard) return showUnheard(told.unheard, draft, turn);
  return showPayments(told?.draft ?? draft, turn, onAccountText(draft));
}

/** Until it is said again, a yes only brings the list back. */
async function showUnheard(said: string, draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { message, session } = await showPayments(
    draft,
    turn,
    `❔ Sikuelewa "${said}": sijabadilisha wala kuweka kitu.`,
  );
  const shown = openStatement(session) ?? draft;
  return {
    message: `${message
      .split('\n')
      .filter((line) => !line.startsWith('Jibu **ndio**'))
      .join(
        '\n',
      )}\nSema mfano "ya pili ni 2,500", "ya pili iache" au "za dola ziliingia akaunti ya dola". Kuona orodha tena, sema ndio.`,
    session: { ...session, customerInvoiceStatementDraft: { ...shown, awaitingConfirmation: false } },
    // Whoever then orders all of them is asked first what it meant.
    unheard: mayChangeLine(said) ? said : undefined,
  };
}

async function payAll(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { message, draft: posted } = await postPayments(turn.options.token ?? '', draft);
  const now = posted.awaitingConfirmation ? posted : withPaidLater(posted);
  // What is asked next may still be about it.
  const session = { ...turn.session, customerInvoiceStatementDraft: now };
  return { message, session, suggestions: nextSteps(now) };
}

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
  const isOrder = isYes || saysPutIn(words) || ordersPayments(words, draft) || asksToPostAllOf(draft, turn);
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

/** With what a dollar is worth, so that the next yes can create the invoices. */
export async function agreeTo(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { words, session: before } = turn;
  const isSaid = saysAgreed(words) && readAnswer(words) === null;
  const result = (isSaid && handleCustomerInvoiceStatementTurn(words, before)) || agree(draft, before);
  const agreed = openStatement(result.session);
  if (!agreed?.agreedToPost) return result;
  const question = await askForRate(turn.options.token ?? '', agreed);
  if (!question) return result;
  return {
    ...result,
    message: `${result.message}\n\n${question.message}`,
    session: { ...result.session, customerInvoiceStatementDraft: question.draft },
    suggestions: nextSteps(question.draft),
  };
}

/** What the next yes will do with the statement. */
function sumUp(draft: CustomerStatementDraft, { session, ...turn }: Turn): Promise<AssistantTurnResult> {
  const held = { ...turn, words: '', session: { ...session, customerInvoiceStatementDraft: draft } };
  return draft.agreedToPost ? agreeTo(draft, held) : postStatement(draft, held);
}

async function sumUpChanged(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const next = await sumUp(draft, turn);
  return { ...next, message: `✓ Imebadilishwa.\n\n${next.message}` };
}

/** What was said of the list's invoices, above what they come to now; where some wasn't understood, a yes books nothing. */
async function sumUpSaid({ draft, told, isAllHeard }: SaidOfInvoices, turn: Turn): Promise<AssistantTurnResult> {
  const now = { ...draft, askedRate: undefined, asks: undefined, awaitingConfirmation: false };
  if (!isAllHeard) {
    const unsure = { ...now, agreedToPost: false };
    const message = `${told}\n\nSijaweka invoice yoyote. Sema tena kwa namba ya invoice, mfano "HC-0100 ni USD 900".`;
    // A line of which it was said waits by itself.
    const isOfLine = entriesIn(draft).some(({ entry }) => entry.unheard !== undefined);
    return {
      message,
      session: { ...turn.session, customerInvoiceStatementDraft: unsure },
      suggestions: nextSteps(unsure),
      unheard: isOfLine || !mayChangeLine(turn.words) ? undefined : turn.words,
    };
  }
  const session = { ...turn.session, customerInvoiceStatementDraft: now };
  const next = (await proposePayments(now, { ...turn, words: '', session })) ?? (await sumUp(now, turn));
  return { ...next, message: `${told}\n\n${next.message}` };
}

/** "Namba 3 ndo hawajapata invoice, itengeneze": the only trip without a number gets the next one at once. */
async function withInvoiceOrdered(said: SaidOfInvoices, { words, options }: Turn): Promise<SaidOfInvoices> {
  const isOrdered = said.isAllHeard && tripsToNumber(said.draft).length === 1 && ordersFile(words);
  return (isOrdered && (await withNextNumbers(said.draft, options.token ?? ''))) || said;
}

/** "Tengeneza invoice na weka malipo" */
function asksForBoth(words: string, draft: CustomerStatementDraft): boolean {
  const isOfInvoices = /\b(?:invoices?|ankara)\b/i.test(words) && paymentsNamed(words, draft) === null;
  return isOfInvoices && numbersThatAre(draft, 'not_posted').length > 0 && asksForPayments(words, draft);
}

/** All of it shall be booked, and no yes to a summary is that. */
function ordersInvoices(draft: CustomerStatementDraft, turn: Turn): boolean {
  const { words } = turn;
  const isOfList = ordersFile(words) || CREATES.test(words);
  const isOrder = isOfList || readAnswer(words) === 'yes' || asksToPostAllOf(draft, turn);
  // "Create what is missing" asks nothing.
  const isOrdered = saysPutIn(words, isWordOf(draft.customerLabel)) || (isOrder && !hasQuestionWord(words));
  return isOrdered && (draft.asks === undefined || lacksOnlyNumbers(draft));
}

/** With the right number, the books may have the invoice, and lack only what was paid on it. */
async function sumUpNumbered(
  { draft, told }: NonNullable<ReturnType<typeof numberCorrected>>,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const now = (await checkAgain(turn.options.token ?? '', draft)).draft;
  const session = { ...turn.session, customerInvoiceStatementDraft: now };
  return sumUpSaid({ draft: now, told, isAllHeard: true }, { ...turn, session });
}

async function answerOpen(draft: CustomerStatementDraft, said: Turn): Promise<AssistantTurnResult | null> {
  const turn = withoutHalfNo(said, isOwn);
  const { words, session, options } = turn;
  const told = saysPutIn(words) || ordersPayments(words, draft) ? null : tellOf(draft, words);
  if (told) return { message: told, session: turn.session, suggestions: nextSteps(draft) };
  const left = tellLeftAsItIs(words, draft);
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
  const agreesFirst = !isAgreed && !draft.agreedToPost && saysAgreed(words);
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

/** The list that lies open, with what its user says to have seen of its payments. */
function withSeen(turn: Turn): Turn {
  const draft = openStatement(turn.session);
  const seen = draft && withMoneySeen(turn.words, draft);
  return seen === draft ? turn : { ...turn, session: { ...turn.session, customerInvoiceStatementDraft: seen } };
}

/** "Mstari 3 …" is said of the list that lies open, whatever it is, and so is what corrects an invoice that it names. */
function speaksOfLine({ words, session }: Turn): boolean {
  const draft = openStatement(session);
  const isOfUnread = draft !== null && unreadNamed(words, draft) !== undefined && !beginsWithCommand(words);
  return draft !== null && (namesLineNumber(words) || isOfUnread) && !asksOfLines(words);
}

/** A customer's list of invoices: it is checked, agreed on, and what the books lack is created. */
export const customerStatement: Conversation<unknown> = {
  slot: 'customerInvoiceStatementDraft',
  starts: (turn) => pastedStatementIn(turn) !== null || asksForStatement(turn),
  continues(_, said) {
    const turn = withSeen(said);
    const draft = openStatement(turn.session);
    if (draft === null || pastedStatementIn(turn) !== null) return false;
    return (
      // "Money is in" is said of what the list calls paid.
      turn !== said ||
      isOwn(turn) ||
      tellLeftAsItIs(turn.words, draft) !== null ||
      lineToCreate(turn, draft) !== undefined ||
      tellOf(draft, turn.words) !== null
    );
  },
  speaksOf: (_, turn) => speaksOfLine(turn),
  async answer(said) {
    const turn = withSeen(said);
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
