import { type Call, endpoints, reply } from '../call';
import { pageOf, searched } from '../listPages';

export const invoiceEndpoints = endpoints()
  .get('/invoices', (call) =>
    reply(call, pageOf(call, searched(call.var.side.records.invoices, call.req.query('search'))).items),
  )
  .get('/transactions', (call) => reply(call, call.var.side.records.invoicePayments))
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

function replyWithUnbilledRoutes(call: Call) {
  const { routes } = call.var.side.records;
  return reply(
    call,
    routes.filter(({ status, invoice_number }) => status === 'open' && !invoice_number),
  );
}
