import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

import {
  isSupplierOrderPayable,
  NO_REGISTRATION_NAME,
  readOrderNumber,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderUnpaidTzs,
  readStockOrderId,
  sortSupplierOrdersOldestFirst,
  sumVerifiedOutstandingDebtTzs,
} from './stockOrders';

export interface ProposedOrderLine {
  readonly orderId: string;
  readonly order: JsonRecord;
  readonly registrationName: string;
  readonly orderNumber: string;
  readonly orderDate: string;
  readonly outstanding: number;
  readonly proposed: number;
  /** The budget covers only a part of this order. */
  readonly partial: boolean;
}

export interface OrderBudgetProposal {
  /** Oldest first. */
  readonly lines: readonly ProposedOrderLine[];
  readonly proposedTotal: number;
  readonly unusedBudget: number;
  readonly outstandingDebt: number;
  readonly emptyReason: 'none' | 'no_outstanding' | 'budget_zero' | 'no_fit';
  /** Explains the proposal to the user. */
  readonly priorityNote: string;
}

export interface RegistrationPlanTotal {
  readonly name: string;
  readonly proposed: number;
  readonly orderCount: number;
  readonly outstanding: number;
}

export interface SuggestedPaymentPlan extends OrderBudgetProposal {
  readonly byRegistration: readonly RegistrationPlanTotal[];
}

interface SuggestionOptions {
  readonly excludeOrderIds?: readonly string[];
  readonly allowPartialLast?: boolean;
}

interface BudgetOptions extends SuggestionOptions {
  /** The whole name. Upper and lower case don't matter. */
  readonly registrationName?: string;
}

/**
 * Spends a budget on the oldest orders first. It stops at the first one that doesn't fit, so that no newer order is
 * paid before it.
 */
export function proposeOrdersWithinBudget(
  orders: readonly JsonRecord[],
  budget: unknown,
  { excludeOrderIds = [], registrationName = '', allowPartialLast = false }: BudgetOptions = {},
): OrderBudgetProposal {
  const amount = Math.max(0, Math.round(amountOrZero(budget)));
  const excluded = new Set(['', ...excludeOrderIds.map((id) => id.trim())]);
  const wanted = registrationName.trim();
  const candidates = sortSupplierOrdersOldestFirst(
    orders.filter(
      (order) =>
        isSupplierOrderPayable(order) &&
        !excluded.has(readStockOrderId(order)) &&
        (!wanted || readOrderRegistrationName(order).toLowerCase() === wanted.toLowerCase()),
    ),
  );
  const outstandingDebt = sumVerifiedOutstandingDebtTzs(candidates);
  const nothing = { lines: [], proposedTotal: 0, outstandingDebt };
  if (outstandingDebt === 0) {
    const priorityNote = 'No outstanding orders to pay.';
    return { ...nothing, unusedBudget: amount, emptyReason: 'no_outstanding', priorityNote };
  }
  if (amount === 0) {
    const priorityNote = 'Enter a budget greater than zero.';
    return { ...nothing, unusedBudget: 0, emptyReason: 'budget_zero', priorityNote };
  }

  const lines: ProposedOrderLine[] = [];
  let left = amount;
  for (const order of candidates) {
    const fits = readOrderUnpaidTzs(order) <= left;
    if (fits || (allowPartialLast && left > 0)) {
      const line = proposedLine(order, left);
      lines.push(line);
      left -= line.proposed;
    }
    if (!fits) break;
  }
  if (lines.length === 0) {
    const priorityNote =
      'Budget is smaller than the oldest outstanding order. Raise the budget or enable partial payment via an installment plan.';
    return { ...nothing, unusedBudget: amount, emptyReason: 'no_fit', priorityNote };
  }
  const scope = wanted ? `for registration name “${wanted}”.` : 'across registration names.';
  return {
    lines,
    proposedTotal: amount - left,
    unusedBudget: left,
    outstandingDebt,
    emptyReason: 'none',
    priorityNote: `Oldest outstanding orders first ${scope}`,
  };
}

function proposedLine(order: JsonRecord, budget: number): ProposedOrderLine {
  const outstanding = readOrderUnpaidTzs(order);
  const proposed = Math.min(outstanding, budget);
  return {
    orderId: readStockOrderId(order),
    order,
    registrationName: readOrderRegistrationName(order) || NO_REGISTRATION_NAME,
    orderNumber: readOrderNumber(order),
    orderDate: readOrderSortDate(order),
    outstanding,
    proposed,
    partial: proposed > 0 && proposed < outstanding,
  };
}

/** `proposeOrdersWithinBudget` for all registration names, with a total for each. */
export function proposeSuggestedPaymentPlan(
  orders: readonly JsonRecord[],
  budget: unknown,
  options: SuggestionOptions = {},
): SuggestedPaymentPlan {
  const proposal = proposeOrdersWithinBudget(orders, budget, options);
  const totals = new Map<string, RegistrationPlanTotal>();
  for (const { registrationName: name, proposed, outstanding } of proposal.lines) {
    const before = totals.get(name) ?? { name, proposed: 0, orderCount: 0, outstanding: 0 };
    totals.set(name, {
      name,
      proposed: before.proposed + proposed,
      orderCount: before.orderCount + 1,
      outstanding: before.outstanding + outstanding,
    });
  }
  const priorityNote =
    proposal.emptyReason === 'no_outstanding'
      ? proposal.priorityNote
      : 'Suggested oldest outstanding orders first. Registration names are listed with their proposed amounts.';
  return { ...proposal, priorityNote, byRegistration: [...totals.values()] };
}
