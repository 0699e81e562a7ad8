/*
 * Saves the credentials of one account on the device and returns them for later sign-ins. After a
 * password sign-in, `maybePromptSaveQuickLogin` starts a background check that saves, asks or
 * stays silent. The credentials go to the secure store and the refused name to the plain store,
 * both under keys for the current environment. There are two ways to read: directly, or after a
 * biometric check that ends in the same direct read.
 */
import { getAppDisplayName, scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { waitUntilIdle } from '@/platform/appState';
import { authenticateWithBiometrics, hasEnrolledBiometrics } from '@/platform/biometrics';
import { showChoiceDialog } from '@/platform/dialogs';
import { keyValueStore } from '@/platform/keyValueStore';
import { secureStore } from '@/platform/secureStore';

import { getSecureStoreOptions } from './secureTokenStore';

export interface QuickLoginCredentials {
  readonly identifier: string;
  readonly password: string;
}

const CREDENTIALS_KEY = 'qim_biometric_quick_login_v1';
/** Stores the name of the user who answered "Not now". */
const DECLINED_KEY = 'qim_biometric_quick_login_declined_v1';

export async function canUseDeviceBiometrics(): Promise<boolean> {
  return hasEnrolledBiometrics().catch(() => false);
}

export async function hasSavedQuickLogin(): Promise<boolean> {
  return (await readStoredQuickLoginCredentials()) !== null;
}

/**
 * The saved credentials, without a face or fingerprint check. Only for signing in the same user again during a session.
 */
export async function readStoredQuickLoginCredentials(): Promise<QuickLoginCredentials | null> {
  const text = await secureStore.get(scopedStorageKey(CREDENTIALS_KEY), getSecureStoreOptions()).catch(() => null);
  const stored = parseJsonRecord(text);
  const identifier = fieldText(stored?.identifier);
  const password = stored?.password;
  // The password is checked by itself and returned unchanged, because spaces may be part of it. A
  // record that lacks either value counts as nothing saved.
  return identifier && typeof password === 'string' && password ? { identifier, password } : null;
}

export async function saveQuickLogin(identifier: string, password: string): Promise<void> {
  // `offerToSave` compares trimmed names, so an untrimmed one saved here would never match and the
  // user would be asked again.
  const credentials: QuickLoginCredentials = { identifier: identifier.trim(), password };
  // Must succeed before the refusal is deleted. If the secure store fails, this throws and the
  // refusal stays.
  await secureStore.set(scopedStorageKey(CREDENTIALS_KEY), JSON.stringify(credentials), getSecureStoreOptions());
  await keyValueStore.remove(scopedStorageKey(DECLINED_KEY));
}

export async function clearQuickLogin(): Promise<void> {
  // A failure here is ignored so that the refusal is still deleted. A failure of that second step
  // does reach the caller.
  await secureStore.remove(scopedStorageKey(CREDENTIALS_KEY), getSecureStoreOptions()).catch(() => {});
  await keyValueStore.remove(scopedStorageKey(DECLINED_KEY));
}

/** Offers to save the credentials after a sign-in with a password. Doesn't wait for the user's answer. */
export function maybePromptSaveQuickLogin(identifier: string, password: string): void {
  offerToSave(identifier.trim(), password).catch(() => {});
}

async function offerToSave(identifier: string, password: string): Promise<void> {
  if (!(await canUseDeviceBiometrics())) return;
  const saved = await readStoredQuickLoginCredentials();
  // The account is already saved, so no question is needed. A changed password is stored at once,
  // since the old one would fail at the next quick sign-in.
  if (saved?.identifier === identifier) {
    if (saved.password !== password) await saveQuickLogin(identifier, password);
    return;
  }
  // Holds one name only. If asha refuses and then juma does, juma replaces asha, who is asked
  // again at her next sign-in.
  const declined = await keyValueStore.get(scopedStorageKey(DECLINED_KEY));
  if (identifier && declined?.trim() === identifier) return;

  await waitUntilIdle();
  const save = await showChoiceDialog(
    'Quick sign-in',
    'Save this sign-in on this device so you can use Face ID or fingerprint next time? Your password stays encrypted in the device keychain.',
    [
      { label: 'Not now', value: false, tone: 'cancel' },
      { label: 'Save', value: true },
    ],
  );
  if (save) await saveQuickLogin(identifier, password);
  else await keyValueStore.set(scopedStorageKey(DECLINED_KEY), identifier);
}

/**
 * The saved credentials, after a face or fingerprint check. Null if the user cancelled the check, or if nothing is
 * saved.
 */
export async function authenticateAndReadQuickLogin(): Promise<QuickLoginCredentials | null> {
  if (!(await canUseDeviceBiometrics())) return null;
  // A check that throws counts as failed, so the caller gets null and not an error.
  const passed = await authenticateWithBiometrics({
    prompt: `Sign in to ${getAppDisplayName()}`,
    cancelLabel: 'Cancel',
  }).catch(() => false);
  return passed ? readStoredQuickLoginCredentials() : null;
}
