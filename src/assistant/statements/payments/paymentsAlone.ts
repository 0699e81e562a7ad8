import { loadInvoicePayments } from '@/assistant/answers/reading/companyLists';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { toMatchRow } from '@/assistant/statements/invoice-search/checkedInvoice';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { addCalendarDays } from '@/core/time/calendarDays';
import type {
  CustomerStatementLine,
  PaidOnAccount,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { readInvoiceCustomerId } from '@/records/invoices/invoiceParties';
import {
  findInvoicesByNumberQueryStrict,
  normalizeInvoiceNumberKey,
} from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { isPaidAs } from './paidByCustomer';

type Lines = readonly CustomerStatementLine[];
type Rows = readonly JsonRecord[];
type Statement = Pick<CustomerStatementDraft, 'lines' | 'result'>;

/** A payment may be booked some days before or after the customer says. */
const DAYS_APART = 3;

function isNear({ payment_date }: JsonRecord, { paidOn }: PaidOnAccount, daysApart = DAYS_APART): boolean {
  const day = fieldText(payment_date).slice(0, 10);
  return !paidOn || (day >= addCalendarDays(paidOn, -daysApart) && day <= addCalendarDays(paidOn, daysApart));
}

/** Those of which the books have nothing: each booked payment is one of them, the one of its own day first. */
function lacking(payments: readonly PaidOnAccount[], booked: Rows, isInDollars: boolean): readonly PaidOnAccount[] {
  const left = [...booked];
  const field = isInDollars ? 'amount_paid_usd' : 'amount_paid';
  const isLacking = (daysApart: number) => (payment: PaidOnAccount) => {
    const isSame = (each: JsonRecord) =>
      isNear(each, payment, daysApart) && isPaidAs(readableAmount(each[field]), payment.paid, isInDollars);
    const at = left.findIndex(isSame);
    if (at >= 0) left.splice(at, 1);
    return at < 0;
  };
  return payments.filter(isLacking(0)).filter(isLacking(DAYS_APART));
}

interface PaymentsAlone {
  readonly lines: Lines;
  /** Payments whose invoice the customer doesn't have in the books: nothing is created for them. */
  readonly unknown: Lines;
}

/** What an invoice was written for, and what is open of it, in its own currency. */
function moneyOf(invoices: Rows, { invoiceNumber }: CustomerStatementLine) {
  const [found] = findInvoicesByNumberQueryStrict(invoices, invoiceNumber);
  if (!found) return null;
  const { totalUsd = 0, totalTzs = 0, unpaidUsd, unpaidTzs } = toMatchRow(found);
  const isInDollars = totalUsd > 0;
  const [total, unpaid] = isInDollars ? [totalUsd, unpaidUsd] : [totalTzs, unpaidTzs];
  return { isInDollars, total, unpaid };
}

/** "HC-0246 + HC-0269  8,500": the first of them was paid what it owes, and the rest went to the next. */
function sharedByBooks(lines: Lines, invoices: Rows): Lines {
  let left = 0;
  return lines.map((line, at) => {
    const [payment, another] = line.payments ?? [];
    if (!payment || another) return line;
    const { unpaid = 0, total = 0 } = moneyOf(invoices, line) ?? {};
    const sum = payment.paid || left;
    const goesOn = lines[at + 1]?.payments?.[0]?.paid === 0;
    const paid = goesOn ? Math.min(sum, unpaid || total) : sum;
    left = sum - paid;
    return { ...line, payments: [{ ...payment, paid }] };
  });
}

/** Payments that stand without their invoice, beside what the books have of it. */
export async function withPaymentsAlone(lines: Lines, invoices: Rows, token: string): Promise<PaymentsAlone> {
  if (!lines.some(({ payments }) => payments)) return { lines, unknown: [] };
  const booked = await loadInvoicePayments(token);
  const unknown: CustomerStatementLine[] = [];
  const known = sharedByBooks(lines, invoices).flatMap((line) => {
    const { invoiceNumber, payments } = line;
    if (!payments) return line;
    const money = moneyOf(invoices, line);
    if (!money) {
      unknown.push(line);
      return [];
    }
    const { isInDollars, total, unpaid } = money;
    const key = normalizeInvoiceNumberKey(invoiceNumber);
    const own = booked.filter((each) => normalizeInvoiceNumberKey(fieldText(each.invoice_number)) === key);
    const missing = lacking(payments, own, isInDollars);
    const sum = missing.reduce((all, { paid }) => all + paid, 0);
    // So much more was paid in another currency.
    const isOfInvoice = sum > 0 && sum <= unpaid * 2;
    const { paidOn, paidInto } = missing.at(-1) ?? {};
    const amounts = isInDollars ? { amount: undefined, amountUsd: total } : { amount: total, amountUsd: undefined };
    const inBooks = missing.length === 0 && payments.reduce((all, each) => all + each.paid, 0);
    const paid = isOfInvoice
      ? { paid: total - unpaid + sum, paidOn, paidInto }
      : { paid: undefined, ...(inBooks && { paidInBooks: inBooks, owedOnList: unpaid }) };
    return { ...line, ...amounts, lacksCurrency: undefined, ...paid };
  });
  return { lines: known, unknown };
}

export function unknownPaymentsText(unknown: Lines): string {
  if (unknown.length === 0) return '';
  const sums = unknown.map(({ invoiceNumber, payments = [] }) =>
    [invoiceNumber, payments.map(({ paid }) => formatWithCents(paid)).join(' + ')].join(': '),
  );
  return `\n\n⚠️ Malipo ya invoice ambazo mteja huyu hana kwenye vitabu, muulize ni za nini: ${sums.join(', ')}.`;
}

const isInDollars = (lines: Lines, { currency }: PaidOnAccount) =>
  currency ? currency === 'USD' : lines.some(({ amountUsd }) => amountUsd !== undefined);

/** The only payment without an invoice that the books have nothing of: of several, a person knows what they were for. */
export async function lackingOnAccount(
  lines: Lines,
  customerId: string,
  token: string,
): Promise<PaidOnAccount | undefined> {
  const stated = lines.flatMap(({ onAccount = [] }) => onAccount);
  if (stated.length === 0) return undefined;
  const payments = await loadInvoicePayments(token);
  const own = payments.filter(({ invoice }) => isJsonRecord(invoice) && readInvoiceCustomerId(invoice) === customerId);
  /** It may have been shared out over invoices, and booked a little earlier or later. */
  const isBooked = (each: PaidOnAccount) => {
    const field = isInDollars(lines, each) ? 'amount_paid_usd' : 'amount_paid';
    const near = own.filter((payment) => isNear(payment, each));
    return near.reduce((sum, payment) => sum + readableAmount(payment[field]), 0) > each.paid - 1;
  };
  const [only, another] = stated.filter((each) => each.paidOn !== undefined && !isBooked(each));
  return another ? undefined : only;
}

interface Share {
  readonly number: string;
  /** All that the invoice owes, where none is said. */
  readonly amount?: number;
}

/** The lines with what each of them gets of the sum, until nothing is left. */
export function withShares({ lines, result }: Statement, onAccount: PaidOnAccount, shares: readonly Share[]): Lines {
  const inDollars = isInDollars(lines, onAccount);
  let left = onAccount.paid;
  const paid = new Map<string, number>();
  for (const { number, amount } of shares) {
    const key = normalizeInvoiceNumberKey(number);
    const invoice = result.rows.find(({ query }) => normalizeInvoiceNumberKey(query) === key)?.matches[0];
    const owed = (inDollars ? invoice?.unpaidUsd : invoice?.unpaidTzs) ?? 0;
    const before = ((inDollars ? invoice?.totalUsd : invoice?.totalTzs) ?? 0) - owed;
    const share = Math.min(left, owed, amount ?? owed);
    if (share > 0) paid.set(key, before + share);
    left -= Math.max(0, share);
  }
  const { paidOn, paidInto } = onAccount;
  return lines.map((line) => {
    const share = paid.get(normalizeInvoiceNumberKey(line.invoiceNumber));
    return { ...line, paid: share, ...(share !== undefined && { paidOn, paidInto }) };
  });
}

/** The oldest invoices first, as they stand on the list. */
export function sharedOut(statement: Statement, onAccount: PaidOnAccount | undefined): Lines {
  const numbers = statement.lines.map(({ invoiceNumber: number }) => ({ number }));
  return onAccount && !statement.lines.some(({ paid }) => paid)
    ? withShares(statement, onAccount, numbers)
    : statement.lines;
}

/** "HL-0200 in full first, whatever is left goes on QT-0197": the invoices in the order in which they are paid. */
export function sharesSaid(words: string, { onAccount, lines }: CustomerStatementDraft): readonly Share[] | null {
  if (!onAccount || hasQuestionWord(words)) return null;
  const listed = lines.map(({ invoiceNumber }) => normalizeInvoiceNumberKey(invoiceNumber));
  const shares = words.split(/[,;]\s+|\s+(?:na|and|kisha|then)\s+/i).flatMap((clause) =>
    invoiceNumbersIn(clause).map((number) => ({
      number,
      amount: readNamedAmounts(clause.replace(number, ' '))[0]?.value ?? undefined,
    })),
  );
  const areListed = shares.every(({ number }) => listed.includes(normalizeInvoiceNumberKey(number)));
  return shares.length > 0 && areListed ? shares : null;
}

export function onAccountText({ onAccount, lines }: Pick<CustomerStatementDraft, 'onAccount' | 'lines'>): string {
  if (!onAccount) return '';
  const money = formatMoneyWithCents(onAccount.paid, isInDollars(lines, onAccount) ? 'USD' : 'TZS');
  return `ℹ️ ${money} ya ${onAccount.paidOn} haisemi ni ya invoice gani: nimeanza na za zamani. Ni nyingine? Zitaje kwa mpangilio, mfano "HL-0200 kwanza, iliyobaki QT-0197".`;
}
