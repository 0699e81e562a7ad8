/*
 * Carries a diesel request through approval, fuel orders and issues, and keeps three counts of
 * litres apart: approved, ordered and issued. A request starts as `requested`, from a driver or
 * the office, and a decision approves or rejects it. Approved litres can then be ordered in parts,
 * which also creates stock orders, and issued in parts against those orders. Each issue adds to
 * one expense per request, priced by the order. Changing the approved litres sends the request
 * back for a new decision.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import {
  amount,
  currency,
  day,
  oneOf,
  optional,
  quantity,
  readFields,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { sumOf } from '../listPages';
import { type DieselRequest, FUEL_TYPES } from '../records/dieselRequests';
import { bookExpensePayment } from '../records/expensePayments';
import { bookCost } from './costBooking';

/** Requests for diesel, from approval to the filling station. Only litres that were really issued become a cost. */
export const dieselRequestEndpoints = endpoints()
  .get('/fleet/diesel-requests/fuel-order-options', (call) => {
    const { suppliers, pickLists } = call.var.side.records;
    // Only suppliers of the type `Fuel` are offered as stations.
    const stations = suppliers.filter(({ supplier_type }) => supplier_type === 'Fuel');
    return reply(call, {
      suppliers: stations.map(({ id, supplier_name }) => ({ id, name: supplier_name })),
      fuelTypes: FUEL_TYPES,
      registrationNames: pickLists.registrationNames.map(({ id, name }) => ({ id, name })),
    });
  })
  .get('/fleet/diesel-requests', (call) => reply(call, ownRequests(call).map(driverRecord)))
  .get('/fleet/diesel-requests/mine', (call) => {
    const { trip_id, route_id } = call.req.query();
    const { trucks, routes } = call.var.side.records;
    const truck = trucks.find(({ driver_id }) => driver_id === call.var.account.id);
    // The route is used only if the driver's own truck runs it. Otherwise the allowance, plate,
    // trip and label stay undefined.
    const route = routes.find(({ id, truck_id }) => id === route_id && truck_id === truck?.id);
    // An issued or rejected request is no longer unresolved, so the driver sees only one that
    // still needs something.
    const open = ownRequests(call).find(
      (request) => request.route.trip_id === trip_id && request.route.id === route_id && !isOver(request),
    );
    return reply(call, {
      unresolved: open && driverRecord(open),
      allowance: route && { plannedLitres: 900, issuedLitres: 400, remainingLitres: 500 },
      truckPlate: route?.truck_registration_number,
      tripNumber: route?.trip_number,
      routeLabel: route && `${route.initial_location} → ${route.final_location}`,
    });
  })
  .post('/fleet/diesel-requests', async (call) => {
    const { routes, dieselRequests } = call.var.side.records;
    const sent = await readFields(call, {
      trip_id: text,
      route_id: recordIn(routes),
      suggested_litres: amount,
      reason: text,
      odometer_km: optional(quantity),
      estimated_remaining_litres: optional(quantity),
      additional_reason: optional(text),
    });
    // `recordIn` has already replaced the sent id with the record, so `route_id` holds the whole
    // route.
    const { route_id: route } = sent;
    if (route.trip_id !== sent.trip_id) throw wrongField('route_id', 'This route belongs to another trip.');
    if (route.status !== 'open') throw wrongField('route_id', 'This route is not open.');
    // A second request for the same route is allowed while the first is unfinished, but only with
    // an extra reason. Issued and rejected requests don't count.
    const isSecond = ownRequests(call).some((request) => request.route.id === route.id && !isOver(request));
    if (isSecond && !sent.additional_reason) throw wrongField('additional_reason', 'Enter why more diesel is needed.');
    const request = newRequest(call, 'driver', route, sent.reason, sent.suggested_litres);
    dieselRequests.unshift(request);
    return reply(call, driverRecord(request), 'Diesel requested.');
  })
  .get('/fleet/diesel-requests/:id', (call) => reply(call, describe(requestAt(call))))
  .post('/fleet/diesel-requests/office', async (call) => {
    const { routes, dieselRequests } = call.var.side.records;
    const sent = await readFields(call, { trip_id: text, route_id: recordIn(routes), litres: amount, reason: text });
    if (sent.route_id.trip_id !== sent.trip_id) throw wrongField('route_id', 'This route belongs to another trip.');
    const request = newRequest(call, 'office', sent.route_id, sent.reason, sent.litres);
    dieselRequests.unshift(request);
    return reply(call, { ...describe(request), litres: sent.litres }, 'Request created.');
  })
  .post('/fleet/diesel-requests/:id/decide', async (call) => {
    const request = requestAt(call);
    // A decision is taken once per round. The status becomes `requested` again only when the
    // approved litres are changed.
    if (request.status !== 'requested') return refuse(call, 422, 'This request was already approved or rejected.');
    const sent = await readFields(call, {
      action: oneOf('approve', 'reject'),
      approved_litres: optional(quantity),
      reason: optional(text),
    });
    if (sent.action === 'reject') request.status = 'rejected';
    else {
      // The litres are optional in the form because a rejection doesn't need them. An approval
      // without litres, or with zero, stops here.
      if (!sent.approved_litres) throw wrongField('approved_litres', 'Enter the approved litres.');
      // Approving 250 L of a suggested 300 L needs a reason; approving exactly 300 L doesn't.
      if (sent.approved_litres !== request.suggestedLitres && !sent.reason) {
        throw wrongField('reason', 'Enter why you changed the litres.');
      }
      request.approvedLitres = sent.approved_litres;
      // A request that was sent back after a first issue returns to `partially_issued`, so the
      // litres already handed out still show in its status.
      request.status = request.issuedLitres > 0 ? 'partially_issued' : 'approved';
    }
    return reply(call, describe(request), 'Decision saved.');
  })
  .post('/fleet/diesel-requests/:id/approved-litres', async (call) => {
    const request = approvedAt(call);
    const sent = await readFields(call, { approved_litres: amount, reason: text });
    // The new figure can't go below what is already committed. With 200 L ordered and 150 L
    // issued, 200 L is the least that can be entered.
    const used = Math.max(orderedLitres(request), request.issuedLitres);
    if (sent.approved_litres < used) throw wrongField('approved_litres', `${used} L are ordered or issued already.`);
    request.approvedLitres = sent.approved_litres;
    // The changed litres need a new decision. Until then `approvedAt` refuses further orders and
    // issues.
    request.status = 'requested';
    return reply(call, describe(request), 'Litres changed.');
  })
  .post('/fleet/diesel-requests/:id/fuel-order', async (call) => {
    const request = approvedAt(call);
    const { suppliers, pickLists, stockOrders } = call.var.side.records;
    const sent = await readFields(call, {
      supplier_id: recordIn(suppliers),
      fuel_type_id: recordIn(FUEL_TYPES),
      order_person: recordIn(pickLists.registrationNames),
      litres: amount,
      unit_price: amount,
      currency,
      order_date: day,
      instructions: optional(text),
      fueling_location: optional(text),
    });
    const { supplier_id: supplier, fuel_type_id: fuel, order_person: person, litres, unit_price: unitPrice } = sent;
    // Earlier orders use up the approval: with 500 L approved and 300 L ordered, 200 L are left.
    const left = (request.approvedLitres ?? 0) - orderedLitres(request);
    if (litres > left) throw wrongField('litres', `Only ${left} L are left to order.`);
    // Both records of this order share the id and the total. The total is rounded to whole
    // shillings, so 10.5 L at 3,001 gives 31,511.
    const [stockOrderId, total] = [randomUUID(), Math.round(litres * unitPrice)];
    // The number comes from the length of the list before the new order is added: after 11 stock
    // orders the next is `FO-0012`.
    const orderNumber = `FO-${String(stockOrders.length + 1).padStart(4, '0')}`;
    // The order is kept twice: here for the litres and price of the request, and below as a stock
    // order for the supplier's bill. `stockOrderId` connects the two, and the issue step finds the
    // order by it.
    request.orders.push({
      id: randomUUID(),
      orderNumber,
      date: sent.order_date,
      supplier_id: supplier.id,
      supplierName: supplier.supplier_name,
      fuelType: fuel.name,
      litres,
      unitPrice,
      currency: 'TZS',
      total,
      fuelingLocation: sent.fueling_location,
      instructions: sent.instructions,
      stockOrderId,
    });
    stockOrders.unshift({
      id: stockOrderId,
      order_number: orderNumber,
      order_date: sent.order_date,
      order_type: 'fuel',
      payment_status: 'unpaid',
      supplier_id: supplier.id,
      supplier: { id: supplier.id, supplier_name: supplier.supplier_name },
      registration_name: person.name,
      order_person_id: person.id,
      order_person_name: person.name,
      total_order_price: total,
      paid_amount: 0,
      unpaid_amount: total,
      description: `${fuel.name} for route ${request.route.route_number}`,
      ordered_items: [
        {
          id: randomUUID(),
          item_id: fuel.id,
          item_name: fuel.name,
          item: { type_name: fuel.name },
          quantity: litres,
          price: unitPrice,
          total_price: total,
        },
      ],
      created_at: new Date().toISOString(),
    });
    return reply(call, describe(request), 'Fuel order created.');
  })
  .post('/fleet/diesel-requests/:id/issue', async (call) => {
    const request = approvedAt(call);
    const sent = await readFields(call, {
      litres: amount,
      supplier_name: text,
      issued_on: day,
      receipt_name: optional(text),
      stock_order_id: text,
    });
    // Only orders of this request are searched, so the price can't come from another request's
    // order.
    const order = request.orders.find(({ stockOrderId }) => stockOrderId === sent.stock_order_id);
    if (!order) throw wrongField('stock_order_id', 'Order the fuel first. The order sets the price.');
    // Days are written as YYYY-MM-DD, so comparing the text also compares the dates.
    if (sent.issued_on > businessDay()) throw wrongField('issued_on', 'The issue date is in the future.');
    const left = (request.approvedLitres ?? 0) - request.issuedLitres;
    if (sent.litres > left) throw wrongField('litres', `Only ${left} L are left to issue.`);
    request.issuedLitres += sent.litres;
    // With 500 L approved, issuing 300 L gives `partially_issued`, and another 200 L gives
    // `issued`. That status is final, because `approvedAt` no longer accepts the request.
    request.status = request.issuedLitres < (request.approvedLitres ?? 0) ? 'partially_issued' : 'issued';
    postCost(call, request, { litres: sent.litres, price: order.unitPrice, date: sent.issued_on, order });
    return reply(call, describe(request), 'Litres issued.');
  });

