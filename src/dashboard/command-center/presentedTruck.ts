import { parseGpsMs } from '@/records/command-center/gpsClock';
import type { SpeedEvent, SpeedMonitorPayload, SpeedMonitorTruck } from '@/records/command-center/payload';
import { LIVE_GPS_FRESH_MS } from '@/records/gps/freshness';
import { normTruckPlate } from '@/records/trucks/plates';

export type TruckMovementStatus = 'moving' | 'stopped' | 'offline';

export interface PresentedTruck {
  readonly status: TruckMovementStatus;
  readonly speedKmh: number | null;
  readonly gpsMs: number | null;
  readonly placeName: string | null;
  readonly latitude: number | null;
  readonly longitude: number | null;
  /** Alerts that are active right now. */
  readonly overspeed: SpeedEvent | null;
  readonly night: SpeedEvent | null;
}

export type FleetStatusCounts = Readonly<Record<TruckMovementStatus | 'overspeed' | 'night', number>>;

/**
 * How the speed monitor shows a truck. The fleet list of the home screen has its own rules (`movementOf`) and may
 * differ.
 */
export function presentTruck(
  truck: SpeedMonitorTruck,
  monitor: SpeedMonitorPayload | undefined,
  now = Date.now(),
): PresentedTruck {
  return present(truck, eventsByPlate(monitor?.activeOverspeed), eventsByPlate(monitor?.activeNight), now);
}

type EventsByPlate = ReadonlyMap<string, SpeedEvent>;

function present(
  truck: SpeedMonitorTruck,
  overspeed: EventsByPlate,
  night: EventsByPlate,
  now: number,
): PresentedTruck {
  const plate = normTruckPlate(truck.plate);
  const gpsMs = parseGpsMs(truck.gpsTime);
  const speedKmh = truck.speedKmh ?? null;
  const { gpsLatitude, gpsLongitude } = truck;
  return {
    status: isFresh(gpsMs, now) ? statusOf(speedKmh, truck.movement) : 'offline',
    speedKmh,
    gpsMs,
    placeName: truck.placeName || null,
    latitude: typeof gpsLatitude === 'number' ? gpsLatitude : null,
    longitude: typeof gpsLongitude === 'number' ? gpsLongitude : null,
    overspeed: overspeed.get(plate) ?? null,
    night: night.get(plate) ?? null,
  };
}

function isFresh(gpsMs: number | null, now: number): boolean {
  return gpsMs !== null && gpsMs <= now && now - gpsMs < LIVE_GPS_FRESH_MS;
}

function statusOf(speedKmh: number | null, movement: string | undefined): TruckMovementStatus {
  if (speedKmh === null) return movement === 'moving' ? 'moving' : 'offline';
  return speedKmh > 0 ? 'moving' : 'stopped';
}

function eventsByPlate(events: readonly SpeedEvent[] = []): EventsByPlate {
  const byPlate = new Map<string, SpeedEvent>();
  for (const event of events) {
    const plate = normTruckPlate(event.plate);
    if (!byPlate.has(plate)) byPlate.set(plate, event);
  }
  return byPlate;
}

/** Counts each truck once by its status, and again if it is driving too fast or at night. */
export function fleetCounts(monitor: SpeedMonitorPayload | undefined, now = Date.now()): FleetStatusCounts {
  const counts = { moving: 0, stopped: 0, offline: 0, overspeed: 0, night: 0 };
  const [overspeeding, driving] = [eventsByPlate(monitor?.activeOverspeed), eventsByPlate(monitor?.activeNight)];
  for (const truck of monitor?.trucks ?? []) {
    const { status, overspeed, night } = present(truck, overspeeding, driving, now);
    counts[status] += 1;
    if (overspeed) counts.overspeed += 1;
    if (night) counts.night += 1;
  }
  return counts;
}

export function statusLabel(status: string): string {
  return status.toUpperCase();
}

export function durationText(minutes: number | null | undefined): string {
  if (minutes === null || minutes === undefined) return '';
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)} h ${minutes % 60} min`;
}

/** For example "Updated 5 min ago", or "Offline · last seen 3 h ago" for an offline truck. */
export function gpsAgeLabel(gpsMs: number | null, now: number, offline = false): string {
  if (gpsMs === null || !Number.isFinite(gpsMs)) return '';
  if (gpsMs > now) return 'Untrusted';
  return `${offline ? 'Offline · last seen' : 'Updated'} ${ageText(Math.floor((now - gpsMs) / 60_000))}`;
}

function ageText(minutes: number): string {
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes} min ago`;
  return minutes < 1440 ? `${Math.floor(minutes / 60)} h ago` : `${Math.floor(minutes / 1440)} days ago`;
}
