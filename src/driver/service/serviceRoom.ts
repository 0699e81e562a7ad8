import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { untilRead } from '@/core/desks/untilRead';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { lookForRequests } from '@/core/requests/requestOnce';

import { begunRequest, type FleetServiceRequest, jobsLike, readServiceRequest, type Urgency } from './serviceRequest';

export const REQUESTS = '/fleet/service-requests';

/** Where the jobs of a request are added. */
export function jobsPath(requestId: string): string {
  return apiPath`/fleet/service-requests/${requestId}/items`;
}

/** The job that is being typed. */
export interface JobDraft {
  readonly description: string;
  readonly urgency: Urgency;
}

export interface ServiceState {
  readonly requests: Loaded<readonly FleetServiceRequest[]>;
  /** The one that the driver works on: first the one that he has begun. */
  readonly current: FleetServiceRequest | null;
  readonly draft: JobDraft;
  readonly sendState: 'draft' | 'sending' | 'sent' | 'failed';
  readonly told: Told;
  /** What became of the last press on a job, by its id. */
  readonly toldOn: Readonly<Record<string, Told>>;
  /** Why a job isn't done, by its id. */
  readonly reasons: Readonly<Record<string, string>>;
}

/** What all parts of the desk work with. */
export type ServiceRoom = ReturnType<typeof createServiceRoom>;

export function createServiceRoom(token: string, truckPlate: string) {
  const first: ServiceState = {
    requests: LOADING,
    current: null,
    draft: { description: '', urgency: 'normal' },
    sendState: 'draft',
    told: NOTHING_TOLD,
    toldOn: {},
    reasons: {},
  };
  const desk = createDesk(first, (text, isError) => desk.store.setState({ told: { text, isError } }));
  const { setState } = desk.store;

  const read = readInto(desk, 'requests', {
    of: [REQUESTS],
    ask: patiently(
      async (options) => {
        const requests = recordsIn(await fetchAuthedResource(REQUESTS, token, options)).map(readServiceRequest);
        setState(({ current }) => ({
          current: requests.find(({ id }) => id === current?.id) ?? current ?? begunRequest(requests, truckPlate),
        }));
        for (const { id, items } of requests) {
          await lookForRequests(token, jobsPath(id), { alike: (job) => jobsLike(items, job), idOf: (item) => item.id });
        }
        return requests;
      },
      () => {
        void read();
      },
    ),
  });

  /** Fails when the requests can't be read. */
  const readAgain = () => untilRead(desk.store, 'requests', read);

  /** Works on with the request that the server has answered with. */
  function show(answer: unknown): FleetServiceRequest | null {
    const answered = isJsonRecord(answer) && fieldText(answer.id) ? readServiceRequest(answer) : null;
    if (answered) setState({ current: answered });
    return answered;
  }

  return { token, desk, readAgain, show };
}
