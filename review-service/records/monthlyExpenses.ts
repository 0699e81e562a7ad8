/*
 * Seeds 180 monthly truck costs and books payments against them. A booking derives the paid
 * amount, unpaid amount and status together through balanceOf, while the seed writes them directly
 * as fully paid or fully unpaid. Records are readonly, so a booking replaces the record in the
 * shared array instead of changing it.
 */
import type { Seed } from './seed';
import type { Supplier } from './suppliers';
import type { Truck } from './trucks';

/** A monthly cost of a truck, which doesn't depend on its trips. */
export interface MonthlyExpense {
  readonly id: string;
  readonly expense_name: string;
  readonly expense_date: string;
  /** 1 to 12. */
  readonly month: number;
  readonly truck_id: string;
  readonly truck_registration_number: string;
  readonly registration_name: string;
  readonly supplier_id: string;
  readonly supplier_name: string;
  readonly account_id?: string | null;
  readonly amount: number;
  readonly paid_amount: number;
  readonly unpaid_amount: number;
  readonly status: 'paid' | 'partial' | 'unpaid';
  readonly description: string | null;
  readonly created_at: string;
}

/**
 * Each row holds the expense name, the supplier type that sells it and the base price. The second
 * value has to match a supplier_type, because the seed filters suppliers by it.
 */
const COSTS = [
  ['Truck insurance', 'Insurance', 450_000],
  ['Service contract', 'Garage', 220_000],
  ['Weighbridge subscription', 'Road fees', 60_000],
] as const;

/** The fields for an expense of which `paid` has been paid. */
export function balanceOf(
  amount: number,
  paid: number,
): Pick<MonthlyExpense, 'paid_amount' | 'unpaid_amount' | 'status'> {
  // Of 450,000, paying 0 gives unpaid, 200,000 gives partial and 450,000 gives paid. The zero
  // check comes first, so an expense of 0 counts as unpaid.
  const status = paid === 0 ? 'unpaid' : paid < amount ? 'partial' : 'paid';
  return { paid_amount: paid, unpaid_amount: amount - paid, status };
}

/** Books a payment and lowers the unpaid amount. */
export function bookMonthlyPayment(
  { monthlyExpenses }: { readonly monthlyExpenses: MonthlyExpense[] },
  expense: MonthlyExpense,
  paid: number,
): void {
  // The new total builds on the passed expense, so pass the current record. One read before an
  // earlier payment would overwrite that payment.
  const balance = balanceOf(expense.amount, expense.paid_amount + paid);
  monthlyExpenses[monthlyExpenses.findIndex(({ id }) => id === expense.id)] = { ...expense, ...balance };
}

export function seedMonthlyExpenses(
  seed: Seed,
  trucks: readonly Truck[],
  suppliers: readonly Supplier[],
): MonthlyExpense[] {
  const dice = seed.dice('monthly expense');
  const active = trucks.filter(({ is_active }) => is_active);
  return Array.from({ length: 180 }, (_, index) => {
    // Deals the active trucks out in turn: with 7 of them, row 7 is back at the first truck.
    const truck = active[index % active.length] ?? dice.pick(active);
    const [name, seller, price] = dice.pick(COSTS);
    const supplier = dice.pick(suppliers.filter(({ supplier_type }) => supplier_type === seller));
    // Two expenses share a day, so rows 0 and 1 are from today and row 179 is 89 days old.
    const date = seed.daysAgo(Math.floor(index / 2));
    const amount = price + dice.whole(0, 10) * 5_000;
    const isPaid = dice.happens(index < 40 ? 0.3 : 0.9);
    return {
      id: seed.id('monthly expense', index),
      expense_name: name,
      expense_date: date,
      month: Number(date.slice(5, 7)),
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      registration_name: truck.registration_name,
      supplier_id: supplier.id,
      supplier_name: supplier.supplier_name,
      amount,
      paid_amount: isPaid ? amount : 0,
      unpaid_amount: isPaid ? 0 : amount,
      status: isPaid ? 'paid' : 'unpaid',
      description: null,
      created_at: seed.moment(date, '07:45'),
    };
  });
}
