/*
 * Handles the costs that clerks enter for a supplier and truck, from draft to posted expense, and
 * the payment and transfer requests around them. A line goes from draft to waiting for approval,
 * then is either posted through `postLine` or rejected, after which it can be submitted again.
 * Posting books the cost and may open a payment request, which has its own approval and
 * settlement. Transfers between suppliers follow a separate path that ends in
 * `moveApprovedTransfer`. The handlers share the record lists of `call.var.side` and change the
 * stored objects in place. Status guards such as `lineAt` run before a decision, so a step can't
 * be taken twice.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import {
  amount,
  day,
  idIn,
  oneOf,
  optional,
  quantity,
  readFields,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { moveFunds } from '../funds';
import { sumOf } from '../listPages';
import { wasSent } from '../payoutProvider';
import type { PaymentRequest } from '../records/paymentRequests';
import { lifecycleOf, postedExpenseOf, type StaffExpenseLine, type TransferRequest } from '../records/staffExpenses';
import { movementsOfTransfer } from '../records/supplierMovements';
import { bookRequestPayment, outstandingOf, requestPayment } from '../requestPayments';
import { suppliersFor, trucksFor } from '../rights';
import { bookCost } from './costBooking';
import { pay } from './expensePosting';

/** Supplier costs that clerks enter, and their requests for payments and transfers. */
export const staffExpenseEndpoints = endpoints()
  .get('/staff-expenses', (call) => {
    // The waiting count and total come from all lines the caller may see, before the status
    // filter. They therefore stay the same whichever tab the caller asks for.
    const own = ownOf(call, call.var.side.records.staffExpenses.lines);
    const waiting = own.filter(({ status }) => status === 'waiting_approval');
    const wanted = call.req.query('status');
    const lines = own.map((line) => describeLine(call, line));
    // The filter compares the query with `lifecycle`, not with the stored status, because a posted
    // line can go through further stages that only the lifecycle tells apart.
    return reply(call, {
      items: wanted ? lines.filter(({ lifecycle }) => lifecycle === wanted) : lines,
      waiting: { count: waiting.length, total: sumOf(waiting, ({ line_total }) => line_total) },
    });
  })
  .get('/staff-expenses/inbox', (call) => {
    const { paymentRequests, staffExpenses } = call.var.side.records;
    const payments = paymentRequests.filter(({ type }) => type === 'supplier_payment');
    // `ownOf` needs a `requester_id` on the row itself, while a payment request keeps it nested
    // under `requester`. Each request is wrapped for the check and unwrapped again below.
    const own = ownOf(
      call,
      payments.map((request) => ({ request, requester_id: request.requester.id })),
    );
    return reply(call, {
      payment_requests: own.map(({ request }) => describePayment(call, request)),
      transfer_requests: ownOf(call, staffExpenses.transfers),
    });
  })
  .get('/staff-expenses/suppliers', (call) => reply(call, suppliersFor(call)))
  .get('/staff-expenses/vehicles', (call) => reply(call, trucksFor(call)))
  .get('/staff-expenses/trucks/:id/open-routes', (call) => {
    // The truck is looked up among those the caller has rights to, not in the full list.
    const truck = recordAt(call, trucksFor(call), 'truck');
    const open = call.var.side.records.routes.filter((one) => one.truck_id === truck.id && one.status === 'open');
    return reply(call, {
      routes: open.map(({ id, route_number, route_name, trip_number, status }) => ({
        id,
        label: `${route_number} · ${route_name}`,
        trip_reference: trip_number,
        route_status: status,
      })),
      none_open_message: open.length > 0 ? '' : `${truck.registration_number} has no open route.`,
    });
  })
  .post('/staff-expenses', async (call) => {
    const { staffExpenses, routes, expenseTypes } = call.var.side.records;
    const sent = await readFields(call, {
      request_id: optional(text),
      supplier_id: recordIn(suppliersFor(call)),
      truck_id: recordIn(trucksFor(call)),
      route_id: optional(recordIn(routes)),
      item_description: text,
      quantity: amount,
      unit_price: quantity,
      expense_date: day,
      charge_to: oneOf('trip', 'indirect'),
      entry_intent: oneOf('expense_only', 'expense_and_pay'),
      currency: text,
      requested_payment_amount: optional(quantity),
      expense_type_id: optional(recordIn(expenseTypes)),
      client_request_id: text,
    });
    // `recordIn` yields the whole record under the name of the id field, hence the renaming. The
    // ids and names stored below are read from these records.
    const { supplier_id: supplier, truck_id: truck, route_id: route, charge_to, expense_type_id: type } = sent;
    // A trip cost must name a route of the same truck. A missing route also fails here, since
    // undefined never equals the truck's id. For an indirect cost the route may be left out.
    if (charge_to === 'trip' && route?.truck_id !== truck.id) throw wrongField('route_id', 'Choose an open route.');
    const { id: requester_id, first_name, last_name } = call.var.account;
    // Names of the supplier, truck and route are copied into the line, so it keeps them as they
    // were on entry. The total is rounded to a whole number: 2.5 at 1001 gives 2502.5, stored as
    // 2503. `requested_payment` is 0 unless the clerk chose to pay and gave an amount, and 0 later
    // tells `postLine` to request nothing. Lines entered with the same `request_id` are submitted
    // together; without one, the line gets a request of its own.
    const line: StaffExpenseLine = {
      id: randomUUID(),
      request_id: sent.request_id ?? randomUUID(),
      requester_id,
      requester_name: `${first_name} ${last_name}`,
      item_description: sent.item_description,
      supplier_id: supplier.id,
      supplier_name: supplier.supplier_name,
      expense_date: sent.expense_date,
      quantity: sent.quantity,
      unit_price: sent.unit_price,
      line_total: Math.round(sent.quantity * sent.unit_price),
      currency: sent.currency,
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      charge_to,
      route_id: route?.id ?? null,
      route_label: route ? `${route.route_number} · ${route.route_name}` : '',
      expense_type_name: type?.type_name ?? null,
      requested_payment: sent.entry_intent === 'expense_and_pay' ? (sent.requested_payment_amount ?? 0) : 0,
      created_at: new Date().toISOString(),
      status: 'draft',
      reject_reason: '',
      posted_expense_id: null,
    };
    staffExpenses.lines.unshift(line);
    return reply(call, describeLine(call, line), 'Draft saved.');
  })
  .post('/staff-expenses/requests/:id/submit', (call) => {
    const { lines } = call.var.side.records.staffExpenses;
    const ofRequest = ownOf(call, lines).filter(({ request_id }) => request_id === call.req.param('id'));
    // Rejected lines are included, so a corrected request can go back for approval. Lines already
    // waiting or posted are left as they are. With none open the call is refused instead of
    // reporting a success that changed nothing.
    const open = ofRequest.filter(({ status }) => status === 'draft' || status === 'rejected');
    if (open.length === 0) return refuse(call, 422, 'This request has no line to submit.');
    for (const line of open) line.status = 'waiting_approval';
    return reply(call, { banner: 'Each cost is approved separately.' });
  })
  .post('/staff-expenses/payment-requests', async (call) => {
    const { records } = call.var.side;
    const { paymentRequests, staffExpenses, suppliers, bankAccounts } = records;
    const sent = await readFields(call, {
      staff_expense_entry_id: recordIn(ownOf(call, staffExpenses.lines)),
      amount,
      payout_channel: oneOf('mobile_money', 'bank', 'internal'),
      payment_intent: oneOf('request_payment'),
      funding_method: oneOf('supplier_available_funds', 'bank', 'cash', 'selcom_disbursement'),
      funding_source_id: optional(idIn([...suppliers, ...bankAccounts])),
      payment_amount: optional(amount),
      payment_date: optional(day),
      client_request_id: text,
    });
    // Payment can only be requested for a cost that is already booked, because the request hangs
    // on the expense and its unpaid amount, not on the clerk's line.
    const expense = postedExpenseOf(sent.staff_expense_entry_id, records.expenses);
    if (!expense) return refuse(call, 422, 'The cost is not posted yet.');
    const asked = paymentRequests.filter(({ expense_id }) => expense_id === expense.id);
    // What earlier requests still have outstanding is reserved and can't be asked for again. With
    // 100000 unpaid and 30000 outstanding in earlier requests, 70000 is left: asking for 70000
    // passes and 70001 is refused.
    const left = expense.unpaid_amount - sumOf(asked, (request) => outstandingOf(records, request));
    if (sent.amount > left) throw wrongField('amount', `Only ${left} of this expense can still be requested.`);
    const request = requestPayment(call, expense, { approved_amount: sent.amount });
    return reply(call, describePayment(call, request), 'Payment requested.');
  })
  .post('/staff-expenses/payment-requests/:id/approve', (call) => {
    const request = waitingPaymentAt(call);
    // Approval only sets the flag. The money moves at settlement, which refuses a request without
    // it.
    request.is_approved = true;
    return reply(call, { banner: 'The payment is authorised. No money moved.' });
  })
  .post('/staff-expenses/payment-requests/:id/reject', async (call) => {
    const request = waitingPaymentAt(call);
    // The body is read before the request is stopped, so a body that fails the check leaves the
    // request waiting.
    await readFields(call, { reason: text });
    request.stopped = 'rejected';
    return reply(call, { banner: 'The payment request was rejected.' });
  })
  .post('/staff-expenses/payment-requests/:id/settle', async (call) => {
    const { records } = call.var.side;
    const request = recordAt(call, records.paymentRequests, 'payment request');
    const sent = await readFields(call, {
      payment_date: optional(day),
      funding: optional(oneOf('supplier_available_funds')),
    });
    // Without a payment date the settlement counts for the current business day.
    const date = sent.payment_date ?? businessDay();
    const owed = outstandingOf(records, request);
    // Three cases end here: the request isn't approved, it already went out through the payout
    // provider, or nothing is outstanding. The last one keeps a second settlement from paying a
    // fully paid request again.
    if (!request.is_approved || wasSent(request) || owed <= 0) return refuse(call, 422, 'There is nothing to settle.');
    const supplier = records.suppliers.find(({ id }) => id === request.supplier_id);
    if (!supplier) return refuse(call, 422, 'This request has no supplier.');
    const { currency, purpose } = request;
    // The whole outstanding amount is taken from the supplier's own funds. `owed` was worked out
    // before either call, so the payment and its booking on the request carry the same amount and
    // date.
    pay(records, [{ source: supplier, amount: owed, currency, date, purpose }], 'amount');
    bookRequestPayment(records, request, owed, date);
    return reply(call, { banner: 'The settlement is recorded. Nothing was sent through Selcom.' });
  })
  .post('/staff-expenses/transfers', async (call) => {
    const own = suppliersFor(call);
    const sent = await readFields(call, {
      from_supplier_id: recordIn(own),
      to_supplier_id: recordIn(own),
      amount,
      reason: text,
      channel: oneOf('internal', 'selcom'),
      client_request_id: text,
    });
    const { from_supplier_id: from, to_supplier_id: to, reason, channel } = sent;
    // Both fields hold records found in the one list `own`, so comparing the objects is enough to
    // detect the same supplier.
    if (from === to) throw wrongField('to_supplier_id', 'Choose a different supplier to receive the money.');
    const { id: requester_id, first_name, last_name } = call.var.account;
    // This only stores the wish to move money. No balance changes until the transfer is approved,
    // and the currency is fixed to shillings.
    const transfer: TransferRequest = {
      id: randomUUID(),
      requester_id,
      requester_name: `${first_name} ${last_name}`,
      from_supplier_id: from.id,
      from_supplier_name: from.supplier_name,
      to_supplier_id: to.id,
      to_supplier_name: to.supplier_name,
      amount: sent.amount,
      currency: 'TZS',
      channel,
      reason,
      created_at: new Date().toISOString(),
      status: 'waiting_approval',
    };
    call.var.side.records.staffExpenses.transfers.unshift(transfer);
    return reply(call, transfer, 'Transfer requested.');
  })
  .post('/staff-expenses/transfers/:id/approve', (call) => {
    const transfer = waitingTransferAt(call);
    // The status is set inside this call, after any money has moved.
    moveApprovedTransfer(call, transfer);
    return reply(call, { banner: 'The transfer is approved.' });
  })
  .post('/staff-expenses/transfers/:id/reject', async (call) => {
    const transfer = waitingTransferAt(call);
    // Read before the status changes, so that a refused body leaves the transfer open for a
    // decision.
    await readFields(call, { reason: text });
    transfer.status = 'rejected';
    return reply(call, { banner: 'The transfer was rejected.' });
  })
  .post('/staff-expenses/:id/submit', (call) => {
    // A rejected line may be submitted again, just like a fresh draft.
    const line = lineAt(call, 'draft', 'rejected');
    line.status = 'waiting_approval';
    return reply(call, {});
  })
  .post('/staff-expenses/:id/approve', (call) => {
    const line = lineAt(call, 'waiting_approval');
    postLine(call, line);
    return reply(call, { banner: 'The cost is recorded. Its payment needs a separate request.' });
  })
  .post('/staff-expenses/:id/reject', async (call) => {
    const line = lineAt(call, 'waiting_approval');
    // The reason is stored on the line for the clerk, and is read first so that no line is
    // rejected without a valid one.
    const { reason } = await readFields(call, { reason: text });
    line.status = 'rejected';
    line.reject_reason = reason;
    return reply(call, { banner: 'The cost goes back to the person who entered it.' });
  });

