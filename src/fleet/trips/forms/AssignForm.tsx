/*
 * Lets the user give one route another truck or driver and sends what changed. openAssignForm
 * copies the route's present ids into the shared forms state, where the fields then edit them.
 * Saving compares the choice with the ids kept at opening, sends the difference through
 * sendTripChange and closes the form by resetting that state. The form must be opened through
 * openAssignForm, because the comparison depends on what it stores.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { changedFields, filledFields } from '@/core/json/sentFields';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import type { FormListName } from '../data/tripsPayload';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { ChoiceField } from './ChoiceField';
import { FormArea, FormButtons, FormField } from './FormArea';
import { LoadFormLists } from './LoadFormLists';
import { driverOptions, truckOptions } from './pickerOptions';
import { NO_CHOICE } from './routeDraft';
import { getRunningTripChange, sendTripChange, updateTripForms } from './sendTripChange';

/**
 * Trucks are read from the same lists but not requested here. As a constant, the array also stays
 * the same object across renders.
 */
const LISTS: readonly FormListName[] = ['drivers'];
const TRUCK = fieldList('truck_id', 'truck.id');
const DRIVER = fieldList('driver_id', 'driver.id');
/**
 * Resets the old ids together with the choices, so that the next route is never compared with
 * those of this one.
 */
const CLOSED = { assignedRouteId: '', assignedTruck: NO_CHOICE, assignedDriver: NO_CHOICE, assignedBefore: {} };

export function closeAssignForm(viewModel: TripsViewModel): void {
  updateTripForms(viewModel, CLOSED);
}

export function openAssignForm(viewModel: TripsViewModel, { route, routeId }: RouteRecordProps): void {
  // These names are also the field names sent to the server. The old and the new ids must share
  // them, or changedFields couldn't compare the two.
  const [truck_id, driver_id] = [firstPresentText(route, TRUCK), firstPresentText(route, DRIVER)];
  updateTripForms(viewModel, {
    assignedRouteId: routeId,
    // The drivers may not have loaded yet, so the fields find the names themselves.
    assignedTruck: { id: truck_id, label: '' },
    assignedDriver: { id: driver_id, label: '' },
    assignedBefore: { truck_id, driver_id },
  });
}

/** Changes the truck or the driver of one route. */
export function AssignForm({ trip, routeId }: RouteRecordProps) {
  const viewModel = useTripsViewModel();
  const { trucks, drivers } = useTripsState(({ lists }) => lists);
  const { assignedTruck, assignedDriver } = useTripsState(({ forms }) => forms);
  const busy = useTripsState(getRunningTripChange);
  // Contains the route id, so that only the form whose change is running shows as busy. A change
  // elsewhere disables Save here but leaves Cancel usable.
  const name = `route-${routeId}-assign`;
  const save = async () => {
    // Reads the state at the moment of the press, not the values of the last render.
    const forms = viewModel.read().forms;
    const [truckId, driverId] = [forms.assignedTruck.id.trim(), forms.assignedDriver.id.trim()];
    // Text that was typed but not picked from the options has an empty id, so it doesn't count as
    // a choice.
    if (!truckId && !driverId) return showAlert('Validation', 'Choose a truck or a driver.');
    const chosen = filledFields({ truck_id: truckId, driver_id: driverId });
    // If the route had truck 5 and driver 8 and the user picks driver 9, only driver_id is sent.
    const changes = changedFields(forms.assignedBefore, chosen);
    // With nothing changed, the form closes without a request.
    if (Object.keys(changes).length === 0) return closeAssignForm(viewModel);
    await sendTripChange(viewModel, {
      name,
      trip,
      send: (token) => mutateAuthedResource('PUT', apiPath`/routes/${routeId}`, token, changes),
      saved: () => closeAssignForm(viewModel),
      failure: ['Error', 'Failed to change truck/driver.'],
    });
  };
  return (
    <FormArea>
      <LoadFormLists names={LISTS} />
      <FormField wide>
        <ChoiceField
          label="Truck"
          placeholder="Search truck…"
          options={truckOptions(trucks)}
          choice={assignedTruck}
          onChoose={(choice) => updateTripForms(viewModel, { assignedTruck: choice })}
        />
      </FormField>
      <FormField wide>
        <ChoiceField
          label="Driver"
          placeholder="Search driver…"
          options={driverOptions(drivers)}
          choice={assignedDriver}
          onChoose={(choice) => updateTripForms(viewModel, { assignedDriver: choice })}
        />
      </FormField>
      <FormButtons>
        <ActionButton
          isPressedByEnter
          label="Save"
          busy={busy === name}
          disabled={busy !== ''}
          onPress={() => void save()}
        />
        <ActionButton label="Cancel" tone="plain" disabled={busy === name} onPress={() => closeAssignForm(viewModel)} />
      </FormButtons>
    </FormArea>
  );
}
