import { type RefObject, useEffect, useRef } from 'react';
import type { Text } from 'react-native';

import { leadToFieldError } from './refusals';

/** Scrolls to a message that appears elsewhere on the page after a press. */
export function useShownAfterPress(): RefObject<Text | null> {
  const text = useRef<Text>(null);
  useEffect(() => {
    // Scrolls to the error once. Errors that appear later scroll to themselves.
    if (text.current) leadToFieldError(text.current)();
  }, []);
  return text;
}
