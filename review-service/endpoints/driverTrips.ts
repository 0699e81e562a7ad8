/*
 * Answers the driver's screens from the records of the caller's side. The trip list and the
 * tracking answer both start from ownTruck, which ties the account to a truck through driver_id;
 * trips are then found by that truck, not by the driver. Trip and route statuses pass through
 * inDriverWords on their way out, while decisions such as can_act use the stored status.
 */
import { type Call, endpoints, reply } from '../call';
import { planDriverTrip } from '../records/driverTrips';
import type { Truck } from '../records/trucks';
import { tripsOf } from '../reports/trips';

/** The signed-in driver's truck and trips. The office also uses the endpoints that start and complete a trip. */
export const driverTripEndpoints = endpoints()
  .get('/trips/drivers/me', (call) => {
    const { side, account } = call.var;
    // Runs before the truck and the trips are read, so that whatever it changes in the records
    // already shows in this answer.
    planDriverTrip(side.name, side.records, account);
    const truck = ownTruck(call);
    // Without a truck this compares with undefined, which matches no trip that has a truck_id, so
    // the list comes back empty.
    const trips = tripsOf(side.records).filter(({ truck_id }) => truck_id === truck?.id);
    return reply(
      call,
      trips.slice(0, 12).map((trip) => ({
        trip_id: trip.id,
        id: `driven-${trip.id}`,
        trip_status: inDriverWords(trip.status),
        current_assignment: true,
        can_act: trip.status !== 'closed',
        trip_number: trip.trip_number,
        truck_id: trip.truck_id,
        truck_registration_number: trip.truck_registration_number,
        trailer_registration_number: truck?.trailer_registration_number,
        trip_routes: side.records.routes
          .filter(({ trip_id }) => trip_id === trip.id)
          .reverse()
          .map((route) => ({
            id: route.id,
            status: inDriverWords(route.status),
            initial_location: route.initial_location,
            final_location: route.final_location,
            route_number: route.route_number,
            route_description: route.route_type === 'going' ? 'Weigh the truck before the gate.' : '',
          })),
      })),
    );
  })
  .get('/fleet/mine', (call) => reply(call, { office_phone: '0700 100 100', workshop_phone: '+255 700 100 200' }))
  .get('/tracking/assigned-truck', (call) => {
    const truck = ownTruck(call);
    if (!truck) return reply(call, null);
    return reply(call, {
      plate: truck.registration_number,
      placeName: 'Ubungo, Dar es Salaam',
      speedLabel: '0 km/h',
      movement: 'Stopped',
      lastGpsLabel: 'Last GPS 2 minutes ago',
      mapUrl: 'https://www.openstreetmap.org/?mlat=-6.79&mlon=39.2',
    });
  });

/**
 * The first match wins: if two trucks name the same driver, the later one in the list is ignored.
 */
function ownTruck({ var: { side, account } }: Call): Truck | undefined {
  return side.records.trucks.find(({ driver_id }) => driver_id === account.id);
}

function inDriverWords(status: string): string {
  return status === 'failed' ? 'not_complete' : status;
}
