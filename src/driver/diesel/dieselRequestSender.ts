import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { parseAmountInput } from '@/core/money/amountTyping';
import { closeArrivedRequests, sendRequestOnce } from '@/core/requests/sendRequestOnce';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import type { ViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';
import type { DieselDraftStorage } from './dieselDraftStorage';
import {
  type DieselDraft,
  type DieselRequestTrip,
  type DieselSnapshot,
  type DieselState,
  readDieselSnapshot,
} from './dieselState';

const REQUESTS = '/fleet/diesel-requests';
const NAMES = fieldList('id', 'reference', 'createdAt', 'created_at');
/** A request with one of these statuses can't be the one that was just sent. */
const DECIDED = ['fulfilled', 'issued', 'rejected', 'declined', 'refused', 'cancelled'];

/** Loads the route's diesel figures, and sends a request exactly once, even if an answer is lost. */
export function createDieselRequestSender(
  viewModel: ViewModel<DieselState>,
  { token, tripId, routeId }: DieselRequestTrip,
  draftStorage: DieselDraftStorage,
) {
  const { getState, setState } = viewModel.store;

  /** Finds the open request of this route. */
  const requestsIn = (now: () => DieselSnapshot | undefined) => ({
    findSimilar: ({ trip_id: trip, route_id: route }: JsonRecord) =>
      trip === tripId && route === routeId ? [now()?.unresolved ?? []].flat() : [],
    readId: (request: JsonRecord) => firstFilledText(request, NAMES),
  });

  const read = autoLoadField(viewModel, 'snapshot', {
    dependsOn: [REQUESTS],
    withoutBlocking: true,
    async load(options) {
      if (!tripId || !routeId) return readDieselSnapshot(null);
      const path = `${REQUESTS}/mine?trip_id=${encodeURIComponent(tripId)}&route_id=${encodeURIComponent(routeId)}`;
      const snapshot = readDieselSnapshot(await fetchAuthedResource(path, token, options));
      const hasArrived = await closeArrivedRequests(
        token,
        [REQUESTS],
        requestsIn(() => snapshot),
      );
      // While the driver is sending a request, `send` shows the result itself.
      if (hasArrived && !getState().busy.has('submit')) {
        await draftStorage.startAnew(true);
        setState({ sendState: 'sent', error: '' });
      }
      return snapshot;
    },
  });

  const reload = () => waitUntilLoaded(viewModel.store, 'snapshot', read);

  /** Returns false if the office has an earlier request instead: one with other values, or one that is already over. */
  async function post(draft: DieselDraft, content: JsonRecord): Promise<boolean> {
    const newKey = await draftStorage.knownKey(async () => getState().snapshot.value ?? (await reload()));
    let answer: unknown;
    let isAgain = false;
    const isAsWritten = await sendRequestOnce(
      token,
      {
        path: REQUESTS,
        form: newKey,
        content,
        newKey,
        async send({ idempotencyKey, isRetry }) {
          isAgain = isRetry;
          draftStorage.noteSent(draft);
          answer = await mutateAuthedResource('POST', REQUESTS, token, {
            ...content,
            client_request_key: idempotencyKey,
          });
          return answer;
        },
      },
      {
        ...requestsIn(() => getState().snapshot.value),
        reload,
      },
    );
    const status = isJsonRecord(answer) ? fieldText(answer.status).toLowerCase() : '';
    const isOver = DECIDED.includes(status);
    if (isAgain) {
      // The server may answer a retry as it did the first time. Only the reloaded data shows whether the request is
      // still open.
      const now = await reload().catch(() => null);
      return isAsWritten && !isOver && now?.unresolved !== null;
    }
    if (!isOver || !draftStorage.isFirstKey(newKey)) return isAsWritten;
    // The key belonged to an old request, so this one wasn't saved. It is sent again under a new key.
    await draftStorage.changeKey();
    return post(draft, content);
  }

  return {
    /** Sends the typed request. Returns false in the same cases as `post`. */
    async send(): Promise<boolean> {
      const { draft, photoName } = getState();
      const isSent = await post(draft, {
        trip_id: tripId,
        route_id: routeId,
        suggested_litres: parseAmountInput(draft.litres),
        reason: draft.reason.trim(),
        next_destination: draft.reason.trim(),
        odometer_km: typedNumber(draft.odometer),
        estimated_remaining_litres: typedNumber(draft.remaining),
        photo_name: photoName || null,
        additional_reason: draft.additional.trim() || null,
      });
      await draftStorage.startAnew(isSent);
      return isSent;
    },
  };
}

/** Removes the commas from numbers such as "120,000", because not every server can read them. */
function typedNumber(text: string): string | null {
  return text.trim() ? String(parseAmountInput(text)) : null;
}
