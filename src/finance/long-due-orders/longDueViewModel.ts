import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type AutoReload, createAutoReload } from '@/core/server-calls/autoReload';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { isUnpaidOrder, readStockOrderId } from '@/records/orders/stockOrders';

export interface LongDueState {
  readonly orders: readonly JsonRecord[];
  readonly isLoading: boolean;
  /** While false, an empty list doesn't mean that everything is paid. */
  readonly isLoaded: boolean;
  readonly error: string | null;
  /** True until the list is reloaded after the payment. */
  readonly isPaying: boolean;
  /** True if the list wasn't reloaded after a payment. Nothing more can be paid then. */
  readonly isOutdated: boolean;
  readonly selection: ReadonlySet<string>;
  /** The orders whose details are open, by order id. */
  readonly details: ReadonlyMap<string, Loaded<JsonRecord>>;
}

export interface LongDueViewModel {
  readonly store: StoreApi<LongDueState>;
  readonly token: string | null;
  load(): Promise<void>;
  readonly followed: AutoReload;
  /** Lists that were requested earlier are ignored, because they may not show the payments. */
  expectPayment(): void;
  toggle(order: JsonRecord): void;
  toggleDetails(order: JsonRecord): void;
}

const LIST_TIMEOUT_MS = 120_000;
const DETAILS_TIMEOUT_MS = 30_000;

export function createLongDueViewModel(token: string | null): LongDueViewModel {
  const store = createStore<LongDueState>(() => ({
    orders: [],
    isLoading: true,
    isLoaded: false,
    error: null,
    isPaying: false,
    isOutdated: false,
    selection: new Set(),
    details: new Map(),
  }));
  const { getState, setState } = store;
  const gate = createLatestRequestGuard();
  const followed = createAutoReload(
    () => ['/stock-orders'],
    () => void viewModel.load(),
  );

  async function loadDetails(id: string): Promise<void> {
    const put = (loaded: Loaded<JsonRecord>) =>
      setState(({ details }) => (details.has(id) ? { details: new Map([...details, [id, loaded]]) } : {}));
    try {
      const options = { priority: true, timeoutMs: DETAILS_TIMEOUT_MS };
      const order = await fetchAuthedResource(apiPath`/stock-orders/${id}`, token ?? '', options);
      put(ready(isJsonRecord(order) ? order : {}));
    } catch (error) {
      put(failed(LOADING, parseApiError(error)));
    }
  }

  const viewModel: LongDueViewModel = {
    store,
    token,
    followed,
    async load() {
      if (!token) return;
      const pass = gate.enter();
      followed.markLoadStarted();
      setState({ isLoading: true, error: null });
      try {
        const options = { priority: true, timeoutMs: LIST_TIMEOUT_MS };
        const orders = await fetchCompleteList(token, '/stock-orders?summary=1', options);
        if (pass.current) setState({ orders, isLoaded: true, isOutdated: false });
      } catch (error) {
        if (pass.current) setState({ error: parseApiError(error, 'Could not load unpaid orders.') });
      } finally {
        if (pass.current) setState({ isLoading: false });
      }
    },
    expectPayment() {
      gate.close();
      setState({ isOutdated: true, isLoading: false });
    },
    toggle(order) {
      const id = readStockOrderId(order);
      const { selection } = getState();
      const others = [...selection].filter((other) => other !== id);
      if (id) setState({ selection: new Set(selection.has(id) ? others : [...others, id]) });
    },
    toggleDetails(order) {
      const id = readStockOrderId(order);
      const { details } = getState();
      if (details.has(id)) {
        setState({ details: new Map([...details].filter(([other]) => other !== id)) });
        return;
      }
      const isWhole = orderedItems(order).length > 0 || !id;
      setState({ details: new Map([...details, [id, isWhole ? ready(order) : LOADING]]) });
      if (!isWhole) void loadDetails(id);
    },
  };
  return viewModel;
}

export function orderedItems(order: JsonRecord): readonly JsonRecord[] {
  return readRecords(order.ordered_items ?? order.orderedItems);
}

export function canPay({ isPaying, isOutdated }: LongDueState): boolean {
  return !isPaying && !isOutdated;
}

export function getUnpaidOrderIds({ orders }: LongDueState): ReadonlySet<string> {
  return new Set(orders.filter(isUnpaidOrder).map(readStockOrderId));
}
