/*
 * Builds the view model of the allocation form by spreading a base view model, `change`, the
 * creation of employees and the allocation steps into one object. The order of the spreads
 * matters, because a later part replaces an earlier member of the same name.
 */
import type { ViewModel } from '@/core/view-models/viewModel';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type AllocationState, createAllocationInternals, currentAnswer } from './allocationInternals';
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
  const internals = createAllocationInternals(token, isShared);
  const { viewModel, change } = internals;
  return {
    ...viewModel,
    change,
    applySuggestion(trucks) {
      // The `?? {}` keeps the destructuring from failing when there is no current answer.
      // `suggestion` is then undefined and `change` isn't called.
      const { suggestion } = currentAnswer(viewModel.store.getState()) ?? {};
      const split = suggestion && suggestedSplit(suggestion, trucks);
      if (split) change(split);
    },
    ...createNewEmployee(internals),
    ...createAllocationSteps(internals),
  };
}
