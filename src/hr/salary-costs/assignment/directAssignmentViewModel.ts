/*
 * Holds the state and actions for assigning one employee directly to a truck, and leaves the
 * requests to the functions of saveAllocation. Trucks and present assignments load into the store
 * on their own. The summary is worded from that store, whereas save sends the pending assignment
 * that its caller hands over.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { allocationChangeSummary } from '@/hr/employees/allocation/pendingAllocation';
import type { PendingDirectAssignment } from '@/hr/shell/hrPanelProps';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { getCurrentMonthStart } from '../groups/costGroupDraft';
import {
  ALLOCATION_TRUCKS_PATH,
  DIRECT_ASSIGNMENTS_PATH,
  fetchAllocationTrucks,
  fetchTruckAssignments,
  saveDirectAssignment,
  type TruckAssignments,
} from './saveAllocation';

export interface DirectAssignmentState {
  readonly trucks: Loaded<readonly TypeaheadOption[]>;
  /**
   * Without an employee id no load is set up, so this stays at LOADING.
   */
  readonly assignments: Loaded<TruckAssignments>;
  readonly truck: PickerChoice;
  readonly role: PendingDirectAssignment['role'];
  readonly effectiveFrom: string;
  readonly effectiveTo: string;
}

interface DirectAssignmentViewModel extends ViewModel<DirectAssignmentState> {
  /** Tells the user what saving would change. */
  summary(): string;
  /**
   * Doesn't look at the store, so the caller must build the pending value from the same truck,
   * role and dates that summary describes.
   */
  save(pending: PendingDirectAssignment): Promise<boolean>;
}

export function createDirectAssignmentViewModel(
  token: string,
  employeeId: string,
  jobTitle: string,
  onMessage: ShowHrMessage,
): DirectAssignmentViewModel {
  // The title is tested for the whole word "helper", so "Driver helper" starts as Helper although
  // it also names a driver. Driver is the fallback, also for a blank title.
  const first: DirectAssignmentState = {
    trucks: LOADING,
    assignments: LOADING,
    truck: { id: '', label: '' },
    role: /\bhelper\b/i.test(jobTitle) ? 'Helper' : 'Driver',
    effectiveFrom: getCurrentMonthStart(),
    effectiveTo: '',
  };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState } = viewModel.store;
  autoLoadField<DirectAssignmentState, 'trucks'>(viewModel, 'trucks', {
    dependsOn: [ALLOCATION_TRUCKS_PATH],
    load: () => fetchAllocationTrucks(token),
  });
  if (employeeId) {
    // Depends on the group path as well as the direct one, so the loaded assignments also follow
    // changes to cost groups.
    autoLoadField<DirectAssignmentState, 'assignments'>(viewModel, 'assignments', {
      dependsOn: [DIRECT_ASSIGNMENTS_PATH, '/hr/salary-cost-groups'],
      load: () =>
        withReadableError(
          fetchTruckAssignments(token, employeeId),
          'Could not open this employee’s truck assignments.',
        ),
    });
  }

  return {
    ...viewModel,
    summary() {
      const { assignments, role, truck, effectiveFrom } = getState();
      // Undefined until the assignments have loaded; the summary then gets an empty text for the
      // present state.
      const before = assignments.value?.directs.map(
        ({ registration, effectiveFrom: from }) => `${registration || 'Truck'} ${from}`,
      );
      return allocationChangeSummary(before?.join(', ') ?? '', `${role} on ${truck.label}`, effectiveFrom);
    },
    save: (pending) =>
      viewModel.runAction(
        'save',
        async () => {
          // The success text is returned only once this resolves. Nothing here clears the state,
          // which is what lets the failure text say that the entries were kept.
          await saveDirectAssignment(token, employeeId, pending);
          return `Direct assignment saved for ${pending.truckLabel}. No expense or salary payment was created.`;
        },
        'Could not save this direct truck assignment. The truck and dates you entered were kept.',
      ),
  };
}
