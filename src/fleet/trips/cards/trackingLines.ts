import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { formatGpsPairFromLiveVehicle, formatLiveLocationFromVehicle } from '@/records/gps/liveLocation';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { pickLiveVehicleForTruck } from '@/records/gps/liveVehicleMatch';
import { readPostedPositionDateFromRoute, readPostedPositionFromRoute } from '@/records/gps/truckLocation';
import { readFirstTimestamp } from '@/records/rowDates';

/** The position that staff last posted for a trip's truck, and its live GPS position. A dash means unknown. */
export interface TripTrackingLines {
  readonly lastPosted: string;
  readonly gps: string;
}

const UNKNOWN = '—';
const PLATE = fieldList('truck_registration_number', 'registration_number', 'truck.registration_number');

/** `rows` are the routes and the tracking rows of the trip. */
export function tripTrackingLines(
  trip: JsonRecord,
  rows: readonly JsonRecord[],
  liveVehicles: readonly LiveVehicle[],
): TripTrackingLines {
  const latest = pickLatestRouteForTracking(rows);
  const vehicle = pickLiveVehicleForTruck(firstPresentText(trip, PLATE), liveVehicles);
  const place = formatLiveLocationFromVehicle(vehicle);
  const pair = formatGpsPairFromLiveVehicle(vehicle);
  return {
    lastPosted: (latest && joinFilled([readPostedPositionFromRoute(latest), postedDay(latest)], ' · ')) || UNKNOWN,
    gps: place || pair || UNKNOWN,
  };
}

function postedDay(route: JsonRecord): string {
  const day = readPostedPositionDateFromRoute(route);
  return day === '' || day === UNKNOWN ? '' : formatDisplayDateOnly(day);
}

/** A row with a posted position is preferred to a newer row without one. */
export function pickLatestRouteForTracking(rows: readonly JsonRecord[]): JsonRecord | null {
  let latest: { readonly row: JsonRecord; readonly isPosted: boolean; readonly time: number } | null = null;
  for (const row of rows) {
    const isPosted = readPostedPositionFromRoute(row) !== '';
    const time = trackingTime(row);
    if (!latest || (isPosted === latest.isPosted ? time > latest.time : isPosted)) latest = { row, isPosted, time };
  }
  return latest?.row ?? null;
}

function trackingTime(row: JsonRecord): number {
  return (
    readFirstTimestamp(row, ['tracking_date', 'updated_at']) ||
    positionTime(nestedRecord(row, 'current_position')) ||
    positionTime(nestedRecord(row, 'currentPosition'))
  );
}

function positionTime(position: JsonRecord | null): number {
  return position ? readFirstTimestamp(position, ['position_date', 'updated_at']) : 0;
}
