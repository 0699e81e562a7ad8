import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { confirmPossibleDuplicate } from '@/core/http/confirmPossibleDuplicate';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { requireBooked } from '@/core/http/requireBooked';
import { newRequestKey } from '@/core/http/submissionKey';
import { submitOnce } from '@/core/http/submissionMemory';
import { readBookedFields } from '@/core/http/unconfirmedSubmission';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { changedByColleagueText } from '@/core/json/mergeWithLatest';
import { showAlert } from '@/platform/dialogs';
import { COST_IDENTITY_FIELDS } from '@/records/expenses/booking/savedCost';
import { requireUnchangedAmounts } from '@/records/expenses/booking/unchangedAmounts';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { confirmAction, confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';

import type { ExpenseRecordProps, RouteRecordProps } from '../cards/tripRecordProps';
import { hasHalfTypedExpense } from '../forms/halfTypedForms';
import { getRunningTripChange, sendTripChange, showValidationError, updateTripForms } from '../forms/sendTripChange';
import { expenseRowId } from '../records/recordIdentity';
import { formatTzs, hasRowAmount, rowAmount } from '../records/rowDisplay';
import type { TripsViewModel } from '../screen/tripsViewModel';
import {
  buildTripExpenseBody,
  buildTripExpenseDraft,
  buildTripExpenseValues,
  EMPTY_TRIP_EXPENSE_DRAFT,
  expenseTotal,
  mergeLatestAmounts,
  type TripExpenseDraft,
  validateTripExpenseDraft,
} from './tripExpenseDraft';

const NO_NEW_EXPENSE = {
  newExpenseRouteId: '',
  newExpense: EMPTY_TRIP_EXPENSE_DRAFT,
  newExpenseErrors: {},
  newExpenseForm: '',
};
const NO_EXPENSE_EDIT = { editedExpense: null, expenseEdit: EMPTY_TRIP_EXPENSE_DRAFT, expenseEditErrors: {} };

/** These fields tell whether the server saved this expense or an earlier attempt. */
const EXPENSE_FIELDS = [
  'route_id',
  'supplier_id',
  'account_id',
  'expense_type_id',
  'item_number',
  'item_price',
  'total_amount',
  'description',
  'expense_date',
];

/** Names of changes, so that the right button shows its progress. */
export const expenseChangeKeys = {
  create: (routeId: string) => `expense-create-${routeId}`,
  edit: (expenseId: string) => `expense-${expenseId}-edit`,
  remove: (expenseId: string) => `expense-${expenseId}-delete`,
};

/** For `pendingRevealId`, which scrolls to the form. */
export function newExpenseFormId(routeId: string): string {
  return `new-expense-${routeId}`;
}

export function expenseEditFormId(expense: JsonRecord): string {
  return `expense-edit-${expenseRowId(expense)}`;
}

/** Opens the form in the route's details. What the user has already typed for this route stays. */
export async function openNewExpenseForm(viewModel: TripsViewModel, routeId: string): Promise<void> {
  const { forms } = viewModel.read();
  if (forms.newExpenseRouteId !== routeId) {
    if (hasHalfTypedExpense(forms)) {
      if (getRunningTripChange(viewModel.read())) return void refuseCloseWhileSending();
      if (!(await confirmDiscard('expense'))) return;
    }
    updateTripForms(viewModel, {
      ...NO_EXPENSE_EDIT,
      ...NO_NEW_EXPENSE,
      newExpenseRouteId: routeId,
      newExpenseForm: newRequestKey(),
    });
  }
  viewModel.openRoute(routeId);
  viewModel.write({ pendingRevealId: newExpenseFormId(routeId) });
}

export function closeNewExpenseForm(viewModel: TripsViewModel): void {
  updateTripForms(viewModel, NO_NEW_EXPENSE);
}

export async function createRouteExpense(
  viewModel: TripsViewModel,
  { trip, routeId }: RouteRecordProps,
): Promise<void> {
  const { forms, lists } = viewModel.read();
  const { newExpense } = forms;
  if (getRunningTripChange(viewModel.read())) return;
  const newExpenseErrors = validateTripExpenseDraft(newExpense, lists.bankAccounts);
  updateTripForms(viewModel, { newExpenseErrors });
  const [missing] = Object.values(newExpenseErrors);
  if (missing) return showValidationError(missing);

  const { newExpenseForm: form } = forms;
  const total = expenseTotal(newExpense);
  const name = expenseChangeKeys.create(routeId);
  const content = { route_id: routeId, ...buildTripExpenseBody(newExpense, lists.bankAccounts) };
  const isSure = await confirmPossibleDuplicate({
    path: '/expenses',
    content,
    form,
    identifyingFields: COST_IDENTITY_FIELDS,
  });
  if (!isSure || getRunningTripChange(viewModel.read())) return;
  let mayBeEarlier = false;
  await sendTripChange(viewModel, {
    name,
    trip,
    async send(token) {
      const submitted = await submitOnce(token, {
        path: '/expenses',
        content,
        title: `${newExpense.type.label} · ${formatTzs(total)}`,
        form,
        newKey: `${name}:${newRequestKey()}:${total}`,
        send({ idempotencyKey, isRetry }) {
          mayBeEarlier = isRetry;
          return mutateAuthedResource('POST', '/expenses', token, { ...content, client_request_id: idempotencyKey });
        },
        judge: (reply) =>
          mayBeEarlier
            ? { bookedFields: readBookedFields(normalizeSingleEntityRecord(reply), EXPENSE_FIELDS) }
            : 'booked',
      });
      const outcome = requireBooked(submitted);

      const saved = normalizeSingleEntityRecord(outcome.answer);
      if (saved) showNewExpense(viewModel, trip, { ...saved, route_id: saved.route_id ?? routeId });
      // The user may have opened another form meanwhile.
      if (viewModel.read().forms.newExpenseForm === form) closeNewExpenseForm(viewModel);
      if (outcome.status === 'booked before') void showAlert('Recorded once', earlierTryText(saved, total));
      else if (outcome.isRepeat) void showAlert(...formatOutcomeMessage(outcome, ''));
      else void showAlert('Success', 'Expense saved successfully.');
    },
    failure: ['Error', 'Failed to create expense.'],
  });
}

function earlierTryText(saved: JsonRecord | null, total: number): string {
  const amount = saved && hasRowAmount(saved) ? rowAmount(saved) : total;
  const difference = amount === total ? '' : `, with ${formatTzs(amount)} instead of ${formatTzs(total)}`;
  return `An earlier attempt had already saved this expense${difference}. Check it below and correct it if needed.`;
}

function showNewExpense(viewModel: TripsViewModel, trip: JsonRecord, saved: JsonRecord): void {
  const id = expenseRowId(saved);
  viewModel.showWritten(trip, 'expenses', (rows) =>
    id && rows.some((row) => expenseRowId(row) === id) ? rows : [saved, ...rows],
  );
}

export function startRouteExpenseEdit(viewModel: TripsViewModel, expense: JsonRecord): void {
  updateTripForms(viewModel, {
    editedExpense: expense,
    expenseEdit: buildTripExpenseDraft(expense),
    expenseEditErrors: {},
  });
  viewModel.write({ pendingRevealId: expenseEditFormId(expense) });
}

export function closeExpenseEditForm(viewModel: TripsViewModel): void {
  updateTripForms(viewModel, NO_EXPENSE_EDIT);
}

export async function saveRouteExpenseEdit(
  viewModel: TripsViewModel,
  { trip, expense }: ExpenseRecordProps,
): Promise<void> {
  const { forms, lists } = viewModel.read();
  const { editedExpense, expenseEdit } = forms;
  if (!editedExpense || getRunningTripChange(viewModel.read())) return;
  const opened = buildTripExpenseDraft(editedExpense);
  const expenseEditErrors = validateTripExpenseDraft(expenseEdit, lists.bankAccounts, opened);
  updateTripForms(viewModel, { expenseEditErrors });
  const [missing] = Object.values(expenseEditErrors);
  if (missing) return showValidationError(missing);

  const id = expenseRowId(expense);
  const changes = buildTripExpenseBody(expenseEdit, lists.bankAccounts, editedExpense);
  if (Object.keys(changes).length === 0) return closeExpenseEditForm(viewModel);
  let saved: JsonRecord | null = null;
  await sendTripChange(viewModel, {
    name: expenseChangeKeys.edit(id),
    trip,
    async send(token, reload) {
      const valuesOf = (draft: TripExpenseDraft) => buildTripExpenseValues(draft, lists.bankAccounts);
      await requireUnchangedAmounts(token, {
        expense: editedExpense,
        opened: valuesOf(opened),
        typed: valuesOf(expenseEdit),
        valuesOf: (latest) => valuesOf(buildTripExpenseDraft(latest)),
        compareWith(latest, newAmounts) {
          updateTripForms(viewModel, {
            editedExpense: latest,
            expenseEdit: mergeLatestAmounts(opened, viewModel.read().forms.expenseEdit, buildTripExpenseDraft(latest)),
            expenseEditErrors: { price: changedByColleagueText(newAmounts) },
          });
          void reload();
        },
      });
      saved = normalizeSingleEntityRecord(await mutateAuthedResource('PUT', apiPath`/expenses/${id}`, token, changes));
    },
    saved() {
      viewModel.showWritten(trip, 'expenses', (rows) =>
        rows.map((row) => (expenseRowId(row) === id ? { ...row, ...saved } : row)),
      );
      if (viewModel.read().forms.editedExpense === editedExpense) closeExpenseEditForm(viewModel);
    },
    failure: ['Error', 'Failed to update expense.'],
  });
}

export async function deleteRouteExpense(
  viewModel: TripsViewModel,
  { trip, expense }: ExpenseRecordProps,
): Promise<void> {
  const id = expenseRowId(expense);
  const isSure = await confirmAction(
    'Delete Expense',
    'Are you sure you want to delete this expense? This keeps the audit trail on the server.',
    { confirmText: 'Delete', destructive: true },
  );
  if (!isSure) return;
  await sendTripChange(viewModel, {
    name: expenseChangeKeys.remove(id),
    trip,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/expenses/${id}`, token),
    saved: () => viewModel.showWritten(trip, 'expenses', (rows) => rows.filter((row) => expenseRowId(row) !== id)),
    success: ['Success', 'Expense deleted successfully.'],
    failure: ['Error', 'Failed to delete expense.'],
  });
}
