import { createContext, useContext, useSyncExternalStore } from 'react';
import { useShallow } from 'zustand/react/shallow';

import type { ViewModelState } from '@/core/view-models/viewModel';
import type { TripsScreenState } from './tripsScreenState';
import type { TripsViewModel } from './tripsViewModel';

export const TripsViewModelContext = createContext<TripsViewModel | null>(null);

/** Use this in event handlers and effects. To show something from the screen's state, call `useTripsState`. */
export function useTripsViewModel(): TripsViewModel {
  const viewModel = useContext(TripsViewModelContext);
  if (!viewModel) throw new Error('useTripsViewModel must be used within a TripsScreen');
  return viewModel;
}

/** Reads a value from the state of the trips screen. The component renders again only when this value changes. */
export function useTripsState<T>(select: (state: ViewModelState<TripsScreenState>, viewModel: TripsViewModel) => T): T {
  const viewModel = useTripsViewModel();
  const read = useShallow((state: ViewModelState<TripsScreenState>) => select(state, viewModel));
  return useSyncExternalStore(viewModel.subscribe, () => read(viewModel.read()));
}
