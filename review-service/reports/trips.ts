import { groupedBy, sumOf } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';

export interface Trip {
  readonly id: string;
  readonly trip_number: string;
  readonly description: string;
  readonly start_date: string;
  readonly end_date: string | null;
  readonly status: Route['status'];
  readonly truck_id: string;
  readonly truck_registration_number: string;
  readonly driver_id?: string;
  readonly driver_first_name: string;
  readonly driver_last_name: string;
  readonly customer_name: string;
  readonly current_stage: string;
}

/** All trips. New ones without a route come first, then the others in the order of the routes. */
export function tripsOf({ routes, newTrips, tripChanges }: Records): readonly Trip[] {
  const legsByTrip = groupedBy(routes, ({ trip_id }) => trip_id);
  const driven = [...legsByTrip].flatMap(([id, legs]) => tripOf(id, legs) ?? []);
  const planned = newTrips.filter(({ id }) => !legsByTrip.has(id));
  return [...planned, ...driven].map((trip) => ({ ...trip, ...tripChanges.get(trip.id) }));
}

/** A trip consists of all its routes, there and back. */
function tripOf(id: string, legs: readonly Route[]): Trip | null {
  const [last] = legs;
  const first = legs.at(-1);
  if (!first || !last) return null;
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
}

export function withTotals(trips: readonly Trip[], records: Records) {
  const amountsOf = (rows: readonly { readonly route_id: string | null; readonly total_amount: number }[]) =>
    groupedBy(rows, ({ route_id }) => route_id);
  const [billed, spent] = [amountsOf(records.invoices), amountsOf(countedExpenses(records))];
  const legs = groupedBy(records.routes, ({ trip_id }) => trip_id);
  return trips.map((trip) => {
    const ids = (legs.get(trip.id) ?? []).map(({ id }) => id);
    const total = (of: typeof billed) =>
      sumOf(
        ids.flatMap((id) => of.get(id) ?? []),
        ({ total_amount }) => total_amount,
      );
    return { ...trip, total_trip_invoice: total(billed), total_trip_expenses: total(spent) };
  });
}
