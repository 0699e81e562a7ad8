import * as Linking from 'expo-linking';

/** The link that has started the app, or null. */
export function loadLaunchLink(): Promise<string | null> {
  return Linking.getInitialURL();
}

/** Calls `listener` for each link that is opened while the app is running. */
export function watchOpenedLinks(listener: (address: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}

export async function launchUrl(address: string): Promise<void> {
  await Linking.openURL(address);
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
