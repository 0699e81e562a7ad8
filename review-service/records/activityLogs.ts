import type { Expense } from './expenses';
import type { Seed } from './seed';

/** What somebody of the staff entered or changed. */
export interface ActivityLog {
  readonly id: string;
  readonly user_name: string;
  readonly action: string;
  readonly record_id: string;
  readonly created_at: string;
}

export function seedActivityLogs(seed: Seed, expenses: readonly Expense[]): ActivityLog[] {
  return expenses.slice(0, 60).map((expense, index) => ({
    id: seed.id('activity log', index),
    user_name: expense.added_by_name,
    action: `Added the expense ${expense.expense_name}`,
    record_id: expense.id,
    created_at: expense.created_at,
  }));
}
