import { apiPath } from '@/core/http/apiPath';
import { type RecordStep, UnconfirmedStepError } from '@/core/http/sendStepOnce';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import type { ActionMessage } from '@/core/view-models/viewModel';

import type { TripOperation } from './nextAction';
import { type DriverRoute, type DriverTripRow, routeStatus } from './tripRows';

interface StepWords {
  taken(operation: TripOperation): ActionMessage;
  /** The answer was lost, and the reloaded trip shows that the step wasn't saved. */
  readonly notTaken: ActionMessage;
  failure(error: unknown): ActionMessage;
}

export interface SelectedTripStep {
  readonly operation: TripOperation;
  readonly trip: DriverTripRow;
  readonly route: DriverRoute | null;
  /** Whether the server recognises an idempotency key for this step. */
  readonly isKeyed: boolean;
}

const PATHS: Readonly<Record<TripOperation, (tripId: string, routeId: string) => string>> = {
  'trip-start': (tripId) => apiPath`/trips/${tripId}/start`,
  'trip-complete': (tripId) => apiPath`/trips/${tripId}/complete`,
  'route-start': (_, routeId) => apiPath`/routes/${routeId}/start`,
  'route-complete': (_, routeId) => apiPath`/routes/${routeId}/complete`,
};

const OPERATIONS = ['trip-start', 'route-start', 'route-complete', 'trip-complete'] as const;

function isOfRoute(operation: TripOperation): boolean {
  return operation.startsWith('route');
}

/** Null if there is no trip or leg to send the step to. */
export function buildTripStepRequest({ operation, trip, route, isKeyed }: SelectedTripStep): RecordStep | null {
  const routeId = route?.id ?? '';
  if (isOfRoute(operation) ? !routeId : !trip.id) return null;
  // Contains the leg. Otherwise the server would take the start of the second leg for a repeat of the first.
  const key = isOfRoute(operation) ? `${operation}:${trip.rowId}:${routeId}` : `${operation}:${trip.rowId}`;
  return {
    record: `trip:${trip.id}`,
    path: PATHS[operation](trip.id, routeId),
    title: operation,
    key: isKeyed ? key : undefined,
  };
}

/** Finds the step of this trip that was sent to `path`. */
export function findTripStepByPath(path: string, trip: DriverTripRow): SelectedTripStep | undefined {
  const choices = OPERATIONS.flatMap((operation) =>
    (isOfRoute(operation) ? trip.routes : [null]).map((route) => ({ operation, trip, route, isKeyed: false })),
  );
  return choices.find((choice) => buildTripStepRequest(choice)?.path === path);
}

/** Whether the reloaded trips show that a step was saved, although its answer was lost. */
export function isTripStepSaved({ operation, trip, route }: SelectedTripStep, now: readonly DriverTripRow[]): boolean {
  const row = now.find(({ id }) => id === trip.id);
  const leg = row?.routes.find(({ id }) => id === route?.id) ?? null;
  const status = isOfRoute(operation) ? routeStatus(leg) : (row?.status ?? '');
  return operation.endsWith('start') ? ['open', 'closed'].includes(status) : status === 'closed';
}

const TAKEN: Readonly<Record<TripOperation, TextPair>> = {
  'trip-start': ['Safari imeanza.', 'Trip started.'],
  'route-start': ['Njia imeanza.', 'Route started.'],
  'route-complete': ['Njia imekamilika.', 'Route completed.'],
  'trip-complete': ['Safari imekamilika.', 'Trip completed.'],
};

/** A step whose answer was lost, and whether it was saved. */
export interface UnconfirmedTripStep {
  readonly operation: TripOperation;
  readonly end: 'unknown' | 'taken' | 'not taken';
}

export function unconfirmedTripStepMessage({ operation, end }: UnconfirmedTripStep, t: DriverText): string {
  switch (end) {
    case 'taken':
      return t(...TAKEN[operation]);
    case 'not taken':
      return t(
        'Hatua uliyobonyeza haikufika ofisini. Bonyeza tena.',
        "The step you pressed didn't reach the office. Press it again.",
      );
    case 'unknown':
      return t(
        'Hatuna uhakika kama hatua uliyobonyeza imefika ofisini. Bado tunaangalia.',
        "We're not sure the step you pressed reached the office. We're still checking.",
      );
  }
}

export function buildTripStepMessages(t: DriverText): StepWords {
  const error = t('Hitilafu', 'Error');
  return {
    taken: (operation) => [t('Imefanikiwa', 'Success'), t(...TAKEN[operation])],
    notTaken: [
      error,
      t(
        'Mtandao ulikatika, na hatua hii haikuhifadhiwa. Jaribu tena.',
        "The connection dropped, and this step wasn't saved. Try again.",
      ),
    ],
    failure: (cause) =>
      unsettledWords(cause, t) ?? [
        error,
        formatRequestFailure(cause, t, ['Hatua haikufanyika.', 'The step was not saved.']),
      ],
  };
}

function unsettledWords(error: unknown, t: DriverText): ActionMessage | undefined {
  if (!(error instanceof UnconfirmedStepError)) return undefined;
  const title = t('Haijathibitishwa', 'Not confirmed');
  return error.reason === 'awaited'
    ? [title, t('Hatua hii bado inatumwa. Subiri kidogo.', 'This step is still being sent. Wait a moment.')]
    : [
        title,
        t(
          'Hatuna uhakika kama hatua hii imehifadhiwa. Ukipata mtandao, bonyeza tena. Tutaangalia kwanza, ili isihifadhiwe mara mbili.',
          "We're not sure this step was saved. Press again when you have a connection. We'll check first, so it isn't saved twice.",
        ),
      ];
}
