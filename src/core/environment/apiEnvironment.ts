import { getBuildConfig, getBuildSetting } from '@/platform/buildConfig';
import { keyValueStore } from '@/platform/keyValueStore';
import { createListeners } from '@/platform/listeners';

import { addressHost } from './addressHost';

/** The company's live service, or the App Review service with its synthetic records. */
export type ApiEnvironment = 'live' | 'synthetic';

export const API_ENVIRONMENT_STORAGE_KEY = 'qim_api_environment';

const REVIEW_KEY_SUFFIX = '.review';

let current: ApiEnvironment = 'live';
const listeners = createListeners();

export function getApiEnvironment(): ApiEnvironment {
  return current;
}

/** Calls the listener each time the environment is set. Returns the function that unsubscribes. */
export const subscribeApiEnvironment = listeners.add;

function announce(environment: ApiEnvironment): void {
  current = environment;
  listeners.tell();
}

/** Restores the environment chosen on this device. Until then, the live one counts. */
export async function hydrateApiEnvironment(): Promise<ApiEnvironment> {
  const environment = buildForcesSynthetic() ? 'synthetic' : await storedEnvironment();
  announce(environment);
  return environment;
}

async function storedEnvironment(): Promise<ApiEnvironment> {
  const stored = await keyValueStore.get(API_ENVIRONMENT_STORAGE_KEY).catch(() => null);
  return stored?.trim() === 'synthetic' ? 'synthetic' : 'live';
}

/** Throws if the choice couldn't be saved. The running app uses it anyway. */
export async function setApiEnvironment(choice: string): Promise<void> {
  const environment = choice === 'synthetic' ? 'synthetic' : 'live';
  announce(environment);
  await keyValueStore.set(API_ENVIRONMENT_STORAGE_KEY, environment);
}

/** True in builds that can only reach the App Review service. */
export function buildForcesSynthetic(): boolean {
  if (getBuildSetting('forceAppReview') === '1') return true;
  const reviewHost = addressHost(getBuildSetting('reviewApiBase'));
  return reviewHost !== null && getBuildSetting('apiUrl').toLowerCase().includes(reviewHost);
}

export function apiBaseForEnvironment(environment: ApiEnvironment = current): string {
  return getBuildSetting(environment === 'synthetic' ? 'reviewApiBase' : 'defaultApiBase');
}

/** The storage key in the current environment. Live and review data have different keys. */
export function scopedStorageKey(key: string): string {
  return current === 'synthetic' ? key + REVIEW_KEY_SUFFIX : key;
}

export function storageKeyBelongsToCurrentEnvironment(key: string): boolean {
  return key.endsWith(REVIEW_KEY_SUFFIX) === (current === 'synthetic');
}

/** The current environment's folder for documents, with a slash at its end. */
export function scopedDocumentsDir(folder: string): string {
  const root = folder.endsWith('/') ? folder : `${folder}/`;
  return current === 'synthetic' ? `${root}review/` : root;
}

export function getAppDisplayName(): string {
  return getBuildConfig().name || 'QIM HARBO';
}
