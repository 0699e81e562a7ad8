import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { parseTime } from '@/core/time/parseTime';
import { readTruckIsActive } from '@/records/trucks/truckRows';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { RowsById } from '../data/tripRoutes';
import { readTripStableId, readTripTruckId } from '../records/recordIdentity';

type Rows = readonly JsonRecord[];

const STATUS = fieldList('status', 'trip_status');
const CHANGED = fieldList('updated_at', 'created_at', 'start_date');
const ON_TRIP = fieldList('isOnTrip', 'is_on_trip');
const TRUCK_NAME = fieldList('registration_number', 'registration_name');
const CUSTOMER = fieldList('customer_name', 'customer.customer_name');

export function readTruckId(truck: JsonRecord): string {
  return fieldText(truck.id);
}

/** A trip without a status doesn't occupy its truck. */
export function tripIsStillActive(trip: JsonRecord): boolean {
  const status = firstPresentText(trip, STATUS).toLowerCase();
  return status !== '' && !/close|fail|cancel|ended/.test(status);
}

export function tripRowTs(trip: JsonRecord): number {
  return parseTime(firstPresentText(trip, CHANGED)) || 0;
}

export function truckFlaggedOnTrip(truck: JsonRecord): boolean {
  const flag = firstPresent(truck, ON_TRIP);
  return flag === true || flag === 1 || flag === '1';
}

/** The latest open trip of each truck, by the truck's id. */
export function buildOpenTripByTruckIdMap(trips: Rows): ReadonlyMap<string, JsonRecord> {
  const open = new Map<string, JsonRecord>();
  for (const trip of trips) {
    const truckId = readTripTruckId(trip);
    if (!truckId || !tripIsStillActive(trip)) continue;
    const other = open.get(truckId);
    if (!other || tripRowTs(trip) > tripRowTs(other)) open.set(truckId, trip);
  }
  return open;
}

export function readRouteCustomerName(route: JsonRecord): string {
  return firstPresentText(route, CUSTOMER);
}

export function routeIsStillActive(route: JsonRecord): boolean {
  return !/close|fail|cancel/.test(firstPresentText(route, STATUS).toLowerCase());
}

/** For example "going · Ziwa Traders · Dar es Salaam → Lusaka; return · …", with at most two routes. */
export function summarizeOpenTripRoutes(routes: Rows): string {
  const active = routes.filter(routeIsStillActive).slice(0, 2);
  if (active.length === 0) return 'No active routes';
  return active.map((route) => joinFilled(routeParts(route), ' · ') || 'Route').join('; ');
}

function routeParts(route: JsonRecord): readonly string[] {
  const places = [fieldText(route.initial_location), fieldText(route.final_location)];
  return [fieldText(route.route_type), readRouteCustomerName(route), joinFilled(places, ' → ')];
}

/** Free trucks come first, inactive ones last. A busy truck can't be chosen until its trip is closed. */
export function buildCreateTripTruckPickOptions(
  trucks: Rows,
  trips: Rows,
  routesByTripId: RowsById,
): readonly TypeaheadOption[] {
  const openTrips = buildOpenTripByTruckIdMap(trips);
  const options = trucks.filter(readTruckId).map((truck) => {
    const id = readTruckId(truck);
    const label = firstPresentText(truck, TRUCK_NAME) || 'Truck';
    const trip = openTrips.get(id);
    const comesLater = !readTruckIsActive(truck);
    const state = comesLater ? 'Inactive' : '';
    if (!trip && !isCountedBusy(truck)) {
      const subtitle = joinFilled([state, fieldText(truck.truck_model), fieldText(truck.registration_name)], ' · ');
      return { id, label, subtitle: subtitle || undefined, selectable: true, comesLater };
    }
    const routes = trip ? (routesByTripId.get(readTripStableId(trip)) ?? []) : [];
    const use = `On trip — tap to close & use · ${summarizeOpenTripRoutes(routes)}`;
    return { id, label, subtitle: joinFilled([state, use], ' · '), selectable: false, comesLater };
  });
  return options.sort(
    (a, b) =>
      Number(a.comesLater) - Number(b.comesLater) ||
      Number(b.selectable) - Number(a.selectable) ||
      a.label.localeCompare(b.label, undefined, { sensitivity: 'base' }),
  );
}

/** The count of open trips is more reliable than the "on trip" flag. */
function isCountedBusy(truck: JsonRecord): boolean {
  const count = truck.open_trip_count === undefined ? Number.NaN : Number(truck.open_trip_count);
  return Number.isFinite(count) ? count > 0 : truckFlaggedOnTrip(truck);
}
