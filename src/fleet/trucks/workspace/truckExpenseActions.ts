/*
 * Carries out what the user does to an expense in the truck workspace: edit, void or delete it, or
 * reopen its route. Open forms live in the view model's `expenseForms`, keyed by expense id, so an
 * expense has at most one form and opening another kind replaces it. Checks and confirmations come
 * first, then the write goes through `viewModel.change`, whose `saved` callback closes the form.
 * Reopening a route leaves the form alone.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { reopenClosedRoute } from '@/fleet/trips/forms/reopenRoute';
import { readRouteTripId } from '@/fleet/trips/records/recordIdentity';
import { showAlert } from '@/platform/dialogs';
import { requireUnchangedAmounts } from '@/records/expenses/booking/unchangedAmounts';
import { readExpense } from '@/records/expenses/expense';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseLooksPaidOrLinked } from '@/records/expenses/lists/expensePresentation';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import {
  buildTruckExpenseBody,
  buildTruckExpenseDraft,
  buildTruckExpenseValues,
  type TruckExpenseDraft,
  type TruckExpenseForm,
  validateTruckExpenseDraft,
} from './truckExpenseForm';
import type { TruckWorkspaceViewModel } from './truckWorkspaceViewModel';

const ROUTE_ID = fieldList('route_id', 'routeId');
const TRIP_ID = fieldList('trip_id', 'tripId', 'trip.id');
/**
 * Counted after trimming. The alert in `voidUnpaidExpense` spells out the same number, so change
 * both together.
 */
const SHORTEST_REASON = 3;

function writeForm(viewModel: TruckWorkspaceViewModel, id: string, form: TruckExpenseForm | null): void {
  viewModel.store.setState(({ expenseForms }) => {
    // Works on a copy, because subscribers of the store notice a change by the new Map. Changing
    // the existing one in place would go unseen.
    const forms = new Map(expenseForms);
    if (form) forms.set(id, form);
    else forms.delete(id);
    return { expenseForms: forms };
  });
}

/**
 * `opened` keeps the expense as it was when the form opened. Saving compares the draft with it, so
 * a list that reloads meanwhile doesn't shift what counts as a change.
 */
export function startExpenseEdit(viewModel: TruckWorkspaceViewModel, expense: JsonRecord): void {
  writeForm(viewModel, readExpenseId(expense), {
    kind: 'edit',
    opened: expense,
    draft: buildTruckExpenseDraft(expense),
  });
}

export function openExpenseVoidForm(viewModel: TruckWorkspaceViewModel, expense: JsonRecord): void {
  // Paid or linked expenses are turned away before the form opens, so nobody types a reason in
  // vain.
  if (expenseLooksPaidOrLinked(expense)) {
    void showAlert(
      'Cannot void',
      'This expense is paid or linked. Soft-void is only for unpaid errors. History stays; no payment is reversed.',
    );
    return;
  }
  writeForm(viewModel, readExpenseId(expense), { kind: 'void', reason: '' });
}

export function updateTruckExpenseDraft(
  viewModel: TruckWorkspaceViewModel,
  id: string,
  change: Partial<TruckExpenseDraft>,
): void {
  const form = viewModel.store.getState().expenseForms.get(id);
  // Without an open edit form the change is dropped, so late input can't bring back a closed form
  // or overwrite a void form.
  if (form?.kind === 'edit') writeForm(viewModel, id, { ...form, draft: { ...form.draft, ...change } });
}

/**
 * Replaces only the record that the draft is compared with. What the user typed stays, and the
 * next save works out its changes against the newer record.
 */
function compareWith(viewModel: TruckWorkspaceViewModel, id: string, opened: JsonRecord): void {
  const form = viewModel.store.getState().expenseForms.get(id);
  if (form?.kind === 'edit') writeForm(viewModel, id, { ...form, opened });
}

export function updateVoidReason(viewModel: TruckWorkspaceViewModel, id: string, reason: string): void {
  // Unlike the draft update, this doesn't look at the existing form. It would replace an edit form
  // or create a new one, so call it only while the void form is open.
  writeForm(viewModel, id, { kind: 'void', reason });
}

export function closeTruckExpenseForm(viewModel: TruckWorkspaceViewModel, id: string): void {
  writeForm(viewModel, id, null);
}

export async function saveTruckExpenseEdit(
  viewModel: TruckWorkspaceViewModel,
  truckId: string,
  expense: JsonRecord,
): Promise<void> {
  const id = readExpenseId(expense);
  // The form is read from the store when saving starts, so it includes the latest input. A missing
  // form or a void form ends the save silently.
  const form = viewModel.store.getState().expenseForms.get(id);
  if (form?.kind !== 'edit') return;
  const { opened, draft } = form;
  const errors = validateTruckExpenseDraft(draft);
  if (errors.amount) return showAlert('Invalid amount', errors.amount);
  // The date field already shows its own error.
  if (errors.expense_date) return;
  // An expense without a type isn't saved from here; the alert sends the user to Expenses instead.
  if (!readExpense(expense).typeId) {
    return showAlert('Cannot edit here', 'Gharama hii haina aina. Fungua Expenses ili kuirekebisha.');
  }
  // Built from `opened`, not from the current `expense`. If no field is left to send, the form
  // closes without a request or a success message.
  const changes = buildTruckExpenseBody(opened, draft);
  if (Object.keys(changes).length === 0) return closeTruckExpenseForm(viewModel, id);
  await viewModel.change({
    name: id,
    truckId,
    async send(token) {
      // Has to finish before the PUT. If it rejects, for instance because the amounts changed
      // since the form opened, nothing is written.
      await requireUnchangedAmounts(token, {
        expense: opened,
        opened: buildTruckExpenseValues(opened),
        typed: buildTruckExpenseValues(opened, draft),
        valuesOf: buildTruckExpenseValues,
        compareWith: (latest) => compareWith(viewModel, id, latest),
      });
      await mutateAuthedResource('PUT', apiPath`/expenses/${id}`, token, changes);
    },
    saved: () => closeTruckExpenseForm(viewModel, id),
    reload: 'pull',
    success: ['Success', 'Expense updated.'],
    failure: ['Update failed', 'Failed to update expense.'],
  });
}

