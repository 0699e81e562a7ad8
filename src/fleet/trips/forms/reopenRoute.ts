import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { showAlert } from '@/platform/dialogs';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import { readRouteTripId } from '../records/recordIdentity';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { sendTripChange } from './sendTripChange';

const QUESTION =
  'Reopen this completed route so an authorised correction can be saved? Expenses and payments stay as they are. This does not resend a payment.';
const REOPENED = 'The route is open again. Unpaid expenses can be edited. Paid amounts were not changed.';
const TRIP_QUESTION =
  'The trip is completed. Reopen the trip without changing expenses or payments, then reopen the route?';

interface ReopenStep {
  send(): Promise<unknown>;
  /** Returns true if the caller handles this refusal itself, so that no error is shown. */
  takesRefusal?(message: string): boolean;
  readonly success: readonly [title: string, message: string];
  readonly failure: readonly [title: string, message: string];
}

interface ClosedRoute {
  readonly token: string;
  readonly routeId: string;
  /** Empty if the trip is unknown. */
  readonly tripId: string;
  /** Sends a step and tells the user whether it worked. */
  change(step: ReopenStep): Promise<unknown>;
  /** Called if the trip was reopened, but its route wasn't. */
  onTripAlone?(): void;
}

/** Reopens a completed route to correct its expenses. If the trip is completed too, asks to reopen the trip first. */
export async function reopenClosedRoute({ token, routeId, tripId, change, onTripAlone }: ClosedRoute): Promise<void> {
  const reopen = (path: string) => mutateAuthedResource('POST', path, token, {});
  const reopenRoute = () => reopen(apiPath`/routes/${routeId}/reopen`);
  let needsTrip = false;
  await change({
    send: reopenRoute,
    takesRefusal(message) {
      needsTrip = tripId !== '' && /reopen the trip first/i.test(message);
      return needsTrip;
    },
    success: ['Route reopened', REOPENED],
    failure: ['Reopen failed', 'Could not reopen this route.'],
  });
  if (!needsTrip || !(await confirmAction('Reopen trip first', TRIP_QUESTION, { confirmText: 'Reopen trip' }))) return;
  await change({
    async send() {
      await reopen(apiPath`/trips/${tripId}/reopen`);
      try {
        await reopenRoute();
      } catch (error) {
        onTripAlone?.();
        throw error;
      }
    },
    success: ['Reopened', 'Trip and route are open again. Expenses and payments were not changed.'],
    failure: ['Reopen failed', 'Could not reopen.'],
  });
}

export async function reopenTripRoute(viewModel: TripsViewModel, of: RouteRecordProps): Promise<void> {
  const { trip, route, routeId } = of;
  if (!routeId) return showAlert('Cannot reopen', "This expense isn't linked to a route.");
  if (!(await confirmAction('Reopen route', QUESTION, { confirmText: 'Reopen route' }))) return;
  await reopenClosedRoute({
    token: viewModel.token,
    routeId,
    tripId: readRouteTripId(route) || of.tripId,
    change: (step) => sendTripChange(viewModel, { name: `route-${routeId}-reopen`, trip, ...step }),
    onTripAlone: () => void viewModel.tripChanged(trip),
  });
}
