/*
 * Sorts the payment queue into the tabs of the payment screen and prepares what each tab shows. A
 * filter from elsewhere becomes a tab through parseMakePaymentTab, and itemsForMakePaymentTab then
 * picks that tab's items. Its result can go on to tabMoneySummary for the count and totals, or to
 * groupOrdersBySupplier for one entry per supplier. Nothing is stored or changed here; each
 * function builds its result from the items it is given.
 */
import { isRequestKind, type RequestKind } from '@/records/requests/requestKinds';

import { groupItemsByKey } from './payeeGroups';
import type { PaymentQueueItem } from './queueItem';
import {
  type CurrencyTotals,
  dailyPayBucket,
  formatCurrencyTotals,
  normalizePayFilter,
  selectedTotalsByCurrency,
} from './queueTotals';

export const MAKE_PAYMENT_TABS = [
  { id: 'requests', label: 'Payment requests' },
  { id: 'orders', label: 'Supplier orders' },
  { id: 'transfers', label: 'Transfers' },
  { id: 'history', label: 'Payment history' },
] as const;

export type MakePaymentTab = (typeof MAKE_PAYMENT_TABS)[number]['id'];

export interface SupplierOrderGroup {
  readonly supplierId: string;
  readonly name: string;
  readonly count: number;
  readonly totals: CurrencyTotals;
  readonly items: readonly PaymentQueueItem[];
}

/**
 * Several words may lead to one tab; "processing" opens the history, where payments under way are
 * listed.
 */
const TAB_WORDS: Readonly<Record<string, MakePaymentTab>> = {
  orders: 'orders',
  supplier_orders: 'orders',
  transfers: 'transfers',
  funding: 'transfers',
  history: 'history',
  processing: 'history',
};
const OTHER_REQUEST = 'Payment request';
/**
 * The type demands an entry for each RequestKind, so a new kind won't compile until it has a label
 * here.
 */
const REQUEST_TYPES: Readonly<Record<RequestKind, string>> = {
  salary_payment: 'Salary request',
  salary_advance: 'Salary request',
  mileage_overstay: 'Mileage / overstay',
  diesel_fuel: OTHER_REQUEST,
  expense_approval: OTHER_REQUEST,
  supplier_payment: 'Supplier payment request',
  supplier_transfer: OTHER_REQUEST,
  owner_payout: 'Owner payout',
};

/** Returns the tab for a filter from another screen, such as "pay:orders". */
export function parseMakePaymentTab(filter: string | null | undefined): MakePaymentTab {
  return TAB_WORDS[normalizePayFilter(filter)] ?? 'requests';
}

export function isPaymentRequestRow({ kind }: PaymentQueueItem): boolean {
  return kind === 'payment_request' || kind === 'owner_payout';
}

export function isSupplierOrderRow({ kind }: PaymentQueueItem): boolean {
  return kind === 'stock_order';
}

/** Leaves out stock orders that already have a payment request, so that nobody pays them twice. */
export function dropDuplicateOrderObligations(items: readonly PaymentQueueItem[]): readonly PaymentQueueItem[] {
  // Collects the order ids that requests point to. A request linked to "o1" hides stock order "o1"
  // and leaves other orders alone.
  const covered = new Set(items.filter(isPaymentRequestRow).map(({ linkedOrderId }) => linkedOrderId));
  return items.filter((item) => !isSupplierOrderRow(item) || !covered.has(item.id));
}

export function itemsForMakePaymentTab(
  items: readonly PaymentQueueItem[],
  tab: MakePaymentTab,
): readonly PaymentQueueItem[] {
  const belongs = tab === 'orders' ? isSupplierOrderRow : isPaymentRequestRow;
  // Duplicates must go before the tab's own filter, because the orders tab drops the requests that
  // show which orders are covered. An order therefore stays hidden even while its request is
  // processing.
  return dropDuplicateOrderObligations(items).filter((item) => {
    const isProcessing = dailyPayBucket(item) === 'processing';
    // The history takes processing items of every kind, and the other tabs leave them out. The
    // transfers tab gets no queue items at all.
    if (tab === 'history') return isProcessing;
    return tab !== 'transfers' && !isProcessing && belongs(item);
  });
}

export function tabMoneySummary(items: readonly PaymentQueueItem[]) {
  const totals = selectedTotalsByCurrency(items);
  return { count: items.length, totals, label: `${items.length} · ${formatCurrencyTotals(totals)}` };
}

export function groupOrdersBySupplier(items: readonly PaymentQueueItem[]): readonly SupplierOrderGroup[] {
  // Without a supplier id, orders are grouped by payee name, and without that each stands alone.
  // The group's supplierId may thus hold a name or an item's id.
  const groups = groupItemsByKey(items, ({ supplierId, payee, id }) => supplierId || payee || id);
  return [...groups].map(([supplierId, orders]) => ({
    supplierId,
    name: orders[0]?.payee || 'Supplier',
    count: orders.length,
    totals: selectedTotalsByCurrency(orders),
    items: orders,
  }));
}

export function requestTypeLabel({ requestType, kind }: PaymentQueueItem): string {
  // The request type is more exact than the kind, which is used only when the type is empty.
  const type = (requestType || kind).toLowerCase();
  if (type === 'stock_order') return 'Supplier order';
  return isRequestKind(type) ? REQUEST_TYPES[type] : OTHER_REQUEST;
}
