import type { RefObject } from 'react';
import type { View } from 'react-native';

import { useRevealed } from '@/ui/keyboard/useRevealed';

import { useTrips, useTripsDesk } from '../screen/useTrips';

/** For the view of a route or an expense: comes into view when a button further up has asked for it. */
export function useRevealedPart(id: string): RefObject<View | null> {
  const desk = useTripsDesk();
  const isWanted = useTrips(({ pendingRevealId }) => id !== '' && pendingRevealId === id);
  return useRevealed(isWanted, () => desk.write({ pendingRevealId: '' }));
}
