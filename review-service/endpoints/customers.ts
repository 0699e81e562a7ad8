/*
 * Keeps the customer list and answers questions about what customers owe. Changes go through
 * `change`, which replaces the stored record, while names are checked for duplicates before a
 * customer is added or its fields are saved. Invoices are only read here: they decide whether a
 * customer may be deleted, and they feed the statement. The statement's totals and aging count
 * shilling invoices, and its rows list invoices of both currencies.
 */
import { randomUUID } from 'node:crypto';

import { formatMoneyWhole } from '@/core/money/moneyText';

import { type Call, endpoints, refuse, reply } from '../call';
import { email, oneOf, optional, orElse, readFields, recordAt, text, wrongField } from '../fields';
import { datedWithin, sumOf } from '../listPages';
import type { Customer } from '../records/customers';
import type { Invoice } from '../records/invoices';

const DAY_MS = 24 * 60 * 60 * 1000;
const DAYS_TO_PAY = 30;

export const customerEndpoints = endpoints()
  .get('/customers', (call) => reply(call, call.var.side.records.customers))
  .post('/customers', async (call) =>
    reply(call, addCustomer(call, await readFields(call, CUSTOMER_FIELDS)), 'Created.'),
  )
  .put('/customers/status/:id', (call) => {
    const { status } = customerAt(call);
    return change(call, { status: status === 'active' ? 'inactive' : 'active' });
  })
  .put('/customers/:id', async (call) => {
    // A change of status is sent without any other field.
    const { status } = await readFields(call, { status: optional(oneOf('active', 'inactive')) });
    // A status ends the request here, so other fields sent along with it are ignored.
    if (status) return change(call, { status });
    const fields = await readFields(call, CUSTOMER_FIELDS, customerAt(call));
    requireNewName(call, fields.customer_name);
    return change(call, fields);
  })
  .delete('/customers/:id', (call) => {
    const { customers, invoices } = call.var.side.records;
    const customer = customerAt(call);
    // Invoices point to their customer by id and would be left without one after a deletion.
    if (invoices.some(({ customer_id }) => customer_id === customer.id)) {
      return refuse(call, 422, 'A customer with invoices can only be deactivated.');
    }
    customers.splice(customers.indexOf(customer), 1);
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
    const dated = datedWithin(invoicesOf(call), ({ invoice_date }) => invoice_date, from, to);
    const rows = dated.filter(({ invoice_type }) => invoice_type === 'tzs');
    // Dollar debts stay out of the totals, because the two currencies can't be added up. They
    // appear only in the warning and in the rows.
    const dollars = sumOf(dated, ({ unpaid_amount_usd }) => unpaid_amount_usd);
    const today = asOf ? Date.parse(asOf) : Date.now();
    // The age can be a fraction: an invoice dated at midnight is 30.5 days old at noon 30 days
    // later.
    const ageOf = ({ invoice_date }: Invoice) => (today - Date.parse(invoice_date)) / DAY_MS;
    // The lower bound is included and the upper one is not, so neighbouring ranges neither overlap
    // nor leave a gap. An age of 30.5 counts in `0_30`, and exactly 31 counts in `31_60`. Overdue
    // starts at `DAYS_TO_PAY + 1`, also 31, and so equals the sum of the three older ranges.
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
      warning:
        dollars > 0 ? `${formatMoneyWhole(dollars, 'USD')} is owed as well. The figures count shillings only.` : null,
      rows: dated.map((invoice) => {
        // Each row shows the amounts in the invoice's own currency.
        const { invoice_date: date, invoice_number, invoice_type } = invoice;
        const isInDollars = invoice_type === 'usd';
        return {
          date,
          invoice_number,
          currency: invoice_type.toUpperCase(),
          total_amount: isInDollars ? invoice.total_amount_usd : invoice.total_amount,
          paid_amount: isInDollars ? invoice.paid_amount_usd : invoice.paid_amount,
          unpaid_amount: isInDollars ? invoice.unpaid_amount_usd : invoice.unpaid_amount,
        };
      }),
    });
  });

/**
 * An unknown customer id gives an empty list here, not an error.
 */
function invoicesOf(call: Call): readonly Invoice[] {
  return call.var.side.records.invoices.filter(({ customer_id }) => customer_id === call.req.param('id'));
}

/**
 * Adding and editing share these rules. The routes above can use the constant because their
 * handlers run only after the module has loaded.
 */
export const CUSTOMER_FIELDS = {
  customer_name: text,
  customer_type: orElse(oneOf('company', 'individual'), 'individual'),
  contact_person_name: optional(text),
  contact_person_phone: optional(text),
  phone_number: optional(text),
  email: optional(email),
  location: optional(text),
  tin: optional(text),
  vrn: optional(text),
};

/**
 * The status comes after the fields, so a new customer starts as active.
 */
export function addCustomer(call: Call, fields: Omit<Customer, 'id' | 'status'>): Customer {
  requireNewName(call, fields.customer_name);
  const customer: Customer = { id: randomUUID(), ...fields, status: 'active' };
  call.var.side.records.customers.unshift(customer);
  return customer;
}

/**
 * Upper and lower case are treated as equal, so "Acme" blocks "ACME". The customer in the path is
 * skipped, which lets an edit keep its own name. When the path has no id, every customer is
 * compared.
 */
function requireNewName(call: Call, name: string): void {
  const isTaken = call.var.side.records.customers.some(
    ({ id, customer_name }) => id !== call.req.param('id') && customer_name.toLowerCase() === name.toLowerCase(),
  );
  if (isTaken) throw wrongField('customer_name', 'Another customer has this name.');
}

function customerAt(call: Call): Customer {
  return recordAt(call, call.var.side.records.customers, 'customer');
}

/**
 * Stores a merged copy in the same place of the list, so the order stays. The lookup by `indexOf`
 * needs the very object that `customerAt` found.
 */
function change(call: Call, changes: Partial<Customer>) {
  const { customers } = call.var.side.records;
  const customer = customerAt(call);
  const changed = { ...customer, ...changes };
  customers[customers.indexOf(customer)] = changed;
  return reply(call, changed, 'Saved.');
}
