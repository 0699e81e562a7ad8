/*
 * Adds a trip of two legs for a driver whose first listed route is closed, and copies that route
 * for everything that isn't set here. It changes the routes and the set of planned drivers in
 * place, and that set ensures that a driver is handled at most once.
 */
import type { Account } from './accounts';
import type { Records } from './records';
import { NOTHING_TRACKED, type Route } from './routes';
import { createSeed, type ServiceName } from './seed';

/** Plans a trip there and back the first time a driver loads his trips, so that every test driver has one to start. */
export function planDriverTrip(service: ServiceName, records: Records, driver: Account): void {
  const truck = records.trucks.find(({ driver_id }) => driver_id === driver.id);
  const last = records.routes.find(({ truck_id }) => truck_id === truck?.id);
  if (!last || records.plannedDrivers.has(driver.id)) return;
  // The driver is marked even if his route isn't closed, so no trip is planned for him later
  // either.
  records.plannedDrivers.add(driver.id);
  if (last.status !== 'closed') return;
  const seed = createSeed(service);
  // The count already includes this driver. The first one gets the numbers 3 and 4 for the ids of
  // his legs and the next one 5 and 6, so they don't collide.
  const place = records.plannedDrivers.size;
  const number = String(Math.max(...records.routes.map(({ trip_number }) => Number(trip_number))) + 1);
  const leg = (way: 1 | 2, from: string, to: string): Route => ({
    ...last,
    id: seed.id('planned route', place * 2 + way),
    route_number: `${number}-${way}`,
    route_name: `${from} - ${to}`,
    route_type: way === 1 ? 'going' : 'return',
    initial_location: from,
    final_location: to,
    status: 'not_started',
    current_stage: 'Loading',
    border_name: null,
    start_date: seed.daysAgo(0),
    end_date: null,
    trip_id: seed.id('planned trip', place),
    trip_number: number,
    invoice_number: null,
    ...NOTHING_TRACKED,
  });
  // The list runs from newest to oldest, so the return leg stands before the leg that precedes it.
  records.routes.unshift(leg(2, 'Tunduma', 'Dar es Salaam'), leg(1, 'Dar es Salaam', 'Tunduma'));
}
