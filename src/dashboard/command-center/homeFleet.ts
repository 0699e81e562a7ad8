import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { getBuildSetting } from '@/platform/buildConfig';
import { parseGpsMs } from '@/records/command-center/gpsClock';
import type { SpeedMonitorTruck } from '@/records/command-center/payload';
import { LIVE_GPS_FRESH_MS } from '@/records/gps/freshness';
import { normTruckPlate } from '@/records/trucks/plates';

export const HOME_TRUCK_PREVIEW_LIMIT = 8;

/** A truck's location, as sent by the driver's phone. */
export interface HomeLocationShare {
  readonly plate: string;
  readonly placeName: string | null;
  readonly capturedAt: string | null;
  readonly mapUrl: string | null;
}

type Movement = 'moving' | 'stopped' | 'offline';

/** A truck in the fleet list of the home screen. */
export interface HomeOpsPreviewRow {
  readonly plate: string;
  readonly location: string;
  readonly movement: Movement;
  readonly speedLabel: string;
  readonly gpsLabel: string;
  readonly trackerLine: string;
  readonly driverLine: string | null;
  readonly mapUrl: string | null;
  /** All texts that the search looks at, in lower case. */
  readonly searched: string;
}

const NO_PLACE = 'Location not stored';
const [MINUTE_MS, HOUR_MS, DAY_MS] = [60_000, 3_600_000, 86_400_000];

export function gpsAgeMs(time: string | null | undefined, now: number): number | null {
  const at = parseGpsMs(time);
  return at === null ? null : Math.max(0, now - at);
}

export function gpsIsStale(time: string | null | undefined, now: number): boolean {
  const age = gpsAgeMs(time, now);
  return age === null || age >= LIVE_GPS_FRESH_MS;
}

export function homeSpeedLabel(speed: number | null | undefined, gpsTime: string | undefined, now: number): string {
  if (typeof speed !== 'number') return 'Speed not stored';
  return gpsIsStale(gpsTime, now) ? 'Speed stale' : `${Math.round(speed)} km/h`;
}

export function homeGpsLabel(time: string | null | undefined, now: number): string {
  return `Last GPS ${ageText(gpsAgeMs(time, now))}`;
}

function ageText(age: number | null): string {
  if (age === null) return 'not stored';
  if (age < MINUTE_MS) return 'just now';
  if (age < HOUR_MS) return `${Math.round(age / MINUTE_MS)} min ago`;
  return age < DAY_MS ? `${Math.round(age / HOUR_MS)} h ago` : `${Math.round(age / DAY_MS)} d ago`;
}

/** Whether a truck is moving, according to its GPS tracker. Old or incomplete data counts as offline. */
export function movementOf({ movement, gpsTime, speedKmh }: SpeedMonitorTruck, now: number): Movement {
  if (movement === 'offline' || gpsIsStale(gpsTime, now)) return 'offline';
  if (movement === 'moving' || (speedKmh ?? 0) > 0) return 'moving';
  return speedKmh === 0 ? 'stopped' : 'offline';
}

export function parseLocationShares(answer: unknown): readonly HomeLocationShare[] {
  return readRecords(isJsonRecord(answer) ? answer.rows : answer).map((row) => ({
    plate: fieldText(row.truckPlate ?? row.plate),
    placeName: fieldText(row.placeName) || null,
    capturedAt: fieldText(row.capturedAt) || null,
    mapUrl: fieldText(row.mapUrl) || null,
  }));
}

/** The latest location of each truck, by registration. */
function latestShares(shares: readonly HomeLocationShare[]): ReadonlyMap<string, HomeLocationShare> {
  const latest = new Map<string, HomeLocationShare>();
  for (const share of shares) {
    const plate = normTruckPlate(share.plate);
    if (!plate) continue;
    const held = latest.get(plate);
    const at = parseGpsMs(share.capturedAt);
    if (!held || (at !== null && at >= (parseGpsMs(held.capturedAt) ?? Number.NEGATIVE_INFINITY))) {
      latest.set(plate, share);
    }
  }
  return latest;
}

