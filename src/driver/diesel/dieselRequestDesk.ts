import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { numberComplaint, parseAmountInput } from '@/core/money/amountTyping';
import { refusedFields } from '@/ui/keyboard/refusedFields';
import type { DieselRequestProps } from '../driverPanels';
import { failureWords } from '../failureWords';
import { hearRequests, requestOnce, unansweredWords } from '../requestOnce';
import { createStoredDraft, ownerOf } from '../storedDraft';
import type { DriverText } from '../trips/tripWords';

/** What the driver types; kept on the phone until it is sent. */
interface DieselDraft {
  readonly litres: string;
  readonly reason: string;
  readonly odometer: string;
  readonly remaining: string;
  readonly additional: string;
}

/** How the server has the route's fuel. The records are shown and exported as they come. */
interface DieselSnapshot {
  /** The open request on this route. */
  readonly unresolved: JsonRecord | null;
  readonly allowance: JsonRecord | null;
  readonly truckPlate: string;
  readonly tripNumber: string;
  readonly routeLabel: string;
}

/** "unclear" while nobody knows whether the request has arrived. */
type SendState = 'draft' | 'sending' | 'sent' | 'failed' | 'unclear';

interface DieselState {
  readonly snapshot: Loaded<DieselSnapshot>;
  readonly draft: DieselDraft;
  /** Only its name is sent. */
  readonly photoName: string;
  readonly sendState: SendState;
  /** A press was refused for what the form lacks: the fields say so. */
  readonly isChecked: boolean;
  /** Why the last press changed nothing. */
  readonly error: string;
}

export interface DieselDesk extends Desk<DieselState> {
  /** Fills the form with what was typed before. */
  restore(): Promise<void>;
  type(part: Partial<DieselDraft>): void;
  send(t: DriverText): Promise<void>;
}

const REQUESTS = '/fleet/diesel-requests';
const EMPTY: DieselDraft = { litres: '', reason: '', odometer: '', remaining: '', additional: '' };
const NAMES = fieldList('id', 'reference', 'createdAt', 'created_at');
/** Nothing that was just asked for stands so. */
const DECIDED = ['fulfilled', 'issued', 'rejected', 'declined', 'refused', 'cancelled'];

type DieselRoad = Pick<DieselRequestProps, 'token' | 'truckId' | 'tripId' | 'routeId'>;

