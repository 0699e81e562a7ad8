/*
 * Answers the read requests for invoices, their payments and the routes that still need an
 * invoice. Nothing here changes a record: the handlers filter the stored lists and add details to
 * copies. Customer details are looked up for the paged list and the single invoice, while the
 * other invoice lists return the records as stored.
 */
import { type Call, endpoints, reply } from '../call';
import { recordAt } from '../fields';
import { pageOf, searched } from '../listPages';
import type { Invoice } from '../records/invoices';

/**
 * The list of transactions is copied before it is reversed, because reverse works in place and
 * would turn round the stored payments too.
 */
export const invoiceEndpoints = endpoints()
  .get('/invoices', (call) =>
    reply(
      call,
      pageOf(call, searched(call.var.side.records.invoices, call.req.query('search'))).items.map((invoice) => ({
        ...invoice,
        ...customerOf(call, invoice),
      })),
    ),
  )
  .get('/invoices/owners/all', (call) => reply(call, call.var.side.records.invoices))
  .get('/invoices/owners/all/:id', (call) => {
    const { invoices, routes, trucks } = call.var.side.records;
    // An invoice doesn't name the truck's owner, so the search goes from the owner to trucks, from
    // trucks to routes, and from routes to invoices. An owner without trucks gets an empty list.
    const own = new Set(trucks.filter(({ owner_id }) => owner_id === call.req.param('id')).map(({ id }) => id));
    const routeIds = new Set(routes.filter(({ truck_id }) => own.has(truck_id)).map(({ id }) => id));
    return reply(
      call,
      invoices.filter(({ route_id }) => routeIds.has(route_id)),
    );
  })
  .get('/invoices/route/:id', (call) => {
    const { invoices } = call.var.side.records;
    // A route without an invoice, or an unknown id, gives an empty list and not an error.
    return reply(
      call,
      invoices.filter(({ route_id }) => route_id === call.req.param('id')),
    );
  })
  .get('/invoices/unpaid', (call) => {
    const { invoices } = call.var.side.records;
    // An amount owed in either currency is enough to be listed.
    return reply(
      call,
      invoices.filter((invoice) => invoice.unpaid_amount > 0 || invoice.unpaid_amount_usd > 0),
    );
  })
  .get('/invoices/:id', (call) => {
    const { invoices, invoicePayments } = call.var.side.records;
    const invoice = recordAt(call, invoices, 'invoice');
    // The invoice nested in each payment is dropped because the reply already is that invoice. A
    // payment without an account is labelled Supplier, which fits because booking requires exactly
    // one of the two.
    const transactions = invoicePayments
      .filter(({ invoice_id }) => invoice_id === invoice.id)
      .map(({ invoice: _invoice, ...payment }) => ({
        ...payment,
        payment_name: payment.account_id ? 'Bank' : 'Supplier',
      }));
    return reply(call, { ...invoice, ...customerOf(call, invoice), transactions });
  })
  .get('/revenues/invoice-payments', (call) => reply(call, call.var.side.records.invoicePayments))
  .get('/transactions', (call) =>
    reply(
      call,
      [...call.var.side.records.invoicePayments].reverse().map((payment) => ({
        ...payment,
        reference: `Payment of ${payment.invoice_number}`,
        transaction_type: 'invoice_payment',
        amount: payment.amount_paid,
        date: payment.payment_date,
      })),
    ),
  )
  .get('/transactions/invoices/:id', (call) => {
    const payments = call.var.side.records.invoicePayments;
    return reply(
      call,
      payments.filter(({ invoice_id }) => invoice_id === call.req.param('id')),
    );
  })
  .get('/routes', (call) => reply(call, call.var.side.records.routes))
  .get('/routes/without-invoice', replyWithUnbilledRoutes)
  .get('/routes/going-return-without-invoice', replyWithUnbilledRoutes);

function customerOf(call: Call, { customer_id }: Invoice) {
  // If the customer is no longer there, the three fields are undefined and the invoice is still
  // returned.
  const customer = call.var.side.records.customers.find(({ id }) => id === customer_id);
  return { customer_location: customer?.location, customer_tin: customer?.tin, customer_vrn: customer?.vrn };
}

/**
 * Both route paths give this same answer. Deleting an invoice clears the route's number, so an
 * open route then appears here again.
 */
function replyWithUnbilledRoutes(call: Call) {
  const { routes } = call.var.side.records;
  return reply(
    call,
    routes.filter(({ status, invoice_number }) => status === 'open' && !invoice_number),
  );
}
