import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import {
  type FieldList,
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresent,
  firstPresentText,
  joinFilled,
  nestedRecord,
  prefixFields,
} from '@/core/json/recordFields';

import { formatPhoneDisplay } from '../users/readPhoneNumbers';

/** An owner's details may be in the row itself, or in its `owner` or `user`. */
const anywhere = (...names: readonly string[]) =>
  fieldList(...names, ...prefixFields('owner', names), ...prefixFields('user', names));

const OWNER_ID = fieldList(
  'owner_id',
  'user_id',
  'data_id',
  'person_id',
  'owner_uuid',
  'owner.owner_id',
  'owner.id',
  'user.id',
);
const ROW_ID = fieldList('id', 'uuid');
const PLAIN_ID = fieldList('id', 'uuid', 'owner.id', 'user.id');
const NESTED_ID = fieldList('user.id', 'owner.id');
const ROLE = fieldList('role_name', 'role');
const ROLE_ID = fieldList('role_id');
const CONTACTS: readonly FieldList[] = [
  fieldList('email', 'owner.email', 'user.email'),
  fieldList('phone_number', 'owner_phone', 'owner.phone_number', 'user.phone_number'),
  fieldList('first_name', 'last_name', 'middle_name', 'owner.first_name', 'user.first_name'),
];
const PERSONAL: readonly FieldList[] = [
  ROLE_ID,
  fieldList('first_name', 'middle_name', 'last_name', 'full_name'),
  fieldList('email', 'phone_number'),
];
const PHONE = CONTACTS[1] ?? [];
const EMAIL = fieldList('email', 'owner_email', 'owner.email', 'user.email');
const NAME_PARTS = ['first_name', 'middle_name', 'last_name'].map((name) => anywhere(name));
const NAME = fieldList(
  'full_name',
  'owner_name',
  'owner_full_name',
  'person_name',
  'customer_name',
  'name',
  'fullName',
  ...prefixFields('owner', ['name', 'full_name', 'owner_name']),
  ...prefixFields('user', ['name', 'full_name']),
);
const OWN_NAME_PARTS = fieldList('first_name', 'middle_name', 'last_name');

export function hasOwnerRole(row: JsonRecord, ...otherRoles: readonly string[]): boolean {
  const role = firstPresentText(row, ROLE).toLowerCase();
  return ['owner', ...otherRoles].some((word) => role.includes(word));
}

const says = (row: JsonRecord) => (fields: FieldList) => firstPresentText(row, fields) !== '';

export function ownerId(row: JsonRecord): string {
  const id = firstPresentText(row, OWNER_ID);
  if (id) return id;
  return hasOwnerRole(row, 'creditor') || CONTACTS.some(says(row)) ? firstPresentText(row, PLAIN_ID) : '';
}

/**
 * The id with which the owner's report is requested, from a row of any list or report. A UUID takes precedence over any
 * other id. `truckOwnerReportUserId` in `records/matching/` takes the row's first id, whatever it looks like.
 */
export function truckOwnerReportUserId(row: JsonRecord): string {
  const id = firstPresentText(row, ROW_ID);
  const stated = fieldText(row.owner_id);
  const isPerson = hasOwnerRole(row, 'creditor') || PERSONAL.some(says(row));
  if (looksLikeUuid(id)) {
    if (looksLikeUuid(stated)) return stated;
    if (isPerson || !stated) return id;
  }
  const [known] = [stated, firstPresentText(row, NESTED_ID)].filter(looksLikeUuid);
  return known ?? ownerId(row);
}

export function ownerName(row: JsonRecord): string {
  // If the name is empty, we look for any other field with a name.
  const stated = firstPresent(row, NAME);
  const name = stated === undefined ? composedName(row) : fieldText(stated);
  if (name && !looksLikeUuid(name)) return name;
  return recordsOf(row).flatMap(nameLikeValues)[0] ?? ownerId(row);
}

function composedName(row: JsonRecord): string {
  const parts = NAME_PARTS.map((part) => firstPresentText(row, part));
  return joinFilled(parts, ' ').replace(/\s+/g, ' ');
}

function recordsOf(row: JsonRecord): readonly JsonRecord[] {
  return [row, nestedRecord(row, 'owner') ?? {}, nestedRecord(row, 'user') ?? {}];
}

/** All texts in fields with "name" in their key. */
export function nameLikeValues(record: JsonRecord): readonly string[] {
  return Object.entries(record).flatMap(([key, value]) => {
    const text = typeof value === 'string' && key.toLowerCase().includes('name') ? value.trim() : '';
    return text && !looksLikeUuid(text) ? [text] : [];
  });
}

export function readOwnerPhoneForExport(row: JsonRecord): string {
  return formatPhoneDisplay(firstPresent(row, PHONE));
}

/** Everything that a search looks through. Calculated once for each owner, because each keystroke needs it. */
export const ownerSearchText = memoizeByObject((row: JsonRecord) =>
  [
    ownerName(row),
    ownerId(row),
    readOwnerPhoneForExport(row),
    firstPresentText(row, EMAIL),
    ...fieldTexts(row, OWN_NAME_PARTS),
    ...recordsOf(row).flatMap((record) => Object.values(record).filter((value) => typeof value === 'string')),
  ]
    .map((text) => text.trim())
    .join(' ')
    .toLowerCase(),
);

/** The title of an owner's card. Without a name, it's the beginning of the id. */
export const ownerTitle = memoizeByObject((row: JsonRecord) => {
  const [name, id] = [ownerName(row), truckOwnerReportUserId(row)];
  return name && name !== id ? name : `Owner ${id.slice(0, 8)}`.trim();
});

const FILLED_EMAIL = fieldList('email', 'owner_email');
const FILLED_PHONE = fieldList('phone_number', 'owner_phone');
const FILLED_PART = fieldList('first_name', 'last_name');
const FULL_NAME = fieldList('full_name');

/** How many details a row has about its owner. */
export function scoreOwnerRowRichness(row: JsonRecord): number {
  return (
    (firstPresentText(row, FILLED_EMAIL) ? 3 : 0) +
    (firstPresentText(row, FILLED_PHONE) ? 2 : 0) +
    (firstFilledText(row, FILLED_PART) ? 2 : 0) +
    (firstPresentText(row, FULL_NAME) ? 1 : 0)
  );
}
