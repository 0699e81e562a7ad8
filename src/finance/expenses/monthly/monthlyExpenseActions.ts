import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { changedFields } from '@/core/json/sentFields';
import { supplierPickOptions, validBankAccountOptions } from '@/finance/treasury/movements/pickOptions';
import { showAlert } from '@/platform/dialogs';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { createRecordForms } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { expenseTruckOptions } from '../list/expenseTruckOptions';
import { EMPTY_MONTHLY_EXPENSE_FIELDS, validateMonthlyExpensePayload } from './monthlyExpenseDraft';
import { buildMonthlyExpenseEditBody, buildMonthlyExpenseEditDraft } from './monthlyExpenseEdit';

export const monthlyExpenseEditForms = createRecordForms('monthlyExpenseEdits', EMPTY_MONTHLY_EXPENSE_FIELDS);

/** Opens the form at once, and again when the names of trucks, suppliers and accounts are loaded. */
export const startMonthlyExpenseEdit: RowAction = async (list, expense) => {
  const id = readExpenseId(expense);
  if (!id || !list.getSetup().rights.canEdit) return;
  const open = () =>
    monthlyExpenseEditForms.getForm(list, id).open(
      buildMonthlyExpenseEditDraft(expense, {
        trucks: expenseTruckOptions(readReferenceList(list, 'trucks').rows),
        suppliers: supplierPickOptions(readReferenceList(list, 'suppliers').rows),
        accounts: validBankAccountOptions(readReferenceList(list, 'bankAccounts').rows),
      }),
    );
  open();
  const { draft } = monthlyExpenseEditForms.getForm(list, id).state;
  await loadReferenceLists(list, ['trucks', 'suppliers', 'bankAccounts'], { priority: true });
  const { isOpen, draft: now } = monthlyExpenseEditForms.getForm(list, id).state;
  if (isOpen && now === draft) open();
};

export const saveMonthlyExpenseEdit: RowAction = (list, expense, reload) => {
  const id = readExpenseId(expense);
  const form = monthlyExpenseEditForms.getForm(list, id);
  const { openedDraft, draft, isOpen } = form.state;
  if (!id || !isOpen || !list.getSetup().rights.canEdit) return;
  const { errors } = validateMonthlyExpensePayload(draft);
  form.showErrors(errors);
  const messages = Object.values(errors);
  if (messages.length > 0) {
    void showAlert('Missing details', messages.join('\n'));
    return;
  }
  const changes = changedFields(buildMonthlyExpenseEditBody(openedDraft), buildMonthlyExpenseEditBody(draft));
  void sendCorrection(list, changes, {
    form,
    reload,
    send: (token) => mutateAuthedResource('PUT', apiPath`/monthly-expenses/${id}`, token, changes),
    success: () => ['Success', 'Indirect expense updated.'],
    failure: ['Update failed', 'Failed to update indirect expense.'],
  });
};

export const deleteMonthlyExpense: RowAction = async (list, expense, reload) => {
  const id = readExpenseId(expense);
  if (!id || !list.getSetup().rights.canDelete) return;
  if (readMonthlyExpensePaid(expense) > 0) {
    void showAlert('Cannot delete', 'This expense already has payments recorded.');
    return;
  }
  const options = { confirmText: 'Delete', destructive: true };
  if (!(await confirmAction('Delete indirect expense', 'Delete this monthly expense?', options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/monthly-expenses/${id}`, token),
    saved: () => list.removeRows([id]),
    success: () => ['Success', 'Indirect expense deleted.'],
    failure: ['Delete failed', 'Failed to delete indirect expense.'],
  });
};
