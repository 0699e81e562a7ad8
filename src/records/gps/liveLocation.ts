import { parseTime } from '@/core/time/parseTime';

import { classifyGpsInstant, LIVE_GPS_FRESH_MS } from './freshness';
import type { LiveVehicle } from './liveVehicle';

export const LIVE_GPS_STALE_MS = LIVE_GPS_FRESH_MS;

const COORDINATES = /^-?\d{1,3}(?:\.\d+)?\s*,\s*-?\d{1,3}(?:\.\d+)?$/;

type MaybeVehicle = LiveVehicle | null | undefined;

/** Such as "-6.81234, 39.28765". */
export function formatGpsPairFromLiveVehicle(vehicle: MaybeVehicle): string {
  const { latitude, longitude } = vehicle ?? {};
  if (latitude === undefined || longitude === undefined) return '';
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return '';
  return `${latitude.toFixed(5)}, ${longitude.toFixed(5)}`;
}

/** The provider's name for the place. Empty if there is none, or only the coordinates again. */
export function formatLiveLocationFromVehicle(vehicle: MaybeVehicle): string {
  const label = vehicle?.locationLabel?.trim() ?? '';
  return label === '—' || COORDINATES.test(label) ? '' : label;
}

export function liveGpsFixAgeMs(vehicle: MaybeVehicle, nowMs = Date.now()): number | null {
  const age = vehicle?.lastUpdate ? nowMs - parseTime(vehicle.lastUpdate) : Number.NaN;
  return Number.isFinite(age) ? age : null;
}

/** Stricter than the age of the position: the vehicle must also be online and have coordinates. */
export function liveGpsIsFresh(vehicle: MaybeVehicle, nowMs = Date.now()): boolean {
  return (
    vehicle?.status === 'online' &&
    formatGpsPairFromLiveVehicle(vehicle) !== '' &&
    classifyGpsInstant(vehicle.lastUpdate, nowMs) === 'fresh'
  );
}
