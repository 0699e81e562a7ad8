import { type RefObject, useEffect, useRef } from 'react';
import type { TextInstance } from 'react-native';

import { registerFieldError } from './registerFieldError';

/** Scrolls to a message that appears elsewhere on the page after a press. */
export function useScrollToMessage(): RefObject<TextInstance | null> {
  const text = useRef<TextInstance>(null);
  useEffect(() => {
    // Scrolls to the error once. Errors that appear later scroll to themselves.
    if (text.current) registerFieldError(text.current)();
  }, []);
  return text;
}
