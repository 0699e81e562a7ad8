import type {
  AvailableTruckRow,
  GpsAttentionRow,
  SpeedEvent,
  SpeedMonitorPayload,
  SpeedMonitorTruck,
  TripProgressRow,
} from '@/records/command-center/payload';
import { normTruckPlate } from '@/records/trucks/plates';
import { HOME_TRUCK_PREVIEW_LIMIT, movementOf } from './homeFleet';

/** The kinds of trucks that the fleet window can list, with its titles. */
export const HOME_FLEET_TITLES = {
  moving: 'Moving',
  stopped: 'Stopped',
  offline: 'Offline',
  available: 'Available',
  delayed: 'Delayed',
  overspeed: 'Overspeed',
  night: 'Night driving',
} as const;

export type HomeFleetKind = keyof typeof HOME_FLEET_TITLES;

export interface HomeFleetRow {
  readonly plate: string;
  readonly driver: string;
  readonly location: string;
  readonly status: string;
  /** Only for delayed trucks. */
  readonly tripId: string | null;
}

export interface RowsPage<Row> {
  readonly rows: readonly Row[];
  readonly page: number;
  readonly pageCount: number;
}

const HOME_FLEET_PAGE_SIZE = 10;
const MISSING = '—';

/** The first row of each truck. Without a registration, there is nothing to open. */
export function uniqueByPlate<Row extends { readonly plate: string }>(rows: readonly Row[]): readonly Row[] {
  const byPlate = new Map<string, Row>();
  for (const row of rows) {
    const plate = normTruckPlate(row.plate);
    if (plate && !byPlate.has(plate)) byPlate.set(plate, row);
  }
  return [...byPlate.values()];
}

export function paginateRows<Row>(rows: readonly Row[], index: number, size = HOME_FLEET_PAGE_SIZE): RowsPage<Row> {
  const pageCount = Math.max(1, Math.ceil(rows.length / size));
  const page = Math.min(Math.max(index, 0), pageCount - 1);
  return { rows: rows.slice(page * size, (page + 1) * size), page, pageCount };
}

interface PlacedTruck {
  readonly plate?: string;
  readonly placeName?: string;
}

function fleetRow({ plate = '', placeName }: PlacedTruck, status: string): HomeFleetRow {
  return { plate, driver: MISSING, location: placeName || MISSING, status, tripId: null };
}

/** A few trucks, starting with those that break a rule. */
export function homeTruckPreviews(
  monitor: SpeedMonitorPayload | undefined,
  longStops: readonly GpsAttentionRow[] = [],
  trucks: readonly SpeedMonitorTruck[] = monitor?.trucks ?? [],
  now = Date.now(),
): readonly HomeFleetRow[] {
  const marked = (rows: readonly PlacedTruck[] = [], status: string) => rows.map((row) => fleetRow(row, status));
  return uniqueByPlate([
    ...marked(monitor?.activeOverspeed, 'Overspeed'),
    ...marked(monitor?.activeNight, 'Night'),
    ...marked(longStops, 'Long stop'),
    ...trucks.map((truck) => fleetRow(truck, movementOf(truck, now))),
  ]).slice(0, HOME_TRUCK_PREVIEW_LIMIT);
}

interface FleetLists {
  readonly monitor: SpeedMonitorPayload | undefined;
  readonly available: readonly AvailableTruckRow[] | undefined;
  readonly delayed: readonly TripProgressRow[];
  /** The trucks that the tiles count. */
  readonly trucks: readonly SpeedMonitorTruck[];
  readonly now: number;
}

export function homeFleetRows(kind: HomeFleetKind, lists: FleetLists): readonly HomeFleetRow[] {
  const { monitor, available = [], delayed, trucks, now } = lists;
  switch (kind) {
    case 'available':
      return uniqueByPlate(available.map((row) => fleetRow(row, row.reason || 'Available')));
    case 'delayed':
      return uniqueByPlate(delayed.map(delayedRow));
    case 'overspeed':
      return uniqueByPlate(trucksWith(monitor?.activeOverspeed, trucks).map((truck) => fleetRow(truck, 'Overspeed')));
    case 'night':
      return uniqueByPlate(trucksWith(monitor?.activeNight, trucks).map((truck) => fleetRow(truck, 'Night')));
    default:
      return uniqueByPlate(trucks.map((truck) => fleetRow(truck, movementOf(truck, now)))).filter(
        ({ status }) => status === kind,
      );
  }
}

function delayedRow(trip: TripProgressRow): HomeFleetRow {
  const { driverName, overdueDays, tripId } = trip;
  const status = typeof overdueDays === 'number' ? `${overdueDays} days overdue` : 'Delayed';
  return { ...fleetRow(trip, status), driver: driverName || MISSING, tripId: tripId || null };
}

function trucksWith(
  events: readonly SpeedEvent[] = [],
  trucks: readonly SpeedMonitorTruck[],
): readonly SpeedMonitorTruck[] {
  const plates = new Set(events.map(({ plate }) => normTruckPlate(plate)));
  return trucks.filter(({ plate }) => plates.has(normTruckPlate(plate)));
}
