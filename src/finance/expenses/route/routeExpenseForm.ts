import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { businessDay } from '@/core/time/businessTime';
import { formatRouteSummary } from '@/finance/invoices/create/unbilledRoutesSlice';
import { getOpenSupplier } from '@/finance/suppliers/list/watchOpenSupplier';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { showChoiceDialog } from '@/platform/dialogs';
import { expenseComposerTitle, expenseDraftIsDirty } from '@/records/expenses/booking/expenseDraftState';
import { emptyExpensePayment } from '@/records/funding/expensePaymentDraft';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { readOpenTrackingRowTruckKey } from '@/records/tracking/trackingFacts';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { PostingForm } from '@/resource-list/contract/recordKind';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import {
  createRecordForms,
  NEW_RECORD_ID,
  type RecordForm,
  type TextFieldName,
} from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';

import { applyExpenseWorkflowDraft } from '../expenseWorkflows';
import { loadExpenseRoutes } from './expenseRoutes';
import { buildExpenseSupplierChange, EMPTY_ROUTE_EXPENSE, type RouteExpenseDraft } from './routeExpenseDraft';

export const routeExpenseForms = createRecordForms<RouteExpenseDraft>('routeExpense', EMPTY_ROUTE_EXPENSE);

interface ComposerState {
  /** The confirmation of the last save. */
  readonly saved: string;
  /** Tells the user that only some routes were booked. */
  readonly notice: string;
  readonly includeClosedRoutes: boolean;
  readonly routeSearch: string;
  readonly showsItemDetails: boolean;
  /** The next expense keeps the route, payee and type of the last one. */
  readonly keepsFields: boolean;
}

export const expenseComposerSlice: ListSlice<ComposerState> = {
  id: 'expenseComposer',
  createInitialState: () => ({
    saved: '',
    notice: '',
    includeClosedRoutes: false,
    routeSearch: '',
    showsItemDetails: false,
    keepsFields: true,
  }),
};

export function getRouteExpenseForm(list: OpenList): RecordForm<RouteExpenseDraft> {
  return routeExpenseForms.getForm(list, NEW_RECORD_ID);
}

/** A new expense wouldn't appear among the rows of the financial export. */
export function canPostExpenses(list: OpenList): boolean {
  const { rights, flags } = list.getSetup();
  return rights.canMutate && !flags.isFinancialExpenseExport;
}

/** Opens an empty form. Does nothing while an expense is being saved. */
export function openExpenseComposer(list: OpenList, workflow = '', routeId = ''): void {
  if (!canPostExpenses(list) || isSending(list)) return;
  const { postMode, intent, funding } = applyExpenseWorkflowDraft(workflow);
  const today = businessDay();
  // Finish the old form to get a new key. Otherwise, the next expense could count as a duplicate.
  getRouteExpenseForm(list).closeAndReset();
  getRouteExpenseForm(list).open({
    ...EMPTY_ROUTE_EXPENSE,
    postMode,
    ...(postMode === 'supplier' && buildExpenseSupplierChange(getOpenSupplier(list.getSetup().session.userKey))),
    expense_date: today,
    payment: { ...emptyExpensePayment(today), intent, funding },
    route_id: routeId,
  });
  list.write(expenseComposerSlice, { saved: '', notice: '', routeSearch: '' });
  list.viewport.scrollToTop();
  void loadReferenceLists(list, ['expenseTypes', 'suppliers', 'bankAccounts'], { priority: true });
  void loadExpenseRoutes(list);
  if (routeId) void describeGivenRoute(list, routeId);
}

/** Fills in the route's name and truck. If the route can't be loaded, shows its id. */
async function describeGivenRoute(list: OpenList, id: string): Promise<void> {
  const { token } = list.getSetup().session;
  const { key } = getRouteExpenseForm(list).state;
  if (!token) return;
  const reply = await fetchAuthedResource(apiPath`/routes/${id}`, token, { priority: true }).catch(() => null);
  const route = normalizeSingleEntityRecord(reply);
  const form = getRouteExpenseForm(list);
  if (form.state.key !== key || form.state.draft.route_id !== id) return;
  const truckId = route ? readOpenTrackingRowTruckKey(route) : '';
  const label = (route && formatRouteSummary(route)) || id;
  form.suggest({
    route_query: label,
    givenRoute: { id, label, truckId },
    ...(route && truckId && { truck_filter_id: truckId, truck_query: plateOf(route) || truckId }),
  });
}

