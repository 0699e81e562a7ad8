/*
 * Maintains suppliers and the money they hold, and builds their statements. Handlers get the
 * stored supplier through `supplierAt` and change it in place, while `readSupplier` checks the
 * fields for both creating and editing. A balance entry goes through `changeFunds`, and the sync
 * endpoint counts the funds again from the recorded movements.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, currency, day, email, flag, oneOf, optional, readFields, recordAt, text, wrongField } from '../fields';
import { changeFunds } from '../funds';
import { rowsInAskedPeriod, sumOf } from '../listPages';
import { countFunds, sumsOf } from '../records/supplierMovements';
import { NO_FUNDS, type Supplier } from '../records/suppliers';

export const supplierEndpoints = endpoints()
  .post('/suppliers', async (call) => {
    const { suppliers } = call.var.side.records;
    // The funds and status are spread after the sent fields, so a new supplier starts active and
    // with no funds whatever the body holds.
    const supplier: Supplier = { id: randomUUID(), ...(await readSupplier(call)), ...NO_FUNDS, status: 'active' };
    suppliers.unshift(supplier);
    return reply(call, supplier, 'Created.');
  })
  .put('/suppliers/status/:id', (call) => {
    const { status } = supplierAt(call);
    // The path is a switch: it reads no body and flips the stored status, so calling it twice
    // restores the first state.
    return change(call, { status: status === 'active' ? 'inactive' : 'active' });
  })
  .get('/suppliers/:id', (call) => reply(call, supplierAt(call)))
  .put('/suppliers/:id', async (call) => {
    // A change of status is sent without any other field.
    const { status } = await readFields(call, { status: optional(oneOf('active', 'inactive')) });
    // With a status, nothing else is changed. Otherwise the stored supplier supplies the values
    // before the edit.
    return change(call, status ? { status } : await readSupplier(call, supplierAt(call)));
  })
  .delete('/suppliers/:id', (call) => {
    const { suppliers, expenses } = call.var.side.records;
    const supplier = supplierAt(call);
    // Expenses refer to their supplier by id, so deleting one in use would leave them pointing at
    // nothing.
    if (expenses.some(({ supplier_id }) => supplier_id === supplier.id)) {
      return refuse(call, 422, 'A supplier with expenses can only be deactivated.');
    }
    suppliers.splice(suppliers.indexOf(supplier), 1);
    return reply(call, null, 'Deleted.');
  })
  .post('/supplier-balances/:id', async (call) => {
    const supplier = supplierAt(call);
    const sent = await readFields(call, { amount, date: day, description: optional(text), currency });
    const { account, side } = call.var;
    const received = { supplier_id: supplier.id, date: sent.date, amount: sent.amount };
    // The movement is what the statement and a later sync count from. The entry added below is a
    // separate list that also names who made it.
    changeFunds(side.records, [{ ...received, purpose: sent.description ?? 'Balance entry' }], sent);
    const added_by = `${account.first_name} ${account.last_name}`;
    side.records.balanceEntries.unshift({ id: randomUUID(), ...received, ...sent, added_by });
    return reply(call, supplier, 'Changed.');
  })
  .put('/supplier-balances/sync/:id', (call) => {
    const supplier = supplierAt(call);
    countFunds(supplier, call.var.side.records.supplierMovements);
    return reply(call, supplier, 'Changed.');
  })
  .get('/transactions/suppliers/:id', (call) => reply(call, []))
  .get('/suppliers/:id/statement', (call) => {
    const supplier = supplierAt(call);
    const { from = '' } = call.req.query();
    const { supplierMovements, stockOrders } = call.var.side.records;
    // Amounts in other currencies are left out, as adding them to shillings would make the sums
    // meaningless.
    const inShillings = supplierMovements.filter((movement) => movement.currency === 'TZS');
    const own = inShillings.filter(({ supplier_id }) => supplier_id === supplier.id);
    // These earlier movements form the opening funds. One dated on the `from` day itself is not
    // among them.
    const before = own.filter(({ date }) => date < from);
    const rows = rowsInAskedPeriod(call, own, ({ date }) => date);
    const { received, paid } = sumsOf(rows);
    // Orders are not limited to the period, so the outstanding figure covers all orders of this
    // supplier.
    const orders = stockOrders.filter(({ supplier_id }) => supplier_id === supplier.id);
    // The closing balance adds the earlier movements to those in the period, so later movements
    // don't affect it. The rows are copied before sorting, newest first, because `sort` changes
    // its array.
    return reply(call, {
      opening_funds: sumsOf(before).left,
      receipts: received,
      expenditure: paid,
      available_balance: sumsOf([...before, ...rows]).left,
      outstanding_orders: sumOf(orders, ({ unpaid_amount }) => unpaid_amount),
      rows: [...rows]
        .sort((a, b) => b.date.localeCompare(a.date))
        .map(({ date, purpose, ...row }) => {
          return { date, description: purpose, received_amount: row.received, paid_amount: row.paid };
        }),
    });
  });

function supplierAt(call: Call): Supplier {
  return recordAt(call, call.var.side.records.suppliers, 'supplier');
}

/**
 * Writes into the stored object, so other code that holds this supplier sees the change too.
 */
function change(call: Call, changes: Partial<Supplier>) {
  return reply(call, Object.assign(supplierAt(call), changes), 'Changed.');
}

async function readSupplier(call: Call, before?: Supplier) {
  const { suppliers } = call.var.side.records;
  // The form calls it `location` but the record calls it `address`, so it is renamed on the way in
  // and out.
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
  // When creating, the path has no id, so every supplier is compared. When editing, the supplier
  // itself is skipped and can keep its name. Case is ignored: "North Depot" clashes with "north
  // depot".
  const id = call.req.param('id');
  const name = fields.supplier_name.toLowerCase();
  if (suppliers.some((other) => other.id !== id && other.supplier_name.toLowerCase() === name)) {
    throw wrongField('supplier_name', 'Another supplier has this name.');
  }
  return { ...fields, address: location };
}
