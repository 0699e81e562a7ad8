import { readGpsFixTime } from '../tracking/gpsFixAge';
import type { LiveVehicle } from './liveVehicle';

/** A GPS position is fresh while it is younger than this. */
export const LIVE_GPS_FRESH_MS = 30 * 60 * 1000;

export type GpsInstantClass = 'missing' | 'invalid' | 'future' | 'stale' | 'fresh';
export type FleetMotion = 'moving' | 'stopped' | 'stale';

type Instant = Date | number | string | null | undefined;

function timeOf(instant: Instant): number | null {
  if (instant === undefined || instant === null || instant === '') return null;
  return typeof instant === 'string' ? readGpsFixTime(instant) : Number(instant);
}

export function classifyGpsInstant(instant: Instant, nowMs: number, windowMs = LIVE_GPS_FRESH_MS): GpsInstantClass {
  const time = timeOf(instant);
  if (time === null) return 'missing';
  if (!Number.isFinite(time)) return 'invalid';
  if (time > nowMs) return 'future';
  return nowMs - time >= windowMs ? 'stale' : 'fresh';
}

/** The time since `instant` in its two largest units, such as "2h 5m". Null if it is missing or in the future. */
export function formatDurationSince(instant: Instant, nowMs = Date.now()): string | null {
  const time = timeOf(instant);
  if (time === null || !(time <= nowMs)) return null;
  const seconds = Math.floor((nowMs - time) / 1000);
  if (seconds < 60) return `${seconds}s`;
  const minutes = Math.floor(seconds / 60);
  if (minutes < 60) return `${minutes}m`;
  const hours = Math.floor(minutes / 60);
  return hours < 48 ? twoUnits(hours, 'h', minutes % 60, 'm') : twoUnits(Math.floor(hours / 24), 'd', hours % 24, 'h');
}

function twoUnits(large: number, largeUnit: string, small: number, smallUnit: string): string {
  return small === 0 ? `${large}${largeUnit}` : `${large}${largeUnit} ${small}${smallUnit}`;
}

export interface FleetMotionInput {
  readonly updatedAt: Instant;
  readonly nowMs: number;
  readonly speed: number | string | null | undefined;
  readonly hasPosition: boolean;
}

/** Also "stale" if the position or the speed isn't known. */
export function fleetMotion({ updatedAt, nowMs, speed, hasPosition }: FleetMotionInput): FleetMotion {
  if (!hasPosition || classifyGpsInstant(updatedAt, nowMs) !== 'fresh') return 'stale';
  const kmh = typeof speed === 'string' && speed.trim() ? Number(speed) : speed;
  if (typeof kmh !== 'number' || !Number.isFinite(kmh)) return 'stale';
  return kmh > 0 ? 'moving' : 'stopped';
}

export function hasCoordinates({ latitude, longitude }: LiveVehicle): boolean {
  return latitude !== undefined && longitude !== undefined;
}

export function liveFleetMotion(vehicle: LiveVehicle, nowMs: number): FleetMotion {
  return fleetMotion({
    updatedAt: vehicle.lastUpdate,
    nowMs,
    speed: vehicle.speed,
    hasPosition: hasCoordinates(vehicle),
  });
}

export interface FleetRequest {
  readonly aborted: boolean;
  readonly requestId: number;
  readonly latestRequestId: number;
  readonly customerId: unknown;
  readonly requestCustomerId: unknown;
}

/** Requests can overtake each other. Only the latest one's answer counts, and only for the customer on screen. */
export function acceptFleetPayload(request: FleetRequest): boolean {
  return (
    !request.aborted &&
    request.requestId === request.latestRequestId &&
    request.customerId === request.requestCustomerId
  );
}
