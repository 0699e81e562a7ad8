import { type RefObject, useEffect, useRef } from 'react';
import type { Text } from 'react-native';

import { followRefusal } from './refusals';

/** For words that a press brings about elsewhere on the page: once they appear, they are scrolled to, also upwards. */
export function useShownAfterPress(): RefObject<Text | null> {
  const text = useRef<Text>(null);
  useEffect(() => {
    // Told once: later refusals lead to their own fields.
    if (text.current) followRefusal(text.current)();
  }, []);
  return text;
}
