import type { RefObject } from 'react';
import type { TextInput } from 'react-native';

/** A new window doesn't always take the focus, or show the keyboard, at the first try. */
const TRIES_MS = [0, 40, 100, 200, 350];

/** Focuses the field of a modal that has just opened; returns the function that gives up. */
export function focusInNewWindow(field: RefObject<TextInput | null>): () => void {
  const tries = TRIES_MS.map((delay) =>
    setTimeout(() => {
      if (!field.current?.isFocused()) field.current?.focus();
    }, delay),
  );
  return () => tries.forEach(clearTimeout);
}
