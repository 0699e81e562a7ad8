import type { Account } from './accounts';
import type { Expense } from './expenses';
import type { Seed } from './seed';

export interface ActivityLog {
  readonly id: string;
  readonly user_id: string;
  readonly action: 'login' | 'logout' | 'api_write';
  readonly http_method: string | null;
  readonly path: string;
  readonly summary_line: string;
  readonly narration: string | null;
  readonly amount: string | null;
  readonly truck: string | null;
  readonly ip_address: string;
  readonly created_at: string;
}

const WRITERS = ['Accountant', 'Clerk', 'Finance', 'Admin'];
const CHANGES = [
  ['POST', '/expenses', 'Added an expense'],
  ['PUT', '/expenses/', 'Corrected an expense'],
  ['POST', '/order-payments', 'Paid an order'],
  ['DELETE', '/personal-expenses/', 'Deleted a personal expense'],
] as const;

/** Actions of the last ten days, newest first. Some days have none, such as the day before yesterday. */
export function seedActivityLogs(
  seed: Seed,
  accounts: readonly Account[],
  expenses: readonly Expense[],
): ActivityLog[] {
  const dice = seed.dice('activity log');
  const staff = accounts.filter(({ role_name }) => WRITERS.includes(role_name));
  let number = 0;
  const log = (account: Account, day: string, clock: string, facts: Partial<ActivityLog>): ActivityLog => {
    number += 1;
    return {
      id: seed.id('activity log', number),
      user_id: account.id,
      action: 'api_write',
      http_method: null,
      path: '',
      summary_line: '',
      narration: null,
      amount: null,
      truck: null,
      ip_address: '203.0.113.7',
      ...facts,
      created_at: seed.moment(day, clock),
    };
  };
  const days = [0, 1, 3, 4, 7, 8, 9, 10].map((ago) => seed.daysAgo(ago));
  const logs = days.flatMap((day) =>
    staff.flatMap((account) => [
      log(account, day, '04:30', { action: 'login', summary_line: 'Signed in' }),
      ...Array.from({ length: dice.whole(1, 6) }, (_, index) => {
        const [method, path, summary] = dice.pick(CHANGES);
        const expense = dice.pick(expenses);
        return log(account, day, `0${5 + Math.floor(index / 2)}:${10 + index * 4}`, {
          http_method: method,
          path,
          summary_line: summary,
          narration: expense.expense_name,
          amount: `TZS ${expense.total_amount.toLocaleString('en-US')}`,
          truck: expense.truck_registration_number,
        });
      }),
    ]),
  );
  return logs.sort((one, other) => other.created_at.localeCompare(one.created_at));
}
