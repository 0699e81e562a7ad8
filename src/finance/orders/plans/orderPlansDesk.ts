import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { parseSupplierSelectedBalance } from '@/finance/payments/supplier-funds/supplierSelectedBalance';
import type { DebtAgeBucketId } from '@/records/orders/orderAges';
import type { RegistrationPlanTotal } from '@/records/orders/orderBudget';
import {
  MOST_ORDER_IDS,
  parseSupplierStockOrderPage,
  SUPPLIER_ORDER_PAGE_SIZE,
  supplierStockOrdersPath,
} from '@/records/orders/orderPages';
import {
  isSupplierOrderPayable,
  mergeSupplierOrderPages,
  readOrderUnpaidTzs,
  readStockOrderId,
  replaceSupplierOrdersById,
} from '@/records/orders/stockOrders';

import { type OrderPaymentPlan, type PlanStatusFilter, readOrderPaymentPlan } from './orderPlan';
import type { OrderSelection, PlanForm, RegistrationText } from './orderSelection';

/** What the panel is open for. */
export interface PlansFocus {
  readonly token: string;
  /** Empty while no supplier is chosen. */
  readonly supplierId: string;
  readonly status: PlanStatusFilter;
  /** A registration name to begin with. */
  readonly registration: string;
}

export type PlanMode = 'manual' | 'by_registration' | 'suggest';

/** What the last proposal told about itself. */
export interface ProposalNotes {
  readonly priorityNote: string;
  readonly suggestions: readonly RegistrationPlanTotal[];
  readonly unusedBudget: number | null;
}

export interface PlansState extends ProposalNotes {
  readonly plans: readonly OrderPaymentPlan[];
  readonly isLoadingPlans: boolean;
  /** False until a read has succeeded: no plans are then not the same as none. */
  readonly arePlansLoaded: boolean;
  readonly plansError: string;

  readonly orders: readonly JsonRecord[];
  readonly isLoadingOrders: boolean;
  readonly ordersError: string;
  readonly ordersTotal: number;
  /** What the server says that the supplier is owed. */
  readonly supplierRollup: number;
  readonly hasMoreOrders: boolean;
  /** The search text that the shown orders were found with; null while there are none. */
  readonly foundWith: string | null;

  /** What the supplier has left of the money paid in; null where nobody can say. */
  readonly funds: number | null;

  /** A write is under way. */
  readonly isPosting: boolean;
  /** After a write whose end isn't known: what must be read again before anything else is written. */
  readonly unread: ReadonlySet<Reading>;

  readonly registration: RegistrationText;
  readonly ageGroups: ReadonlySet<DebtAgeBucketId>;
  readonly mode: PlanMode;
  readonly budget: string;
  readonly selection: OrderSelection;
  readonly form: PlanForm;
  readonly planIdsToPay: ReadonlySet<string>;
}

type Reading = 'plans' | 'orders' | 'funds';
const READINGS: readonly Reading[] = ['plans', 'orders', 'funds'];

const SEARCH_SETTLES_MS = 250;
/** Nobody pays more orders at a time, and phones hold no more. */
const MOST_ORDERS = 5000;
const PRIORITY = { priority: true };

export const NO_NOTES: ProposalNotes = { priorityNote: '', suggestions: [], unusedBudget: null };

export function firstPlanForm(): PlanForm {
  return { amount: '', count: '3', firstDate: businessDay() };
}

/** Everything that belongs to one supplier. */
const OF_SUPPLIER = {
  ...NO_NOTES,
  plans: [],
  arePlansLoaded: false,
  plansError: '',
  orders: [],
  ordersError: '',
  ordersTotal: 0,
  supplierRollup: 0,
  hasMoreOrders: false,
  foundWith: null,
  funds: null,
  unread: new Set<Reading>(),
  registration: { text: '', isExact: false },
  ageGroups: new Set<DebtAgeBucketId>(),
  selection: new Map<string, number>(),
  planIdsToPay: new Set<string>(),
} satisfies Partial<PlansState>;

export interface OrderPlansDesk {
  readonly store: StoreApi<PlansState>;
  /** For each time that the panel comes into view, or is to show something else. */
  open(focus: PlansFocus): void;
  /** Nobody looks any more: what is still on its way changes nothing. */
  leave(): void;
  focus(): PlansFocus | null;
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
  const store = createStore<PlansState>(() => ({
    ...OF_SUPPLIER,
    isLoadingPlans: false,
    isLoadingOrders: false,
    isPosting: false,
    mode: 'manual',
    budget: '5,000,000',
    form: firstPlanForm(),
  }));
  const { getState, setState } = store;
  const gates = { plans: createLatestGate(), orders: createLatestGate(), funds: createLatestGate() };
  let focus: PlansFocus | null = null;
  let searchTimer: ReturnType<typeof setTimeout> | undefined;

  const searchText = () => getState().registration.text.trim();
  const wasRead = (reading: Reading) =>
    setState(({ unread }) => ({ unread: new Set([...unread].filter((other) => other !== reading)) }));

