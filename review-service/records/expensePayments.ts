/*
 * Keeps the payments of an expense in step with its paid amount. Seeding derives the payments from
 * the amounts that the expenses already have, while a new payment is appended first and then added
 * to its expense. Expenses are replaced rather than changed, so callers must go on with the
 * returned object.
 */
import { randomUUID } from 'node:crypto';

import { roundToCents } from '@/core/money/amounts';

import type { Expense } from './expenses';
import type { Seed } from './seed';

export interface ExpensePayment {
  readonly id: string;
  readonly expense_id: string;
  readonly amount_paid: number;
  readonly payment_date: string;
  readonly description: string | null;
}

/** If more than the total was paid, the extra amount becomes a second payment: somebody entered it twice. */
export function seedExpensePayments(seed: Seed, expenses: readonly Expense[]): ExpensePayment[] {
  return expenses.flatMap(({ id, paid_amount, total_amount, expense_date }) => {
    // A total of 100 with 200 paid gives two payments of 100. An unpaid expense gives a single 0,
    // which the filter drops.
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

interface Book {
  readonly expenses: Expense[];
  readonly expensePayments: ExpensePayment[];
}

/** Books a payment and returns the updated expense. */
export function bookExpensePayment(
  book: Book,
  expense: Expense,
  payment: Omit<ExpensePayment, 'id' | 'expense_id'>,
): Expense {
  book.expensePayments.push({ id: randomUUID(), expense_id: expense.id, ...payment });
  // The sum starts from the object passed in, so an outdated copy would lose what was paid since.
  return setPaid(book, expense, expense.paid_amount + payment.amount_paid);
}

export function setPaid({ expenses }: Pick<Book, 'expenses'>, expense: Expense, paid_amount: number): Expense {
  // After an overpayment the rest is negative, for example 100 - 150 = -50, and the expense still
  // counts as paid.
  const unpaid_amount = roundToCents(expense.total_amount - paid_amount);
  const status = unpaid_amount <= 0 ? 'paid' : paid_amount > 0 ? 'partial' : 'unpaid';
  const changed: Expense = { ...expense, paid_amount, unpaid_amount, status };
  // The expense must be in the list, where it is found by its id.
  expenses[expenses.findIndex(({ id }) => id === expense.id)] = changed;
  return changed;
}