/** Books an approved line as a cost, and requests its payment if the clerk asked for it. */
export function postLine(call: Call, line: StaffExpenseLine): void {
  // An indirect cost has null as its `route_id`, which matches no route, so `bookCost` then gets
  // undefined.
  const route = call.var.side.records.routes.find(({ id }) => id === line.route_id);
  // The total is the one stored at entry, not worked out anew, so the booked cost equals what the
  // approver saw.
  const facts = {
    expense_name: line.item_description,
    expense_type_name: line.expense_type_name,
    expense_date: line.expense_date,
    item_number: line.quantity,
    item_price: line.unit_price,
    total_amount: line.line_total,
    description: line.item_description,
    supplier_id: line.supplier_id,
    supplier_name: line.supplier_name,
    truck_id: line.truck_id,
    truck_registration_number: line.truck_registration_number,
  };
  // Booking comes first because the line needs the new expense's id. If it throws, the line keeps
  // waiting and can be approved again.
  const expense = bookCost(call, facts, { route });
  line.status = 'posted';
  line.posted_expense_id = expense.id;
  if (line.requested_payment > 0) {
    // The clerk who entered the line is named as the requester, not the approver who triggers
    // this. That way `ownOf` shows the payment request in the clerk's inbox.
    const requester = { id: line.requester_id, role: 'Supplier Expense Entry' };
    requestPayment(call, expense, { approved_amount: line.requested_payment, requester });
  }
}

