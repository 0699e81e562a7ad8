import { dismissKeyboard } from '@/platform/keyboard';

const listeners = new Set<() => void>();

/**
 * Closes the keyboard and tells every screen that moved or hid something for it to put it back.
 * Share sheets and other apps close the keyboard without its usual events.
 */
export function restoreNativeChrome(): void {
  dismissKeyboard();
  for (const listener of [...listeners]) listener();
}

/** Hears each restore; returns the function that stops listening. */
export function subscribeNativeChromeRestore(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
