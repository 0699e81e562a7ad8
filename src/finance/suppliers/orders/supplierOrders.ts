/*
 * Holds the loaded orders of each supplier and the selection shared by all of them, and loads
 * orders page by page. A load writes its result only while it is the newest one for its supplier
 * and the same user is signed in. Selecting and exporting go through loadAllSupplierOrders first,
 * so they never work on a part of the pages. The readers check again whether an order is payable,
 * because the selection holds ids and may be older than the orders.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { PlanStatusFilter } from '@/finance/orders/plans/orderPlan';
import { showAlert } from '@/platform/dialogs';
import { parseSupplierStockOrderPage, supplierStockOrdersPath } from '@/records/orders/orderPages';
import {
  isSupplierOrderPayable,
  mergeSupplierOrderPages,
  type OrderRegistrationFilter,
  orderMatchesRegistrationFilter,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

export type SupplierOrderScope = 'unpaid' | 'paid' | 'all';

/** The stock orders of one supplier that are loaded so far. */
export interface SupplierOrdersState {
  readonly orders: readonly Row[];
  /** Number of rows received. The next page starts here. */
  readonly received: number;
  readonly total: number;
  /**
   * False after an empty page, whatever the server says, so that loading cannot go on forever.
   */
  readonly hasMore: boolean;
  readonly isLoading: boolean;
  /**
   * Stays true during a reload and after a later failure. Changing the scope sets it back.
   */
  readonly isLoaded: boolean;
  readonly error: string;
  readonly scope: SupplierOrderScope;
  /**
   * Applied to the loaded orders and not sent with the request, so changing it needs no reload.
   */
  readonly registration: OrderRegistrationFilter;
  readonly planStatus: PlanStatusFilter;
}

/**
 * Shared by all suppliers without an entry. It must never be modified; changeSupplierOrders
 * spreads it into a new object.
 */
const FIRST: SupplierOrdersState = {
  orders: [],
  received: 0,
  total: 0,
  hasMore: false,
  isLoading: false,
  isLoaded: false,
  error: '',
  scope: 'unpaid',
  registration: { id: '', query: '' },
  planStatus: 'all',
};

interface OrdersState {
  readonly suppliers: Readonly<Record<string, SupplierOrdersState>>;
  /** Order ids of all suppliers. A payment takes only its own supplier's orders. */
  readonly orderSelection: ReadonlySet<string>;
}

const supplierOrdersSlice: ListSlice<OrdersState> = {
  id: 'supplierOrders',
  createInitialState: () => ({ suppliers: {}, orderSelection: new Set() }),
  // Drops orders and selection when another user signs in, so that nobody sees or pays from the
  // previous user's list.
  follow: (_state, now, before) =>
    now.session.userKey === before.session.userKey ? {} : { suppliers: {}, orderSelection: new Set() },
};

export function getSupplierOrders(list: OpenList, supplierId: string): SupplierOrdersState {
  return list.read(supplierOrdersSlice).suppliers[supplierId] ?? FIRST;
}

/**
 * Merges the change into the newest state of this supplier and leaves the other suppliers alone.
 */
export function changeSupplierOrders(list: OpenList, supplierId: string, change: Partial<SupplierOrdersState>): void {
  list.write(supplierOrdersSlice, ({ suppliers }) => ({
    suppliers: { ...suppliers, [supplierId]: { ...(suppliers[supplierId] ?? FIRST), ...change } },
  }));
}

/**
 * The newest load for each list and supplier. The weak keys let a list that is no longer used be
 * collected together with its controllers.
 */
const running = new WeakMap<OpenList, Map<string, AbortController>>();

/**
 * Loads one page and writes the outcome to the state. It does not throw when the request fails, so
 * callers must look at the state to learn how it went.
 */
export async function loadSupplierOrders(list: OpenList, supplierId: string, page: 'first' | 'next'): Promise<void> {
  const { token, userKey } = list.getSetup().session;
  if (!token || !supplierId) return;
  const ofList = running.get(list) ?? new Map<string, AbortController>();
  running.set(list, ofList);
  // A new load replaces the running one for the same supplier. Loads of other suppliers go on.
  ofList.get(supplierId)?.abort();
  const controller = new AbortController();
  ofList.set(supplierId, controller);
  // The aborted load still ends in the catch block below. Without this check it would clear the
  // loading flag of its successor or report the abort as an error.
  const isCurrent = () => ofList.get(supplierId) === controller && list.getSetup().session.userKey === userKey;
  const { scope, received } = getSupplierOrders(list, supplierId);
  // Counts received rows, not merged orders. If merging 100 rows left 98 orders, the next page
  // must still start at 100, or two rows would be requested again.
  const offset = page === 'next' ? received : 0;
  changeSupplierOrders(list, supplierId, { isLoading: true, error: '' });
  try {
    const path = supplierStockOrdersPath(supplierId, { offset, scope: scope === 'unpaid' ? 'payable' : scope });
    const options = { priority: true, timeoutMs: 30_000, signal: controller.signal };
    const { items, total, hasMore } = parseSupplierStockOrderPage(await fetchAuthedResource(path, token, options));
    if (!isCurrent()) return;
    // Read after the answer has arrived. The first page starts from an empty list and so replaces
    // the old orders.
    const before = offset > 0 ? getSupplierOrders(list, supplierId).orders : [];
    changeSupplierOrders(list, supplierId, {
      orders: mergeSupplierOrderPages(before, items),
      received: offset + items.length,
      total,
      hasMore: hasMore && items.length > 0,
      isLoaded: true,
      isLoading: false,
    });
  } catch (error) {
    if (!isCurrent()) return;
    // The loaded orders and the received count stay as they were, so a retry continues at the same
    // offset.
    changeSupplierOrders(list, supplierId, { isLoading: false, error: parseApiError(error, 'Could not load orders.') });
  }
}