  function leave(): void {
    clearTimeout(searchTimer);
    for (const gate of Object.values(gates)) gate.close();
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
      wasRead('plans');
    } catch (error) {
      if (!pass.current) return;
      setState({ plansError: parseApiError(error, 'Imeshindwa kupakia'), arePlansLoaded: false });
    }
    setState({ isLoadingPlans: false });
  }

  const readPage = async ({ token, supplierId }: PlansFocus, search: string, offset: number) =>
    parseSupplierStockOrderPage(
      await fetchAuthedResource(
        supplierStockOrdersPath(supplierId, { scope: 'payable', search, offset }),
        token,
        PRIORITY,
      ),
    );

  async function loadOrders(next?: 'next'): Promise<void> {
    if (!focus?.supplierId) return;
    const pass = gates.orders.enter();
    const search = searchText();
    const before = next ? getState().orders : [];
    setState({ isLoadingOrders: true, ...(!next && { ordersError: '' }) });
    try {
      const page = await readPage(focus, search, before.length);
      if (!pass.current) return;
      setState({
        orders: mergeSupplierOrderPages(before, page.items),
        ordersTotal: page.total,
        supplierRollup: page.unpaidTotal,
        hasMoreOrders: page.hasMore,
        ordersError: '',
        foundWith: search,
      });
      wasRead('orders');
    } catch (error) {
      if (!pass.current) return;
      setState({ ordersError: parseApiError(error, 'Could not load unpaid orders.') });
    }
    setState({ isLoadingOrders: false });
  }

  async function loadAllPayableOrders(): Promise<readonly JsonRecord[] | null> {
    if (!focus?.supplierId) return getState().orders;
    const pass = gates.orders.enter();
    const search = searchText();
    const isWanted = () => pass.current && searchText() === search;
    setState({ isLoadingOrders: true });
    try {
      let orders: readonly JsonRecord[] = [];
      let hasMore = true;
      for (let offset = 0; hasMore && offset <= MOST_ORDERS; ) {
        const page = await readPage(focus, search, offset);
        if (!isWanted()) return null;
        orders = mergeSupplierOrderPages(orders, page.items);
        offset += page.items.length;
        hasMore = page.hasMore && page.items.length > 0;
      }
      setState({ orders, ordersTotal: orders.length, hasMoreOrders: hasMore, ordersError: '', foundWith: search });
      wasRead('orders');
      return orders;
    } catch (error) {
      if (!isWanted()) return null;
      throw error;
    } finally {
      if (pass.current) setState({ isLoadingOrders: false });
    }
  }

  /** Without an answer nobody can say what the funds are. */
  async function loadFunds(): Promise<number | null> {
    if (!focus?.supplierId) return null;
    const pass = gates.funds.enter();
    const { token, supplierId } = focus;
    const balanceRaw = await fetchAuthedResource(apiPath`/supplier-balances/${supplierId}`, token, PRIORITY).catch(
      () => null,
    );
    const funds = parseSupplierSelectedBalance({ supplierId, balanceRaw }).tzs.available;
    if (pass.current) setState({ funds });
    if (pass.current && balanceRaw !== null) wasRead('funds');
    return funds;
  }

  async function showAllOrders(): Promise<void> {
    try {
      await loadAllPayableOrders();
    } catch (error) {
      setState({ ordersError: parseApiError(error, 'Could not load unpaid orders.') });
    }
  }

  async function reload(): Promise<void> {
    clearTimeout(searchTimer);
    // Orders that were selected on a further page must not seem to be gone.
    const readOrders = getState().orders.length > SUPPLIER_ORDER_PAGE_SIZE ? showAllOrders : loadOrders;
    await Promise.all([readOrders(), loadFunds(), loadPlans()]);
  }

  return {
    store,
    leave,
    focus: () => focus,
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
        if (foundWith !== searchText() || isLoadingOrders || ordersError) void loadOrders();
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
      const { token, supplierId } = focus;
      const groups = Array.from({ length: Math.ceil(ids.length / MOST_ORDER_IDS) }, (_, index) =>
        ids.slice(index * MOST_ORDER_IDS, (index + 1) * MOST_ORDER_IDS),
      );
      const readGroup = async (group: readonly string[]) => {
        const path = supplierStockOrdersPath(supplierId, { scope: 'payable', ids: group, limit: group.length });
        return parseSupplierStockOrderPage(await fetchAuthedResource(path, token, PRIORITY), group.length).items;
      };
      const [funds, ...pages] = await Promise.all([loadFunds(), ...groups.map(readGroup)]);
      const fresh = pages.flat();
      if (focus?.supplierId === supplierId) {
        setState(({ orders }) => ({ orders: replaceSupplierOrdersById(orders, fresh) }));
      }
      return { unpaid: fresh.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0), funds };
    },
  };
}

/** Orders that a plan pays already. */
export function plannedOrderIds({ plans }: Pick<PlansState, 'plans'>): ReadonlySet<string> {
  return new Set(plans.filter(({ status }) => status === 'active').map(({ orderId }) => orderId));
}

export function canWrite({ isPosting, unread }: PlansState): boolean {
  return !isPosting && unread.size === 0;
}

/** The selection without orders that are paid or planned by now. */
export function keepOpenOrders(state: PlansState): OrderSelection {
  const planned = plannedOrderIds(state);
  const open = new Set(state.orders.filter(isSupplierOrderPayable).map(readStockOrderId));
  return new Map([...state.selection].filter(([id]) => open.has(id) && !planned.has(id)));
}
