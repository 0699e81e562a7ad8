/*
 * Takes mileage stages from request to payment. An eligible or rejected stage can become
 * requested, a decision makes it approved or rejected, and payments make it paid once nothing is
 * outstanding. The request, decide and pay endpoints each check the status before they change the
 * stage in the shared records, so a step taken too early is refused. ownStage and ownRequests
 * shape a stage for its driver, and requestRecord shapes it for those who decide.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, reply } from '../call';
import { amount, day, idIn, oneOf, optional, readFields, recordAt, text, wrongField } from '../fields';
import { type MileageStage, outstandingOf } from '../records/hrMileage';
import { overstayOf } from './driverWaiting';
import { payFromFunds } from './expensePosting';
import { takeSnapshot } from './mileageSetup';

/** Drivers' allowances for the stages of a trip. Drivers request them, HR approves, and Accounts pays. */
export const hrMileageEndpoints = endpoints()
  .get('/mileage/mine', (call) => {
    takeSnapshot(call);
    const { hr } = call.var.side.records;
    const own = hr.employees.find(({ user_id }) => user_id === call.var.account.id);
    // If no employee is linked to the account, own is undefined and matches no stage that has an
    // employee id, so the reply is none.
    const stages = hr.mileage.filter(({ employeeId }) => employeeId === own?.id);
    const [first] = stages;
    if (!first) return reply(call, { status: 'none', stages: [] });
    // The trip's details come from the first stage alone. The truck's open trip number is
    // preferred, and the stage's own number is the fallback.
    const truckPlate = first.truck.registration_number;
    return reply(call, {
      status: 'one',
      trip: { truckPlate, routes: [{ label: first.routeName }] },
      tripNumber: first.truck.open_trip_number ?? first.tripNumber,
      truckPlate,
      driverName: own?.full_name,
      stages: stages.map(ownStage),
      requests: stages.flatMap(ownRequests),
      overstay: overstayOf(call),
    });
  })
  .post('/mileage/stages/:id/request', (call) => {
    const stage = stageAt(call);
    const { hr } = call.var.side.records;
    const own = hr.employees.find(({ user_id }) => user_id === call.var.account.id);
    // Ownership is checked before the status, so a driver who sends another's stage isn't told its
    // status.
    if (stage.employeeId !== own?.id) throw wrongField('id', 'This stage belongs to another driver.');
    if (!mayRequest(stage)) throw wrongField('id', `This stage is ${stage.status}.`);
    stage.status = 'requested';
    return reply(call, ownStage(stage));
  })
  .get('/mileage/requests', (call) => {
    const { id, status } = call.req.query();
    const asked = call.var.side.records.hr.mileage.filter(isRequest);
    // An id takes precedence, and status is then ignored. With neither, the reply holds each stage
    // that counts as a request. A waiting or eligible stage isn't found even by its id, because
    // isRequest has already removed it.
    const rows = asked.filter((stage) => (id ? stage.id === id : !status || stage.status === status));
    return reply(
      call,
      rows.map((stage) => requestRecord(call, stage)),
    );
  })
  .post('/mileage/requests/:id/decide', async (call) => {
    const stage = stageAt(call);
    const { decision, reason } = await readFields(call, {
      decision: oneOf('approved', 'rejected'),
      reason: optional(text),
    });
    // The reason is required because it is kept with the refusal and shown to the driver through
    // ownRequests.
    if (decision === 'rejected' && !reason) throw wrongField('reason', 'Say why the request is rejected.');
    if (stage.status !== 'requested') throw wrongField('decision', `This request is ${stage.status} already.`);
    stage.status = decision;
    // Refusals are added, not replaced. A stage that is rejected, requested again and then
    // approved still has its first refusal in the driver's list.
    if (decision === 'rejected') stage.refusals.push({ id: randomUUID(), reason: reason ?? '' });
    return reply(call, requestRecord(call, stage));
  })
  .post('/mileage/requests/:id/supplier', async (call) => {
    const stage = stageAt(call);
    const { suppliers } = call.var.side.records;
    const { new_supplier_id } = await readFields(call, { new_supplier_id: idIn(suppliers), reason: text });
    stage.supplierId = new_supplier_id;
    return reply(call, requestRecord(call, stage));
  })
  .get('/mileage/requests/:id/preview', (call) => {
    const stage = stageAt(call);
    const { suppliers } = call.var.side.records;
    const isPayable = stage.status === 'approved';
    return reply(call, {
      driverId: driverOf(call, stage),
      truckPlate: stage.truck.registration_number,
      tripId: stage.tripNumber,
      routeLabel: stage.routeName,
      stageName: stage.name,
      amount: stage.amount,
      supplierId: suppliers.find(({ id }) => id === stage.supplierId)?.supplier_name,
      expenseTypeName: 'Driver mileage',
      evidenceLabel: 'GPS seen at the stage',
      paymentStatus: stage.status,
      blocked: !isPayable && stage.status !== 'paid',
      blockReason: isPayable ? null : 'Approve this request first.',
    });
  })
  .post('/mileage/requests/:id/pay', async (call) => {
    const stage = stageAt(call);
    const sent = await readFields(call, { payment_date: day, amount: optional(amount) });
    const open = outstandingOf(stage);
    const last = stage.payments.at(-1);
    // Paying a settled stage again returns its last payment and books nothing. This must come
    // before the check for approved, which a paid stage would fail.
    if (stage.status === 'paid') {
      return reply(call, { duplicate: true, amount: last?.amount, outstanding: 0, reference: last?.reference });
    }
    if (stage.status !== 'approved') throw wrongField('id', 'Approve this request first.');
    // Days are text such as 2026-03-21, so comparing the text compares the dates. Today is
    // accepted.
    if (sent.payment_date > businessDay()) throw wrongField('payment_date', 'The payment date is in the future.');
    // Without an amount, the whole outstanding sum is paid. With 30,000 open, sending nothing pays
    // 30,000, sending 10,000 leaves the stage approved for a later payment, and sending 40,000 is
    // refused.
    const paid = sent.amount ?? open;
    if (paid > open) throw wrongField('amount', `Only TZS ${open} is outstanding.`);
    const allowance = { expense: { expense_name: stage.name, supplier_id: stage.supplierId }, amount: paid };
    // The money is taken before the stage records the payment. If this throws, the stage keeps its
    // payments and status as they were.
    payFromFunds(call.var.side.records, [allowance], sent.payment_date, 'amount');
    // The number is one more than the payments so far, so the reference must be made before the
    // push. For a stage whose id begins with 4be17a, the first payment is MIL-4be17a-1 and the
    // second MIL-4be17a-2.
    const reference = `MIL-${stage.id.slice(0, 6)}-${stage.payments.length + 1}`;
    stage.payments.push({ amount: paid, paidOn: sent.payment_date, reference });
    if (outstandingOf(stage) === 0) stage.status = 'paid';
    return reply(call, { duplicate: false, amount: paid, outstanding: outstandingOf(stage), reference });
  });

