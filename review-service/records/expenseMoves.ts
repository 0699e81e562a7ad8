/*
 * Describes the move of an expense to another route. The snapshots copy the truck, the trip and
 * route numbers and the places as they were, so a later change to the route doesn't alter the
 * record of the move.
 */
import type { Route } from './routes';

type RouteSnapshot = Pick<Route, 'trip_number' | 'route_number' | 'initial_location' | 'final_location'> & {
  readonly truck_number: string;
};

export interface ExpenseMove {
  readonly id: string;
  readonly request_id: string;
  readonly expense_id: string;
  readonly source_snapshot: RouteSnapshot | null;
  readonly target_snapshot: RouteSnapshot;
  readonly reason: string;
  readonly actor_name: string;
  readonly created_at: string;
}

export function routeSnapshot(route: Route): RouteSnapshot {
  const { truck_registration_number, trip_number, route_number, initial_location, final_location } = route;
  return { truck_number: truck_registration_number, trip_number, route_number, initial_location, final_location };
}
