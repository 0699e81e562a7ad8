import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import type { RoutePieceProps } from '../cards/pieceProps';
import { DeliveryEvidencePanel } from '../delivery/DeliveryEvidencePanel';
import { lifecycleButtonLabel, routeLifecycleAction } from '../records/lifecycle';
import { routeRowId, tripIdOfRoute } from '../records/recordIdentity';
import type { TripsDesk } from '../screen/tripsDesk';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { AssignForm, closeAssignForm, openAssignForm } from './AssignForm';
import { withoutErrorsOfChangedFields } from './changeDraft';
import { FormArea, FormButtons } from './FormArea';
import { takeLifecycleStep } from './lifecycleStep';
import { RouteFields } from './RouteFields';
import { routeBody, routeDraftErrors, routeDraftOf, routeRefusal } from './routeDraft';
import { changeBeingSent, sendTripChange, showFormErrors, writeForms } from './sendTripChange';

const TRIP_STATUS = fieldList('status', 'trip_status');
const ROUTE_STATUS = fieldList('status', 'route_status');

export function RouteActions(of: RoutePieceProps) {
  const { trip, route, routeId } = of;
  const desk = useTripsDesk();
  const busy = useTrips(changeBeingSent);
  const { isEdited, isAssigned } = useTrips(({ forms }) => ({
    isEdited: forms.editedRoute !== null && routeRowId(forms.editedRoute) === routeId,
    isAssigned: forms.assignedRouteId === routeId,
  }));
  const step = routeLifecycleAction(firstPresentText(route, ROUTE_STATUS), firstPresentText(trip, TRIP_STATUS));
  const disabled = busy !== '';
  return (
    <>
      <FormButtons>
        {step && (
          <ActionButton
            label={lifecycleButtonLabel('route', step)}
            tone="plain"
            busy={busy === `route-${routeId}-${step}`}
            disabled={disabled}
            onPress={() => void takeLifecycleStep(desk, step, trip, route)}
          />
        )}
        <ActionButton
          label={isAssigned ? 'Cancel Truck/Driver' : 'Truck / Driver'}
          tone="plain"
          disabled={disabled}
          onPress={() => (isAssigned ? closeAssignForm(desk) : openAssignForm(desk, of))}
        />
        {!isEdited && (
          <>
            <ActionButton
              label="Edit Route"
              tone="plain"
              disabled={disabled}
              onPress={() => startRouteEdit(desk, of)}
            />
            <ActionButton
              label="Delete Route"
              tone="danger"
              busy={busy === `route-${routeId}-delete`}
              disabled={disabled}
              onPress={() => void deleteRoute(desk, of)}
            />
          </>
        )}
      </FormButtons>
      {isAssigned && <AssignForm {...of} />}
      {isEdited ? <RouteEditForm {...of} /> : <DeliveryEvidencePanel routeId={routeId} />}
    </>
  );
}

function RouteEditForm(of: RoutePieceProps) {
  const desk = useTripsDesk();
  const { routeEdit, routeEditErrors } = useTrips(({ forms }) => forms);
  const busy = useTrips(changeBeingSent);
  return (
    <FormArea>
      <RouteFields
        draft={routeEdit}
        errors={routeEditErrors}
        customerHint="Chagua mteja."
        descriptionLabel="Description"
        onChange={(change) =>
          writeForms(desk, {
            routeEdit: { ...desk.read().forms.routeEdit, ...change },
            routeEditErrors: withoutErrorsOfChangedFields(routeEditErrors, change),
          })
        }
      />
      <FormButtons>
        <ActionButton
          isPressedByEnter
          label="Save"
          busy={busy === `route-${of.routeId}-edit`}
          disabled={busy !== ''}
          onPress={() => void saveRouteEdit(desk, of)}
        />
        <ActionButton label="Cancel" tone="plain" disabled={busy !== ''} onPress={() => closeRouteEdit(desk)} />
      </FormButtons>
    </FormArea>
  );
}

function startRouteEdit(desk: TripsDesk, { route }: RoutePieceProps): void {
  const routeEdit = routeDraftOf(route, desk.derived.customerNames(desk.read()));
  writeForms(desk, { editedRoute: route, routeEdit, routeEditErrors: {} });
}

function closeRouteEdit(desk: TripsDesk): void {
  writeForms(desk, { editedRoute: null, routeEditErrors: {} });
}

async function saveRouteEdit(desk: TripsDesk, { trip, tripId, routeId }: RoutePieceProps): Promise<void> {
  const { editedRoute, routeEdit } = desk.read().forms;
  if (!editedRoute) return;
  const ofTrip = tripIdOfRoute(editedRoute) || tripId;
  const routeEditErrors = routeDraftErrors(routeEdit);
  writeForms(desk, { routeEditErrors });
  if (Object.keys(routeEditErrors).length > 0) return showFormErrors(routeRefusal(routeEditErrors));
  const opened = routeDraftOf(editedRoute, new Map());
  const changes = changedFields(routeBody(ofTrip, opened), routeBody(ofTrip, routeEdit));
  if (Object.keys(changes).length === 0) return closeRouteEdit(desk);
  await sendTripChange(desk, {
    name: `route-${routeId}-edit`,
    trip,
    send: (token) => mutateAuthedResource('PUT', apiPath`/routes/${routeId}`, token, changes),
    saved: () => closeRouteEdit(desk),
    failure: ['Error', 'Failed to update route.'],
  });
}

async function deleteRoute(desk: TripsDesk, { trip, routeId }: RoutePieceProps): Promise<void> {
  const isSure = await confirmAction('Delete Route', 'Are you sure you want to delete this route?', {
    confirmText: 'Delete',
    destructive: true,
  });
  if (!isSure) return;
  await sendTripChange(desk, {
    name: `route-${routeId}-delete`,
    trip,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/routes/${routeId}`, token),
    failure: ['Error', 'Failed to delete route.'],
  });
}
