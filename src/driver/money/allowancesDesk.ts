import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { inWords, readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  type ReceiveDestinationChoice,
  receiveDestinationBody,
  receiveDestinationReady,
} from '@/records/payouts/receiveDestination';

import { earlierWords, requestOnce, unansweredWords } from '../requestOnce';
import type { DriverText } from '../trips/tripWords';
import {
  type AllowanceRequest,
  type DriverMileageSnapshot,
  mileageStageKey,
  readMileageSnapshot,
  standingRequests,
} from './mileageSnapshot';

const MILEAGE = '/mileage/mine';
/** One request at a time, whichever it is. */
const SENDING = 'request';

interface AllowancesState {
  readonly snapshot: Loaded<DriverMileageSnapshot>;
  /** The button that was pressed last, and what became of it. */
  readonly pressed: string;
  readonly told: Told;
}

export interface AllowancesDesk extends Desk<AllowancesState> {
  /** Asks for the money of a stage, or of the days at a location. */
  request(what: 'mileage' | 'overstay', id: string, to: ReceiveDestinationChoice, t: DriverText): Promise<void>;
}

const WORDS = {
  mileage: { sent: 'Mileage requested. It is not approved or paid.', failed: 'Mileage was not requested.' },
  overstay: { sent: 'Overstay requested. It is not approved or paid.', failed: 'Overstay was not requested.' },
} as const;

export function requestButton(what: 'mileage' | 'overstay', id: string): string {
  return `${what} ${id}`;
}

/** The allowances of the driver's trip. Asking pays nobody. */
export function createAllowancesDesk(token: string): AllowancesDesk {
  const first: AllowancesState = { snapshot: LOADING, pressed: '', told: NOTHING_TOLD };
  const desk = createDesk(first, (text, isError) => text && desk.store.setState({ told: { text, isError } }));
  const read = readInto(desk, 'snapshot', {
    of: [MILEAGE],
    ask: async () =>
      readMileageSnapshot(
        await inWords(fetchAuthedResource(MILEAGE, token), 'Mileage and overstay could not be loaded.'),
      ),
  });

  async function readAgain(): Promise<void> {
    const { status, message } = await read();
    if (status !== 'ready') throw new Error(message);
  }

  function send(what: 'mileage' | 'overstay', id: string, body: JsonRecord): Promise<boolean> {
    const known = desk.store.getState().snapshot.value;
    const alike = () => {
      const now = desk.store.getState().snapshot.value;
      return now ? standingRequests(now, what, id) : [];
    };
    const lookup = { alike, idOf: (request: AllowanceRequest) => request.id, readAgain };
    if (what === 'overstay') {
      const content = { location_id: id, ...body };
      return requestOnce(token, { path: '/mileage/overstay/request', form: id, content }, lookup);
    }
    const path = apiPath`/mileage/stages/${id}/request`;
    return requestOnce(
      token,
      {
        path,
        form: id,
        content: body,
        newKey: known && mileageStageKey(known, id),
        // The server has always heeded this key: the line may send it again by itself.
        send: ({ idempotencyKey }) => mutateAuthedResource('POST', path, token, body, { idempotencyKey }),
      },
      lookup,
    );
  }

  return {
    ...desk,
    async request(what, id, to, t) {
      const { sent, failed } = WORDS[what];
      const button = requestButton(what, id);
      if (desk.store.getState().busy.size > 0) return;
      desk.store.setState({ pressed: button, told: NOTHING_TOLD });
      if (!receiveDestinationReady(to)) {
        desk.store.setState({ told: { text: 'Choose where to receive money first.', isError: true } });
        return;
      }
      await desk.press(
        SENDING,
        async () => ((await send(what, id, receiveDestinationBody(to))) ? sent : earlierWords(t)),
        (error) => unansweredWords(error, t) ?? parseApiError(error, failed),
        button,
      );
    },
  };
}
