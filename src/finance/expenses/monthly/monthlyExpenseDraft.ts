import { parseExpenseWholeAmount } from '@/core/money/typedAmounts';
import { emptyIfToday } from '@/core/time/businessTime';
import { type ExpensePayTo, emptyExpensePayTo } from '@/finance/payments/destinations/expensePayTo';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import {
  type ExpensePaymentDraft,
  emptyExpensePayment,
  paymentAmountErrorMessage,
  toWholeAmount,
} from '@/records/funding/expensePaymentDraft';

export interface MonthlyExpenseFields {
  readonly truck_id: string;
  readonly truck_query: string;
  readonly supplier_id: string;
  readonly supplier_query: string;
  readonly account_id: string;
  readonly account_query: string;
  /** 1 to 12: the month that the expense is for. `expense_date` may be in another month. */
  readonly month: string;
  readonly amount: string;
  readonly expense_name: string;
  readonly expense_date: string;
  readonly description: string;
}

export type MonthlyExpenseTarget = 'truck' | 'multiple_trucks' | 'registration_name' | 'installment';

/** The draft of a new expense, which may be charged to several trucks. */
export interface MonthlyExpenseDraft extends MonthlyExpenseFields {
  readonly target: MonthlyExpenseTarget;
  readonly registration_name_id: string;
  readonly registration_name_query: string;
  /** In the order in which the user selected the trucks. */
  readonly trucks: readonly ListChoice[];
  readonly splitMode: 'same_each' | 'split_total';
  readonly payment: ExpensePaymentDraft;
  readonly payTo: ExpensePayTo;
  /** Where a part of the expense may already be booked, after a save that failed in part. Otherwise empty. */
  readonly sentTo: 'trucks' | 'registration_name' | '';
}

export const EMPTY_MONTHLY_EXPENSE_FIELDS: MonthlyExpenseFields = {
  truck_id: '',
  truck_query: '',
  supplier_id: '',
  supplier_query: '',
  account_id: '',
  account_query: '',
  month: '',
  amount: '',
  expense_name: '',
  expense_date: '',
  description: '',
};

export const EMPTY_MONTHLY_EXPENSE: MonthlyExpenseDraft = {
  ...EMPTY_MONTHLY_EXPENSE_FIELDS,
  target: 'truck',
  registration_name_id: '',
  registration_name_query: '',
  trucks: [],
  splitMode: 'same_each',
  payment: emptyExpensePayment(''),
  payTo: emptyExpensePayTo(),
  sentTo: '',
};

export const AMOUNT_TOO_SMALL_MESSAGE = 'The amount is too small to split across so many trucks.';

type Errors = Readonly<Record<string, string>>;

interface CheckedExpense {
  /** Errors by field, in the order of the form. */
  readonly errors: Errors;
  readonly amountInt: number;
  readonly monthInt: number;
}

type Charged = Partial<Pick<MonthlyExpenseDraft, 'target' | 'registration_name_id' | 'trucks'>>;

/** Without a `target`, the expense belongs to one truck. */
export function validateMonthlyExpensePayload(fields: MonthlyExpenseFields & Charged): CheckedExpense {
  const { target = 'truck', registration_name_id, trucks = [] } = fields;
  const monthInt = Number(fields.month.trim() || 0);
  const amountInt = parseExpenseWholeAmount(fields.amount);
  const isMonth = Number.isInteger(monthInt) && monthInt >= 1 && monthInt <= 12;
  const faults = {
    truck_id:
      (target === 'truck' && !fields.truck_id && 'Truck is required.') ||
      (target === 'multiple_trucks' && trucks.length === 0 && 'Select at least one truck.'),
    registration_name_id: target === 'registration_name' && !registration_name_id && 'Registration name is required.',
    month: !isMonth && 'Month must be 1–12.',
    amount: amountInt === null && 'Amount must be a positive whole number.',
    expense_name: !fields.expense_name.trim() && 'Expense name is required.',
    expense_date: !fields.expense_date.trim() && 'Expense date is required.',
  };
  return { errors: onlyTexts(faults), amountInt: amountInt ?? 0, monthInt };
}

function onlyTexts(faults: Readonly<Record<string, string | false>>): Errors {
  return Object.fromEntries(Object.entries(faults).flatMap(([field, text]) => (text ? [[field, text]] : [])));
}

export function validateMonthlyExpense(draft: MonthlyExpenseDraft): Errors {
  const { target, payment, splitMode, trucks, sentTo } = draft;
  const { errors, amountInt } = validateMonthlyExpensePayload(draft);
  const paid = toWholeAmount(payment.amount);
  const isPart = payment.amount.trim() !== '' && paid !== amountInt;
  const isPaid = payment.intent === 'record_payment';
  const faults = {
    target:
      sentTo !== '' &&
      sentTo !== monthlyExpenseChargeType(target) &&
      'This expense may already be recorded for other trucks. Check the list first. To start a new expense, press Hide.',
    amount:
      splitMode === 'split_total' &&
      target === 'multiple_trucks' &&
      amountInt > 0 &&
      amountInt < trucks.length &&
      AMOUNT_TOO_SMALL_MESSAGE,
    funding_source_id:
      isPaid &&
      !payment.sourceId.trim() &&
      'Choose a funding source (Pay from). Selecting an expense supplier alone is not enough.',
    payment_amount:
      paymentAmountErrorMessage(payment) ||
      // The payment's amount isn't sent, so the server would record a partial payment as a full one.
      (isPaid &&
        target !== 'truck' &&
        isPart &&
        'A cost of several trucks can only be recorded as paid in full. Set the payment to the amount, or save it unpaid.'),
  };
  return { ...errors, ...onlyTexts(faults) };
}

export function monthlyExpenseChargeType(target: MonthlyExpenseTarget): MonthlyExpenseDraft['sentTo'] {
  return target === 'registration_name' ? target : 'trucks';
}

interface ChargedAmounts {
  /** One amount for each truck. */
  readonly shares: readonly number[];
  readonly total: number;
}

/** What each truck is charged. Null without an amount or a truck. */
export function multiTruckSplitSummary({ amount, trucks, splitMode }: MonthlyExpenseDraft): ChargedAmounts | null {
  const typed = parseExpenseWholeAmount(amount);
  if (typed === null || trucks.length === 0) return null;
  const shares = splitMode === 'split_total' ? splitAmountAcrossCount(typed, trucks.length) : trucks.map(() => typed);
  return { shares, total: shares.reduce((sum, share) => sum + share, 0) };
}

/**
 * Clears all fields except the payment settings. `payTo` may stay, because a supplier's account is never sent with
 * another supplier.
 */
export function createNextMonthlyExpenseDraft({ payment, payTo, splitMode }: MonthlyExpenseDraft): MonthlyExpenseDraft {
  return {
    ...EMPTY_MONTHLY_EXPENSE,
    payment: { ...payment, amount: '', payDate: emptyIfToday(payment.payDate) },
    payTo,
    splitMode,
  };
}
