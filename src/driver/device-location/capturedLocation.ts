import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { getBuildSetting } from '@/platform/buildConfig';
import type { DevicePosition } from '@/platform/deviceLocation';

/** A position, as it is saved on the phone and sent to the office. */
export interface CapturedLocation {
  readonly latitude: number;
  readonly longitude: number;
  /** In metres. Null if unknown. */
  readonly accuracyM: number | null;
  /** When the position was measured, as an ISO time. */
  readonly capturedAt: string;
  /** Chosen on the map or typed, not measured. */
  readonly manual: boolean;
  readonly source: 'gps' | 'map' | 'manual';
  /** The phone's last known position, because no new one could be measured. */
  readonly lastKnown: boolean;
  /** The position's age counts from here, by the phone's own clock. GPS time differs if the phone's clock is wrong. */
  readonly newAt: number;
}

export type LocationFailure = 'services_off' | 'permission_denied' | 'timeout' | 'unavailable';

export type LocationCaptureResult =
  { readonly ok: true; readonly location: CapturedLocation } | { readonly ok: false; readonly reason: LocationFailure };

interface LocationFailureCopy {
  readonly message: string;
  readonly action: 'settings' | 'retry';
  readonly actionLabel: string;
}

const SETTINGS = { action: 'settings', actionLabel: 'Open Settings / Fungua Settings' } as const;
const RETRY = { action: 'retry', actionLabel: 'Retry / Jaribu tena' } as const;

const FAILURES: Readonly<Record<LocationFailure, LocationFailureCopy>> = {
  permission_denied: {
    message:
      'Location permission is off. Open Settings and allow HARBO to use location. / Ruhusa ya mahali imezimwa. Fungua Settings.',
    ...SETTINGS,
  },
  services_off: {
    message:
      'Location services are off on this phone. Turn GPS on, then Retry. / GPS ya simu imezimwa. Washa kisha jaribu tena.',
    ...SETTINGS,
  },
  timeout: {
    message: 'GPS timed out. Move to open sky and Retry. / GPS imechelewa. Nenda nje kisha jaribu tena.',
    ...RETRY,
  },
  unavailable: {
    message:
      'GPS is not available on this phone right now. Choose a place on the map. / GPS haipatikani. Chagua mahali kwenye ramani.',
    ...RETRY,
  },
};

export function locationFailureCopy(reason: LocationFailure): LocationFailureCopy {
  return FAILURES[reason];
}

export function buildMeasuredLocation(
  { latitude, longitude, accuracy, time }: DevicePosition,
  lastKnown: boolean,
): CapturedLocation {
  const now = Date.now();
  return {
    latitude,
    longitude,
    accuracyM: typeof accuracy === 'number' && Number.isFinite(accuracy) ? accuracy : null,
    capturedAt: new Date(time || now).toISOString(),
    manual: false,
    source: 'gps',
    lastKnown,
    newAt: lastKnown && time ? time : now,
  };
}

/** A position that the driver has chosen on the map or typed. */
export function buildManualLocation(source: 'map' | 'manual', latitude: number, longitude: number): CapturedLocation {
  const newAt = Date.now();
  const capturedAt = new Date(newAt).toISOString();
  return { latitude, longitude, accuracyM: null, capturedAt, manual: true, source, lastKnown: false, newAt };
}

/** Latitude and longitude as numbers, or null if one of them isn't a number. A comma counts as the decimal point. */
export function parseCoordinates(latitude: string, longitude: string): readonly [number, number] | null {
  const place = [latitude, longitude].map((text) => (text.trim() ? Number(text.replace(',', '.')) : Number.NaN));
  const [north = Number.NaN, east = Number.NaN] = place;
  return Number.isFinite(north) && Number.isFinite(east) ? [north, east] : null;
}

/** Some phones report (0, 0), a point in the open sea, when they don't know their position. */
export function isValidShareLocation(location: CapturedLocation | null): location is CapturedLocation {
  if (!location) return false;
  const { latitude, longitude } = location;
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return false;
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 && (latitude !== 0 || longitude !== 0);
}

export function mapLink({ latitude, longitude }: Pick<CapturedLocation, 'latitude' | 'longitude'>): string {
  return `${getBuildSetting('mapsUrl')}?q=${latitude.toFixed(6)},${longitude.toFixed(6)}`;
}

const SOURCES = ['gps', 'map', 'manual'] as const;

/** Reads a position that was saved on the phone. Null if it isn't valid. */
export function readCapturedLocation(stored: unknown): CapturedLocation | null {
  if (!isJsonRecord(stored)) return null;
  const { latitude, longitude, accuracyM } = stored;
  const capturedAt = fieldText(stored.capturedAt);
  if (typeof latitude !== 'number' || typeof longitude !== 'number' || Number.isNaN(Date.parse(capturedAt)))
    return null;
  const location: CapturedLocation = {
    latitude,
    longitude,
    accuracyM: typeof accuracyM === 'number' ? accuracyM : null,
    capturedAt,
    manual: stored.manual === true,
    source: SOURCES.find((source) => source === stored.source) ?? 'gps',
    lastKnown: stored.lastKnown === true,
    newAt: typeof stored.newAt === 'number' ? stored.newAt : Date.parse(capturedAt),
  };
  return isValidShareLocation(location) ? location : null;
}
