import { businessDay, unlessToday } from '@/core/time/businessTime';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { expenseComposerTitle, expenseDraftIsDirty } from '@/records/expenses/booking/expenseDraftState';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { PostingForm } from '@/resource-list/contract/recordKind';
import { loadReferences } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD, type RecordForm, recordForms } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';

import {
  EMPTY_MONTHLY_EXPENSE,
  emptiedMonthlyExpense,
  type MonthlyExpenseDraft,
  type MonthlyTarget,
} from './monthlyExpenseDraft';
import { forgetSplitTrucks } from './registrationTruckLoad';

export const monthlyExpenseForms = recordForms<MonthlyExpenseDraft>('monthlyExpense', EMPTY_MONTHLY_EXPENSE);

interface PostingState {
  readonly truckSearch: string;
  /** Tells the user that only some trucks were charged. */
  readonly notice: string;
}

export const monthlyPostingSlice: ListSlice<PostingState> = {
  id: 'monthlyPosting',
  first: () => ({ truckSearch: '', notice: '' }),
};

export function monthlyExpenseForm(list: OpenList): RecordForm<MonthlyExpenseDraft> {
  return monthlyExpenseForms.at(list, NEW_RECORD);
}

/** Opens the form with the last draft. */
export function openMonthlyExpense(list: OpenList): void {
  if (!list.opening().rights.canMutate || isSending(list)) return;
  const form = monthlyExpenseForm(list);
  const { draft } = form.state;
  const today = businessDay();
  form.open({
    ...draft,
    month: draft.month || String(Number(today.slice(5, 7))),
    expense_date: draft.expense_date || today,
    payment: { ...draft.payment, payDate: draft.payment.payDate || today },
  });
  list.viewport.scrollToTop();
  void loadReferences(list, ['trucks', 'suppliers', 'bankAccounts', 'registrationNames'], { priority: true });
}

function leaveMonthlyExpense(list: OpenList): void {
  if (isSending(list)) return;
  const form = monthlyExpenseForm(list);
  form.type({ expense_date: unlessToday(form.state.draft.expense_date) });
  form.close();
}

/** Clears the form, so that the next save is a new expense. */
export function hideMonthlyExpense(list: OpenList): void {
  if (!isSending(list)) emptyMonthlyExpense(list, emptiedMonthlyExpense(monthlyExpenseForm(list).state.draft));
}

export function emptyMonthlyExpense(list: OpenList, next: Partial<MonthlyExpenseDraft>): void {
  monthlyExpenseForm(list).finish();
  monthlyExpenseForm(list).type(next);
  forgetSplitTrucks(list);
  list.write(monthlyPostingSlice, { truckSearch: '', notice: '' });
}

export function chargeTo(list: OpenList, target: MonthlyTarget): void {
  const form = monthlyExpenseForm(list);
  if (target === 'installment') form.showErrors({});
  form.type({
    target,
    ...(target !== 'multiple_trucks' && { trucks: [] }),
    // Include these unchanged fields to clear their old errors.
    truck_id: form.state.draft.truck_id,
    registration_name_id: form.state.draft.registration_name_id,
  });
  if (target !== 'multiple_trucks') list.write(monthlyPostingSlice, { truckSearch: '' });
}

/** Opens the module for trip expenses, which asks before it discards a draft. */
export function postDirectExpense(list: OpenList): void {
  if (isSending(list)) return;
  const open = list.opening().props.onOpenModule ?? navigateCeoModuleOpen;
  open('expenses', { expenseWorkflow: 'supplier' });
}

export const monthlyPosting: PostingForm = {
  isOpen: (list) => list.opening().rights.canMutate && monthlyExpenseForm(list).state.isOpen,
  hasUnsaved(list) {
    const { amount, expense_name, description, trucks } = monthlyExpenseForm(list).state.draft;
    return trucks.length > 0 || expenseDraftIsDirty({ amount, description: expense_name || description });
  },
  shell: { title: expenseComposerTitle, leave: leaveMonthlyExpense },
};

/** Opens the form when another screen opens the list to post an expense. */
export function followMonthlyOpening(list: OpenList): () => void {
  let answered = '';
  const follow = () => {
    const { initialExpenseWorkflow, opening } = list.opening().props;
    const asked = initialExpenseWorkflow === 'indirect' ? `asked ${opening}` : '';
    if (asked === answered || isSending(list)) return;
    answered = asked;
    if (asked) openMonthlyExpense(list);
  };
  follow();
  return list.subscribe(follow);
}
