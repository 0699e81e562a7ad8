import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type AutoReload, createAutoReload } from '@/core/server-calls/autoReload';
import { parseSupplierSelectedBalance } from '@/finance/payments/supplier-funds/supplierSelectedBalance';
import { SUPPLIER_ORDER_PAGE_SIZE } from '@/records/orders/orderPages';
import { readOrderUnpaidTzs, replaceSupplierOrdersById } from '@/records/orders/stockOrders';

import { readOrderPaymentPlan } from './orderPlan';
import {
  createInitialOrderPlansState,
  EMPTY_SUPPLIER_PLANS_STATE,
  markDataSourceReloaded,
  type OrderPlansFilters,
  type OrderPlansState,
  PLANS_DATA_SOURCES,
  searchText,
  showLoadedPlans,
} from './orderPlansState';
import type { RegistrationNameFilter } from './orderSelection';
import { createSupplierOrderLoader, fetchOrdersById } from './supplierOrderLoader';

const SEARCH_SETTLES_MS = 250;
const PRIORITY = { priority: true };

export interface OrderPlansViewModel {
  readonly store: StoreApi<OrderPlansState>;
  /** Call this when the panel appears, and when its filters change. */
  open(focus: OrderPlansFilters): void;
  /** Call this when the panel is hidden. Later answers are then ignored. */
  leave(): void;
  focus(): OrderPlansFilters | null;
  /** Reloads the funds if they may have changed on another screen. */
  readonly followedFunds: AutoReload;
  /** Reloads the orders shortly after the last keystroke. */
  searchRegistration(registration: RegistrationNameFilter): void;
  loadPlans(): Promise<void>;
  /** Loads the first page, or the next one. */
  loadOrders(next?: 'next'): Promise<void>;
  /** Null if the supplier or the search has changed meanwhile. Throws if a page fails. */
  loadAllPayableOrders(): Promise<readonly JsonRecord[] | null>;
  /** Like `loadAllPayableOrders`, but shows a failure instead of throwing it. */
  showAllOrders(): Promise<void>;
  /** Reloads plans, orders and funds. */
  reload(): Promise<void>;
  /** Call this after an unconfirmed write. Nothing else can be sent until everything is reloaded. */
  doubt(): void;
  /** `unpaid` is what these orders still owe together. */
  refreshOrders(ids: readonly string[]): Promise<{ readonly unpaid: number; readonly funds: number | null }>;
}

export function createOrderPlansViewModel(): OrderPlansViewModel {
  const store = createStore<OrderPlansState>(createInitialOrderPlansState);
  const { getState, setState } = store;
  const gates = { plans: createLatestRequestGuard(), funds: createLatestRequestGuard() };
  let focus: OrderPlansFilters | null = null;
  let searchTimer: ReturnType<typeof setTimeout> | undefined;
  const orders = createSupplierOrderLoader(store, () => focus);
  const { loadOrders, loadAllPayableOrders, showAllOrders } = orders;
  const followedFunds = createAutoReload(
    () => ['/supplier-balances'],
    () => void loadFunds(),
  );

  function leave(): void {
    clearTimeout(searchTimer);
    for (const gate of Object.values(gates)) gate.close();
    orders.leave();
    setState({ isLoadingPlans: false, isLoadingOrders: false });
  }

  async function loadPlans(): Promise<void> {
    if (!focus) return;
    const pass = gates.plans.enter();
    const { token, supplierId, status } = focus;
    // Load all plans of the supplier, because they show which orders already have one.
    const query = new URLSearchParams({
      ...(supplierId && { supplier_id: supplierId }),
      ...(!supplierId && status !== 'all' && { status }),
    }).toString();
    setState({ isLoadingPlans: true, plansError: '' });
    try {
      const reply = await fetchAuthedResource(`/order-payment-plans${query && `?${query}`}`, token, PRIORITY);
      if (!pass.current) return;
      setState(showLoadedPlans(normalizeApiListResponse(reply).map(readOrderPaymentPlan)));
      setState(markDataSourceReloaded('plans'));
    } catch (error) {
      if (!pass.current) return;
      setState({ plansError: parseApiError(error, 'Imeshindwa kupakia'), arePlansLoaded: false });
    }
    setState({ isLoadingPlans: false });
  }

  /** Null if the funds couldn't be loaded. */
  async function loadFunds(): Promise<number | null> {
    if (!focus?.supplierId) return null;
    const pass = gates.funds.enter();
    followedFunds.markLoadStarted();
    const { token, supplierId } = focus;
    const balanceRaw = await fetchAuthedResource(apiPath`/supplier-balances/${supplierId}`, token, PRIORITY).catch(
      () => null,
    );
    const funds = parseSupplierSelectedBalance({ supplierId, balanceRaw }).tzs.available;
    if (pass.current) setState({ funds });
    if (pass.current && balanceRaw !== null) setState(markDataSourceReloaded('funds'));
    return funds;
  }

  async function reload(): Promise<void> {
    clearTimeout(searchTimer);
    // Reload all pages. Otherwise, selected orders from later pages would disappear.
    const loadShown = getState().orders.length > SUPPLIER_ORDER_PAGE_SIZE ? showAllOrders : loadOrders;
    await Promise.all([loadShown(), loadFunds(), loadPlans()]);
  }

  return {
    store,
    leave,
    focus: () => focus,
    followedFunds,
    open(next) {
      leave();
      if (next.supplierId !== focus?.supplierId) {
        setState(({ form }) => ({ ...EMPTY_SUPPLIER_PLANS_STATE, form: { ...form, amount: '' } }));
      }
      const registration = next.registration.trim();
      if (registration && (next.supplierId !== focus?.supplierId || registration !== focus.registration.trim())) {
        setState({ registration: { text: registration, isExact: true } });
      }
      focus = next;
      setState({ ordersError: '', plansError: '', arePlansLoaded: false });
      void loadPlans();
      void loadOrders();
      void loadFunds();
    },
    searchRegistration(registration) {
      setState({ registration });
      clearTimeout(searchTimer);
      searchTimer = setTimeout(() => {
        const { foundWith, isLoadingOrders, ordersError, selection } = getState();
        const search = searchText(getState());
        if (foundWith === search && !isLoadingOrders && !ordersError) return;
        // Without a filter, selected orders may be on later pages, and only loaded ones can be paid.
        void (search === '' && selection.size > 0 ? showAllOrders() : loadOrders());
      }, SEARCH_SETTLES_MS);
    },
    loadPlans,
    loadOrders,
    loadAllPayableOrders,
    showAllOrders,
    reload,
    doubt: () => setState({ unread: new Set(PLANS_DATA_SOURCES) }),
    async refreshOrders(ids) {
      if (!focus?.supplierId || ids.length === 0) return { unpaid: 0, funds: getState().funds };
      const { supplierId } = focus;
      const [funds, fresh] = await Promise.all([loadFunds(), fetchOrdersById(focus, ids)]);
      if (focus?.supplierId === supplierId) {
        setState((state) => ({ orders: replaceSupplierOrdersById(state.orders, fresh) }));
      }
      return { unpaid: fresh.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0), funds };
    },
  };
}
