import { createContext, useContext, useSyncExternalStore } from 'react';
import { useShallow } from 'zustand/react/shallow';

import type { DeskState } from '@/core/desks/desk';

import type { TripsDesk } from './tripsDesk';
import type { TripsScreenState } from './tripsScreenState';

export const TripsDeskContext = createContext<TripsDesk | null>(null);

/** Use this in event handlers and effects. To show something from the screen's state, call `useTrips`. */
export function useTripsDesk(): TripsDesk {
  const desk = useContext(TripsDeskContext);
  if (!desk) throw new Error('useTripsDesk must be used within a TripsScreen');
  return desk;
}

/** Reads a value from the state of the trips screen. The component renders again only when this value changes. */
export function useTrips<T>(select: (state: DeskState<TripsScreenState>, desk: TripsDesk) => T): T {
  const desk = useTripsDesk();
  const read = useShallow((state: DeskState<TripsScreenState>) => select(state, desk));
  return useSyncExternalStore(desk.subscribe, () => read(desk.read()));
}
