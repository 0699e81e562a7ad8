import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource, mutateAuthedResourceWithRetry } from '@/core/http/authedCalls';
import { isUnknownAddressError } from '@/core/http/errorTests';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { genericRecordId } from '../genericRecordId';
import { normalizeSingleEntityRecord } from '../replyRows';
import { setTruckListRowPatch, type TruckFact } from './truckListPatches';
import { readTruckTrailerId } from './truckNumber';
import { readTruckOwnerId } from './truckOwner';
import { readTruckRegistrationNameId, truckListRowId } from './truckRows';

/** A record that the user has chosen for a truck. */
interface Picked {
  readonly id: string;
  readonly label: string;
}

/** Only what changes. Everything else stays as it is on the server. */
export interface TruckChange {
  /** The owner's user record, if the list of owners is loaded. */
  readonly owner?: Picked & { readonly user: JsonRecord | null };
  /** `lastDayBefore`: the last day with the earlier name. Empty if there was none. */
  readonly registrationName?: Picked & { readonly lastDayBefore: string };
  /** The company that tracks the truck, and the device's id. Empty texts end the tracking. */
  readonly gps?: { readonly supplierId: string; readonly deviceId: string };
}

const BRAND_ID = fieldList('brand_id', 'brandId');
const PLATE = fieldList('registration_number', 'registrationNumber');
const VALUE = fieldList('truck_value', 'truckValue');
const DESCRIPTION = fieldList('truck_description', 'truckDescription');

/**
 * The server only accepts whole trucks, so the other fields are loaded first: those in a list may be older than a
 * colleague's change.
 */
export async function saveTruck(token: string, row: JsonRecord, change: TruckChange): Promise<void> {
  const { owner, registrationName, gps } = change;
  const tracking = gps && {
    gps_device_id: gps.deviceId.trim() || null,
    tracking_provider_profile_id: gps.supplierId.trim() || null,
  };
  const truck = { ...row, ...(await readTruck(token, row)) };
  const brandId = firstPresentText(truck, BRAND_ID);
  if (!brandId) throw new Error('This truck has no brand. Choose one first.');
  // On a retry, the truck may already have the new name. Then no new period begins.
  const isOtherName = registrationName?.id !== readTruckRegistrationNameId(truck);
  const body = {
    owner_id: owner?.id ?? readTruckOwnerId(truck),
    brand_id: brandId,
    registration_name: registrationName?.id ?? readTruckRegistrationNameId(truck),
    registration_number: firstPresentText(truck, PLATE),
    truck_value: amountOrZero(firstPresent(truck, VALUE)),
    truck_description: firstPresentText(truck, DESCRIPTION),
    ...(isOtherName &&
      registrationName?.lastDayBefore && { registration_transfer_date: registrationName.lastDayBefore }),
    ...tracking,
  };
  const path = apiPath`/trucks/${genericRecordId(row)}`;
  const patience = { maxAttempts: 4, max429Retries: 3, timeoutMs: 60_000 };
  const reply = await mutateAuthedResourceWithRetry('PUT', path, token, body, patience);
  if (owner) {
    const { id, label, user } = owner;
    const fields = { owner_id: id, owner_display_name: label, owner_phone_number: user?.phone_number ?? null };
    keep(truck, 'owner', { ...fields, owner: user ?? { id, name: label } }, reply);
  }
  if (registrationName) {
    const { id, label } = registrationName;
    keep(truck, 'registrationName', { registration_name_id: id, registration_name: label }, reply);
  }
  if (tracking) setTruckListRowPatch(truck, 'gps', tracking);
}

async function readTruck(token: string, row: JsonRecord): Promise<JsonRecord | null> {
  try {
    const path = apiPath`/trucks/${genericRecordId(row)}`;
    return normalizeSingleEntityRecord(await fetchAuthedResource(path, token, { priority: true }));
  } catch (error) {
    // Older servers can only send the list of all trucks.
    if (isUnknownAddressError(error)) return null;
    throw error;
  }
}

export async function setTruckActive(token: string, truck: JsonRecord, isActive: boolean): Promise<void> {
  const id = genericRecordId(truck);
  const path = isActive ? apiPath`/trucks/activate/${id}` : apiPath`/trucks/deactivate/${id}`;
  const reply = await mutateAuthedResource('PUT', path, token, {});
  const flag = isActive ? 1 : 0;
  keep(truck, 'status', { is_active: flag, isActive: flag, status: isActive ? 'active' : 'inactive' }, reply);
}

const NO_TRAILER: JsonRecord = {
  trailer_id: null,
  trailerId: null,
  trailer: null,
  trailer_registration_number: null,
  trailer_number: null,
  trailer_plate_number: null,
  assigned_trailer: null,
  trailers: null,
};

interface TrailerChange {
  /** Null removes the trailer. */
  readonly trailer: Picked | null;
  /** The user has agreed to take the trailer from another truck. */
  readonly isTakenOver: boolean;
  /** Trucks that may have had the trailer until now. */
  readonly trucks: readonly JsonRecord[];
}

export async function changeTruckTrailer(token: string, truck: JsonRecord, change: TrailerChange): Promise<void> {
  const { trailer, isTakenOver, trucks } = change;
  const path = apiPath`/trucks/change-trailer/${genericRecordId(truck)}`;
  const body = { trailer_id: trailer?.id ?? null, take_from_other_truck: isTakenOver };
  const reply = await mutateAuthedResource('PUT', path, token, body);
  if (!trailer) return keep(truck, 'trailer', NO_TRAILER, reply);
  const { id, label } = trailer;
  const linked = { trailer_id: id, trailer_registration_number: label, trailer: { id, registration_number: label } };
  keep(truck, 'trailer', { ...NO_TRAILER, ...linked }, reply);
  leaveOtherTrucks(id, trucks, truck);
}

export async function releaseTrailerAssignment(
  token: string,
  trailerId: string,
  trucks: readonly JsonRecord[],
): Promise<void> {
  await mutateAuthedResource('PUT', apiPath`/trailers/release-assignment/${trailerId}`, token, {});
  leaveOtherTrucks(trailerId, trucks);
}

function leaveOtherTrucks(trailerId: string, trucks: readonly JsonRecord[], but?: JsonRecord): void {
  const own = but && truckListRowId(but);
  for (const truck of trucks) {
    const hadIt = readTruckTrailerId(truck) === trailerId && truckListRowId(truck) !== own;
    if (hadIt) setTruckListRowPatch(truck, 'trailer', NO_TRAILER);
  }
}

const LABELS = {
  owner: 'owner_display_name',
  registrationName: 'registration_name',
  trailer: 'trailer_registration_number',
  status: 'status',
} satisfies Readonly<Partial<Record<TruckFact, string>>>;

/**
 * Shows the saved values in all truck lists. The name comes from the reply, unless it is missing there or still the old
 * one.
 */
function keep(truck: JsonRecord, fact: keyof typeof LABELS, sent: JsonRecord, reply: unknown): void {
  const label = LABELS[fact];
  const word = fieldText(normalizeSingleEntityRecord(reply)?.[label]);
  const isNew = word !== '' && !looksLikeUuid(word) && word !== fieldText(truck[label]);
  setTruckListRowPatch(truck, fact, isNew && sent[label] !== null ? { ...sent, [label]: word } : sent);
}
