import { useEffect, useState } from 'react';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { closeTripForCreateReuse } from '@/records/trips/closeTrip';
import { loadTruckList } from '@/records/trucks/truckList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type FormListName, fetchTripsForTruckLite } from '../data/tripsPayload';
import { ChoiceField } from '../forms/ChoiceField';
import { FormArea, FormButtons, FormField } from '../forms/FormArea';
import { LoadFormLists } from '../forms/LoadFormLists';
import { driverOptions } from '../forms/pickerOptions';
import { validateRequiredFields } from '../forms/routeDraft';
import {
  getRunningTripChange,
  saveNewTripRecord,
  sendTripChange,
  showValidationError,
  updateTripForms,
} from '../forms/sendTripChange';
import { EMPTY_TRIP_DRAFT, SAVING_NEW_TRIP, type TripDraft } from '../forms/tripForms';
import { readTripStableId } from '../records/recordIdentity';
import { tripDisplayName } from '../records/rowDisplay';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { buildCreateTripTruckPickOptions, buildOpenTripByTruckIdMap } from './truckPick';

type TruckListStatus = 'loading' | 'ready' | 'stalled' | 'error';

const LISTS: readonly FormListName[] = ['drivers'];
const STALLED_MS = 12_000;

const TRUCKS_FAILED = 'Could not load trucks. Close Create Trip and open it again.';
const TRUCK_HINTS: Readonly<Record<TruckListStatus, string>> = {
  loading: 'Loading trucks…',
  ready: 'No truck matches that search.',
  stalled: TRUCKS_FAILED,
  error: TRUCKS_FAILED,
};

export function CreateTripForm() {
  const viewModel = useTripsViewModel();
  const truckList = useTruckList(viewModel);
  const { trip, tripErrors } = useTripsState(({ forms }) => forms);
  const busy = useTripsState(getRunningTripChange);
  const tripsComplete = useTripsState((state) => state.tripsComplete);
  const { trucks, trips, drivers } = useTripsState(({ lists }) => lists);
  const state = viewModel.read();
  const routesOf = new Map(
    [...buildOpenTripByTruckIdMap(trips).values()].map((open) => [
      readTripStableId(open),
      viewModel.derived.routesOf(state, open),
    ]),
  );
  const change = (next: Partial<TripDraft>) =>
    updateTripForms(viewModel, { trip: { ...viewModel.read().forms.trip, ...next } });
  return (
    <FormArea>
      <LoadFormLists names={LISTS} />
      <FormField wide>
        <ChoiceField
          label="Truck"
          placeholder="Search truck (plate / name)…"
          hint="Ready trucks first, inactive ones last. On trip — shows route & customer; tap to close trip then select."
          options={buildCreateTripTruckPickOptions(trucks, trips, routesOf)}
          // Until all trips have loaded, we don't know which trucks are free.
          takesNamed={tripsComplete}
          choice={trip.truck}
          error={tripErrors.truck_id}
          showLoadingWhenEmpty={truckList === 'loading'}
          emptyOptionsHint={TRUCK_HINTS[truckList]}
          onChoose={(truck) => change({ truck })}
          onPressBlocked={(option) => void closeTripForTruckReuse(viewModel, option)}
        />
      </FormField>
      <FormField wide>
        <ChoiceField
          label="Driver"
          placeholder="Search driver…"
          hint="Chagua dereva kutoka orodha."
          options={driverOptions(drivers)}
          choice={trip.driver}
          error={tripErrors.driver_id}
          onChoose={(driver) => change({ driver })}
        />
      </FormField>
      <FormField>
        <DatePickField
          label="Start date"
          value={trip.startDate}
          error={tripErrors.start_date}
          onChange={(startDate) => change({ startDate })}
        />
      </FormField>
      <FormField wide>
        <FormTextField
          label="Description (optional)"
          value={trip.description}
          onChangeText={(description) => change({ description })}
        />
      </FormField>
      <FormButtons>
        <ActionButton
          isPressedByEnter
          label="Save Trip"
          busy={busy === SAVING_NEW_TRIP}
          disabled={busy !== ''}
          onPress={() => void createTrip(viewModel)}
        />
      </FormButtons>
    </FormArea>
  );
}

