import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero, roundToCents } from '@/core/money/amounts';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import {
  readInvoiceDate,
  readInvoiceNumber,
  readInvoiceParty,
  readInvoicePersonDisplayName,
} from '@/records/invoices/invoiceParties';
import { splitIntoNameWords } from '@/records/matching/assistantText';

import { grossBankAmountFromTzsInvoiceNet, netInvoiceAmountFromBankGross } from '../money/invoice-payment/bankVat';
import { invoiceIdForPayment, readUnpaidInvoiceBalance } from '../money/invoice-payment/paymentResolution';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { type CustomerIdFinder, daysSinceEpoch, MOST_DAYS_APART } from './pairEntries';
import type { BankReconDraft, BankReconLine, PaidInvoice } from './reconciliationTypes';

const NUMBER = /\b[a-z]{2,5}[\s/-]?\d{3,}(?:[/-]\d+)*\b/gi;
/** "HL0382", "HL 0382" and "HL-0382" are the same invoice. */
const keyOf = (number: string) => number.toLowerCase().replace(/[^a-z0-9]/g, '');
/** The letters of an invoice number. The company uses only a few, such as "HL" and "QT". */
const seriesOf = (key: string) => key.replace(/\d.*$/, '');

export function isPossibleInvoicePayment({ credit, narration }: BankReconLine, payerIn: CustomerIdFinder): boolean {
  return credit > 0 && (narration.match(NUMBER) !== null || payerIn(narration) !== '');
}

/** Sister companies share accounts: "HARBO LOGISTICS dollars" belongs to all that are called Harbo. */
function isOfAccount(accountLabel: string, company: string): boolean {
  const [first = ''] = splitIntoNameWords(company);
  return first !== '' && splitIntoNameWords(accountLabel).includes(first);
}

export interface InvoicePaymentMatch {
  /** The line pays all of these invoices if `isSure`, otherwise one of them. */
  readonly invoices: readonly PaidInvoice[];
  readonly isSure: boolean;
  /** The invoices have no payment from around the line's day, so the books don't have this one yet. */
  readonly isLacking?: boolean;
  /** What to ask the user if it isn't clear which invoice is paid. */
  readonly question?: string;
}

type Share = Pick<PaidInvoice, 'amount' | 'hasVat' | 'amountUsd' | 'received'>;

/** Partial payments are round before VAT: 1,593,000 is 1,350,000 with VAT. */
const ROUND = 1000;

/** Null if less is owed, or if the invoice has another currency. */
export function calculateInvoiceShare(
  invoice: JsonRecord,
  received: number,
  currency: BankReconDraft['currency'],
): Share | null {
  if (readInvoiceRowCurrency(invoice).toUpperCase() !== currency) return null;
  if (currency === 'USD') {
    const { tzs, usd, rate } = readUnpaidInvoiceBalance(invoice);
    if (!Number.isInteger(received) || received > usd) return null;
    // The books need a payment in dollars in shillings, too.
    const amount = received === usd ? tzs : Math.round(received * (rate ?? tzs / usd));
    return { amount, amountUsd: received, received };
  }
  const owed = Math.round(amountOrZero(invoice.unpaid_amount));
  if (Math.round(received) === owed) return { amount: owed, received };
  const isWithVat = (net: number) => Math.abs(received - grossBankAmountFromTzsInvoiceNet(net)) <= 1;
  if (isWithVat(owed)) return { amount: owed, hasVat: true, received };
  const { net } = netInvoiceAmountFromBankGross(received);
  if (net < owed && net % ROUND === 0 && isWithVat(net)) return { amount: net, hasVat: true, received };
  return received < owed ? { amount: Math.round(received), received } : null;
}

const WHICH = 'Ni ya invoice ipi?';
const MOST_NAMED = 4;
const sumOf = (amounts: readonly number[]) => roundToCents(amounts.reduce((sum, amount) => sum + amount, 0));

/** Reads the amount for each invoice, as in "HC-0278, 2600, and the other 800 on HC-0375". */
function amountsSaid(text: string, count: number, credit: number): readonly number[] | null {
  const amounts = readMentionedAmounts(text.replace(NUMBER, ' · ')).flatMap(({ value }) => value ?? []);
  const said = amounts.length === count - 1 ? [...amounts, credit - sumOf(amounts)] : amounts;
  return said.length === count && said.every((amount) => amount > 0) && sumOf(said) === credit ? said : null;
}

/**
 * Returns a function that finds the invoices that a payment names, or else the customer's invoice that it pays in full.
 */
