import { loadInvoicePayments } from '@/assistant/answers/reading/companyLists';
import { anywhere } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { grossBankAmountFromTzsInvoiceNet } from '@/assistant/money/invoice-payment/bankVat';
import { type CheckedInvoice, toMatchRow } from '@/assistant/statements/invoice-search/checkedInvoice';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { DAY_IN_LINE, readDay } from '@/records/documents/sheets/sheetDays';
import { readInvoiceDate } from '@/records/invoices/invoiceParties';
import {
  findInvoicesByNumberQueryStrict,
  normalizeInvoiceNumberKey,
} from '@/records/invoices/numbers/invoiceNumberMatch';
import { isNumberIn, plainNumber } from '@/records/treasury/accountNumbers';
import { withTotalKept } from './paidInAll';

/** What a customer says that it has paid, and the books don't have. */
export interface MissingPayment {
  readonly number: string;
  readonly amount: number;
  readonly currency: 'USD' | 'TZS';
  readonly paidOn?: string;
  readonly account?: string;
  /** VAT came with it, and isn't in the amount. */
  readonly hasVat?: true;
  /** What was said of it, and nobody has understood: until that is cleared up, it isn't booked. */
  readonly unheard?: string;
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

/** A day that lies ahead is a plan. */
export const isPlanned = (paidOn = '') => paidOn > businessDay();

/** What is said beside a list may be that all of it is paid. */
export function withPaidSaid(lines: Lines, words: string): Lines {
  if (!SAYS_PAID.test(words) || hasQuestionWord(words) || lines.some(({ paid }) => paid)) return lines;
  return lines.map((line) => ({ ...line, paid: line.amountUsd ?? line.amount }));
}

/** Has a line a later day than our invoice? */
export const afterInvoice =
  (invoices: readonly JsonRecord[]) =>
  ({ invoiceNumber, date = '' }: Lines[number]): boolean => {
    const [found] = findInvoicesByNumberQueryStrict(invoices, invoiceNumber);
    return found !== undefined && readInvoiceDate(found.row).slice(0, 10) < date;
  };

/** So long after a payment, it may still be booked with another day. */
const BOOKED_LATE_DAYS = 7;

/**
 * Beside what was paid, a day that isn't the invoice's own is that of the payment. That of the paper stands above it: only
 * where all lines have such days, shortly before, are they surer.
 */
export function withDayOfPayment(lines: Lines, invoices: readonly JsonRecord[]): Lines {
  const isAfterInvoice = afterInvoice(invoices);
  const paid = lines.filter((line) => line.paid);
  const areOfPayments =
    paid.length > 1 &&
    paid.every(
      (line) =>
        isAfterInvoice(line) &&
        line.date &&
        (!line.paidOn || (line.date <= line.paidOn && addCalendarDays(line.date, BOOKED_LATE_DAYS) >= line.paidOn)),
    );
  return lines.map((line) => {
    const isOpen = line.paid && line.date && (areOfPayments || !line.paidOn);
    return isOpen && isAfterInvoice(line) ? { ...line, paidOn: line.date } : line;
  });
}

/** "Half paid" says nothing new where the books have that half. */
export function withSharesInBooks(lines: Lines, invoices: readonly JsonRecord[]): Lines {
  return lines.map((line) => {
    const { invoiceNumber, paidShare, amountUsd } = line;
    const [found] = paidShare ? findInvoicesByNumberQueryStrict(invoices, invoiceNumber) : [];
    if (!found || !paidShare) return line;
    const { totalUsd = 0, totalTzs = 0, unpaidUsd, unpaidTzs } = toMatchRow(found);
    const [total, unpaid] = amountUsd === undefined ? [totalTzs, unpaidTzs] : [totalUsd, unpaidUsd];
    const isInBooks = Math.abs(total * (1 - paidShare) - unpaid) < 1;
    return isInBooks ? { ...line, paid: undefined, owedOnList: unpaid } : line;
  });
}

/** A list of what is still open doesn't tell what an invoice was written for: the books know whether a rest stands beside its payment. */
export function withRestsProven(lines: Lines, invoices: readonly JsonRecord[]): Lines {
  return lines.map((line) => {
    const { invoiceNumber, owedOnList, isPaidOff, amount, amountUsd } = line;
    const [found] = findInvoicesByNumberQueryStrict(invoices, invoiceNumber);
    if (!found) return line;
    const { totalUsd = 0, unpaidUsd, unpaidTzs } = toMatchRow(found);
    const unpaid = totalUsd > 0 ? unpaidUsd : unpaidTzs;
    const paid = line.paid ?? (isPaidOff ? unpaid : 0);
    const rest = amountUsd ?? amount ?? (owedOnList === 0 ? 0 : undefined);
    const isRest = rest === 0 || (rest !== undefined && paid > 0 && Math.abs(rest + paid - unpaid) < 1);
    if (!isRest) return line;
    return {
      ...line,
      owedOnList: rest,
      ...(totalUsd > 0 ? { amountUsd: rest } : { amount: rest }),
      ...(paid > 0 && { paid }),
    };
  });
}

/** "Bank transfer list, 16.10.2026": the one day above the payments is theirs, where no line has its own. */
export function withDayOfList(lines: Lines, head: string): Lines {
  const [written, another] = head.match(DAY_IN_LINE) ?? [];
  const day = written && !another ? readDay(written) : null;
  const isOfAll = day !== null && day <= businessDay() && lines.every(({ paidOn, date }) => !paidOn && !date);
  return isOfAll ? lines.map((line) => (line.paid ? { ...line, paidOn: day } : line)) : lines;
}

/** Where a list tells what was paid, it also tells what is left. */
export function withOwedOnList(lines: Lines): Lines {
  if (!lines.some(({ paid }) => paid)) return lines;
  return lines.map((line) => {
    const { amount = 0, amountUsd, paid = 0, paidBefore = 0, paidOn } = line;
    const sent = (isPlanned(paidOn) ? 0 : paid) + paidBefore;
    return { ...line, owedOnList: line.owedOnList ?? (amountUsd ?? amount) - sent };
  });
}

/** The books have what was paid in shillings without the VAT that came with it. */
export const isPaidAs = (booked: number, paid: number, isInDollars: boolean) =>
  [booked, isInDollars ? booked : grossBankAmountFromTzsInvoiceNet(booked)].some((each) => Math.abs(each - paid) < 1);

/**
 * Half an invoice may be paid twice: a payment that the books have of the same day and amount is that one, unless they lack the half
 * that was paid before it. Of what an advice has sent on one day, they lack all where they lack some, whatever came shortly before.
 */
export async function withoutBookedPayments(lines: Lines, token: string, isAdvice = false): Promise<Lines> {
  if (!lines.some(({ paid }) => paid)) return lines;
  const payments = await loadInvoicePayments(token).catch(() => []);
  const ownOf = ({ invoiceNumber, amountUsd }: Lines[number]) =>
    payments
      .filter(
        ({ invoice_number }) =>
          normalizeInvoiceNumberKey(fieldText(invoice_number)) === normalizeInvoiceNumberKey(invoiceNumber),
      )
      .map(({ payment_date, amount_paid, amount_paid_usd }) => ({
        day: fieldText(payment_date).slice(0, 10),
        amount: readableAmount(amountUsd === undefined ? amount_paid : amount_paid_usd),
      }));
  const isAfter = (line: Lines[number], days: number) =>
    ownOf(line).every(({ day }) => addCalendarDays(day, days) < (line.paidOn ?? businessDay()));
  const isOfOneDay = new Set(lines.map(({ paidOn }) => paidOn)).size === 1;
  const areLacking = isAdvice && isOfOneDay && lines.some((line) => line.paid && isAfter(line, BOOKED_LATE_DAYS));
  return lines.map((line) => {
    const { paid = 0, paidBefore = 0, paidOn = businessDay(), amountUsd } = line;
    const own = ownOf(line);
    const areAll = own.reduce((sum, { amount }) => sum + amount, 0) > paidBefore + paid - 1;
    const isBooked =
      (areAll || paidBefore === 0) &&
      own.some(({ day, amount }) => day === paidOn && isPaidAs(amount, paid, amountUsd !== undefined));
    if (isBooked) return { ...line, paid: undefined, paidInBooks: paid };
    // Of what a list only counts together, nobody knows when it came.
    const isDated = isAdvice || line.paidOn !== undefined;
    const isLater = isDated && own.length > 0 && isAfter(line, areLacking ? 0 : BOOKED_LATE_DAYS);
    return paid > 0 && isLater ? { ...line, isLaterPayment: true as const } : line;
  });
}

/** The account that a list of payments names by its number, by its name. */
export async function withPaidAccount(
  lines: Lines,
  head: string,
  invoices: readonly JsonRecord[],
  token: string,
): Promise<Lines> {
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
    const currency = amountUsd === undefined ? 'TZS' : 'USD';
    const named = accounts.filter(
      (each) =>
        fieldText(each.currency).toUpperCase() === currency && isNumberIn(text, plainNumber(each.account_number)),
    );
    // Of several, it is that of the company that issued the invoice.
    const [invoice] = findInvoicesByNumberQueryStrict(invoices, line.invoiceNumber);
    const [company = ''] = invoice ? toMatchRow(invoice).registrationName.split(' ') : [];
    const own = named.length > 1 ? named.filter((each) => company && nameOf(each).startsWith(company)) : named;
    const [account, another] = own;
    return { ...line, paidInto: account && !another ? `${nameOf(account)} ${currency}` : undefined };
  });
}