export async function voidUnpaidExpense(
  viewModel: TruckWorkspaceViewModel,
  truckId: string,
  expense: JsonRecord,
): Promise<void> {
  const id = readExpenseId(expense);
  const form = viewModel.store.getState().expenseForms.get(id);
  if (form?.kind !== 'void') return;
  // Surrounding spaces don't count: "  ab " has two characters and is refused, while "abc" passes.
  // The trimmed text is also what the user confirms and what is sent.
  const reason = form.reason.trim();
  if (reason.length < SHORTEST_REASON) {
    return showAlert('Cancelled', 'Void was not sent. A reason of at least 3 characters is required.');
  }
  const question = `Confirm void?\n\nReason: ${reason}\n\nNo payment is reversed. The original amounts stay on the row.`;
  // Declining leaves the form open with its reason, so the user can go on from there.
  if (!(await confirmAction('Void unpaid expense', question, { confirmText: 'Void', destructive: true }))) return;
  await viewModel.change({
    name: id,
    truckId,
    send: (token) => mutateAuthedResource('POST', apiPath`/expenses/${id}/admin-void`, token, { reason }),
    saved: () => closeTruckExpenseForm(viewModel, id),
    reload: 'pull',
    success: [
      'Voided',
      'Expense soft-voided. History kept. Unpaid balance cleared. Route status restored if it was closed.',
    ],
    failure: ['Void failed', 'Could not void this expense.'],
  });
}

export async function deleteTruckExpense(
  viewModel: TruckWorkspaceViewModel,
  truckId: string,
  expense: JsonRecord,
): Promise<void> {
  const id = readExpenseId(expense);
  // Without an id the request path wouldn't name an expense, so nothing is asked or sent.
  if (!id) return;
  if (expenseLooksPaidOrLinked(expense)) {
    return showAlert(
      'Cannot delete',
      'This expense is paid or linked. It is not hard-deleted. Open the expense for an authorised reversal if you have permission.',
    );
  }
  const question = 'Delete this unpaid expense? This keeps the audit trail on the server.';
  if (!(await confirmAction('Delete expense', question, { confirmText: 'Delete', destructive: true }))) return;
  await viewModel.change({
    name: id,
    truckId,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/expenses/${id}`, token),
    // The deleted expense may still have an edit or void form open, whose entry would otherwise
    // stay in the store.
    saved: () => closeTruckExpenseForm(viewModel, id),
    reload: 'pull',
    success: ['Success', 'Expense deleted.'],
    failure: ['Delete failed', 'Failed to delete expense.'],
  });
}

/**
 * Reopens a closed route, so that its expenses can be corrected. `routeId` is empty if the card isn't part of a route.
 */
export async function reopenRouteForExpense(
  viewModel: TruckWorkspaceViewModel,
  truckId: string,
  expense: JsonRecord,
  routeId = '',
): Promise<void> {
  // The route of the card takes precedence over the one that the expense names.
  const id = routeId || firstFilledText(expense, ROUTE_ID);
  if (!id) {
    return showAlert(
      'Cannot reopen here',
      "This expense doesn't belong to a route. Open the expense in Expenses for the authorised correction. Historical payments stay unchanged.",
    );
  }
  const question =
    'Reopen this completed route so an authorised correction can be saved? Expenses, invoices, and payments stay as they are. This does not resend a payment.';
  if (!(await confirmAction('Reopen route', question, { confirmText: 'Reopen route' }))) return;
  const { token } = viewModel.trucks;
  // Looked up only after the confirmation, because it may need a request of its own.
  const tripId = await tripIdOfExpense(token, expense, id);
  await reopenClosedRoute({
    token,
    routeId: id,
    tripId,
    // The step is spread last, so whatever it sets replaces these defaults, including the reload.
    // The change is named after the expense, not the route.
    change: (step) => viewModel.change({ name: readExpenseId(expense), truckId, reload: 'pull', ...step }),
  });
}

/** Some expenses don't name their trip, but their route does. */
async function tripIdOfExpense(token: string, expense: JsonRecord, routeId: string): Promise<string> {
  const tripId = firstFilledText(expense, TRIP_ID);
  if (tripId) return tripId;
  // A failed request becomes null and doesn't stop the reopening. If no route can be read from the
  // reply, the trip id stays empty.
  const reply = await fetchAuthedResource(apiPath`/routes/${routeId}`, token).catch(() => null);
  const route = normalizeSingleEntityRecord(reply);
  return route ? readRouteTripId(route) : '';
}
