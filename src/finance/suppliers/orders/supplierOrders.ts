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

export type OrderScope = 'unpaid' | 'paid' | 'all';

/** The stock orders of one supplier that are loaded so far. */
export interface SupplierOrders {
  readonly orders: readonly Row[];
  /** Number of rows received. The next page starts here. */
  readonly received: number;
  readonly total: number;
  readonly hasMore: boolean;
  readonly isLoading: boolean;
  readonly isLoaded: boolean;
  readonly error: string;
  readonly scope: OrderScope;
  readonly registration: OrderRegistrationFilter;
  readonly planStatus: PlanStatusFilter;
}

const FIRST: SupplierOrders = {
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
  readonly suppliers: Readonly<Record<string, SupplierOrders>>;
  /** Order ids of all suppliers. A payment takes only its own supplier's orders. */
  readonly orderSelection: ReadonlySet<string>;
}

const supplierOrdersSlice: ListSlice<OrdersState> = {
  id: 'supplierOrders',
  first: () => ({ suppliers: {}, orderSelection: new Set() }),
  follow: (_state, now, before) =>
    now.session.userKey === before.session.userKey ? {} : { suppliers: {}, orderSelection: new Set() },
};

export function ordersOf(list: OpenList, supplierId: string): SupplierOrders {
  return list.read(supplierOrdersSlice).suppliers[supplierId] ?? FIRST;
}

export function changeOrders(list: OpenList, supplierId: string, change: Partial<SupplierOrders>): void {
  list.write(supplierOrdersSlice, ({ suppliers }) => ({
    suppliers: { ...suppliers, [supplierId]: { ...(suppliers[supplierId] ?? FIRST), ...change } },
  }));
}

const running = new WeakMap<OpenList, Map<string, AbortController>>();

export async function loadSupplierOrders(list: OpenList, supplierId: string, page: 'first' | 'next'): Promise<void> {
  const { token, userKey } = list.opening().session;
  if (!token || !supplierId) return;
  const ofList = running.get(list) ?? new Map<string, AbortController>();
  running.set(list, ofList);
  ofList.get(supplierId)?.abort();
  const controller = new AbortController();
  ofList.set(supplierId, controller);
  const isCurrent = () => ofList.get(supplierId) === controller && list.opening().session.userKey === userKey;
  const { scope, received } = ordersOf(list, supplierId);
  const offset = page === 'next' ? received : 0;
  changeOrders(list, supplierId, { isLoading: true, error: '' });
  try {
    const path = supplierStockOrdersPath(supplierId, { offset, scope: scope === 'unpaid' ? 'payable' : scope });
    const options = { priority: true, timeoutMs: 30_000, signal: controller.signal };
    const { items, total, hasMore } = parseSupplierStockOrderPage(await fetchAuthedResource(path, token, options));
    if (!isCurrent()) return;
    const before = offset > 0 ? ordersOf(list, supplierId).orders : [];
    changeOrders(list, supplierId, {
      orders: mergeSupplierOrderPages(before, items),
      received: offset + items.length,
      total,
      hasMore: hasMore && items.length > 0,
      isLoaded: true,
      isLoading: false,
    });
  } catch (error) {
    if (!isCurrent()) return;
    changeOrders(list, supplierId, { isLoading: false, error: parseApiError(error, 'Could not load orders.') });
  }
}

/** Returns false if a page fails, so that nobody exports a part as if it were everything. */
export async function loadAllSupplierOrders(list: OpenList, supplierId: string): Promise<boolean> {
  while (ordersOf(list, supplierId).hasMore) {
    const before = ordersOf(list, supplierId).received;
    await loadSupplierOrders(list, supplierId, 'next');
    const { isLoading, received } = ordersOf(list, supplierId);
    if (isLoading || received <= before) return false;
  }
  return true;
}

export function chooseScope(list: OpenList, supplierId: string, scope: OrderScope): void {
  // Clear the old orders, which would seem to belong to the new scope.
  changeOrders(list, supplierId, { scope, orders: [], received: 0, total: 0, hasMore: false, isLoaded: false });
  void loadSupplierOrders(list, supplierId, 'first');
}

export function orderSelection(list: OpenList): ReadonlySet<string> {
  return list.read(supplierOrdersSlice).orderSelection;
}

export function selectOrders(list: OpenList, orders: readonly Row[]): void {
  const payable = orders.filter(isSupplierOrderPayable).map(readStockOrderId).filter(Boolean);
  list.write(supplierOrdersSlice, { orderSelection: new Set(payable) });
}

/** Replaces the selection by all unpaid orders of the chosen registration name. */
export async function selectUnpaidSupplierOrders(list: OpenList, supplierId: string): Promise<void> {
  if (!(await loadAllSupplierOrders(list, supplierId))) return;
  const orders = shownOrders({ ...ordersOf(list, supplierId), scope: 'unpaid' });
  if (orders.some((order) => isSupplierOrderPayable(order) && readStockOrderId(order))) selectOrders(list, orders);
  else void showAlert('No orders', 'No unpaid direct/indirect orders match this filter.');
}

export function toggleOrder(list: OpenList, order: Row): void {
  list.write(supplierOrdersSlice, ({ orderSelection: selected }) => {
    const next = new Set(selected);
    if (!next.delete(readStockOrderId(order))) next.add(readStockOrderId(order));
    return { orderSelection: next };
  });
}

/** The selected orders of this supplier, without those that were paid meanwhile. */
export function selectedOrders(list: OpenList, supplierId: string): readonly Row[] {
  const selected = orderSelection(list);
  return ordersOf(list, supplierId).orders.filter(
    (order) => selected.has(readStockOrderId(order)) && isSupplierOrderPayable(order),
  );
}

/** Checks the scope too, because a payment may have changed an order since it was loaded. */
export function shownOrders({ orders, registration, scope }: SupplierOrders): readonly Row[] {
  return orders.filter(
    (order) =>
      orderMatchesRegistrationFilter(order, registration) &&
      (scope === 'all' || isSupplierOrderPayable(order) === (scope === 'unpaid')),
  );
}