function invoiceOf(
  { invoiceNumber }: Pick<Lines[number], 'invoiceNumber'>,
  { rows }: Statement['result'],
): CheckedInvoice | undefined {
  const key = normalizeInvoiceNumberKey(invoiceNumber);
  const row = rows.find(({ query }) => normalizeInvoiceNumberKey(query) === key);
  return row?.status === 'posted' ? row.matches[0] : undefined;
}

/** Dollars, for an invoice in shillings: what they are worth on it, the list doesn't tell. */
export const paidInOtherMoney = ({ lines, result }: Statement): Lines =>
  lines.filter((line) => {
    const invoice = line.paid && line.amountUsd !== undefined ? invoiceOf(line, result) : undefined;
    return invoice !== undefined && !invoice.totalUsd && !invoice.paid;
  });

/** All that a list calls paid, and of which the books have nothing. */
export function paymentsLacking({ lines, result }: Statement): readonly MissingPayment[] {
  return lines.flatMap(
    ({
      invoiceNumber: number,
      paid = 0,
      paidBefore = 0,
      paidOn,
      paidInto: account,
      amount: shillings,
      amountUsd,
      isLaterPayment,
      unheard,
    }) => {
      const invoice = invoiceOf({ invoiceNumber: number }, result);
      const isInOtherMoney = amountUsd !== undefined && !invoice?.totalUsd;
      if (!invoice || isInOtherMoney || paid <= 0 || isPlanned(paidOn)) return [];
      const inDollars = (invoice.totalUsd ?? 0) > 0 && amountUsd !== undefined;
      const [total = 0, unpaid] = inDollars
        ? [invoice.totalUsd, invoice.unpaidUsd]
        : [invoice.totalTzs, invoice.unpaidTzs];
      // The list may have only what was still open, or what was sent now: then nothing of it was paid before.
      const listed = amountUsd ?? shillings ?? 0;
      const isOfRest =
        Math.abs(listed - unpaid) < 1 ||
        Math.abs(listed + paid - unpaid) < 1 ||
        (isLaterPayment === true && isPaidAs(unpaid, paid, inDollars)) ||
        (Math.abs(listed - paid) < 1 && paid < unpaid);
      const sent = Math.min(paid, paid + paidBefore - (isOfRest ? 0 : total - unpaid));
      const amount = Math.min(sent, unpaid);
      const hasVat = !inDollars && Math.abs(sent - grossBankAmountFromTzsInvoiceNet(unpaid)) <= 1;
      const company = invoice.registrationName;
      const currency = inDollars ? 'USD' : 'TZS';
      return amount > 1
        ? { number, amount, currency, paidOn, account, invoice, company, unheard, ...(hasVat && { hasVat }) }
        : [];
    },
  );
}

