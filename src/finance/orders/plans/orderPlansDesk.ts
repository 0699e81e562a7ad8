import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { createFollowedReads, type FollowedReads } from '@/core/server-calls/followReads';
import { parseSupplierSelectedBalance } from '@/finance/payments/supplier-funds/supplierSelectedBalance';
import { SUPPLIER_ORDER_PAGE_SIZE } from '@/records/orders/orderPages';
import { readOrderUnpaidTzs, replaceSupplierOrdersById } from '@/records/orders/stockOrders';

import { readOrderPaymentPlan } from './orderPlan';
import type { RegistrationText } from './orderSelection';
import {
  firstState,
  OF_SUPPLIER,
  type PlansFocus,
  type PlansState,
  READINGS,
  searchText,
  withRead,
} from './plansState';
import { createSupplierOrders, readOrders } from './supplierOrders';

const SEARCH_SETTLES_MS = 250;
const PRIORITY = { priority: true };

export interface OrderPlansDesk {
  readonly store: StoreApi<PlansState>;
  /** For each time that the panel comes into view, or is to show something else. */
  open(focus: PlansFocus): void;
  /** Nobody looks any more: what is still on its way changes nothing. */
  leave(): void;
  focus(): PlansFocus | null;
  /** The funds are read again when they have changed elsewhere. */
  readonly followedFunds: FollowedReads;
  /** The orders follow a moment after the last keystroke. */
  searchRegistration(registration: RegistrationText): void;
  loadPlans(): Promise<void>;
  /** The first page, or the one after those that are here. */
  loadOrders(next?: 'next'): Promise<void>;
  /** All pages. Null when the supplier or the search has changed meanwhile; a failed page fails the call. */
  loadAllPayableOrders(): Promise<readonly JsonRecord[] | null>;
  /** The same for who only shows them: a failure stands where the orders do. */
  showAllOrders(): Promise<void>;
  /** Plans, orders and funds, after a write. */
  reload(): Promise<void>;
  /** Nobody knows whether a write was done: nothing else is written until everything was read again. */
  doubt(): void;
  /** What some orders owe by now, and what the funds hold. */
  refreshOrders(ids: readonly string[]): Promise<{ readonly unpaid: number; readonly funds: number | null }>;
}

export function createOrderPlansDesk(): OrderPlansDesk {
  const store = createStore<PlansState>(firstState);
  const { getState, setState } = store;
  const gates = { plans: createLatestGate(), funds: createLatestGate() };
  let focus: PlansFocus | null = null;
  let searchTimer: ReturnType<typeof setTimeout> | undefined;
  const orders = createSupplierOrders(store, () => focus);
  const { loadOrders, loadAllPayableOrders, showAllOrders } = orders;
  const followedFunds = createFollowedReads(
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
    // Of one supplier every plan is needed, whichever are shown: they tell which orders are planned already.
    const query = new URLSearchParams({
      ...(supplierId && { supplier_id: supplierId }),
      ...(!supplierId && status !== 'all' && { status }),
    }).toString();
    setState({ isLoadingPlans: true, plansError: '' });
    try {
      const reply = await fetchAuthedResource(`/order-payment-plans${query && `?${query}`}`, token, PRIORITY);
      if (!pass.current) return;
      setState({ plans: normalizeApiListResponse(reply).map(readOrderPaymentPlan), arePlansLoaded: true });
      setState(withRead('plans'));
    } catch (error) {
      if (!pass.current) return;
      setState({ plansError: parseApiError(error, 'Imeshindwa kupakia'), arePlansLoaded: false });
    }
    setState({ isLoadingPlans: false });
  }

  /** Without an answer nobody can say what the funds are. */
  async function loadFunds(): Promise<number | null> {
    if (!focus?.supplierId) return null;
    const pass = gates.funds.enter();
    followedFunds.begin();
    const { token, supplierId } = focus;
    const balanceRaw = await fetchAuthedResource(apiPath`/supplier-balances/${supplierId}`, token, PRIORITY).catch(
      () => null,
    );
    const funds = parseSupplierSelectedBalance({ supplierId, balanceRaw }).tzs.available;
    if (pass.current) setState({ funds });
    if (pass.current && balanceRaw !== null) setState(withRead('funds'));
    return funds;
  }

  async function reload(): Promise<void> {
    clearTimeout(searchTimer);
    // Orders that were selected on a further page must not seem to be gone.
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
        setState(({ form }) => ({ ...OF_SUPPLIER, form: { ...form, amount: '' } }));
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
        const { foundWith, isLoadingOrders, ordersError } = getState();
        if (foundWith !== searchText(getState()) || isLoadingOrders || ordersError) void loadOrders();
      }, SEARCH_SETTLES_MS);
    },
    loadPlans,
    loadOrders,
    loadAllPayableOrders,
    showAllOrders,
    reload,
    doubt: () => setState({ unread: new Set(READINGS) }),
    async refreshOrders(ids) {
      if (!focus?.supplierId || ids.length === 0) return { unpaid: 0, funds: getState().funds };
      const { supplierId } = focus;
      const [funds, fresh] = await Promise.all([loadFunds(), readOrders(focus, ids)]);
      if (focus?.supplierId === supplierId) {
        setState((state) => ({ orders: replaceSupplierOrdersById(state.orders, fresh) }));
      }
      return { unpaid: fresh.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0), funds };
    },
  };
}
