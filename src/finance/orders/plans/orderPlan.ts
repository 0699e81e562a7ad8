import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { compareTexts } from '@/core/text/compareTexts';
import { daysWaitingFromOrderDate } from '@/records/orders/orderAges';

export type PlanStatusFilter = 'all' | 'active' | 'completed' | 'cancelled';

/** The amounts of a payment plan, in whole shillings. */
export interface PlanAmountTotals {
  readonly installment: number;
  readonly count: number;
  readonly paidCount: number;
  readonly remainingCount: number;
  readonly totalCommitment: number;
  readonly paidAmount: number;
  readonly planRemaining: number;
  /** What the plan can still pay. The order may owe less than planned. */
  readonly payableRemaining: number;
  readonly orderTotal: number;
  readonly orderUnpaid: number;
}

/** Pays one stock order in installments, from the supplier's funds. */
export interface OrderPaymentPlan extends PlanAmountTotals {
  readonly id: string;
  readonly orderId: string;
  readonly supplierId: string;
  readonly supplierName: string;
  readonly status: string;
  /** YYYY-MM-DD, or empty. */
  readonly nextPaymentDate: string;
  readonly daysWaiting: number;
  readonly orderNumber: string;
  readonly registrationName: string;
  readonly orderType: string;
  readonly referenceDate: string;
}

const REFERENCE_DATE = fieldList('expense_date', 'order_date');

export function readPlanReferenceDate(plan: JsonRecord): string {
  return firstPresentText(plan, REFERENCE_DATE).slice(0, 10);
}

export function readPlanAmountTotals(plan: JsonRecord): PlanAmountTotals {
  const whole = (name: string) => Math.round(amountOrZero(plan[name]));
  const installment = whole('installment_amount');
  const count = whole('installment_count');
  const paidCount = whole('installments_paid');
  const orderUnpaid = whole('order_unpaid');
  const remainingCount = Math.max(0, count - paidCount);
  // Calculate only missing totals. A total of 0 is valid.
  const stated = (name: string, otherwise: number) => ((plan[name] ?? null) === null ? otherwise : whole(name));
  const totalCommitment = stated('total_commitment', Math.max(0, installment) * Math.max(0, count));
  const paidAmount = stated('paid_amount', Math.max(0, installment) * Math.max(0, paidCount));
  const left = installment * remainingCount;
  return {
    installment,
    count,
    paidCount,
    remainingCount,
    totalCommitment,
    paidAmount,
    planRemaining: Math.max(0, totalCommitment - paidAmount),
    payableRemaining: left > 0 ? Math.min(orderUnpaid, left) : orderUnpaid,
    orderTotal: whole('order_total'),
    orderUnpaid,
  };
}

export function readOrderPaymentPlan(plan: JsonRecord): OrderPaymentPlan {
  const stated = plan.days_waiting_for_payment ?? null;
  const referenceDate = readPlanReferenceDate(plan);
  return {
    ...readPlanAmountTotals(plan),
    id: fieldText(plan.id),
    orderId: fieldText(plan.order_id),
    supplierId: fieldText(plan.supplier_id),
    supplierName: fieldText(plan.supplier_name),
    status: fieldText(plan.status),
    nextPaymentDate: fieldText(plan.next_payment_date).slice(0, 10),
    daysWaiting:
      stated === null
        ? daysWaitingFromOrderDate(referenceDate || fieldText(plan.order_date))
        : Math.round(amountOrZero(stated)),
    orderNumber: fieldText(plan.order_number),
    registrationName: fieldText(plan.order_person_name),
    orderType: fieldText(plan.order_type),
    referenceDate,
  };
}

export function planIsDue({ status, nextPaymentDate }: OrderPaymentPlan, today: string): boolean {
  return status === 'active' && nextPaymentDate !== '' && nextPaymentDate <= today;
}

/** Never more than the order's unpaid amount. */
export function payableInstallmentAmount({ installment, orderUnpaid }: OrderPaymentPlan): number {
  return Math.max(0, orderUnpaid > 0 ? Math.min(installment, orderUnpaid) : installment);
}

export function filterPlansByStatus(plans: readonly OrderPaymentPlan[], status: PlanStatusFilter) {
  return status === 'all' ? plans : plans.filter((plan) => plan.status === status);
}

export function sortPlansByWaitingDays(plans: readonly OrderPaymentPlan[]): readonly OrderPaymentPlan[] {
  return [...plans].sort((a, b) => b.daysWaiting - a.daysWaiting);
}

export interface PlansOverview {
  readonly planCount: number;
  readonly activeCount: number;
  readonly dueCount: number;
  readonly totalCommitment: number;
  readonly planRemaining: number;
  readonly paidOnPlan: number;
  /** Unpaid amount of the orders with active plans. */
  readonly orderUnpaid: number;
}

export interface SupplierPlanSummary extends PlansOverview {
  readonly supplierId: string;
  readonly supplierName: string;
}

export function buildPlansOverview(plans: readonly OrderPaymentPlan[], today: string): PlansOverview {
  const sum = (amountOf: (plan: OrderPaymentPlan) => number, of = plans) =>
    of.reduce((total, plan) => total + amountOf(plan), 0);
  const active = plans.filter(({ status }) => status === 'active');
  return {
    planCount: plans.length,
    activeCount: active.length,
    dueCount: plans.filter((plan) => planIsDue(plan, today)).length,
    totalCommitment: sum((plan) => plan.totalCommitment),
    planRemaining: sum((plan) => plan.planRemaining),
    paidOnPlan: sum((plan) => plan.paidAmount),
    orderUnpaid: sum((plan) => plan.orderUnpaid, active),
  };
}

/** One summary for each supplier. Those with due installments come first. */
export function buildSupplierPlanSummaries(
  plans: readonly OrderPaymentPlan[],
  status: PlanStatusFilter,
  today: string,
): readonly SupplierPlanSummary[] {
  const groups = new Map<string, OrderPaymentPlan[]>();
  for (const plan of filterPlansByStatus(plans, status)) {
    const group = groups.get(plan.supplierId);
    if (group) group.push(plan);
    else if (plan.supplierId) groups.set(plan.supplierId, [plan]);
  }
  return [...groups]
    .map(([supplierId, members]) => ({
      supplierId,
      supplierName: members[0]?.supplierName || supplierId,
      ...buildPlansOverview(members, today),
    }))
    .sort(
      (a, b) =>
        b.dueCount - a.dueCount ||
        b.orderUnpaid - a.orderUnpaid ||
        b.planRemaining - a.planRemaining ||
        compareTexts(a.supplierName, b.supplierName),
    );
}

/** How urgently an order should be paid. */
export type PaymentUrgency = 'urgent' | 'warning' | 'normal';

export function waitingBadgeStyle(days: number): PaymentUrgency {
  if (days >= 60) return 'urgent';
  return days >= 30 ? 'warning' : 'normal';
}
