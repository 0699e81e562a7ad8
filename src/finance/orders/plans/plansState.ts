import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { DebtAgeBucketId } from '@/records/orders/orderAges';
import type { RegistrationPlanTotal } from '@/records/orders/orderBudget';
import { isSupplierOrderPayable, readStockOrderId } from '@/records/orders/stockOrders';

import type { OrderPaymentPlan, PlanStatusFilter } from './orderPlan';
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

export type Reading = 'plans' | 'orders' | 'funds';
export const READINGS: readonly Reading[] = ['plans', 'orders', 'funds'];

export const NO_NOTES: ProposalNotes = { priorityNote: '', suggestions: [], unusedBudget: null };

export function firstPlanForm(): PlanForm {
  return { amount: '', count: '3', firstDate: businessDay() };
}

/** Everything that belongs to one supplier. */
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

export function searchText({ registration }: Pick<PlansState, 'registration'>): string {
  return registration.text.trim();
}

/** What was read may be written to again, once nothing else is missing. */
export function withRead(reading: Reading) {
  return ({ unread }: PlansState) => ({ unread: new Set([...unread].filter((other) => other !== reading)) });
}