/** Returns false if a page fails, so that nobody exports a part as if it were everything. */
export async function loadAllSupplierOrders(list: OpenList, supplierId: string): Promise<boolean> {
  while (getSupplierOrders(list, supplierId).hasMore) {
    const before = getSupplierOrders(list, supplierId).received;
    await loadSupplierOrders(list, supplierId, 'next');
    // An unchanged count means that the page failed or was empty: with 100 before and 100 after,
    // this returns false. A loading flag still set means that a newer load has taken over, and its
    // result is not awaited here.
    const { isLoading, received } = getSupplierOrders(list, supplierId);
    if (isLoading || received <= before) return false;
  }
  return true;
}

export function selectSupplierOrderScope(list: OpenList, supplierId: string, scope: SupplierOrderScope): void {
  // Clear the old orders, which would seem to belong to the new scope.
  changeSupplierOrders(list, supplierId, { scope, orders: [], received: 0, total: 0, hasMore: false, isLoaded: false });
  void loadSupplierOrders(list, supplierId, 'first');
}

export function getSelectedOrderIds(list: OpenList): ReadonlySet<string> {
  return list.read(supplierOrdersSlice).orderSelection;
}

/**
 * Replaces the selection of the whole list. Orders that are not payable or have no id are left
 * out, and an empty array clears it.
 */
export function selectSupplierOrders(list: OpenList, orders: readonly Row[]): void {
  const payable = orders.filter(isSupplierOrderPayable).map(readStockOrderId).filter(Boolean);
  list.write(supplierOrdersSlice, { orderSelection: new Set(payable) });
}

/** Replaces the selection by all unpaid orders of the chosen registration name. */
export async function selectUnpaidSupplierOrders(list: OpenList, supplierId: string): Promise<void> {
  if (!(await loadAllSupplierOrders(list, supplierId))) return;
  // The scope is overridden, so in the view of all orders the paid ones are left out as well.
  const orders = visibleSupplierOrders({ ...getSupplierOrders(list, supplierId), scope: 'unpaid' });
  // Uses the same two conditions as selectSupplierOrders. If no order meets them, the alert
  // appears and the earlier selection stays.
  if (orders.some((order) => isSupplierOrderPayable(order) && readStockOrderId(order)))
    selectSupplierOrders(list, orders);
  else void showAlert('No orders', 'No unpaid direct/indirect orders match this filter.');
}

export function toggleSupplierOrder(list: OpenList, order: Row): void {
  list.write(supplierOrdersSlice, ({ orderSelection: selected }) => {
    const next = new Set(selected);
    // delete returns false if the id was not in the set, and only then is it added. From {a, b},
    // toggling b gives {a}, and toggling it again gives {a, b}. The copy keeps the old state
    // unchanged.
    if (!next.delete(readStockOrderId(order))) next.add(readStockOrderId(order));
    return { orderSelection: next };
  });
}

/** The selected orders of this supplier, without those that were paid meanwhile. */
export function selectedSupplierOrders(list: OpenList, supplierId: string): readonly Row[] {
  // Ids without a loaded order drop out. With a, b and x selected, a and b loaded and b paid
  // since, only a is returned.
  const selected = getSelectedOrderIds(list);
  return getSupplierOrders(list, supplierId).orders.filter(
    (order) => selected.has(readStockOrderId(order)) && isSupplierOrderPayable(order),
  );
}

/** How many of the supplier's orders are unpaid. Null until all of them are loaded. */
export function countPayableOrders({ orders, isLoaded, hasMore, scope }: SupplierOrdersState): number | null {
  // With 50 of 120 orders loaded, a count would be too low, so the result is null. The paid scope
  // gives null because unpaid orders are not requested there.
  return isLoaded && !hasMore && scope !== 'paid' ? orders.filter(isSupplierOrderPayable).length : null;
}

/** Checks the scope too, because a payment may have changed an order since it was loaded. */
export function visibleSupplierOrders({ orders, registration, scope }: SupplierOrdersState): readonly Row[] {
  // In the unpaid scope an order must be payable, in the paid scope it must not be. Once an order
  // is updated as paid, it leaves the unpaid view without a change of scope.
  return orders.filter(
    (order) =>
      orderMatchesRegistrationFilter(order, registration) &&
      (scope === 'all' || isSupplierOrderPayable(order) === (scope === 'unpaid')),
  );
}