function stageAt(call: Call): MileageStage {
  return recordAt(call, call.var.side.records.hr.mileage, 'mileage request');
}

/**
 * Waiting and eligible are the statuses before a driver has asked. A rejected stage still counts
 * as a request.
 */
function isRequest({ status }: MileageStage): boolean {
  return status !== 'waiting' && status !== 'eligible';
}

function driverOf({ var: { side } }: Call, { employeeId }: MileageStage): string | undefined {
  return side.records.hr.employees.find(({ id }) => id === employeeId)?.full_name;
}

/**
 * Rejected is included so that a driver can ask again after a refusal.
 */
function mayRequest({ status }: MileageStage): boolean {
  return status === 'eligible' || status === 'rejected';
}

/**
 * Returns the current request, if there is one, followed by a row for each refusal. A stage that
 * was refused once and requested again gives two rows. While it is rejected it gives its refusals
 * alone, because the latest of them already stands for that request.
 */
function ownRequests(stage: MileageStage) {
  const { id, name, amount: entitlement, status, refusals } = stage;
  const request = { stageId: id, kind: 'mileage', name, amount: entitlement, approved_amount: 0, paid_amount: 0 };
  // The refusal brings its own id and reason. The current request's id is made from the stage's id
  // with a prefix, so the two kinds of row don't share ids.
  const refused = refusals.map((refusal) => ({ ...request, ...refusal, status: 'rejected' }));
  if (!isRequest(stage) || status === 'rejected') return refused;
  const { approved, paid } = ownStage(stage);
  return [{ ...request, id: `asked-${id}`, status, approved_amount: approved, paid_amount: paid }, ...refused];
}

function ownStage(stage: MileageStage) {
  const { id, name, location, amount: entitlement, status, payments } = stage;
  const paid = payments.reduce((sum, payment) => sum + payment.amount, 0);
  // Paid must count as approved here, or the approved sum would fall back to 0 with the last
  // payment. For an approved stage of 50,000 with 20,000 paid, the result is 50,000 approved and
  // 30,000 outstanding. Before approval both are 0.
  const isApproved = status === 'approved' || status === 'paid';
  return {
    id,
    name,
    location,
    entitlement,
    status,
    display: { waiting: 'Not reached yet', eligible: 'Due now' }[String(status)] ?? status,
    requested: isRequest(stage) ? entitlement : 0,
    approved: isApproved ? entitlement : 0,
    paid,
    outstanding: isApproved ? entitlement - paid : 0,
    action: {
      canRequest: mayRequest(stage),
      reason: status === 'waiting' ? 'The truck has not reached this stage.' : '',
    },
  };
}

function requestRecord(call: Call, stage: MileageStage) {
  return {
    id: stage.id,
    status: stage.status,
    stage_name: stage.name,
    amount: stage.amount,
    driver_employee_id: stage.employeeId,
    registration_number: stage.truck.registration_number,
    trip_id: stage.tripNumber,
    evidence: {
      driver: driverOf(call, stage),
      truck: stage.truck.registration_number,
      trip: stage.tripNumber,
      location: stage.location,
      freshness: 'Fresh',
    },
  };
}
