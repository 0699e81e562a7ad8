import { randomUUID } from 'node:crypto';

import type { Call } from '../call';
import type { Expense } from '../records/expenses';

type Cost = Pick<
  Expense,
  'expense_name' | 'expense_date' | 'item_number' | 'item_price' | 'total_amount' | 'description'
> &
  Partial<Expense>;

/** Books a new cost: nothing of it is paid yet. */
export function bookCost(call: Call, cost: Cost): Expense {
  const { account, side } = call.var;
  const expense: Expense = {
    id: randomUUID(),
    expense_type_id: null,
    expense_type_name: null,
    paid_amount: 0,
    unpaid_amount: cost.total_amount,
    status: 'unpaid',
    supplier_id: null,
    supplier_name: null,
    account_id: null,
    account_name: null,
    route_id: null,
    trip_id: null,
    truck_id: null,
    truck_registration_number: null,
    added_by_name: `${account.first_name} ${account.last_name}`,
    added_by_role_name: account.role_name,
    is_qa: false,
    created_at: new Date().toISOString(),
    ...cost,
  };
  side.records.expenses.unshift(expense);
  return expense;
}
