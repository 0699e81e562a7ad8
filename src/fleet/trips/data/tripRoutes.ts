import { type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { dedupeRows } from '@/core/server-calls/listCalls';
import { routeInvoiceSignature } from '@/records/invoices/route-invoices/routeInvoiceIndex';

import {
  readRouteTripId,
  readRowPlate,
  readTripStableId,
  routeIdsFromRouteRow,
  routeRowMatchKeys,
  tripRowMatchKeys,
} from '../records/recordIdentity';
import { filterCountableTripRoutes } from './countedRoutes';

type Rows = readonly JsonRecord[];
export type RowsById = ReadonlyMap<string, Rows>;

const TRIP_OF_ROUTE = fieldList('trip_id', 'trip.id', 'trip.trip_id');
export const NO_ROWS: Rows = [];

export function addToGroup(groups: Map<string, JsonRecord[]>, key: string, row: JsonRecord): void {
  const group = groups.get(key);
  if (group) group.push(row);
  else groups.set(key, [row]);
}

function embeddedRoutes(trip: JsonRecord): Rows {
  return [...readRecords(trip.routes), ...readRecords(trip.trip_routes)];
}

export function collectEmbeddedRoutes(trips: Rows): Rows {
  return trips.flatMap(embeddedRoutes);
}

export const routesEmbeddedOnSingleTrip = memoizeByObject((trip: JsonRecord) =>
  filterCountableTripRoutes(embeddedRoutes(trip)),
);

/**
 * Finds the trip of each route by the trip's id, or else by its code or another name. Routes without a trip are left
 * out.
 */
export function buildRoutesByTripIdMap(routes: Rows, trips: Rows): RowsById {
  const groups = new Map<string, JsonRecord[]>();
  const tripIdByKey = new Map<string, string>();
  for (const trip of trips) {
    const id = readTripStableId(trip);
    if (!id) continue;
    groups.set(id, []);
    tripIdByKey.set(id, id);
    for (const key of tripRowMatchKeys(trip)) if (!tripIdByKey.has(key)) tripIdByKey.set(key, id);
  }
  for (const route of routes) {
    const named = readRouteTripId(route);
    const tripId = tripIdByKey.get(named) ?? tripIdByKey.get(named.toLowerCase()) ?? tripIdByKeys(route, tripIdByKey);
    if (tripId) groups.get(tripId)?.push(route);
  }
  for (const trip of trips) groups.get(readTripStableId(trip))?.push(...embeddedRoutes(trip));
  return new Map([...groups].map(([id, rows]) => [id, rows.length > 0 ? filterCountableTripRoutes(rows) : NO_ROWS]));
}

function tripIdByKeys(route: JsonRecord, tripIdByKey: ReadonlyMap<string, string>): string | undefined {
  const key = routeRowMatchKeys(route).find((each) => tripIdByKey.has(each));
  return key === undefined ? undefined : tripIdByKey.get(key);
}

export function buildTrackingByTripIdMap(trips: Rows, trackingRows: Rows): RowsById {
  const groups = new Map<string, JsonRecord[]>(trips.map((trip) => [readTripStableId(trip), []]));
  groups.delete('');
  for (const row of trackingRows) groups.get(readRouteTripId(row))?.push(row);
  return groups;
}

/**
 * Prefers the routes that were loaded for the opened trip, then those in the trip's own row, then the list of routes.
 */
export function lookupRoutesForTrip(
  trip: JsonRecord,
  tripId: string,
  routesByTrip: RowsById,
  detailRoutesByTripId?: RowsById,
): Rows {
  const detail = detailRoutesByTripId?.get(tripId);
  if (detail?.length) return detail;
  const embedded = routesEmbeddedOnSingleTrip(trip);
  return embedded.length > 0 ? embedded : (routesByTrip.get(tripId) ?? NO_ROWS);
}

const rowKey = memoizeByObject((route: JsonRecord) =>
  [...routeIdsFromRouteRow(route).map((id) => id.toLowerCase()), routeInvoiceSignature(route)]
    .filter(Boolean)
    .join('|'),
);

/** All routes that the screen has loaded, without duplicates. */
export function mergeTripScreenRouteRows(routes: Rows, detailRoutesByTripId: RowsById, routesByTrip: RowsById): Rows {
  return dedupeRows([routes, ...detailRoutesByTripId.values(), ...routesByTrip.values()].flat(), rowKey);
}

export function routeBelongsToTrip(route: JsonRecord, trip: JsonRecord): boolean {
  const tripKeys = new Set(tripRowMatchKeys(trip));
  if (routeRowMatchKeys(route).some((key) => tripKeys.has(key))) return true;
  const tripId = firstPresentText(route, TRIP_OF_ROUTE);
  if (tripId) return tripId === readTripStableId(trip) || tripKeys.has(tripId.toLowerCase());
  const plate = readRowPlate(route).toLowerCase();
  return plate !== '' && plate === readRowPlate(trip).toLowerCase();
}
