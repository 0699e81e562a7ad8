import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import {
  closeArrivedRequests,
  earlierVersionMessage,
  hasUnansweredRequest,
  requestArrivedMessage,
  sendRequestOnce,
  unansweredRequestMessage,
} from '@/core/requests/sendRequestOnce';
import { createStoredDraft } from '@/core/requests/storedDraft';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';
import { showChoiceDialog } from '@/platform/dialogs';
import { type ReceiveDestinationChoice, receiveDestinationBody } from '@/records/payouts/receiveDestination';
import type { ShownMessage } from '@/ui/pages/Notice';

import {
  type DriverLoadingWaitSnapshot,
  findRequestsForDays,
  hasOverlappingWaitRequest,
  readLoadingWaitSnapshot,
  type WaitRequest,
} from './loadingWait';

const MINE = '/mileage/loading-wait/mine';
const REQUEST = '/mileage/loading-wait/request';

interface WaitForm {
  readonly locationId: string;
  readonly assignmentId: string;
  readonly from: string;
  readonly to: string;
  readonly note: string;
}

interface LoadingWaitState {
  readonly snapshot: Loaded<DriverLoadingWaitSnapshot>;
  readonly form: WaitForm;
  /** The driver has tried to send an incomplete form, so its fields show what is missing. */
  readonly isChecked: boolean;
  readonly message: ShownMessage;
}

export interface LoadingWaitViewModel extends ViewModel<LoadingWaitState> {
  fill(part: Partial<WaitForm>): void;
  request(to: ReceiveDestinationChoice, t: DriverText): Promise<void>;
}

const EMPTY: WaitForm = { locationId: '', assignmentId: '', from: '', to: '', note: '' };

function readForm({ locationId, assignmentId, from, to, note }: JsonRecord): WaitForm {
  return {
    locationId: fieldText(locationId),
    assignmentId: fieldText(assignmentId),
    from: fieldText(from),
    to: fieldText(to),
    note: typeof note === 'string' ? note : '',
  };
}

/** Finds a sent request among the loaded ones. */
function requestsIn(now: () => DriverLoadingWaitSnapshot | undefined) {
  return {
    findSimilar({ from_date, to_date }: JsonRecord): readonly WaitRequest[] {
      const snapshot = now();
      return snapshot ? findRequestsForDays(snapshot, fieldText(from_date), fieldText(to_date)) : [];
    },
    readId: ({ id }: WaitRequest) => id,
  };
}

/** Lets a driver request money for days of waiting to load. The office sets the rate and approves the request. */
export function createLoadingWaitViewModel(token: string): LoadingWaitViewModel {
  const first: LoadingWaitState = {
    snapshot: LOADING,
    form: EMPTY,
    isChecked: false,
    message: { text: '', isError: false },
  };
  const viewModel = createViewModel(first, (text, isError) => viewModel.store.setState({ message: { text, isError } }));
  const state = viewModel.store.getState;
  /** The form is saved on the phone until the office has received the request. */
  const stored = createStoredDraft('harbo.loadingWait', token);
  const restored = bringBack();
  /** The message to show if an unconfirmed request turns out to have arrived. Otherwise empty. */
  let arrived = '';
  const read = autoLoadField(viewModel, 'snapshot', {
    dependsOn: [MINE],
    withoutBlocking: true,
    async load(options) {
      const snapshot = readLoadingWaitSnapshot(await fetchAuthedResource(MINE, token, options));
      const hasArrived = await closeArrivedRequests(
        token,
        [REQUEST],
        requestsIn(() => snapshot),
      );
      await restored;
      const { from, to } = state().form;
      if (hasArrived && findRequestsForDays(snapshot, from, to).length > 0) await leave(EMPTY);
      if (hasArrived && arrived) viewModel.store.setState({ message: { text: arrived, isError: false } });
      return snapshot;
    },
  });

  async function bringBack(): Promise<void> {
    const kept = await stored.read();
    // Doesn't overwrite what the driver has typed meanwhile.
    if (kept && state().form === EMPTY) viewModel.store.setState({ form: readForm(kept) });
  }

  async function save(): Promise<void> {
    await restored;
    await stored.save({ ...state().form });
  }

  /** Call this when the office has received the request. Deletes the saved draft, and shows `form` instead. */
  async function leave(form: WaitForm): Promise<void> {
    viewModel.store.setState({ form });
    await stored.remove();
  }

  return {
    ...viewModel,
    fill(part) {
      viewModel.store.setState(({ form }) => ({ form: { ...form, ...part } }));
      void save();
    },
    async request(to, t) {
      const { form } = state();
      arrived = '';
      viewModel.store.setState({ isChecked: false });
      const content = {
        location_id: form.locationId,
        assignment_id: form.assignmentId || undefined,
        from_date: form.from,
        to_date: form.to,
        note: form.note || undefined,
        gps_available: false,
        ...receiveDestinationBody(to),
      };
      const reload = () => waitUntilLoaded(viewModel.store, 'snapshot', read);
      const lookup = { ...requestsIn(() => state().snapshot.value), reload };
      await viewModel.runAction(
        REQUEST,
        async () => {
          // The same place with other days is a new request.
          const days = joinFilled([form.locationId, form.from, form.to], ' ');
          const { status, value } = state().snapshot;
          // After a failed load, the list may lack a recent request, so it is reloaded. For a retry, `sendRequestOnce`
          // does that.
          const isEnough = status === 'ready' || (await hasUnansweredRequest(token, REQUEST, days));
          const known = (isEnough ? value : undefined) ?? (await reload());
          if (hasOverlappingWaitRequest(known, form.from, form.to) && !(await confirmSecond(t))) return undefined;
          const isAsWritten = await sendRequestOnce(token, { path: REQUEST, form: days, content }, lookup);
          // Loading the list may have cleared the form already. What the driver has typed meanwhile stays.
          if ([form, EMPTY].includes(state().form)) await leave({ ...form, note: '' });
          return isAsWritten
            ? t('Ombi limetumwa. Bado halijaidhinishwa wala kulipwa.', 'Request sent. It is not approved or paid yet.')
            : earlierVersionMessage(t);
        },
        (error) => {
          const unanswered = unansweredRequestMessage(error, t);
          arrived = unanswered ? requestArrivedMessage(t) : '';
          return (
            unanswered ??
            formatRequestFailure(error, t, [
              'Ombi la posho ya kusubiri kupakia halikutumwa.',
              'Loading waiting was not requested.',
            ])
          );
        },
      );
    },
  };
}

/** The dates stay in the form after a request, so the driver may send them again by mistake. */
function confirmSecond(t: DriverText): Promise<boolean> {
  return showChoiceDialog(
    t('Umeshaomba siku hizi', 'Already requested'),
    t(
      'Siku ulizochagua, au baadhi yake, umeshaziombea. Unataka kuomba tena?',
      'You have already requested the days you chose, or some of them. Do you want to request again?',
    ),
    [
      { label: t('Ghairi', 'Cancel'), value: false, tone: 'cancel' },
      { label: t('Omba tena', 'Request again'), value: true },
    ],
  );
}
