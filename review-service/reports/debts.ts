import { groupedBy, sumOf } from '../listPages';
import type { Customer } from '../records/customers';
import type { Expense } from '../records/expenses';
import type { Invoice } from '../records/invoices';
import type { Supplier } from '../records/suppliers';

/** The customers whose invoices are not wholly paid. */
export function debtors(customers: readonly Customer[], invoices: readonly Invoice[]) {
  const owed = groupedBy(
    invoices.filter(({ unpaid_amount }) => unpaid_amount > 0),
    ({ customer_id }) => customer_id,
  );
  return customers.flatMap(({ id, customer_name, phone_number, email }) => {
    const open = owed.get(id);
    if (!open) return [];
    return {
      id,
      full_name: customer_name,
      phone_number,
      email,
      total_amount: sumOf(open, ({ total_amount }) => total_amount),
      paid_amount: sumOf(open, ({ paid_amount }) => paid_amount),
      unpaid_amount: sumOf(open, ({ unpaid_amount }) => unpaid_amount),
      unpaid_amount_usd: sumOf(open, ({ unpaid_amount_usd }) => unpaid_amount_usd),
    };
  });
}

/** The suppliers that wait for money. */
export function creditors(suppliers: readonly Supplier[], expenses: readonly Expense[]) {
  const owed = groupedBy(
    expenses.filter(({ unpaid_amount, is_qa }) => unpaid_amount > 0 && !is_qa),
    ({ supplier_id }) => supplier_id,
  );
  return suppliers.flatMap(({ id, supplier_name, phone_number, email }) => {
    const open = owed.get(id);
    if (!open) return [];
    return {
      id,
      full_name: supplier_name,
      phone_number,
      email,
      total_amount: sumOf(open, ({ total_amount }) => total_amount),
      paid_amount: sumOf(open, ({ paid_amount }) => paid_amount),
      balance_amount: sumOf(open, ({ unpaid_amount }) => unpaid_amount),
    };
  });
}
