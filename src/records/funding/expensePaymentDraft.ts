import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';

import { type FundingChannel, type FundingSource, namesCash } from './fundingSources';

/** What posting a cost does about its payment. Only `record_payment` says that somebody has paid. */
export type PaymentIntent = 'unpaid' | 'request_payment' | 'record_payment';

/** A number, or a text as it was typed. */
export type AmountInput = number | string | null | undefined;

/** The payment part of an expense form. Forms on the device are stored with these field names. */
export interface ExpensePaymentDraft {
  readonly intent: PaymentIntent;
  readonly funding: Extract<FundingChannel, 'supplier_available_funds' | 'bank' | 'cash' | 'selcom_disbursement'>;
  /** The chosen supplier or account; none for the company's account at Selcom. */
  readonly sourceId: string;
  /** What the pay-from field shows. */
  readonly sourceQuery: string;
  /** As typed; empty for the full expense. */
  readonly amount: string;
  /** As YYYY-MM-DD. */
  readonly payDate: string;
}

/** What the expense itself says about who could pay it. */
export interface ExpenseFundingContext {
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  readonly accountId?: string;
  readonly accountLabel?: string;
  readonly expenseAmount?: AmountInput;
}

/** The expense's own supplier or account as the source of its payment. */
export interface CarriedFunding extends Pick<ExpensePaymentDraft, 'sourceId' | 'sourceQuery'> {
  readonly funding: Exclude<ExpensePaymentDraft['funding'], 'selcom_disbursement'>;
  readonly channel: FundingSource['kind'];
}

export function emptyExpensePayment(payDate: string): ExpensePaymentDraft {
  return {
    intent: 'unpaid',
    funding: 'supplier_available_funds',
    sourceId: '',
    sourceQuery: '',
    amount: '',
    payDate,
  };
}

/** The fields that the payment adds to the body of an expense. Without an amount it covers the whole expense. */
export function expensePaymentPayload(draft: ExpensePaymentDraft): Readonly<Record<string, string | number>> {
  const { intent, funding, sourceId, amount, payDate } = draft;
  if (intent === 'unpaid') return { payment_intent: intent };
  const value = parseWholeAmountInput(amount);
  return {
    payment_intent: intent,
    funding_method: funding,
    ...(sourceId && { funding_source_id: sourceId }),
    ...(value > 0 && { payment_amount: value }),
    // Left out, an amount that can't be read would pay everything: the server refuses it instead.
    ...(Number.isNaN(value) && { payment_amount: amount }),
    ...(payDate && { payment_date: payDate }),
  };
}

/** The whole amount, or NaN when it can't be read. */
export function wholeAmountOf(value: AmountInput): number {
  return parseWholeAmountInput(String(value ?? ''));
}

/** What is wrong with the amount of a payment that is recorded: left out, it would cover the whole expense. */
export function recordedAmountError({ intent, amount }: ExpensePaymentDraft): string | false {
  if (intent !== 'record_payment' || !amount.trim() || wholeAmountOf(amount) > 0) return false;
  return wholeAmountOf(amount) === 0
    ? 'The payment amount must be above 0. If nothing was paid, save the expense unpaid.'
    : 'The payment amount can’t be read.';
}

/** An amount as its field shows it; empty unless it is above 0. */
export function formatExpenseAmount(value: AmountInput): string {
  const amount = wholeAmountOf(value);
  return amount > 0 ? formatWhole(amount) : '';
}

/** The payment follows the expense for as long as it covers all of it; a part that somebody typed stays. */
export function nextPaymentAmount(current: string, nextExpense: AmountInput, previousExpense: AmountInput): string {
  const next = formatExpenseAmount(nextExpense);
  if (!next) return current;
  const full = formatExpenseAmount(previousExpense) || next;
  return !current.trim() || wholeAmountOf(current) === wholeAmountOf(full) ? next : current;
}

export function inferFundingFromExpense(expense: ExpenseFundingContext): CarriedFunding | null {
  const supplierId = expense.supplierId?.trim();
  if (supplierId) {
    const sourceQuery = expense.supplierLabel?.trim() || supplierId;
    return { funding: 'supplier_available_funds', sourceId: supplierId, sourceQuery, channel: 'supplier' };
  }
  const accountId = expense.accountId?.trim();
  if (!accountId) return null;
  const sourceQuery = expense.accountLabel?.trim() || accountId;
  const kind = namesCash(sourceQuery) ? 'cash' : 'bank';
  return { funding: kind, sourceId: accountId, sourceQuery, channel: kind };
}

/**
 * Takes the expense's own supplier or account, and its amount, over into the payment. What the user chose or
 * typed stays; what came from the expense before gives way.
 */
export function applyExpenseFundingCarry(
  draft: ExpensePaymentDraft,
  expense: ExpenseFundingContext,
  previousExpenseAmount: AmountInput = '',
  carriedBefore = '',
): ExpensePaymentDraft {
  if (draft.intent === 'unpaid') return draft;
  const amount = nextPaymentAmount(draft.amount, expense.expenseAmount, previousExpenseAmount);
  const carried = inferFundingFromExpense(expense);
  const chosen = draft.sourceId.trim();
  const isUsersChoice = chosen !== '' && chosen !== carriedBefore.trim();
  const paysFromAccount = draft.funding === 'bank' || draft.funding === 'cash';
  if (
    !carried ||
    isUsersChoice ||
    draft.funding === 'selcom_disbursement' ||
    (paysFromAccount && carried.channel === 'supplier')
  ) {
    return { ...draft, amount };
  }
  const { funding, sourceId, sourceQuery } = carried;
  return { ...draft, amount, funding, sourceId, sourceQuery };
}
