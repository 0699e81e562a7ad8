import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, firstPresentText, prefixFields } from '@/core/json/recordFields';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { loadTruckList } from '@/records/trucks/truckList';

import { readTruckFromDashboardRoute } from './routeRows';

type PlatesById = ReadonlyMap<string, string>;

const ID_OF_TRUCK = ['id', 'uuid', 'truck_id'];
const TRUCK_OF_ROUTE = fieldList(
  'truck_id',
  ...prefixFields('truck', ID_OF_TRUCK),
  'trip.truck_id',
  ...prefixFields('trip.truck', ID_OF_TRUCK),
  'route_trip.truck_id',
  ...prefixFields('route_trip.truck', ID_OF_TRUCK),
);
const TRIP_OF_ROUTE = fieldList('trip_id', 'trip.id', 'route_trip.trip_id', 'route_trip.id');

export function readTripOfRoute(route: JsonRecord): string {
  return firstPresentText(route, TRIP_OF_ROUTE);
}

const platesOfTrucks = platesBy(
  fieldList('id', 'uuid'),
  fieldList(
    'registration_number',
    'registration_name',
    'truck_registration_number',
    'truck_registration_name',
    'truck_no',
  ),
);
const platesOfTrips = platesBy(
  fieldList('trip_id', 'id'),
  fieldList('truck_registration_number', 'truck_registration_name', 'registration_number', 'registration_name'),
);

const TRIPS_KEPT_MS = 180_000;
let keptTrips: { readonly token: string; readonly askedAt: number; readonly rows: readonly JsonRecord[] } | null = null;
watchOutdatedAnswers(
  () => ['/trips'],
  () => {
    keptTrips = null;
  },
);

/** Several screens need the trips one after another, so they are cached for three minutes. */
async function readTrips(token: string): Promise<readonly JsonRecord[]> {
  const askedAt = Date.now();
  if (keptTrips?.token === token && askedAt - keptTrips.askedAt < TRIPS_KEPT_MS) return keptTrips.rows;
  const rows = normalizeApiListResponse(await fetchAuthedResource('/trips', token));
  keptTrips = { token, askedAt, rows };
  return rows;
}

/** Adds the plate to routes that only have the id of their truck or trip. If loading fails, nothing changes. */
export async function enrichRouteRowsWithTruck(
  rows: readonly JsonRecord[],
  token: string,
): Promise<readonly JsonRecord[]> {
  if (rows.every(readTruckFromDashboardRoute)) return rows;
  try {
    const found = withPlates(rows, TRUCK_OF_ROUTE, platesOfTrucks(await loadTruckList(token)));
    if (found.every(readTruckFromDashboardRoute)) return found;
    return withPlates(found, TRIP_OF_ROUTE, platesOfTrips(await readTrips(token)));
  } catch {
    return rows;
  }
}

function withPlates(rows: readonly JsonRecord[], id: FieldList, plates: PlatesById): readonly JsonRecord[] {
  return rows.map((row) => {
    const plate = readTruckFromDashboardRoute(row) ? '' : plates.get(firstFilledText(row, id));
    return plate ? { ...row, truck_registration_number: plate, registration_number: plate } : row;
  });
}

function platesBy(id: FieldList, plate: FieldList): (rows: readonly JsonRecord[]) => PlatesById {
  return (rows) => {
    const entries = rows.map((row) => [firstPresentText(row, id), firstPresentText(row, plate)] as const);
    return new Map(entries.filter(([key, text]) => key && text));
  };
}
