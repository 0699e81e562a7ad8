import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '@/records/replyRows';

const NAME_PARTS = [
  fieldList('first_name', 'firstName'),
  fieldList('middle_name', 'middleName'),
  fieldList('last_name', 'lastName'),
];
const NAME = fieldList(
  'full_name',
  'fullName',
  'name',
  'email',
  'phone_number',
  'phone',
  'phoneNumber',
  'role_name',
  'roleName',
);

/** A user's name, or else an email address, phone number or role. Empty if the value isn't a user. */
export function personName(value: unknown): string {
  const person = normalizeSingleEntityRecord(value);
  if (!person) return '';
  const parts = NAME_PARTS.map((part) => firstPresentText(person, part));
  return joinFilled(parts, ' ') || firstFilledText(person, NAME);
}

/** The name of the first user in the given fields. */
export function readFirstPersonName(record: JsonRecord, fields: readonly string[]): string {
  for (const field of fields) {
    const name = personName(record[field]);
    if (name) return name;
  }
  return '';
}
