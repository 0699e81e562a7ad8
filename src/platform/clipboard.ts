import { setStringAsync } from 'expo-clipboard';

/** Puts a text on the clipboard; false when the browser doesn't allow it. */
export function copyText(text: string): Promise<boolean> {
  return setStringAsync(text);
}
