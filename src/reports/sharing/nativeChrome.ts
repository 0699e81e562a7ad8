import { dismissKeyboard } from '@/platform/keyboard';
import { createListeners } from '@/platform/listeners';

const listeners = createListeners();

/**
 * Closes the keyboard, and tells all screens to restore what they moved or hid for it. Share sheets and other apps
 * close it without the usual events.
 */
export function restoreNativeChrome(): void {
  dismissKeyboard();
  listeners.tell();
}

/** Calls the listener on each restore. Returns a function that removes the listener. */
export const subscribeNativeChromeRestore = listeners.add;
