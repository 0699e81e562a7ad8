/*
 * Works out who owes the company money and whom the company owes. Both sides group unpaid items by
 * customer or supplier and return one row for each party that has any, in the order of the given
 * list. For suppliers this takes two steps: unpaidBills collects the bills, and creditors sums
 * them up.
 */
import { groupedBy, sumOf } from '../listPages';
import type { Customer } from '../records/customers';
import { countedExpenses } from '../records/expenses';
import type { Invoice } from '../records/invoices';
import type { Records } from '../records/records';
import type { Supplier } from '../records/suppliers';

/** Customers with unpaid invoices. Dollar invoices count only in dollars, not also in shillings. */
export function debtors(customers: readonly Customer[], invoices: readonly Invoice[]) {
  const owed = groupedBy(
    invoices.filter(({ unpaid_amount, unpaid_amount_usd }) => unpaid_amount > 0 || unpaid_amount_usd > 0),
    ({ customer_id }) => customer_id,
  );
  return customers.flatMap(({ id, customer_name, phone_number, email }) => {
    // Holds only invoices with something left to pay, so the total and paid amounts below leave
    // out settled invoices. An invoice of 100 with 40 paid adds 100, 40 and 60.
    const open = owed.get(id);
    if (!open) return [];
    const inShillings = open.filter(({ invoice_type }) => invoice_type === 'tzs');
    const inDollars = open.filter(({ invoice_type }) => invoice_type === 'usd');
    return {
      id,
      full_name: customer_name,
      phone_number,
      email,
      total_amount: sumOf(inShillings, ({ total_amount }) => total_amount),
      total_amount_usd: sumOf(inDollars, ({ total_amount_usd }) => total_amount_usd),
      paid_amount: sumOf(inShillings, ({ paid_amount }) => paid_amount),
      paid_amount_usd: sumOf(inDollars, ({ paid_amount_usd }) => paid_amount_usd),
      unpaid_amount: sumOf(inShillings, ({ unpaid_amount }) => unpaid_amount),
      unpaid_amount_usd: sumOf(inDollars, ({ unpaid_amount_usd }) => unpaid_amount_usd),
    };
  });
}

/**
 * The common shape of expenses, monthly expenses and stock orders, which name their dates and
 * totals differently.
 */
interface SupplierBill {
  readonly supplier_id: string;
  readonly date: string;
  readonly total_amount: number;
  readonly paid_amount: number;
  readonly unpaid_amount: number;
}

export function unpaidBills(records: Records): readonly SupplierBill[] {
  const { monthlyExpenses, stockOrders } = records;
  // Expenses without a supplier are dropped, since there is nobody to owe them to. The date and
  // total are set after the spread, so they win over fields of the same name in the source.
  const bills: readonly SupplierBill[] = [
    ...countedExpenses(records).flatMap(({ supplier_id, expense_date, ...amounts }) =>
      supplier_id ? { ...amounts, supplier_id, date: expense_date } : [],
    ),
    ...monthlyExpenses.map((one) => ({ ...one, date: one.expense_date, total_amount: one.amount })),
    ...stockOrders.map((one) => ({ ...one, date: one.order_date, total_amount: one.total_order_price })),
  ];
  return bills.filter(({ unpaid_amount }) => unpaid_amount > 0);
}

/**
 * Expects bills that are already filtered, as unpaidBills returns them. A settled bill would put
 * its supplier in the list with a balance of 0.
 */
export function creditors(suppliers: readonly Supplier[], bills: readonly SupplierBill[]) {
  const owed = groupedBy(bills, ({ supplier_id }) => supplier_id);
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
