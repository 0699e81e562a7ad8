import type { Words } from '@/core/desks/desk';
import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { type Step, UnsettledStep } from '@/core/http/takeStep';

import { serverWords } from '../serverWords';
import type { TripOperation } from './nextAction';
import { type DriverRoute, type DriverTripRow, routeStatus } from './tripRows';
import type { DriverText } from './tripWords';

/** What the driver reads at the end of a step. */
export interface StepWords {
  taken(operation: TripOperation): Words;
  /** No answer came, and the trip shows that nothing was done. */
  readonly notTaken: Words;
  failure(error: unknown): Words;
}

interface ChosenStep {
  readonly operation: TripOperation;
  readonly trip: DriverTripRow;
  readonly route: DriverRoute | null;
  readonly isKeyed: boolean;
}

const PATHS: Readonly<Record<TripOperation, (tripId: string, routeId: string) => string>> = {
  'trip-start': (tripId) => apiPath`/trips/${tripId}/start`,
  'trip-complete': (tripId) => apiPath`/trips/${tripId}/complete`,
  'route-start': (_, routeId) => apiPath`/routes/${routeId}/start`,
  'route-complete': (_, routeId) => apiPath`/routes/${routeId}/complete`,
};

function isOfRoute(operation: TripOperation): boolean {
  return operation.startsWith('route');
}

/** Null where there is no leg to take it on. */
export function tripStep({ operation, trip, route, isKeyed }: ChosenStep): Step | null {
  const routeId = route?.id ?? '';
  if (isOfRoute(operation) ? !routeId : !trip.id) return null;
  // Each leg has a start of its own: under one key, the second would be taken for a repeat of the first.
  const key = isOfRoute(operation) ? `${operation}:${trip.rowId}:${routeId}` : `${operation}:${trip.rowId}`;
  return {
    record: `trip:${trip.id}`,
    path: PATHS[operation](trip.id, routeId),
    title: operation,
    key: isKeyed ? key : undefined,
  };
}

/** Whether a step whose answer was lost shows in the trips as they are now. */
export function isStepTaken({ operation, trip, route }: ChosenStep, now: readonly DriverTripRow[]): boolean {
  const row = now.find(({ id }) => id === trip.id);
  const leg = row?.routes.find(({ id }) => id === route?.id) ?? null;
  const status = isOfRoute(operation) ? routeStatus(leg) : (row?.status ?? '');
  return operation.endsWith('start') ? ['open', 'closed'].includes(status) : status === 'closed';
}

const TAKEN: Readonly<Record<TripOperation, readonly [sw: string, en: string]>> = {
  'trip-start': ['Safari imeanza.', 'Trip started.'],
  'route-start': ['Njia imeanza.', 'Route started.'],
  'route-complete': ['Njia imekamilika.', 'Route completed.'],
  'trip-complete': ['Safari imekamilika.', 'Trip completed.'],
};

/** In the driver's language. */
export function localStepWords(t: DriverText): StepWords {
  const error = t('Hitilafu', 'Error');
  return {
    taken: (operation) => [t('Imefanikiwa', 'Success'), t(...TAKEN[operation])],
    notTaken: [
      error,
      t(
        'Mtandao ulikatika na hatua haikufanyika. Jaribu tena.',
        'The line was lost and the step was not saved. Try again.',
      ),
    ],
    failure: (cause) =>
      unsettledWords(cause, t) ?? [error, serverWords(cause) || t('Hatua haikufanyika.', 'The step was not saved.')],
  };
}

/** The home has always told these in English. What only a bad line brings is told in the driver's language. */
export function homeStepWords(t: DriverText): StepWords {
  return {
    taken: (operation) => ['Success', TAKEN[operation][1]],
    notTaken: localStepWords(t).notTaken,
    failure: (cause) => unsettledWords(cause, t) ?? ['Error', parseApiError(cause, 'Action failed.')],
  };
}

function unsettledWords(error: unknown, t: DriverText): Words | undefined {
  if (!(error instanceof UnsettledStep)) return undefined;
  const title = t('Haijathibitishwa', 'Not confirmed');
  return error.reason === 'awaited'
    ? [title, t('Hatua bado inatumwa. Subiri kidogo.', 'The step is still being sent. Wait a moment.')]
    : [
        title,
        t(
          'Haijulikani kama hatua imefanyika. Ukipata mtandao bonyeza tena: kwanza tutaangalia.',
          'It is not known whether the step was saved. Press again when you have a connection: it is looked up first.',
        ),
      ];
}
