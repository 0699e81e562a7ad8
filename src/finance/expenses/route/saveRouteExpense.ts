import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readInvoiceRowFxTzsPerUsd } from '@/records/invoices/invoiceBalance';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { readOpenTrackingRowTruckKey, resolveOpenTrackingRowRouteId } from '@/records/tracking/trackingFacts';
import type { OpenList } from '@/resource-list/contract/openList';
import { isSending } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';

import { buildSubmissionKeys } from '../buildSubmissionKeys';
import { buildRouteExpenseSubmission } from './buildRouteExpenseSubmission';
import { getExpenseRoutes } from './expenseRoutes';
import {
  buildRouteExpenseLines,
  expenseSavedMessage,
  type RouteExpenseLine,
  validateRouteExpense,
} from './routeExpenseBody';
import { buildExpenseRouteChange, createNextRouteExpenseDraft } from './routeExpenseDraft';
import { expenseComposerSlice, getRouteExpenseForm } from './routeExpenseForm';
import { confirmDraftRouteForDate } from './routeForDate';
import { loadRouteInvoices, routeInvoices } from './routeInvoices';

/** The server's field names, each followed by the form's name. */
const FIELD_NAMES = { total_amount: 'amount', account_id: 'supplier_id', truck_id: 'truck_filter_id' };
const LINE_DETAILS = ['item_number', 'item_price'];

/** `addAnother` keeps the form open for the next expense. */
export async function saveRouteExpense(list: OpenList, mode: 'save' | 'addAnother'): Promise<void> {
  if (isSending(list) || !isComplete(list)) return;
  const { key, state } = getRouteExpenseForm(list);
  const done: { lines: readonly RouteExpenseLine[]; lastId: string } = { lines: [], lastId: '' };
  list.write(expenseComposerSlice, { saved: '', notice: '' });
  await submitBookingForm(list, {
    form: {
      key,
      showRefusal(errors) {
        const form = getRouteExpenseForm(list);
        // If some routes are already booked, keep the form's key. A new one would book them twice.
        if (form.state.draft.isPartlySaved) form.showErrors(errors);
        else form.showRefusal(errors);
      },
      startAnother() {
        getRouteExpenseForm(list).showRefusal({});
        getRouteExpenseForm(list).updateDraft({ isPartlySaved: false });
      },
      closeAndReset: () => startNextExpense(list, mode),
    },
    fieldNames: FIELD_NAMES,
    async submissions(token) {
      const routeIds = await routesToPostOn(list);
      const { draft } = getRouteExpenseForm(list).state;
      done.lines = buildRouteExpenseLines(draft, routeIds, buildSubmissionKeys(`exp-${key}`, routeIds));
      return done.lines.map((line) => ({
        ...buildRouteExpenseSubmission(token, line, state.draft.isPartlySaved),
        form: line.key,
      }));
    },
    booked(answer) {
      const record = normalizeSingleEntityRecord(answer);
      if (!record) return;
      done.lastId = readExpenseId(record) || done.lastId;
      list.putRows([record], { areNew: true });
    },
    stopped: (count, all) => tellPartlySaved(list, count, all),
    saved: () => list.write(expenseComposerSlice, { saved: expenseSavedMessage(done.lines, done.lastId) }),
    reload: async () => list.reloadSoon(),
    failure: ['Create failed', 'Failed to create expense. The form was left as you entered it.'],
  });
}

function isComplete(list: OpenList): boolean {
  const form = getRouteExpenseForm(list);
  const { draft } = form.state;
  const route = getExpenseRoutes(list).find((row) => resolveOpenTrackingRowRouteId(row) === draft.route_id);
  const invoice = routeInvoices(list, draft.route_id).rows.find(({ id }) => id === draft.invoice_id);
  const errors = validateRouteExpense(draft, {
    knowsTruck: route !== undefined && readOpenTrackingRowTruckKey(route) !== '',
    invoiceRate: invoice ? readInvoiceRowFxTzsPerUsd(invoice) : null,
  });
  form.showErrors(errors);
  const names = Object.keys(errors);
  if (names.length === 0) return true;
  list.write(expenseComposerSlice, {
    saved: '',
    notice: '',
    ...(names.some((name) => LINE_DETAILS.includes(name)) && { showsItemDetails: true }),
  });
  showTop(list);
  if (errors.exchange_rate_tzs_per_usd) void showAlert('Exchange rate', errors.exchange_rate_tzs_per_usd);
  return false;
}

/** An expense with an invoice stays on the invoice's route. */
async function routesToPostOn(list: OpenList): Promise<readonly string[]> {
  const form = getRouteExpenseForm(list);
  const { draft } = form.state;
  if (draft.allocation === 'multiple_routes') return draft.routeIds;
  if (draft.postMode === 'customer') return [draft.route_id];
  const route = await confirmDraftRouteForDate(draft, getExpenseRoutes(list));
  if (route.id !== draft.route_id) form.updateDraft(buildExpenseRouteChange(draft, route));
  return [route.id];
}

function tellPartlySaved(list: OpenList, done: number, count: number): void {
  getRouteExpenseForm(list).updateDraft({ isPartlySaved: true });
  const notice = `Saved on ${done} of ${count} routes. Save again for the others. Nothing is recorded twice.`;
  list.write(expenseComposerSlice, { notice });
  showTop(list);
}

function startNextExpense(list: OpenList, mode: 'save' | 'addAnother'): void {
  const { draft } = getRouteExpenseForm(list).state;
  const { keepsFields } = list.read(expenseComposerSlice);
  getRouteExpenseForm(list).closeAndReset();
  if (mode === 'addAnother') {
    getRouteExpenseForm(list).open(createNextRouteExpenseDraft(draft, businessDay(), keepsFields));
    if (draft.postMode === 'customer') void loadRouteInvoices(list, draft.route_id);
  }
  showTop(list);
}

/** The new message at the top has to be drawn first. */
function showTop(list: OpenList): void {
  list.runLater('top of the expense form', 50, list.viewport.scrollToTop);
}
