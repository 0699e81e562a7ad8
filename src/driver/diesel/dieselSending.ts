import type { Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { untilRead } from '@/core/desks/untilRead';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { parseAmountInput } from '@/core/money/amountTyping';
import { hearRequests, requestOnce } from '@/core/requests/requestOnce';

import { type DieselRoad, type DieselSnapshot, type DieselState, readDieselSnapshot } from './dieselState';
import type { KeptDraft } from './keptDraft';

const REQUESTS = '/fleet/diesel-requests';
const NAMES = fieldList('id', 'reference', 'createdAt', 'created_at');
/** Nothing that was just asked for stands so. */
const DECIDED = ['fulfilled', 'issued', 'rejected', 'declined', 'refused', 'cancelled'];

/** Reads how the route's fuel stands, and asks for diesel once, also over a line that loses answers. */
export function createDieselSending(desk: Desk<DieselState>, { token, tripId, routeId }: DieselRoad, kept: KeptDraft) {
  const { getState, setState } = desk.store;

  /** Where a request of this route shows while it is open. */
  const requestsIn = (now: () => DieselSnapshot | undefined) => ({
    alike: ({ trip_id: trip, route_id: route }: JsonRecord) =>
      trip === tripId && route === routeId ? [now()?.unresolved ?? []].flat() : [],
    idOf: (request: JsonRecord) => firstFilledText(request, NAMES),
  });

  const read = readInto(desk, 'snapshot', {
    of: [REQUESTS],
    ask: patiently(
      async (options) => {
        if (!tripId || !routeId) return readDieselSnapshot(null);
        const path = `${REQUESTS}/mine?trip_id=${encodeURIComponent(tripId)}&route_id=${encodeURIComponent(routeId)}`;
        const snapshot = readDieselSnapshot(await fetchAuthedResource(path, token, options));
        const hasArrived = await hearRequests(
          token,
          [REQUESTS],
          requestsIn(() => snapshot),
        );
        // A press tells by itself what has become of it.
        if (hasArrived && !getState().busy.has('submit')) {
          await kept.startAnew(true);
          setState({ sendState: 'sent', error: '' });
        }
        return snapshot;
      },
      () => {
        void read();
      },
    ),
  });

  const readAgain = () => untilRead(desk.store, 'snapshot', read);

  /** False when an earlier request has arrived in its place: one that was written differently, or is over by now. */
  async function post(content: JsonRecord): Promise<boolean> {
    const newKey = await kept.knownKey(async () => getState().snapshot.value ?? (await readAgain()));
    let answer: unknown;
    let isAgain = false;
    const isAsWritten = await requestOnce(
      token,
      {
        path: REQUESTS,
        form: newKey,
        content,
        newKey,
        async send({ idempotencyKey, isRetry }) {
          isAgain = isRetry;
          answer = await mutateAuthedResource('POST', REQUESTS, token, {
            ...content,
            client_request_key: idempotencyKey,
          });
          return answer;
        },
      },
      {
        ...requestsIn(() => getState().snapshot.value),
        readAgain,
      },
    );
    const status = isJsonRecord(answer) ? fieldText(answer.status).toLowerCase() : '';
    const isOver = DECIDED.includes(status);
    if (isAgain) {
      // A repeat may get the answer of then: only what is open now tells whether the request is over.
      const now = await readAgain().catch(() => null);
      return isAsWritten && !isOver && now?.unresolved !== null;
    }
    if (!isOver || !kept.isFirstKey(newKey)) return isAsWritten;
    // The key was that of a request which is long over: this one hasn't been made.
    await kept.changeKey();
    return post(content);
  }

  return {
    /** Sends what is typed. False as `post` says it. */
    async send(): Promise<boolean> {
      const { draft, photoName } = getState();
      kept.noteSent(draft);
      const isSent = await post({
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
      await kept.startAnew(isSent);
      return isSent;
    },
  };
}

/** "120,000" is a number to the driver, and not to every server. */
function typedNumber(text: string): string | null {
  return text.trim() ? String(parseAmountInput(text)) : null;
}
