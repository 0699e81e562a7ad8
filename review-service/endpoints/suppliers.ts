import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, currency, day, email, flag, oneOf, optional, readFields, recordAt, text, wrongField } from '../fields';
import { changeFunds } from '../funds';
import { datedWithin, sumOf } from '../listPages';
import type { Supplier } from '../records/suppliers';

/** Whom the company buys from, and the funds that it has left with them. */
export const supplierEndpoints = endpoints()
  .post('/suppliers', async (call) => {
    const { suppliers } = call.var.side.records;
    const funds = { total_amount: 0, used_amount: 0, available_amount: 0, available_amount_usd: null };
    const supplier: Supplier = { id: randomUUID(), ...(await readSupplier(call)), ...funds, status: 'active' };
    suppliers.unshift(supplier);
    return reply(call, supplier, 'Created.');
  })
  .put('/suppliers/status/:id', (call) => {
    const { status } = supplierAt(call);
    return change(call, { status: status === 'active' ? 'inactive' : 'active' });
  })
  .get('/suppliers/:id', (call) => reply(call, supplierAt(call)))
  .put('/suppliers/:id', async (call) => {
    // The status goes alone.
    const { status } = await readFields(call, { status: optional(oneOf('active', 'inactive')) });
    return change(call, status ? { status } : await readSupplier(call, supplierAt(call)));
  })
  .delete('/suppliers/:id', (call) => {
    const { suppliers, expenses } = call.var.side.records;
    const supplier = supplierAt(call);
    if (expenses.some(({ supplier_id }) => supplier_id === supplier.id)) {
      return refuse(call, 422, 'A supplier with expenses can only be deactivated.');
    }
    suppliers.splice(suppliers.indexOf(supplier), 1);
    return reply(call, null, 'Deleted.');
  })
  .post('/supplier-balances/:id', async (call) => {
    const supplier = supplierAt(call);
    const sent = await readFields(call, { amount, date: day, description: optional(text), currency });
    if (sent.currency === 'TZS') changeFunds([[supplier, sent.amount]]);
    else supplier.available_amount_usd = (supplier.available_amount_usd ?? 0) + sent.amount;
    const { account, side } = call.var;
    const added_by = `${account.first_name} ${account.last_name}`;
    side.records.balanceEntries.unshift({ id: randomUUID(), supplier_id: supplier.id, ...sent, added_by });
    return reply(call, supplier, 'Changed.');
  })
  .put('/supplier-balances/sync/:id', (call) => {
    const { total_amount, used_amount } = supplierAt(call);
    return change(call, { available_amount: total_amount - used_amount });
  })
  .get('/transactions/suppliers/:id', (call) => reply(call, []))
  .get('/suppliers/:id/statement', (call) => {
    const supplier = supplierAt(call);
    const { from, to } = call.req.query();
    const { expenses, stockOrders } = call.var.side.records;
    const own = expenses.filter(({ supplier_id }) => supplier_id === supplier.id);
    const rows = datedWithin(own, ({ expense_date }) => expense_date, from, to);
    const orders = stockOrders.filter(({ supplier_id }) => supplier_id === supplier.id);
    return reply(call, {
      opening_funds: 0,
      receipts: supplier.total_amount,
      expenditure: sumOf(rows, ({ paid_amount }) => paid_amount),
      available_balance: supplier.available_amount,
      outstanding_orders: sumOf(orders, ({ unpaid_amount }) => unpaid_amount),
      rows: rows.map(({ expense_date, expense_name, total_amount, paid_amount }) => ({
        date: expense_date,
        expense: expense_name,
        total_amount,
        paid_amount,
      })),
    });
  });

function supplierAt(call: Call): Supplier {
  return recordAt(call, call.var.side.records.suppliers, 'supplier');
}

function change(call: Call, changes: Partial<Supplier>) {
  return reply(call, Object.assign(supplierAt(call), changes), 'Changed.');
}

async function readSupplier(call: Call, before?: Supplier) {
  const { suppliers } = call.var.side.records;
  const { location, ...fields } = await readFields(
    call,
    {
      supplier_name: text,
      supplier_type: text,
      contact_person_name: optional(text),
      phone_number: optional(text),
      email: optional(email),
      location: optional(text),
      balance_books: optional(text),
      allow_negative_expense_payments: flag,
    },
    { ...before, location: before?.address },
  );
  const id = call.req.param('id');
  const name = fields.supplier_name.toLowerCase();
  if (suppliers.some((other) => other.id !== id && other.supplier_name.toLowerCase() === name)) {
    throw wrongField('supplier_name', 'Another supplier has this name.');
  }
  return { ...fields, address: location };
}
