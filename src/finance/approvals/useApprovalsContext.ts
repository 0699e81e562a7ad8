import { createContext, use } from 'react';
import { useStore } from 'zustand';

import type { ViewModelState } from '@/core/view-models/viewModel';
import type { ApprovalsState } from './approvalsState';
import type { ApprovalsViewModel } from './approvalsViewModel';

export const ApprovalsViewModelContext = createContext<ApprovalsViewModel | null>(null);

export function useApprovalsContext(): ApprovalsViewModel {
  const viewModel = use(ApprovalsViewModelContext);
  if (!viewModel) throw new Error('useApprovals must be used within ApprovalsViewModelContext.');
  return viewModel;
}

export function useApprovalsWithState() {
  const viewModel = useApprovalsContext();
  return { viewModel, state: useStore(viewModel.store) };
}

/** For cards in a long list. A card only renders again when this part of the state changes. */
export function useApprovalsSelector<Part>(part: (state: ViewModelState<ApprovalsState>) => Part): Part {
  return useStore(useApprovalsContext().store, part);
}
