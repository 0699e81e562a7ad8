import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';

import { leadTabInto } from '@/platform/keyboard';

import { revealOpened } from './reveal';

/** For what a press further up has opened: brings it into view, once for each wish. */
export function useRevealed(isWanted: boolean, onRevealed: () => void): RefObject<View | null> {
  const view = useRef<View>(null);
  const done = useEffectEvent(onRevealed);
  useEffect(() => {
    if (!isWanted) return;
    done();
    leadTabInto(view.current);
    void revealOpened(view.current);
  }, [isWanted]);
  return view;
}
