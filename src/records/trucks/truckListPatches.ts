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
 * What can be changed of a truck, and how a row says it: by its name where the server gives no id. Each is kept and
 * let go as a whole, so that no row shows the id of one owner with the name of another.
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
  /** What rows may say that are older than the change. */
  readonly older: readonly string[];
  readonly number: number;
}

/** By truck. */
const patches = new Map<string, ReadonlyMap<TruckFact, Patch>>();
const changed = createListeners<[fact: TruckFact]>();
let session = currentAuthSessionEpoch();
let lastNumber = 0;

/** What was changed belongs to the session in which it was: the next user reads the server's rows. */
function forgetEndedSession(): void {
  if (!authSessionWasReplaced(session)) return;
  patches.clear();
  session = currentAuthSessionEpoch();
}

function patchesOf(truck: JsonRecord): readonly (readonly [TruckFact, Patch])[] {
  return [...(patches.get(truckListRowId(truck)) ?? [])];
}

/** Keeps what was just changed of a truck: every truck list shows it, also where its rows are older than the change. */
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

/** Tells each time that a truck was changed, and what of it. */
export const onTruckListPatch = changed.add;

/** The rows with what was changed since they were read; the same list when that is nothing. */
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
 * For whoever asks the server for trucks: gives back what takes the answer. A change that the answer has seen is let
 * go. From then on the server's rows count, which also hold what colleagues change.
 */
export function beginTruckLoad(): (rows: readonly JsonRecord[]) => void {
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
