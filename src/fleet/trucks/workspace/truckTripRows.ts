import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { compareTexts } from '@/core/text/compareTexts';
import { routesEmbeddedOnSingleTrip } from '@/fleet/trips/data/tripRoutes';
import { readTripId } from '@/reports/trucks/rowReaders';

type Rows = readonly JsonRecord[];

export function hasEmbeddedRoutes(trip: JsonRecord): boolean {
  return routesEmbeddedOnSingleTrip(trip).length > 0;
}

function routeFieldsOf(trip: JsonRecord | undefined): JsonRecord {
  const routes = trip && routesEmbeddedOnSingleTrip(trip);
  return routes && routes.length > 0 ? { trip_routes: routes, routes } : {};
}

function byTripId(trips: Rows): ReadonlyMap<string, JsonRecord> {
  const byId = new Map(trips.map((trip) => [readTripId(trip), trip]));
  byId.delete('');
  return byId;
}

/** The latest trips, with the routes that were loaded earlier. The new routes load later. */
export function withPreviousRoutes(trips: Rows, known: Rows): Rows {
  const byId = byTripId(known);
  return trips.map((trip) => {
    const before = byId.get(readTripId(trip));
    return before && !hasEmbeddedRoutes(trip) ? { ...before, ...trip, ...routeFieldsOf(before) } : trip;
  });
}

/** Adds what the trips with routes contain to the trips on the screen. It doesn't add or remove any trip. */
export function mergeTripRowsWithRoutePayload(shown: Rows, full: Rows): Rows {
  const byId = byTripId(full);
  return shown.map((trip) => {
    const whole = byId.get(readTripId(trip));
    return whole ? { ...trip, ...whole, ...routeFieldsOf(whole) } : trip;
  });
}

const ROUTE_OF_LINE = fieldList('route_id', 'routeId', ...ofRoute('id', 'route_id', 'routeId'));

function ofRoute(...names: readonly string[]): readonly string[] {
  return ['route', 'Route'].flatMap((place) => names.map((name) => `${place}.${name}`));
}

/** What an invoice or expense can say about its route. */
const ROUTE_FACTS: Readonly<Record<string, FieldList>> = {
  route_number: fieldList('route_number', 'routeNumber'),
  route_type: fieldList('route_type', 'routeType'),
  initial_location: fieldList('route_from', 'from', 'initial_location', 'initialLocation'),
  final_location: fieldList('route_to', 'to', 'final_location', 'finalLocation'),
  customer_name: fieldList('customer_name', 'customerName'),
  start_date: fieldList('start_date', 'startDate'),
  end_date: fieldList('end_date', 'endDate'),
  // `status` alone is missing here, because it says whether the invoice or expense is paid.
  route_status: fieldList('route_status', 'route.route_status', 'route.status'),
};

/**
 * Finds a trip's routes in its invoices and expenses, if the trip itself has none. For each detail, the first one that
 * has it counts.
 */
export function synthesizeRoutesFromFinanceLines(lines: Rows): Rows {
  const routes = new Map<string, Record<string, string>>();
  for (const line of lines) {
    const id = firstFilledText(line, ROUTE_OF_LINE);
    if (!id) continue;
    const route = routes.get(id) ?? { id, route_id: id };
    routes.set(id, route);
    for (const [name, fields] of Object.entries(ROUTE_FACTS)) route[name] ||= firstFilledText(line, fields);
  }
  return [...routes.values()].sort(
    (a, b) => amountOrZero(a.route_number) - amountOrZero(b.route_number) || compareTexts(a.id ?? '', b.id ?? ''),
  );
}
