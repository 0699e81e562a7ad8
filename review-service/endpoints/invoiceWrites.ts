/*
 * Creates, changes and deletes invoices, and returns a single route. An invoice belongs to a
 * route, and the route holds the invoice's number as the sign that it has been billed. Creating
 * therefore sets that number and deleting clears it. Both creating and changing check that the
 * number isn't used by another invoice before they store anything.
 */
import { randomUUID } from 'node:crypto';

import { endpoints, refuse, reply } from '../call';
import {
  amount,
  day,
  known,
  oneOf,
  orElse,
  quantity,
  readFields,
  recordAt,
  recordIn,
  text,
  unchanged,
  wrongField,
} from '../fields';
import type { Invoice } from '../records/invoices';

export const invoiceWriteEndpoints = endpoints()
  .get('/routes/:id', (call) => reply(call, recordAt(call, call.var.side.records.routes, 'route')))
  .post('/invoices/:routeId', async (call) => {
    const { invoices, routes, pickLists } = call.var.side.records;
    const route = recordAt(call, routes, 'route', 'routeId');
    // The person arrives as a whole record, so it is taken out of the sent fields and stored below
    // as an id and a name.
    const { invoice_person: person, ...sent } = await readFields(call, {
      invoice_person: recordIn(pickLists.registrationNames),
      invoice_number: text,
      invoice_date: day,
      invoice_type: oneOf('tzs', 'usd'),
      total_amount: quantity,
      total_amount_usd: orElse(quantity, 0),
    });
    // One of the two currencies is enough.
    if (sent.total_amount + sent.total_amount_usd === 0) {
      throw wrongField('total_amount', 'The amount must be greater than 0.');
    }
    // A route can have only one invoice at a time.
    if (route.invoice_number) return refuse(call, 400, 'This route already have an invoice.');
    if (invoices.some(({ invoice_number }) => invoice_number === sent.invoice_number)) {
      return refuse(call, 400, 'Invoice already added.');
    }
    // Nothing has been paid yet, so the unpaid amounts equal the totals. Customer, truck and
    // places are copied from the route as they are now.
    const invoice: Invoice = {
      id: randomUUID(),
      ...sent,
      status: 'open',
      paid_amount: 0,
      paid_amount_usd: 0,
      unpaid_amount: sent.total_amount,
      unpaid_amount_usd: sent.total_amount_usd,
      description: null,
      customer_id: route.customer_id,
      customer_name: route.customer_name,
      invoice_person: person.id,
      invoice_name: person.name,
      registration_number: route.truck_registration_number,
      route_id: route.id,
      route_from: route.initial_location,
      route_to: route.final_location,
      created_at: new Date().toISOString(),
    };
    invoices.unshift(invoice);
    // This keeps the route from being billed twice.
    route.invoice_number = invoice.invoice_number;
    return reply(call, invoice, 'Invoice saved.');
  })
  .put('/invoices/:id', async (call) => {
    const { invoices } = call.var.side.records;
    const invoice = recordAt(call, invoices, 'invoice');
    const sent = await readFields(call, {
      invoice_number: unchanged(text),
      invoice_date: unchanged(day),
      invoice_type: unchanged(oneOf('tzs', 'usd')),
      status: unchanged(oneOf('open', 'paid')),
      total_amount: unchanged(amount),
      total_amount_usd: unchanged(quantity),
    });
    // Fields that weren't sent must not overwrite stored ones, so they go through known before the
    // merge.
    const changed = { ...invoice, ...known(sent) };
    // With 400,000 paid, a total of 300,000 is refused. This keeps unpaid_amount below from
    // becoming negative.
    if (changed.total_amount < invoice.paid_amount) {
      throw wrongField('total_amount', 'The amount is lower than what has been paid.');
    }
    // The invoice itself is left out, so sending its own number again is fine. If no number was
    // sent, nothing matches.
    const isTaken = invoices.some(
      ({ id, invoice_number }) => id !== invoice.id && invoice_number === sent.invoice_number,
    );
    if (isTaken) throw wrongField('invoice_number', 'Another invoice has this number.');
    // What is owed follows from the new total: 1,000,000 with 400,000 paid leaves 600,000. The
    // status is taken as sent or stored, not worked out from the amounts.
    invoices[invoices.indexOf(invoice)] = {
      ...changed,
      unpaid_amount: changed.total_amount - invoice.paid_amount,
      unpaid_amount_usd: changed.total_amount_usd - invoice.paid_amount_usd,
    };
    // The record is looked up again because the variable still holds the old version.
    return reply(call, recordAt(call, invoices, 'invoice'), 'Invoice saved.');
  })
  .delete('/invoices/:id', (call) => {
    const { invoices, routes } = call.var.side.records;
    const invoice = recordAt(call, invoices, 'invoice');
    invoices.splice(invoices.indexOf(invoice), 1);
    const route = routes.find(({ id }) => id === invoice.route_id);
    // Clearing the number lets the route be invoiced again.
    if (route) route.invoice_number = null;
    return reply(call, null, 'Invoice deleted.');
  });
