/*
 * Answers questions about suppliers: a searchable, paged list, the counts and sums behind one
 * supplier's detail page, and prepaid balances with their top-ups and transfers. The handlers only
 * read. Each answer is joined by supplier id from the shared records when the call comes in, so it
 * shows changes that other endpoints have made to them.
 */
import { endpoints, refuse, reply } from '../call';
import { pageOf, searched } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Records } from '../records/records';
import type { Supplier } from '../records/suppliers';
import { suppliersFor } from '../rights';
import { sums } from './expenses';

export const partnerEndpoints = endpoints()
  .get('/suppliers', (call) => reply(call, pageOf(call, searched(suppliersFor(call), call.req.query('q'))).items))
  .get('/suppliers/:id/detail-summary', (call) => {
    const { records } = call.var.side;
    const supplier = records.suppliers.find(({ id }) => id === call.req.param('id'));
    if (!supplier) return refuse(call, 404, 'This supplier no longer exists.');
    // The count and the three sums come from this one list, so expenses_count covers the same rows
    // as the totals.
    const owed = countedExpenses(records).filter(({ supplier_id }) => supplier_id === supplier.id);
    const { total, paid, unpaid } = sums(owed);
    return reply(call, {
      expenses_count: owed.length,
      transactions_count: 0,
      orders_count: records.stockOrders.filter(({ supplier_id }) => supplier_id === supplier.id).length,
      expense_total: total,
      expense_paid: paid,
      expense_unpaid: unpaid,
    });
  })
  .get('/supplier-balances', (call) => {
    const { records } = call.var.side;
    // The transfer lists are spread last, so they would win over supplier fields with the same
    // names.
    return reply(
      call,
      records.suppliers.map((supplier) => ({ ...supplier, ...transfersOf(supplier, records) })),
    );
  })
  .get('/supplier-balances/:id', (call) => {
    const { records } = call.var.side;
    const supplier = records.suppliers.find(({ id }) => id === call.req.param('id'));
    if (!supplier) return refuse(call, 404, 'This supplier no longer exists.');
    const { supplier_name, total_amount, used_amount, available_amount } = supplier;
    const { available_amount_usd, allow_negative_expense_payments } = supplier;
    const entries = records.balanceEntries.filter(({ supplier_id }) => supplier_id === supplier.id);
    const topups = records.bankLines.filter(({ supplier_id }) => supplier_id === supplier.id);
    return reply(call, {
      supplier_name,
      total_amount,
      used_amount,
      available_amount,
      available_amount_usd,
      allow_negative_expense_payments,
      balance_history: entries,
      bank_topups: topups.map(({ id, date, amount, account_id }) => {
        // A top-up's account may not be found. The empty object then keeps the destructuring from
        // throwing, and the top-up is still listed, with three undefined account fields.
        const paidFrom = records.bankAccounts.find((account) => account.id === account_id);
        const { bank_name, account_name, account_number } = paidFrom ?? {};
        return { id, date, amount, account_id, account: { bank_name, account_name, account_number } };
      }),
      ...transfersOf(supplier, records),
    });
  });

/**
 * Splits transfers by direction. One from supplier A to supplier B is in A's out list and in B's
 * in list, so it is found from both sides.
 */
function transfersOf({ id }: Supplier, { balanceTransfers }: Records) {
  return {
    in_transfered_balance: balanceTransfers.filter(({ to_supplier_id }) => to_supplier_id === id),
    out_transfered_balance: balanceTransfers.filter(({ from_supplier_id }) => from_supplier_id === id),
  };
}
