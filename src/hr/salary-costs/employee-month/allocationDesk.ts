/*
 * Joins the core of the allocation desk, the creation of employees and the allocation steps into
 * one object for the page. Both sets of actions receive the same `core`, so they work on one
 * store, and an applied suggestion goes through the same `change` as the page's own edits.
 */
import type { Desk } from '@/core/desks/desk';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type AllocationState, createAllocationCore, currentAnswer } from './allocationCore';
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
  const core = createAllocationCore(token, isShared);
  const { desk, change } = core;
  return {
    ...desk,
    change,
    applySuggestion(trucks) {
      const { suggestion } = currentAnswer(desk.store.getState()) ?? {};
      // Without a current answer, `suggestion` is undefined. The split then stays as it is, as it
      // does when `suggestedSplit` gives nothing.
      const split = suggestion && suggestedSplit(suggestion, trucks);
      if (split) change(split);
    },
    ...createNewEmployee(core),
    ...createAllocationSteps(core),
  };
}
