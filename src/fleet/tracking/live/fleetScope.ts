import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  fieldList,
  fieldTexts,
  firstFilledText,
  joinFilled,
  nestedRecord,
  prefixFields,
} from '@/core/json/recordFields';
import { trackingSummaryPaths } from '@/records/tracking/trackingSummary';

import type { LiveMapVehicle } from './liveMapVehicle';

/** Identifies the vehicles on certain routes. */
export interface FleetMatchKeys {
  readonly deviceIds: ReadonlySet<string>;
  /** Devices of trucks without a GPS provider. They match vehicles of any provider. */
  readonly deviceIdsOfNoProfile: ReadonlySet<string>;
  /** Provider and device, joined as "profile:device". */
  readonly deviceProfileKeys: ReadonlySet<string>;
  readonly plates: ReadonlySet<string>;
}

/** Other texts by which the search finds a truck, in lower case. */
export interface FleetSearchHint {
  readonly driver: string;
  readonly customer: string;
  readonly trip: string;
}

const TRUCK_PLATES = ['registration_number', 'registration_name'];
const ROW_PLATES = ['truck_registration_number', 'truck_registration_name'];
const PLATES = fieldList(
  ...ROW_PLATES,
  ...trackingSummaryPaths('truck_no'),
  ...prefixFields('trip.truck', TRUCK_PLATES),
  ...prefixFields('truck', TRUCK_PLATES),
);
const HINTED_PLATES = fieldList(
  ...ROW_PLATES,
  ...trackingSummaryPaths('truck_no'),
  ...prefixFields('trip.truck', TRUCK_PLATES),
);
const PROFILE = fieldList('tracking_provider_profile_id', 'trackingProviderProfileId');
const DRIVER = fieldList(
  ...trackingSummaryPaths('driver_name'),
  'driver_first_name',
  'driver_middle_name',
  'driver_last_name',
  'driver_name',
);
const CUSTOMER = fieldList(...trackingSummaryPaths('client_name'), 'customer_name');
const TRIP = fieldList(...trackingSummaryPaths('trip_no'), 'trip_number');
const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

export function isCustomerUuid(value: unknown): boolean {
  return UUID.test(fieldText(value));
}

/** "t123abc" for "T 123-ABC". Documents have their own `compactPlate`, which gives capital letters. */
export function compactPlate(text: string): string {
  return text.toLowerCase().replace(/[^a-z\d]/g, '');
}

export function customerFleetKeysFromTrackingRows(rows: readonly JsonRecord[]): FleetMatchKeys {
  const keys = {
    deviceIds: new Set<string>(),
    deviceIdsOfNoProfile: new Set<string>(),
    deviceProfileKeys: new Set<string>(),
    plates: new Set(rows.flatMap((row) => fieldTexts(row, PLATES).map(compactPlate)).filter(Boolean)),
  };
  for (const row of rows) {
    for (const truck of [nestedRecord(nestedRecord(row, 'trip') ?? {}, 'truck'), nestedRecord(row, 'truck')]) {
      const profile = firstFilledText(truck, PROFILE);
      for (const device of spellings(fieldText(truck?.gps_device_id))) {
        keys.deviceIds.add(device);
        if (profile) keys.deviceProfileKeys.add(`${profile}:${device}`);
        else keys.deviceIdsOfNoProfile.add(device);
      }
    }
  }
  return keys;
}

/** The device number "0042" is also written "42". */
function spellings(device: string): readonly string[] {
  if (device === '') return [];
  return /^-?\d+$/.test(device) ? [device, String(Number(device))] : [device];
}

/** Without keys, no vehicle matches, so a customer without routes never sees the whole fleet. */
export function filterLiveVehiclesByMatchKeys(
  vehicles: readonly LiveMapVehicle[],
  keys: FleetMatchKeys,
): readonly LiveMapVehicle[] {
  return vehicles.filter((vehicle) => {
    const { tracking_provider_profile_id: profile = '', unitId, id, name } = vehicle;
    // Two GPS providers may use the same device number.
    const devices = profile ? keys.deviceIdsOfNoProfile : keys.deviceIds;
    return (
      keys.deviceProfileKeys.has(`${profile}:${unitId}`) ||
      devices.has(String(unitId)) ||
      devices.has(String(Math.trunc(id))) ||
      keys.plates.has(compactPlate(name))
    );
  });
}

/** Search texts by compact plate. A truck on several routes has the texts of all. */
export function fleetSearchHintsFromTrackingRows(rows: readonly JsonRecord[]): ReadonlyMap<string, FleetSearchHint> {
  const hints = new Map<string, FleetSearchHint>();
  for (const row of rows) {
    const [driver, customer, trip] = [DRIVER, CUSTOMER, TRIP].map((fields) => words(fieldTexts(row, fields)));
    for (const plate of new Set(fieldTexts(row, HINTED_PLATES).map(compactPlate))) {
      const before = hints.get(plate);
      if (plate === '') continue;
      hints.set(plate, {
        driver: words([before?.driver, driver]),
        customer: words([before?.customer, customer]),
        trip: words([before?.trip, trip]),
      });
    }
  }
  return hints;
}

function words(texts: readonly (string | undefined)[]): string {
  return joinFilled(texts, ' ').toLowerCase();
}

/** Finds a plate with or without its spaces. */
export function vehicleMatchesFleetSearch(name: string, place: string, query: string, hint?: FleetSearchHint): boolean {
  const wanted = query.trim().toLowerCase().replace(/\s+/g, ' ');
  if (wanted === '') return true;
  const tight = wanted.replaceAll(' ', '');
  const hinted = hint ? `${hint.driver} ${hint.customer} ${hint.trip}` : '';
  const [plate, at] = [name.toLowerCase(), place.toLowerCase()];
  return (
    plate.includes(wanted) ||
    at.includes(wanted) ||
    (tight.length >= 2 && plate.replace(/\s+/g, '').includes(tight)) ||
    hinted.includes(wanted) ||
    hinted.replace(/\s+/g, '').includes(tight)
  );
}
