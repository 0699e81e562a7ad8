/*
 * Calculates how much of an expense can be deducted from an invoice and what stays unpaid. The
 * expense is first converted to the invoice's currency, then limited to the unpaid amount, and
 * finally subtracted in both currencies. The result is null when nothing can be deducted.
 */
import type { DualAmount, InvoiceCurrency } from './invoiceBalance';

export interface InvoiceCreditInput {
  readonly expenseTotal: number;
  readonly expenseCurrency: InvoiceCurrency;
  readonly invoiceCurrency: InvoiceCurrency;
  readonly exchangeRateTzsPerUsd: number | null;
  readonly invoiceUnpaid: DualAmount;
}

/** What is deducted from a customer's invoice for an expense, and what is still unpaid afterwards. */
export interface InvoiceCreditProjection {
  readonly creditTzs: number;
  readonly creditUsd: number;
  readonly after: DualAmount;
}

export function computeInvoiceCreditProjection(input: InvoiceCreditInput): InvoiceCreditProjection | null {
  const inUsd = input.invoiceCurrency === 'usd';
  const givenRate = input.exchangeRateTzsPerUsd ?? 0;
  // A rate of 1 or less counts as unknown.
  const rate = givenRate > 1 ? givenRate : null;
  const expense = expenseInInvoiceCurrency(input, rate);
  if (expense === null) return null;

  const unpaidTzs = Math.max(0, input.invoiceUnpaid.tzs);
  const unpaidUsd = Math.max(0, input.invoiceUnpaid.usd);
  // For example, an expense of TZS 260,000 at 2,600 is USD 100; with USD 80 unpaid, the credit is
  // USD 80 and at most TZS 208,000.
  const creditUsd = inUsd ? Math.min(expense, unpaidUsd) : 0;
  // For an invoice in dollars, the shillings are calculated from the rounded dollars.
  const creditTzs = Math.min(inUsd ? Math.round(creditUsd * (rate ?? 0)) : expense, unpaidTzs);
  if (creditTzs === 0 && creditUsd === 0) return null;

  return { creditTzs, creditUsd, after: { tzs: unpaidTzs - creditTzs, usd: unpaidUsd - creditUsd } };
}

function expenseInInvoiceCurrency(input: InvoiceCreditInput, rate: number | null): number | null {
  const expense = Math.round(input.expenseTotal);
  // Written as a negation so that NaN is turned down too, along with zero and negative totals.
  if (!(expense > 0)) return null;
  if (input.expenseCurrency === input.invoiceCurrency) return expense;
  // Without a rate, only an expense in the invoice's own currency can be deducted.
  if (rate === null) return null;
  return Math.round(input.invoiceCurrency === 'usd' ? expense / rate : expense * rate);
}
