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

/** The stock orders of one supplier, as far as they have come. */
export interface SupplierOrders {
  readonly orders: readonly Row[];
  /** How many rows the server has sent: there the next page begins. */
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
  /** Of all suppliers; a payment takes only those of its own. */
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

/** The first page in the supplier's scope, or the next one behind those that are here. */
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

/** The pages that are still missing. False when they didn't come: a part must not leave as everything. */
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
  // Orders of another scope would look like those of this one.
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

/** All that the registration name leaves, in place of what was selected. */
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

/** What a payment of this supplier is about. */
export function selectedOrders(list: OpenList, supplierId: string): readonly Row[] {
  const selected = orderSelection(list);
  return ordersOf(list, supplierId).orders.filter(
    (order) => selected.has(readStockOrderId(order)) && isSupplierOrderPayable(order),
  );
}

/** Those that the registration name and the scope leave: a payment may have changed what is unpaid. */
export function shownOrders({ orders, registration, scope }: SupplierOrders): readonly Row[] {
  return orders.filter(
    (order) =>
      orderMatchesRegistrationFilter(order, registration) &&
      (scope === 'all' || isSupplierOrderPayable(order) === (scope === 'unpaid')),
  );
}
