import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { findOrSendRequest, unansweredRequestMessage } from '@/core/requests/sendRequestOnce';
import type { ViewModel } from '@/core/view-models/viewModel';

import type { ServiceRequestProps } from '../driverPanels';
import { confirmServiceJob } from './confirmServiceJob';
import {
  createDriverServiceInternals,
  type DriverServiceState,
  SERVICE_REQUESTS_PATH,
  type ServiceJobDraft,
  serviceJobsPath,
} from './driverServiceInternals';
import { createServiceJobDraftStorage } from './serviceJobDraftStorage';
import {
  type FleetServiceRequest,
  findJobsByDescription,
  isJobInAnswer,
  isServiceRequestSubmitted,
  serviceRequestKey,
} from './serviceRequest';

/** Only one change at a time, because all of them change the same request. */
const CHANGE = 'change';

export interface DriverServiceViewModel extends ViewModel<DriverServiceState> {
  /** Restores the job that the driver was typing. Call this again with the trip's id when another trip has loaded. */
  restore(tripId?: string | null): Promise<void>;
  type(part: Partial<ServiceJobDraft>): void;
  saveDraft(t: DriverText): Promise<void>;
  addJob(t: DriverText): Promise<void>;
  submit(t: DriverText): Promise<void>;
  /** Changes the driver's reason why a job isn't done. */
  typeReason(jobId: string, text: string): void;
  tick(jobId: string, isResolved: boolean, t: DriverText): Promise<void>;
}

/** Lets the driver list jobs for the truck's next service. This creates no expense and takes nothing from stock. */
export function createDriverServiceViewModel(opened: ServiceRequestProps): DriverServiceViewModel {
  const { token, truckId, truckPlate } = opened;
  let { tripId } = opened;
  const internals = createDriverServiceInternals(token, truckPlate);
  const { viewModel, reload, show, typeReason } = internals;
  const { getState, setState } = viewModel.store;
  const { restore, type } = createServiceJobDraftStorage(internals, opened);

  async function create(t: DriverText): Promise<FleetServiceRequest> {
    if (!truckId) throw new Error(t('Hujapangiwa lori. Piga simu ofisini.', 'No assigned truck.'));
    const requests = await reload();
    const { current } = getState();
    if (current) return current;
    const key = serviceRequestKey(requests, truckId, truckPlate);
    const body = { truck_id: truckId, trip_id: tripId, client_request_key: key };
    const created = show(await mutateAuthedResource('POST', SERVICE_REQUESTS_PATH, token, body));
    if (!created) throw new Error(t('Ofisi haikupokea ombi lako.', "The office didn't receive your request."));
    return created;
  }

  return {
    ...viewModel,
    async restore(trip = tripId) {
      tripId = trip;
      await restore(trip);
    },
    type,
    async saveDraft(t) {
      await viewModel.runAction(
        CHANGE,
        async () => {
          const { current } = getState();
          if (!current) {
            await create(t);
            return undefined;
          }
          const body = { id: current.id, truck_id: truckId, trip_id: tripId, client_request_key: null };
          show(await mutateAuthedResource('POST', SERVICE_REQUESTS_PATH, token, body));
          return undefined;
        },
        (error) => formatRequestFailure(error, t, ['Rasimu haikuhifadhiwa. Jaribu tena.', 'Draft was not saved.']),
        'draft',
      );
    },
    async addJob(t) {
      const { draft } = getState();
      const job = { description: draft.description.trim(), urgency: draft.urgency };
      if (!job.description) {
        setState({ message: { text: t('Andika kazi kwa kifupi.', 'Enter a short description.'), isError: true } });
        return;
      }
      await viewModel.runAction(
        CHANGE,
        async () => {
          const { id } = getState().current ?? (await create(t));
          // The server may ignore idempotency keys here. After a lost answer, the reloaded list shows whether the job
          // was added.
          const end = await findOrSendRequest(
            token,
            {
              path: serviceJobsPath(id),
              // After a lost answer, a changed description may be a correction or the next job.
              form: 'job',
              content: job,
              judge: (answer) => (isJobInAnswer(answer, job) ? 'booked' : 'booked before'),
            },
            {
              findSimilar: (sent) => findJobsByDescription(getState().current?.items ?? [], sent),
              readId: (item) => item.id,
              reload,
            },
          );
          if (end.status === 'stored') show(end.answer);
          else if (!end.isAsSent)
            throw new Error(
              t(
                'Ofisi imepokea kazi uliyotuma kwanza. Iangalie hapa chini. Kama hii ni kazi nyingine, bonyeza tena ili kuiongeza.',
                'The office has received the job you sent first. You can see it below. If this is another job, press again to add it.',
              ),
            );
          if (getState().draft.description === draft.description) type({ description: '' });
          return undefined;
        },
        (error) =>
          unansweredRequestMessage(error, t) ??
          formatRequestFailure(error, t, [
            'Kazi haikuongezwa. Hakuna ombi lingine lililotumwa.',
            'Item was not added. No extra request was submitted.',
          ]),
        'item',
      );
    },
    async submit(t) {
      const { current, busy, draft } = getState();
      if (busy.has(CHANGE) || (current && isServiceRequestSubmitted(current))) return;
      const refuse = (text: string) => setState({ message: { text, isError: true } });
      if (!current) {
        return refuse(
          t('Ongeza kazi moja au zaidi, kisha tuma mara moja.', 'Add at least one item, then submit once.'),
        );
      }
      if (draft.description.trim()) {
        return refuse(
          t(
            'Kazi uliyoandika bado haipo kwenye orodha. Bonyeza kwanza "Ongeza kazi", kisha tuma.',
            'The job you typed isn\'t on the list yet. Press "Add item" first, then submit.',
          ),
        );
      }
      setState({ sendState: 'sending' });
      const isSent = await viewModel.runAction(
        CHANGE,
        async () => {
          try {
            show(await mutateAuthedResource('POST', apiPath`/fleet/service-requests/${current.id}/submit`, token, {}));
          } catch (error) {
            if (!isUnconfirmedWriteError(error)) throw error;
            // The answer was lost. The reloaded list shows whether the request was submitted.
            const now = (await reload()).find(({ id }) => id === current.id);
            if (!now || !isServiceRequestSubmitted(now)) throw error;
          }
          return undefined;
        },
        (error) =>
          formatRequestFailure(error, t, [
            'Ombi halikutumwa. Kazi zako zimehifadhiwa. Tuma tena.',
            'Submit failed. The draft was kept. No expense was created.',
          ]),
        'submit',
      );
      setState({ sendState: isSent ? 'sent' : 'failed' });
    },
    typeReason,
    tick: (jobId, isResolved, t) => confirmServiceJob(internals, jobId, isResolved, t),
  };
}
