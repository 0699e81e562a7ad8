import { formatMoneyWhole } from '@/core/money/moneyText';

import { wrongField } from './fields';
import { groupedBy } from './listPages';
import type { Records } from './records/records';
import {
  addToFunds,
  type FundChange,
  paymentOf,
  receiptOf,
  type SupplierMovement,
  sumsOf,
} from './records/supplierMovements';

export type Currency = 'TZS' | 'USD';

interface Payment {
  readonly currency?: Currency;
  /** The form field that shows the error if there isn't enough money. */
  readonly field?: string;
}

/** Refuses a payment that is higher than the available money. */
export function requireFunds(name: string, available: number, needed: number, payment: Payment = {}): void {
  const { currency = 'TZS', field = 'amount' } = payment;
  if (needed <= Math.max(0, available)) return;
  const [has, needs] = [available, needed].map((amount) => formatMoneyWhole(amount, currency));
  throw wrongField(field, `${name} has ${has} available; this payment needs ${needs}.`);
}

type Books = Pick<Records, 'suppliers' | 'supplierMovements'>;

/**
 * Adds money to suppliers' funds, or takes it back if the amount is negative. If one supplier doesn't have enough,
 * nothing changes.
 */
export function changeFunds(books: Books, changes: readonly FundChange[], payment: Payment = {}): void {
  const received = changes.map((change) => receiptOf(change, payment.currency));
  moveFunds(books, received, payment);
}

/** Pays from suppliers' funds. If one supplier doesn't have enough, nothing is paid. */
export function spendFunds(books: Books, payments: readonly FundChange[], payment: Payment = {}): void {
  const paid = payments.map((change) => paymentOf(change, payment.currency));
  moveFunds(books, paid, payment);
}

/**
 * Books movements of suppliers' funds, all in the same currency. If one supplier doesn't have enough, nothing is
 * booked.
 */
export function moveFunds(
  { suppliers, supplierMovements }: Books,
  movements: readonly SupplierMovement[],
  payment: Payment = {},
): void {
  const bySupplier = groupedBy(movements, ({ supplier_id }) => supplier_id);
  const changes = suppliers.flatMap((supplier) => {
    const own = bySupplier.get(supplier.id);
    return own ? [{ supplier, own }] : [];
  });
  for (const { supplier, own } of changes) {
    if (supplier.allow_negative_expense_payments) continue;
    const available = payment.currency === 'USD' ? supplier.available_amount_usd : supplier.available_amount;
    requireFunds(supplier.supplier_name, available ?? 0, -sumsOf(own).left, payment);
  }
  supplierMovements.push(...movements);
  for (const { supplier, own } of changes) addToFunds(supplier, own);
}
