/*
 * Answers `/reports/invoices` when the query names a registration or trucks but no `mode`, and
 * lists the matching invoices with their truck and payments. Any other query goes on to the next
 * handler through `next()`. `reports.ts` has a handler for the same path that doesn't call
 * `next()`, so this one must be registered first to be reached.
 */
import { endpoints, reply } from '../call';
import { datedWithin, groupedBy } from '../listPages';

/** Invoices of a registration name or of trucks, with their payments. */
export const salesStatementEndpoints = endpoints().get('/reports/invoices', (call, next) => {
  const { mode, registration_id: registrationId, truck_ids: truckIds, from, to } = call.req.query();
  if (mode || !(registrationId || truckIds)) return next();
  const { invoices, invoicePayments, routes, trucks, bankAccounts, suppliers } = call.var.side.records;
  // An invoice leads to its truck only through its route. The lookup maps are built once, so the
  // lists aren't searched again for each invoice.
  const truckOfRoute = new Map(routes.map(({ id, truck_id }) => [id, truck_id]));
  const truckById = new Map(trucks.map((truck) => [truck.id, truck]));
  const accountById = new Map(bankAccounts.map((account) => [account.id, account]));
  const supplierById = new Map(suppliers.map((supplier) => [supplier.id, supplier]));
  const paid = groupedBy(invoicePayments, ({ invoice_id }) => invoice_id);
  const rows = invoices.flatMap((invoice) => {
    const truckId = truckOfRoute.get(invoice.route_id) ?? '';
    const isAsked = invoice.invoice_person === registrationId || truckIds?.split(',').includes(truckId);
    // In `flatMap` an empty array drops the invoice, so filtering and reshaping happen in one
    // pass.
    if (!isAsked) return [];
    return {
      ...invoice,
      truck_id: truckId,
      truck_registration_name: truckById.get(truckId)?.registration_name,
      transactions: (paid.get(invoice.id) ?? []).map(({ invoice: _invoice, ...payment }) => ({
        ...payment,
        payment_name: payment.account_id ? 'Bank' : 'Supplier',
        account_name: accountById.get(payment.account_id ?? '')?.account_name,
        supplier_name: supplierById.get(payment.supplier_id ?? '')?.supplier_name,
      })),
    };
  });
  return reply(
    call,
    datedWithin(rows, ({ invoice_date }) => invoice_date, from, to),
  );
});
