/*
 * Turns the server's answer about live vehicles into typed records for the map. Each entry goes
 * through `readLiveVehicle` first and then gains its device number, key and provider, whose field
 * names may be in snake case or camel case. An answer that isn't a record gives an empty fleet
 * instead of an error, and unreadable entries are left out.
 */
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { type LiveVehicle, readLiveVehicle } from '@/records/gps/liveVehicle';

/** A vehicle on the live map. `unitId` is the number of its GPS device, by which we find its open route. */
export interface LiveMapVehicle extends LiveVehicle {
  readonly unitId: number;
  readonly compositeKey?: string;
}

export interface LiveMapFleet {
  readonly vehicles: readonly LiveMapVehicle[];
  readonly source: string;
}

const UNIT = fieldList('unitId', 'unit_id');
const KEY = fieldList('compositeKey', 'composite_key');
const PROFILE = fieldList('tracking_provider_profile_id', 'trackingProviderProfileId');
const PROVIDER = fieldList('provider_name', 'providerName');

export function readLiveMapFleet(answer: unknown): LiveMapFleet {
  if (!isJsonRecord(answer)) return { vehicles: [], source: 'unknown' };
  const entries: readonly unknown[] = Array.isArray(answer.vehicles) ? answer.vehicles : [];
  return {
    vehicles: entries.map(readFleetVehicle).filter((vehicle) => vehicle !== null),
    source: fieldText(answer.source) || 'unknown',
  };
}

function readFleetVehicle(entry: unknown): LiveMapVehicle | null {
  const vehicle = readLiveVehicle(entry);
  if (!vehicle || !isJsonRecord(entry)) return null;
  const unit = firstFilledText(entry, UNIT);
  // "0042" becomes 42, while an empty text or "A7" falls back to the vehicle's id. The check for
  // an empty text is needed because `Number('')` is 0, which would give all vehicles without a
  // device number the same unit.
  return {
    ...vehicle,
    unitId: unit !== '' && Number.isFinite(Number(unit)) ? Number(unit) : vehicle.id,
    compositeKey: firstFilledText(entry, KEY) || undefined,
    tracking_provider_profile_id: firstFilledText(entry, PROFILE) || undefined,
    provider_name: firstFilledText(entry, PROVIDER) || undefined,
  };
}
