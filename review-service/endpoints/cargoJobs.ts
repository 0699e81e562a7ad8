/*
 * Keeps cargo jobs with their charges, subcontracts and links to other records. Handlers find the
 * job with jobAt, add to its lists in place and reply with describe, which works out the remaining
 * quantity and the margin again from those lists. The totals aren't stored, so a change to a list
 * needs no second update.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, currency, idIn, oneOf, optional, readFields, recordAt, recordIn, text } from '../fields';
import type { CargoJobRecord } from '../records/boards';

/**
 * Shared by charges and subcontracts, so both calculate their amount as quantity times rate.
 */
const COST = { quantity: amount, rate: amount };

export const cargoJobEndpoints = endpoints()
  .get('/cargo-jobs', (call) => reply(call, { jobs: call.var.side.records.boards.cargoJobs.map(describe) }))
  .get('/cargo-jobs/:id', (call) => reply(call, { job: describe(jobAt(call)) }))
  .post('/cargo-jobs', async (call) => {
    const { customers, pickLists, boards } = call.var.side.records;
    // The customer and the registration are taken out of the rest because they arrive as whole
    // records. Only their names are stored, and the remaining fields are spread into the job as
    // they are.
    const {
      customer_id: customer,
      contracting_registration_id: registration,
      ...sent
    } = await readFields(call, {
      customer_id: recordIn(customers),
      contracting_registration_id: recordIn(pickLists.registrationNames),
      cargo: text,
      pickup: text,
      destination: text,
      unit: text,
      currency,
      quantity: amount,
    });
    // The number is one more than the count of jobs, filled to four digits: with 4 jobs the next
    // is CJ-0005. The lists start empty, which describe shows as no revenue and the full quantity
    // remaining.
    const job: CargoJobRecord = {
      id: randomUUID(),
      jobNumber: `CJ-${String(boards.cargoJobs.length + 1).padStart(4, '0')}`,
      customerName: customer.customer_name,
      contractingRegistrationName: registration.name,
      ...sent,
      charges: [],
      subcontracts: [],
      links: [],
      events: [{ action: 'created', notes: '' }],
    };
    boards.cargoJobs.unshift(job);
    return reply(call, { job: describe(job) });
  })
  .post('/cargo-jobs/:id/charges', async (call) => {
    const job = jobAt(call);
    const { quantity, rate } = await readFields(call, { kind: text, ...COST });
    job.charges.push({ amount: quantity * rate });
    return reply(call, { job: describe(job) });
  })
  .post('/cargo-jobs/:id/subcontracts', async (call) => {
    const job = jobAt(call);
    const { pickLists, suppliers } = call.var.side.records;
    const sent = await readFields(call, {
      registration_id: recordIn(pickLists.registrationNames),
      relationship: oneOf('external_supplier', 'internal_unit'),
      supplier_id: optional(idIn(suppliers)),
      ...COST,
    });
    // Takes the job's currency, because describe subtracts these amounts from the charges without
    // converting them. Only an external supplier makes the subcontract payable.
    job.subcontracts.push({
      id: randomUUID(),
      registrationName: sent.registration_id.name,
      relationship: sent.relationship,
      quantity: sent.quantity,
      currency: job.currency,
      amount: sent.quantity * sent.rate,
      status: 'agreed',
      payable: sent.relationship === 'external_supplier',
    });
    return reply(call, { job: describe(job) });
  })
  .post('/cargo-jobs/:id/links', async (call) => {
    const job = jobAt(call);
    const { kind, record_id: recordId } = await readFields(call, { kind: text, record_id: text });
    job.links.push({ id: randomUUID(), kind, recordId });
    return reply(call, { job: describe(job) });
  })
  .post('/cargo-jobs/:id/customer-invoice', (call) => {
    const job = jobAt(call);
    // Without charges there is no revenue to bill, so the request is refused before a link is
    // added.
    if (job.charges.length === 0) return refuse(call, 422, 'There is nothing to invoice yet.');
    job.links.push({ id: randomUUID(), kind: 'invoice', recordId: randomUUID() });
    return reply(call, { job: describe(job) });
  })
  .post('/cargo-jobs/:id/subcontracts/:subcontractId/expense', (call) => {
    const job = jobAt(call);
    // Called only for its check that the subcontract belongs to this job; the record it returns
    // isn't used.
    recordAt(call, job.subcontracts, 'subcontract', 'subcontractId');
    job.links.push({ id: randomUUID(), kind: 'expense', recordId: randomUUID() });
    return reply(call, { job: describe(job) });
  });

function jobAt(call: Call): CargoJobRecord {
  return recordAt(call, call.var.side.records.boards.cargoJobs, 'cargo job');
}

/**
 * Works out the figures on a copy and leaves the job unchanged. For a job of 30 with a charge of
 * 30 x 100 and a subcontract of 20 x 80, revenue is 3,000, costs are 1,600, the margin is 1,400
 * and 10 remain. Empty lists add up to 0.
 */
function describe(job: CargoJobRecord) {
  const sum = (amounts: readonly { readonly amount: number }[]) => amounts.reduce((all, { amount }) => all + amount, 0);
  const revenue = sum(job.charges);
  const subcontracts = sum(job.subcontracts);
  const given = job.subcontracts.reduce((all, { quantity }) => all + Number(quantity), 0);
  const costs = { clearingCosts: 0, subcontractCosts: subcontracts, ownFleetCosts: 0 };
  return {
    ...job,
    remainingQuantity: job.quantity - given,
    margins: [{ currency: job.currency, customerRevenue: revenue, ...costs, margin: revenue - subcontracts }],
  };
}