/** A driver's request for diesel on the route that he drives. */
export function createDieselDesk({ token, truckId, tripId, routeId }: DieselRoad): DieselDesk {
  const desk = createDesk<DieselState>(
    { snapshot: LOADING, draft: EMPTY, photoName: '', sendState: 'draft', isChecked: false, error: '' },
    (text, isError) => desk.store.setState({ error: isError ? text : '' }),
  );
  const state = desk.store.getState;
  const stored = createStoredDraft(`harbo.dieselDraft.${tripId ?? 'none'}.${routeId ?? 'none'}`, token);
  // Drivers share phones, and may follow each other on a route.
  const road = ['dsl', tripId ?? 'x', routeId ?? 'x', ownerOf(token)].filter(Boolean).join('-');
  const timedKey = () => `${road}-${Date.now()}`;
  let restored: Promise<unknown> = Promise.resolve();
  let requestKey = '';
  /** What was sent last since the panel was opened. */
  let asked: DieselDraft | null = null;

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
        if (hasArrived && !state().busy.has('submit')) {
          await startAnew(true);
          desk.store.setState({ sendState: 'sent', error: '' });
        }
        return snapshot;
      },
      () => {
        void read();
      },
    ),
  });

  async function readAgain(): Promise<DieselSnapshot> {
    const snapshot = await read();
    if (snapshot.status !== 'ready') throw new Error(snapshot.message);
    return snapshot.value;
  }

  /** On a new phone, the first key may be that of a request which is open already. */
  async function knownKey(): Promise<string> {
    await restored;
    if (!requestKey) {
      const { unresolved } = state().snapshot.value ?? (await readAgain());
      requestKey = unresolved ? timedKey() : road;
      await save();
    }
    return requestKey;
  }

  async function save(): Promise<void> {
    await restored;
    await stored.save({ ...state().draft, requestKey });
  }

  /** The next request is another one. What has arrived leaves the form, but for what was typed since. */
  async function startAnew(hasArrived: boolean): Promise<void> {
    await restored;
    // First the old key goes: were it kept with the next draft, that one would be taken for this request.
    await stored.remove();
    requestKey = timedKey();
    const { draft } = state();
    const left = (name: 'litres' | 'additional') => (asked && draft[name] !== asked[name] ? draft[name] : '');
    if (hasArrived) {
      desk.store.setState({ draft: { ...draft, litres: left('litres'), additional: left('additional') } });
    }
    await save();
  }

  /** False when an earlier request has arrived in its place: one that was written differently, or is over by now. */
  async function post(content: JsonRecord): Promise<boolean> {
    const newKey = await knownKey();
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
        ...requestsIn(() => state().snapshot.value),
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
    if (!isOver || newKey !== road) return isAsWritten;
    // The key was that of a request which is long over: this one hasn't been made.
    requestKey = timedKey();
    await save();
    return post(content);
  }

  async function send(): Promise<boolean> {
    const { draft, photoName } = state();
    asked = draft;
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
    await startAnew(isSent);
    return isSent;
  }

  return {
    ...desk,
    async restore() {
      restored = (async () => {
        const kept = await stored.read();
        if (!kept) return;
        requestKey ||= fieldText(kept.requestKey);
        const { draft } = state();
        // What was typed while the draft was read stays.
        const text = (name: keyof DieselDraft) => draft[name] || (typeof kept[name] === 'string' ? kept[name] : '');
        desk.store.setState({
          draft: {
            litres: text('litres'),
            reason: text('reason'),
            odometer: text('odometer'),
            remaining: text('remaining'),
            additional: text('additional'),
          },
        });
      })();
      await restored;
    },
    type(part) {
      desk.store.setState(({ draft }) => ({ draft: { ...draft, ...part } }));
      void save();
    },
    async send(t) {
      const { draft, busy } = state();
      if (busy.has('submit')) return;
      if (!tripId || !routeId || !truckId) {
        desk.store.setState({ error: notOpenWords(t) });
        return;
      }
      // The fields themselves say what is wrong.
      desk.store.setState({ isChecked: true });
      const isLackingSome = NEEDED.some((name) => isLacking(state(), name));
      if (isLackingSome || [draft.litres, draft.odometer, draft.remaining].some(numberComplaint)) {
        refusedFields.tell();
        return;
      }
      desk.store.setState({ sendState: 'sending', error: '', isChecked: false });
      let end: Partial<DieselState> = { sendState: 'sent' };
      await desk.press(
        'submit',
        async () => {
          if (await send()) return undefined;
          const error = t(
            'Ombi la kwanza lilikuwa limefika, kama lilivyoandikwa wakati huo. Omba tena ukihitaji diesel nyingine tu.',
            'Your first request had arrived, as it was written then. Ask again only if you need more diesel.',
          );
          end = { sendState: 'draft', error };
          return undefined;
        },
        (error) => {
          const unanswered = unansweredWords(error, t);
          end = { sendState: unanswered ? 'unclear' : 'failed' };
          return (
            unanswered ??
            failureWords(error, t, [
              'Diesel haikuombwa. Ulichoandika kimehifadhiwa.',
              'Diesel was not requested. The draft was kept. No fuel was bought.',
            ])
          );
        },
      );
      desk.store.setState(end);
    },
  };
}

export function notOpenWords(t: DriverText): string {
  return t(
    'Diesel inaombwa kwenye njia iliyoanza tu.',
    'Diesel can only be requested on an open assigned route. The training route must stay open.',
  );
}

const NEEDED = ['litres', 'reason', 'additional'] as const;

/** Whether a field was left empty that the office needs. Beside an open request, it asks why there is another. */
export function isLacking({ isChecked, draft, snapshot }: DieselState, name: (typeof NEEDED)[number]): boolean {
  if (name === 'additional' && !snapshot.value?.unresolved) return false;
  return isChecked && draft[name].trim() === '';
}

/** "120,000" is a number to the driver, and not to every server. */
function typedNumber(text: string): string | null {
  return text.trim() ? String(parseAmountInput(text)) : null;
}

function readDieselSnapshot(reply: unknown): DieselSnapshot {
  const snapshot = isJsonRecord(reply) ? reply : {};
  return {
    unresolved: nestedRecord(snapshot, 'unresolved'),
    allowance: nestedRecord(snapshot, 'allowance'),
    truckPlate: fieldText(snapshot.truckPlate),
    tripNumber: fieldText(snapshot.tripNumber),
    routeLabel: fieldText(snapshot.routeLabel),
  };
}
