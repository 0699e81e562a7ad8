import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import {
  isSupplierOrderPayable,
  readOrderRegistrationName,
  readOrderUnpaidTzs,
  readStockOrderId,
  sortSupplierOrdersOldestFirst,
} from '@/records/orders/stockOrders';

/** The proposed payment for each selected order, by order id. */
export type OrderSelection = ReadonlyMap<string, number>;

export interface RegistrationNameFilter {
  readonly text: string;
  /** True if the user chose the name from the list. Then only the exact name matches. */
  readonly isExact: boolean;
}

export function sortPayableOrdersOldestFirst(orders: readonly JsonRecord[]): readonly JsonRecord[] {
  return sortSupplierOrdersOldestFirst(orders.filter(isSupplierOrderPayable));
}

export function filterOrdersByRegistration(
  orders: readonly JsonRecord[],
  { text, isExact }: RegistrationNameFilter,
): readonly JsonRecord[] {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return orders;
  return orders.filter((order) => {
    const name = readOrderRegistrationName(order).toLowerCase();
    return isExact ? name === wanted : name.includes(wanted);
  });
}

/** Leaves out duplicates that differ only in capital letters. */
export function registrationNames(orders: readonly JsonRecord[]): readonly string[] {
  const names = new Map<string, string>();
  for (const name of orders.map(readOrderRegistrationName)) {
    if (name && !names.has(name.toLowerCase())) names.set(name.toLowerCase(), name);
  }
  return [...names.values()].sort(compareIgnoringCase);
}

/** Selects the orders with their whole unpaid amounts. */
export function buildFullPaymentSelection(orders: readonly JsonRecord[]): OrderSelection {
  return new Map(orders.map((order) => [readStockOrderId(order), readOrderUnpaidTzs(order)]));
}

export function getProposedPayment(order: JsonRecord, selection: OrderSelection): number {
  const outstanding = readOrderUnpaidTzs(order);
  const proposed = selection.get(readStockOrderId(order));
  if (proposed === undefined) return 0;
  return proposed > 0 ? Math.min(proposed, outstanding) : outstanding;
}

export interface OrderSelectionTotals {
  readonly outstanding: number;
  readonly proposed: number;
}

/** Counts only selected orders that are loaded. */
export function calculateSelectionTotals(
  orders: readonly JsonRecord[],
  selection: OrderSelection,
): OrderSelectionTotals {
  const selected = orders.filter((order) => selection.has(readStockOrderId(order)));
  return {
    outstanding: selected.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0),
    proposed: selected.reduce((sum, order) => sum + getProposedPayment(order, selection), 0),
  };
}

/** 0 if the text isn't a number above 0. */
export function parseBudget(text: string): number {
  return Math.max(0, parseWholeAmountInput(text) || 0);
}

export interface InstallmentTerms {
  readonly amount: number;
  readonly count: number;
}

export interface OrderPlanDraft {
  /** The order that `amount` is for. */
  readonly orderId?: string;
  readonly amount: string;
  readonly count: string;
  /** YYYY-MM-DD */
  readonly firstDate: string;
}

/** NaN if a text isn't a number. */
export function parseInstallmentTerms({ amount, count }: Pick<OrderPlanDraft, 'amount' | 'count'>): InstallmentTerms {
  const months = count.trim() ? Math.round(Number(count)) : Number.NaN;
  return { amount: parseWholeAmountInput(amount), count: months };
}

/** The amount of each installment if an order is paid in `count` of them. */
export function calculateInstallmentAmount(outstanding: number, count: number): number {
  return Math.ceil(outstanding / Math.max(1, count || 3));
}

/**
 * A single order gets the typed installments. Several orders get installments of their own size, but a part that fits
 * the budget is paid in one.
 */
export function calculateOrderInstallmentTerms(
  order: JsonRecord,
  selection: OrderSelection,
  typed: InstallmentTerms,
): InstallmentTerms {
  if (selection.size === 1) return typed;
  const outstanding = readOrderUnpaidTzs(order);
  const proposed = getProposedPayment(order, selection);
  if (proposed > 0 && proposed < outstanding) return { amount: proposed, count: 1 };
  return { amount: calculateInstallmentAmount(outstanding, typed.count), count: typed.count };
}