/** The screen loads its trucks late. If necessary, this form loads them first. */
function useTruckList(viewModel: TripsViewModel): TruckListStatus {
  const hasTrucks = useTripsState(({ lists }) => lists.trucks.length > 0);
  const [status, setStatus] = useState<TruckListStatus>('loading');
  useEffect(() => {
    if (hasTrucks) return;
    let isOpen = true;
    const stalling = setTimeout(() => setStatus('stalled'), STALLED_MS);
    const show = (trucks: readonly JsonRecord[]) => {
      if (!isOpen) return;
      clearTimeout(stalling);
      if (trucks.length > 0) viewModel.write(({ lists }) => ({ lists: { ...lists, trucks } }));
      else setStatus('error');
    };
    loadTruckList(viewModel.token).then(show, () => show([]));
    return () => {
      isOpen = false;
      clearTimeout(stalling);
    };
  }, [viewModel, hasTrucks]);
  return hasTrucks ? 'ready' : status;
}

/** Closes the open trip of a busy truck, so that the truck can be chosen. */
async function closeTripForTruckReuse(viewModel: TripsViewModel, { id, label }: TypeaheadOption): Promise<void> {
  const truckId = String(id);
  const openTripIn = (trips: readonly JsonRecord[]) => buildOpenTripByTruckIdMap(trips).get(truckId);
  // The truck's open trip may be older than the trips on the screen, or the trips may still be loading.
  const trip =
    openTripIn(viewModel.read().lists.trips) ?? openTripIn(await fetchTripsForTruckLite(viewModel.token, truckId));
  const tripId = trip && readTripStableId(trip);
  if (!tripId) return showAlert('Truck', `Couldn't load the open trip of ${label}. Refresh, then try again.`);
  const question = `${label} is on ${tripDisplayName(trip)}.\n\nClose that trip and use this truck for a new trip?`;
  const options = { confirmText: 'Close & select', destructive: true };
  if (!(await confirmAction('Close trip first?', question, options))) return;
  await sendTripChange(viewModel, {
    name: `trip-${tripId}-closed`,
    trip,
    send: (token) => closeTripForCreateReuse(token, tripId),
    saved: () =>
      updateTripForms(viewModel, { trip: { ...viewModel.read().forms.trip, truck: { id: truckId, label } } }),
    failure: ['Error', 'Failed to close trip.'],
  });
}

async function createTrip(viewModel: TripsViewModel): Promise<void> {
  const { truck, driver, startDate, description } = viewModel.read().forms.trip;
  const tripErrors = validateRequiredFields({
    truck_id: [truck.id, 'Truck is required.'],
    driver_id: [driver.id, 'Driver is required.'],
    start_date: [startDate, 'Start date is required.'],
  });
  updateTripForms(viewModel, { tripErrors });
  if (Object.keys(tripErrors).length > 0) {
    return showValidationError('Truck, driver and start date are required.');
  }
  const body = {
    truck_id: truck.id,
    driver_id: driver.id,
    start_date: startDate.trim(),
    ...(description.trim() && { description: description.trim() }),
  };
  let created: JsonRecord | null = null;
  await sendTripChange(viewModel, {
    name: SAVING_NEW_TRIP,
    async send(token, reload) {
      created = await saveNewTripRecord(token, {
        path: '/trips',
        content: body,
        fields: ['truck_id', 'driver_id', 'start_date'],
        title: `Trip of ${truck.label}`,
        form: SAVING_NEW_TRIP,
        // Only the truck's open trip can be the new one. Older trips may look new because they loaded late.
        findSimilar({ truck_id: truckId }) {
          const trip = buildOpenTripByTruckIdMap(viewModel.read().lists.trips).get(fieldText(truckId));
          return trip ? [trip] : [];
        },
        readId: readTripStableId,
        reload,
      });
    },
    saved() {
      updateTripForms(viewModel, { isTripOpen: false, trip: EMPTY_TRIP_DRAFT, tripErrors: {} });
      // The new trip hasn't started yet, so the filter for open trips would hide it.
      if (created) viewModel.openTrip(readTripStableId(created));
    },
    success: ['Success', 'Trip created successfully.'],
    failure: ['Error', 'Failed to create trip.'],
  });
}
