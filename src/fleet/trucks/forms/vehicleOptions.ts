import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { compareTexts } from '@/core/text/compareTexts';
import { genericRecordId } from '@/records/genericRecordId';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import { userRecordDisplayName } from '@/records/users/userRecords';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { trailerAssignedTruckPlate, trailerIsFree } from '../changes/trailerHandover';

type Options = readonly TypeaheadOption[];
type Rows = readonly JsonRecord[];

const BRAND = fieldList('brand_name', 'name');
const TRAILER = fieldList('registration_number', 'trailer_no');

function optionsOf(rows: Rows, optionOf: (row: JsonRecord) => Omit<TypeaheadOption, 'id'>): Options {
  return rows
    .map((row) => ({ id: genericRecordId(row), ...optionOf(row) }))
    .filter(({ id, label }) => id && label)
    .sort((a, b) => compareTexts(a.label, b.label));
}

function brandsOf(type: 'truck' | 'trailer') {
  return memoizeByObject((brands: Rows) =>
    optionsOf(
      brands.filter(({ brand_type }) => fieldText(brand_type).toLowerCase() === type),
      (brand) => ({ label: firstFilledText(brand, BRAND) }),
    ),
  );
}

export const brandOptions = { truck: brandsOf('truck'), trailer: brandsOf('trailer') };

export const registrationNameOptions = memoizeByObject((names: Rows) =>
  optionsOf(names, ({ name }) => ({ label: fieldText(name) })),
);

export const truckOwnerOptions = memoizeByObject((owners: Rows) =>
  optionsOf(owners, (owner) => {
    const phone = formatPhoneDisplay(owner.phone_number);
    return {
      label: userRecordDisplayName(owner) || genericRecordId(owner),
      subtitle: phone ? `Truck owner · ${phone}` : 'Truck owner',
    };
  }),
);

/** If the user chooses a trailer of another truck, the app first asks whether to take it from there. */
export const trailerOptions = memoizeByObject((trailers: Rows) =>
  optionsOf(trailers, (trailer) => {
    const selectable = trailerIsFree(trailer);
    const plate = trailerAssignedTruckPlate(trailer);
    const taken = plate
      ? `On truck ${plate} — tap to remove & use here`
      : 'Marked assigned (no truck link) — tap to free';
    return {
      label: firstFilledText(trailer, TRAILER),
      subtitle: selectable ? fieldText(trailer.registration_name) : taken,
      selectable,
    };
  }),
);

/** Trucks can't be newly assigned to these two GPS suppliers. */
export function isUnavailableGpsSupplier(supplier: string): boolean {
  return /\bwialon\b|tramigo/i.test(supplier);
}

export const trackingProfileOptions = memoizeByObject((profiles: Rows) =>
  optionsOf(
    profiles.filter(({ name }) => !isUnavailableGpsSupplier(fieldText(name))),
    ({ name, is_default }) => ({
      label: fieldText(name) && `${fieldText(name)}${is_default === true ? ' (default)' : ''}`,
      subtitle: 'GPS tracking supplier',
    }),
  ),
);
