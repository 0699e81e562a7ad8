import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import { readIsoDay } from '@/core/time/readIsoDay';
import { readTrailerNumber, readTruckTrailerId } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay, readTruckOwnerId } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName, readTruckRegistrationNameId } from '@/records/trucks/truckRows';
import type { TruckChange } from '@/records/trucks/truckWrites';
import { findRefUserById, userRecordDisplayName } from '@/records/users/userRecords';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

/** Each chosen record has two fields: its id, and the text in its picker, whose name ends in "_query". */
export interface VehicleDraft {
  readonly brand_id: string;
  readonly brand_query: string;
  readonly owner_id: string;
  readonly owner_query: string;
  /** The id of the registration name, not the name itself. */
  readonly registration_name: string;
  readonly registration_name_query: string;
  readonly registration_number: string;
}

export const EMPTY_VEHICLE_DRAFT: VehicleDraft = {
  brand_id: '',
  brand_query: '',
  owner_id: '',
  owner_query: '',
  registration_name: '',
  registration_name_query: '',
  registration_number: '',
};

export interface TruckCreateDraft extends VehicleDraft {
  readonly truck_value: string;
  readonly truck_description: string;
  readonly trailer_id: string;
  readonly trailer_query: string;
  /** The user has agreed to take the trailer from another truck. */
  readonly isTakenOver: boolean;
  readonly tracking_provider_profile_id: string;
  readonly tracking_provider_profile_query: string;
  readonly gps_device_id: string;
}

export const EMPTY_TRUCK_DRAFT: TruckCreateDraft = {
  ...EMPTY_VEHICLE_DRAFT,
  truck_value: '',
  truck_description: '',
  trailer_id: '',
  trailer_query: '',
  isTakenOver: false,
  tracking_provider_profile_id: '',
  tracking_provider_profile_query: '',
  gps_device_id: '',
};

/** The form for the next truck of the same owner. What only one truck can have starts empty. */
export function truckCreateDraftForNextTruck(draft: TruckCreateDraft): TruckCreateDraft {
  const { registration_number, trailer_id, trailer_query, isTakenOver, truck_description, gps_device_id } =
    EMPTY_TRUCK_DRAFT;
  return { ...draft, registration_number, trailer_id, trailer_query, isTakenOver, truck_description, gps_device_id };
}

const CHOOSE_OWNER = 'Chagua mwenye (owner).';
const CHOOSE_REGISTRATION_NAME = 'Chagua jina la usajili.';
export const INVALID_VEHICLE_VALUE_MESSAGE = 'Thamani namba halali.';

export function validateVehicle(draft: VehicleDraft, chooseBrand: string): FieldErrors {
  return {
    ...(!draft.brand_id.trim() && { brand_id: chooseBrand }),
    ...(!draft.owner_id.trim() && { owner_id: CHOOSE_OWNER }),
    ...(!draft.registration_name.trim() && { registration_name: CHOOSE_REGISTRATION_NAME }),
    ...(!draft.registration_number.trim() && { registration_number: 'Nambari ya saizi inahitajika.' }),
  };
}

/** An empty value counts as 0. */
export function isValidVehicleValue(text: string): boolean {
  return parseAmountInput(text) >= 0;
}

export function validateTruckCreateDraft(draft: TruckCreateDraft): FieldErrors {
  return {
    ...validateVehicle(draft, 'Chagua brand ya lori.'),
    ...(!isValidVehicleValue(draft.truck_value) && { truck_value: INVALID_VEHICLE_VALUE_MESSAGE }),
  };
}

export function buildVehiclePayload(draft: VehicleDraft) {
  return {
    brand_id: draft.brand_id.trim(),
    owner_id: draft.owner_id.trim(),
    registration_name: draft.registration_name.trim(),
    registration_number: draft.registration_number.trim(),
  };
}

export function truckCreatePayloadFromDraft(draft: TruckCreateDraft): JsonRecord {
  const optional = (name: 'trailer_id' | 'tracking_provider_profile_id' | 'gps_device_id') => {
    const text = draft[name].trim();
    return text && { [name]: text };
  };
  return {
    ...buildVehiclePayload(draft),
    truck_value: parseAmountInput(draft.truck_value),
    truck_description: draft.truck_description.trim(),
    ...optional('trailer_id'),
    ...(draft.isTakenOver && { take_trailer_from_other_truck: true }),
    ...optional('tracking_provider_profile_id'),
    ...optional('gps_device_id'),
  };
}

/** The trailer that the user has chosen for a truck. */
export interface TrailerChangeDraft {
  readonly trailer_id: string;
  readonly trailer_query: string;
  readonly isTakenOver: boolean;
}

export const NO_TRAILER_SELECTED: TrailerChangeDraft = {
  trailer_id: '',
  trailer_query: 'No trailer',
  isTakenOver: false,
};

