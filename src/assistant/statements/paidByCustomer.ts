import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceDate } from '@/records/invoices/invoiceParties';
import {
  findInvoicesByNumberQueryStrict,
  normalizeInvoiceNumberKey,
} from '@/records/invoices/numbers/invoiceNumberMatch';

import { loadInvoicePayments } from '../answers/reading/companyLists';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { loadBanks } from '../lists/moneyLists';
import { grossBankAmountFromTzsInvoiceNet } from '../money/invoice-payment/bankVat';
import { accountIn } from '../reconciliation/accountNumbers';
import type { CheckedInvoice } from './checkedInvoice';
import type { CustomerStatementDraft } from './statementDraft';

/** What a customer says that it has paid, and the books don't have. */
export interface MissingPayment {
  readonly number: string;
  readonly amount: number;
  readonly currency: 'USD' | 'TZS';
  readonly paidOn?: string;
  readonly account?: string;
  /** VAT came with it, and isn't in the amount. */
  readonly hasVat?: true;
  readonly invoice: CheckedInvoice;
  /** It issued the invoice. */
  readonly company: string;
}

type Lines = CustomerStatementDraft['lines'];
type Statement = Pick<CustomerStatementDraft, 'lines' | 'result'>;

/** "Kopa wamelipa", but not "watalipa Ijumaa". */
export const SAYS_PAID =
  /\b(?:(?:wa|a|i|zi)me(?:sha)?(?:tu)?lip(?:a|wa)|have paid|has paid|paid (?:us|today|these))\b/i;
const MOST_CHIPS = 4;

/** What is said beside a list may be that all of it is paid. */
export function withPaidSaid(lines: Lines, words: string): Lines {
  if (!SAYS_PAID.test(words) || hasQuestionWord(words) || lines.some(({ paid }) => paid)) return lines;
  return lines.map((line) => ({ ...line, paid: line.amountUsd ?? line.amount }));
}

/** Beside what was paid, a day that isn't the invoice's own is that of the payment. */
export function withDayOfPayment(lines: Lines, invoices: readonly JsonRecord[]): Lines {
  return lines.map((line) => {
    const { invoiceNumber, paid, paidOn, date } = line;
    if (!paid || paidOn || !date) return line;
    const [found] = findInvoicesByNumberQueryStrict(invoices, invoiceNumber);
    return found && readInvoiceDate(found.row).slice(0, 10) < date ? { ...line, paidOn: date } : line;
  });
}

/** Half an invoice may be paid twice: a payment that the books have of the same day and amount is that one. */
export async function withoutBookedPayments(lines: Lines, token: string): Promise<Lines> {
  if (!lines.some(({ paid }) => paid)) return lines;
  const payments = await loadInvoicePayments(token).catch(() => []);
  return lines.map((line) => {
    const { invoiceNumber, paid = 0, paidOn = businessDay(), amountUsd } = line;
    const isBooked = payments.some(
      (payment) =>
        normalizeInvoiceNumberKey(fieldText(payment.invoice_number)) === normalizeInvoiceNumberKey(invoiceNumber) &&
        fieldText(payment.payment_date).slice(0, 10) === paidOn &&
        Math.abs(readableAmount(amountUsd === undefined ? payment.amount_paid : payment.amount_paid_usd) - paid) < 1,
    );
    return isBooked ? { ...line, paid: undefined } : line;
  });
}

