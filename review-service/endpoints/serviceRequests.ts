/*
 * Lets drivers request service for their truck and follow its jobs. A driver opens a request, adds
 * jobs, submits it, and later confirms each job that the mechanic has finished or sends it back.
 * The handlers find requests through `ownRequests`, so a driver reaches only their own, and they
 * answer with `describe`, which adds the status, the counts and the labels for the screen. The
 * request objects are changed in place, so the stored records change with them.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { flag, oneOf, optional, orElse, readFields, recordAt, recordIn, text, wrongField } from '../fields';
import type { ServiceJob, ServiceRequest } from '../records/maintenance';

/** Drivers' wishes for their truck's next service. The workshop updates the status of each job. */
export const serviceRequestEndpoints = endpoints()
  .get('/fleet/service-requests', (call) => reply(call, ownRequests(call).map(describe)))
  .post('/fleet/service-requests', async (call) => {
    const { account, side } = call.var;
    const { trucks, maintenance } = side.records;
    const { id, truck_id: truck } = await readFields(call, { id: optional(text), truck_id: recordIn(trucks) });
    if (truck.driver_id !== account.id) throw wrongField('truck_id', 'This is not your truck.');
    // If the id belongs to one of the driver's requests, that request is returned and no second
    // one is made. A new request gets its id from the server, not from the caller.
    const known = ownRequests(call).find((request) => request.id === id);
    if (known) return reply(call, describe(known));
    // The number is taken before the request is added: the first gets SVC-201, the third SVC-203.
    // It counts the requests of all drivers, so it stays unique only as long as none are removed.
    const request: ServiceRequest = {
      id: randomUUID(),
      reference: `SVC-${201 + maintenance.serviceRequests.length}`,
      driver_id: account.id,
      driverName: `${account.first_name} ${account.last_name}`,
      truck_id: truck.id,
      truckPlate: truck.registration_number,
      createdAt: new Date().toISOString(),
      submittedAt: null,
      jobs: [],
    };
    maintenance.serviceRequests.unshift(request);
    return reply(call, describe(request));
  })
  .post('/fleet/service-requests/:id/items', async (call) => {
    const request = requestAt(call);
    const sent = await readFields(call, { description: text, urgency: oneOf('normal', 'urgent', 'safety') });
    // Jobs can still be added after submission; the flag marks them as late additions.
    request.jobs.push({ id: randomUUID(), ...sent, step: 'requested', addedAfterSubmit: request.submittedAt !== null });
    return reply(call, describe(request));
  })
  .post('/fleet/service-requests/:id/submit', (call) => {
    const request = requestAt(call);
    if (request.submittedAt) return refuse(call, 422, 'This request was already submitted.');
    // A request needs at least one job before submission, and the submission time is set only
    // once.
    if (request.jobs.length === 0) return refuse(call, 422, 'Add a job first.');
    request.submittedAt = new Date().toISOString();
    return reply(call, describe(request));
  })
  .post('/fleet/service-requests/:id/items/:job/driver-confirm', async (call) => {
    const request = requestAt(call);
    const job = recordAt(call, request.jobs, 'job', 'job');
    // A job can be confirmed or rejected only in this step, so a second confirmation of the same
    // job is refused.
    if (job.step !== 'work_completed') return refuse(call, 422, 'The mechanic has not finished this job.');
    const { resolved, reason } = await readFields(call, { resolved: flag, reason: orElse(text, '') });
    if (!resolved && !reason) throw wrongField('reason', "Enter why the job isn't fixed.");
    // A rejected job goes back to work and must be finished again before the driver can confirm
    // it.
    job.step = resolved ? 'driver_confirmed' : 'assigned_in_progress';
    return reply(call, describe(request));
  });

/**
 * The filter makes a new list but keeps the same request objects. New requests must therefore be
 * added to the stored list, not to this one.
 */
function ownRequests({ var: { account, side } }: Call): readonly ServiceRequest[] {
  return side.records.maintenance.serviceRequests.filter(({ driver_id }) => driver_id === account.id);
}

/**
 * Searches only the driver's own requests, so another driver's request is treated like one that
 * doesn't exist.
 */
function requestAt(call: Call): ServiceRequest {
  return recordAt(call, ownRequests(call), 'request');
}

/**
 * The type demands an entry for every step, so a new step doesn't compile until it has its words
 * here. Only a job that the driver confirmed shows a ticked box.
 */
const STEP_WORDS: Readonly<Record<ServiceJob['step'], readonly [tick: string, en: string, sw: string]>> = {
  requested: ['☐', 'Requested', 'Imeombwa'],
  assigned_in_progress: ['☐', 'In progress', 'Inafanyika'],
  work_completed: ['☐', 'Work completed', 'Kazi imefanyika'],
  driver_confirmed: ['☑', 'Driver confirmed', 'Dereva amethibitisha'],
};

/**
 * Takes `jobs` out of the request and returns them as `items`. With three jobs, one of them
 * confirmed, the label is "1 of 3 completed" and 2 remain. A job that only the mechanic has
 * finished still counts as remaining.
 */
function describe({ jobs, ...request }: ServiceRequest) {
  const done = jobs.filter(({ step }) => step === 'driver_confirmed').length;
  return {
    ...request,
    status: request.submittedAt ? 'submitted' : 'draft',
    checklist: { label: `${done} of ${jobs.length} completed`, remaining: jobs.length - done },
    items: jobs.map((job, index) => {
      const [tick, en, sw] = STEP_WORDS[job.step];
      return {
        ...job,
        sequence: index + 1,
        stepLabel: { tick, en, sw },
        canDriverTick: job.step === 'work_completed',
        mechanicCompleted: ['work_completed', 'driver_confirmed'].includes(job.step),
        driverConfirmed: job.step === 'driver_confirmed',
      };
    }),
  };
}
