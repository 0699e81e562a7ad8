import { randomUUID } from 'node:crypto';
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, readBody, refuseFields, reply, textField } from '../call';
import { groupedBy, pageOf, searched, sumOf } from '../listPages';
import type { Expense } from '../records/expenses';

export const expenseEndpoints = endpoints()
  .get('/expense-types', (call) => reply(call, call.var.side.records.expenseTypes))
  .get('/expenses', (call) => {
    const rows = matchingExpenses(call);
    const { items, paging } = pageOf(call, rows);
    if (call.req.query('ids_only') === '1') {
      return reply(call, { ids: rows.map(({ id }) => id), paging: { matched: rows.length, truncated: false } });
    }
    const totals = {
      amount: sumOf(rows, (row) => row.total_amount),
      paid: sumOf(rows, (row) => row.paid_amount),
      unpaid: sumOf(rows, (row) => row.unpaid_amount),
    };
    const include_qa = call.req.query('include_qa') === '1';
    return reply(call, { items, paging: { ...paging, totals_scope: 'matching', include_qa, totals } });
  })
  .get('/expenses/suppliers-module-rollup', (call) => reply(call, sums(supplierExpenses(call))))
  .get('/expenses/suppliers-expense-rollup-by-supplier', (call) =>
    reply(
      call,
      [...groupedBy(supplierExpenses(call), ({ supplier_id }) => supplier_id)].map(([id, rows]) => ({
        supplier_id: id,
        ...sums(rows),
      })),
    ),
  )
  .get('/expenses/suppliers/:id', (call) => {
    const rows = supplierExpenses(call).filter(({ supplier_id }) => supplier_id === call.req.param('id'));
    return reply(call, pageOf(call, rows).items);
  })
  .get('/expense-payments', (call) => {
    const paid = call.var.side.records.expenses.filter(({ paid_amount, is_qa }) => paid_amount > 0 && !is_qa);
    return reply(
      call,
      paid.map(({ paid_amount, expense_date, ...expense }) => ({
        ...expense,
        name: expense.expense_name,
        paid_amount,
        date: expense_date,
        total_amount: paid_amount,
      })),
    );
  })
  .post('/expenses', async (call) => {
    const { records } = call.var.side;
    const body = await readBody(call);
    const type = records.expenseTypes.find(({ id }) => id === textField(body, 'expense_type_id'));
    const supplier = records.suppliers.find(({ id }) => id === textField(body, 'supplier_id'));
    const truck = records.trucks.find(({ id }) => id === textField(body, 'truck_id'));
    const amount = Number(textField(body, 'total_amount') || textField(body, 'amount'));
    if (!(amount > 0)) return refuseFields(call, { total_amount: 'The amount must be greater than 0.' });
    const expense: Expense = {
      id: randomUUID(),
      expense_name: textField(body, 'expense_name') || type?.type_name || 'Expense',
      expense_type_id: type?.id ?? null,
      expense_type_name: type?.type_name ?? null,
      expense_date: textField(body, 'expense_date') || businessDay(),
      item_number: 1,
      item_price: amount,
      total_amount: amount,
      paid_amount: 0,
      unpaid_amount: amount,
      status: 'unpaid',
      description: textField(body, 'description') || null,
      supplier_id: supplier?.id ?? null,
      supplier_name: supplier?.supplier_name ?? null,
      account_id: null,
      account_name: null,
      route_id: textField(body, 'route_id') || null,
      trip_id: null,
      truck_id: truck?.id ?? null,
      truck_registration_number: truck?.registration_number ?? null,
      added_by_name: `${call.var.account.first_name} ${call.var.account.last_name}`,
      added_by_role_name: call.var.account.role_name,
      is_qa: false,
      created_at: new Date().toISOString(),
    };
    records.expenses.unshift(expense);
    return reply(call, expense, 'Expense saved.');
  });

function supplierExpenses(call: Call): readonly Expense[] {
  return call.var.side.records.expenses.filter(({ supplier_id, is_qa }) => supplier_id && !is_qa);
}

function sums(expenses: readonly Expense[]) {
  return {
    total: sumOf(expenses, ({ total_amount }) => total_amount),
    paid: sumOf(expenses, ({ paid_amount }) => paid_amount),
    unpaid: sumOf(expenses, ({ unpaid_amount }) => unpaid_amount),
  };
}

function matchingExpenses(call: Call): readonly Expense[] {
  const { search, include_qa: includeQa, pay_status: payStatus } = call.req.query();
  return searched(call.var.side.records.expenses, search).filter(
    (row) => (includeQa === '1' || !row.is_qa) && (!payStatus || (payStatus === 'paid') === (row.status === 'paid')),
  );
}
