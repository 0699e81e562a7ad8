import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { confirmPossibleDuplicate } from '@/core/http/lostLike';
import { heldFields } from '@/core/http/openSubmission';
import { outcomeWords } from '@/core/http/outcomeWords';
import { requireBooked } from '@/core/http/requireBooked';
import { newRequestKey } from '@/core/http/submissionKey';
import { submitOnce } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { changedByColleagueText } from '@/core/json/latestRecord';
import { showAlert } from '@/platform/dialogs';
import { COST_FACTS } from '@/records/expenses/booking/heldCost';
import { requireUnchangedAmounts } from '@/records/expenses/booking/unchangedAmounts';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { confirmAction, confirmDiscard } from '@/ui/dialogs/confirmAction';

import type { ExpensePieceProps, RoutePieceProps } from '../cards/pieceProps';
import { changeBeingSent, sendTripChange, showFormErrors, writeForms } from '../forms/sendTripChange';
import type { TripForms } from '../forms/tripForms';
import { expenseRowId } from '../records/recordIdentity';
import { formatTzs, hasRowAmount, rowAmount } from '../records/rowDisplay';
import type { TripsViewModel } from '../screen/tripsViewModel';
import {
  EMPTY_EXPENSE,
  type ExpenseDraft,
  expenseBody,
  expenseDraftErrors,
  expenseDraftOf,
  expenseTotal,
  expenseValues,
  mergeLatestAmounts,
} from './expenseDraft';

const NO_NEW_EXPENSE = { newExpenseRouteId: '', newExpense: EMPTY_EXPENSE, newExpenseErrors: {}, newExpenseForm: '' };
const NO_EXPENSE_EDIT = { editedExpense: null, expenseEdit: EMPTY_EXPENSE, expenseEditErrors: {} };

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
export const expenseChangeName = {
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
export async function openExpenseForm(viewModel: TripsViewModel, routeId: string): Promise<void> {
  const { forms } = viewModel.read();
  if (forms.newExpenseRouteId !== routeId) {
    if (isHalfTyped(forms) && !(await confirmDiscard('expense'))) return;
    writeForms(viewModel, {
      ...NO_EXPENSE_EDIT,
      ...NO_NEW_EXPENSE,
      newExpenseRouteId: routeId,
      newExpenseForm: newRequestKey(),
    });
  }
  viewModel.openRoute(routeId);
  viewModel.write({ pendingRevealId: newExpenseFormId(routeId) });
}

function isHalfTyped({ newExpense, editedExpense, expenseEdit }: TripForms): boolean {
  const unchanged = editedExpense === null ? EMPTY_EXPENSE : expenseDraftOf(editedExpense);
  return [
    [newExpense, EMPTY_EXPENSE],
    [expenseEdit, unchanged],
  ].some(([typed, before]) => JSON.stringify(typed) !== JSON.stringify(before));
}

export function closeExpenseForm(viewModel: TripsViewModel): void {
  writeForms(viewModel, NO_NEW_EXPENSE);
}

export async function createRouteExpense(viewModel: TripsViewModel, { trip, routeId }: RoutePieceProps): Promise<void> {
  const { forms, lists } = viewModel.read();
  const { newExpense } = forms;
  if (changeBeingSent(viewModel.read())) return;
  const newExpenseErrors = expenseDraftErrors(newExpense, lists.bankAccounts);
  writeForms(viewModel, { newExpenseErrors });
  const [missing] = Object.values(newExpenseErrors);
  if (missing) return showFormErrors(missing);

  const { newExpenseForm: form } = forms;
  const total = expenseTotal(newExpense);
  const name = expenseChangeName.create(routeId);
  const content = { route_id: routeId, ...expenseBody(newExpense, lists.bankAccounts) };
  const isSure = await confirmPossibleDuplicate({ path: '/expenses', content, form, recognisedBy: COST_FACTS });
  if (!isSure || changeBeingSent(viewModel.read())) return;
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
          mayBeEarlier ? { holds: heldFields(normalizeSingleEntityRecord(reply), EXPENSE_FIELDS) } : 'booked',
      });
      const outcome = requireBooked(submitted);

      const saved = normalizeSingleEntityRecord(outcome.answer);
      if (saved) showNewExpense(viewModel, trip, { ...saved, route_id: saved.route_id ?? routeId });
      // The user may have opened another form meanwhile.
      if (viewModel.read().forms.newExpenseForm === form) closeExpenseForm(viewModel);
      if (outcome.status === 'booked before') void showAlert('Recorded once', earlierTryText(saved, total));
      else if (outcome.isRepeat) void showAlert(...outcomeWords(outcome, ''));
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
  writeForms(viewModel, { editedExpense: expense, expenseEdit: expenseDraftOf(expense), expenseEditErrors: {} });
  viewModel.write({ pendingRevealId: expenseEditFormId(expense) });
}

export function closeExpenseEdit(viewModel: TripsViewModel): void {
  writeForms(viewModel, NO_EXPENSE_EDIT);
}

export async function saveRouteExpenseEdit(
  viewModel: TripsViewModel,
  { trip, expense }: ExpensePieceProps,
): Promise<void> {
  const { forms, lists } = viewModel.read();
  const { editedExpense, expenseEdit } = forms;
  if (!editedExpense || changeBeingSent(viewModel.read())) return;
  const opened = expenseDraftOf(editedExpense);
  const expenseEditErrors = expenseDraftErrors(expenseEdit, lists.bankAccounts, opened);
  writeForms(viewModel, { expenseEditErrors });
  const [missing] = Object.values(expenseEditErrors);
  if (missing) return showFormErrors(missing);

  const id = expenseRowId(expense);
  const changes = expenseBody(expenseEdit, lists.bankAccounts, editedExpense);
  if (Object.keys(changes).length === 0) return closeExpenseEdit(viewModel);
  let saved: JsonRecord | null = null;
  await sendTripChange(viewModel, {
    name: expenseChangeName.edit(id),
    trip,
    async send(token, reload) {
      const valuesOf = (draft: ExpenseDraft) => expenseValues(draft, lists.bankAccounts);
      await requireUnchangedAmounts(token, {
        expense: editedExpense,
        opened: valuesOf(opened),
        typed: valuesOf(expenseEdit),
        valuesOf: (latest) => valuesOf(expenseDraftOf(latest)),
        compareWith(latest, newAmounts) {
          writeForms(viewModel, {
            editedExpense: latest,
            expenseEdit: mergeLatestAmounts(opened, viewModel.read().forms.expenseEdit, expenseDraftOf(latest)),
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
      if (viewModel.read().forms.editedExpense === editedExpense) closeExpenseEdit(viewModel);
    },
    failure: ['Error', 'Failed to update expense.'],
  });
}

export async function deleteRouteExpense(
  viewModel: TripsViewModel,
  { trip, expense }: ExpensePieceProps,
): Promise<void> {
  const id = expenseRowId(expense);
  const isSure = await confirmAction(
    'Delete Expense',
    'Are you sure you want to delete this expense? This keeps the audit trail on the server.',
    { confirmText: 'Delete', destructive: true },
  );
  if (!isSure) return;
  await sendTripChange(viewModel, {
    name: expenseChangeName.remove(id),
    trip,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/expenses/${id}`, token),
    saved: () => viewModel.showWritten(trip, 'expenses', (rows) => rows.filter((row) => expenseRowId(row) !== id)),
    success: ['Success', 'Expense deleted successfully.'],
    failure: ['Error', 'Failed to delete expense.'],
  });
}
