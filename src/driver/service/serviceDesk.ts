import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { patiently } from '@/core/http/patiently';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import type { ServiceRequestProps } from '../driverPanels';
import { failureWords } from '../failureWords';
import { findOrStore, unansweredWords } from '../requestOnce';
import { createStoredDraft } from '../storedDraft';
import type { DriverText } from '../trips/tripWords';
import {
  type FleetServiceRequest,
  isSubmitted,
  readServiceRequest,
  serviceRequestKey,
  URGENCIES,
  type Urgency,
} from './serviceRequest';

const REQUESTS = '/fleet/service-requests';
/** One at a time: each changes the same request. */
const CHANGE = 'change';

/** The job that is being typed. */
interface JobDraft {
  readonly description: string;
  readonly urgency: Urgency;
}

interface ServiceState {
  readonly requests: Loaded<readonly FleetServiceRequest[]>;
  /** The one that the driver works on. */
  readonly current: FleetServiceRequest | null;
  readonly draft: JobDraft;
  readonly sendState: 'draft' | 'sending' | 'sent' | 'failed';
  readonly told: Told;
  /** What became of the last press on a job, by its id. */
  readonly toldOn: Readonly<Record<string, Told>>;
  /** Why a job isn't done, by its id. */
  readonly reasons: Readonly<Record<string, string>>;
}

export interface ServiceDesk extends Desk<ServiceState> {
  /** Brings back what was typed before. */
  restore(): Promise<void>;
  type(part: Partial<JobDraft>): void;
  saveDraft(t: DriverText): Promise<void>;
  addJob(t: DriverText): Promise<void>;
  submit(t: DriverText): Promise<void>;
  tick(jobId: string, isResolved: boolean, t: DriverText): Promise<void>;
}