/**
 * Both origins start the same way: nothing is approved, ordered or issued, and there is no expense
 * until the first issue. The request holds the route record itself, which later supplies the
 * truck, driver and trip.
 */
function newRequest(
  { var: { account } }: Call,
  origin: DieselRequest['origin'],
  route: DieselRequest['route'],
  reason: string,
  litres: number,
): DieselRequest {
  return {
    id: randomUUID(),
    origin,
    route,
    requester: `${account.first_name} ${account.last_name}`,
    reason,
    suggestedLitres: litres,
    created_at: new Date().toISOString(),
    status: 'requested',
    approvedLitres: null,
    issuedLitres: 0,
    orders: [],
    expense_id: null,
  };
}

/** The requests for the signed-in driver's truck. */
function ownRequests({ var: { side, account } }: Call): readonly DieselRequest[] {
  // Requests are matched by the truck of their route, not by who made them. A driver who takes
  // over a truck therefore sees its earlier driver requests too.
  const truck = side.records.trucks.find(({ driver_id }) => driver_id === account.id);
  return side.records.dieselRequests.filter(({ route, origin }) => origin === 'driver' && route.truck_id === truck?.id);
}

/**
 * Both statuses are final. A partially issued request is still running.
 */
function isOver({ status }: DieselRequest): boolean {
  return status === 'issued' || status === 'rejected';
}

