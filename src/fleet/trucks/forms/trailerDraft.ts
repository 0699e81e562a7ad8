import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { parseAmountInput } from '@/core/money/amountTyping';
import { readTrailerOwnerDisplay, trailerValueInputFromItem } from '@/records/trucks/trailerRows';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import { INVALID_VALUE, isVehicleValue, ownerOfRow, validateVehicle } from './truckDrafts';

export interface TrailerDraft {
  readonly brand_id: string;
  readonly brand_query: string;
  readonly owner_id: string;
  readonly owner_query: string;
  /** The id of the name. */
  readonly registration_name: string;
  readonly registration_name_query: string;
  readonly registration_number: string;
  readonly trailer_value: string;
  /** Spelled as the server does. */
  readonly trailer_decription: string;
}

export const EMPTY_TRAILER: TrailerDraft = {
  brand_id: '',
  brand_query: '',
  owner_id: '',
  owner_query: '',
  registration_name: '',
  registration_name_query: '',
  registration_number: '',
  trailer_value: '',
  trailer_decription: '',
};

export function validateTrailerDraft(draft: TrailerDraft): FieldErrors {
  return {
    ...validateVehicle(draft, 'Chagua brand ya trailer.'),
    ...(!isVehicleValue(draft.trailer_value) && { trailer_value: INVALID_VALUE }),
  };
}

export function trailerPayloadFromDraft(draft: TrailerDraft): JsonRecord {
  return {
    brand_id: draft.brand_id.trim(),
    owner_id: draft.owner_id.trim(),
    registration_name: draft.registration_name.trim(),
    registration_number: draft.registration_number.trim(),
    trailer_value: parseAmountInput(draft.trailer_value),
    trailer_decription: draft.trailer_decription.trim(),
  };
}

export function trailerDraftFromRow(trailer: JsonRecord, owners: readonly JsonRecord[]): TrailerDraft {
  const text = (name: string) => fieldText(trailer[name]);
  const owner = ownerOfRow(trailer, owners);
  const name = text('registration_name');
  const company = text('registration_company');
  return {
    brand_id: text('brand_id'),
    brand_query: text('brand_name'),
    ...owner,
    owner_query: owner.owner_query || readTrailerOwnerDisplay(trailer),
    registration_name: text('registration_name_id') || name,
    registration_name_query: (looksLikeUuid(name) && company) || name || company,
    registration_number: text('registration_number'),
    trailer_value: trailerValueInputFromItem(trailer),
    trailer_decription: text('trailer_decription'),
  };
}
