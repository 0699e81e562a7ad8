/*
 * Makes up a day's kilometre report with one row for each open route. Plates, customers and places
 * come from the route, while distances, counters and GPS states are drawn from dice named after
 * the date.
 */
import { sumOf } from '../listPages';
import type { Records } from '../records/records';
import { createSeed, type ServiceName } from '../records/seed';

export function fleetKilometres(service: ServiceName, { routes }: Records, date: string, live: boolean) {
  const dice = createSeed(service).dice(`kilometres ${date}`);
  const rows = routes
    .filter(({ status }) => status === 'open')
    .map((route) => ({
      truck_id: route.truck_id,
      plate: route.truck_registration_number,
      registration_name: route.registration_name,
      daily_km: dice.happens(0.2) ? 0 : dice.whole(400, 6_200) / 10,
      mileage_counter_km: dice.whole(40_000, 900_000),
      location_label: route.current_position,
      gps_status: dice.happens(0.1) ? 'offline' : 'online',
      last_gps_at: `${date}T20:45:00.000Z`,
      route_id: route.id,
      route_type: route.route_type,
      customer_name: route.customer_name,
      route_label: route.route_name,
    }));
  // Each daily_km is a number of tenths, so rounding the sum to tenths only removes floating point
  // noise: 80.30000000000001 becomes 80.3.
  return {
    report_date: date,
    timezone: 'Africa/Dar_es_Salaam',
    source: live ? 'mock' : 'snapshot',
    truck_count: rows.length,
    total_km: Math.round(sumOf(rows, ({ daily_km }) => daily_km) * 10) / 10,
    rows,
  };
}
