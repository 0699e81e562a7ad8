import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresent, firstPresentRecord, firstPresentText, nestedRecord } from '@/core/json/recordFields';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from './routeRows';

const ID = fieldList('id', 'uuid');
const TRIP_TRUCK = fieldList('trip.truck');
const CUSTOMER_NAME = fieldList('customer_name', 'name');
const TRACKING_SUMMARY = fieldList('tracking_summary', 'trackingSummary');

/** Routes by id. Rows of the same route are merged, because each may have only a part of it. */
export const buildRouteRowById = memoizeByObject((routes: readonly JsonRecord[]): ReadonlyMap<string, JsonRecord> => {
  const byId = new Map<string, JsonRecord>();
  for (const route of routes) {
    const id = firstPresentText(route, ID);
    if (!id) continue;
    const known = byId.get(id);
    byId.set(id, known ? mergeRouteRows(known, route) : route);
  }
  return byId;
});

function mergeRouteRows(known: JsonRecord, newcomer: JsonRecord): JsonRecord {
  const richer = pickRicherRoute(known, newcomer);
  const other = richer === known ? newcomer : known;
  const merged: Record<string, unknown> = { ...other, ...richer };

  const position = fieldText(richer.current_position_name ?? other.current_position_name);
  if (position) merged.current_position_name = position;

  const customerName = readCustomerFromDashboardRoute(richer) || readCustomerFromDashboardRoute(other);
  if (customerName) {
    merged.customer_name = customerName;
    const customer = nestedRecord(merged, 'customer');
    if (customer && !firstPresentText(customer, CUSTOMER_NAME)) {
      merged.customer = { ...customer, customer_name: customerName };
    }
  }

  const summary = {
    ...firstPresentRecord(other, TRACKING_SUMMARY),
    ...firstPresentRecord(richer, TRACKING_SUMMARY),
  };
  if (Object.keys(summary).length > 0) {
    merged.tracking_summary = summary;
    merged.trackingSummary = summary;
  }
  return merged;
}

function pickRicherRoute(known: JsonRecord, newcomer: JsonRecord): JsonRecord {
  const knownHasTruck = readTruckFromDashboardRoute(known) !== '';
  const newcomerHasTruck = readTruckFromDashboardRoute(newcomer) !== '';
  if (knownHasTruck !== newcomerHasTruck) return newcomerHasTruck ? newcomer : known;
  const onlyNewcomerKnowsTripTruck = !firstPresent(known, TRIP_TRUCK) && firstPresent(newcomer, TRIP_TRUCK);
  return onlyNewcomerKnowsTripTruck ? newcomer : known;
}
