import * as Linking from 'expo-linking';

import { openAddress } from './openAddress';

/** The link that started the app, if one did. */
export function launchLink(): Promise<string | null> {
  return Linking.getInitialURL();
}

/** Hears every link that reaches the running app; returns the function that stops listening. */
export function onLink(listener: (address: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}

/**
 * Hands an address to the app that the system has for it: browser, dialler, mail, maps. Fails when there is none. In a
 * browser, pages open in a new tab, so that nothing typed here is lost.
 */
export async function openOutside(address: string): Promise<void> {
  await openAddress(address);
}

/** Opens a page whose address stands in a record; false for any other kind, which could start an app or run code. */
export async function openRecordLink(address: string): Promise<boolean> {
  if (!/^https?:\/\//i.test(address)) return false;
  await openOutside(address);
  return true;
}

/** Where the user allows this app what he refused before; false in a browser, which has no such page. */
export async function openAppSettings(): Promise<boolean> {
  try {
    await Linking.openSettings();
    return true;
  } catch {
    return false;
  }
}
