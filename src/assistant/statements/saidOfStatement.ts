import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { isCancelText } from '@/assistant/reading/yes-no/replyWords';
import { saidOfInvoices, unreadNamed } from '@/assistant/statements/listed-lines/linesSaid';
import { numberCorrected } from '@/assistant/statements/listed-lines/numberCorrected';
import { saysInvoicesLack } from '@/assistant/statements/listed-lines/saidOfLine';
import { currencySaid } from '@/assistant/statements/listed-lines/statementCurrency';
import { rateIn } from '@/assistant/statements/new-invoices/dollarRate';
import { asksForPayments, missingPayments, SAYS_PAID } from '@/assistant/statements/payments/paidByCustomer';
import { sharesSaid } from '@/assistant/statements/payments/paymentsAlone';
import { paymentsNamed } from '@/assistant/statements/payments/paymentsNamed';
import { ordersNamed, saysDay, saysWhere } from '@/assistant/statements/payments/paymentsTold';
import { isWordOf, ordersFile, saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { ordersAll } from '../reconciliation/reconciliationCommands';
import type { Turn } from '../turn/turn';
import { asksForNext, tellsOwnPayment } from './meantForOthers';
import { asksToPostAllOf, speaksOfPosting } from './postRequest';
import { isCustomerStatementAgreeCommand } from './statementCommands';
import { type CustomerStatementDraft, lacksOnlyNumbers, numbersThatAre, openStatement } from './statementDraft';
import { CHECK_AGAIN } from './statementTurn';

export const CHECKS_AGAIN = anywhere(CHECK_AGAIN);

/** "Ni dola", while nobody knows it. */
export function currencyTold(words: string, { lines }: CustomerStatementDraft) {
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
export function withIssuerSaid(words: string, draft: CustomerStatementDraft): CustomerStatementDraft | null {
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
export function ordersPayments(words: string, draft: CustomerStatementDraft): boolean {
  const isAll = !LEAVES_SOME.test(words) && invoiceNumbersIn(words).length === 0;
  // "Angalia ipi haijawekwa, uiweke" asks nothing.
  const isOrder = ordersFile(words) || asksForPayments(words, draft) || (ordersAll(words) && !hasQuestionWord(words));
  return isAll && isOrder && missingPayments(draft).length > 0;
}

/** "Tengeneza kwa namba zetu zinazofuata", of trips without an invoice */
const CREATES = /\b(?:zi)?(?:tengenez[ae]|und[ae]|create|make|issue)\b.*\b(?:namba|invoices?|ankara|numbers?)\b/i;

export const saysPaidAgain = (words: string, { asks }: CustomerStatementDraft) =>
  asks === 'payments' && SAYS_PAID.test(words) && !hasQuestionWord(words) && invoiceNumbersIn(words).length === 0;

/** Does the text tell what to do with the statement that lies open? */
export function isOwn(turn: Turn): boolean {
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
        ordersNamed(words, draft) ||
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

/** "Tengeneza invoice na weka malipo" */
export function asksForBoth(words: string, draft: CustomerStatementDraft): boolean {
  const isOfInvoices = /\b(?:invoices?|ankara)\b/i.test(words) && paymentsNamed(words, draft) === null;
  return isOfInvoices && numbersThatAre(draft, 'not_posted').length > 0 && asksForPayments(words, draft);
}

/** All of it shall be booked, and no yes to a summary is that. */
export function ordersInvoices(draft: CustomerStatementDraft, turn: Turn): boolean {
  const { words } = turn;
  const isOfList = ordersFile(words) || CREATES.test(words);
  const isOrder = isOfList || readAnswer(words) === 'yes' || asksToPostAllOf(draft, turn);
  // "Create what is missing" asks nothing.
  const isOrdered = saysPutIn(words, isWordOf(draft.customerLabel)) || (isOrder && !hasQuestionWord(words));
  return isOrdered && (draft.asks === undefined || lacksOnlyNumbers(draft));
}

/** "Mstari 3 …" is said of the list that lies open, whatever it is, and so is what corrects an invoice that it names. */
export function speaksOfLine({ words, session }: Turn): boolean {
  const draft = openStatement(session);
  const isOfUnread = draft !== null && unreadNamed(words, draft) !== undefined && !beginsWithCommand(words);
  return draft !== null && (namesLineNumber(words) || isOfUnread) && !asksOfLines(words);
}
