import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { datedWithin, sumOf } from '../listPages';
import type { Customer } from '../records/customers';
import type { Invoice } from '../records/invoices';

type Body = Readonly<Record<string, unknown>>;

const DAY_MS = 24 * 60 * 60 * 1000;
const DAYS_TO_PAY = 30;

export const customerEndpoints = endpoints()
  .get('/customers', (call) => reply(call, call.var.side.records.customers))
  .post('/customers', async (call) => {
    const { customers } = call.var.side.records;
    const body = await readBody(call);
    const name = textField(body, 'customer_name');
    if (customers.some(({ customer_name }) => customer_name.toLowerCase() === name.toLowerCase())) {
      return refuseFields(call, { customer_name: 'Another customer has this name.' });
    }
    const customer: Customer = { id: randomUUID(), ...fieldsIn(body), status: 'active' };
    customers.unshift(customer);
    return reply(call, customer, 'Created.');
  })
  .put('/customers/status/:id', (call) =>
    change(call, ({ status }) => ({ status: status === 'active' ? 'inactive' : 'active' })),
  )
  .put('/customers/:id', async (call) => {
    const body = await readBody(call);
    const status = textField(body, 'status') === 'inactive' ? ('inactive' as const) : ('active' as const);
    return change(call, () => ('customer_name' in body ? fieldsIn(body) : { status }));
  })
  .delete('/customers/:id', (call) => {
    const { customers, invoices } = call.var.side.records;
    const place = customers.findIndex(({ id }) => id === call.req.param('id'));
    if (place < 0) return refuse(call, 404, 'This customer no longer exists.');
    if (invoices.some(({ customer_id }) => customer_id === call.req.param('id'))) {
      return refuse(call, 422, 'A customer with invoices can only be deactivated.');
    }
    customers.splice(place, 1);
    return reply(call, null, 'Deleted.');
  })
  .get('/invoices/customers/:id', (call) => {
    const { invoicePayments } = call.var.side.records;
    return reply(
      call,
      invoicesOf(call).map((invoice) => ({
        ...invoice,
        transactions: invoicePayments.filter(({ invoice_id }) => invoice_id === invoice.id),
      })),
    );
  })
  .get('/customers/:id/statement', (call) => {
    const { from, to, as_of: asOf } = call.req.query();
    const rows = datedWithin(invoicesOf(call), ({ invoice_date }) => invoice_date, from, to);
    const today = asOf ? Date.parse(asOf) : Date.now();
    const ageOf = ({ invoice_date }: Invoice) => (today - Date.parse(invoice_date)) / DAY_MS;
    const unpaidBetween = (least: number, most: number) =>
      sumOf(
        rows.filter((invoice) => ageOf(invoice) >= least && ageOf(invoice) < most),
        ({ unpaid_amount }) => unpaid_amount,
      );
    return reply(call, {
      invoiced: sumOf(rows, ({ total_amount }) => total_amount),
      received: sumOf(rows, ({ paid_amount }) => paid_amount),
      outstanding: sumOf(rows, ({ unpaid_amount }) => unpaid_amount),
      overdue: unpaidBetween(DAYS_TO_PAY + 1, Number.POSITIVE_INFINITY),
      undated_outstanding: 0,
      aging: {
        '0_30': unpaidBetween(0, 31),
        '31_60': unpaidBetween(31, 61),
        '61_90': unpaidBetween(61, 91),
        over_90: unpaidBetween(91, Number.POSITIVE_INFINITY),
      },
      rows: rows.map(({ invoice_date, invoice_number, total_amount, paid_amount, unpaid_amount }) => ({
        date: invoice_date,
        invoice_number,
        total_amount,
        paid_amount,
        unpaid_amount,
      })),
    });
  });

function invoicesOf(call: Call): readonly Invoice[] {
  return call.var.side.records.invoices.filter(({ customer_id }) => customer_id === call.req.param('id'));
}

function fieldsIn(body: Body): Omit<Customer, 'id' | 'status'> {
  return {
    customer_name: textField(body, 'customer_name'),
    customer_type: textField(body, 'customer_type') === 'company' ? 'company' : 'individual',
    contact_person_name: textField(body, 'contact_person_name') || null,
    contact_person_phone: textField(body, 'contact_person_phone') || null,
    phone_number: textField(body, 'phone_number') || null,
    email: textField(body, 'email') || null,
    location: textField(body, 'location') || null,
    tin: textField(body, 'tin') || null,
    vrn: textField(body, 'vrn') || null,
  };
}

function change(call: Call, changed: (customer: Customer) => Partial<Customer>) {
  const { customers } = call.var.side.records;
  const place = customers.findIndex(({ id }) => id === call.req.param('id'));
  const customer = customers[place];
  if (!customer) return refuse(call, 404, 'This customer no longer exists.');
  customers[place] = { ...customer, ...changed(customer) };
  return reply(call, customers[place], 'Saved.');
}
