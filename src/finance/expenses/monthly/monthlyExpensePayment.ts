import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { type FormState, recordForms } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';

import { monthlyPaidAmount } from './monthlyExpenseEdit';

/** A payment that was sent and never answered clearly. */
interface UnclearPayment {
  readonly amount: number;
  readonly paidBefore: number;
  /** How often the server had given the list by then. */
  readonly answers: number;
}

export interface MonthlyExpensePaymentDraft {
  readonly amount: string;
  readonly payment_date: string;
  readonly description: string;
  readonly unclear: UnclearPayment | null;
}

export const monthlyPaymentForms = recordForms<MonthlyExpensePaymentDraft>('monthlyPayments', {
  amount: '',
  payment_date: '',
  description: '',
  unclear: null,
});

interface ShownPayment {
  /**
   * How the last payment ended: `unknown` until the list was read after it, then the paid amount says whether it
   * is in the books.
   */
  readonly last: 'unknown' | 'recorded' | 'none';
  /** What the user has typed; the whole balance, paid today, until then. */
  readonly draft: MonthlyExpensePaymentDraft;
}

type PaymentForm = Pick<FormState<MonthlyExpensePaymentDraft>, 'isOpen' | 'draft'>;

export function shownPayment({ isOpen, draft }: PaymentForm, expense: Row, answers: number): ShownPayment {
  const { unclear } = draft;
  const isKnown = unclear !== null && answers !== unclear.answers;
  const isRecorded = isKnown && monthlyPaidAmount(expense) >= unclear.paidBefore + unclear.amount;
  if (isOpen && !isRecorded) return { last: unclear && !isKnown ? 'unknown' : 'none', draft };
  const balance = routeExpenseUnpaidBalanceTzs(expense);
  const amount = balance > 0 ? formatWhole(balance) : '';
  return {
    last: isRecorded ? 'recorded' : 'none',
    draft: { amount, payment_date: businessDay(), description: '', unclear: null },
  };
}

function paymentIn(list: OpenList, expense: Row): ShownPayment {
  const { state } = monthlyPaymentForms.at(list, readExpenseId(expense));
  return shownPayment(state, expense, list.read(loadSlice).answers);
}

export function changePayment(list: OpenList, expense: Row, change: Partial<MonthlyExpensePaymentDraft>): void {
  const form = () => monthlyPaymentForms.at(list, readExpenseId(expense));
  const { last, draft } = paymentIn(list, expense);
  // After one that is in the books, what is typed is another payment.
  if (last === 'recorded') form().finish();
  form().open({ ...draft, ...change });
}

export const recordMonthlyExpensePayment: RowAction = (list, expense, readAgain) => {
  const id = readExpenseId(expense);
  if (!id || !list.opening().rights.canMutate) return;
  const { last, draft } = paymentIn(list, expense);
  if (last === 'unknown') {
    void readAgain();
    return;
  }
  const amount = parseWholeAmountInput(draft.amount);
  const balance = routeExpenseUnpaidBalanceTzs(expense);
  const fault =
    (!(amount > 0) && 'Enter a valid payment amount (whole number TZS).') ||
    (amount > balance && `Amount cannot exceed unpaid balance (${balance} TZS).`) ||
    (!draft.payment_date.trim() && 'Payment date is required.');
  if (fault) {
    void showAlert('Payment', fault);
    return;
  }
  changePayment(list, expense, {});
  const description = draft.description.trim();
  const body = { amount_paid: amount, payment_date: draft.payment_date, ...(description && { description }) };
  void sendForm(list, {
    form: monthlyPaymentForms.at(list, id),
    async send(token, idempotencyKey) {
      try {
        // A server that doesn't heed the key would pay twice: only the user sends it again.
        const options = { idempotencyKey, sentOnce: true };
        return await mutateAuthedResource('POST', apiPath`/monthly-expense-payments/${id}`, token, body, options);
      } catch (error) {
        const { answers } = list.read(loadSlice);
        const unclear = { amount, paidBefore: monthlyPaidAmount(expense), answers };
        if (!isClearRefusal(error)) monthlyPaymentForms.at(list, id).type({ unclear });
        throw error;
      }
    },
    async readAgain() {
      await readAgain();
      const row = list.rows('loaded').find((each) => readExpenseId(each) === id);
      if (row && paymentIn(list, row).last === 'recorded') {
        void showAlert('Payment recorded', `The payment of ${formatMoneyWhole(amount)} is in the books after all.`);
      }
    },
    success: (reply) => ['Success', recordedText(reply, amount)],
    failure: ['Payment failed', 'Could not record payment.'],
  });
};

function recordedText(reply: unknown, amount: number): string {
  const booked = isJsonRecord(reply) ? readableAmount(reply.amount_paid) : 0;
  return booked > 0 && booked !== amount
    ? `An earlier try was recorded, and only that one: ${formatMoneyWhole(booked)}.`
    : 'Payment recorded.';
}
