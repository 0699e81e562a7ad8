import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { sendStepOnce } from '@/core/http/sendStepOnce';
import { closeSubmission, loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { mayStillBeAnswered } from '@/core/http/unconfirmedSubmission';
import type { DriverText } from '@/core/language/driverTexts';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { type ActionMessage, createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';

import { addMissingTripNames } from '../documents/tripPages';
import { loadCachedTrips, saveCachedTrips } from './cachedTrips';
import { alertTripLoanNotice } from './loanNotice';
import { type DriverTripRow, readDriverTrips, tripName } from './tripRows';
import {
  buildTripStepMessages,
  buildTripStepRequest,
  findTripStepByPath,
  isTripStepSaved,
  type SelectedTripStep,
  type UnconfirmedTripStep,
} from './tripStep';

interface TripsState {
  readonly trips: Loaded<readonly DriverTripRow[]>;
  /** When the shown trips were loaded. */
  readonly readAt: number | null;
  /** The trips that were saved on the phone. Null if there are none. */
  readonly cachedTrips: readonly DriverTripRow[] | null;
  readonly lostStep: UnconfirmedTripStep | null;
}

/** Whether the shown trips were saved on the phone earlier. Newer ones are being loaded then. */
export function areTripsCached({ trips, cachedTrips }: Pick<TripsState, 'trips' | 'cachedTrips'>): boolean {
  return cachedTrips !== null && trips.value === cachedTrips;
}

/** Whether the server hasn't answered yet. Trips that were saved on the phone may be on screen meanwhile. */
export function areTripsAwaited(state: Pick<TripsState, 'trips' | 'cachedTrips'>): boolean {
  return state.trips.status === 'loading' || (state.trips.status === 'ready' && areTripsCached(state));
}

interface TripStepChoice extends SelectedTripStep {
  readonly t: DriverText;
}

export interface TripsViewModel extends ViewModel<TripsState> {
  /** Shows the trips saved on the phone until the server has answered. */
  restore(): Promise<void>;
  /** Starts or completes the trip or one of its legs. */
  take(choice: TripStepChoice): Promise<void>;
}

const OWN_TRIPS = '/trips/drivers/me';

export function createTripsViewModel(token: string): TripsViewModel {
  const viewModel = createViewModel<TripsState>({ trips: LOADING, readAt: null, cachedTrips: null, lostStep: null });
  const { getState, setState } = viewModel.store;
  /** A step whose answer was lost, until the trips show whether it was saved. */
  let lost: SelectedTripStep | undefined;
  const readTrips = autoLoadField(viewModel, 'trips', {
    dependsOn: [OWN_TRIPS],
    withoutBlocking: true,
    async load(options) {
      const reply = await fetchAuthedResource(OWN_TRIPS, token, { ...options, priority: true });
      const trips = readDriverTrips(reply);
      setState({ readAt: Date.now() });
      void saveCachedTrips(token, reply);
      void namePages(trips);
      void noticeLostStep(trips, true);
      return trips;
    },
  });

  const readNow = () => waitUntilLoaded(viewModel.store, 'trips', readTrips);

  /**
   * Finds out what became of a step whose answer was lost, even after a restart. Only newly loaded trips (`areNew`) can
   * show that.
   */
  async function noticeLostStep(trips: readonly DriverTripRow[], areNew: boolean): Promise<void> {
    const open = await loadUnconfirmedSubmissions();
    for (const trip of trips) {
      const sent = open.find(({ records }) => records.includes(`trip:${trip.id}`));
      const step = sent ? findTripStepByPath(sent.path, trip) : lost?.trip.id === trip.id ? lost : undefined;
      // The driver is just sending this step, so `take` shows its result.
      if (!step || getState().busy.has(pressOf(trip))) continue;
      const isTaken = areNew && isTripStepSaved(step, trips);
      const isOver = isTaken || (areNew && !(sent && mayStillBeAnswered(sent)));
      lost = isOver ? undefined : step;
      if (isOver && sent) await closeSubmission(sent.key);
      setState({
        lostStep: { operation: step.operation, end: isTaken ? 'taken' : isOver ? 'not taken' : 'unknown' },
      });
    }
  }

  return {
    ...viewModel,
    async restore() {
      const kept = await loadCachedTrips(token);
      if (!kept || getState().trips.value) return;
      setState({ trips: ready(kept.trips), readAt: kept.readAt, cachedTrips: kept.trips });
      await noticeLostStep(kept.trips, false);
    },
    async take(choice) {
      const { operation, trip, t } = choice;
      const words = buildTripStepMessages(t);
      const step = buildTripStepRequest(choice);
      if (!step) return;
      const work = async (): Promise<ActionMessage> => {
        const isEarlierOpen = (await loadUnconfirmedSubmissions()).some(({ records }) =>
          records.includes(`trip:${trip.id}`),
        );
        let end = await sendStepOnce(token, step, readNow);
        // This result belongs to the earlier step. The new one still has to be sent.
        if (isEarlierOpen && end.status === 'unclear' && !isTripStepSaved(choice, end.currentState)) {
          end = await sendStepOnce(token, step, readNow);
        }
        if (end.status === 'taken') void alertTripLoanNotice(end.answer, t);
        else if (!isTripStepSaved(choice, end.currentState)) return words.notTaken;
        return words.taken(operation);
      };
      lost = undefined;
      setState({ lostStep: null });
      await viewModel.runAction(pressOf(trip), work, words.failure);
      await noticeLostStep(getState().trips.value ?? [], false);
    },
  };
}

function pressOf({ id }: DriverTripRow): string {
  return `trip ${id}`;
}

function namePages(trips: readonly DriverTripRow[]): Promise<void> {
  const names = new Map(
    trips.flatMap((trip) => trip.routes.map((route) => [route.id, tripName(trip, route)] as const)),
  );
  return addMissingTripNames((routeId) => names.get(routeId));
}
