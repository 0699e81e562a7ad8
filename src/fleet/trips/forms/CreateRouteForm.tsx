import { filledFields } from '@/core/json/sentFields';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { TripRecordProps } from '../cards/tripRecordProps';
import { routeRowId } from '../records/recordIdentity';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { clearChangedFieldErrors } from './clearChangedFieldErrors';
import { FormArea, FormButtons } from './FormArea';
import { RouteFields } from './RouteFields';
import { buildRouteBody, EMPTY_ROUTE_DRAFT, routeValidationMessage, validateRouteDraft } from './routeDraft';
import {
  getRunningTripChange,
  saveNewTripRecord,
  sendTripChange,
  showValidationError,
  updateTripForms,
} from './sendTripChange';

export function CreateRouteForm(of: TripRecordProps) {
  const viewModel = useTripsViewModel();
  const { newRouteTripId, newRoute, newRouteErrors } = useTripsState(({ forms }) => forms);
  const busy = useTripsState(getRunningTripChange);
  const isOpen = newRouteTripId === of.tripId;
  return (
    <>
      <ActionButton
        label={isOpen ? 'Cancel Create Route' : 'Create Route'}
        tone="plain"
        disabled={busy !== ''}
        style={{ alignSelf: 'flex-start' }}
        onPress={() => updateTripForms(viewModel, { newRouteTripId: isOpen ? '' : of.tripId })}
      />
      {isOpen && (
        <FormArea>
          <RouteFields
            draft={newRoute}
            errors={newRouteErrors}
            customerHint="Chagua mteja."
            descriptionLabel="Description (optional)"
            onChange={(change) =>
              updateTripForms(viewModel, {
                newRoute: { ...viewModel.read().forms.newRoute, ...change },
                newRouteErrors: clearChangedFieldErrors(newRouteErrors, change),
              })
            }
          />
          <FormButtons>
            <ActionButton
              isPressedByEnter
              label="Save Route"
              busy={busy === newRouteName(of)}
              disabled={busy !== ''}
              onPress={() => void createRouteForTrip(viewModel, of)}
            />
          </FormButtons>
        </FormArea>
      )}
    </>
  );
}

function newRouteName({ tripId }: TripRecordProps): string {
  return `trip-${tripId}-new-route`;
}

async function createRouteForTrip(viewModel: TripsViewModel, of: TripRecordProps): Promise<void> {
  const { trip, tripId } = of;
  const { newRoute } = viewModel.read().forms;
  const newRouteErrors = validateRouteDraft(newRoute);
  updateTripForms(viewModel, { newRouteErrors });
  if (Object.keys(newRouteErrors).length > 0) return showValidationError(routeValidationMessage(newRouteErrors));
  const content = filledFields(buildRouteBody(tripId, newRoute));
  await sendTripChange(viewModel, {
    name: newRouteName(of),
    trip,
    send: (token, reload) =>
      saveNewTripRecord(token, {
        path: '/routes',
        content,
        fields: ['customer_id', 'initial_location', 'final_location', 'start_date', 'end_date', 'route_type'],
        title: `${newRoute.initial_location} → ${newRoute.final_location}`,
        form: newRouteName(of),
        findSimilar: ({ final_location }) =>
          viewModel.derived.routesOf(viewModel.read(), trip).filter((route) => route.final_location === final_location),
        readId: routeRowId,
        reload,
      }),
    saved: () => updateTripForms(viewModel, { newRouteTripId: '', newRoute: EMPTY_ROUTE_DRAFT, newRouteErrors: {} }),
    failure: ['Error', 'Failed to create route.'],
  });
}
