import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createViewModel } from '@/core/view-models/viewModel';
import type { MonthControlGroup } from '@/records/payroll/monthControl';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type GroupTruck, type GroupTruckChanges, NO_GROUP_TRUCK_CHANGES } from './truckMonthAmounts';

/** A cost other than salaries that a group carries in one month. */
export interface SharedCost {
  readonly id: string;
  readonly name: string;
  readonly amount: number;
}

export interface SharedCostDraft {
  readonly name: string;
  readonly amount: string;
}

export interface SharedCostEditDraft extends SharedCostDraft {
  /** The cost as it was when its form was opened. */
  readonly opened: SharedCost;
}

export interface GroupTruckAllocation {
  readonly method: string;
  readonly effectiveFrom: string;
  readonly trucks: readonly GroupTruck[];
}

export interface MonthControlGroupState {
  readonly record: Loaded<GroupTruckAllocation>;
  readonly catalogue: Loaded<readonly TypeaheadOption[]>;
  readonly costs: Loaded<readonly SharedCost[]>;
  readonly truckChanges: GroupTruckChanges;
  readonly truckSearch: string;
  readonly newCost: SharedCostDraft;
  readonly editedCost: SharedCostEditDraft | null;
  /** Id of the cost whose "Delete" was pressed once. The next press deletes it. */
  readonly armed: string;
  readonly message: ShownMessage;
  /** Shows the message near the pressed button, because a group with a hundred employees makes the page long. */
  readonly toldBelow: 'costs' | 'trucks';
}

/** All changes to a group share this name, so that only one runs at a time. */
export const MONTH_GROUP_BUSY_KEY = 'group';
export const EMPTY_SHARED_COST: SharedCostDraft = { name: '', amount: '' };

/** What all parts of the group's view model share. */
export type MonthControlGroupInternals = ReturnType<typeof createMonthControlGroupInternals>;

export function createMonthControlGroupInternals(token: string, group: MonthControlGroup) {
  const first: MonthControlGroupState = {
    record: LOADING,
    catalogue: LOADING,
    costs: LOADING,
    truckChanges: NO_GROUP_TRUCK_CHANGES,
    truckSearch: '',
    newCost: EMPTY_SHARED_COST,
    editedCost: null,
    armed: '',
    message: NOTHING_TOLD,
    toldBelow: 'costs',
  };
  const viewModel = createViewModel(first, (text, isError) =>
    viewModel.store.setState(({ busy }) => ({
      message: { text, isError },
      toldBelow: busy.get(MONTH_GROUP_BUSY_KEY) === 'trucks' ? 'trucks' : 'costs',
    })),
  );
  return { token, group, viewModel };
}
