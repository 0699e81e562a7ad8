import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import { DeliveryEvidencePanel } from '../delivery/DeliveryEvidencePanel';
import { lifecycleButtonLabel, routeLifecycleAction } from '../records/lifecycle';
import { readRouteTripId, routeRowId } from '../records/recordIdentity';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { AssignForm, closeAssignForm, openAssignForm } from './AssignForm';
import { clearChangedFieldErrors } from './clearChangedFieldErrors';
import { confirmAndRunLifecycleAction } from './confirmAndRunLifecycleAction';
import { FormArea, FormButtons } from './FormArea';
import { RouteFields } from './RouteFields';
import { buildRouteBody, buildRouteDraft, routeValidationMessage, validateRouteDraft } from './routeDraft';
import { getRunningTripChange, sendTripChange, showValidationError, updateTripForms } from './sendTripChange';

const TRIP_STATUS = fieldList('status', 'trip_status');
const ROUTE_STATUS = fieldList('status', 'route_status');

export function RouteActions(of: RouteRecordProps) {
  const { trip, route, routeId } = of;
  const viewModel = useTripsViewModel();
  const busy = useTripsState(getRunningTripChange);
  const { isEdited, isAssigned } = useTripsState(({ forms }) => ({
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
            onPress={() => void confirmAndRunLifecycleAction(viewModel, step, trip, route)}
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

function RouteEditForm(of: RouteRecordProps) {
  const viewModel = useTripsViewModel();
  const { routeEdit, routeEditErrors } = useTripsState(({ forms }) => forms);
  const busy = useTripsState(getRunningTripChange);
  return (
    <FormArea>
      <RouteFields
        draft={routeEdit}
        errors={routeEditErrors}
        customerHint="Chagua mteja."
        descriptionLabel="Description"
        onChange={(change) =>
          updateTripForms(viewModel, {
            routeEdit: { ...viewModel.read().forms.routeEdit, ...change },
            routeEditErrors: clearChangedFieldErrors(routeEditErrors, change),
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

function startRouteEdit(viewModel: TripsViewModel, { route }: RouteRecordProps): void {
  const routeEdit = buildRouteDraft(route, viewModel.derived.customerNames(viewModel.read()));
  updateTripForms(viewModel, { editedRoute: route, routeEdit, routeEditErrors: {} });
}

function closeRouteEdit(viewModel: TripsViewModel): void {
  updateTripForms(viewModel, { editedRoute: null, routeEditErrors: {} });
}

async function saveRouteEdit(viewModel: TripsViewModel, { trip, tripId, routeId }: RouteRecordProps): Promise<void> {
  const { editedRoute, routeEdit } = viewModel.read().forms;
  if (!editedRoute) return;
  const ofTrip = readRouteTripId(editedRoute) || tripId;
  const routeEditErrors = validateRouteDraft(routeEdit);
  updateTripForms(viewModel, { routeEditErrors });
  if (Object.keys(routeEditErrors).length > 0) return showValidationError(routeValidationMessage(routeEditErrors));
  const opened = buildRouteDraft(editedRoute, new Map());
  const changes = changedFields(buildRouteBody(ofTrip, opened), buildRouteBody(ofTrip, routeEdit));
  if (Object.keys(changes).length === 0) return closeRouteEdit(viewModel);
  await sendTripChange(viewModel, {
    name: `route-${routeId}-edit`,
    trip,
    send: (token) => mutateAuthedResource('PUT', apiPath`/routes/${routeId}`, token, changes),
    saved: () => closeRouteEdit(viewModel),
    failure: ['Error', 'Failed to update route.'],
  });
}

async function deleteRoute(viewModel: TripsViewModel, { trip, routeId }: RouteRecordProps): Promise<void> {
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
