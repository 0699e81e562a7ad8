import { isJsonRecord } from '@/core/json/jsonRecord';

export type LiveVehicleStatus = 'online' | 'offline' | 'no_location';

/** The latest position of one tracked vehicle. Fields that the provider didn't report are missing. */
export interface LiveVehicle {
  readonly id: number;
  /** The provider's name for the vehicle, usually its plate. */
  readonly name: string;
  readonly latitude?: number;
  readonly longitude?: number;
  /** km/h. */
  readonly speed?: number;
  /** Degrees. */
  readonly heading?: number;
  /** ISO 8601. */
  readonly lastUpdate?: string;
  readonly status: LiveVehicleStatus;
  readonly locationLabel?: string;
  readonly mileageCounterKm?: number;
  readonly provider_name?: string;
  readonly tracking_provider_profile_id?: string;
}

export interface LiveFleetPayload {
  readonly vehicles: readonly LiveVehicle[];
  readonly source: string;
}

export function parseLiveFleetPayload(answer: unknown): LiveFleetPayload {
  if (!isJsonRecord(answer)) return { vehicles: [], source: 'unknown' };
  const entries: readonly unknown[] = Array.isArray(answer.vehicles) ? answer.vehicles : [];
  return {
    vehicles: entries.map(readLiveVehicle).filter((entry) => entry !== null),
    source: textOrMissing(answer.source) ?? 'unknown',
  };
}

/** Null for an entry without an id or a known status, because we can't rely on it. */
export function readLiveVehicle(entry: unknown): LiveVehicle | null {
  if (!isJsonRecord(entry)) return null;
  const id = Number(entry.id);
  const { status } = entry;
  if (!Number.isFinite(id) || !isStatus(status)) return null;
  const mileage = numberOrMissing(entry.mileageCounterKm ?? entry.mileage_counter_km);
  return {
    id,
    name: textOrMissing(entry.name) ?? 'Truck',
    latitude: numberOrMissing(entry.latitude),
    longitude: numberOrMissing(entry.longitude),
    speed: numberOrMissing(entry.speed),
    heading: numberOrMissing(entry.heading),
    lastUpdate: textOrMissing(entry.lastUpdate),
    status,
    locationLabel: textOrMissing(entry.locationLabel ?? entry.location_label),
    mileageCounterKm: mileage === undefined ? undefined : Math.round(mileage * 10) / 10,
    provider_name: textOrMissing(entry.provider_name),
    tracking_provider_profile_id: textOrMissing(entry.tracking_provider_profile_id),
  };
}

function isStatus(value: unknown): value is LiveVehicleStatus {
  return value === 'online' || value === 'offline' || value === 'no_location';
}

function textOrMissing(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}

/**
 * An empty text isn't 0. Otherwise a truck without coordinates would appear in the Gulf of Guinea, and one without a
 * speed would seem to stand still.
 */
function numberOrMissing(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}
