import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { isCrmPosterAllowedRole } from '@/core/roles/roles';

import type { ServerRows } from '../load/dashboardData';
import { phoneLookupKey } from './creatorKeys';

export interface DirectoryUser {
  readonly id: string;
  readonly fullName: string;
  readonly roleName: string;
}

/** Users by id, name, email and phone number, because records name their creator in any of these ways. */
export type UserIndex = ReadonlyMap<string, DirectoryUser>;

export interface UserDirectory {
  readonly everybody: UserIndex;
  /** Users whose role may enter money records. */
  readonly posters: UserIndex;
  /** The same users as a list without duplicates. */
  readonly posterList: readonly DirectoryUser[];
  readonly nameById: ReadonlyMap<string, string>;
}

const ID = fieldList('id', 'user_id');
const IDS = fieldList('id', 'user_id', 'uuid', 'user_uuid', 'employee_id');
const WRITTEN_KEYS = fieldList('email', 'username', 'login', 'phone_number');
const NAME = fieldList('name', 'full_name', 'fullName');
const NAME_PARTS = fieldList('first_name', 'middle_name', 'last_name');
const ROLE = fieldList('role_name', 'role.role_name', 'role');

export function personNameFromObject(person: unknown): string {
  if (!isJsonRecord(person)) return '';
  return firstFilledText(person, NAME) || joinFilled(fieldTexts(person, NAME_PARTS), ' ');
}

export const buildUserDirectory = memoizeByObject((users: ServerRows): UserDirectory => {
  const everybody = new Map<string, DirectoryUser>();
  const posters = new Map<string, DirectoryUser>();
  const nameById = new Map<string, string>();
  for (const row of users) {
    const name = personNameFromObject(row);
    if (name) for (const id of fieldTexts(row, IDS).filter(Boolean)) nameById.set(id, name);
    const id = firstFilledText(row, ID);
    if (!id) continue;
    const user = { id, fullName: name || `User ${id}`, roleName: firstFilledText(row, ROLE) };
    const isPoster = isCrmPosterAllowedRole(user.roleName);
    // If two users have the same name, the later one is found by it.
    for (const key of lookupKeys(row, user)) {
      everybody.set(key, user);
      if (isPoster) posters.set(key, user);
    }
  }
  const listed = new Map([...posters.values()].map((user) => [user.id, user]));
  const order = users.flatMap((row) => listed.get(firstFilledText(row, ID)) ?? []);
  return { everybody, posters, nameById, posterList: [...new Set(order)] };
});

function lookupKeys(row: JsonRecord, { fullName }: DirectoryUser): readonly string[] {
  const written = [fullName, ...fieldTexts(row, WRITTEN_KEYS)].map((text) => text.toLowerCase());
  return [...fieldTexts(row, IDS), ...written, phoneLookupKey(fieldText(row.phone_number))].filter(Boolean);
}
