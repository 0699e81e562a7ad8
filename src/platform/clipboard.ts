import { setStringAsync } from 'expo-clipboard';

/** False if the browser doesn't allow copying. */
export function copyToClipboard(text: string): Promise<boolean> {
  return setStringAsync(text);
}
