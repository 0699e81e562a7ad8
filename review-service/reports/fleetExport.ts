/*
 * Turns a list of trips into export rows, one for each route, so a trip with three routes gives
 * three rows and a trip without routes gives none. The total counts trips, while the row limit and
 * the truncated flag count route rows. The finance summary covers all the given trips, also those
 * whose rows the limit cuts off.
 */
import { businessDay } from '@/core/time/businessTime';

import { groupedBy } from '../listPages';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import type { Trip } from './trips';
import { financeSummary } from './tripWorkspace';

const DAY_MS = 86_400_000;
const MOST_ROWS = 5_000;

export function fleetExport(records: Records, trips: readonly Trip[], filters: string) {
  const routes = groupedBy(records.routes, ({ trip_id }) => trip_id);
  const rows = trips.flatMap((trip) => routes.get(trip.id)?.map((route) => exportRow(trip, route)) ?? []);
  return {
    generatedAt: new Date().toISOString(),
    filters,
    total: trips.length,
    truncated: rows.length > MOST_ROWS,
    finance: financeSummary(records, new Set(trips.map(({ id }) => id))),
    rows: rows.slice(0, MOST_ROWS),
  };
}

function exportRow(trip: Trip, route: Route) {
  // A route without an end date is measured up to the day that businessDay returns.
  const last = Date.parse(route.end_date ?? businessDay());
  // The start day isn't counted: 2026-03-01 to 2026-03-04 gives 3 days, and a route that ends on
  // its first day gives 0.
  const days = Math.round((last - Date.parse(route.start_date)) / DAY_MS);
  return {
    tripRouteNumber: route.route_number,
    truckRegistration: route.truck_registration_number,
    trailerRegistration: route.trailer_registration_number,
    driverName: route.driver_name,
    driverMobile: route.driver_phone_number,
    routeName: route.route_name,
    customerName: route.customer_name,
    trackingPosition: route.current_position,
    gpsAt: route.tracking_date && `${route.tracking_date}T11:30:00.000Z`,
    tripStatus: trip.status,
    tripStart: trip.start_date,
    tripEnd: trip.end_date,
    duration: `${days} ${days === 1 ? 'day' : 'days'}`,
  };
}
