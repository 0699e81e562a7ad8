import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';

const OWNER_NAME_PARTS = fieldList('owner_first_name', 'owner_middle_name', 'owner_last_name');
const OWNER_NAME = fieldList('owner_name', 'owner_display_name', 'owner_full_name', 'user_name', 'invoice_person_name');
/** Whoever comes first is the owner; who recorded the entry stands in for one that names nobody. */
const PEOPLE = [
  'owner',
  'person',
  'personOwner',
  'person_owner',
  'invoicePerson',
  'invoice_person',
  'addedBy',
  'added_by',
  'user',
  'createdBy',
  'created_by',
];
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

function personName(value: unknown): string {
  const person = normalizeSingleEntityRecord(value);
  if (!person) return '';
  const parts = NAME_PARTS.map((part) => firstPresentText(person, part));
  return joinFilled(parts, ' ') || firstFilledText(person, NAME);
}

/** Whose personal expense or revenue this is; empty when the record names nobody. */
export function readPersonalFinanceOwnerDisplayName(record: JsonRecord): string {
  const ownName = joinFilled(fieldTexts(record, OWNER_NAME_PARTS), ' ');
  if (ownName) return ownName;
  for (const field of PEOPLE) {
    const name = personName(record[field]);
    if (name) return name;
  }
  return firstFilledText(record, OWNER_NAME);
}