/** What a list calls paid, and the books have as paid: on another day, or as an earlier part. */
export function paymentsCovered(statement: Statement): Lines {
  const lacking = new Set(paymentsLacking(statement).map(({ number }) => number));
  const inOtherMoney = paidInOtherMoney(statement);
  return statement.lines.filter(
    (line) =>
      line.paid &&
      !isPlanned(line.paidOn) &&
      !lacking.has(line.invoiceNumber) &&
      !inOtherMoney.includes(line) &&
      invoiceOf(line, statement.result) !== undefined,
  );
}

const ofLines = (statement: Statement, areClaimed: boolean) =>
  paymentsLacking({ ...statement, lines: statement.lines.filter((line) => (line.isClaimed === true) === areClaimed) });

/** Those that wait to be booked. */
export const missingPayments = (statement: Statement) => ofLines(statement, false);

/** Those that only their customer tells of: nobody of ours has seen that money. */
export const claimedPayments = (statement: Statement) => ofLines(statement, true);

export const nameOfAccount = (account: JsonRecord) =>
  `${fieldText(account.account_name)} ${fieldText(account.currency).toUpperCase()}`.trim();

/** The statement with the same change in the lines of these payments. */
export function withPayments(
  draft: CustomerStatementDraft,
  change: (payment: MissingPayment, line: Lines[number]) => Partial<Lines[number]>,
): CustomerStatementDraft {
  const missing = new Map(missingPayments(draft).map((payment) => [payment.number, payment]));
  const lines = draft.lines.map((line) => {
    const payment = missing.get(line.invoiceNumber);
    return payment ? { ...line, ...change(payment, line) } : line;
  });
  return { ...draft, lines: withTotalKept(draft.lines, lines) };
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

/** What its customer only calls paid, and says no day of, may never have been sent: nobody books it by a tap. */
export const isOnlyClaimed = ({ paidOn }: Pick<MissingPayment, 'paidOn'>) => paidOn === undefined;

export function paymentChips(statement: Statement): readonly string[] {
  return missingPayments(statement)
    .filter((payment) => !isOnlyClaimed(payment))
    .slice(0, MOST_CHIPS)
    .map(payCommand);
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

export const SHOW_PAYMENTS = 'weka malipo';
export const PAYS = anywhere(
  'weka malipo, rekodi malipo, ingiza malipo, post malipo, post the payments, book the payments, post zilizolipwa, weka payments, record payments, post payments',
);

export function asksForPayments(words: string, statement: Statement): boolean {
  return PAYS.test(words) && !hasQuestionWord(words) && missingPayments(statement).length > 0;
}
