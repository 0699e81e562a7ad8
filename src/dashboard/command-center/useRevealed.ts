import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';

import { ensureFieldVisible } from '@/ui/keyboard/reveal';

/** For what a tile further up has opened: brings it into view, once for each wish. */
export function useRevealed(isWanted: boolean, onRevealed: () => void): RefObject<View | null> {
  const view = useRef<View>(null);
  const done = useEffectEvent(onRevealed);
  useEffect(() => {
    if (!isWanted) return;
    done();
    void ensureFieldVisible(view.current, 0, 'focus');
  }, [isWanted]);
  return view;
}
