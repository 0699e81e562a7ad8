import { fetchAuthedResource, type ReadOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldsOf, firstFilledText, firstPresentText } from '@/core/json/recordFields';

import { readTruckFromDashboardRoute } from './routeRows';

type PlatesById = ReadonlyMap<string, string>;

/** Where one list tells the plates, and how long it is good for. */
interface PlateSource {
  readonly path: string;
  readonly options?: ReadOptions;
  readonly lifetimeMs: number;
  readonly id: FieldList;
  readonly plate: FieldList;
}

const ID_OF_TRUCK = ['id', 'uuid', 'truck_id'];
const TRUCK_OF_ROUTE = fieldList(
  'truck_id',
  ...fieldsOf('truck', ID_OF_TRUCK),
  'trip.truck_id',
  ...fieldsOf('trip.truck', ID_OF_TRUCK),
  'route_trip.truck_id',
  ...fieldsOf('route_trip.truck', ID_OF_TRUCK),
);
const TRIP_OF_ROUTE = fieldList('trip_id', 'trip.id', 'route_trip.trip_id', 'route_trip.id');

const trucks = keepPlates({
  path: '/trucks?include_finance=0',
  options: { timeoutMs: 20_000, priority: true },
  lifetimeMs: 300_000,
  id: fieldList('id', 'uuid'),
  plate: fieldList(
    'registration_number',
    'registration_name',
    'truck_registration_number',
    'truck_registration_name',
    'truck_no',
  ),
});
const trips = keepPlates({
  path: '/trips',
  lifetimeMs: 180_000,
  id: fieldList('trip_id', 'id'),
  plate: fieldList('truck_registration_number', 'truck_registration_name', 'registration_number', 'registration_name'),
});

/** Routes that only name their truck or their trip get the plate. Without a network they stay as they are. */
export async function enrichRouteRowsWithTruck(
  rows: readonly JsonRecord[],
  token: string,
): Promise<readonly JsonRecord[]> {
  if (rows.every(readTruckFromDashboardRoute)) return rows;
  try {
    const found = withPlates(rows, TRUCK_OF_ROUTE, await trucks(token));
    return found.every(readTruckFromDashboardRoute) ? found : withPlates(found, TRIP_OF_ROUTE, await trips(token));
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

/** Several screens ask one after the other: the list is read once for them, as long as it is new enough. */
function keepPlates({ path, options, lifetimeMs, id, plate }: PlateSource): (token: string) => Promise<PlatesById> {
  let kept: { readonly token: string; readonly askedAt: number; readonly plates: PlatesById } | null = null;
  return async (token) => {
    const askedAt = Date.now();
    if (kept?.token === token && askedAt - kept.askedAt < lifetimeMs) return kept.plates;
    const rows = normalizeApiListResponse(await fetchAuthedResource(path, token, options));
    const entries = rows.map((row) => [firstPresentText(row, id), firstPresentText(row, plate)] as const);
    const plates = new Map(entries.filter(([key, text]) => key && text));
    kept = { token, askedAt, plates };
    return plates;
  };
}
