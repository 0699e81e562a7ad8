/*
 * Assembles the view model for allocating an employee's salary cost from the form state, the
 * creation of employees and the save, reconcile and correct actions. All of them share one
 * `internals`, so a suggestion or a new employee goes through the same `change` as typed input and
 * leads to a new preview.
 */
import type { ViewModel } from '@/core/view-models/viewModel';
import type { TypeaheadOption } from '@/ui/typeahead/types';
import { createEmployeeFormActions } from './employeeFormActions';
import { readSuggestedSplit } from './salaryAllocation';
import { createSalaryAllocationActions } from './salaryAllocationActions';
import {
  createSalaryAllocationInternals,
  getCurrentAllocationPreview,
  type SalaryAllocationState,
} from './salaryAllocationInternals';

export interface SalaryAllocationViewModel extends ViewModel<SalaryAllocationState> {
  change(part: Partial<Pick<SalaryAllocationState, 'employeeId' | 'month' | 'method' | 'trucks'>>): void;
  applySuggestion(trucks: readonly TypeaheadOption[]): void;
  createEmployee(): Promise<void>;
  save(): Promise<void>;
  reconcile(): Promise<void>;
  correct(): Promise<void>;
}

export function createSalaryAllocationViewModel(token: string, isShared: boolean): SalaryAllocationViewModel {
  const internals = createSalaryAllocationInternals(token, isShared);
  const { viewModel, change } = internals;
  return {
    ...viewModel,
    change,
    applySuggestion(trucks) {
      const { suggestion } = getCurrentAllocationPreview(viewModel.store.getState()) ?? {};
      // A suggestion with an unknown method gives null and changes nothing. Otherwise, the method
      // and the trucks are replaced together.
      const split = suggestion && readSuggestedSplit(suggestion, trucks);
      if (split) change(split);
    },
    ...createEmployeeFormActions(internals),
    ...createSalaryAllocationActions(internals),
  };
}
