import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { type LifecycleAction, runLifecycleAction } from '../records/lifecycle';
import { readTripStableId, routeRowId } from '../records/recordIdentity';
import { routeDisplayName, rowTruckPlate, tripDisplayName } from '../records/rowDisplay';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { sendTripChange } from './sendTripChange';

const inFlight = new Set<string>();

/** Starts or completes a trip or one of its routes, after the user has confirmed it. */
export async function confirmAndRunLifecycleAction(
  viewModel: TripsViewModel,
  action: LifecycleAction,
  trip: JsonRecord,
  route?: JsonRecord,
): Promise<void> {
  const kind = route ? 'route' : 'trip';
  const id = route ? routeRowId(route) : readTripStableId(trip);
  if (!id) return showAlert('Error', `This ${kind} was not found. Open the list again.`);
  await runLifecycleAction({
    kind,
    action,
    id,
    inFlight,
    tripLabel: tripDisplayName(trip),
    truckLabel: rowTruckPlate(trip),
    routeLabel: route && routeDisplayName(route),
    confirm: (title, message, confirmText) =>
      confirmAction(title, message, { confirmText, destructive: action === 'complete' }),
    submit: ({ method, path }) =>
      sendTripChange(viewModel, {
        name: `${kind}-${id}-${action}`,
        trip,
        send: (token) => mutateAuthedResource(method, path, token, {}),
        failure: ['Error', `Failed to ${action} ${kind}.`],
      }),
  });
}
