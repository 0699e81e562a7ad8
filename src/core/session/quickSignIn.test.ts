/*
 * Runs the quick sign-in functions against test stores, a test fingerprint reader and the real
 * dialog queue. The reader's two switches decide whether an offer is made and whether a check
 * passes. The `signIn` helper plays the user, so each test can compare the dialogs shown with what
 * was saved.
 */
import { currentDialog } from '@/platform/dialogs';

import { reader } from '../../../test/platform/biometrics';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { secureItems } from '../../../test/platform/secureStore';
import {
  authenticateAndReadQuickLogin,
  clearQuickLogin,
  hasSavedQuickLogin,
  maybePromptSaveQuickLogin,
  readStoredQuickLoginCredentials,
  saveQuickLogin,
} from './quickSignIn';

beforeEach(() => {
  secureItems.clear();
  storedTexts.clear();
  Object.assign(reader, { ready: true, accepts: true });
});

/**
 * The offer runs in the background and returns no promise, so the test lets pending promise
 * callbacks finish before it looks for a dialog.
 */
const settled = () => new Promise((resolve) => setImmediate(resolve));

/** Signs in and answers the offer to save the sign-in. Returns the title of this offer, if there was one. */
async function signIn(identifier: string, password: string, answer: 'Save' | 'Not now' = 'Save') {
  maybePromptSaveQuickLogin(identifier, password);
  await settled();
  const dialog = currentDialog();
  const choice = dialog?.choices.find(({ label }) => label === answer);
  if (choice) dialog?.answer(choice);
  await settled();
  return dialog?.title;
}

it('offers to save once for each account, and keeps a changed password without asking', async () => {
  expect(await signIn(' asha ', ' old ', 'Not now')).toBe('Quick sign-in');
  // The name was trimmed to "asha" before the refusal was stored, so it matches here and no dialog
  // appears.
  expect(await signIn('asha', ' old ')).toBeUndefined();
  expect(await hasSavedQuickLogin()).toBe(false);

  expect(await signIn('juma', 'first')).toBe('Quick sign-in');
  // The trimmed name equals the saved one, so the new password replaces the old one silently, with
  // its spaces intact.
  expect(await signIn('juma ', ' second ')).toBeUndefined();
  expect(await readStoredQuickLoginCredentials()).toEqual({ identifier: 'juma', password: ' second ' });

  // Saving juma's sign-in deleted the stored refusal, so asha is asked again.
  expect(await signIn('asha', 'old')).toBe('Quick sign-in');
  expect(await readStoredQuickLoginCredentials()).toEqual({ identifier: 'asha', password: 'old' });
});

it('gives the credentials only after the device has recognised its user', async () => {
  await saveQuickLogin('asha', 'secret');
  expect(await authenticateAndReadQuickLogin()).toEqual({ identifier: 'asha', password: 'secret' });
  reader.accepts = false;
  expect(await authenticateAndReadQuickLogin()).toBeNull();
  await clearQuickLogin();
  expect(await hasSavedQuickLogin()).toBe(false);
});

it('makes no offer without a reader, and counts a damaged copy as nothing saved', async () => {
  reader.ready = false;
  expect(await signIn('asha', 'secret')).toBeUndefined();
  // In turn: no JSON, no record, a blank name and an empty password.
  for (const stored of ['nonsense', '[]', '{"identifier":" ","password":"x"}', '{"identifier":"asha","password":""}']) {
    secureItems.set('qim_biometric_quick_login_v1', stored);
    expect(await hasSavedQuickLogin()).toBe(false);
  }
});
