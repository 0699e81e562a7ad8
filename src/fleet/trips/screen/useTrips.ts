import { createContext, useContext, useSyncExternalStore } from 'react';
import { useShallow } from 'zustand/react/shallow';

import type { DeskState } from '@/core/desks/desk';

import type { TripsDesk } from './tripsDesk';
import type { TripsScreenState } from './tripsScreenState';

export const TripsDeskContext = createContext<TripsDesk | null>(null);

/** For what happens on a press or in an effect. What a view shows, it reads through `useTrips`. */
export function useTripsDesk(): TripsDesk {
  const desk = useContext(TripsDeskContext);
  if (!desk) throw new Error('useTripsDesk must be used within a TripsScreen');
  return desk;
}

/** What a view shows of the screen's state. It is drawn again only when the result differs. */
export function useTrips<T>(select: (state: DeskState<TripsScreenState>, desk: TripsDesk) => T): T {
  const desk = useTripsDesk();
  const read = useShallow((state: DeskState<TripsScreenState>) => select(state, desk));
  return useSyncExternalStore(desk.subscribe, () => read(desk.read()));
}
