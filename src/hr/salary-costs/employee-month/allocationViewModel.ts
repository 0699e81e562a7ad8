import type { ViewModel } from '@/core/view-models/viewModel';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type AllocationState, createAllocationCore, currentAnswer } from './allocationCore';
import { createAllocationSteps } from './allocationSteps';
import { createNewEmployee } from './newEmployee';
import { suggestedSplit } from './salaryAllocation';

export interface AllocationViewModel extends ViewModel<AllocationState> {
  change(part: Partial<Pick<AllocationState, 'employeeId' | 'month' | 'method' | 'trucks'>>): void;
  applySuggestion(trucks: readonly TypeaheadOption[]): void;
  createEmployee(): Promise<void>;
  save(): Promise<void>;
  reconcile(): Promise<void>;
  correct(): Promise<void>;
}

export function createAllocationViewModel(token: string, isShared: boolean): AllocationViewModel {
  const core = createAllocationCore(token, isShared);
  const { viewModel, change } = core;
  return {
    ...viewModel,
    change,
    applySuggestion(trucks) {
      const { suggestion } = currentAnswer(viewModel.store.getState()) ?? {};
      const split = suggestion && suggestedSplit(suggestion, trucks);
      if (split) change(split);
    },
    ...createNewEmployee(core),
    ...createAllocationSteps(core),
  };
}
