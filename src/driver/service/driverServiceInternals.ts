import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { checkArrivedRequests } from '@/core/requests/sendRequestOnce';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';

import { createTypedReasons } from '../typedReasons';
import {
  type FleetServiceRequest,
  findDraftServiceRequest,
  findJobsByDescription,
  readServiceRequest,
  type ServiceUrgency,
} from './serviceRequest';

export const SERVICE_REQUESTS_PATH = '/fleet/service-requests';

export function serviceJobsPath(requestId: string): string {
  return apiPath`/fleet/service-requests/${requestId}/items`;
}

export interface ServiceJobDraft {
  readonly description: string;
  readonly urgency: ServiceUrgency;
}

export interface DriverServiceState {
  readonly requests: Loaded<readonly FleetServiceRequest[]>;
  /** The request that the driver is working on. At first, the one that wasn't submitted yet. */
  readonly current: FleetServiceRequest | null;
  readonly draft: ServiceJobDraft;
  readonly sendState: 'draft' | 'sending' | 'sent' | 'failed';
  readonly message: ShownMessage;
  /** Result of the last press on each job, by the job's id. */
  readonly toldOn: Readonly<Record<string, ShownMessage>>;
  /** The driver's reasons why a job isn't done, by the job's id. */
  readonly reasons: Readonly<Record<string, string>>;
}

/** State and helpers that all parts of the view model use. */
export type DriverServiceInternals = ReturnType<typeof createDriverServiceInternals>;

export function createDriverServiceInternals(token: string, truckPlate: string) {
  const first: DriverServiceState = {
    requests: LOADING,
    current: null,
    draft: { description: '', urgency: 'normal' },
    sendState: 'draft',
    message: NO_MESSAGE,
    toldOn: {},
    reasons: {},
  };
  const viewModel = createViewModel(first, (text, isError) => viewModel.store.setState({ message: { text, isError } }));
  const { setState } = viewModel.store;

  const read = autoLoadField(viewModel, 'requests', {
    dependsOn: [SERVICE_REQUESTS_PATH],
    withoutBlocking: true,
    async load(options) {
      const requests = readRecords(await fetchAuthedResource(SERVICE_REQUESTS_PATH, token, options)).map(
        readServiceRequest,
      );
      setState(({ current }) => ({
        current:
          requests.find(({ id }) => id === current?.id) ?? current ?? findDraftServiceRequest(requests, truckPlate),
      }));
      for (const { id, items } of requests) {
        await checkArrivedRequests(token, serviceJobsPath(id), {
          findSimilar: (job) => findJobsByDescription(items, job),
          readId: (item) => item.id,
        });
      }
      return requests;
    },
  });

  /** Reloads the requests. Throws if that fails. */
  const reload = () => waitUntilLoaded(viewModel.store, 'requests', read);

  /** Makes the request in the server's answer the current one. Returns null if the answer contains none. */
  function show(answer: unknown): FleetServiceRequest | null {
    const answered = isJsonRecord(answer) && fieldText(answer.id) ? readServiceRequest(answer) : null;
    if (answered) setState({ current: answered });
    return answered;
  }

  return { token, viewModel, reload, show, ...createTypedReasons(viewModel.store, 'service', token) };
}
