import { apiPath } from '@/core/http/apiPath';
import { closeSubmission, getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { createRecordForms, type FormState } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';

export interface MonthlyExpensePaymentDraft {
  readonly amount: string;
  readonly payment_date: string;
  readonly description: string;
  /** What was paid before this payment was first sent. Null until then. */
  readonly paidBefore: number | null;
}

export const monthlyPaymentForms = createRecordForms<MonthlyExpensePaymentDraft>('monthlyPayments', {
  amount: '',
  payment_date: '',
  description: '',
  paidBefore: null,
});

type PaymentForm = Pick<FormState<MonthlyExpensePaymentDraft>, 'isOpen' | 'draft'>;

/** Until the user types, the whole unpaid balance with today's date. */
export function getMonthlyPaymentDraft({ isOpen, draft }: PaymentForm, expense: Row): MonthlyExpensePaymentDraft {
  if (isOpen) return draft;
  const balance = routeExpenseUnpaidBalanceTzs(expense);
  const amount = balance > 0 ? formatWhole(balance) : '';
  return { amount, payment_date: businessDay(), description: '', paidBefore: null };
}

export function changeMonthlyPaymentDraft(
  list: OpenList,
  expense: Row,
  change: Partial<MonthlyExpensePaymentDraft>,
): void {
  const form = monthlyPaymentForms.getForm(list, readExpenseId(expense));
  if (!form.state.isOpen) form.open(getMonthlyPaymentDraft(form.state, expense));
  form.updateDraft(change);
}

export const recordMonthlyExpensePayment: RowAction = async (list, row, reload) => {
  const id = readExpenseId(row);
  if (!id || !list.getSetup().rights.canMutate || isSending(list)) return;
  const form = () => monthlyPaymentForms.getForm(list, id);
  if (openPayment(id) && form().state.draft.paidBefore !== null) {
    // Check first whether the earlier payment was recorded.
    const { answerCount } = list.read(loadStateSlice);
    await reload();
    if (list.read(loadStateSlice).answerCount === answerCount || (await isRecorded(list, id))) return;
  }
  // The reload may show that a colleague has paid a part of it.
  const expense = findExpense(list, id) ?? row;
  const draft = getMonthlyPaymentDraft(form().state, expense);
  const amount = parseWholeAmountInput(draft.amount);
  const balance = routeExpenseUnpaidBalanceTzs(expense);
  const fault =
    (!(amount > 0) && 'Enter a valid payment amount (whole number TZS).') ||
    (amount > balance && `Amount cannot exceed unpaid balance (${balance} TZS).`) ||
    (!draft.payment_date.trim() && 'Payment date is required.');
  if (fault) return showAlert('Payment', fault);
  changeMonthlyPaymentDraft(list, expense, {
    paidBefore: openPayment(id) ? draft.paidBefore : readMonthlyExpensePaid(expense),
  });
  const description = draft.description.trim();
  const content = { amount_paid: amount, payment_date: draft.payment_date, ...(description && { description }) };
  const title = joinFilled([fieldText(expense.expense_name), formatMoneyWhole(amount)], ' · ');
  await submitBookingForm(list, {
    form: form(),
    fieldNames: { amount_paid: 'amount' },
    submissions: () => [
      { path: apiPath`/monthly-expense-payments/${id}`, content, title, records: [`monthly-expense:${id}`] },
    ],
    async reload() {
      await reload();
      await isRecorded(list, id);
    },
    success: () => ['Success', 'Payment recorded.'],
    failure: ['Payment failed', 'Could not record payment.'],
  });
};

/** The unconfirmed payment of an expense, if there is one. */
function openPayment(expenseId: string): UnconfirmedSubmission | undefined {
  return getUnconfirmedSubmissions().find(({ records }) => records.includes(`monthly-expense:${expenseId}`));
}

function findExpense(list: OpenList, id: string): Row | undefined {
  return list.rows('loaded').find((expense) => readExpenseId(expense) === id);
}

/** Checks whether the unconfirmed payment is in the reloaded list. If so, closes it and tells the user. */
async function isRecorded(list: OpenList, id: string): Promise<boolean> {
  const open = openPayment(id);
  const { paidBefore } = monthlyPaymentForms.getForm(list, id).state.draft;
  const expense = findExpense(list, id);
  if (!open || !expense || paidBefore === null) return false;
  const paid = readMonthlyExpensePaid(expense) - paidBefore;
  if (!open.contents.some(({ amount_paid }) => amountOrZero(amount_paid) === paid)) return false;
  await closeSubmission(open.key);
  monthlyPaymentForms.getForm(list, id).closeAndReset();
  void showAlert('Payment recorded', `Your earlier payment of ${formatMoneyWhole(paid)} was recorded.`);
  return true;
}
