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
import type { TripsViewModel } from '../screen/tripsViewModel';
import { useTrips, useTripsViewModel } from '../screen/useTrips';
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
  const viewModel = useTripsViewModel();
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
            onPress={() => void takeLifecycleStep(viewModel, step, trip, route)}
          />
        )}
        <ActionButton
          label={isAssigned ? 'Cancel Truck/Driver' : 'Truck / Driver'}
          tone="plain"
          disabled={disabled}
          onPress={() => (isAssigned ? closeAssignForm(viewModel) : openAssignForm(viewModel, of))}
        />
        {!isEdited && (
          <>
            <ActionButton
              label="Edit Route"
              tone="plain"
              disabled={disabled}
              onPress={() => startRouteEdit(viewModel, of)}
            />
            <ActionButton
              label="Delete Route"
              tone="danger"
              busy={busy === `route-${routeId}-delete`}
              disabled={disabled}
              onPress={() => void deleteRoute(viewModel, of)}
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
  const viewModel = useTripsViewModel();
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
          writeForms(viewModel, {
            routeEdit: { ...viewModel.read().forms.routeEdit, ...change },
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
          onPress={() => void saveRouteEdit(viewModel, of)}
        />
        <ActionButton label="Cancel" tone="plain" disabled={busy !== ''} onPress={() => closeRouteEdit(viewModel)} />
      </FormButtons>
    </FormArea>
  );
}

function startRouteEdit(viewModel: TripsViewModel, { route }: RoutePieceProps): void {
  const routeEdit = routeDraftOf(route, viewModel.derived.customerNames(viewModel.read()));
  writeForms(viewModel, { editedRoute: route, routeEdit, routeEditErrors: {} });
}

function closeRouteEdit(viewModel: TripsViewModel): void {
  writeForms(viewModel, { editedRoute: null, routeEditErrors: {} });
}

async function saveRouteEdit(viewModel: TripsViewModel, { trip, tripId, routeId }: RoutePieceProps): Promise<void> {
  const { editedRoute, routeEdit } = viewModel.read().forms;
  if (!editedRoute) return;
  const ofTrip = tripIdOfRoute(editedRoute) || tripId;
  const routeEditErrors = routeDraftErrors(routeEdit);
  writeForms(viewModel, { routeEditErrors });
  if (Object.keys(routeEditErrors).length > 0) return showFormErrors(routeRefusal(routeEditErrors));
  const opened = routeDraftOf(editedRoute, new Map());
  const changes = changedFields(routeBody(ofTrip, opened), routeBody(ofTrip, routeEdit));
  if (Object.keys(changes).length === 0) return closeRouteEdit(viewModel);
  await sendTripChange(viewModel, {
    name: `route-${routeId}-edit`,
    trip,
    send: (token) => mutateAuthedResource('PUT', apiPath`/routes/${routeId}`, token, changes),
    saved: () => closeRouteEdit(viewModel),
    failure: ['Error', 'Failed to update route.'],
  });
}

async function deleteRoute(viewModel: TripsViewModel, { trip, routeId }: RoutePieceProps): Promise<void> {
  const isSure = await confirmAction('Delete Route', 'Are you sure you want to delete this route?', {
    confirmText: 'Delete',
    destructive: true,
  });
  if (!isSure) return;
  await sendTripChange(viewModel, {
    name: `route-${routeId}-delete`,
    trip,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/routes/${routeId}`, token),
    failure: ['Error', 'Failed to delete route.'],
  });
}
