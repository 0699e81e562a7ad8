import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { businessDay } from '@/core/time/businessTime';
import {
  chooseRoute,
  EMPTY_TRIP_COST,
  NO_CHOICE,
  NO_INVOICE,
  type TripCostFields,
} from '@/finance/expenses/route/routeExpenseDraft';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { buildSupplierOpenRoutePickOption } from '@/records/routes/openRouteLabels';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import { readOpenTrackingRowTruckKey, resolveOpenTrackingRowRouteId } from '@/records/tracking/trackingFacts';

import { emptySupplierExpenseBatchLine, type SupplierExpenseBatchLine } from './expenseBatchLines';

/** The supplier alone is owed; or a customer's invoice shrinks as well; or the customer pays by that alone. */
export type SupplierExpenseComposerKind = 'supplier' | 'invoice' | 'customer';
export type SupplierExpensePostMode = 'single' | 'batch';

/** A supplier's bill as it is typed. It is kept for each supplier, also while its form is hidden. */
export interface SupplierExpenseDraft extends TripCostFields {
  readonly kind: SupplierExpenseComposerKind;
  /** Counts for the kind "supplier" only: `isBatch` says what holds. */
  readonly mode: SupplierExpensePostMode;
  readonly lines: readonly SupplierExpenseBatchLine[];
  /** Of the trucks that are added together. */
  readonly month: string;
  /** In the order in which they were picked. */
  readonly monthTruckIds: readonly string[];
  readonly truckSearch: string;
}

type Change = Partial<SupplierExpenseDraft>;

export const EMPTY_SUPPLIER_EXPENSE: SupplierExpenseDraft = {
  ...EMPTY_TRIP_COST,
  kind: 'supplier',
  mode: 'single',
  lines: [],
  month: '',
  monthTruckIds: [],
  truckSearch: '',
};

export function newSupplierExpense(supplier: JsonRecord): SupplierExpenseDraft {
  return {
    ...EMPTY_SUPPLIER_EXPENSE,
    ...payTo(supplier),
    expense_date: businessDay(),
    lines: [emptySupplierExpenseBatchLine()],
  };
}

/** The form after a single bill was saved; the trucks that wait for a batch stay. */
export function nextSupplierExpense(draft: SupplierExpenseDraft, supplier: JsonRecord): SupplierExpenseDraft {
  const { kind, mode, lines, month, monthTruckIds, truckSearch } = draft;
  const next = { ...newSupplierExpense(supplier), kind, mode, lines, month, monthTruckIds, truckSearch };
  return kind === 'customer' ? { ...next, ...chooseSupplier(NO_CHOICE) } : next;
}

export function isBatch({ kind, mode }: SupplierExpenseDraft): boolean {
  return kind === 'supplier' && mode === 'batch';
}

/** The field is there for dollars, and for an invoice in another currency. */
export function asksForRate({ kind, expense_currency, invoice_currency }: SupplierExpenseDraft): boolean {
  return expense_currency === 'usd' || (kind !== 'supplier' && invoice_currency !== expense_currency);
}

function payTo(supplier: JsonRecord) {
  const id = readSupplierId(supplier);
  return chooseSupplier({ id, label: pickAuthorisedSupplierName(supplier) || id });
}

/** What else changes in the form with each choice. */

export function chooseKind(
  draft: SupplierExpenseDraft,
  kind: SupplierExpenseComposerKind,
  supplier: JsonRecord,
): Change {
  if (kind === draft.kind) return {};
  if (kind === 'customer') return { kind, ...chooseSupplier(NO_CHOICE), ...chooseAccount(NO_CHOICE) };
  const payee = draft.supplier_id ? {} : payTo(supplier);
  if (kind === 'invoice') return { kind, ...payee };
  return {
    kind,
    ...payee,
    ...chooseAccount(NO_CHOICE),
    ...NO_INVOICE,
    invoice_credit_amount: '',
    exchange_rate_tzs_per_usd: '',
  };
}

export function chooseCurrency(expense_currency: InvoiceCurrency): Change {
  return expense_currency === 'usd' ? { expense_currency } : { expense_currency, exchange_rate_tzs_per_usd: '' };
}

/** Another truck has other routes. While its name is only being typed, the route stays. */
export function chooseTruck(
  draft: SupplierExpenseDraft,
  { id, label }: ListChoice,
  routes: readonly JsonRecord[],
): Change {
  const truck = { truck_filter_id: id, truck_query: label };
  const current = routes.find((route) => resolveOpenTrackingRowRouteId(route) === draft.route_id);
  const isSame = id !== '' && current !== undefined && readOpenTrackingRowTruckKey(current) === id;
  const isTyping = !id && label !== '';
  return isTyping || isSame ? truck : { ...truck, ...chooseRoute(draft, NO_CHOICE) };
}

export function chooseSupplier({ id, label }: ListChoice) {
  return { supplier_id: id, supplier_query: label };
}

export function chooseAccount({ id, label }: ListChoice) {
  return { account_id: id, account_query: label };
}

/** An id that was copied from a record and pasted into a picker counts as a pick. */
export function orPastedId({ id, label }: ListChoice): ListChoice {
  return !id && looksLikeUuid(label) ? { id: label.trim(), label } : { id, label };
}

/** A route that was pasted by its id reads like any other once the routes are here. */
export function routeInField(
  { route_id: id, route_query: label }: SupplierExpenseDraft,
  routes: readonly JsonRecord[],
): ListChoice {
  const row = id && looksLikeUuid(label) && routes.find((route) => resolveOpenTrackingRowRouteId(route) === id);
  return { id, label: (row && buildSupplierOpenRoutePickOption(row)?.label) || label };
}
