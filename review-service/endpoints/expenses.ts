/*
 * Answers the expense reads and hands both POST routes to `postExpense`. Each read starts from the
 * call's records; `matchingExpenses` and `supplierExpenses` narrow them, and `sums` adds up what
 * is left. Rows are filtered before they are paged, so the list's totals cover the matching rows
 * and not just the page shown.
 */
import { type Call, endpoints, reply } from '../call';
import { recordAt } from '../fields';
import { groupedBy, pageOf, searched, sumOf } from '../listPages';
import { countedExpenses, type Expense } from '../records/expenses';
import { postExpense } from './expensePosting';

export const expenseEndpoints = endpoints()
  .get('/expense-types', (call) => reply(call, call.var.side.records.expenseTypes))
  .get('/expenses', (call) => {
    const rows = matchingExpenses(call);
    const { items, paging } = pageOf(call, rows);
    // The ids come from `rows` and not from `items`, so paging doesn't cut them and `truncated`
    // can be a fixed false.
    if (call.req.query('ids_only') === '1') {
      return reply(call, { ids: rows.map(({ id }) => id), paging: { matched: rows.length, truncated: false } });
    }
    const { total: amount, paid, unpaid } = sums(rows);
    const totals = { amount, paid, unpaid };
    const include_qa = call.req.query('include_qa') === '1';
    const { routes } = call.var.side.records;
    // An expense whose `route_id` matches no route stays in the list with an undefined `route`.
    const listed = items.map((expense) => ({ ...expense, route: routes.find(({ id }) => id === expense.route_id) }));
    return reply(call, { items: listed, paging: { ...paging, totals_scope: 'matching', include_qa, totals } });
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
    const { items, paging } = pageOf(call, rows);
    return reply(call, { items, total: paging.matched });
  })
  .get('/expense-payments', (call) => {
    const asked = call.req.query('expense_ids')?.split(',');
    // With `expense_ids` the stored payment rows are returned. Without it, one payment per expense
    // is derived below from the paid amount.
    if (asked) {
      const { expensePayments } = call.var.side.records;
      return reply(
        call,
        expensePayments.filter(({ expense_id }) => asked.includes(expense_id)),
      );
    }
    const paid = countedExpenses(call.var.side.records).filter(({ paid_amount }) => paid_amount > 0);
    // `total_amount` comes after the spread and so replaces the expense's own total: 200 paid on
    // an expense of 500 is listed as 200.
    return reply(
      call,
      paid.map(({ paid_amount, expense_date, ...expense }) => ({
        ...expense,
        expense_id: expense.id,
        name: expense.expense_name,
        paid_amount,
        amount_paid: paid_amount,
        payment_date: expense_date,
        date: expense_date,
        total_amount: paid_amount,
      })),
    );
  })
  .post('/expenses', (call) => postExpense(call))
  .post('/expenses/:id', (call) => postExpense(call, recordAt(call, call.var.side.records.routes, 'route')));

function supplierExpenses(call: Call): readonly Expense[] {
  // Expenses without a supplier drop out here, so the roll-up by supplier has no group for them.
  return countedExpenses(call.var.side.records).filter(({ supplier_id }) => supplier_id);
}

export function sums(expenses: readonly Expense[]) {
  return {
    total: sumOf(expenses, ({ total_amount }) => total_amount),
    paid: sumOf(expenses, ({ paid_amount }) => paid_amount),
    // An overpaid expense has a negative unpaid amount, which must not lower the total.
    unpaid: sumOf(expenses, ({ unpaid_amount }) => Math.max(0, unpaid_amount)),
  };
}

function matchingExpenses(call: Call): readonly Expense[] {
  const { search, include_qa: includeQa, pay_status: payStatus } = call.req.query();
  const { records } = call.var.side;
  // A `pay_status` other than `paid` selects whatever isn't fully `paid`, because both comparisons
  // are then false. Without `pay_status`, no status is filtered out.
  return searched(includeQa === '1' ? records.expenses : countedExpenses(records), search).filter(
    ({ status }) => !payStatus || (payStatus === 'paid') === (status === 'paid'),
  );
}
