/*
 * Keeps one JSON copy of the signed-in user in the key-value store, under a key that depends on
 * the current API environment. Reading rebuilds the user field by field, so keys that aren't
 * listed are dropped. Storage failures are swallowed throughout: a failed read looks like an
 * absent copy, and a failed write or removal goes unreported.
 */
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

import type { SessionUser } from './sessionUser';

export const CACHED_USER_KEY = 'qim_owner_user_cache_v1';

/** The device's copy of the signed-in user, shown until the server has answered. It doesn't contain `role_names`. */
export type CachedUser = Omit<SessionUser, 'role_names'>;

export async function getCachedUser(): Promise<CachedUser | null> {
  const text = await keyValueStore.get(scopedStorageKey(CACHED_USER_KEY)).catch(() => null);
  const stored = parseJsonRecord(text);
  // A missing or unreadable record gives null. Empty optional fields become undefined, but the
  // required ones are kept even when empty.
  return (
    stored && {
      id: fieldText(stored.id),
      name: fieldText(stored.name),
      first_name: fieldText(stored.first_name) || undefined,
      middle_name: fieldText(stored.middle_name) || undefined,
      last_name: fieldText(stored.last_name) || undefined,
      gender: fieldText(stored.gender) || undefined,
      email: fieldText(stored.email),
      phone_number: fieldText(stored.phone_number),
      role_id: fieldText(stored.role_id) || undefined,
      role_name: fieldText(stored.role_name),
      role: fieldText(stored.role),
    }
  );
}

export async function setCachedUser(user: CachedUser): Promise<void> {
  // `JSON.stringify` leaves out undefined values, so a full `SessionUser` passed here is stored
  // without its role names.
  const text = JSON.stringify({ ...user, role_names: undefined });
  await keyValueStore.set(scopedStorageKey(CACHED_USER_KEY), text).catch(() => {});
}

export async function clearCachedUser(): Promise<void> {
  await keyValueStore.remove(scopedStorageKey(CACHED_USER_KEY)).catch(() => {});
}