/** Moves the money of an approved transfer, unless Selcom does. */
export function moveApprovedTransfer(call: Call, transfer: TransferRequest): void {
  const { records } = call.var.side;
  if (transfer.channel === 'internal') {
    // Taken once, so that the movements and the transfer record below carry the same day even
    // around midnight.
    const date = businessDay();
    // The funds move before the transfer is recorded and its status set. If this throws, neither
    // of those happens and the transfer is still waiting.
    moveFunds(records, movementsOfTransfer({ ...transfer, date }));
    const { from_supplier_id, from_supplier_name, to_supplier_id, to_supplier_name, reason } = transfer;
    records.balanceTransfers.unshift({
      id: randomUUID(),
      from_supplier_id,
      from_supplier_name,
      to_supplier_id,
      to_supplier_name,
      amount: transfer.amount,
      date,
      description: reason,
      created_at: new Date().toISOString(),
    });
  }
  // An internal transfer is finished at once. One through Selcom is only approved here, with no
  // movement booked.
  transfer.status = transfer.channel === 'internal' ? 'settled' : 'approved';
}

/** Users who can only enter costs see their own. All others see everything. */
function ownOf<Row extends { readonly requester_id: string }>(call: Call, rows: readonly Row[]): readonly Row[] {
  const { id, role_names } = call.var.account;
  // One further role is enough to see everything. An account without roles sees only its own rows,
  // because `every` is true for an empty list.
  return role_names.every((role) => role === 'Supplier Expense Entry')
    ? rows.filter((row) => row.requester_id === id)
    : rows;
}

