import { filledFields } from '@/core/json/sentFields';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { TripPieceProps } from '../cards/pieceProps';
import { routeRowId } from '../records/recordIdentity';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { useTrips, useTripsViewModel } from '../screen/useTrips';
import { withoutErrorsOfChangedFields } from './changeDraft';
import { FormArea, FormButtons } from './FormArea';
import { RouteFields } from './RouteFields';
import { EMPTY_ROUTE, routeBody, routeDraftErrors, routeRefusal } from './routeDraft';
import { changeBeingSent, sendTripChange, showFormErrors, storeTripRecord, writeForms } from './sendTripChange';

export function CreateRouteForm(of: TripPieceProps) {
  const viewModel = useTripsViewModel();
  const { newRouteTripId, newRoute, newRouteErrors } = useTrips(({ forms }) => forms);
  const busy = useTrips(changeBeingSent);
  const isOpen = newRouteTripId === of.tripId;
  return (
    <>
      <ActionButton
        label={isOpen ? 'Cancel Create Route' : 'Create Route'}
        tone="plain"
        disabled={busy !== ''}
        style={{ alignSelf: 'flex-start' }}
        onPress={() => writeForms(viewModel, { newRouteTripId: isOpen ? '' : of.tripId })}
      />
      {isOpen && (
        <FormArea>
          <RouteFields
            draft={newRoute}
            errors={newRouteErrors}
            customerHint="Chagua mteja."
            descriptionLabel="Description (optional)"
            onChange={(change) =>
              writeForms(viewModel, {
                newRoute: { ...viewModel.read().forms.newRoute, ...change },
                newRouteErrors: withoutErrorsOfChangedFields(newRouteErrors, change),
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

function newRouteName({ tripId }: TripPieceProps): string {
  return `trip-${tripId}-new-route`;
}

async function createRouteForTrip(viewModel: TripsViewModel, of: TripPieceProps): Promise<void> {
  const { trip, tripId } = of;
  const { newRoute } = viewModel.read().forms;
  const newRouteErrors = routeDraftErrors(newRoute);
  writeForms(viewModel, { newRouteErrors });
  if (Object.keys(newRouteErrors).length > 0) return showFormErrors(routeRefusal(newRouteErrors));
  const content = filledFields(routeBody(tripId, newRoute));
  await sendTripChange(viewModel, {
    name: newRouteName(of),
    trip,
    send: (token, reload) =>
      storeTripRecord(token, {
        path: '/routes',
        content,
        fields: ['customer_id', 'initial_location', 'final_location', 'start_date', 'end_date', 'route_type'],
        title: `${newRoute.initial_location} → ${newRoute.final_location}`,
        form: newRouteName(of),
        alike: ({ final_location }) =>
          viewModel.derived.routesOf(viewModel.read(), trip).filter((route) => route.final_location === final_location),
        idOf: routeRowId,
        reload,
      }),
    saved: () => writeForms(viewModel, { newRouteTripId: '', newRoute: EMPTY_ROUTE, newRouteErrors: {} }),
    failure: ['Error', 'Failed to create route.'],
  });
}
