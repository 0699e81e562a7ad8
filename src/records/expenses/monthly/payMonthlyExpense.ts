import { apiPath } from '@/core/http/apiPath';
import type { BookingResult } from '@/core/http/bookWithListCheck';
import { requireBooked } from '@/core/http/requireBooked';
import { closeSubmission, getUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { markWriteUnconfirmed } from '@/core/http/unconfirmedWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';

import { readExpenseId } from '@/records/expenses/expenseId';
import { readMonthlyExpensePaid } from './monthlyExpenses';

export interface MonthlyExpensePayment {
  readonly expenseId: string;
  /** What had been paid on the cost before this payment was first sent. */
  readonly paidBefore: number;
  readonly amount: number;
  readonly date: string;
  readonly description: string;
  /** Name of the payment, for the user. */
  readonly title: string;
}

/** True if a payment on this cost is unconfirmed. */
export function hasUnconfirmedMonthlyPayment(expenseId: string): boolean {
  return getUnconfirmedSubmissions().some(({ records }) => records.includes(`monthly-expense:${expenseId}`));
}

/** Pays a monthly cost only once. If the answer is lost, the cost's paid amount shows whether the payment was saved. */
export async function payMonthlyExpense(
  token: string,
  form: string,
  payment: MonthlyExpensePayment,
): Promise<BookingResult> {
  const { expenseId, paidBefore, amount, date, description, title } = payment;
  const findIn = async (open: UnconfirmedSubmission, isRepeat: boolean): Promise<BookingResult | null> => {
    const expenses = await fetchCompleteList(token, '/monthly-expenses');
    const expense = expenses.find((row) => readExpenseId(row) === expenseId);
    const paid = expense && readMonthlyExpensePaid(expense) - paidBefore;
    const sent = open.contents.find(({ amount_paid }) => amountOrZero(amount_paid) === paid);
    if (!sent) return null;
    await closeSubmission(open.key);
    return { record: { amount: paid, date: sent.payment_date }, isRepeat, isEarlier: paid !== amount };
  };

  const earlier = getUnconfirmedSubmissions().find((open) => open.form === form);
  if (earlier) {
    const found = await findIn(earlier, true).catch((error: unknown) => {
      throw markWriteUnconfirmed(error);
    });
    if (found) return found;
  }
  const outcome = await submitOnce(token, {
    path: apiPath`/monthly-expense-payments/${expenseId}`,
    content: { amount_paid: amount, payment_date: date, ...(description && { description }) },
    title,
    records: [`monthly-expense:${expenseId}`],
    form,
    newKey: form,
  });
  if (outcome.status === 'unknown') {
    const found = await findIn(outcome.unconfirmed, false).catch(() => null);
    if (found) return found;
  }
  const booked = requireBooked(outcome);
  return {
    record: isJsonRecord(booked.answer) ? booked.answer : {},
    isRepeat: booked.status === 'booked' && booked.isRepeat,
    isEarlier: booked.status === 'booked before',
  };
}
