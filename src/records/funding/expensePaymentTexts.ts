/*
 * Turns the state of an expense payment into the texts around it: what each intent does, why the
 * pay-from search offers nothing, and the rows to check before posting. The functions keep no
 * state; they get plain values and return text. The review formats its amounts with the same
 * function as the payment draft, so an amount reads alike in both. Rows that don't apply enter the
 * review as `false` and are dropped at the end, which keeps the display order in one list.
 */
import { amountValue } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';

import { type AmountInput, formatExpenseAmount, type InferredFunding, type PaymentIntent } from './expensePaymentDraft';
import type { FundingCurrency } from './fundingSources';

export const RECORD_PAYMENT_LABEL = 'Post & Record payment';
export const RECORD_PAYMENT_LABEL_SW = 'Hifadhi na rekodi malipo';
export const SEND_VIA_SELCOM_LABEL = 'Send via Selcom';
const NEGATIVE_BALANCE_NOTE = 'Supplier huyu ameruhusiwa kuwa na negative balance.';

/**
 * Keyed by the whole `PaymentIntent` union, so a new intent doesn't compile until it has a text
 * here.
 */
const ACTION_COPY: Readonly<Record<PaymentIntent, string>> = {
  unpaid:
    'Unpaid: saves the cost only. The payee (supplier or customer) is who the cost is for. Nothing is paid and no transfer is sent.',
  request_payment:
    'Posts the expense and requests payment. The payee is who should be paid; the funding source is chosen later. Approval does not send money. Send via Selcom stays on Make payment, behind review and Confirm payment.',
  record_payment:
    'Already paid: records an already-made payment on the books. The payee (supplier) is who the cost is for; the funding source is the bank or supplier funds that already paid. This is not Send via Selcom and does not send an external transfer.',
};

export function expensePaymentActionCopy(intent: PaymentIntent): string {
  return ACTION_COPY[intent];
}

interface FundingSearch {
  readonly query: string;
  readonly searchStatus?: 'idle' | 'searching' | 'error' | 'empty';
  readonly permissionBlocked?: boolean;
  /**
   * Null if the expense has neither a supplier nor an account.
   */
  readonly carried: InferredFunding | null;
  /** Why the expense's own supplier or account can't pay. */
  readonly carriedReason: string | null;
}

/** Why the pay-from list is empty. The first reason that applies is shown. */
export function fundingSearchEmptyHint(search: FundingSearch): string {
  const { searchStatus, permissionBlocked, carried, carriedReason } = search;
  const query = search.query.trim();
  // The state of the search comes first, because the reasons below make sense only once a search
  // has ended or none is running.
  if (searchStatus === 'searching') return 'Searching authorised suppliers…';
  if (searchStatus === 'error') return 'Could not load — Retry';
  if (permissionBlocked) {
    return carried
      ? `${carried.sourceQuery} is not available with this login.`
      : 'You cannot use this supplier with this login.';
  }
  // Must come before the match below. Otherwise a source that can't pay would be announced as
  // selected.
  if (carriedReason) return carriedReason;
  // Typing "cash" while "Main Cash" is carried gets this hint. The check for a filled query
  // matters, because every text includes the empty string.
  if (query && carried?.sourceQuery.toLowerCase().includes(query.toLowerCase())) {
    return `${carried.sourceQuery} is selected above as the funding source.`;
  }
  // An idle or unset status skips this block and gets the general hint at the end.
  if (searchStatus === 'empty') {
    return query
      ? `No authorised supplier matches “${query}”. If the funding source is hidden, it is permissions, currency or insufficient funds — not a missing name.`
      : 'Type a supplier name. This list is the funding source, not a recipient.';
  }
  return 'No authorised funded source matches. Check permissions, currency or available funds — not only the name.';
}

export interface ReviewLine {
  /** Unique within a review. */
  readonly label: string;
  readonly value: string;
}

/**
 * An unknown optional figure leaves out its row, whereas a missing text still gets its row with a
 * dash.
 */
