import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { businessDay } from '@/core/time/businessTime';
import {
  buildExpenseRouteChange,
  EMPTY_TRIP_EXPENSE_FIELDS,
  NO_CHOICE,
  NO_INVOICE_FIELDS,
  type TripExpenseFields,
} from '@/finance/expenses/route/routeExpenseDraft';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { buildSupplierOpenRoutePickOption } from '@/records/routes/openRouteLabels';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import { readOpenTrackingRowTruckKey, resolveOpenTrackingRowRouteId } from '@/records/tracking/trackingFacts';

import { emptySupplierExpenseBatchLine, type SupplierExpenseBatchLine } from './expenseBatchLines';

/**
 * "supplier": the company owes the supplier. "invoice": the bill is also taken off a customer's invoice. "customer": it
 * is only taken off the invoice.
 */
export type SupplierExpenseComposerKind = 'supplier' | 'invoice' | 'customer';
export type SupplierExpensePostMode = 'single' | 'batch';

/** Each supplier has a draft of its own, which also stays while the form is closed. */
export interface SupplierExpenseDraft extends TripExpenseFields {
  readonly kind: SupplierExpenseComposerKind;
  /** Counts only for the kind "supplier". Use `isSupplierExpenseBatch` instead. */
  readonly mode: SupplierExpensePostMode;
  readonly lines: readonly SupplierExpenseBatchLine[];
  /** The month (YYYY-MM) in which the trucks have started a trip. */
  readonly month: string;
  /** In the order in which the user selected the trucks. */
  readonly monthTruckIds: readonly string[];
  readonly truckSearch: string;
}

type Change = Partial<SupplierExpenseDraft>;

export const EMPTY_SUPPLIER_EXPENSE: SupplierExpenseDraft = {
  ...EMPTY_TRIP_EXPENSE_FIELDS,
  kind: 'supplier',
  mode: 'single',
  lines: [],
  month: '',
  monthTruckIds: [],
  truckSearch: '',
};

export function createSupplierExpenseDraft(supplier: JsonRecord): SupplierExpenseDraft {
  return {
    ...EMPTY_SUPPLIER_EXPENSE,
    ...payTo(supplier),
    expense_date: businessDay(),
    lines: [emptySupplierExpenseBatchLine()],
  };
}

/** The draft after a single bill was saved. Lines prepared for a batch stay. When the form opens, it proposes today. */
export function createNextExpenseDraft(draft: SupplierExpenseDraft, supplier: JsonRecord): SupplierExpenseDraft {
  const { kind, mode, lines, month, monthTruckIds, truckSearch } = draft;
  const kept = { kind, mode, lines, month, monthTruckIds, truckSearch };
  const next = { ...createSupplierExpenseDraft(supplier), ...kept, expense_date: '' };
  return kind === 'customer' ? { ...next, ...buildSupplierChoiceFields(NO_CHOICE) } : next;
}

export function isSupplierExpenseBatch({ kind, mode }: SupplierExpenseDraft): boolean {
  return kind === 'supplier' && mode === 'batch';
}

/** An exchange rate is needed for dollars, and for an invoice in another currency. */
export function needsExpenseExchangeRate({ kind, expense_currency, invoice_currency }: SupplierExpenseDraft): boolean {
  return expense_currency === 'usd' || (kind !== 'supplier' && invoice_currency !== expense_currency);
}

function payTo(supplier: JsonRecord) {
  const id = readSupplierId(supplier);
  return buildSupplierChoiceFields({ id, label: pickAuthorisedSupplierName(supplier) || id });
}

/** Returns what changes in the draft. */

export function buildExpenseKindChange(
  draft: SupplierExpenseDraft,
  kind: SupplierExpenseComposerKind,
  supplier: JsonRecord,
): Change {
  if (kind === draft.kind) return {};
  if (kind === 'customer')
    return { kind, ...buildSupplierChoiceFields(NO_CHOICE), ...buildAccountChoiceFields(NO_CHOICE) };
  const payee = draft.supplier_id ? {} : payTo(supplier);
  if (kind === 'invoice') return { kind, ...payee };
  return {
    kind,
    ...payee,
    ...buildAccountChoiceFields(NO_CHOICE),
    ...NO_INVOICE_FIELDS,
    invoice_credit_amount: '',
    exchange_rate_tzs_per_usd: '',
  };
}

export function buildExpenseCurrencyChange(expense_currency: InvoiceCurrency): Change {
  return expense_currency === 'usd' ? { expense_currency } : { expense_currency, exchange_rate_tzs_per_usd: '' };
}

/** Another truck clears the route, but not while the user is still typing its name. */
export function chooseTruck(
  draft: SupplierExpenseDraft,
  { id, label }: ListChoice,
  routes: readonly JsonRecord[],
): Change {
  const truck = { truck_filter_id: id, truck_query: label };
  const current = routes.find((route) => resolveOpenTrackingRowRouteId(route) === draft.route_id);
  const isSame = id !== '' && current !== undefined && readOpenTrackingRowTruckKey(current) === id;
  const isTyping = !id && label !== '';
  return isTyping || isSame ? truck : { ...truck, ...buildExpenseRouteChange(draft, NO_CHOICE) };
}

export function buildSupplierChoiceFields({ id, label }: ListChoice) {
  return { supplier_id: id, supplier_query: label };
}

export function buildAccountChoiceFields({ id, label }: ListChoice) {
  return { account_id: id, account_query: label };
}

/** Accepts the id of a record that the user has pasted into a picker. */
export function acceptPastedId({ id, label }: ListChoice): ListChoice {
  return !id && looksLikeUuid(label) ? { id: label.trim(), label } : { id, label };
}

/** Shows the name of a route whose id the user has pasted. */
export function buildRouteChoice(
  { route_id: id, route_query: label }: SupplierExpenseDraft,
  routes: readonly JsonRecord[],
): ListChoice {
  const row = id && looksLikeUuid(label) && routes.find((route) => resolveOpenTrackingRowRouteId(route) === id);
  return { id, label: (row && buildSupplierOpenRoutePickOption(row)?.label) || label };
}
