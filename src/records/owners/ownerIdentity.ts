import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { oncePer } from '@/core/json/oncePer';
import {
  type FieldList,
  fieldList,
  fieldsOf,
  fieldTexts,
  firstFilledText,
  firstPresent,
  firstPresentText,
  joinFilled,
  nestedRecord,
} from '@/core/json/recordFields';

/** Servers tell of an owner in a row of its own, or as the owner or the user of another row. */
const anywhere = (...names: readonly string[]) =>
  fieldList(...names, ...fieldsOf('owner', names), ...fieldsOf('user', names));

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
  ...fieldsOf('owner', ['name', 'full_name', 'owner_name']),
  ...fieldsOf('user', ['name', 'full_name']),
);
const OWN_NAME_PARTS = fieldList('first_name', 'middle_name', 'last_name');

export function hasOwnerRole(row: JsonRecord, ...others: readonly string[]): boolean {
  const role = firstPresentText(row, ROLE).toLowerCase();
  return ['owner', ...others].some((word) => role.includes(word));
}

const says = (row: JsonRecord) => (fields: FieldList) => firstPresentText(row, fields) !== '';

export function ownerId(row: JsonRecord): string {
  const id = firstPresentText(row, OWNER_ID);
  if (id) return id;
  return hasOwnerRole(row, 'creditor') || CONTACTS.some(says(row)) ? firstPresentText(row, PLAIN_ID) : '';
}

/** The id that the owner's report is asked for with: the server's own wherever one can be found. */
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
  // An empty name ends the search like a filled one; then any other field that names somebody counts.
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

/** Whatever a record holds under a key with "name" in it, in the order in which it came. */
export function nameLikeValues(record: JsonRecord): readonly string[] {
  return Object.entries(record).flatMap(([key, value]) => {
    const text = typeof value === 'string' && key.toLowerCase().includes('name') ? value.trim() : '';
    return text && !looksLikeUuid(text) ? [text] : [];
  });
}

export function readOwnerPhoneForExport(row: JsonRecord): string {
  return firstPresentText(row, PHONE);
}

/** All that a search finds an owner by. Asked for every owner at each keystroke. */
export const ownerSearchText = oncePer((row: JsonRecord) =>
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

/** What is written on the owner's card; somebody without a name is told by the beginning of the id. */
export const ownerTitle = oncePer((row: JsonRecord) => {
  const [name, id] = [ownerName(row), truckOwnerReportUserId(row)];
  return name && name !== id ? name : `Owner ${id.slice(0, 8)}`.trim();
});

const FILLED_EMAIL = fieldList('email', 'owner_email');
const FILLED_PHONE = fieldList('phone_number', 'owner_phone');
const FILLED_PART = fieldList('first_name', 'last_name');
const FULL_NAME = fieldList('full_name');

/** How much a row tells of its owner. */
export function scoreOwnerRowRichness(row: JsonRecord): number {
  return (
    (firstPresentText(row, FILLED_EMAIL) ? 3 : 0) +
    (firstPresentText(row, FILLED_PHONE) ? 2 : 0) +
    (firstFilledText(row, FILLED_PART) ? 2 : 0) +
    (firstPresentText(row, FULL_NAME) ? 1 : 0)
  );
}
