import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import type { SendOnceOptions } from '@/core/http/submissionMemory';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import {
  closeArrivedRequests,
  earlierVersionMessage,
  requestArrivedMessage,
  sendRequestOnce,
  unansweredRequestMessage,
} from '@/core/requests/sendRequestOnce';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';
import {
  type ReceiveDestinationChoice,
  receiveDestinationBody,
  receiveDestinationReady,
} from '@/records/payouts/receiveDestination';

import {
  type AllowanceRequest,
  type DriverMileageSnapshot,
  findRequestsForAllowance,
  mileageStageRequestKey,
  readMileageSnapshot,
} from './mileageSnapshot';

const MILEAGE = '/mileage/mine';
const OVERSTAY = '/mileage/overstay/request';
/** Only one request is sent at a time, for mileage or overstay. */
const SENDING = 'request';

interface AllowancesState {
  readonly snapshot: Loaded<DriverMileageSnapshot>;
  /** The button that was pressed last. `message` is the result. */
  readonly pressed: string;
  readonly message: ShownMessage;
}

export interface AllowancesViewModel extends ViewModel<AllowancesState> {
  /** Requests the mileage of a stage, or the overstay at a location. */
  request(what: 'mileage' | 'overstay', id: string, to: ReceiveDestinationChoice, t: DriverText): Promise<void>;
}

const WORDS: Readonly<Record<'mileage' | 'overstay', Readonly<Record<'sent' | 'failed', TextPair>>>> = {
  mileage: {
    sent: [
      'Ombi la mileage limetumwa. Bado halijaidhinishwa wala kulipwa.',
      'Mileage requested. It is not approved or paid.',
    ],
    failed: ['Ombi la mileage halikutumwa.', 'Mileage was not requested.'],
  },
  overstay: {
    sent: [
      'Ombi la overstay limetumwa. Bado halijaidhinishwa wala kulipwa.',
      'Overstay requested. It is not approved or paid.',
    ],
    failed: ['Ombi la overstay halikutumwa.', 'Overstay was not requested.'],
  },
};

export function receivingAccountRequiredMessage(t: DriverText): string {
  return t('Kwanza chagua utapokea pesa wapi.', 'Choose where to receive money first.');
}

export function allowanceRequestBusyKey(what: 'mileage' | 'overstay', id: string): string {
  return `${what} ${id}`;
}

function stagePath(id: string): string {
  return apiPath`/mileage/stages/${id}/request`;
}

/** Finds a sent request among the loaded ones. */
function requestsIn(now: () => DriverMileageSnapshot | undefined) {
  return {
    findSimilar({ stage_id: stage, location_id: place }: JsonRecord): readonly AllowanceRequest[] {
      const snapshot = now();
      return snapshot
        ? findRequestsForAllowance(snapshot, stage ? 'mileage' : 'overstay', fieldText(stage ?? place))
        : [];
    },
    readId: ({ id }: AllowanceRequest) => id,
  };
}

/** Lets the driver request the trip's allowances. Nothing is paid before the office approves it. */
export function createAllowancesViewModel(token: string): AllowancesViewModel {
  const first: AllowancesState = { snapshot: LOADING, pressed: '', message: NO_MESSAGE };
  const viewModel = createViewModel(
    first,
    (text, isError) => text && viewModel.store.setState({ message: { text, isError } }),
  );
  /** The message to show if an unconfirmed request turns out to have arrived. Otherwise empty. */
  let arrived = '';
  const read = autoLoadField(viewModel, 'snapshot', {
    dependsOn: [MILEAGE],
    withoutBlocking: true,
    async load(options) {
      const snapshot = readMileageSnapshot(await fetchAuthedResource(MILEAGE, token, options));
      const paths = [OVERSTAY, ...snapshot.stages.map(({ id }) => stagePath(id))];
      const hasArrived = await closeArrivedRequests(
        token,
        paths,
        requestsIn(() => snapshot),
      );
      if (hasArrived && arrived) viewModel.store.setState({ message: { text: arrived, isError: false } });
      return snapshot;
    },
  });

  function send(what: 'mileage' | 'overstay', id: string, to: JsonRecord): Promise<boolean> {
    const known = viewModel.store.getState().snapshot.value;
    const lookup = {
      ...requestsIn(() => viewModel.store.getState().snapshot.value),
      reload: () => waitUntilLoaded(viewModel.store, 'snapshot', read),
    };
    if (what === 'mileage') {
      const path = stagePath(id);
      const submission = {
        path,
        form: id,
        content: { stage_id: id, ...to },
        newKey: known ? mileageStageRequestKey(known, id) : undefined,
        // The server recognises this key, so the HTTP client may retry by itself.
        send: ({ idempotencyKey }: SendOnceOptions) =>
          mutateAuthedResource('POST', path, token, to, { idempotencyKey }),
      };
      return sendRequestOnce(token, submission, lookup);
    }
    const body = { location_id: id, ...to };
    // Contains the day of arrival, because the driver's next stay at the same place is a new request.
    const stay = joinFilled([known?.trip, id, known?.locations.find((place) => place.id === id)?.arrival], ' ');
    const submission = {
      path: OVERSTAY,
      form: stay,
      content: { stay, ...body },
      send: (once: SendOnceOptions) =>
        mutateAuthedResource('POST', OVERSTAY, token, body, { ...once, max429Retries: 0 }),
    };
    return sendRequestOnce(token, submission, lookup);
  }

  return {
    ...viewModel,
    async request(what, id, to, t) {
      const { sent, failed } = WORDS[what];
      const button = allowanceRequestBusyKey(what, id);
      if (viewModel.store.getState().busy.size > 0) return;
      arrived = '';
      viewModel.store.setState({ pressed: button, message: NO_MESSAGE });
      if (!receiveDestinationReady(to)) {
        viewModel.store.setState({ message: { text: receivingAccountRequiredMessage(t), isError: true } });
        return;
      }
      await viewModel.runAction(
        SENDING,
        async () => ((await send(what, id, receiveDestinationBody(to))) ? t(...sent) : earlierVersionMessage(t)),
        (error) => {
          const unanswered = unansweredRequestMessage(error, t);
          arrived = unanswered ? requestArrivedMessage(t) : '';
          return unanswered ?? formatRequestFailure(error, t, failed);
        },
        button,
      );
    },
  };
}
