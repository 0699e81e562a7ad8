import { type RefObject, useEffect, useRef } from 'react';
import type { Text } from 'react-native';

import { leadToFieldError } from './refusals';

/** Scrolls to a message that appears elsewhere on the page after a press. */
export function useShownAfterPress(): RefObject<Text | null> {
  const text = useRef<Text>(null);
  useEffect(() => {
    // Stop at once, because later errors lead to their own fields.
    if (text.current) leadToFieldError(text.current)();
  }, []);
  return text;
}
