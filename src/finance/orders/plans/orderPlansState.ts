import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { DebtAgeBucketId } from '@/records/orders/orderAges';
import type { RegistrationPlanTotal } from '@/records/orders/orderBudget';
import { isSupplierOrderPayable, readStockOrderId } from '@/records/orders/stockOrders';

import { type OrderPaymentPlan, type PlanStatusFilter, planIsDue } from './orderPlan';
import {
  calculateInstallmentAmount,
  filterOrdersByRegistration,
  type OrderPlanDraft,
  type OrderSelection,
  parseInstallmentTerms,
  type RegistrationNameFilter,
} from './orderSelection';

export interface OrderPlansFilters {
  readonly token: string;
  /** Empty if no supplier is chosen. */
  readonly supplierId: string;
  readonly status: PlanStatusFilter;
  /** The registration name to begin with. */
  readonly registration: string;
}

export type OrderSelectionMode = 'manual' | 'by_registration' | 'suggest';

/** Explains to the user how the app has proposed the selected orders. */
export interface ProposalNotes {
  readonly priorityNote: string;
  readonly suggestions: readonly RegistrationPlanTotal[];
  readonly unusedBudget: number | null;
}

export interface OrderPlansState extends ProposalNotes {
  readonly plans: readonly OrderPaymentPlan[];
  readonly isLoadingPlans: boolean;
  /** While false, an empty `plans` doesn't mean that there are none. */
  readonly arePlansLoaded: boolean;
  readonly plansError: string;

  readonly orders: readonly JsonRecord[];
  readonly isLoadingOrders: boolean;
  readonly ordersError: string;
  readonly ordersTotal: number;
  /** The supplier's total debt, from the server. */
  readonly supplierRollup: number;
  readonly hasMoreOrders: boolean;
  /** The search text for the loaded orders. Null if none are loaded. */
  readonly foundWith: string | null;

  /** The supplier's available funds. Null if unknown. */
  readonly funds: number | null;

  /** True while something is being saved or paid. */
  readonly isPosting: boolean;
  /** After an unconfirmed write, this has to be reloaded before the next one. */
  readonly unread: ReadonlySet<PlansDataSource>;

  readonly registration: RegistrationNameFilter;
  readonly ageGroups: ReadonlySet<DebtAgeBucketId>;
  readonly mode: OrderSelectionMode;
  readonly budget: string;
  /** May contain orders that the registration name filter hides: see `getShownSelection`. */
  readonly selection: OrderSelection;
  /** The installment may be for an order that isn't shown: see `getShownForm`. */
  readonly form: OrderPlanDraft;
  readonly planIdsToPay: ReadonlySet<string>;
}

export type PlansDataSource = 'plans' | 'orders' | 'funds';
export const PLANS_DATA_SOURCES: readonly PlansDataSource[] = ['plans', 'orders', 'funds'];

export const NO_PROPOSAL_NOTES: ProposalNotes = { priorityNote: '', suggestions: [], unusedBudget: null };

export function createOrderPlanDraft(): OrderPlanDraft {
  return { amount: '', count: '3', firstDate: businessDay() };
}

/** Cleared when the user chooses another supplier. */
export const EMPTY_SUPPLIER_PLANS_STATE = {
  ...NO_PROPOSAL_NOTES,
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
  unread: new Set<PlansDataSource>(),
  registration: { text: '', isExact: false },
  ageGroups: new Set<DebtAgeBucketId>(),
  selection: new Map<string, number>(),
  planIdsToPay: new Set<string>(),
} satisfies Partial<OrderPlansState>;

export function createInitialOrderPlansState(): OrderPlansState {
  return {
    ...EMPTY_SUPPLIER_PLANS_STATE,
    isLoadingPlans: false,
    isLoadingOrders: false,
    isPosting: false,
    mode: 'manual',
    budget: '5,000,000',
    form: createOrderPlanDraft(),
  };
}

/** Orders that already have an active payment plan. */
export function getPlannedOrderIds({ plans }: Pick<OrderPlansState, 'plans'>): ReadonlySet<string> {
  return new Set(plans.filter(({ status }) => status === 'active').map(({ orderId }) => orderId));
}

/** The selected plans whose installment is still due. It may have been paid since the plan was selected. */
export function selectedDuePlans({ plans, planIdsToPay }: OrderPlansState, today: string): readonly OrderPaymentPlan[] {
  return plans.filter((plan) => planIdsToPay.has(plan.id) && planIsDue(plan, today));
}

/** Waits for the plans, because they show which orders already have one. If they can't be loaded, the user may go on. */
export function canStartPlanAction({ isPosting, arePlansLoaded, isLoadingPlans, unread }: OrderPlansState): boolean {
  return !isPosting && (arePlansLoaded || !isLoadingPlans) && unread.size === 0;
}

/** Takes over the loaded plans. Orders may have been selected before it was known that they have one. */
export function showLoadedPlans(plans: readonly OrderPaymentPlan[]) {
  const planned = getPlannedOrderIds({ plans });
  return ({ selection }: OrderPlansState) => ({
    plans,
    arePlansLoaded: true,
    selection: new Map([...selection].filter(([id]) => !planned.has(id))),
  });
}

/** The selection without orders that the registration name filter hides. Hidden orders are neither paid nor planned. */
export const getShownSelection = memoizeByObject(
  ({ orders, registration, selection }: OrderPlansState): OrderSelection => {
    if (!registration.text.trim()) return selection;
    const shown = new Set(filterOrdersByRegistration(orders, registration).map(readStockOrderId));
    return new Map([...selection].filter(([id]) => shown.has(id)));
  },
);

/** Proposes an installment as soon as another order is the only one selected. */
export function getShownForm(state: OrderPlansState): OrderPlanDraft {
  const { form } = state;
  const selection = getShownSelection(state);
  const [[orderId, proposed] = ['', 0]] = selection.size === 1 ? selection : [];
  if (orderId === form.orderId) return form;
  const amount = calculateInstallmentAmount(proposed, parseInstallmentTerms(form).count);
  return { ...form, orderId, amount: amount > 0 ? formatWhole(amount) : '' };
}

/** The selection without orders that were paid or got a plan meanwhile. */
export function getStillPayableSelection(state: OrderPlansState): OrderSelection {
  const planned = getPlannedOrderIds(state);
  const open = new Set(state.orders.filter(isSupplierOrderPayable).map(readStockOrderId));
  return new Map([...state.selection].filter(([id]) => open.has(id) && !planned.has(id)));
}

export function searchText({ registration }: Pick<OrderPlansState, 'registration'>): string {
  return registration.text.trim();
}

/** Call this after a reload. Once `unread` is empty, the user can pay again. */
export function markDataSourceReloaded(reading: PlansDataSource) {
  return ({ unread }: OrderPlansState) => ({ unread: new Set([...unread].filter((other) => other !== reading)) });
}
