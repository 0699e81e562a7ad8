import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';

import { readPhoneNumbers } from '../users/readPhoneNumbers';
import type { RegistrationNameLookup } from './invoiceListRow';
import { readRegistrationPersonId } from './invoicePersons';

/** What an invoice prints about the company that issues it. Unknown details are empty. */
export interface RegistrationNameDetail {
  readonly name: string;
  readonly company: string;
  readonly address: string;
  readonly phone: string;
  readonly tin: string;
  readonly vrn: string;
}

/** By the id of the registration name. */
export type RegistrationDetailLookup = ReadonlyMap<string, RegistrationNameDetail>;

const NAME = fieldList('name', 'company', 'registration_name', 'registrationName');
const COMPANY = fieldList('company');
const ADDRESS = fieldList('address', 'location');
const PHONE = fieldList('phone_number', 'phone', 'mobile');
const TIN = fieldList('tin');
const VRN = fieldList('vrn');

export function buildInvoiceRegistrationNameLookup(rows: readonly JsonRecord[]): RegistrationNameLookup {
  return new Map([...buildInvoiceRegistrationDetailLookup(rows)].map(([id, { name }]) => [id, name]));
}

export function buildInvoiceRegistrationDetailLookup(rows: readonly JsonRecord[]): RegistrationDetailLookup {
  const details = rows.map((row) => [readRegistrationPersonId(row), readRegistrationDetail(row)] as const);
  return new Map(details.filter(([id, { name }]) => id && name));
}

/** Also works for the company's record inside an invoice. */
export function readRegistrationDetail(row: JsonRecord): RegistrationNameDetail {
  return {
    name: firstFilledText(row, NAME),
    company: firstFilledText(row, COMPANY),
    address: firstFilledText(row, ADDRESS),
    phone: formatRegistrationPhoneDisplay(firstPresent(row, PHONE)),
    tin: firstFilledText(row, TIN),
    vrn: firstFilledText(row, VRN),
  };
}

export function formatRegistrationPhoneDisplay(value: unknown): string {
  return readPhoneNumbers(value).join(' / ');
}
