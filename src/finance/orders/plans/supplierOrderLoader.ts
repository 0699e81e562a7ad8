/*
 * Loads a supplier's payable orders into the store, one page at a time or all pages in a row, and
 * fetches single orders by id. Both kinds of load take a pass from the same gate, so that a load
 * that has been overtaken drops its answer instead of overwriting newer data. The supplier and
 * token come from `focus` at the start of each load, and without a supplier no request is sent.
 */
import type { StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  MAX_ORDER_IDS_PER_REQUEST,
  parseSupplierStockOrderPage,
  supplierStockOrdersPath,
} from '@/records/orders/orderPages';
import { mergeSupplierOrderPages } from '@/records/orders/stockOrders';

import { markDataSourceReloaded, type OrderPlansFilters, type OrderPlansState, searchText } from './orderPlansState';

/** Phones can't hold more orders, and nobody pays more at once. */
const MOST_ORDERS = 5000;
const PRIORITY = { priority: true };

export function createSupplierOrderLoader(
  { getState, setState }: StoreApi<OrderPlansState>,
  focus: () => OrderPlansFilters | null,
) {
  const gate = createLatestRequestGuard();

  async function loadOrders(next?: 'next'): Promise<void> {
    const wanted = focus();
    if (!wanted?.supplierId) return;
    const pass = gate.enter();
    const search = searchText(getState());
    // The number of orders already held is the offset of the next page: with 40 in the store,
    // 'next' asks from 40. A fresh load starts at 0 and replaces the list.
    const before = next ? getState().orders : [];
    // Spreading `false` adds nothing, so loading a further page keeps an earlier error until the
    // page has arrived.
    setState({ isLoadingOrders: true, ...(!next && { ordersError: '' }) });
    try {
      const page = await readPage(wanted, search, before.length);
      // Leaves `isLoadingOrders` alone, because the flag now belongs to the load that took over.
      if (!pass.current) return;
      setState({
        orders: mergeSupplierOrderPages(before, page.items),
        ordersTotal: page.total,
        supplierRollup: page.unpaidTotal,
        hasMoreOrders: page.hasMore,
        ordersError: '',
        foundWith: search,
      });
      setState(markDataSourceReloaded('orders'));
    } catch (error) {
      if (!pass.current) return;
      setState({ ordersError: parseApiError(error, 'Could not load unpaid orders.') });
    }
    setState({ isLoadingOrders: false });
  }

  async function loadAllPayableOrders(): Promise<readonly JsonRecord[] | null> {
    const wanted = focus();
    if (!wanted?.supplierId) return getState().orders;
    const pass = gate.enter();
    const search = searchText(getState());
    // Stricter than in `loadOrders`: a changed search text also makes the result useless, even if
    // no other load has started.
    const isWanted = () => pass.current && searchText(getState()) === search;
    setState({ isLoadingOrders: true });
    try {
      let orders: readonly JsonRecord[] = [];
      let hasMore = true;
      // The limit is checked before each page, so the total can pass it by one page. With pages of
      // 100, offset 5000 is still read and the loop ends at 5100.
      for (let offset = 0; hasMore && offset <= MOST_ORDERS; ) {
        const page = await readPage(wanted, search, offset);
        if (!isWanted()) return null;
        orders = mergeSupplierOrderPages(orders, page.items);
        offset += page.items.length;
        // An empty page ends the loop even if more is announced, since the offset would no longer
        // move.
        hasMore = page.hasMore && page.items.length > 0;
      }
      // Written once at the end, so the store never shows a half-finished list. `hasMoreOrders`
      // stays true if the limit ended the loop.
      setState({ orders, ordersTotal: orders.length, hasMoreOrders: hasMore, ordersError: '', foundWith: search });
      setState(markDataSourceReloaded('orders'));
      return orders;
    } catch (error) {
      if (!isWanted()) return null;
      // Passed on so that each caller can word its own message. `showAllOrders` puts it into
      // `ordersError`.
      throw error;
    } finally {
      // Also runs after the early `return null`. If only the search text changed, the pass is
      // still current and the flag must be reset here.
      if (pass.current) setState({ isLoadingOrders: false });
    }
  }

  async function showAllOrders(): Promise<void> {
    try {
      await loadAllPayableOrders();
    } catch (error) {
      setState({ ordersError: parseApiError(error, 'Could not load unpaid orders.') });
    }
  }

  return { leave: gate.close, loadOrders, loadAllPayableOrders, showAllOrders };
}

async function readPage({ token, supplierId }: OrderPlansFilters, search: string, offset: number) {
  const path = supplierStockOrdersPath(supplierId, { scope: 'payable', search, offset });
  return parseSupplierStockOrderPage(await fetchAuthedResource(path, token, PRIORITY));
}

/** Reloads the given orders. */
export async function fetchOrdersById(
  { token, supplierId }: OrderPlansFilters,
  ids: readonly string[],
): Promise<readonly JsonRecord[]> {
  // Splits the ids to respect the limit per request: with a limit of 100, 250 ids give groups of
  // 100, 100 and 50. No ids give no groups, no requests and an empty result.
  const groups = Array.from({ length: Math.ceil(ids.length / MAX_ORDER_IDS_PER_REQUEST) }, (_, index) =>
    ids.slice(index * MAX_ORDER_IDS_PER_REQUEST, (index + 1) * MAX_ORDER_IDS_PER_REQUEST),
  );
  const readGroup = async (group: readonly string[]) => {
    // The page limit equals the group size, so that one page can hold the whole group.
    const path = supplierStockOrdersPath(supplierId, { scope: 'payable', ids: group, limit: group.length });
    return parseSupplierStockOrderPage(await fetchAuthedResource(path, token, PRIORITY), group.length).items;
  };
  // The groups are requested in parallel and joined in their original order. One failed request
  // rejects the whole call.
  return (await Promise.all(groups.map(readGroup))).flat();
}