/** Trucks with a GPS tracker, followed by those that only a driver's phone has located. */
export function buildHomeOpsPreview(
  trucks: readonly SpeedMonitorTruck[],
  shares: readonly HomeLocationShare[] = [],
  now = Date.now(),
): readonly HomeOpsPreviewRow[] {
  const shared = latestShares(shares);
  const seen = new Set<string>();
  const rows: HomeOpsPreviewRow[] = [];
  for (const truck of trucks) {
    const plate = normTruckPlate(truck.plate);
    if (!plate || seen.has(plate)) continue;
    seen.add(plate);
    const share = shared.get(plate);
    const [speedLabel, gpsLabel] = [
      homeSpeedLabel(truck.speedKmh, truck.gpsTime, now),
      homeGpsLabel(truck.gpsTime, now),
    ];
    const place = placeText(truck.placeName);
    rows.push(
      searchable({
        plate: truck.plate ?? '',
        location: place === NO_PLACE && share ? placeText(share.placeName) : place,
        movement: movementOf(truck, now),
        speedLabel,
        gpsLabel,
        trackerLine: `Tracker GPS · ${speedLabel} · ${gpsLabel}`,
        driverLine: share ? driverLine(share, now) : null,
        mapUrl: mapAddress(truck) ?? safeMapUrl(share),
      }),
    );
  }
  for (const [plate, share] of shared) {
    if (seen.has(plate)) continue;
    rows.push(
      searchable({
        plate,
        location: placeText(share.placeName),
        movement: gpsIsStale(share.capturedAt, now) ? 'offline' : 'stopped',
        speedLabel: 'Speed not stored',
        gpsLabel: homeGpsLabel(share.capturedAt, now),
        trackerLine: 'Tracker GPS · not on this list',
        driverLine: driverLine(share, now),
        mapUrl: safeMapUrl(share),
      }),
    );
  }
  return rows;
}

function searchable(row: Omit<HomeOpsPreviewRow, 'searched'>): HomeOpsPreviewRow {
  const { plate, location, movement, trackerLine, driverLine } = row;
  return { ...row, searched: [plate, location, movement, trackerLine, driverLine].join(' ').toLowerCase() };
}

function placeText(place: string | null | undefined): string {
  return place && place !== '—' ? place : NO_PLACE;
}

function driverLine(share: HomeLocationShare, now: number): string {
  return `Driver-shared · ${placeText(share.placeName)} · Shared ${ageText(gpsAgeMs(share.capturedAt, now))}`;
}

function mapAddress({ gpsLatitude, gpsLongitude }: SpeedMonitorTruck): string | null {
  if (typeof gpsLatitude !== 'number' || typeof gpsLongitude !== 'number') return null;
  return `${getBuildSetting('mapsUrl')}?q=${gpsLatitude},${gpsLongitude}`;
}

/** These links come from drivers' phones. For safety, only links to web pages are allowed. */
function safeMapUrl(share: HomeLocationShare | undefined): string | null {
  return share?.mapUrl && /^https?:\/\//i.test(share.mapUrl) ? share.mapUrl : null;
}

export function filterHomeOpsPreview(rows: readonly HomeOpsPreviewRow[], search: string): readonly HomeOpsPreviewRow[] {
  const wanted = search.trim().toLowerCase();
  return wanted ? rows.filter(({ searched }) => searched.includes(wanted)) : rows;
}

export interface HomeOpsCounts extends Readonly<Record<Movement, number>> {
  readonly attention: number;
}

export function homeOpsCounts(rows: readonly HomeOpsPreviewRow[], attention = 0): HomeOpsCounts {
  const counts = { moving: 0, stopped: 0, offline: 0 };
  for (const { movement } of rows) counts[movement] += 1;
  return { ...counts, attention };
}
