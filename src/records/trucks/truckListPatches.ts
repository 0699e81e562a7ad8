import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { createListeners } from '@/platform/listeners';
import { readTrailerNumber, readTruckTrailerId } from './truckNumber';
import { readTruckOwnerDisplay, readTruckOwnerId } from './truckOwner';
import {
  readTruckFleetStatusLabel,
  readTruckRegistrationName,
  readTruckRegistrationNameId,
  truckListRowId,
} from './truckRows';

const GPS_SUPPLIER = fieldList('tracking_provider_profile_id', 'trackingProviderProfileId');
const GPS_DEVICE = fieldList('gps_device_id', 'gpsDeviceId');

/**
 * The facts about a truck that users can change, read by id or else by name. All fields of a fact change together, so
 * that no row shows one owner's id with another's name.
 */
const FACTS = {
  owner: (truck) => readTruckOwnerId(truck) || readTruckOwnerDisplay(truck),
  registrationName: (truck) => readTruckRegistrationNameId(truck) || readTruckRegistrationName(truck),
  trailer: (truck) => readTruckTrailerId(truck) || readTrailerNumber(truck),
  status: readTruckFleetStatusLabel,
  gps: (truck) => `${firstFilledText(truck, GPS_SUPPLIER)} ${firstFilledText(truck, GPS_DEVICE)}`,
} satisfies Readonly<Record<string, (truck: JsonRecord) => string>>;

export type TruckFact = keyof typeof FACTS;

interface Patch {
  readonly fields: JsonRecord;
  /** Values from before the change, which show that a row is out of date. */
  readonly older: readonly string[];
  readonly number: number;
}

/** By truck id. */
const patches = new Map<string, ReadonlyMap<TruckFact, Patch>>();
const changed = createListeners<[fact: TruckFact]>();
let session = currentAuthSessionEpoch();
let lastNumber = 0;

/** Changes end with their session. The next user sees the server's rows. */
function forgetEndedSession(): void {
  if (!authSessionWasReplaced(session)) return;
  patches.clear();
  session = currentAuthSessionEpoch();
}

function patchesOf(truck: JsonRecord): readonly (readonly [TruckFact, Patch])[] {
  return [...(patches.get(truckListRowId(truck)) ?? [])];
}

/** Remembers a change to a truck for all truck lists, even if their rows were loaded before it. */
export function setTruckListRowPatch(truck: JsonRecord, fact: TruckFact, fields: JsonRecord): void {
  forgetEndedSession();
  const others = new Map(patchesOf(truck));
  const before = others.get(fact);
  const read = FACTS[fact];
  const older = [read(truck), ...(before ? [...before.older, read(before.fields)] : [])];
  lastNumber += 1;
  others.set(fact, { fields, older: older.filter((said) => said !== read(fields)), number: lastNumber });
  patches.set(truckListRowId(truck), others);
  changed.tell(fact);
}

/** Calls the given listener after each change to a truck. */
export const watchTruckListPatches = changed.add;

/** Adds the changes made since these rows were loaded. Returns the same list if there are none. */
export function applyTruckListRowPatches(rows: readonly JsonRecord[]): readonly JsonRecord[] {
  forgetEndedSession();
  if (patches.size === 0) return rows;
  const patched = rows.map((row) => {
    const newer = patchesOf(row).filter(([fact, { fields }]) => FACTS[fact](row) !== FACTS[fact](fields));
    if (newer.length === 0) return row;
    return { ...row, ...Object.fromEntries(newer.flatMap(([, { fields }]) => Object.entries(fields))) };
  });
  return patched.some((row, place) => row !== rows[place]) ? patched : rows;
}

/**
 * Call this before loading trucks, and the function that it returns with the loaded rows. It forgets the changes that
 * these rows have, so that lists also show what colleagues change later.
 */
export function createTruckPatchCleanup(): (rows: readonly JsonRecord[]) => void {
  const numberThen = lastNumber;
  return (rows) => {
    for (const row of rows) {
      const waiting = patchesOf(row).filter(
        ([fact, { older, number }]) => number > numberThen || older.includes(FACTS[fact](row)),
      );
      if (waiting.length > 0) patches.set(truckListRowId(row), new Map(waiting));
      else patches.delete(truckListRowId(row));
    }
  };
}
