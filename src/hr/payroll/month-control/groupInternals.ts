import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createViewModel } from '@/core/view-models/viewModel';
import type { MonthControlGroup } from '@/records/payroll/monthControl';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type GroupTruck, NO_CHANGES, type TruckChanges } from './truckMonthAmounts';

/** A cost other than salaries that a group carries in one month. */
export interface SharedCost {
  readonly id: string;
  readonly name: string;
  readonly amount: number;
}

export interface TypedCost {
  readonly name: string;
  readonly amount: string;
}

export interface EditedCost extends TypedCost {
  /** The cost as it was when its form was opened. */
  readonly opened: SharedCost;
}

export interface GroupRecord {
  readonly method: string;
  readonly effectiveFrom: string;
  readonly trucks: readonly GroupTruck[];
}

export interface GroupState {
  readonly record: Loaded<GroupRecord>;
  readonly catalogue: Loaded<readonly TypeaheadOption[]>;
  readonly costs: Loaded<readonly SharedCost[]>;
  readonly truckChanges: TruckChanges;
  readonly truckSearch: string;
  readonly newCost: TypedCost;
  readonly editedCost: EditedCost | null;
  /** Id of the cost whose "Delete" was pressed once. The next press deletes it. */
  readonly armed: string;
  readonly told: ShownMessage;
  /** Shows the message near the pressed button, because a group with a hundred employees makes the page long. */
  readonly toldBelow: 'costs' | 'trucks';
}

/** All changes to a group share this name, so that only one runs at a time. */
export const GROUP_CHANGE = 'group';
export const NO_COST: TypedCost = { name: '', amount: '' };

/** What all parts of the group's view model share. */
export type GroupInternals = ReturnType<typeof createGroupInternals>;

export function createGroupInternals(token: string, group: MonthControlGroup) {
  const first: GroupState = {
    record: LOADING,
    catalogue: LOADING,
    costs: LOADING,
    truckChanges: NO_CHANGES,
    truckSearch: '',
    newCost: NO_COST,
    editedCost: null,
    armed: '',
    told: NOTHING_TOLD,
    toldBelow: 'costs',
  };
  const viewModel = createViewModel(first, (text, isError) =>
    viewModel.store.setState(({ busy }) => ({
      told: { text, isError },
      toldBelow: busy.get(GROUP_CHANGE) === 'trucks' ? 'trucks' : 'costs',
    })),
  );
  return { token, group, viewModel };
}
