/*
 * Keeps suppliers' funds as a list of movements and derives each supplier's amounts from it.
 * Top-ups, transfers and paid costs all become movements of one shape, with money in as `received`
 * and money out as `paid`. New movements can be added to the current amounts, or all amounts can
 * be counted again from zero. The seeding works backwards: it starts from the available amount and
 * finds the opening balance that leads to it.
 */
import { roundToCents } from '@/core/money/amounts';

import { sumOf } from '../listPages';
import type { BalanceTransfer } from './balanceTransfers';
import { type BankLine, creditOf } from './bankLines';
import type { Expense } from './expenses';
import type { Seed } from './seed';
import { type BalanceEntry, NO_FUNDS, type Supplier } from './suppliers';

export interface SupplierMovement {
  readonly supplier_id: string;
  readonly date: string;
  readonly currency: 'TZS' | 'USD';
  readonly purpose: string;
  /** Negative if the money was taken back. */
  readonly received: number;
  /** Payments for costs and transfers to other suppliers. Negative if the money was returned. */
  readonly paid: number;
}

export interface FundChange extends Pick<SupplierMovement, 'supplier_id' | 'date' | 'purpose'> {
  readonly amount: number;
}

export function receiptOf(
  { amount: received, ...change }: FundChange,
  currency: SupplierMovement['currency'] = 'TZS',
): SupplierMovement {
  return { ...change, currency, received, paid: 0 };
}

export function paymentOf(
  { amount: paid, ...change }: FundChange,
  currency: SupplierMovement['currency'] = 'TZS',
): SupplierMovement {
  return { ...change, currency, received: 0, paid };
}

/**
 * Doesn't look at the currency, so shillings and dollars have to be separated before the call. The
 * difference is rounded again because subtracting can leave a binary remainder, as 0.3 - 0.1 does.
 */
export function sumsOf(movements: readonly SupplierMovement[]) {
  const received = roundToCents(sumOf(movements, (movement) => movement.received));
  const paid = roundToCents(sumOf(movements, (movement) => movement.paid));
  return { received, paid, left: roundToCents(received - paid) };
}

/**
 * Changes the supplier in place and doesn't check whose movements they are, so the caller must
 * pass only this supplier's. Passing the same movements twice counts them twice.
 */
export function addToFunds(supplier: Supplier, movements: readonly SupplierMovement[]): void {
  const { received, paid, left } = sumsOf(movements.filter(({ currency }) => currency === 'TZS'));
  const dollars = movements.filter(({ currency }) => currency === 'USD');
  supplier.total_amount = roundToCents(supplier.total_amount + received);
  supplier.used_amount = roundToCents(supplier.used_amount + paid);
  supplier.available_amount = roundToCents(supplier.available_amount + left);
  // Without this return, a supplier that has no dollars would get 0 instead of null.
  if (dollars.length === 0) return;
  supplier.available_amount_usd = roundToCents((supplier.available_amount_usd ?? 0) + sumsOf(dollars).left);
}

/** Calculates a supplier's totals again from all movements. */
export function countFunds(supplier: Supplier, movements: readonly SupplierMovement[]): void {
  const own = movements.filter(({ supplier_id }) => supplier_id === supplier.id);
  // The amounts are reset first, since `addToFunds` adds to what is there. This way a repeated
  // count gives the same result.
  addToFunds(Object.assign(supplier, NO_FUNDS), own);
}

/** The movements of both suppliers in a transfer. */
export function movementsOfTransfer(
  transfer: Omit<BalanceTransfer, 'id' | 'description' | 'created_at'>,
): readonly SupplierMovement[] {
  const { from_supplier_id, from_supplier_name, to_supplier_id, to_supplier_name, amount, date } = transfer;
  // Both movements are in shillings, the default currency. The same amount leaves one supplier and
  // reaches the other, so the sum over all suppliers stays the same.
  return [
    paymentOf({ supplier_id: from_supplier_id, date, purpose: `Transfer to ${to_supplier_name}`, amount }),
    receiptOf({ supplier_id: to_supplier_id, date, purpose: `Transfer from ${from_supplier_name}`, amount }),
  ];
}

/** The top-up of a supplier's funds that a bank line stands for. Empty for other lines and unposted ones. */
export function topupOf(line: BankLine): readonly FundChange[] {
  const { supplier_id, date, posted } = line;
  return supplier_id && posted ? [{ supplier_id, date, purpose: 'Top-up', amount: creditOf(line) }] : [];
}

/** A cost that was paid from a supplier's funds. */
export type SupplierCost = Pick<Expense, 'supplier_id' | 'expense_date' | 'expense_name' | 'paid_amount'>;

interface Books {
  readonly suppliers: readonly Supplier[];
  readonly costs: readonly SupplierCost[];
  readonly bankLines: readonly BankLine[];
  readonly balanceTransfers: readonly BalanceTransfer[];
}

/**
 * All movements of suppliers' funds. An opening balance from 100 days ago makes them add up to each supplier's
 * available amount.
 */
export function seedSupplierFunds(seed: Seed, { suppliers, costs, bankLines, balanceTransfers }: Books) {
  const before = { date: seed.daysAgo(100), purpose: 'Brought forward' };
  // `receiptOf` is wrapped in a function because `map` would otherwise pass the index as its
  // currency. Costs without a supplier or a payment are skipped. Dates as YYYY-MM-DD sort
  // correctly as text.
  const moved = [
    ...bankLines.flatMap(topupOf).map((topup) => receiptOf(topup)),
    ...balanceTransfers.flatMap(movementsOfTransfer),
    ...costs.flatMap(({ supplier_id, expense_date: date, expense_name: purpose, paid_amount: amount }) =>
      supplier_id && amount > 0 ? [paymentOf({ supplier_id, date, purpose, amount })] : [],
    ),
  ].sort((a, b) => a.date.localeCompare(b.date));
  // With 30,000,000 available, 12,000,000 received and 5,000,000 paid, the opening balance is
  // 30,000,000 - 7,000,000 = 23,000,000. It is negative if the movements leave more than the
  // available amount.
  const balanceEntries = suppliers.map(({ id: supplier_id, available_amount }, index): BalanceEntry => {
    const own = moved.filter((movement) => movement.supplier_id === supplier_id);
    return {
      id: seed.id('balance entry', index),
      supplier_id,
      date: before.date,
      amount: available_amount - sumsOf(own).left,
      currency: 'TZS',
      description: before.purpose,
      added_by: 'Grace Lyimo',
    };
  });
  const supplierMovements = [
    ...balanceEntries.map(({ supplier_id, amount }) => receiptOf({ ...before, supplier_id, amount })),
    ...suppliers.flatMap(({ id: supplier_id, available_amount_usd: amount }) =>
      amount ? [receiptOf({ ...before, supplier_id, amount }, 'USD')] : [],
    ),
    ...moved,
  ];
  // Must come after the lists above, which still read the original amounts. In the example, the
  // total becomes 35,000,000, the used amount 5,000,000, and the available amount is 30,000,000
  // again.
  for (const supplier of suppliers) countFunds(supplier, supplierMovements);
  return { balanceEntries, supplierMovements };
}
