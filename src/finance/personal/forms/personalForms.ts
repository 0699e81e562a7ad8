import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { businessDay, emptyIfToday } from '@/core/time/businessTime';
import { watchSharedSlips } from '@/finance/treasury/movements/sharedSlips';
import { personalExpenseFormIsDirty } from '@/records/expenses/personal/personalExpenseForm';
import type { PersonalRecordKind } from '@/records/expenses/personal/savePersonalRecord';
import { type ExpensePaymentDraft, emptyExpensePayment } from '@/records/funding/expensePaymentDraft';
import type { OpenList } from '@/resource-list/contract/openList';
import type { PostingForm } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { createRecordForms, NEW_RECORD_ID, type RecordForm, type RecordForms } from '@/resource-list/forms/recordForms';

import { isPersonalRevenues } from '../list/personalLists';
import { personalSlice } from '../list/personalSlice';
import { buildPersonalFinanceForm, emptyPersonalForm, type PersonalFinanceForm } from './personalForm';

export interface PersonalDraft extends PersonalFinanceForm {
  readonly payment: ExpensePaymentDraft;
  /** Id under which a new record is sent. All retries use the same one. */
  readonly submissionId: string;
}

const EMPTY: PersonalDraft = {
  ...emptyPersonalForm,
  payment: emptyExpensePayment(''),
  submissionId: '',
};

/** Expenses and revenues have separate forms, so that a draft of one never appears in the other. */
const FORMS: Readonly<Record<PersonalRecordKind, RecordForms<PersonalDraft>>> = {
  expenses: createRecordForms('personalExpenseForms', EMPTY),
  revenues: createRecordForms('personalRevenueForms', EMPTY),
};

export function getPersonalRecordKind(list: OpenList): PersonalRecordKind {
  return isPersonalRevenues(list.getSetup().flags) ? 'revenues' : 'expenses';
}

export function getPersonalForms(list: OpenList): RecordForms<PersonalDraft> {
  return FORMS[getPersonalRecordKind(list)];
}

export function getNewPersonalForm(list: OpenList): RecordForm<PersonalDraft> {
  return getPersonalForms(list).getForm(list, NEW_RECORD_ID);
}

const ID = fieldList('id', 'personal_id', 'uuid');

export function personalRecordId(record: Row): string {
  return firstFilledText(record, ID);
}

/** Opens the form with what the user typed last time. */
export function openPersonalForm(list: OpenList, restored: Partial<PersonalDraft> = {}): void {
  const form = getNewPersonalForm(list);
  const draft = { ...form.state.draft, ...restored };
  const payDate = fieldText(draft.payment.payDate) || businessDay();
  form.open({ ...draft, payment: { ...draft.payment, payDate } });
  fillOwnerFromFilter(list);
}

/** Keeps the draft. Unless the expense was already sent, the form proposes the current day again when it reopens. */
export function closePersonalForm(list: OpenList): void {
  const form = getNewPersonalForm(list);
  const { payment, submissionId } = form.state.draft;
  if (!submissionId) form.updateDraft({ payment: { ...payment, payDate: emptyIfToday(payment.payDate) } });
  form.close();
}

/** Fills the form from a slip or receipt that another app has shared. */
export function watchSlipsForPersonalForm(list: OpenList): () => void {
  return watchSharedSlips(list, {
    hasTyped() {
      const { amount, description, supplierQuery, accountQuery } = getNewPersonalForm(list).state.draft;
      return [amount, description, supplierQuery, accountQuery].some((text) => text.trim() !== '');
    },
    fill({ amount, date, note: description }) {
      // The slip is a new expense, so the earlier draft is cleared first.
      getNewPersonalForm(list).closeAndReset();
      openPersonalForm(list, { amount, recordDate: date ?? '', description });
      return getNewPersonalForm(list).key;
    },
  });
}

/** If the list is filtered by an owner, a new record gets this owner, unless the user has chosen another. */
export function fillOwnerFromFilter(list: OpenList): void {
  const { personalOwnerFilterId: id, personalOwnerFilterLabel: label } = list.read(personalSlice);
  const form = getNewPersonalForm(list);
  if (id && form.state.isOpen && !form.state.draft.owner_id)
    form.updateDraft({ owner_id: id, ownerQuery: label || id });
}

export function beginPersonalRecordEdit(list: OpenList, record: Row): void {
  const id = personalRecordId(record);
  if (!id) return;
  getPersonalForms(list)
    .getForm(list, id)
    .open({ ...EMPTY, ...buildPersonalFinanceForm(record) });
}

export const personalPostingForm: PostingForm = {
  isOpen: (list) => getNewPersonalForm(list).state.isOpen,
  hasUnsavedChanges: (list) => personalExpenseFormIsDirty(getNewPersonalForm(list).state.draft),
};
