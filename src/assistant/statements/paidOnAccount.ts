/*
 * Deals with a payment that a customer lists without saying for which invoice. First the one that
 * the books lack is looked for; then it is split over the invoices, in the order of the list or as
 * the user says. The split ends up as paid amounts on the lines, in the same form as payments the
 * customer stated per invoice. A note tells the user that the order was assumed and how to give
 * another.
 */
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { addCalendarDays } from '@/core/time/calendarDays';
import type {
  CustomerStatementLine,
  PaymentOnAccount,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { readInvoiceCustomerId } from '@/records/invoices/invoiceParties';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';

import { loadInvoicePayments } from '../answers/reading/companyLists';
import { isQuestionMessage } from '../language/questionChecks';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import type { CustomerStatementDraft } from './statementDraft';

type Lines = readonly CustomerStatementLine[];
type Statement = Pick<CustomerStatementDraft, 'lines' | 'result'>;

/** Customers and books may state dates that are some days apart. */
const DAYS_APART = 3;

/**
 * One line in dollars makes the whole list count as dollars, and all balances and payments are
 * then read in that currency.
 */
const isInDollars = (lines: Lines) => lines.some(({ amountUsd }) => amountUsd !== undefined);

/**
 * Finds the payment without an invoice number that the books lack. If there are several, only the user knows what they
 * were for.
 */
export async function findMissingPaymentOnAccount(
  lines: Lines,
  customerId: string,
  token: string,
): Promise<PaymentOnAccount | undefined> {
  const stated = lines.flatMap(({ onAccount = [] }) => onAccount);
  if (stated.length === 0) return undefined;
  const payments = await loadInvoicePayments(token);
  // Payments don't carry the customer here; it is read from the invoice inside them, and a payment
  // without one is passed over.
  const own = payments.filter(({ invoice }) => isJsonRecord(invoice) && readInvoiceCustomerId(invoice) === customerId);
  const inDollars = isInDollars(lines);
  /** The payment may have been split between invoices, and booked a little earlier or later. */
  const isBooked = ({ paid, paidOn = '' }: PaymentOnAccount) => {
    // Both ends count: a payment stated for 10 May is looked for from 7 to 13 May.
    const [from, to] = [addCalendarDays(paidOn, -DAYS_APART), addCalendarDays(paidOn, DAYS_APART)];
    const near = own.filter(({ payment_date }) => {
      const day = fieldText(payment_date).slice(0, 10);
      return day >= from && day <= to;
    });
    const booked = near.map((payment) => amountOrZero(inDollars ? payment.amount_paid_usd : payment.amount_paid));
    // Adds up all of the customer's payments in those days: 600 and 400 cover a stated 1,000. The
    // 1 allows for rounding.
    return booked.reduce((sum, amount) => sum + amount, 0) > paid - 1;
  };
  // A payment without a day can't be compared with the books, so it is passed over. Taking two is
  // enough to see whether the choice is unclear.
  const [only, another] = stated.filter((each) => each.paidOn !== undefined && !isBooked(each));
  return another ? undefined : only;
}

interface Share {
  readonly number: string;
  /** If undefined, the invoice's full balance. */
  readonly amount?: number;
}

/** Splits the payment between these invoices, until nothing is left. */
export function applyPaymentShares(
  { lines, result }: Statement,
  onAccount: PaymentOnAccount,
  shares: readonly Share[],
): Lines {
  const inDollars = isInDollars(lines);
  let left = onAccount.paid;
  const paid = new Map<string, number>();
  // The order of the shares decides who gets the money, since each takes from what the ones before
  // it left.
  for (const { number, amount } of shares) {
    const key = normalizeInvoiceNumberKey(number);
    const invoice = result.rows.find(({ query }) => normalizeInvoiceNumberKey(query) === key)?.matches[0];
    const owed = (inDollars ? invoice?.unpaidUsd : invoice?.unpaidTzs) ?? 0;
    // A line's paid amount includes what the books already have. Of a total of 5,000 with 3,000
    // owed, a payment of 4,000 gives a share of 3,000, so the line says 5,000 and 1,000 is left
    // for the next.
    const before = ((inDollars ? invoice?.totalUsd : invoice?.totalTzs) ?? 0) - owed;
    // No invoice gets more than it owes, even if the user names a higher amount. One that the
    // books don't have owes 0 and uses up nothing.
    const share = Math.min(left, owed, amount ?? owed);
    if (share > 0) paid.set(key, before + share);
    left -= Math.max(0, share);
  }
  const { paidOn, paidInto } = onAccount;
  return lines.map((line) => {
    const share = paid.get(normalizeInvoiceNumberKey(line.invoiceNumber));
    // Sets the paid amount of every line anew, so a line without a share loses the one from an
    // earlier split.
    return { ...line, paid: share, ...(share !== undefined && { paidOn, paidInto }) };
  });
}

/** Follows the order of the list, where the oldest invoices usually come first. */
export function splitPaymentInListOrder(statement: Statement, onAccount: PaymentOnAccount | undefined): Lines {
  const numbers = statement.lines.map(({ invoiceNumber: number }) => ({ number }));
  // Where the customer has stated payments per invoice, those stand and nothing is split.
  return onAccount && !statement.lines.some(({ paid }) => paid)
    ? applyPaymentShares(statement, onAccount, numbers)
    : statement.lines;
}

/** Reads how to split a payment, as in "HL-0200 in full first, whatever is left goes on QT-0197". */
export function readPaymentShares(
  words: string,
  { onAccount, lines }: CustomerStatementDraft,
): readonly Share[] | null {
  if (!onAccount || isQuestionMessage(words)) return null;
  const listed = lines.map(({ invoiceNumber }) => normalizeInvoiceNumberKey(invoiceNumber));
  // A comma parts clauses only with a space after it, so "500,000" stays whole. The invoice number
  // is taken out before the amount is read, or its digits could pass for money. Without an amount,
  // as in "HL-0200 kwanza", the share is the full balance.
  const shares = words.split(/[,;]\s+|\s+(?:na|and|kisha|then)\s+/i).flatMap((clause) =>
    findInvoiceNumbers(clause).map((number) => ({
      number,
      amount: readMentionedAmounts(clause.replace(number, ' '))[0]?.value ?? undefined,
    })),
  );
  // A single number that isn't on the list makes the whole answer unread, rather than splitting
  // the payment by half of what was said.
  const areListed = shares.every(({ number }) => listed.includes(normalizeInvoiceNumberKey(number)));
  return shares.length > 0 && areListed ? shares : null;
}

export function paymentOnAccountNote({
  onAccount,
  lines,
}: Pick<CustomerStatementDraft, 'onAccount' | 'lines'>): string {
  if (!onAccount) return '';
  const money = formatMoneyWithCents(onAccount.paid, isInDollars(lines) ? 'USD' : 'TZS');
  return `ℹ️ ${money} ya ${onAccount.paidOn} haionyeshi ni ya invoice gani, kwa hiyo nimeanza na za zamani. Kama ni nyingine, zitaje kwa mpangilio, mfano "HL-0200 kwanza, iliyobaki QT-0197".`;
}