/** The list of jobs for the truck's next service. It pays nobody, and takes nothing from the stock. */
export function createServiceDesk({ token, truckId, tripId, truckPlate }: ServiceRequestProps): ServiceDesk {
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
  const { getState, setState } = desk.store;
  const stored = createStoredDraft(`harbo.serviceDraft.${truckId || 'none'}.${tripId || 'none'}`, token);
  let restored: Promise<unknown> = Promise.resolve();

  const read = readInto(desk, 'requests', {
    of: [REQUESTS],
    ask: patiently(
      async (options) => {
        const requests = recordsIn(await fetchAuthedResource(REQUESTS, token, options)).map(readServiceRequest);
        setState(({ current }) => ({ current: requests.find(({ id }) => id === current?.id) ?? current }));
        return requests;
      },
      () => {
        void read();
      },
    ),
  });

  async function readAgain(): Promise<readonly FleetServiceRequest[]> {
    const requests = await read();
    if (requests.status !== 'ready') throw new Error(requests.message);
    return requests.value;
  }

  function show(answer: unknown): FleetServiceRequest | null {
    const answered = isJsonRecord(answer) && fieldText(answer.id) ? readServiceRequest(answer) : null;
    if (answered) setState({ current: answered });
    return answered;
  }

  async function create(t: DriverText): Promise<FleetServiceRequest> {
    if (!truckId) throw new Error(t('Hujapangiwa lori. Piga ofisi.', 'No assigned truck.'));
    const key = serviceRequestKey(await readAgain(), truckId, truckPlate);
    const body = { truck_id: truckId, trip_id: tripId, client_request_key: key };
    const created = show(await mutateAuthedResource('POST', REQUESTS, token, body));
    if (!created) throw new Error(t('Ofisi haikupokea ombi.', 'The request was not stored.'));
    return created;
  }

  async function save(): Promise<void> {
    await restored;
    const { draft } = getState();
    await (draft.description ? stored.save({ ...draft }) : stored.remove());
  }

  const type = (part: Partial<JobDraft>) => {
    setState(({ draft }) => ({ draft: { ...draft, ...part } }));
    void save();
  };

  return {
    ...desk,
    async restore() {
      restored = (async () => {
        const kept = await stored.read();
        // What was typed meanwhile stays.
        if (!kept || getState().draft.description) return;
        const urgency = URGENCIES.find(({ value }) => value === kept.urgency)?.value ?? 'normal';
        setState({ draft: { description: typeof kept.description === 'string' ? kept.description : '', urgency } });
      })();
      await restored;
    },
    type,
    async saveDraft(t) {
      await desk.press(
        CHANGE,
        async () => {
          const { current } = getState();
          if (!current) {
            await create(t);
            return undefined;
          }
          const body = { id: current.id, truck_id: truckId, trip_id: tripId, client_request_key: null };
          show(await mutateAuthedResource('POST', REQUESTS, token, body));
          return undefined;
        },
        (error) => failureWords(error, t, ['Rasimu haikuhifadhiwa. Jaribu tena.', 'Draft was not saved.']),
        'draft',
      );
    },
    async addJob(t) {
      const { draft } = getState();
      const job = { description: draft.description.trim(), urgency: draft.urgency };
      if (!job.description) {
        setState({ told: { text: t('Andika kazi kwa kifupi.', 'Enter a short description.'), isError: true } });
        return;
      }
      await desk.press(
        CHANGE,
        async () => {
          const { id } = getState().current ?? (await create(t));
          const alike = ({ description }: JsonRecord) =>
            (getState().current?.items ?? []).filter((item) => item.description === description);
          // The server may heed no key here: after a lost answer the list tells whether the job is in it.
          const end = await findOrStore(
            token,
            { path: apiPath`/fleet/service-requests/${id}/items`, form: JSON.stringify(job), content: job },
            { alike, idOf: (item) => item.id, readAgain },
          );
          if (end.status === 'stored') show(end.answer);
          if (getState().draft.description === draft.description) type({ description: '' });
          return undefined;
        },
        (error) =>
          unansweredWords(error, t) ??
          failureWords(error, t, ['Kazi haikuongezwa.', 'Item was not added. No extra request was submitted.']),
        'item',
      );
    },
    async submit(t) {
      const { current, busy } = getState();
      if (busy.has(CHANGE) || (current && isSubmitted(current))) return;
      if (!current) {
        setState({
          told: {
            text: t('Ongeza kazi moja au zaidi, kisha tuma mara moja.', 'Add at least one item, then submit once.'),
            isError: true,
          },
        });
        return;
      }
      setState({ sendState: 'sending' });
      const isSent = await desk.press(
        CHANGE,
        async () => {
          try {
            show(await mutateAuthedResource('POST', apiPath`/fleet/service-requests/${current.id}/submit`, token, {}));
          } catch (error) {
            if (!isUnclearWriteError(error)) throw error;
            // The list shows what was submitted.
            const now = (await readAgain()).find(({ id }) => id === current.id);
            if (!now || !isSubmitted(now)) throw error;
          }
          return undefined;
        },
        (error) =>
          failureWords(error, t, [
            'Ombi halikutumwa. Kazi zako zimehifadhiwa: tuma tena.',
            'Submit failed. The draft was kept. No expense was created.',
          ]),
        'submit',
      );
      setState({ sendState: isSent ? 'sent' : 'failed' });
    },
    async tick(jobId, isResolved, t) {
      const { current, reasons } = getState();
      if (!current) return;
      const reason = reasons[jobId] ?? '';
      const tell = (text: string) =>
        setState(({ toldOn }) => ({ toldOn: { ...toldOn, [jobId]: { text, isError: true } } }));
      const failure = (error: unknown) =>
        failureWords(error, t, [
          'Alama yako haikufika ofisini. Bonyeza tena.',
          'Driver tick was not saved. Mechanic completion was not changed.',
        ]);
      await desk.press(
        `tick ${jobId}`,
        async () => {
          tell('');
          const path = apiPath`/fleet/service-requests/${current.id}/items/${jobId}/driver-confirm`;
          const body = isResolved ? { resolved: true } : { resolved: false, reason: reason.trim() || 'Not fixed' };
          try {
            await mutateAuthedResource('POST', path, token, body).then(show, async (error: unknown) => {
              if (!isUnclearWriteError(error)) throw error;
              // The list tells whether the tick has arrived.
              const now = (await readAgain()).find(({ id }) => id === current.id);
              if (!now || now.items.some((job) => job.id === jobId && job.canDriverTick)) throw error;
            });
            if (getState().reasons[jobId] === reason) {
              setState((state) => ({ reasons: { ...state.reasons, [jobId]: '' } }));
            }
          } catch (error) {
            tell(failure(error));
          }
          return undefined;
        },
        failure,
      );
    },
  };
}
