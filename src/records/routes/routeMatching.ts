import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';

import { normalizeSearchCompact } from '../matching/looseSearch';
import { readOpenTrackingRowTruckKey, readRouteRowDateRange, readRouteRowStatusLabel } from '../tracking/trackingFacts';
import { readTruckNumber } from '../trucks/truckNumber';
import { readTruckFromDashboardRoute } from './routeRows';
import { routeTypePickScore } from './routeTypes';

/** Finds the route or trip of a truck that an expense belongs to. */
const TRIP_PLATE = fieldList('truck_registration_number', 'registration_number');
const TRIP_START = fieldList('start_date', 'trip_date');
const DAY = /^\d{4}-\d\d-\d\d$/;

/** Without spaces and in lower case, for comparing trucks. */
interface RowTruck {
  readonly key: string;
  readonly plate: string;
}

/** Cached, because each truck is compared with every route. */
const truckOfRoute = memoizeByObject(
  (route: JsonRecord): RowTruck => ({
    key: normalizeSearchCompact(readOpenTrackingRowTruckKey(route)),
    plate: normalizeSearchCompact(readTruckNumber(route) || readTruckFromDashboardRoute(route)),
  }),
);
const truckOfTrip = memoizeByObject(
  (trip: JsonRecord): RowTruck => ({
    key: normalizeSearchCompact(readOpenTrackingRowTruckKey(trip)),
    plate: normalizeSearchCompact(firstFilledText(trip, TRIP_PLATE) || readTruckNumber(trip)),
  }),
);
const rangeOfRoute = memoizeByObject(readRouteRowDateRange);

/** `truckQuery` is the truck as users see it: its plate, or a label that begins with the plate. */
function truckTest(truckId: string, truckQuery: string): (truck: RowTruck) => boolean {
  const [id, query] = [normalizeSearchCompact(truckId), normalizeSearchCompact(truckQuery)];
  return ({ key, plate }) => {
    if (id && key === id) return true;
    return query !== '' && (plate.includes(query) || key.includes(query) || (plate !== '' && query.includes(plate)));
  };
}

export function routeRowMatchesTruckFilter(route: JsonRecord, truckId: string, truckQuery: string): boolean {
  return truckTest(truckId, truckQuery)(truckOfRoute(route));
}

export function tripRowMatchesTruck(trip: JsonRecord, truckId: string, truckQuery: string): boolean {
  return truckTest(truckId, truckQuery)(truckOfTrip(trip));
}

export function readTripStartDateYmd(trip: JsonRecord): string {
  return readIsoDay(firstPresentText(trip, TRIP_START)) || readIsoDay(trip.created_at);
}

/** Groups rows by the month in which they start. Rows without a date are left out. */
function byMonth(rows: readonly JsonRecord[], dayOf: (row: JsonRecord) => string): ReadonlyMap<string, JsonRecord[]> {
  const months = new Map<string, JsonRecord[]>();
  for (const row of rows) {
    const month = dayOf(row).slice(0, 7);
    const others = months.get(month);
    if (others) others.push(row);
    else if (month) months.set(month, [row]);
  }
  return months;
}

const routesByMonth = memoizeByObject((routes: readonly JsonRecord[]) =>
  byMonth(routes, (route) => rangeOfRoute(route).start),
);
const tripsByMonth = memoizeByObject((trips: readonly JsonRecord[]) => byMonth(trips, readTripStartDateYmd));

/** The row that `compare` puts first. If several are equal, the first in the list. */
function best(rows: readonly JsonRecord[], compare: (a: JsonRecord, b: JsonRecord) => number): JsonRecord | null {
  return rows.reduce<JsonRecord | null>((found, row) => (found && compare(found, row) <= 0 ? found : row), null);
}

export function findBestTripForTruckInMonth(
  truckId: string,
  truckQuery: string,
  month: string,
  trips: readonly JsonRecord[],
): JsonRecord | null {
  const isTruck = truckTest(truckId, truckQuery);
  const started = tripsByMonth(trips).get(month) ?? [];
  return best(
    started.filter((trip) => isTruck(truckOfTrip(trip))),
    (a, b) => compareNewestFirst(readTripStartDateYmd(a), readTripStartDateYmd(b)),
  );
}

export function findBestRouteForTruckInMonth(
  truckId: string,
  truckQuery: string,
  month: string,
  routes: readonly JsonRecord[],
): JsonRecord | null {
  return findBestRouteForTruck(truckId, truckQuery, routesByMonth(routes).get(month) ?? []);
}

export function findBestRouteForTruck(
  truckId: string,
  truckQuery: string,
  routes: readonly JsonRecord[],
): JsonRecord | null {
  const isTruck = truckTest(truckId, truckQuery);
  return best(
    routes.filter((route) => isTruck(truckOfRoute(route))),
    sortRouteRowsForBatchPick,
  );
}

export function truckHasRouteOrTripInMonth(
  truckId: string,
  truckQuery: string,
  month: string,
  routes: readonly JsonRecord[],
  trips: readonly JsonRecord[],
): boolean {
  return (
    findBestRouteForTruckInMonth(truckId, truckQuery, month, routes) !== null ||
    findBestTripForTruckInMonth(truckId, truckQuery, month, trips) !== null
  );
}

/** Routes there or back come before services, then open ones before closed ones, then the newest. */
export function sortRouteRowsForBatchPick(a: JsonRecord, b: JsonRecord): number {
  return (
    routeTypePickScore(a) - routeTypePickScore(b) ||
    Number(isOpen(b)) - Number(isOpen(a)) ||
    compareNewestFirst(rangeOfRoute(a).start, rangeOfRoute(b).start)
  );
}

function isOpen(route: JsonRecord): boolean {
  return readRouteRowStatusLabel(route) === 'Open';
}

/** Compares dates as text. A missing date comes last. */
export function compareNewestFirst(a: string, b: string): number {
  if (a === b) return 0;
  return a > b ? -1 : 1;
}

export function expenseDateMatchesRoute(day: string, route: JsonRecord): boolean {
  if (!DAY.test(day)) return false;
  const { start, end } = rangeOfRoute(route);
  const isWithin = (start || end) !== '' && day >= start && (!end || day <= end);
  return isWithin || day === start || day === readIsoDay(route.tracking_date);
}
