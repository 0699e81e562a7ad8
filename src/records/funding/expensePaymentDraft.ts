import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';

import { type FundingChannel, type FundingSource, mentionsCash } from './fundingSources';

/** What happens with the payment when a cost is saved. Only `record_payment` means that it is already paid. */
export type PaymentIntent = 'unpaid' | 'request_payment' | 'record_payment';

/** A number, or the text that the user typed. */
export type AmountInput = number | string | null | undefined;

/** The payment part of an expense form. Drafts on devices are stored with these field names. */
export interface ExpensePaymentDraft {
  readonly intent: PaymentIntent;
  readonly funding: Extract<FundingChannel, 'supplier_available_funds' | 'bank' | 'cash' | 'selcom_disbursement'>;
  /** Id of the chosen supplier or account. Empty for the company's account at Selcom. */
  readonly sourceId: string;
  /** The text in the pay-from field. */
  readonly sourceQuery: string;
  /** As typed. Empty for the full expense. */
  readonly amount: string;
  /** As YYYY-MM-DD. */
  readonly payDate: string;
}

/** The facts of an expense from which its payment is filled in. */
export interface ExpenseFundingContext {
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  readonly accountId?: string;
  readonly accountLabel?: string;
  readonly expenseAmount?: AmountInput;
}

/** The expense's own supplier or account, as the source of its payment. */
export interface InferredFunding extends Pick<ExpensePaymentDraft, 'sourceId' | 'sourceQuery'> {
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

/** The payment fields in the body of an expense. Without an amount, the server pays the full expense. */
export function expensePaymentPayload(draft: ExpensePaymentDraft): Readonly<Record<string, string | number>> {
  const { intent, funding, sourceId, amount, payDate } = draft;
  if (intent === 'unpaid') return { payment_intent: intent };
  const value = parseWholeAmountInput(amount);
  return {
    payment_intent: intent,
    funding_method: funding,
    ...(sourceId && { funding_source_id: sourceId }),
    ...(value > 0 && { payment_amount: value }),
    // Send an amount that we can't read, so that the server refuses it. Without an amount, it would pay everything.
    ...(Number.isNaN(value) && { payment_amount: amount }),
    ...(payDate && { payment_date: payDate }),
  };
}

/** The amount as a whole number, or NaN if it can't be read. */
export function toWholeAmount(value: AmountInput): number {
  return parseWholeAmountInput(String(value ?? ''));
}

/** Error message if the typed amount is 0 or can't be read. Otherwise, 0 would pay the full expense. */
export function paymentAmountErrorMessage({ intent, amount }: ExpensePaymentDraft): string | false {
  if (intent !== 'record_payment' || !amount.trim() || toWholeAmount(amount) > 0) return false;
  return toWholeAmount(amount) === 0
    ? 'Enter a payment amount above 0. If nothing was paid, save the expense as unpaid.'
    : 'Enter the payment amount as a number.';
}

/** Empty unless the amount is above 0. */
export function formatExpenseAmount(value: AmountInput): string {
  const amount = toWholeAmount(value);
  return amount > 0 ? formatWhole(amount) : '';
}

/** While the payment covers the full expense, it changes with it. A smaller amount that the user typed stays. */
export function nextPaymentAmount(current: string, nextExpense: AmountInput, previousExpense: AmountInput): string {
  const next = formatExpenseAmount(nextExpense);
  if (!next) return current;
  const full = formatExpenseAmount(previousExpense) || next;
  return !current.trim() || toWholeAmount(current) === toWholeAmount(full) ? next : current;
}

export function inferFundingFromExpense(expense: ExpenseFundingContext): InferredFunding | null {
  const supplierId = expense.supplierId?.trim();
  if (supplierId) {
    const sourceQuery = expense.supplierLabel?.trim() || supplierId;
    return { funding: 'supplier_available_funds', sourceId: supplierId, sourceQuery, channel: 'supplier' };
  }
  const accountId = expense.accountId?.trim();
  if (!accountId) return null;
  const sourceQuery = expense.accountLabel?.trim() || accountId;
  const kind = mentionsCash(sourceQuery) ? 'cash' : 'bank';
  return { funding: kind, sourceId: accountId, sourceQuery, channel: kind };
}

/**
 * Fills in the payment from the expense's own supplier or account and its amount. Replaces only what was filled in
 * before, not what the user chose or typed.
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
