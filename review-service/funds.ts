import { roundedToCents } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { wrongField } from './fields';
import type { Supplier } from './records/suppliers';

export type Currency = 'TZS' | 'USD';

interface Payment {
  readonly currency?: Currency;
  /** At which the user reads that the money isn't there. */
  readonly field?: string;
}

/** Nobody pays more than there is. */
export function requireFunds(name: string, available: number, needed: number, payment: Payment = {}): void {
  const { currency = 'TZS', field = 'amount' } = payment;
  if (needed <= Math.max(0, available)) return;
  const [has, needs] = [available, needed].map((amount) => formatMoneyWhole(amount, currency));
  throw wrongField(field, `${name} has ${has} available; this payment needs ${needs}.`);
}

type Amounts = Iterable<readonly [supplier: Supplier, amount: number]>;

/** Pays into suppliers' funds, or out of them: all or, when one holds too little, none. */
export function changeFunds(amounts: Amounts): void {
  for (const [supplier, amount] of covered(amounts)) {
    supplier.total_amount = roundedToCents(supplier.total_amount + amount);
    supplier.available_amount = roundedToCents(supplier.available_amount + amount);
  }
}

/** Pays for something out of suppliers' funds: all or, when one holds too little, none. */
export function spendFunds(payments: Amounts, payment: Payment = {}): void {
  const inDollars = payment.currency === 'USD';
  const amounts = [...payments].map(([supplier, amount]) => [supplier, -amount] as const);
  for (const [supplier, amount] of covered(amounts, payment)) {
    if (inDollars) supplier.available_amount_usd = roundedToCents((supplier.available_amount_usd ?? 0) + amount);
    else {
      supplier.used_amount = roundedToCents(supplier.used_amount - amount);
      supplier.available_amount = roundedToCents(supplier.available_amount + amount);
    }
  }
}

/** The sum of each supplier, once all of them can be paid. */
function covered(amounts: Amounts, payment: Payment = {}): Amounts {
  const sums = new Map<Supplier, number>();
  for (const [supplier, amount] of amounts) sums.set(supplier, (sums.get(supplier) ?? 0) + amount);
  for (const [supplier, sum] of sums) {
    const available = payment.currency === 'USD' ? supplier.available_amount_usd : supplier.available_amount;
    if (supplier.allow_negative_expense_payments) continue;
    requireFunds(supplier.supplier_name, available ?? 0, -sum, payment);
  }
  return sums;
}
