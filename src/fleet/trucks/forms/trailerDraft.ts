import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { parseAmountInput } from '@/core/money/amountTyping';
import { readTrailerOwnerDisplay, trailerValueInputFromItem } from '@/records/trucks/trailerRows';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import {
  buildVehiclePayload,
  EMPTY_VEHICLE_DRAFT,
  INVALID_VEHICLE_VALUE_MESSAGE,
  isValidVehicleValue,
  readVehicleOwnerFields,
  type VehicleDraft,
  validateVehicle,
} from './truckDrafts';

export interface TrailerDraft extends VehicleDraft {
  readonly trailer_value: string;
  /** The server misspells this name. */
  readonly trailer_decription: string;
}

export const EMPTY_TRAILER_DRAFT: TrailerDraft = {
  ...EMPTY_VEHICLE_DRAFT,
  trailer_value: '',
  trailer_decription: '',
};

export function validateTrailerDraft(draft: TrailerDraft): FieldErrors {
  return {
    ...validateVehicle(draft, 'Chagua brand ya trailer.'),
    ...(!isValidVehicleValue(draft.trailer_value) && { trailer_value: INVALID_VEHICLE_VALUE_MESSAGE }),
  };
}

export function trailerPayloadFromDraft(draft: TrailerDraft): JsonRecord {
  return {
    ...buildVehiclePayload(draft),
    trailer_value: parseAmountInput(draft.trailer_value),
    trailer_decription: draft.trailer_decription.trim(),
  };
}

export function trailerDraftFromRow(trailer: JsonRecord, owners: readonly JsonRecord[]): TrailerDraft {
  const text = (name: string) => fieldText(trailer[name]);
  const owner = readVehicleOwnerFields(trailer, owners);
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
