import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { DebtAgeBucketId } from '@/records/orders/orderAges';
import type { RegistrationPlanTotal } from '@/records/orders/orderBudget';
import { isSupplierOrderPayable, readStockOrderId } from '@/records/orders/stockOrders';

import { type OrderPaymentPlan, type PlanStatusFilter, planIsDue } from './orderPlan';
import type { OrderSelection, PlanForm, RegistrationText } from './orderSelection';

export interface PlansFocus {
  readonly token: string;
  /** Empty if no supplier is chosen. */
  readonly supplierId: string;
  readonly status: PlanStatusFilter;
  /** The registration name to begin with. */
  readonly registration: string;
}

export type PlanMode = 'manual' | 'by_registration' | 'suggest';

/** Explains to the user how the app has proposed the selected orders. */
export interface ProposalNotes {
  readonly priorityNote: string;
  readonly suggestions: readonly RegistrationPlanTotal[];
  readonly unusedBudget: number | null;
}

export interface PlansState extends ProposalNotes {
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
  readonly unread: ReadonlySet<Reading>;

  readonly registration: RegistrationText;
  readonly ageGroups: ReadonlySet<DebtAgeBucketId>;
  readonly mode: PlanMode;
  readonly budget: string;
  readonly selection: OrderSelection;
  readonly form: PlanForm;
  readonly planIdsToPay: ReadonlySet<string>;
}

export type Reading = 'plans' | 'orders' | 'funds';
export const READINGS: readonly Reading[] = ['plans', 'orders', 'funds'];

export const NO_NOTES: ProposalNotes = { priorityNote: '', suggestions: [], unusedBudget: null };

export function firstPlanForm(): PlanForm {
  return { amount: '', count: '3', firstDate: businessDay() };
}

/** Cleared when the user chooses another supplier. */
export const OF_SUPPLIER = {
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

export function firstState(): PlansState {
  return {
    ...OF_SUPPLIER,
    isLoadingPlans: false,
    isLoadingOrders: false,
    isPosting: false,
    mode: 'manual',
    budget: '5,000,000',
    form: firstPlanForm(),
  };
}

/** Orders that already have an active payment plan. */
export function plannedOrderIds({ plans }: Pick<PlansState, 'plans'>): ReadonlySet<string> {
  return new Set(plans.filter(({ status }) => status === 'active').map(({ orderId }) => orderId));
}

/** The selected plans whose installment is still due. It may have been paid since the plan was selected. */
export function selectedDuePlans({ plans, planIdsToPay }: PlansState, today: string): readonly OrderPaymentPlan[] {
  return plans.filter((plan) => planIdsToPay.has(plan.id) && planIsDue(plan, today));
}

export function canWrite({ isPosting, unread }: PlansState): boolean {
  return !isPosting && unread.size === 0;
}

/** The selection without orders that were paid or got a plan meanwhile. */
export function keepOpenOrders(state: PlansState): OrderSelection {
  const planned = plannedOrderIds(state);
  const open = new Set(state.orders.filter(isSupplierOrderPayable).map(readStockOrderId));
  return new Map([...state.selection].filter(([id]) => open.has(id) && !planned.has(id)));
}

export function searchText({ registration }: Pick<PlansState, 'registration'>): string {
  return registration.text.trim();
}

/** Call this after a reload. Once `unread` is empty, the user can pay again. */
export function markReloaded(reading: Reading) {
  return ({ unread }: PlansState) => ({ unread: new Set([...unread].filter((other) => other !== reading)) });
}
