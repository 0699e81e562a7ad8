import { type RefObject, useEffect, useRef } from 'react';
import type { View } from 'react-native';

import { ensureFieldVisible } from '@/ui/keyboard/reveal';

import { useTrips, useTripsDesk } from '../screen/useTrips';

/** For the view of a route or an expense: scrolls to it, once, when a button further up has asked for it. */
export function useRevealed(id: string): RefObject<View | null> {
  const desk = useTripsDesk();
  const view = useRef<View>(null);
  const isWanted = useTrips(({ pendingRevealId }) => id !== '' && pendingRevealId === id);
  useEffect(() => {
    if (!isWanted) return;
    desk.write({ pendingRevealId: '' });
    void ensureFieldVisible(view.current, 0, 'focus');
  }, [desk, isWanted]);
  return view;
}
