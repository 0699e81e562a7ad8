import { groupedBy } from '../listPages';
import type { Route } from '../records/routes';

/** The trips that the routes make up, in the order of their first route; the way back belongs to the trip. */
export function tripsOf(routes: readonly Route[]) {
  return [...groupedBy(routes, ({ trip_id }) => trip_id)].flatMap(([id, legs]) => {
    const [last] = legs;
    const first = legs.at(-1);
    if (!first || !last) return [];
    const [driverFirstName = '', driverLastName = ''] = first.driver_name?.split(' ') ?? [];
    return {
      id,
      trip_number: first.trip_number,
      description: legs
        .map(({ route_name }) => route_name)
        .reverse()
        .join(', '),
      start_date: first.start_date,
      end_date: last.end_date,
      status: last.status,
      truck_id: first.truck_id,
      truck_registration_number: first.truck_registration_number,
      driver_first_name: driverFirstName,
      driver_last_name: driverLastName,
      customer_name: last.customer_name,
      current_stage: last.current_stage,
    };
  });
}
