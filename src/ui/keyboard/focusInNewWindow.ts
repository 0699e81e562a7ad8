import type { RefObject } from 'react';
import type { TextInputInstance } from 'react-native';

/** In a new window, the first attempt doesn't always work. */
const TRIES_MS = [0, 40, 100, 200, 350];

/** Focuses a field in a modal that has just opened. Returns a function that stops further attempts. */
export function focusInNewWindow(field: RefObject<TextInputInstance | null>): () => void {
  const tries = TRIES_MS.map((delay) =>
    setTimeout(() => {
      if (!field.current?.isFocused()) field.current?.focus();
    }, delay),
  );
  return () => tries.forEach(clearTimeout);
}
