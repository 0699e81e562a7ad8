import type { RefObject } from 'react';
import type { ViewInstance } from 'react-native';

import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';

import { useTripsState, useTripsViewModel } from '../screen/useTripsState';

/** Scrolls to the view of a route or an expense when a button further up asks for it. Returns the ref for this view. */
export function useScrollTarget(id: string, reserveBelow = 0): RefObject<ViewInstance | null> {
  const viewModel = useTripsViewModel();
  const isWanted = useTripsState(({ pendingRevealId }) => id !== '' && pendingRevealId === id);
  return useScrollIntoView(isWanted, () => viewModel.write({ pendingRevealId: '' }), reserveBelow);
}
