/*
 * Checks the rules that tie a user to an access token by id, and what they fall back to when the
 * ids differ or a field is empty. The tokens are built from a `sub` and a `role` claim, which
 * supply the id and the role whenever the user can't.
 */
import { accessTokenWith } from '../../../test/accessTokens';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { getCachedUser, setCachedUser } from './cachedUser';
import { mapUserFromApi, type SessionUser } from './sessionUser';
import {
  displayedRoleFromSession,
  mergeAuthenticatedUser,
  sessionUserKey,
  stubUserFromAccessToken,
} from './sessionUserRules';

/**
 * Every text starts empty, so a case names only the fields that its result depends on.
 */
function user(fields: Partial<SessionUser>): SessionUser {
  return { id: '', name: '', email: '', phone_number: '', role_name: '', role: '', role_names: [], ...fields };
}

it.each([
  ['the own user', user({ id: '7', role_name: 'Clerk' }), 'Clerk'],
  ['an own user without a role', user({ id: '7' }), 'Driver'],
  ['another user', user({ id: '8', role_name: 'Clerk' }), 'Driver'],
  ['nobody', null, 'Driver'],
])('shows the role for %s', (_case, who, role) => {
  expect(displayedRoleFromSession(who, accessTokenWith({ sub: '7', role: 'Driver' }))).toBe(role);
  // A user without an id matches no token, so the role 'Clerk' is ignored, and this token names no
  // role either.
  expect(displayedRoleFromSession(user({ role_name: 'Clerk' }), 'opaque')).toBe('');
});

it('merges a newer profile into the same user only', () => {
  const before = user({ id: '7', name: 'Asha', gender: 'female', role_names: ['Clerk'] });
  // The newer profile has no id, so it counts as the same user and keeps id '7'. The gender
  // survives because the newer profile lacks that field, while the empty role list is rebuilt from
  // 'Admin' and replaces 'Clerk'.
  expect(mergeAuthenticatedUser(before, user({ name: 'Asha J.', role_name: 'Admin' }))).toEqual(
    user({ id: '7', name: 'Asha J.', gender: 'female', role_name: 'Admin', role: 'Admin', role_names: ['Admin'] }),
  );
  // With ids '7' and '8' nothing is carried over, not even the gender that the newer user lacks.
  const other = user({ id: '8', name: 'Juma' });
  expect(mergeAuthenticatedUser(before, other)).toEqual(other);
});

it('knows a user from the token alone, and gives nobody without an id in it', () => {
  expect(stubUserFromAccessToken(accessTokenWith({ sub: '7', role: 'Driver' }))).toEqual(
    user({ id: '7', role_name: 'Driver', role: 'Driver', role_names: ['Driver'] }),
  );
  expect(stubUserFromAccessToken(accessTokenWith({ role: 'Driver' }))).toBeNull();
});

it('names what belongs to a user by id, else by e-mail', () => {
  expect([user({ id: ' 7 ', email: 'a@b.c' }), user({ email: 'a@b.c ' }), user({}), null].map(sessionUserKey)).toEqual([
    '7',
    'a@b.c',
    '',
    '',
  ]);
});

it('restores the user from the device without the role names, and nobody from a damaged copy', async () => {
  const asha = mapUserFromApi({ id: 7, first_name: 'Asha', email: 'a@b.c', role: 'Clerk' });
  if (!asha) throw new Error('no user');
  await setCachedUser(asha);
  const { role_names, ...kept } = asha;
  expect([role_names, await getCachedUser()]).toEqual([['Clerk'], kept]);
  // This is valid JSON, but a list instead of a single user.
  storedTexts.set('qim_owner_user_cache_v1', '[{"id":"7"}]');
  expect(await getCachedUser()).toBeNull();
});