function plateOf(route: JsonRecord): string {
  return readTruckNumber(route) || readTruckFromDashboardRoute(route);
}

/** Values that were filled in when the form opened don't count. */
function hasUnsavedExpense(list: OpenList): boolean {
  const { isOpen, openedDraft, draft } = getRouteExpenseForm(list).state;
  const typed = (field: TextFieldName<RouteExpenseDraft>) => (draft[field] === openedDraft[field] ? '' : draft[field]);
  const entries = {
    itemPrice: typed('item_price'),
    amount: typed('amount'),
    description: typed('description'),
    supplierQuery: typed('supplier_query'),
    routeQuery: typed('route_query'),
  };
  return (
    isOpen && (expenseDraftIsDirty(entries) || (draft.routeIds.length > 0 && draft.routeIds !== openedDraft.routeIds))
  );
}

export async function closeExpenseComposer(list: OpenList): Promise<void> {
  if (isSending(list)) return;
  const text = 'Entered amounts, description and selected payee will be lost.';
  const mayClose = !hasUnsavedExpense(list) || (await mayDiscard('Discard unsaved expense?', text, 'Discard'));
  if (mayClose && !isSending(list)) getRouteExpenseForm(list).close();
}

interface ExpenseStart {
  readonly moduleId: ModuleId;
  readonly workflow?: string;
  readonly routeId?: string;
}

/** Starts another expense, here or in another module. Asks before discarding a draft. */
export async function openExpenseWorkflow(list: OpenList, start: ExpenseStart): Promise<void> {
  const { moduleId, workflow = '', routeId } = start;
  if (isSending(list)) return;
  const text = 'Unsaved amounts and description on this expense will be discarded.';
  if (hasUnsavedExpense(list) && !(await mayDiscard('Switch workflow?', text, 'Discard and switch'))) return;
  if (moduleId === 'expenses') return openExpenseComposer(list, workflow, routeId);
  getRouteExpenseForm(list).close();
  const open = list.getSetup().props.onOpenModule ?? navigateCeoModuleOpen;
  open(moduleId, { expenseWorkflow: workflow });
}

function mayDiscard(title: string, text: string, discard: string): Promise<boolean> {
  return showChoiceDialog(title, text, [
    { label: 'Keep editing', value: false, tone: 'cancel' },
    { label: discard, value: true, tone: 'destructive' },
  ]);
}

export const routeExpensePostingForm: PostingForm = {
  isOpen: (list) => canPostExpenses(list) && getRouteExpenseForm(list).state.isOpen,
  hasUnsavedChanges: hasUnsavedExpense,
  shell: { title: expenseComposerTitle, leave: (list) => void closeExpenseComposer(list) },
};

/** Opens the form when another screen opens the list for a workflow or a route. */
export function watchRouteExpenseRequests(list: OpenList): () => void {
  let answered = '';
  let wasInSight = false;
  const follow = () => {
    const { props } = list.getSetup();
    const routeId = props.initialCreateRouteId?.trim() ?? '';
    const workflow = props.initialExpenseWorkflow ?? '';
    const asked = (routeId || workflow) && [routeId, workflow, props.opening].join(' ');
    // Wait until the running save is done.
    if (asked === answered || isSending(list)) return;
    answered = asked;
    if (!asked) return;
    // If the form was on screen, the user has already agreed to discard it.
    if (wasInSight) openExpenseComposer(list, workflow, routeId);
    else void openExpenseWorkflow(list, { moduleId: 'expenses', workflow, routeId });
  };
  const note = () => {
    follow();
    wasInSight = list.getSetup().props.isModuleTabActive !== false;
  };
  note();
  return list.subscribe(note);
}
