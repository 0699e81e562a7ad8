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

/** What is being changed of a truck: in its card, or in the window where its trailer is changed too. */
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

/** The id of the truck's registration name; where the truck has only the name itself, the list tells the id. */
export function withKnownName(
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

/** Ids decide, so that another owner of the same name can be chosen. Empty when nothing of it was changed. */
export function namesChange(names: TruckRegistrationEditDraft, owners: Rows, truck: JsonRecord): TruckChange {
  const { owner_id, registration_name } = names;
  const user = findRefUserById(owners, owner_id);
  const owner = { id: owner_id, label: (user && userRecordDisplayName(user)) || names.owner_query, user };
  const lastDayBefore = movesToOtherName(names) ? names.registration_transfer_date.trim() : '';
  const hasOtherOwner = owner_id !== names.original_owner_id;
  // The name goes with every truck that is sent, and this one may not know its id.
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
