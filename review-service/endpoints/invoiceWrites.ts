import { randomUUID } from 'node:crypto';

import { fieldText, recordsIn } from '@/core/json/jsonRecord';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Invoice } from '../records/invoices';

type Body = Readonly<Record<string, unknown>>;

export const invoiceWriteEndpoints = endpoints()
  .get('/routes/:id', (call) => {
    const route = call.var.side.records.routes.find(({ id }) => id === call.req.param('id'));
    return route ? reply(call, route) : refuse(call, 404, 'This route no longer exists.');
  })
  .post('/invoices/:routeId', async (call) => {
    const { invoices, routes, pickLists } = call.var.side.records;
    const body = await readBody(call);
    const route = routes.find(({ id }) => id === call.req.param('routeId'));
    if (!route) return refuse(call, 404, 'This route no longer exists.');
    const person = recordsIn(pickLists.registrationNames).find(({ id }) => id === textField(body, 'invoice_person'));
    if (!person) return refuseFields(call, { invoice_person: 'The invoice person is unknown.' });
    const number = textField(body, 'invoice_number');
    const amounts = amountsIn(body);
    if (!number) return refuseFields(call, { invoice_number: 'The invoice number is required.' });
    if (!(amounts.total_amount > 0)) return refuseFields(call, { total_amount: 'The amount must be greater than 0.' });
    if (route.invoice_number) return refuse(call, 400, 'This route already have an invoice.');
    if (invoices.some(({ invoice_number }) => invoice_number === number)) {
      return refuse(call, 400, 'Invoice already added.');
    }
    const invoice: Invoice = {
      id: randomUUID(),
      invoice_number: number,
      invoice_date: textField(body, 'invoice_date'),
      invoice_type: textField(body, 'invoice_type') === 'usd' ? 'usd' : 'tzs',
      status: 'open',
      ...amounts,
      paid_amount: 0,
      paid_amount_usd: 0,
      unpaid_amount: amounts.total_amount,
      unpaid_amount_usd: amounts.total_amount_usd,
      description: null,
      customer_id: route.customer_id,
      customer_name: route.customer_name,
      invoice_person: fieldText(person.id),
      invoice_name: fieldText(person.name),
      registration_number: route.truck_registration_number,
      route_id: route.id,
      route_from: route.initial_location,
      route_to: route.final_location,
      created_at: new Date().toISOString(),
    };
    invoices.unshift(invoice);
    route.invoice_number = number;
    return reply(call, invoice, 'Invoice saved.');
  })
  .put('/invoices/:id', async (call) => {
    const body = await readBody(call);
    return changeInvoice(call, (invoice) => {
      const amounts = 'total_amount' in body ? amountsIn(body) : invoice;
      return {
        ...invoice,
        invoice_number: textField(body, 'invoice_number') || invoice.invoice_number,
        invoice_date: textField(body, 'invoice_date') || invoice.invoice_date,
        invoice_type:
          body.invoice_type === 'usd' || body.invoice_type === 'tzs' ? body.invoice_type : invoice.invoice_type,
        status: textField(body, 'status') === 'paid' ? 'paid' : textField(body, 'status') ? 'open' : invoice.status,
        total_amount: amounts.total_amount,
        total_amount_usd: amounts.total_amount_usd,
        unpaid_amount: amounts.total_amount - invoice.paid_amount,
        unpaid_amount_usd: amounts.total_amount_usd - invoice.paid_amount_usd,
      };
    });
  })
  .delete('/invoices/:id', (call) => {
    const { invoices, routes } = call.var.side.records;
    const place = invoices.findIndex(({ id }) => id === call.req.param('id'));
    const [invoice] = place < 0 ? [] : invoices.splice(place, 1);
    if (!invoice) return refuse(call, 404, 'This invoice no longer exists.');
    const route = routes.find(({ id }) => id === invoice.route_id);
    if (route) route.invoice_number = null;
    return reply(call, null, 'Invoice deleted.');
  });

function amountsIn(body: Body) {
  return {
    total_amount: Number(textField(body, 'total_amount')) || 0,
    total_amount_usd: Number(textField(body, 'total_amount_usd')) || 0,
  };
}

/** Puts the changed invoice in the place of the one that was asked for. */
function changeInvoice(call: Call, change: (invoice: Invoice) => Invoice) {
  const { invoices } = call.var.side.records;
  const place = invoices.findIndex(({ id }) => id === call.req.param('id'));
  const invoice = invoices[place];
  if (!invoice) return refuse(call, 404, 'This invoice no longer exists.');
  const changed = change(invoice);
  invoices[place] = changed;
  return reply(call, changed, 'Invoice saved.');
}
