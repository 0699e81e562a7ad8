import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { genericRecordId } from '@/records/genericRecordId';
import { readTruckTrailerId } from '@/records/trucks/truckNumber';
import { readTruckRegistrationName, readTruckRegistrationNameId } from '@/records/trucks/truckRows';
import type { TruckChange } from '@/records/trucks/truckWrites';
import { findRefUserById, userRecordDisplayName } from '@/records/users/userRecords';
import type { FieldErrors } from '@/resource-list/forms/recordForms';
import {
  movesToOtherName,
  type TrailerChangeDraft,
  type TruckRegistrationEditDraft,
  trailerChangeDraftFromRow,
  truckRegistrationDraftFromRow,
} from '../forms/truckDrafts';

type Rows = readonly JsonRecord[];

export type TruckFormTarget = 'owner' | 'registration' | 'trailer';

/** Open in the truck's card or in a window. Only the window can change the trailer. */
export interface TruckForm {
  readonly truckId: string;
  readonly place: 'card' | 'window';
  readonly target: TruckFormTarget | null;
  readonly search: string;
  readonly names: TruckRegistrationEditDraft;
  readonly trailer: TrailerChangeDraft;
  readonly errors: FieldErrors;
}

export function openedTruckForm(truckId: string, truck: JsonRecord, place: TruckForm['place']): TruckForm {
  return {
    truckId,
    place,
    target: null,
    search: '',
    names: truckRegistrationDraftFromRow(truck, []),
    trailer: trailerChangeDraftFromRow(truck),
    errors: {},
  };
}

/** If the truck only has the name of its registration, we find the id in the list of names. */
export function withRegistrationNameId(
  names: TruckRegistrationEditDraft,
  truck: JsonRecord,
  registrationNames: Rows,
): TruckRegistrationEditDraft {
  if (names.original_registration_name) return names;
  const label = readTruckRegistrationName(truck).toLowerCase();
  const known = label && registrationNames.find(({ name }) => fieldText(name).toLowerCase() === label);
  if (!known) return names;
  const original_registration_name = genericRecordId(known);
  const isUntouched = !names.registration_name && names.registration_name_query.toLowerCase() === label;
  return {
    ...names,
    original_registration_name,
    ...(isUntouched && { registration_name: original_registration_name }),
  };
}

/** Compares ids, because two owners can have the same name. Empty if nothing has changed. */
export function namesChange(names: TruckRegistrationEditDraft, owners: Rows, truck: JsonRecord): TruckChange {
  const { owner_id, registration_name } = names;
  const user = findRefUserById(owners, owner_id);
  const owner = { id: owner_id, label: (user && userRecordDisplayName(user)) || names.owner_query, user };
  const lastDayBefore = movesToOtherName(names) ? names.registration_transfer_date.trim() : '';
  const hasOtherOwner = owner_id !== names.original_owner_id;
  // Each update of a truck must contain the id of its registration name, and this truck may lack it.
  const lacksNameId = hasOtherOwner && readTruckRegistrationNameId(truck) === '';
  return {
    ...(hasOtherOwner && { owner }),
    ...((lacksNameId || registration_name !== names.original_registration_name) && {
      registrationName: { id: registration_name, label: names.registration_name_query, lastDayBefore },
    }),
  };
}

export function isOtherTrailer({ trailer_id }: TrailerChangeDraft, truck: JsonRecord): boolean {
  return trailer_id !== readTruckTrailerId(truck);
}
