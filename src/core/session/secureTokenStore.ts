import { createTaskQueue } from '@/core/actions/taskQueue';
import { getApiEnvironment, scopedStorageKey } from '@/core/environment/apiEnvironment';
import { getBuildConfig, getBuildSetting } from '@/platform/buildConfig';
import { type DeviceInfo, getDeviceInfo } from '@/platform/deviceInfo';
import { keyValueStore } from '@/platform/keyValueStore';
import { notifyOtherTabs } from '@/platform/otherTabs';
import { type SecureItemOptions, secureStore } from '@/platform/secureStore';

export const AUTH_TOKEN_KEY = 'qim_auth_token';
/** The message to other tabs of the browser when the stored token was replaced or deleted. */
export const TOKEN_CHANGED = 'token';

/** Apps with this bundle id store their items under the device's default service. */
export const EXISTING_HARBO_BUNDLE = 'com.tuvidalu.zirodudivezovumobile';

export class SecureStorageUnavailableError extends Error {
  override readonly name = 'SecureStorageUnavailableError';

  constructor(message = 'Secure storage is unavailable. Sign-in cannot save your session on this device.') {
    super(message);
  }
}

export function getInstalledBundleId(): string {
  const { iosBundleId, androidPackage } = getBuildConfig();
  return (
    getBuildSetting('appIsolationBundle') || iosBundleId?.trim() || androidPackage?.trim() || EXISTING_HARBO_BUNDLE
  );
}

export function secureStoreServiceForBundle(bundleId: string): string | undefined {
  const bundle = bundleId.trim();
  return bundle && bundle !== EXISTING_HARBO_BUNDLE ? serviceName(bundle) : undefined;
}

function serviceName(bundle: string): string {
  return `${bundle}.qim.secure`;
}

/** The service under which this build stores its secure items in the current environment. */
export function getSecureStoreOptions(): SecureItemOptions {
  const service = secureStoreServiceForBundle(getInstalledBundleId());
  if (getApiEnvironment() === 'live') return { service };
  return { service: `${service ?? serviceName(EXISTING_HARBO_BUNDLE)}.review` };
}

/** True if the token may be stored unencrypted: in browsers, and on emulators for development. */
export function resolveAllowInsecureTokenStore(
  platform: DeviceInfo['os'],
  isPhysicalDevice: boolean,
  allowInsecureFlag: string,
  isDevelopmentBuild: boolean,
): boolean {
  if (platform === 'web') return true;
  if (isPhysicalDevice) return false;
  return allowInsecureFlag.trim() === '1' || isDevelopmentBuild;
}

export function allowInsecureTokenStore(): boolean {
  const device = getDeviceInfo();
  return resolveAllowInsecureTokenStore(
    device.os,
    device.isPhysicalDevice,
    getBuildSetting('allowInsecureToken'),
    device.isDevelopmentBuild,
  );
}

// One after another, so that a token that is still being written when its session ends is deleted afterwards.
const inTurn = createTaskQueue();

/**
 * Throws `SecureStorageUnavailableError` if the token can't be stored safely. If a browser's storage is full, the
 * session works until its tab is closed.
 */
export async function setToken(token: string): Promise<void> {
  // Read now, because the environment may change while the device is writing.
  const key = scopedStorageKey(AUTH_TOKEN_KEY);
  const options = getSecureStoreOptions();
  const isKept = await inTurn(() => writeToken(key, options, token));
  if (isKept) notifyOtherTabs(TOKEN_CHANGED);
}

async function writeToken(key: string, options: SecureItemOptions, token: string): Promise<boolean> {
  const secured = await succeeds(secureStore.set(key, token, options));
  if (!secured && allowInsecureTokenStore()) {
    // Otherwise an older secure item would be loaded instead of the plain copy.
    await succeeds(secureStore.remove(key, options));
    // In one step, because another tab that finds no token would end the session.
    return succeeds(keyValueStore.set(key, token));
  }
  await succeeds(keyValueStore.remove(key));
  if (!secured) {
    throw new SecureStorageUnavailableError(
      'Secure storage failed. Update the HARBO app or check Keychain access, then try again. The session was not saved.',
    );
  }
  return true;
}

export async function getToken(): Promise<string | null> {
  const key = scopedStorageKey(AUTH_TOKEN_KEY);
  const options = getSecureStoreOptions();
  const secured = await secureStore.get(key, options).catch(() => null);
  if (secured) {
    await succeeds(keyValueStore.remove(key));
    return secured;
  }
  const plain = await keyValueStore.get(key);
  if (!plain) return null;
  if (!allowInsecureTokenStore()) {
    await succeeds(keyValueStore.remove(key));
    return null;
  }
  if (await succeeds(secureStore.set(key, plain, options))) await succeeds(keyValueStore.remove(key));
  return plain;
}

export async function clearToken(): Promise<void> {
  const key = scopedStorageKey(AUTH_TOKEN_KEY);
  const options = getSecureStoreOptions();
  await inTurn(async () => {
    await succeeds(secureStore.remove(key, options));
    await succeeds(keyValueStore.remove(key));
  });
  notifyOtherTabs(TOKEN_CHANGED);
}

async function succeeds(work: Promise<void>): Promise<boolean> {
  try {
    await work;
    return true;
  } catch {
    return false;
  }
}