/**
 * Drivers get the same facts as the office, with `remainingToIssue` renamed to `remainingLitres`
 * and the reason and creation time added.
 */
function driverRecord(request: DieselRequest) {
  const { remainingToIssue: remainingLitres, ...record } = describe(request);
  return { ...record, remainingLitres, reason: request.reason, createdAt: request.created_at };
}

/**
 * Adds the issued litres to the route's diesel expense. The expense counts as paid, because the supplier's bill is the
 * order.
 */
function postCost(
  call: Call,
  request: DieselRequest,
  issue: { litres: number; price: number; date: string; order: DieselRequest['orders'][number] },
): void {
  const { records } = call.var.side;
  const cost = Math.round(issue.litres * issue.price);
  const description = `Diesel of order ${issue.order.orderNumber}`;
  const payment = { amount_paid: cost, payment_date: issue.date, description };
  // `expense_id` is null before the first issue, so nothing is found and a new expense is made
  // below.
  const before = records.expenses.find(({ id }) => id === request.expense_id);
  if (before) {
    // Later issues raise the same expense. If it holds 300 L for 900,000 and 200 L at 3,000 are
    // added, it becomes 500 L for 1,500,000. The payment covers only the new 600,000.
    const item_number = before.item_number + issue.litres;
    const total_amount = before.total_amount + cost;
    bookExpensePayment(records, { ...before, item_number, total_amount }, payment);
    return;
  }
  const facts = {
    expense_name: 'Diesel',
    expense_type_name: 'Diesel',
    expense_date: issue.date,
    item_number: issue.litres,
    item_price: issue.price,
    total_amount: cost,
    description,
    supplier_id: issue.order.supplier_id,
    supplier_name: issue.order.supplierName,
  };
  // Only the route is passed as a link. The supplier and the type name are in the facts, which win
  // over the nulls that `bookCost` would set.
  const expense = bookCost(call, facts, { route: request.route });
  // Later issues find the expense through this id. Without it, each issue would create another
  // expense.
  request.expense_id = expense.id;
  bookExpensePayment(records, expense, payment);
}

