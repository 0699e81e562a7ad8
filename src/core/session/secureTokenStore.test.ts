/*
 * Checks where the session token ends up when the secure store works, fails or is absent, on
 * phones and in browsers. The tests fill or break the two test stores, call the token functions
 * and then look at the stores directly. Device, build settings and environment are shared state,
 * so they are reset before each test. Two tables at the end cover the service names and the rule
 * for plain tokens.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { setDeviceInfo } from '../../../test/platform/deviceInfo';
import { keyValueStore, storedTexts } from '../../../test/platform/keyValueStore';
import { secureItems, secureStore } from '../../../test/platform/secureStore';
import { setApiEnvironment } from '../environment/apiEnvironment';
import {
  clearToken,
  getSecureStoreOptions,
  getToken,
  resolveAllowInsecureTokenStore,
  SecureStorageUnavailableError,
  setToken,
} from './secureTokenStore';

beforeEach(async () => {
  storedTexts.clear();
  secureItems.clear();
  setDeviceInfo({});
  setBuildConfig({});
  await setApiEnvironment('live');
});
// Some tests replace store methods with failing ones, which would otherwise break the tests that
// follow.
afterEach(() => jest.restoreAllMocks());

function breakSecureWrites() {
  return jest.spyOn(secureStore, 'set').mockRejectedValue(new Error('keychain'));
}

it('refuses a session that a phone cannot keep safely, and leaves no plain copy', async () => {
  storedTexts.set('qim_auth_token', 'from an older install');
  breakSecureWrites();
  const saving = setToken('secret');
  await expect(saving).rejects.toBeInstanceOf(SecureStorageUnavailableError);
  await expect(saving).rejects.toThrow(/^Secure storage failed\. .* The session was not saved\.$/);
  // The plain copy is deleted before the error is thrown, so a refused token doesn't leave an
  // older one behind.
  expect(storedTexts.has('qim_auth_token')).toBe(false);
});

it('keeps the token in the plain store of a browser, and moves it once a key store works', async () => {
  setDeviceInfo({ os: 'web' });
  // `getToken` prefers the secure item, so `setToken` has to delete this one when it falls back to
  // the plain store. Otherwise the reads below would return "older".
  secureItems.set('qim_auth_token', 'older');
  const broken = breakSecureWrites();
  await setToken('plain');
  // Reads twice, because each read also tries to move the token to the secure store. The failed
  // attempt must leave the plain copy in place.
  expect([await getToken(), await getToken(), storedTexts.get('qim_auth_token')]).toEqual(['plain', 'plain', 'plain']);

  broken.mockRestore();
  // The array is evaluated from left to right, so the move is finished before the two stores are
  // examined.
  expect([await getToken(), storedTexts.has('qim_auth_token'), secureItems.get('qim_auth_token')]).toEqual([
    'plain',
    false,
    'plain',
  ]);
});

it('lets a browser sign in although its store is full', async () => {
  setDeviceInfo({ os: 'web' });
  breakSecureWrites();
  jest.spyOn(keyValueStore, 'set').mockRejectedValue(new Error('The quota has been exceeded.'));
  // In a browser, a failed plain write makes `writeToken` return false instead of throwing, so the
  // sign-in goes on.
  await expect(setToken('in memory')).resolves.toBeUndefined();
});

it('always has a token for the other tabs of a browser while it is replaced', async () => {
  setDeviceInfo({ os: 'web' });
  breakSecureWrites();
  storedTexts.set('qim_auth_token', 'older');
  const seen = new Set<string | undefined>();
  let written = false;
  setToken('renewed').then(() => {
    written = true;
  });
  // Looks at the store between the promise steps of the write. Deleting the old token before
  // writing the new one would add undefined to the set.
  while (!written) {
    seen.add(storedTexts.get('qim_auth_token'));
    await Promise.resolve();
  }
  expect([...seen]).toEqual(['older', 'renewed']);
});

it('deletes a plain token that a phone finds from an older install', async () => {
  storedTexts.set('qim_auth_token', 'plain');
  expect([await getToken(), storedTexts.has('qim_auth_token')]).toEqual([null, false]);
});

it('keeps the tokens of the two services apart, and clears one even when a store fails', async () => {
  await setToken('live token');
  await setApiEnvironment('synthetic');
  expect(await getToken()).toBeNull();
  await setToken('review token');
  await setApiEnvironment('live');
  expect(await getToken()).toBe('live token');

  // Each removal in `clearToken` catches its own failure, so a broken plain store doesn't keep the
  // live token in the secure one.
  jest.spyOn(keyValueStore, 'remove').mockRejectedValue(new Error('full'));
  await clearToken();
  expect([...secureItems.values()]).toEqual(['review token']);
});

// The first package uses the device's default service in the live environment, hence undefined.
// Its review service still needs a full name, so that the two don't share items.
it.each([
  ['com.tuvidalu.zirodudivezovumobile', undefined, 'com.tuvidalu.zirodudivezovumobile.qim.secure.review'],
  ['com.tuvidalu.harbohr', 'com.tuvidalu.harbohr.qim.secure', 'com.tuvidalu.harbohr.qim.secure.review'],
])('names the service of %s', async (androidPackage, live, review) => {
  setBuildConfig({ androidPackage });
  expect(getSecureStoreOptions().service).toBe(live);
  await setApiEnvironment('synthetic');
  expect(getSecureStoreOptions().service).toBe(review);
});

// The order of the checks decides. A browser is allowed at once, and a real device is refused even
// with the flag set and a development build. Only an emulator gets as far as the flag, where " 1 "
// counts because it is trimmed, or the build type.
it.each([
  ['web', true, '', false, true],
  ['ios', true, '1', true, false],
  ['ios', false, ' 1 ', false, true],
  ['android', false, '', true, true],
  ['android', false, '', false, false],
] as const)('on %s (real device %s, flag %j, development %s) allows a plain token: %s', (...given) => {
  const [os, isPhysicalDevice, flag, isDevelopmentBuild, allowed] = given;
  expect(resolveAllowInsecureTokenStore(os, isPhysicalDevice, flag, isDevelopmentBuild)).toBe(allowed);
});
