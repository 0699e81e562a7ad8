/*
 * Sums up the records into totals for the whole company and for the value of its vehicles.
 * Shilling and dollar debts are kept as separate sums and never converted into each other.
 */
import { sumOf } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Records } from '../records/records';

export function companyFigures(records: Records) {
  const { invoices, trucks, customers, suppliers, bankAccounts, monthlyExpenses } = records;
  const expenses = countedExpenses(records);
  const spent = sumOf(expenses, ({ total_amount }) => total_amount);
  // Monthly expenses lower the profit but aren't part of total_expense_amount. With 100 invoiced,
  // 60 spent and 10 monthly, the profit is 30.
  const monthly = sumOf(monthlyExpenses, ({ amount }) => amount);
  return {
    total_invoices: invoices.length,
    total_unpaid_amount: sumOf(invoices, (invoice) => (invoice.invoice_type === 'usd' ? 0 : invoice.unpaid_amount)),
    total_unpaid_amount_usd: sumOf(invoices, ({ unpaid_amount_usd }) => unpaid_amount_usd),
    total_expenses: expenses.length,
    total_expense_amount: spent,
    total_trucks: trucks.length,
    total_customers: customers.length,
    total_suppliers: suppliers.length,
    total_bank_accounts: bankAccounts.length,
    total_profit: sumOf(invoices, ({ total_amount }) => total_amount) - spent - monthly,
  };
}

/**
 * A truck without a known value adds 0 to the sum but still counts as a truck.
 */
export function assetValues({ trucks, trailers }: Records) {
  return {
    totalTrucks: trucks.length,
    totalTrucksValue: sumOf(trucks, ({ truck_value }) => truck_value ?? 0),
    totalTrailers: trailers.length,
    totalTrailersValue: sumOf(trailers, ({ trailer_value }) => trailer_value),
  };
}