function requestAt(call: Call): DieselRequest {
  return recordAt(call, call.var.side.records.dieselRequests, 'diesel request');
}

/**
 * Guards each step that needs a valid approval. Requested, rejected and fully issued requests are
 * refused by throwing, so callers can use the result directly.
 */
function approvedAt(call: Call): DieselRequest {
  const request = requestAt(call);
  if (request.status === 'approved' || request.status === 'partially_issued') return request;
  throw new Refusal(422, 'This request is not approved.');
}

/**
 * Counts whole orders, including litres that have not been issued yet.
 */
function orderedLitres({ orders }: DieselRequest): number {
  return sumOf(orders, ({ litres }) => litres);
}

/**
 * The remaining litres are worked out on each call, so they can't drift from the counts. Before an
 * approval `approvedLitres` is null and counts as zero, and the result is kept from going below
 * zero.
 */
function describe(request: DieselRequest) {
  const { id, origin, status, route, suggestedLitres, approvedLitres, issuedLitres, orders } = request;
  const ordered = orderedLitres(request);
  return {
    id,
    status,
    origin,
    suggestedLitres,
    approvedLitres,
    orderedLitres: ordered,
    issuedLitres,
    remainingToIssue: Math.max(0, (approvedLitres ?? 0) - issuedLitres),
    remainingToOrder: Math.max(0, (approvedLitres ?? 0) - ordered),
    truckPlate: route.truck_registration_number,
    driverName: route.driver_name,
    tripNumber: route.trip_number,
    routeLabel: route.route_name,
    orders,
  };
}