export function createPaidInvoiceFinder(
  invoices: readonly JsonRecord[],
  { currency, accountLabel }: Pick<BankReconDraft, 'currency' | 'accountLabel'>,
  payerIn: CustomerIdFinder,
  payments: readonly JsonRecord[] | null = null,
) {
  const known = new Map(invoices.map((invoice): [string, JsonRecord] => [keyOf(readInvoiceNumber(invoice)), invoice]));
  const series = new Set([...known.keys()].map(seriesOf));

  const isInCurrency = (invoice: JsonRecord) => readInvoiceRowCurrency(invoice).toUpperCase() === currency;

  const paidWith = (invoice: JsonRecord, received: number): PaidInvoice | null => {
    const share = calculateInvoiceShare(invoice, received, currency);
    return (
      share && {
        id: invoiceIdForPayment(invoice),
        number: readInvoiceNumber(invoice),
        party: readInvoiceParty(invoice),
        owed: readUnpaidInvoiceBalance(invoice).tzs,
        ...share,
      }
    );
  };

  const isUnpaid = ({ total_amount, unpaid_amount }: JsonRecord) =>
    amountOrZero(total_amount) === amountOrZero(unpaid_amount);

  /** An older payment may have been the first half of the invoice. */
  function hasNoneNear(invoice: JsonRecord, date: string): boolean {
    const number = keyOf(readInvoiceNumber(invoice));
    const own = payments?.filter(({ invoice_number }) => keyOf(fieldText(invoice_number)) === number);
    return (
      own?.every(
        ({ payment_date }) =>
          Math.abs(daysSinceEpoch(fieldText(payment_date)) - daysSinceEpoch(date)) > MOST_DAYS_APART,
      ) ?? false
    );
  }

  /** The full balances of several invoices, if they add up to the payment, with or without VAT. */
  function balances(named: readonly JsonRecord[], credit: number): readonly number[] | null {
    const owed = named.map((each) =>
      currency === 'USD' ? readUnpaidInvoiceBalance(each).usd : amountOrZero(each.unpaid_amount),
    );
    const ways = currency === 'USD' ? [owed] : [owed, owed.map(grossBankAmountFromTzsInvoiceNet)];
    return ways.find((way) => Math.abs(sumOf(way) - credit) < 1) ?? null;
  }

  /**
   * "Ni ya HC-0278 na HC-0375" (it's for HC-0278 and HC-0375) pays the first in full and the last with what is left.
   */
  function filled(named: readonly JsonRecord[], credit: number): readonly number[] | null {
    let left = credit;
    const amounts = named.map((each) => {
      const owed = currency === 'USD' ? readUnpaidInvoiceBalance(each).usd : amountOrZero(each.unpaid_amount);
      const amount = Math.min(owed, left);
      left = roundToCents(left - amount);
      return amount;
    });
    return left === 0 && amounts.every((amount) => amount > 0) ? amounts : null;
  }

  function paidByNumber({ credit, narration, date }: BankReconLine, said?: string): InvoicePaymentMatch | null {
    const text = said ?? narration;
    const found = (text.match(NUMBER) ?? []).map((number) => ({ number, key: keyOf(number) }));
    const numbers = [...new Map(found.map(({ number, key }) => [key, number]))].filter(([key]) =>
      series.has(seriesOf(key)),
    );
    if (numbers.length === 0) return null;
    const named = numbers.map(([, number]) => number).join(', ');
    const unfit = {
      invoices: [],
      isSure: false,
      question: `inataja ${named}, lakini hailingani na deni lake. ${WHICH}`,
    };
    const paying = numbers.flatMap(([key]): JsonRecord | readonly JsonRecord[] => known.get(key) ?? []);
    const payer = said ? '' : payerIn(narration);
    const isOfOther = paying.some((each) => payer && payerIn(readInvoiceParty(each)) !== payer);
    if (paying.length < numbers.length || isOfOther) return unfit;
    const amounts =
      paying.length === 1
        ? [credit]
        : (amountsSaid(text, paying.length, credit) ??
          balances(paying, credit) ??
          (said ? filled(paying, credit) : null) ??
          []);
    const paid = paying.flatMap((each, at) => paidWith(each, amounts[at] ?? 0) ?? []);
    const isLacking = paying.every((each) => isUnpaid(each) || hasNoneNear(each, date));
    return paid.length === paying.length && amounts.length > 0 ? { invoices: paid, isSure: true, isLacking } : unfit;
  }

  function paidInFull({ narration, credit, date }: BankReconLine, said = narration): InvoicePaymentMatch {
    const payer = payerIn(said);
    if (!payer && said !== narration) return { invoices: [], isSure: false, question: `ni ya mteja gani? ${WHICH}` };
    // Nobody pays an invoice before it exists.
    const isOwn = (each: JsonRecord) =>
      payerIn(readInvoiceParty(each)) === payer && readInvoiceDate(each).slice(0, 10) <= date && isInCurrency(each);
    const own = payer ? invoices.filter(isOwn) : [];
    const ofCompany = own.filter((each) => isOfAccount(accountLabel, readInvoicePersonDisplayName(each)));
    const isWhole = (each: JsonRecord) =>
      paidWith(each, credit)?.amount === Math.round(readUnpaidInvoiceBalance(each).tzs);
    const [fitting = []] = [ofCompany, own].map((some) => some.filter(isWhole)).filter(({ length }) => length > 0);
    const paid = fitting.flatMap((each) => paidWith(each, credit) ?? []);
    if (paid.length > 0 || own.length === 0) return { invoices: paid, isSure: paid.length === 1 };
    // The payment may be for a part of one invoice or for several. A plain deposit would leave them unpaid.
    const likely = (ofCompany.length > 0 ? ofCompany : own).slice(0, MOST_NAMED).map(readInvoiceNumber);
    return { invoices: [], isSure: false, question: `ni ya invoice ipi: ${likely.join(', ')}?` };
  }

  /** `said` is what the user says the payment is for. It replaces the bank's text. */
  return (line: BankReconLine, said?: string): InvoicePaymentMatch =>
    paidByNumber(line, said) ?? paidInFull(line, said);
}

/** The same fields that the payment form sends. */
export function paymentFields(
  invoice: Omit<Share, 'received'>,
  accountId: string,
  date: string,
  notes: string,
): JsonRecord {
  const { amount, hasVat, amountUsd = 0 } = invoice;
  return {
    payment_type_id: 'bank',
    payment_date: date,
    amount_paid: amount,
    amount_paid_usd: amountUsd,
    description: notes,
    account_id: accountId,
    ...(hasVat && { include_vat_on_bank_deposit: true }),
  };
}