export function trailerChangeDraftFromRow(truck: JsonRecord): TrailerChangeDraft {
  const trailer_id = readTruckTrailerId(truck);
  const trailer_query = readTrailerNumber(truck) || trailer_id;
  return trailer_query ? { trailer_id, trailer_query, isTakenOver: false } : NO_TRAILER_SELECTED;
}

/** The vehicle's owner, for the owner picker. */
export function readVehicleOwnerFields(vehicle: JsonRecord, owners: readonly JsonRecord[]) {
  const owner_id = readTruckOwnerId(vehicle);
  const owner = findRefUserById(owners, owner_id);
  const name = owner && (userRecordDisplayName(owner) || fieldText(owner.phone_number));
  return { owner_id, owner_query: name || readTruckOwnerDisplay(vehicle) };
}

/** The `backfill` fields describe an earlier change of the registration name that was never recorded. */
export interface TruckRegistrationEditDraft {
  readonly owner_id: string;
  readonly owner_query: string;
  readonly original_owner_id: string;
  readonly registration_name: string;
  readonly registration_name_query: string;
  readonly original_registration_name: string;
  /** The last day under the previous registration name. */
  readonly registration_transfer_date: string;
  readonly backfill_previous_registration_name: string;
  readonly backfill_previous_registration_name_query: string;
  readonly backfill_transfer_date: string;
  /** The user has edited the `backfill` fields, so the truck's history no longer fills them in. */
  readonly isBackfillTouched: boolean;
}

export function truckRegistrationDraftFromRow(
  truck: JsonRecord,
  owners: readonly JsonRecord[],
): TruckRegistrationEditDraft {
  const owner = readVehicleOwnerFields(truck, owners);
  const nameId = readTruckRegistrationNameId(truck);
  return {
    ...owner,
    original_owner_id: owner.owner_id,
    registration_name: nameId,
    registration_name_query: readTruckRegistrationName(truck) || nameId,
    original_registration_name: nameId,
    registration_transfer_date: '',
    backfill_previous_registration_name: '',
    backfill_previous_registration_name_query: '',
    backfill_transfer_date: '',
    isBackfillTouched: false,
  };
}

/** True if the user gives the truck another registration name than before. */
export function hasNewRegistrationName(draft: TruckRegistrationEditDraft): boolean {
  const [before, now] = [draft.original_registration_name, draft.registration_name].map((id) =>
    id.trim().toLowerCase(),
  );
  return before !== '' && now !== '' && before !== now;
}

/**
 * The owner and the registration name, if the user has changed them. Compares ids, because two owners can have the same
 * name.
 */
export function buildTruckChange(
  truck: JsonRecord,
  draft: TruckRegistrationEditDraft,
  owners: readonly JsonRecord[],
): TruckChange {
  const { owner_id, registration_name } = draft;
  const user = findRefUserById(owners, owner_id);
  const owner = { id: owner_id, label: (user && userRecordDisplayName(user)) || draft.owner_query, user };
  const lastDayBefore = hasNewRegistrationName(draft) ? draft.registration_transfer_date.trim() : '';
  const registrationName = { id: registration_name, label: draft.registration_name_query, lastDayBefore };
  const hasOtherOwner = owner_id !== draft.original_owner_id;
  // Each update of a truck must contain the id of its registration name, and this truck may lack it.
  const lacksNameId = hasOtherOwner && readTruckRegistrationNameId(truck) === '';
  return {
    ...(hasOtherOwner && { owner }),
    ...((lacksNameId || registration_name !== draft.original_registration_name) && { registrationName }),
  };
}

export function validateTruckRegOwnerDraft(draft: TruckRegistrationEditDraft): FieldErrors {
  const lacksDay = hasNewRegistrationName(draft) && !isDay(draft.registration_transfer_date);
  return {
    ...(!draft.owner_id.trim() && { owner_id: CHOOSE_OWNER }),
    ...(!draft.registration_name.trim() && { registration_name: CHOOSE_REGISTRATION_NAME }),
    ...(lacksDay && {
      registration_transfer_date: 'Weka tarehe ya hamisho (siku ya mwisho chini ya jina la zamani).',
    }),
  };
}

export function validateTruckRegBackfillDraft(draft: TruckRegistrationEditDraft): FieldErrors {
  return {
    ...(!draft.backfill_previous_registration_name.trim() && {
      backfill_previous_registration_name: 'Chagua registration name ya zamani.',
    }),
    ...(!isDay(draft.backfill_transfer_date) && {
      backfill_transfer_date: 'Weka tarehe ya mwisho chini ya jina la zamani.',
    }),
  };
}

/** On devices without a calendar, users type the date. */
function isDay(text: string): boolean {
  return text.trim() !== '' && readIsoDay(text) === text.trim();
}
