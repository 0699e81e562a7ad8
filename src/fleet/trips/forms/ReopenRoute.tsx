import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { useAuth } from '@/core/session/useAuth';
import { canEditRecords } from '@/navigation/roles/recordRights';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import type { RoutePieceProps } from '../cards/laterPieces';
import { isClosedRoute } from '../cards/routeCardValues';
import { tripIdOfRoute } from '../records/recordIdentity';
import type { TripsDesk } from '../screen/tripsDesk';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { sendTripChange } from './sendTripChange';

const QUESTION =
  'Reopen this completed route so an authorised correction can be saved? Expenses and payments stay as they are. This does not resend a payment.';
const REOPENED = 'The route is open again. Unpaid expenses can be edited. Paid amounts were not changed.';
const TRIP_QUESTION =
  'The trip is completed. Reopen the trip without changing expenses or payments, then reopen the route?';

/** Below the expenses of a route that was closed too early, for those who may correct them. */
export function ReopenRoute(of: RoutePieceProps) {
  const desk = useTripsDesk();
  const { currentRole } = useAuth();
  const busy = useTrips(({ forms }) => forms.busy);
  if (!isClosedRoute(of.route) || !canEditRecords(currentRole, true)) return null;
  return (
    <ActionButton
      label="Reopen route (optional)"
      tone="quiet"
      busy={busy === nameOf(of)}
      disabled={busy !== ''}
      style={{ alignSelf: 'flex-start' }}
      onPress={() => void reopenTripRoute(desk, of)}
    />
  );
}

function nameOf({ routeId }: RoutePieceProps): string {
  return `route-${routeId}-reopen`;
}

async function reopenTripRoute(desk: TripsDesk, of: RoutePieceProps): Promise<void> {
  const { trip, route, routeId } = of;
  if (!routeId) return showAlert('Cannot reopen', 'This expense has no route id.');
  if (!(await confirmAction('Reopen route', QUESTION, { confirmText: 'Reopen route' }))) return;
  const tripId = tripIdOfRoute(route) || of.tripId;
  const change = { name: nameOf(of), trip };
  const reopen = (path: string) => mutateAuthedResource('POST', path, desk.token, {});
  const reopenRoute = () => reopen(apiPath`/routes/${routeId}/reopen`);
  let needsTrip = false;
  await sendTripChange(desk, {
    ...change,
    send: reopenRoute,
    takesRefusal(message) {
      needsTrip = tripId !== '' && /reopen the trip first/i.test(message);
      return needsTrip;
    },
    success: ['Route reopened', REOPENED],
    failure: ['Reopen failed', 'Could not reopen this route.'],
  });
  if (!needsTrip || !(await confirmAction('Reopen trip first', TRIP_QUESTION, { confirmText: 'Reopen trip' }))) return;
  await sendTripChange(desk, {
    ...change,
    async send() {
      await reopen(apiPath`/trips/${tripId}/reopen`);
      try {
        await reopenRoute();
      } catch (error) {
        // The trip is open again all the same.
        void desk.tripChanged(trip);
        throw error;
      }
    },
    success: ['Reopened', 'Trip and route are open again. Expenses and payments were not changed.'],
    failure: ['Reopen failed', 'Could not reopen.'],
  });
}
