import * as Linking from 'expo-linking';

import { openAddress } from './openAddress';

/** The link that has started the app, or null. */
export function launchLink(): Promise<string | null> {
  return Linking.getInitialURL();
}

/** Calls `listener` for each link that is opened while the app is running. */
export function onLink(listener: (address: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}

/**
 * Opens an address in the right app: browser, phone, mail or maps. Fails if there is none. Browsers open pages in a new
 * tab, so that nothing typed here is lost.
 */
export async function openOutside(address: string): Promise<void> {
  await openAddress(address);
}

/**
 * Opens a web page whose address comes from a record. False for other addresses, which could start an app or run code.
 */
export async function openRecordLink(address: string): Promise<boolean> {
  if (!/^https?:\/\//i.test(address)) return false;
  await openOutside(address);
  return true;
}

/** Opens the phone's settings, where users can allow what they have refused before. False in browsers. */
export async function openAppSettings(): Promise<boolean> {
  try {
    await Linking.openSettings();
    return true;
  } catch {
    return false;
  }
}
