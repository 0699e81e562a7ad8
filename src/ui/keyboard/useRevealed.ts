import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';

import { leadTabInto } from '@/platform/keyboard';

import { revealOpened } from './reveal';

/**
 * For what a press elsewhere has opened, or goes back to: brings it into view, once for each wish. What stays at the
 * lower edge needs `reserveBelow`.
 */
export function useRevealed(isWanted: boolean, onRevealed: () => void, reserveBelow = 0): RefObject<View | null> {
  const view = useRef<View>(null);
  const done = useEffectEvent(onRevealed);
  useEffect(() => {
    if (!isWanted) return;
    done();
    leadTabInto(view.current);
    void revealOpened(view.current, reserveBelow);
  }, [isWanted, reserveBelow]);
  return view;
}
