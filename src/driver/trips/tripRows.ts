import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

/** One leg of a trip. */
export interface DriverRoute {
  readonly id: string;
  /** As the server sends it. `routeStatus` returns it in lower case. */
  readonly status: string;
  /** Null if the server doesn't send the place. */
  readonly from: string | null;
  readonly to: string | null;
  readonly number: string;
  readonly note: string;
}

export interface DriverTripRow {
  /** Used in the trip's addresses on the server. */
  readonly id: string;
  /** Id of the row in the server's list. It may differ from the trip's id. */
  readonly rowId: string;
  readonly status: string;
  readonly number: string;
  readonly truckId: string;
  readonly plate: string;
  readonly trailer: string;
  /** False after the trip was given to another driver. */
  readonly isAssigned: boolean;
  readonly mayAct: boolean;
  readonly routes: readonly DriverRoute[];
  /** The server's record, which contains the contact numbers. */
  readonly contacts: JsonRecord;
}

export function readDriverTrips(reply: unknown): readonly DriverTripRow[] {
  return normalizeApiListResponse(reply).map((row) => ({
    id: fieldText(row.trip_id ?? row.id),
    rowId: fieldText(row.id),
    status: tripStatusOf(row),
    number: fieldText(row.trip_number),
    truckId: fieldText(row.truck_id),
    plate: fieldText(row.truck_registration_number),
    trailer: fieldText(row.trailer_registration_number),
    isAssigned: row.current_assignment !== false,
    mayAct: row.can_act !== false,
    routes: readRecords(Array.isArray(row.trip_routes) ? row.trip_routes : row.routes).map(readRoute),
    contacts: row,
  }));
}

function readRoute(route: JsonRecord): DriverRoute {
  const place = (value: unknown) => (value === undefined || value === null ? null : fieldText(value));
  return {
    id: fieldText(route.id ?? route.route_id),
    status: fieldText(route.status),
    from: place(route.initial_location),
    to: place(route.final_location),
    number: fieldText(route.route_number),
    note: fieldText(route.route_description),
  };
}

/** An empty `trip_status` means that the trip has no status. Only a missing one is replaced by `status`. */
function tripStatusOf(row: unknown): string {
  return isJsonRecord(row) ? fieldText(row.trip_status ?? row.status).toLowerCase() : '';
}

export function driverCanActOnTrip(trip: DriverTripRow | null): boolean {
  return trip?.mayAct === true && trip.isAssigned && !['closed', 'not_complete'].includes(trip.status);
}

/** The trip in progress, otherwise the next one. */
export function pickAssignedTrip(trips: readonly DriverTripRow[]): DriverTripRow | null {
  const find = (status: string) => trips.find((trip) => trip.isAssigned && trip.status === status);
  return find('open') ?? find('not_started') ?? null;
}

export function pickHistoryTrips(
  trips: readonly DriverTripRow[],
  assigned: DriverTripRow | null,
): readonly DriverTripRow[] {
  return trips.filter(({ id }) => id !== '' && id !== assigned?.id);
}

/** The first leg that isn't closed, even if it is cancelled. If all are closed, the last one. */
export function pickCurrentRoute(trip: DriverTripRow | null): DriverRoute | null {
  const routes = trip?.routes ?? [];
  return routes.find((route) => routeStatus(route) !== 'closed') ?? routes.at(-1) ?? null;
}

/** The leg that the driver is working on. Skips cancelled legs if another leg is open or not started. */
export function findWorkingRoute(trip: DriverTripRow | null): DriverRoute | null {
  const current = pickCurrentRoute(trip);
  if (!trip || routeStatus(current) !== 'not_complete') return current;
  const find = (status: string) => trip.routes.find((route) => routeStatus(route) === status);
  return find('open') ?? find('not_started') ?? current;
}

export function routeStatus(route: DriverRoute | null): string {
  return route?.status.toLowerCase() ?? '';
}

/** Such as "Dar es Salaam → Tunduma". A missing place is shown as "—", but an empty one stays empty. */
export function routeLine(route: DriverRoute | null): string {
  return `${route?.from ?? '—'} → ${route?.to ?? '—'}`;
}

/** Such as "31 · Dar es Salaam → Tunduma". */
export function tripName(trip: DriverTripRow | null, route: DriverRoute | null): string {
  return `${trip?.number || '—'} · ${routeLine(route)}`;
}
