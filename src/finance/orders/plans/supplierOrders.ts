/*
 * Fills the plans store with what a supplier is still owed for, either page by page or as one
 * complete list, and can fetch chosen orders again by id. Every load enters one shared gate and
 * checks its pass after waiting, which keeps a slow, outdated answer out of the store. Callers of
 * the complete load must expect null, which means that its result is no longer wanted.
 */
import type { StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { MOST_ORDER_IDS, parseSupplierStockOrderPage, supplierStockOrdersPath } from '@/records/orders/orderPages';
import { mergeSupplierOrderPages } from '@/records/orders/stockOrders';

import { markReloaded, type PlansFocus, type PlansState, searchText } from './plansState';

/** Phones can't hold more orders, and nobody pays more at once. */
const MOST_ORDERS = 5000;
const PRIORITY = { priority: true };

export function createSupplierOrders({ getState, setState }: StoreApi<PlansState>, focus: () => PlansFocus | null) {
  const gate = createLatestGate();

  async function loadOrders(next?: 'next'): Promise<void> {
    // Read once per load, so all its pages use the same supplier and token even if the focus
    // changes meanwhile.
    const wanted = focus();
    if (!wanted?.supplierId) return;
    const pass = gate.enter();
    // Kept from before the request and stored as `foundWith`, so the state tells which search the
    // orders answer.
    const search = searchText(getState());
    const before = next ? getState().orders : [];
    setState({ isLoadingOrders: true, ...(!next && { ordersError: '' }) });
    try {
      const page = await readPage(wanted, search, before.length);
      if (!pass.current) return;
      // Merged with the orders held before, which for a fresh load is an empty list. The total and
      // the rollup come from the newest page.
      setState({
        orders: mergeSupplierOrderPages(before, page.items),
        ordersTotal: page.total,
        supplierRollup: page.unpaidTotal,
        hasMoreOrders: page.hasMore,
        ordersError: '',
        foundWith: search,
      });
      setState(markReloaded('orders'));
    } catch (error) {
      if (!pass.current) return;
      // Only the message changes, so orders loaded earlier stay visible after a failure.
      setState({ ordersError: parseApiError(error, 'Could not load unpaid orders.') });
    }
    // Reached after success and after a failure that still counts. An overtaken load has returned
    // before this line.
    setState({ isLoadingOrders: false });
  }

  async function loadAllPayableOrders(): Promise<readonly JsonRecord[] | null> {
    const wanted = focus();
    // With no supplier in focus, the caller gets the orders already in the store.
    if (!wanted?.supplierId) return getState().orders;
    const pass = gate.enter();
    const search = searchText(getState());
    const isWanted = () => pass.current && searchText(getState()) === search;
    setState({ isLoadingOrders: true });
    try {
      let orders: readonly JsonRecord[] = [];
      let hasMore = true;
      for (let offset = 0; hasMore && offset <= MOST_ORDERS; ) {
        const page = await readPage(wanted, search, offset);
        if (!isWanted()) return null;
        orders = mergeSupplierOrderPages(orders, page.items);
        // Counts the items received, not the merged ones. If merging joined duplicates, the merged
        // length would lag behind the server's position and rows would be read again.
        offset += page.items.length;
        hasMore = page.hasMore && page.items.length > 0;
      }
      // The total becomes the number of orders actually held, unlike in `loadOrders`, which takes
      // it from the page.
      setState({ orders, ordersTotal: orders.length, hasMoreOrders: hasMore, ordersError: '', foundWith: search });
      setState(markReloaded('orders'));
      return orders;
    } catch (error) {
      // A failure of an unwanted load is no news to the user, so it ends as null, like an unwanted
      // answer.
      if (!isWanted()) return null;
      throw error;
    } finally {
      if (pass.current) setState({ isLoadingOrders: false });
    }
  }

  async function showAllOrders(): Promise<void> {
    try {
      // The returned list isn't needed here, since the load has already put it into the store.
      await loadAllPayableOrders();
    } catch (error) {
      setState({ ordersError: parseApiError(error, 'Could not load unpaid orders.') });
    }
  }

  return { leave: gate.close, loadOrders, loadAllPayableOrders, showAllOrders };
}

async function readPage({ token, supplierId }: PlansFocus, search: string, offset: number) {
  const path = supplierStockOrdersPath(supplierId, { scope: 'payable', search, offset });
  return parseSupplierStockOrderPage(await fetchAuthedResource(path, token, PRIORITY));
}

/** Reloads the given orders. */
export async function fetchOrdersById(
  { token, supplierId }: PlansFocus,
  ids: readonly string[],
): Promise<readonly JsonRecord[]> {
  // Rounds up so that the remainder gets a group of its own: 5 ids with a limit of 2 make 3
  // groups, the last with one id. `slice` stops at the end of the list by itself.
  const groups = Array.from({ length: Math.ceil(ids.length / MOST_ORDER_IDS) }, (_, index) =>
    ids.slice(index * MOST_ORDER_IDS, (index + 1) * MOST_ORDER_IDS),
  );
  const readGroup = async (group: readonly string[]) => {
    const path = supplierStockOrdersPath(supplierId, { scope: 'payable', ids: group, limit: group.length });
    // The group size is also given to the parser, because this page was requested with its own
    // limit.
    return parseSupplierStockOrderPage(await fetchAuthedResource(path, token, PRIORITY), group.length).items;
  };
  // Waits for all groups and then flattens them, so the result follows the order of the groups,
  // whichever answers first.
  return (await Promise.all(groups.map(readGroup))).flat();
}
