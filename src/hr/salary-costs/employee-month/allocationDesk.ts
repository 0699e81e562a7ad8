import type { Desk } from '@/core/desks/desk';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type AllocationState, createAllocationRoom, currentAnswer } from './allocationRoom';
import { createAllocationSteps } from './allocationSteps';
import { createNewEmployee } from './newEmployee';
import { suggestedSplit } from './salaryAllocation';

export interface AllocationDesk extends Desk<AllocationState> {
  change(part: Partial<Pick<AllocationState, 'employeeId' | 'month' | 'method' | 'trucks'>>): void;
  applySuggestion(trucks: readonly TypeaheadOption[]): void;
  createEmployee(): Promise<void>;
  save(): Promise<void>;
  reconcile(): Promise<void>;
  correct(): Promise<void>;
}

export function createAllocationDesk(token: string, isShared: boolean): AllocationDesk {
  const room = createAllocationRoom(token, isShared);
  const { desk, change } = room;
  return {
    ...desk,
    change,
    applySuggestion(trucks) {
      const { suggestion } = currentAnswer(desk.store.getState()) ?? {};
      const split = suggestion && suggestedSplit(suggestion, trucks);
      if (split) change(split);
    },
    ...createNewEmployee(room),
    ...createAllocationSteps(room),
  };
}