/**
 * Finds the line named in the path and checks that it is in one of the given statuses. A clerk's
 * search covers only their own lines. It throws instead of returning a refusal, so the handlers
 * can use the result without another check.
 */
function lineAt(call: Call, ...statuses: readonly StaffExpenseLine['status'][]): StaffExpenseLine {
  const line = recordAt(call, ownOf(call, call.var.side.records.staffExpenses.lines), 'expense line');
  if (!statuses.includes(line.status)) throw new Refusal(422, 'This cost was already submitted, approved or rejected.');
  return line;
}

/**
 * A request counts as waiting while it is neither approved nor stopped. Both decisions pass
 * through here, so an approved request can't be rejected afterwards, nor the reverse.
 */
function waitingPaymentAt(call: Call): PaymentRequest {
  const request = recordAt(call, call.var.side.records.paymentRequests, 'payment request');
  if (request.is_approved || request.stopped) throw new Refusal(422, 'This payment was already approved or rejected.');
  return request;
}

/**
 * Returns the stored transfer itself, so the status set by the handlers is kept.
 */
function waitingTransferAt(call: Call): TransferRequest {
  const transfer = recordAt(call, call.var.side.records.staffExpenses.transfers, 'transfer request');
  if (transfer.status !== 'waiting_approval') throw new Refusal(422, 'This transfer was already approved or rejected.');
  return transfer;
}

