import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { CargoJobRecord } from '../records/boards';

type Fields = Readonly<Record<string, unknown>>;

export const cargoJobEndpoints = endpoints()
  .get('/cargo-jobs', (call) => reply(call, { jobs: call.var.side.records.boards.cargoJobs.map(describe) }))
  .get('/cargo-jobs/:id', (call) => withJob(call, () => {}))
  .post('/cargo-jobs', async (call) => {
    const body = await readBody(call);
    const { customers, pickLists, boards } = call.var.side.records;
    const customer = customers.find(({ id }) => id === body.customer_id);
    if (!customer) return refuseFields(call, { customer_id: 'Choose a customer.' });
    const registration = pickLists.registrationNames.find(
      (row) => 'id' in row && row.id === body.contracting_registration_id,
    );
    const job: CargoJobRecord = {
      id: randomUUID(),
      jobNumber: `CJ-${String(boards.cargoJobs.length + 1).padStart(4, '0')}`,
      customerName: customer.customer_name,
      contractingRegistrationName: registration && 'name' in registration ? String(registration.name) : '',
      cargo: textField(body, 'cargo'),
      pickup: textField(body, 'pickup'),
      destination: textField(body, 'destination'),
      unit: textField(body, 'unit'),
      currency: textField(body, 'currency'),
      quantity: Number(body.quantity) || 0,
      charges: [],
      subcontracts: [],
      links: [],
      events: [{ action: 'created', notes: '' }],
    };
    boards.cargoJobs.unshift(job);
    return reply(call, { job: describe(job) });
  })
  .post('/cargo-jobs/:id/charges', (call) => withJob(call, (job, body) => job.charges.push({ amount: costOf(body) })))
  .post('/cargo-jobs/:id/subcontracts', (call) =>
    withJob(call, (job, body) => {
      const { registrationNames } = call.var.side.records.pickLists;
      const registration = registrationNames.find((row) => 'id' in row && row.id === body.registration_id);
      job.subcontracts.push({
        id: randomUUID(),
        registrationName: registration && 'name' in registration ? registration.name : '',
        relationship: body.relationship,
        quantity: Number(body.quantity),
        currency: job.currency,
        amount: costOf(body),
        status: 'agreed',
        payable: body.relationship === 'external_supplier',
      });
    }),
  )
  .post('/cargo-jobs/:id/links', (call) =>
    withJob(call, (job, body) => job.links.push({ id: randomUUID(), kind: body.kind, recordId: body.record_id })),
  )
  .post('/cargo-jobs/:id/customer-invoice', (call) =>
    withJob(call, (job) => {
      if (job.charges.length === 0) return 'There is nothing to invoice yet.';
      job.links.push({ id: randomUUID(), kind: 'invoice', recordId: randomUUID() });
    }),
  )
  .post('/cargo-jobs/:id/subcontracts/:subcontractId/expense', (call) =>
    withJob(call, (job) => job.links.push({ id: randomUUID(), kind: 'expense', recordId: randomUUID() })),
  );

/** Changes a job and answers with it; a sentence says why it can't be. */
async function withJob(call: Call, change: (job: CargoJobRecord, body: Fields) => unknown) {
  const job = call.var.side.records.boards.cargoJobs.find(({ id }) => id === call.req.param('id'));
  if (!job) return refuse(call, 404, 'This cargo job no longer exists.');
  const refusal = change(job, await readBody(call));
  return typeof refusal === 'string' ? refuse(call, 422, refusal) : reply(call, { job: describe(job) });
}

function costOf({ quantity, rate }: Fields): number {
  return (Number(quantity) || 0) * (Number(rate) || 0);
}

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