interface ExpensePaymentReview {
  readonly owner?: string;
  readonly description?: string;
  readonly expenseAmount: AmountInput;
  /** Empty for the full expense. */
  readonly paymentAmount: AmountInput;
  readonly payFrom: string;
  readonly payDate: string;
  readonly expenseCurrency: FundingCurrency;
  readonly exchangeRateTzsPerUsd?: number | null;
  readonly expenseTzsAmount?: number | null;
  readonly selectedExpensesCount?: number | null;
  readonly selectedExpensesTotal?: number | null;
  readonly supplierAvailableBefore?: number | null;
  readonly supplierAvailableAfter?: number | null;
  readonly allowNegativeExpensePayments?: boolean;
}

export function expensePaymentReviewLines(review: ExpensePaymentReview): readonly ReviewLine[] {
  const currency = review.expenseCurrency;
  // A missing, unreadable or zero amount formats as empty and becomes a dash.
  const expense = formatExpenseAmount(review.expenseAmount) || '—';
  // An empty payment amount stands for the full expense, so the expense's text is repeated instead
  // of a dash.
  const payment = formatExpenseAmount(review.paymentAmount) || expense;
  const { selectedExpensesCount: count, selectedExpensesTotal: total } = review;
  const { supplierAvailableBefore: before, supplierAvailableAfter: after } = review;
  // A count of 0 hides its row, but a total of 0 is shown. The balance after the payment appears
  // only together with the one before it.
  const lines: (ReviewLine | false)[] = [
    { label: 'Owner', value: filled(review.owner) },
    { label: 'Description', value: filled(review.description) },
    { label: 'Expense amount', value: `${currency} ${expense}` },
    { label: 'Payment amount', value: `${currency} ${payment}` },
    isKnown(count) && count > 0 && { label: 'Selected expenses', value: String(Math.round(count)) },
    isKnown(total) && { label: 'Selected total', value: `${currency} ${formatWhole(total)}` },
    ...exchangeLines(review),
    isKnown(before) && { label: `Available before (${currency})`, value: `${currency} ${formatWhole(before)}` },
    isKnown(before) &&
      isKnown(after) && { label: `Available after (${currency})`, value: `${currency} ${formatWhole(after)}` },
    review.allowNegativeExpensePayments === true && { label: 'Negative balance', value: NEGATIVE_BALANCE_NOTE },
    { label: 'Pay from', value: filled(review.payFrom) },
    { label: 'Payment date', value: filled(review.payDate) },
  ];
  return lines.filter((line) => line !== false);
}

/** Exchange rate and shilling amount of an expense in dollars. */
function exchangeLines(review: ExpensePaymentReview): readonly (ReviewLine | false)[] {
  const { exchangeRateTzsPerUsd: rate, expenseTzsAmount, paymentAmount, expenseAmount } = review;
  // Both rows depend on the rate, so a dollar expense without one gets neither.
  if (review.expenseCurrency !== 'USD' || !isKnown(rate)) return [];
  // Chooses the same amount as the payment row, so the shillings belong to what is paid: 100 of a
  // 1,000 dollar expense at 2,650.5 gives 265,050.
  const dollars = formatExpenseAmount(paymentAmount) ? paymentAmount : expenseAmount;
  // A given shilling amount wins over the product. If the product isn't a finite number, only the
  // total is left out and the rate stays.
  const shillings = isKnown(expenseTzsAmount) ? expenseTzsAmount : amountValue(dollars) * rate;
  return [
    { label: 'Exchange rate', value: `1 USD = ${rate.toLocaleString('en-US')} TZS` },
    isKnown(shillings) && { label: 'Route total (TZS)', value: formatWhole(shillings) },
  ];
}

function filled(text: string | undefined): string {
  return text?.trim() || '—';
}

/**
 * `Number.isFinite` doesn't convert its argument, so null and undefined fail along with NaN and
 * infinity, while 0 counts as known.
 */
function isKnown(value: number | null | undefined): value is number {
  return Number.isFinite(value);
}
