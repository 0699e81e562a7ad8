/*
 * Turns a cost and the records it is linked to into one expense and puts that at the front of the
 * shared expense list. Ids and names of the linked records are copied into the expense as they are
 * at that moment. Payment is a separate step: callers that already know who paid book it on the
 * returned expense.
 */
import { randomUUID } from 'node:crypto';

import type { Call } from '../call';
import type { BankAccount } from '../records/bankAccounts';
import type { Expense, ExpenseType } from '../records/expenses';
import type { Route } from '../records/routes';
import type { Supplier } from '../records/suppliers';
import type { Truck } from '../records/trucks';

type Cost = Pick<
  Expense,
  'expense_name' | 'expense_date' | 'item_number' | 'item_price' | 'total_amount' | 'description'
> &
  Partial<Expense>;

/** Records that a cost can be linked to. */
interface Named {
  readonly type?: ExpenseType | null;
  readonly supplier?: Supplier | null;
  readonly account?: BankAccount | null;
  readonly route?: Route | null;
  /** The route's truck is used if this is missing. */
  readonly truck?: Truck | null;
}

/** Books a new cost as unpaid. */
export function bookCost(call: Call, cost: Cost, { type, supplier, account, route, truck }: Named = {}): Expense {
  const { account: user, side } = call.var;
  // The cost is spread last, so a field it carries replaces the value set above it. Document
  // reviews pass their own `id` this way, and diesel costs their own `supplier_id`.
  const expense: Expense = {
    id: randomUUID(),
    expense_type_id: type?.id ?? null,
    expense_type_name: type?.type_name ?? null,
    paid_amount: 0,
    unpaid_amount: cost.total_amount,
    status: 'unpaid',
    supplier_id: supplier?.id ?? null,
    supplier_name: supplier?.supplier_name ?? null,
    account_id: account?.id ?? null,
    account_name: account?.account_name ?? null,
    route_id: route?.id ?? null,
    trip_id: route?.trip_id ?? null,
    truck_id: truck?.id ?? route?.truck_id ?? null,
    truck_registration_number: truck?.registration_number ?? route?.truck_registration_number ?? null,
    added_by_name: `${user.first_name} ${user.last_name}`,
    added_by_role_name: user.role_name,
    is_qa: false,
    created_at: new Date().toISOString(),
    ...cost,
  };
  side.records.expenses.unshift(expense);
  return expense;
}
