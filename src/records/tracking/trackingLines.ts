import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText, joinFilled, nestedRecord } from '@/core/json/recordFields';

import { formatLiveLocationFromVehicle, liveGpsIsFresh } from '../gps/liveLocation';
import type { LiveVehicle } from '../gps/liveVehicle';
import { pickLiveVehicleForTruck } from '../gps/liveVehicleMatch';
import { readPostedPositionDateFromRoute, readPostedPositionFromRoute } from '../gps/truckLocation';
import { readTruckNumber } from '../trucks/truckNumber';
import { formatGpsFixEatAge } from './gpsFixAge';
import { readGpsStay, trackingStayHeadline } from './gpsStay';
import { readTrackingRouteStageName } from './trackingFacts';
import { trackingIdleDays } from './trackingSummary';

export type LiveFleetStatus = 'idle' | 'loading' | 'ready' | 'failed';

const STAGE = fieldList('current_stage', 'active_stage.stage', 'trackingSummary.active_stage');
const SOURCE = fieldList('active_stage.source', 'stage_source', 'current_stage_source');
const STAGE_TIME = fieldList('updated_at', 'completed_at', 'started_at');
const ROW_TIME = fieldList('stage_updated_at', 'current_stage_updated_at');
const SOURCE_LABELS: ReadonlyMap<string, string> = new Map([
  ['GPS_AUTO', 'GPS automatic'],
  ['STAFF_CONFIRMED', 'Staff confirmed'],
  ['STAFF_MANUAL', 'Manual'],
]);
const WITHOUT_FIX: Readonly<Record<LiveFleetStatus, string>> = {
  idle: 'GPS: no tracker fix yet',
  loading: 'GPS: loading…',
  ready: 'GPS: no tracker fix yet',
  failed: 'GPS: did not load',
};

export function trackingGpsLocationLine(
  vehicle: LiveVehicle | null,
  status: LiveFleetStatus = 'idle',
  nowMs = Date.now(),
): string {
  const place = formatLiveLocationFromVehicle(vehicle);
  const isFresh = liveGpsIsFresh(vehicle, nowMs);
  if (!vehicle || (!isFresh && !place)) return WITHOUT_FIX[status];
  const speed = vehicle.speed !== undefined && Number.isFinite(vehicle.speed) && `${Math.round(vehicle.speed)} km/h`;
  const where = isFresh ? `GPS: ${place || 'fix OK'}` : `GPS (stale): ${place}`;
  return joinFilled([where, speed, formatGpsFixEatAge(vehicle.lastUpdate, nowMs)], ' · ');
}

/** The current stage of the route, who reported it, and when. */
export function trackingStageStatusLine(row: JsonRecord, nowMs = Date.now()): string {
  const stage = nestedRecord(row, 'active_stage');
  const source = firstFilledText(row, SOURCE);
  const updated = formatGpsFixEatAge(
    stage ? firstPresentText(stage, STAGE_TIME) : firstPresentText(row, ROW_TIME),
    nowMs,
  );
  return joinFilled(
    [
      `Stage: ${firstFilledText(row, STAGE) || '—'}`,
      source && `source ${SOURCE_LABELS.get(source.toUpperCase()) ?? source}`,
      updated && `updated ${updated}`,
    ],
    ' · ',
  );
}

/** The most important facts, such as "At Tunduma, Border · Idle: 2 days". */
export function trackingHeadline(row: JsonRecord, liveFleet: readonly LiveVehicle[]): string {
  const vehicle = pickLiveVehicleForTruck(readTruckNumber(row), liveFleet);
  const place = formatLiveLocationFromVehicle(vehicle) || readPostedPositionFromRoute(row);
  const days = trackingIdleDays(row);
  const standing = joinFilled([place && `At ${place}`, readTrackingRouteStageName(row)], ', ');
  return joinFilled([standing, days > 0 && `Idle: ${days} ${days === 1 ? 'day' : 'days'}`], ' · ');
}

/** The lines below a tracked truck: its position, its stage, and the position that staff last posted. */
export function trackingLines(
  row: JsonRecord,
  liveFleet: readonly LiveVehicle[],
  status: LiveFleetStatus,
  nowMs = Date.now(),
): readonly string[] {
  const vehicle = pickLiveVehicleForTruck(readTruckNumber(row), liveFleet);
  const stay = readGpsStay(row);
  const headline = trackingStayHeadline(row, formatLiveLocationFromVehicle(vehicle));
  const gps = trackingGpsLocationLine(vehicle, status, nowMs);
  const posted = joinFilled([readPostedPositionFromRoute(row), readPostedPositionDateFromRoute(row)], ' · ');
  const rest = [
    trackingStageStatusLine(row, nowMs),
    `Posted position: ${readPostedPositionFromRoute(row) ? posted : '—'}`,
  ];
  if (stay.status === 'offline' && headline) {
    return [headline, ...(stay.lastConfirmed ? [`Last confirmed stop: ${stay.lastConfirmed}`] : []), ...rest];
  }
  const isStanding = stay.status === 'stopped' && headline !== '' && liveGpsIsFresh(vehicle, nowMs);
  return isStanding ? [headline, gps, ...rest] : [gps, ...rest];
}
