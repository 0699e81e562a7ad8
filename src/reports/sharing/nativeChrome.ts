import { dismissKeyboard } from '@/platform/keyboard';
import { createListeners } from '@/platform/listeners';

const listeners = createListeners();

/**
 * Closes the keyboard and tells every screen that moved or hid something for it to put it back.
 * Share sheets and other apps close the keyboard without its usual events.
 */
export function restoreNativeChrome(): void {
  dismissKeyboard();
  listeners.tell();
}

/** Hears each restore; returns the function that stops listening. */
export const subscribeNativeChromeRestore = listeners.add;
