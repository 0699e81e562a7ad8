import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk, type Words } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { readSubmissions } from '@/core/http/submissionMemory';
import { takeStep } from '@/core/http/takeStep';

import { serverWords } from '../serverWords';
import { alertTripLoanNotice } from './loanNotice';
import type { TripOperation } from './nextAction';
import { type DriverRoute, type DriverTripRow, readDriverTrips } from './tripRows';
import { isStepTaken, type StepWords, tripStep } from './tripStep';

interface TripsState {
  /** A failure without words is the screen's to tell. */
  readonly trips: Loaded<readonly DriverTripRow[]>;
  /** When they were read last. */
  readonly readAt: number | null;
}

interface TripStepChoice {
  readonly operation: TripOperation;
  readonly trip: DriverTripRow;
  readonly route: DriverRoute | null;
  /** Where the server heeds a key for it. */
  readonly isKeyed: boolean;
  readonly words: StepWords;
}

export interface TripsDesk extends Desk<TripsState> {
  /** Starts or completes the trip or its leg. */
  take(choice: TripStepChoice): Promise<void>;
}

const OWN_TRIPS = '/trips/drivers/me';

/** The driver's trips, and the steps that he takes on them. */
export function createTripsDesk(token: string): TripsDesk {
  const desk = createDesk<TripsState>({ trips: LOADING, readAt: null });
  const readTrips = readInto(desk, 'trips', {
    of: [OWN_TRIPS],
    async ask() {
      const trips = readDriverTrips(await fetchAuthedResource(OWN_TRIPS, token));
      desk.store.setState({ readAt: Date.now() });
      return trips;
    },
    failure: serverWords,
  });

  async function readNow(): Promise<readonly DriverTripRow[]> {
    const trips = await readTrips();
    if (trips.status !== 'ready') throw new Error(trips.message);
    return trips.value;
  }

  return {
    ...desk,
    async take(choice) {
      const { operation, trip, words } = choice;
      const step = tripStep(choice);
      if (!step) return;
      const work = async (): Promise<Words> => {
        const isEarlierOpen = (await readSubmissions()).some(({ records }) => records.includes(`trip:${trip.id}`));
        let end = await takeStep(token, step, readNow);
        // What was looked up is the earlier press: this one hasn't gone out yet.
        if (isEarlierOpen && end.status === 'unclear' && !isStepTaken(choice, end.now)) {
          end = await takeStep(token, step, readNow);
        }
        if (end.status === 'taken') void alertTripLoanNotice(end.answer);
        else if (!isStepTaken(choice, end.now)) return words.notTaken;
        return words.taken(operation);
      };
      await desk.press(`trip ${trip.id}`, work, words.failure);
    },
  };
}