function describeLine(call: Call, line: StaffExpenseLine) {
  const { expenses } = call.var.side.records;
  // Worked out from the current expenses on each call, so a payment shows up without any change to
  // the line.
  const lifecycle = lifecycleOf(line, expenses);
  const isPosted = line.status === 'posted';
  // Once posted, the line shows its lifecycle as status, because the stored value stays `posted`
  // whatever is paid. Before that, `posted_expense_kind` is left out entirely, as spreading false
  // adds nothing, and `unpaid_amount` is undefined while no expense is found.
  return {
    ...line,
    status: isPosted ? lifecycle : line.status,
    lifecycle,
    banner: '',
    ...(isPosted && { posted_expense_kind: line.charge_to === 'trip' ? 'route' : 'indirect' }),
    unpaid_amount: postedExpenseOf(line, expenses)?.unpaid_amount,
    requester_employee_code: 'EMP-0113',
    requester_assignment_label: 'Head office',
  };
}

function describePayment(call: Call, request: PaymentRequest) {
  const { records } = call.var.side;
  const requester = records.accounts.find(({ id }) => id === request.requester.id);
  // The order of the status tests matters: a stop wins over an approval, and the outstanding
  // amount counts only once approved. An approved request with 500 left is `authorised`, with 0
  // left `paid`. `payment_state` looks at the payout provider alone, so it can differ from the
  // status. If the requester has no account, the payee's name stands in.
  return {
    id: request.id,
    supplier_name: request.payee,
    amount: request.approved_amount,
    currency: request.currency,
    status: request.stopped
      ? request.stopped
      : !request.is_approved
        ? 'waiting_approval'
        : outstandingOf(records, request) > 0
          ? 'authorised'
          : 'paid',
    payment_state: wasSent(request) ? (request.payment?.state === 'pending' ? 'processing' : 'paid') : 'unpaid',
    created_by: requester ? `${requester.first_name} ${requester.last_name}` : request.payee,
    posted_expense_id: request.expense_id ?? request.reference,
  };
}
