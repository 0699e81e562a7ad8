import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { type ExpensePayTo, emptyExpensePayTo } from '@/finance/payments/destinations/expensePayTo';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { type ExpensePaymentDraft, emptyExpensePayment } from '@/records/funding/expensePaymentDraft';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { type InvoiceExpenseFields, patchExpenseFormFromInvoiceRow } from '@/records/invoices/invoicePicker';
import { newestMatchingTruckRoute } from '@/records/routes/routePickOptions';
import { readOpenTrackingRowTruckKey, resolveOpenTrackingRowRouteId } from '@/records/tracking/trackingFacts';

import type { RouteExpenseFields } from '../expenseLine';
import type { ExpensePostMode } from '../expenseWorkflows';

/** The fields that all forms for trip expenses share. */
export interface TripExpenseFields extends RouteExpenseFields, InvoiceExpenseFields {
  readonly route_query: string;
  readonly truck_filter_id: string;
  readonly truck_query: string;
  readonly supplier_id: string;
  readonly supplier_query: string;
  readonly account_id: string;
  readonly account_query: string;
  /** The route of the chosen invoice. */
  readonly invoice_route_id: string;
  /** In the currency of the expense. Empty means the whole expense. */
  readonly invoice_credit_amount: string;
  readonly expense_currency: InvoiceCurrency;
  readonly description: string;
}

export interface RouteExpenseDraft extends TripExpenseFields {
  readonly postMode: ExpensePostMode;
  readonly allocation: 'single_route' | 'multiple_routes';
  /** The routes of a split expense, in the order of selection. */
  readonly routeIds: readonly string[];
  /** The route from which the form was opened, if any. */
  readonly givenRoute: PreselectedRoute;
  readonly payment: ExpensePaymentDraft;
  readonly payTo: ExpensePayTo;
  /** True if only some of the routes are booked. The next save sends all of them again. */
  readonly isPartlySaved: boolean;
}

export interface PreselectedRoute extends ListChoice {
  readonly truckId: string;
}

export const NO_CHOICE: ListChoice = { id: '', label: '' };
export const NO_INVOICE_FIELDS = {
  invoice_id: '',
  invoice_pick_query: '',
  invoice_currency: 'tzs',
  invoice_route_id: '',
} as const;

export const EMPTY_TRIP_EXPENSE_FIELDS: TripExpenseFields = {
  ...NO_INVOICE_FIELDS,
  route_id: '',
  route_query: '',
  truck_filter_id: '',
  truck_query: '',
  expense_type_id: '',
  expense_type_query: '',
  supplier_id: '',
  supplier_query: '',
  account_id: '',
  account_query: '',
  invoice_credit_amount: '',
  expense_currency: 'tzs',
  exchange_rate_tzs_per_usd: '',
  item_number: '1',
  item_price: '',
  amount: '',
  description: '',
  expense_date: '',
};

export const EMPTY_ROUTE_EXPENSE: RouteExpenseDraft = {
  ...EMPTY_TRIP_EXPENSE_FIELDS,
  postMode: 'supplier',
  allocation: 'single_route',
  routeIds: [],
  givenRoute: { ...NO_CHOICE, truckId: '' },
  payment: emptyExpensePayment(''),
  payTo: emptyExpensePayTo(),
  isPartlySaved: false,
};

type Change = Partial<RouteExpenseDraft>;

/** Returns what changes in the draft. */

export function buildPostModeChange(postMode: ExpensePostMode): Change {
  if (postMode === 'supplier') return { ...NO_INVOICE_FIELDS, postMode, invoice_credit_amount: '' };
  return {
    ...buildExpenseSupplierChange(NO_CHOICE),
    ...buildExpenseAccountChange(NO_CHOICE),
    ...buildExpenseAllocationChange('single_route'),
    postMode,
  };
}

export function buildExpenseAllocationChange(allocation: RouteExpenseDraft['allocation']): Change {
  if (allocation === 'single_route') return { allocation, routeIds: [] };
  return { ...NO_INVOICE_FIELDS, allocation, route_id: '', route_query: '', truck_filter_id: '', truck_query: '' };
}

/** Also chooses the truck's newest route, but not while the user is still typing the truck's name. */
export function chooseTruck(
  draft: RouteExpenseDraft,
  { id, label }: ListChoice,
  routes: readonly JsonRecord[],
): Change {
  const truck = { truck_filter_id: id, truck_query: label };
  if (!id) return label ? truck : { ...truck, ...buildExpenseRouteChange(draft, NO_CHOICE) };
  const current = routes.find((route) => resolveOpenTrackingRowRouteId(route) === draft.route_id);
  const truckOfRoute = current
    ? readOpenTrackingRowTruckKey(current)
    : draft.givenRoute.id === draft.route_id && draft.givenRoute.truckId;
  if (draft.route_id && truckOfRoute === id.toLowerCase()) return truck;
  const newest = newestMatchingTruckRoute(routes, id, label);
  return { ...truck, ...buildExpenseRouteChange(draft, newest ? joinRouteChoiceLabel(newest) : NO_CHOICE) };
}

/** A route as its picker shows it. */
export function joinRouteChoiceLabel({ id, label, subtitle }: ListChoice & { readonly subtitle?: string }): ListChoice {
  return { id, label: joinFilled([label, subtitle], ' · ') };
}

export function buildExpenseRouteChange(
  draft: Pick<RouteExpenseDraft, 'invoice_route_id'>,
  { id, label }: ListChoice,
): Pick<Change, 'route_id' | 'route_query' | keyof typeof NO_INVOICE_FIELDS> {
  const isTyping = !id && label !== '';
  return { route_id: id, route_query: label, ...(!isTyping && id !== draft.invoice_route_id && NO_INVOICE_FIELDS) };
}

export function buildSelectedRoutesChange({ routeIds }: RouteExpenseDraft, id: string): Change {
  return { routeIds: routeIds.includes(id) ? routeIds.filter((other) => other !== id) : [...routeIds, id] };
}

/** An expense has either a supplier or a bank account. */
export function buildExpenseSupplierChange({ id, label }: ListChoice): Change {
  return { supplier_id: id, supplier_query: label, ...(id && { account_id: '', account_query: '' }) };
}

export function buildExpenseAccountChange({ id, label }: ListChoice): Change {
  return { account_id: id, account_query: label, ...(id && { supplier_id: '', supplier_query: '' }) };
}

export function buildExpenseInvoiceChange({ route_id }: Pick<RouteExpenseDraft, 'route_id'>, invoice: JsonRecord) {
  return { ...patchExpenseFormFromInvoiceRow(invoice), invoice_route_id: route_id };
}

/** With `keepsFields`, only the amounts, the description and the payment are cleared. */
export function createNextRouteExpenseDraft(
  draft: RouteExpenseDraft,
  today: string,
  keepsFields: boolean,
): RouteExpenseDraft {
  const { intent, funding } = draft.payment;
  const payment = { ...emptyExpensePayment(today), intent, funding };
  if (!keepsFields) return { ...EMPTY_ROUTE_EXPENSE, expense_date: today, postMode: draft.postMode, payment };
  const { item_number, item_price, amount, description, invoice_credit_amount } = EMPTY_ROUTE_EXPENSE;
  const emptied = { item_number, item_price, amount, description, invoice_credit_amount };
  return { ...draft, ...emptied, payment, isPartlySaved: false };
}
