import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { datedWithin, sumOf } from '../listPages';
import type { Supplier } from '../records/suppliers';

type Body = Readonly<Record<string, unknown>>;

const GONE = 'This supplier no longer exists.';

/** Whom the company buys from, and the funds that it has left with them. */
export const supplierEndpoints = endpoints()
  .post('/suppliers', async (call) => {
    const { suppliers } = call.var.side.records;
    const body = await readBody(call);
    const name = textField(body, 'supplier_name');
    if (suppliers.some(({ supplier_name }) => supplier_name.toLowerCase() === name.toLowerCase())) {
      return refuseFields(call, { supplier_name: 'Another supplier has this name.' });
    }
    const funds = { total_amount: 0, used_amount: 0, available_amount: 0, available_amount_usd: null };
    const supplier: Supplier = {
      id: randomUUID(),
      ...fieldsIn(body),
      ...funds,
      status: 'active',
      allow_negative_expense_payments: body.allow_negative_expense_payments === true,
    };
    suppliers.unshift(supplier);
    return reply(call, supplier, 'Created.');
  })
  .put('/suppliers/status/:id', (call) =>
    change(call, ({ status }) => ({ status: status === 'active' ? 'inactive' : 'active' })),
  )
  .get('/suppliers/:id', (call) => {
    const supplier = supplierOf(call);
    return supplier ? reply(call, supplier) : refuse(call, 404, GONE);
  })
  .put('/suppliers/:id', async (call) => {
    const body = await readBody(call);
    const { allow_negative_expense_payments: allowed } = body;
    return change(call, () => ({
      ...('supplier_name' in body ? fieldsIn(body) : { status: textField(body, 'status') }),
      ...(typeof allowed === 'boolean' && { allow_negative_expense_payments: allowed }),
    }));
  })
  .delete('/suppliers/:id', (call) => {
    const { suppliers, expenses } = call.var.side.records;
    const place = suppliers.findIndex(({ id }) => id === call.req.param('id'));
    if (place < 0) return refuse(call, 404, GONE);
    if (expenses.some(({ supplier_id }) => supplier_id === call.req.param('id'))) {
      return refuse(call, 422, 'A supplier with expenses can only be deactivated.');
    }
    suppliers.splice(place, 1);
    return reply(call, null, 'Deleted.');
  })
  .post('/supplier-balances/:id', async (call) => {
    const body = await readBody(call);
    const amount = Number(body.amount);
    if (!(amount > 0)) return refuseFields(call, { amount: 'Enter an amount.' });
    return change(call, ({ total_amount, available_amount, available_amount_usd }) =>
      body.currency === 'USD'
        ? { available_amount_usd: (available_amount_usd ?? 0) + amount }
        : { total_amount: total_amount + amount, available_amount: available_amount + amount },
    );
  })
  .put('/supplier-balances/sync/:id', (call) =>
    change(call, ({ total_amount, used_amount }) => ({ available_amount: total_amount - used_amount })),
  )
  .get('/transactions/suppliers/:id', (call) => reply(call, []))
  .get('/suppliers/:id/statement', (call) => {
    const supplier = supplierOf(call);
    if (!supplier) return refuse(call, 404, GONE);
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

function supplierOf(call: Call): Supplier | undefined {
  return call.var.side.records.suppliers.find(({ id }) => id === call.req.param('id'));
}

function change(call: Call, read: (supplier: Supplier) => object) {
  const supplier = supplierOf(call);
  if (!supplier) return refuse(call, 404, GONE);
  return reply(call, Object.assign(supplier, read(supplier)), 'Changed.');
}

function fieldsIn(body: Body) {
  const text = (name: string) => textField(body, name) || null;
  return {
    supplier_name: textField(body, 'supplier_name'),
    supplier_type: textField(body, 'supplier_type'),
    contact_person_name: text('contact_person_name'),
    phone_number: text('phone_number'),
    email: text('email'),
    address: text('location'),
    balance_books: textField(body, 'balance_books'),
  };
}
