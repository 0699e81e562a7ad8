import type { RefObject } from 'react';
import type { ViewInstance } from 'react-native';

import { useRevealed } from '@/ui/keyboard/useRevealed';

import { useTrips, useTripsViewModel } from '../screen/useTrips';

/** Scrolls to the view of a route or an expense when a button further up asks for it. Returns the ref for this view. */
export function useRevealedPart(id: string): RefObject<ViewInstance | null> {
  const viewModel = useTripsViewModel();
  const isWanted = useTrips(({ pendingRevealId }) => id !== '' && pendingRevealId === id);
  return useRevealed(isWanted, () => viewModel.write({ pendingRevealId: '' }));
}
