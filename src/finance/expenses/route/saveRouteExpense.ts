import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readInvoiceRowFxTzsPerUsd } from '@/records/invoices/invoiceBalance';
import { readOpenTrackingRowTruckKey, resolveOpenTrackingRowRouteId } from '@/records/tracking/trackingFacts';
import type { OpenList } from '@/resource-list/contract/openList';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';
import { expenseRoutes } from './expenseRoutes';
import { postExpenseLine, tellEarlierTries } from './postExpenseLine';
import {
  type BookedLine,
  type RouteExpenseLine,
  readBookedLine,
  routeExpenseErrors,
  routeExpenseLines,
  savedExpenseText,
} from './routeExpenseBody';
import { chooseRoute, nextRouteExpense } from './routeExpenseDraft';
import { composerSlice, routeExpenseForm } from './routeExpenseForm';
import { confirmedRoute } from './routeForDate';
import { routeInvoices } from './routeInvoices';

/** The server's names for fields that the form calls otherwise. */
const FIELD_NAMES = { total_amount: 'amount', account_id: 'supplier_id', truck_id: 'truck_filter_id' };
const LINE_DETAILS = ['item_number', 'item_price'];

/** Posts the cost, one line for each of its routes. `addAnother` keeps the form open for the next one. */
export async function saveRouteExpense(list: OpenList, mode: 'save' | 'addAnother'): Promise<void> {
  if (isSending(list) || !isComplete(list)) return;
  const { wasSent } = routeExpenseForm(list).state.draft;
  list.write(composerSlice, { saved: '', notice: '' });
  await sendForm(list, {
    form: {
      key: routeExpenseForm(list).key,
      // A refused line may follow on one that was booked: the key stays for both.
      refuse: (errors) => routeExpenseForm(list).showErrors(errors),
      finish: () => startNextExpense(list, mode),
    },
    fieldNames: FIELD_NAMES,
    send: async (token, key) => {
      const routeIds = await routesToPostOn(list);
      return postLines(list, token, routeExpenseLines(routeExpenseForm(list).state.draft, routeIds, key));
    },
    saved({ lines, lastId }) {
      list.write(composerSlice, { saved: savedExpenseText(lines, lastId) });
      if (wasSent) tellEarlierTries(lines);
    },
    readAgain: async () => list.reloadSoon(),
    failure: ['Create failed', 'Failed to create expense. The form was left as you entered it.'],
  });
}

function isComplete(list: OpenList): boolean {
  const form = routeExpenseForm(list);
  const { draft } = form.state;
  const route = expenseRoutes(list).find((row) => resolveOpenTrackingRowRouteId(row) === draft.route_id);
  const invoice = routeInvoices(list, draft.route_id).rows.find(({ id }) => id === draft.invoice_id);
  const errors = routeExpenseErrors(draft, {
    knowsTruck: route !== undefined && readOpenTrackingRowTruckKey(route) !== '',
    invoiceRate: invoice ? readInvoiceRowFxTzsPerUsd(invoice) : null,
  });
  form.showErrors(errors);
  const names = Object.keys(errors);
  if (names.length === 0) return true;
  list.write(composerSlice, {
    saved: '',
    notice: '',
    ...(names.some((name) => LINE_DETAILS.includes(name)) && { showsItemDetails: true }),
  });
  showTop(list);
  if (errors.exchange_rate_tzs_per_usd) void showAlert('Exchange rate', errors.exchange_rate_tzs_per_usd);
  return false;
}

/** An invoice ties the cost to its own route, whatever the day says. */
async function routesToPostOn(list: OpenList): Promise<readonly string[]> {
  const form = routeExpenseForm(list);
  const { draft } = form.state;
  if (draft.allocation === 'multiple_routes') return draft.routeIds;
  if (draft.postMode === 'customer') return [draft.route_id];
  const route = await confirmedRoute(draft, expenseRoutes(list));
  if (route.id !== draft.route_id) form.type(chooseRoute(draft, route));
  return [route.id];
}

interface PostedLines {
  readonly lines: readonly BookedLine[];
  readonly lastId: string;
}

/** One after the other. What was booked before a failure stays booked, and is in the list at once. */
async function postLines(list: OpenList, token: string, lines: readonly RouteExpenseLine[]): Promise<PostedLines> {
  const booked: BookedLine[] = [];
  let lastId = '';
  for (const line of lines) {
    const record = await postLine(list, token, line, booked.length, lines.length);
    booked.push(readBookedLine(line, record));
    if (!record) continue;
    lastId = readExpenseId(record) || lastId;
    list.putRows([record], { areNew: true });
  }
  return { lines: booked, lastId };
}

async function postLine(
  list: OpenList,
  token: string,
  line: RouteExpenseLine,
  done: number,
  count: number,
): Promise<JsonRecord | null> {
  const note = (unconfirmedRouteId: string) => routeExpenseForm(list).type({ wasSent: true, unconfirmedRouteId });
  try {
    return await postExpenseLine(token, line, note);
  } catch (error) {
    if (done > 0) tellPartlySaved(list, done, count);
    throw error;
  }
}

function tellPartlySaved(list: OpenList, done: number, count: number): void {
  const notice = `Saved on ${done} of ${count} routes. Save again for the others: what is in the books stays as it is.`;
  list.write(composerSlice, { notice });
  showTop(list);
}

function startNextExpense(list: OpenList, mode: 'save' | 'addAnother'): void {
  const { draft } = routeExpenseForm(list).state;
  const { keepsFields } = list.read(composerSlice);
  routeExpenseForm(list).finish();
  if (mode === 'addAnother') routeExpenseForm(list).open(nextRouteExpense(draft, businessDay(), keepsFields));
  showTop(list);
}

/** Once the words that stand there now are drawn. */
function showTop(list: OpenList): void {
  list.later('top of the expense form', 50, list.viewport.scrollToTop);
}
