import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { showAlert } from '@/platform/dialogs';
import { requireUnchangedAmounts } from '@/records/expenses/booking/unchangedAmounts';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseLooksPaidOrLinked } from '@/records/expenses/lists/expensePresentation';
import { toggledStatus } from '@/records/toggledStatus';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { createRecordForms } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { expenseTypeOptions } from '../list/expenseTypeOptions';
import {
  buildExpenseStatusBody,
  buildRouteExpenseEditBody,
  buildRouteExpenseEditDraft,
  mergeExpenseLineWithLatest,
  parseRouteExpenseValues,
  routeExpenseEditErrors,
} from './routeExpenseEdit';

export const routeExpenseEditForms = createRecordForms('routeExpenseEdits', buildRouteExpenseEditDraft({}));

/** The server's field name, followed by the form's name. */
const FIELD_NAMES = { total_amount: 'amount' };
/** If the server is busy, retry only once. */
const SENDING = { max429Retries: 1 };

export const beginRouteExpenseEdit: RowAction = (list, expense) => {
  const id = readExpenseId(expense);
  if (!id || !list.getSetup().rights.canEdit) return;
  routeExpenseEditForms.getForm(list, id).open(buildRouteExpenseEditDraft(expense, expenseTypeOptions(list)));
};

export const saveRouteExpenseEdit: RowAction = (list, expense, reload) => {
  const id = readExpenseId(expense);
  const form = routeExpenseEditForms.getForm(list, id);
  const { openedDraft, draft, isOpen } = form.state;
  if (!id || !isOpen || !list.getSetup().rights.canEdit) return;
  const errors = routeExpenseEditErrors(openedDraft, draft);
  form.showErrors(errors);
  const messages = Object.values(errors);
  if (messages.length > 0) {
    void showAlert('Missing details', messages.join('\n'));
    return;
  }
  const changes = buildRouteExpenseEditBody(openedDraft, draft);
  void sendCorrection(list, changes, {
    form,
    reload,
    fieldNames: FIELD_NAMES,
    async send(token) {
      await requireUnchangedAmounts(token, {
        expense,
        opened: parseRouteExpenseValues(openedDraft),
        typed: parseRouteExpenseValues(draft),
        valuesOf: (latest) => parseRouteExpenseValues(buildRouteExpenseEditDraft(latest)),
        compareWith(latest) {
          const now = routeExpenseEditForms.getForm(list, id).state.draft;
          const { item_number, item_price, amount } = buildRouteExpenseEditDraft(latest);
          form.mergeLatest({ ...openedDraft, item_number, item_price, amount });
          form.updateDraft(mergeExpenseLineWithLatest(openedDraft, now, { item_number, item_price, amount }));
        },
      });
      return mutateAuthedResource('PUT', apiPath`/expenses/${id}`, token, changes, SENDING);
    },
    success: () => ['Success', 'Expense updated successfully.'],
    failure: ['Update failed', 'Failed to update expense.'],
  });
};

export const toggleRouteExpenseStatus: RowAction = (list, expense, reload) => {
  const id = readExpenseId(expense);
  const status = toggledStatus(expense);
  const body = buildExpenseStatusBody(expense, status);
  if (!id) return;
  if (!body) {
    void showAlert('Cannot toggle', 'Expense is missing type or amounts. Open Edit and save once to fix.');
    return;
  }
  void sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('PUT', apiPath`/expenses/${id}`, token, body),
    success: () => ['Success', `Expense marked as ${status}.`],
    failure: ['Status update failed', 'Failed to update expense status.'],
  });
};

const PAID_OR_LINKED =
  'This expense is paid or linked. It is not hard-deleted. Use an authorised reversal if you have permission.';

export const deleteRouteExpense: RowAction = async (list, expense, reload) => {
  const id = readExpenseId(expense);
  if (!id || !list.getSetup().rights.canDelete) return;
  if (expenseLooksPaidOrLinked(expense)) {
    void showAlert('Cannot delete', PAID_OR_LINKED);
    return;
  }
  const options = { confirmText: 'Delete', destructive: true };
  if (!(await confirmAction('Delete Expense', 'Delete this unpaid expense?', options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/expenses/${id}`, token, undefined, SENDING),
    saved: () => list.removeRows([id]),
    success: () => ['Success', 'Expense deleted successfully.'],
    failure: ['Delete failed', 'Failed to delete expense.'],
  });
};
