import { filledFields } from '@/core/json/sentFields';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { TripPieceProps } from '../cards/pieceProps';
import { routeRowId } from '../records/recordIdentity';
import type { TripsDesk } from '../screen/tripsDesk';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { withoutErrorsOfChangedFields } from './changeDraft';
import { FormArea, FormButtons } from './FormArea';
import { RouteFields } from './RouteFields';
import { EMPTY_ROUTE, routeBody, routeDraftErrors, routeRefusal } from './routeDraft';
import { changeBeingSent, sendTripChange, showFormErrors, storeTripRecord, writeForms } from './sendTripChange';

export function CreateRouteForm(of: TripPieceProps) {
  const desk = useTripsDesk();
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
        onPress={() => writeForms(desk, { newRouteTripId: isOpen ? '' : of.tripId })}
      />
      {isOpen && (
        <FormArea>
          <RouteFields
            draft={newRoute}
            errors={newRouteErrors}
            customerHint="Chagua mteja."
            descriptionLabel="Description (optional)"
            onChange={(change) =>
              writeForms(desk, {
                newRoute: { ...desk.read().forms.newRoute, ...change },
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
              onPress={() => void createRouteForTrip(desk, of)}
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

async function createRouteForTrip(desk: TripsDesk, of: TripPieceProps): Promise<void> {
  const { trip, tripId } = of;
  const { newRoute } = desk.read().forms;
  const newRouteErrors = routeDraftErrors(newRoute);
  writeForms(desk, { newRouteErrors });
  if (Object.keys(newRouteErrors).length > 0) return showFormErrors(routeRefusal(newRouteErrors));
  const content = filledFields(routeBody(tripId, newRoute));
  await sendTripChange(desk, {
    name: newRouteName(of),
    trip,
    send: (token, readAgain) =>
      storeTripRecord(token, {
        path: '/routes',
        content,
        fields: ['customer_id', 'initial_location', 'final_location', 'start_date', 'end_date', 'route_type'],
        title: `${newRoute.initial_location} → ${newRoute.final_location}`,
        form: newRouteName(of),
        alike: ({ final_location }) =>
          desk.derived.routesOf(desk.read(), trip).filter((route) => route.final_location === final_location),
        idOf: routeRowId,
        readAgain,
      }),
    saved: () => writeForms(desk, { newRouteTripId: '', newRoute: EMPTY_ROUTE, newRouteErrors: {} }),
    failure: ['Error', 'Failed to create route.'],
  });
}
