/*
 * Holds the state behind a form that lets a truck owner bear part of one employee's salary cost.
 * The owner list and the amounts already borne load by themselves, while edits go through
 * `change`, which merges a part of the draft into `entries`. Saving takes its values from the
 * `pending` argument and doesn't read `entries`, so the caller must turn the draft into that shape
 * first.
 */
import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import type { OwnerPersonalLine } from '@/records/employees/workspaceRow';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';

import type { AllocationOwner, OwnerAllocationDraft } from './ownerAllocation';
import {
  fetchAllocationOwners,
  fetchOwnerPersonalLines,
  OWNER_ALLOCATIONS_PATH,
  saveOwnerAllocation,
} from './saveAllocation';

interface OwnerAllocationState {
  readonly owners: Loaded<readonly AllocationOwner[]>;
  /** The amounts that truck owners already bear for this employee. */
  readonly stored: Loaded<readonly OwnerPersonalLine[]>;
  readonly entries: OwnerAllocationDraft;
}

interface OwnerAllocationViewModel extends ViewModel<OwnerAllocationState> {
  change(part: Partial<OwnerAllocationDraft>): void;
  /** Fills in the salary where the amounts are blank. */
  proposeSalary(salary: number): void;
  save(pending: PendingOwnerAllocation): Promise<boolean>;
}

export function createOwnerAllocationViewModel(
  token: string,
  employeeId: string,
  onMessage: ShowHrMessage,
): OwnerAllocationViewModel {
  // Without an employee, `stored` starts as a ready, empty list. Its loader is registered only for
  // a non-empty `employeeId`, so LOADING would never end.
  const first: OwnerAllocationState = {
    owners: LOADING,
    stored: employeeId ? LOADING : ready([]),
    entries: {
      label: 'Salary',
      componentAmount: '',
      owner: { id: '', label: '' },
      truck: { id: '', label: '' },
      effectiveOn: getDefaultPayrollMonth().start,
      mode: 'amount',
      amount: '',
      share: '',
    },
  };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = viewModel.store;
  autoLoadField<OwnerAllocationState, 'owners'>(viewModel, 'owners', {
    dependsOn: [`${OWNER_ALLOCATIONS_PATH}/owners`],
    load: () => fetchAllocationOwners(token),
  });
  if (employeeId) {
    autoLoadField<OwnerAllocationState, 'stored'>(viewModel, 'stored', {
      dependsOn: ['/hr/employee-workspace'],
      load: () => fetchOwnerPersonalLines(token, employeeId),
    });
  }
  // The merge is shallow: a new `owner` or `truck` replaces the whole pair of id and label.
  const change = (part: Partial<OwnerAllocationDraft>) =>
    setState(({ entries }) => ({ entries: { ...entries, ...part } }));
  return {
    ...viewModel,
    change,
    proposeSalary(salary) {
      // The negated test also stops NaN, which `salary <= 0` would let through.
      if (!(salary > 0)) return;
      const { componentAmount, amount } = getState().entries;
      const text = formatWholeAmountTyping(String(Math.round(salary)));
      // Each field is filled on its own. If `componentAmount` holds 500 and `amount` is blank, a
      // salary of 1200 fills only `amount`. Spaces count as blank.
      change({ componentAmount: componentAmount.trim() || text, amount: amount.trim() || text });
    },
    save: (pending) =>
      viewModel.runAction(
        'save',
        async () => {
          // This throws if an earlier attempt was stored with other values, so the success text is
          // returned only after it resolves.
          await saveOwnerAllocation(token, employeeId, pending);
          return 'Truck owner personal expense saved. No payment was recorded and no bank or supplier balance was changed.';
        },
        'The allocation could not be saved.',
      ),
  };
}
