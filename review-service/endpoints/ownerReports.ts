/*
 * Gives reports on one truck owner, chosen by the id in the path, and switches that owner between
 * active and inactive. ownerOf finds the owner first, then rowsOfOwner and ownerFinances collect
 * the figures. The query is passed on for unpaid invoices and the financial summary, while the
 * expense, revenue and truck lists ignore it.
 */
import { type Call, endpoints, reply } from '../call';
import { flag, oneOf, readFields, recordAt, text } from '../fields';
import { ownerFinances, rowsOfOwner } from '../reports/ownerFinances';

export const ownerReportEndpoints = endpoints()
  .get('/invoices/owners/unpaid/:id', (call) => {
    const { invoices } = rowsOfOwner(call.var.side.records, ownerOf(call), call.req.query());
    return reply(
      call,
      invoices.filter(({ unpaid_amount }) => unpaid_amount > 0),
    );
  })
  .get('/personal-revenues/financial/:id', (call) => {
    const report = ownerFinances(call.var.side.records, ownerOf(call), call.req.query());
    return reply(call, {
      income: report.income,
      directExpenses: report.direct_expenses,
      indirectExpenses: report.indirect_expenses,
      profit: report.net_profit,
      revenue: report.personal_revenue,
      personalExpenses: report.personal_expenses,
      unpaidInvoices: report.unpaid_invoices_amount,
      assetValuation: { totalTrucks: report.total_trucks, totalTrucksValue: report.total_trucks_value },
    });
  })
  .get('/personal-expenses/person/:id', (call) => {
    const { id } = ownerOf(call);
    return reply(
      call,
      call.var.side.records.personalExpenses.filter(({ owner_id }) => owner_id === id),
    );
  })
  .get('/personal-revenues/person/:id', (call) => {
    const { id } = ownerOf(call);
    return reply(
      call,
      call.var.side.records.personalRevenues.filter(({ owner_id }) => owner_id === id),
    );
  })
  .get('/trucks/owner/all/:id', (call) => reply(call, rowsOfOwner(call.var.side.records, ownerOf(call), {}).trucks))
  .put('/reports/truck-owners/:id/status', async (call) => {
    const owner = ownerOf(call);
    const { confirm, ...change } = await readFields(call, {
      status: oneOf('active', 'inactive'),
      reason: text,
      confirm: flag,
    });
    const { trucks } = rowsOfOwner(call.var.side.records, owner, {});
    const onTrip = trucks.filter(({ open_trip_count }) => open_trip_count > 0);
    // Disabling an owner with trucks on a trip takes two requests. The first gets a 409 with those
    // trucks and changes nothing, and the same request with confirm set then goes through. Making
    // an owner active never needs this.
    if (change.status === 'inactive' && onTrip.length > 0 && !confirm) {
      const message = 'Trucks of this owner are still on a trip.';
      return call.json(
        { success: false, message, details: { requires_confirm: true, message, open_trip_trucks: onTrip } },
        409,
      );
    }
    // This changes the stored owner itself. confirm was split off above, so it isn't saved.
    Object.assign(owner, { status: change.status, status_reason: change.reason });
    return reply(call, owner, 'Saved.');
  });

function ownerOf(call: Call) {
  return recordAt(call, call.var.side.records.owners, 'truck owner');
}
