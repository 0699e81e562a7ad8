import { businessDay, emptyIfToday } from '@/core/time/businessTime';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { expenseComposerTitle, expenseDraftIsDirty } from '@/records/expenses/booking/expenseDraftState';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { PostingForm } from '@/resource-list/contract/recordKind';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { createRecordForms, NEW_RECORD_ID, type RecordForm } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';

import {
  createNextMonthlyExpenseDraft,
  EMPTY_MONTHLY_EXPENSE,
  type MonthlyExpenseDraft,
  type MonthlyExpenseTarget,
} from './monthlyExpenseDraft';
import { clearRegistrationSplit } from './registrationSplit';

export const monthlyExpenseForms = createRecordForms<MonthlyExpenseDraft>('monthlyExpense', EMPTY_MONTHLY_EXPENSE);

interface PostingState {
  readonly truckSearch: string;
  /** Tells the user that only some trucks were charged. */
  readonly notice: string;
}

export const monthlyExpenseFormSlice: ListSlice<PostingState> = {
  id: 'monthlyPosting',
  createInitialState: () => ({ truckSearch: '', notice: '' }),
};

export function getMonthlyExpenseForm(list: OpenList): RecordForm<MonthlyExpenseDraft> {
  return monthlyExpenseForms.getForm(list, NEW_RECORD_ID);
}

/** The month of a day, from 1 to 12. */
export function readMonthNumber(day: string): string {
  return String(Number(day.slice(5, 7)));
}

/** Opens the form with the last draft. */
export function openMonthlyExpenseForm(list: OpenList): void {
  if (!list.getSetup().rights.canMutate || isSending(list)) return;
  const form = getMonthlyExpenseForm(list);
  const { draft } = form.state;
  const today = businessDay();
  form.open({
    ...draft,
    month: draft.month || readMonthNumber(today),
    expense_date: draft.expense_date || today,
    payment: { ...draft.payment, payDate: draft.payment.payDate || today },
  });
  list.viewport.scrollToTop();
  void loadReferenceLists(list, ['trucks', 'suppliers', 'bankAccounts', 'registrationNames'], { priority: true });
}

/** Keeps the draft. The form proposes today and this month again when it reopens, unless a part may be recorded. */
function leaveMonthlyExpense(list: OpenList): void {
  if (isSending(list)) return;
  const form = getMonthlyExpenseForm(list);
  const { month, expense_date, payment, sentTo } = form.state.draft;
  const today = businessDay();
  if (!sentTo)
    form.updateDraft({
      // The month beside a date that the user has chosen stays too.
      month: expense_date === today && month === readMonthNumber(today) ? '' : month,
      expense_date: emptyIfToday(expense_date),
      payment: { ...payment, payDate: emptyIfToday(payment.payDate) },
    });
  form.close();
}

/** Clears the form, so that the next save is a new expense. */
export function hideMonthlyExpenseForm(list: OpenList): void {
  if (!isSending(list))
    resetMonthlyExpenseForm(list, createNextMonthlyExpenseDraft(getMonthlyExpenseForm(list).state.draft));
}

export function resetMonthlyExpenseForm(list: OpenList, next: Partial<MonthlyExpenseDraft>): void {
  getMonthlyExpenseForm(list).closeAndReset();
  getMonthlyExpenseForm(list).updateDraft(next);
  clearRegistrationSplit(list);
  list.write(monthlyExpenseFormSlice, { truckSearch: '', notice: '' });
}

export function chargeTo(list: OpenList, target: MonthlyExpenseTarget): void {
  const form = getMonthlyExpenseForm(list);
  if (target === 'installment') form.showErrors({});
  form.updateDraft({
    target,
    ...(target !== 'multiple_trucks' && { trucks: [] }),
    // Include these unchanged fields to clear their old errors.
    truck_id: form.state.draft.truck_id,
    registration_name_id: form.state.draft.registration_name_id,
  });
  if (target !== 'multiple_trucks') list.write(monthlyExpenseFormSlice, { truckSearch: '' });
}

/** Opens the module for trip expenses, which asks before it discards a draft. */
export function openTripExpenseModule(list: OpenList): void {
  if (isSending(list)) return;
  const open = list.getSetup().props.onOpenModule ?? navigateCeoModuleOpen;
  open('expenses', { expenseWorkflow: 'supplier' });
}

export const monthlyExpensePostingForm: PostingForm = {
  isOpen: (list) => list.getSetup().rights.canMutate && getMonthlyExpenseForm(list).state.isOpen,
  hasUnsavedChanges(list) {
    const { amount, expense_name, description, trucks } = getMonthlyExpenseForm(list).state.draft;
    return trucks.length > 0 || expenseDraftIsDirty({ amount, description: expense_name || description });
  },
  shell: { title: expenseComposerTitle, leave: leaveMonthlyExpense },
};

/** Opens the form when another screen opens the list to post an expense. */
export function watchMonthlyExpenseRequests(list: OpenList): () => void {
  let answered = '';
  const follow = () => {
    const { initialExpenseWorkflow, opening } = list.getSetup().props;
    const asked = initialExpenseWorkflow === 'indirect' ? `asked ${opening}` : '';
    if (asked === answered || isSending(list)) return;
    answered = asked;
    if (asked) openMonthlyExpenseForm(list);
  };
  follow();
  return list.subscribe(follow);
}
