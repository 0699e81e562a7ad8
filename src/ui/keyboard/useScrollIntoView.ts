import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { startTabOrderAt } from '@/platform/keyboard';

import { revealOpenedView } from './reveal';

/**
 * Scrolls to a part of the page each time `isWanted` becomes true. Set `reserveBelow` if something covers the lower
 * edge of the page.
 */
export function useScrollIntoView(
  isWanted: boolean,
  onRevealed: () => void,
  reserveBelow = 0,
): RefObject<ViewInstance | null> {
  const view = useRef<ViewInstance>(null);
  const done = useEffectEvent(onRevealed);
  useEffect(() => {
    if (!isWanted) return;
    done();
    startTabOrderAt(view.current);
    void revealOpenedView(view.current, reserveBelow);
  }, [isWanted, reserveBelow]);
  return view;
}
