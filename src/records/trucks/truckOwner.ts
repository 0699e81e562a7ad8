/*
 * Finds a truck's owner, whether the row has flat fields, a nested user record or plain text in
 * `owner`, and merges lists of users who own trucks. Name and id are read independently, so one
 * can be empty while the other is not.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import {
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresentText,
  joinFilled,
  nestedRecord,
} from '@/core/json/recordFields';
import { isTruckOwnerUserRecord } from '@/core/roles/roles';
import { dedupeRows } from '@/core/server-calls/listCalls';

const OWNER_ID = fieldList('owner_id', 'ownerId');
const USER_ID = fieldList('id', 'uuid');
const SHOWN_NAME = fieldList('owner_display_name');
const NAME_PARTS = fieldList('owner_first_name', 'owner_middle_name', 'owner_last_name');
const PHONE = fieldList('owner_phone_number');
const USER_NAME_PARTS = fieldList('owner.first_name', 'owner.middle_name', 'owner.last_name');
const USER_NAME = fieldList('owner.name', 'owner.email', 'owner.phone_number');

/**
 * Flat fields come first, then the nested user, then `owner` as text. Within each source, a name
 * made of its parts goes before a phone number or email.
 */
export function readTruckOwnerDisplay(truck: JsonRecord): string {
  const name =
    firstFilledText(truck, SHOWN_NAME) ||
    joinFilled(fieldTexts(truck, NAME_PARTS), ' ') ||
    firstFilledText(truck, PHONE) ||
    joinFilled(fieldTexts(truck, USER_NAME_PARTS), ' ') ||
    firstFilledText(truck, USER_NAME);
  // This may be a name, such as "Juma", or only an id. A UUID is no name to show, so it gives
  // empty text.
  const owner = fieldText(truck.owner);
  return name || (looksLikeUuid(owner) ? '' : owner);
}

/** Prefers the server's id. Some rows have another number for the owner. */
export function readTruckOwnerId(truck: JsonRecord): string {
  const id = firstPresentText(truck, OWNER_ID);
  // With owner_id 12 and a nested owner id of 99, the result is "99". If `owner` is only a name,
  // "12" stays.
  return looksLikeUuid(id) ? id : fieldText(nestedRecord(truck, 'owner')?.id) || id;
}

function userId(user: JsonRecord): string {
  return firstPresentText(user, USER_ID);
}

/** `trusted`: from a list of truck owners, so the role doesn't matter. */
export function isPersonalTruckOwnerRow(user: JsonRecord, trusted = false): boolean {
  // Even a trusted row needs an id, as nothing could refer to the owner otherwise.
  return userId(user) !== '' && (trusted || isTruckOwnerUserRecord(user));
}

/** If several lists have the same owner, the first one's row is used. */
export function mergePersonalTruckOwnerRows(...lists: readonly (readonly JsonRecord[])[]): readonly JsonRecord[] {
  // Rows without an id go first, because they would all share the same empty key. The number 7 and
  // the text "7" are one owner.
  return dedupeRows(lists.flat().filter(userId), userId);
}
