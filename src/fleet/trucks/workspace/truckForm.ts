import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { genericRecordId } from '@/records/genericRecordId';
import { readTruckTrailerId } from '@/records/trucks/truckNumber';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';
import type { FieldErrors } from '@/resource-list/forms/recordForms';
import {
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

export function buildTruckForm(truckId: string, truck: JsonRecord, place: TruckForm['place']): TruckForm {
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

export function isTrailerChanged({ trailer_id }: TrailerChangeDraft, truck: JsonRecord): boolean {
  return trailer_id !== readTruckTrailerId(truck);
}
