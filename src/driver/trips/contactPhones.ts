import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts } from '@/core/json/recordFields';

/** Phone numbers for the driver to call. Empty if unknown. */
export interface ContactPhones {
  readonly office: string;
  readonly mechanic: string;
}

export const NO_CONTACT_PHONES: ContactPhones = { office: '', mechanic: '' };

type PhoneFields = Readonly<Record<keyof ContactPhones, FieldList>>;

export const TRIP_PHONE_FIELDS: PhoneFields = {
  office: fieldList('office_phone', 'officePhone'),
  mechanic: fieldList('workshop_phone', 'mechanic_phone'),
};
export const FLEET_PHONE_FIELDS: PhoneFields = {
  office: fieldList('office_phone', 'ops_phone', 'officePhone', 'authorised_office_phone'),
  mechanic: fieldList('workshop_phone', 'mechanic_phone', 'mechanicPhone', 'authorised_workshop_phone'),
};

const SHORTEST = 9;

export function readContactPhones(record: JsonRecord | null | undefined, fields: PhoneFields): ContactPhones {
  const phone = (places: FieldList) =>
    fieldTexts(record ?? {}, places)
      .map((text) => text.replace(/[^\d+]/g, ''))
      .find(({ length }) => length >= SHORTEST) ?? '';
  return { office: phone(fields.office), mechanic: phone(fields.mechanic) };
}

/** Uses the numbers in `first`, and those in `others` where `first` has none. */
export function mergeContactPhones(first: ContactPhones, others: ContactPhones): ContactPhones {
  return { office: first.office || others.office, mechanic: first.mechanic || others.mechanic };
}
