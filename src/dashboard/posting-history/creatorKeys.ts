/*
 * Collects the texts in a record that may identify its creator and looks them up in a map of
 * users. Ids are tried first, then names, emails and phone numbers, and the first one that the map
 * knows decides. Names and emails are lowercased and phones are stripped, so the map must hold its
 * keys in the same form or the lookup misses. A record with an unknown creator still gives its
 * first key, by which callers can group it or search for a name.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts } from '@/core/json/recordFields';

const asWritten = (text: string) => text;
const lowered = (text: string) => text.toLowerCase();

/**
 * Drops what is neither a digit nor a plus, so `+1 (23) 45` becomes `+12345`. A text with neither
 * gives an empty key.
 */
export function phoneLookupKey(phone: string): string {
  return phone.replace(/[^\d+]/g, '');
}

/** The fields that may name a record's creator, and how their text is written in `UserIndex`. */
const PLACES: readonly (readonly [FieldList, (text: string) => string])[] = [
  [
    fieldList(
      'user_id',
      'created_by_id',
      'creator_id',
      'transfer_by_id',
      'posted_by_id',
      'operator_id',
      'maker_id',
      'added_by_id',
      'added_by',
      'addedBy_id',
      'addedById',
      'addedBy.id',
      'created_by',
      'user',
      'posted_by',
      'transfer_by',
      'operator',
      'maker',
      'user.id',
      'created_by.id',
      'added_by.id',
      'creator.id',
      'transfer_by.id',
      'operator.id',
      'maker.id',
    ),
    asWritten,
  ],
  [
    fieldList(
      'user.name',
      'created_by.name',
      'creator.name',
      'user_name',
      'created_by_name',
      'creator_name',
      'posted_by_name',
      'transfer_by_name',
      'operator_name',
      'maker_name',
      'created_by.full_name',
      'user.full_name',
      'transfer_by.name',
      'operator.name',
      'maker.name',
      'added_by.name',
      'added_by_name',
      'added_by.full_name',
      'addedBy.name',
      'addedBy_name',
      'addedBy.full_name',
      'addedBy.fullName',
    ),
    lowered,
  ],
  [
    fieldList(
      'user.email',
      'created_by.email',
      'creator.email',
      'email',
      'user_email',
      'created_by_email',
      'transfer_by_email',
      'operator_email',
      'maker_email',
      'added_by.email',
      'added_by_email',
      'addedBy.email',
      'addedBy_email',
    ),
    lowered,
  ],
  [
    fieldList(
      'user.phone_number',
      'created_by.phone_number',
      'creator.phone_number',
      'phone_number',
      'user_phone',
      'created_by_phone',
      'transfer_by_phone',
      'operator_phone',
      'maker_phone',
      'added_by.phone_number',
      'added_by_phone_number',
      'addedBy.phone_number',
      'addedBy_phone_number',
    ),
    phoneLookupKey,
  ],
];

/** Keys for finding a record's creator, the most reliable first. Usually only the first is read. */
export function* creatorLookupKeys(record: JsonRecord): Generator<string, void> {
  for (const [fields, write] of PLACES) {
    // Empty texts are skipped here, before `write` gives the text the form used in the map.
    for (const text of fieldTexts(record, fields)) if (text) yield write(text);
  }
}

export interface RecordCreator<User> {
  readonly user: User | undefined;
  /** The first key; empty if the record doesn't name its creator. */
  readonly key: string;
}

/**
 * If `user_id` is 7 and the map lacks it, but knows the lowercased `user_name`, the result is that
 * user with the key 7.
 */
export function findRecordCreator<User>(record: JsonRecord, users: ReadonlyMap<string, User>): RecordCreator<User> {
  let first = '';
  for (const key of creatorLookupKeys(record)) {
    // Keeps the earliest key that isn't empty, even when a later one finds the user.
    first ||= key;
    const user = users.get(key);
    // Returning here also ends the generator, so the remaining fields aren't read.
    if (user) return { user, key: first };
  }
  return { user: undefined, key: first };
}
