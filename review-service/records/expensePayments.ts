import type { Expense } from './expenses';
import type { Seed } from './seed';

/** What was paid for one expense, at one time. */
export interface ExpensePayment {
  readonly id: string;
  readonly expense_id: string;
  readonly amount_paid: number;
  readonly payment_date: string;
  readonly description: string | null;
}

/** Whoever has paid more than the total has paid twice. */
export function seedExpensePayments(seed: Seed, expenses: readonly Expense[]): ExpensePayment[] {
  return expenses.flatMap(({ id, paid_amount, total_amount, expense_date }) => {
    const amounts = paid_amount > total_amount ? [total_amount, paid_amount - total_amount] : [paid_amount];
    return amounts
      .filter((amount) => amount > 0)
      .map((amount_paid, index) => ({
        id: seed.id(`expense payment ${id}`, index),
        expense_id: id,
        amount_paid,
        payment_date: expense_date,
        description: index > 0 ? 'Entered again' : null,
      }));
  });
}