/** The account that a list of payments names by its number, by its name. */
export async function withPaidAccount(lines: Lines, head: string, token: string): Promise<Lines> {
  if (!lines.some(({ paid }) => paid)) return lines;
  const accounts = await loadBanks(token).catch(() => []);
  const nameOf = (account: JsonRecord) => fieldText(account.account_name);
  // "We paid to QIM TRANSPORT dollars for:"
  const inHead = accounts.filter(
    (account) => nameOf(account) && head.toLowerCase().includes(nameOf(account).toLowerCase()),
  );
  return lines.map((line) => {
    const { amountUsd } = line;
    const ofHead = inHead.filter(({ currency }) => fieldText(currency).toUpperCase() === (amountUsd ? 'USD' : 'TZS'));
    const text = line.paidInto ?? (ofHead.length === 1 ? ofHead.map(nameOf)[0] : undefined);
    if (!line.paid || !text) return line;
    // "Pwani USD" stands there as the payment's own reader takes it.
    if (!/\d{4}/.test(text)) return { ...line, paidInto: text };
    const account = accountIn({ metadata: {}, marks: [text] }, accounts);
    const currency = fieldText(account?.currency).toUpperCase();
    // Of a list in both currencies, dollars went elsewhere.
    const isInto = account && currency === (amountUsd === undefined ? 'TZS' : 'USD');
    return { ...line, paidInto: isInto ? `${fieldText(account.account_name)} ${currency}`.trim() : undefined };
  });
}

export function missingPayments({ lines, result }: Statement): readonly MissingPayment[] {
  return lines.flatMap(
    ({ invoiceNumber: number, paid = 0, paidOn, paidInto: account, amount: shillings, amountUsd }) => {
      const key = normalizeInvoiceNumberKey(number);
      const row = result.rows.find(({ query }) => normalizeInvoiceNumberKey(query) === key);
      const [invoice] = row?.matches ?? [];
      // A day that lies ahead is a plan.
      if (!invoice || row?.status !== 'posted' || paid <= 0 || (paidOn && paidOn > businessDay())) return [];
      const inDollars = (invoice.totalUsd ?? 0) > 0 && amountUsd !== undefined;
      const [total = 0, unpaid] = inDollars
        ? [invoice.totalUsd, invoice.unpaidUsd]
        : [invoice.totalTzs, invoice.unpaidTzs];
      // The list may have only what was still open, or what was sent now: then nothing of it was paid before.
      const listed = amountUsd ?? shillings ?? 0;
      const isOfRest = Math.abs(listed - unpaid) < 1 || (Math.abs(listed - paid) < 1 && paid < unpaid);
      const sent = paid - (isOfRest ? 0 : total - unpaid);
      const amount = Math.min(sent, unpaid);
      const hasVat = !inDollars && Math.abs(sent - grossBankAmountFromTzsInvoiceNet(unpaid)) <= 1;
      const company = invoice.registrationName;
      const currency = inDollars ? 'USD' : 'TZS';
      return amount > 1
        ? { number, amount, currency, paidOn, account, invoice, company, ...(hasVat && { hasVat }) }
        : [];
    },
  );
}

function payCommand({ number, amount, currency, paidOn, account }: MissingPayment): string {
  return [
    `Lipa invoice ${number} kiasi ${formatMoneyWithCents(amount, currency)}`,
    paidOn && `tarehe ${paidOn}`,
    account && `benk ${account}`,
  ]
    .filter(Boolean)
    .join(' ');
}

export function paymentChips(statement: Statement): readonly string[] {
  return missingPayments(statement).slice(0, MOST_CHIPS).map(payCommand);
}

/** Names what the customer has paid, each with the words that book it. */
export function paymentsText(statement: Statement): string {
  const missing = missingPayments(statement);
  if (missing.length === 0) return '';
  return [
    '💰 Mteja anasema amelipa, vitabu bado havina malipo haya:',
    ...missing.map(({ number, amount, currency, paidOn }) =>
      [`• ${number}: ${formatMoneyWithCents(amount, currency)}`, paidOn].filter(Boolean).join(' · '),
    ),
    `Ukiona pesa imeingia, sema **weka malipo**, au "${missing.map(payCommand)[0]}".`,
  ].join('\n');
}

const PAYS = anywhere(
  'weka malipo, rekodi malipo, ingiza malipo, post malipo, post the payments, book the payments, post zilizolipwa, weka payments, record payments, post payments',
);

export function asksForPayments(words: string, statement: Statement): boolean {
  return PAYS.test(words) && !hasQuestionWord(words) && missingPayments(statement).length > 0;
}
