import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceDate } from '@/records/invoices/invoiceParties';
import {
  findInvoicesByNumberQueryStrict,
  normalizeInvoiceNumberKey,
} from '@/records/invoices/numbers/invoiceNumberMatch';

import { loadInvoicePayments } from '../answers/reading/companyLists';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { loadBanks } from '../lists/moneyLists';
import { grossBankAmountFromTzsInvoiceNet } from '../money/invoice-payment/bankVat';
import { findAccountByNumber } from '../reconciliation/accountNumbers';
import type { CheckedInvoice } from './checkedInvoice';
import type { CustomerStatementDraft } from './statementDraft';

/** A payment that the customer reports and the books don't have. */
export interface MissingPayment {
  readonly number: string;
  readonly amount: number;
  readonly currency: 'USD' | 'TZS';
  readonly paidOn?: string;
  readonly account?: string;
  /** The customer has paid VAT on top of `amount`. */
  readonly hasVat?: true;
  readonly invoice: CheckedInvoice;
  /** The company that issued the invoice. */
  readonly company: string;
}

type Lines = CustomerStatementDraft['lines'];
type Statement = Pick<CustomerStatementDraft, 'lines' | 'result'>;

/** Matches "Kopa wamelipa" (Kopa have paid), but not "watalipa" (they'll pay). */
export const CUSTOMER_PAID_WORDS =
  /\b(?:(?:wa|a|i|zi)me(?:sha)?(?:tu)?lip(?:a|wa)|have paid|has paid|paid (?:us|today|these))\b/i;
const MOST_CHIPS = 4;

/** If the message with a list says that the customer has paid, all lines count as paid. */
export function markPaidByMessage(lines: Lines, words: string): Lines {
  if (!CUSTOMER_PAID_WORDS.test(words) || isQuestionMessage(words) || lines.some(({ paid }) => paid)) return lines;
  return lines.map((line) => ({ ...line, paid: line.amountUsd ?? line.amount }));
}

/** If a paid line has a later date than its invoice, it's the date of the payment. */
export function withPaymentDate(lines: Lines, invoices: readonly JsonRecord[]): Lines {
  return lines.map((line) => {
    const { invoiceNumber, paid, paidOn, date } = line;
    if (!paid || paidOn || !date) return line;
    const [found] = findInvoicesByNumberQueryStrict(invoices, invoiceNumber);
    return found && readInvoiceDate(found.row).slice(0, 10) < date ? { ...line, paidOn: date } : line;
  });
}

/**
 * Leaves out payments that the books have with the same day and amount. Otherwise, half an invoice could be paid twice.
 */
export async function removeBookedPayments(lines: Lines, token: string): Promise<Lines> {
  if (!lines.some(({ paid }) => paid)) return lines;
  const payments = await loadInvoicePayments(token).catch(() => []);
  return lines.map((line) => {
    const { invoiceNumber, paid = 0, paidOn = businessDay(), amountUsd } = line;
    const isBooked = payments.some(
      (payment) =>
        normalizeInvoiceNumberKey(fieldText(payment.invoice_number)) === normalizeInvoiceNumberKey(invoiceNumber) &&
        fieldText(payment.payment_date).slice(0, 10) === paidOn &&
        Math.abs(amountOrZero(amountUsd === undefined ? payment.amount_paid : payment.amount_paid_usd) - paid) < 1,
    );
    return isBooked ? { ...line, paid: undefined } : line;
  });
}

/** Puts the name of an account in place of its number. */
export async function withPaymentAccountName(lines: Lines, head: string, token: string): Promise<Lines> {
  if (!lines.some(({ paid }) => paid)) return lines;
  const accounts = await loadBanks(token).catch(() => []);
  const nameOf = (account: JsonRecord) => fieldText(account.account_name);
  // "We paid to QIM TRANSPORT dollars for:" names the account for the whole list.
  const inHead = accounts.filter(
    (account) => nameOf(account) && head.toLowerCase().includes(nameOf(account).toLowerCase()),
  );
  return lines.map((line) => {
    const { amountUsd } = line;
    const ofHead = inHead.filter(({ currency }) => fieldText(currency).toUpperCase() === (amountUsd ? 'USD' : 'TZS'));
    const text = line.paidInto ?? (ofHead.length === 1 ? ofHead.map(nameOf)[0] : undefined);
    if (!line.paid || !text) return line;
    // Names such as "Pwani USD" are looked up later.
    if (!/\d{4}/.test(text)) return { ...line, paidInto: text };
    const account = findAccountByNumber({ metadata: {}, marks: [text] }, accounts);
    const currency = fieldText(account?.currency).toUpperCase();
    // If the list has both currencies, the account only fits one of them.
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
      // A future date is only a plan.
      if (!invoice || row?.status !== 'posted' || paid <= 0 || (paidOn && paidOn > businessDay())) return [];
      const inDollars = (invoice.totalUsd ?? 0) > 0 && amountUsd !== undefined;
      const [total = 0, unpaid] = inDollars
        ? [invoice.totalUsd, invoice.unpaidUsd]
        : [invoice.totalTzs, invoice.unpaidTzs];
      // If the list only has what was still unpaid, or what was paid now, earlier payments aren't part of it.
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

export function suggestPaymentCommands(statement: Statement): readonly string[] {
  return missingPayments(statement).slice(0, MOST_CHIPS).map(payCommand);
}

export function missingPaymentsMessage(statement: Statement): string {
  const missing = missingPayments(statement);
  if (missing.length === 0) return '';
  return [
    '💰 Mteja anasema amelipa, lakini malipo haya bado hayapo kwenye vitabu vyetu:',
    ...missing.map(({ number, amount, currency, paidOn }) =>
      [`• ${number}: ${formatMoneyWithCents(amount, currency)}`, paidOn].filter(Boolean).join(' · '),
    ),
    `Ukiona pesa imeingia, sema **weka malipo**, au "${missing.map(payCommand)[0]}".`,
  ].join('\n');
}

const PAYS = createPhraseRegex(
  'weka malipo, rekodi malipo, ingiza malipo, post malipo, post the payments, book the payments, post zilizolipwa, weka payments, record payments, post payments',
);

export function isStatementPaymentRequest(words: string, statement: Statement): boolean {
  return PAYS.test(words) && !isQuestionMessage(words) && missingPayments(statement).length > 0;
}
