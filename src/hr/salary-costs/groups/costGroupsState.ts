import { LOADING, type Loaded } from '@/core/actions/loaded';
import { businessDay } from '@/core/time/businessTime';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import type { ViewModel } from '@/core/view-models/viewModel';
import { type CostGroupDraft, createEmptyCostGroupDraft } from './costGroupDraft';
import type { SalaryCostGroup, SalaryCostGroupRemovalPlan, SalaryCostGroupSummary } from './costGroups';
import type { SalaryCostGroupPreview } from './groupAllocation';
import type { UnsavedMember } from './saveCostGroup';

export type CostGroupsMode = 'list' | 'view' | 'edit' | 'create';

export interface CostGroupsState {
  readonly mode: CostGroupsMode;
  readonly search: string;
  readonly showsArchived: boolean;
  readonly list: Loaded<readonly SalaryCostGroupSummary[]>;
  /** The payroll month for all costs. May be incomplete while the user types. */
  readonly month: string;
  /** Each group's cost, or an error message. See `groupMonthCostKey`. */
  readonly costs: ReadonlyMap<string, string>;
  readonly opened: SalaryCostGroup | null;
  /** Employees whose changes are missing because saving failed halfway. */
  readonly unsaved: readonly UnsavedMember[];
  readonly entries: CostGroupDraft;
  /** Counts how often the editor was filled. Its fields use this number in their key, so they reset. */
  readonly filling: number;
  /** Scrolls the editor to its employees. */
  readonly isForPeople: boolean;
  /** Ids of members who are left out when this payroll month is saved. */
  readonly leftOut: readonly string[];
  readonly preview: SalaryCostGroupPreview | null;
  readonly plan: SalaryCostGroupRemovalPlan | null;
  readonly message: ShownMessage;
}

export function groupMonthCostKey(groupId: string, month: string): string {
  return `${groupId} ${month}`;
}

export function createInitialCostGroupsState(mode: CostGroupsMode): CostGroupsState {
  return {
    mode,
    search: '',
    showsArchived: false,
    list: LOADING,
    month: businessDay().slice(0, 7),
    costs: new Map(),
    opened: null,
    unsaved: [],
    entries: createEmptyCostGroupDraft(),
    filling: 0,
    isForPeople: false,
    leftOut: [],
    preview: null,
    plan: null,
    message: NO_MESSAGE,
  };
}

/** The page around the groups. */
export interface CostGroupsHost {
  onChanged(): void;
  /** Called when a group was created while assigning an employee. */
  onCreated(group: SalaryCostGroup): void;
}

export interface CostGroupsInternals {
  readonly token: string;
  readonly viewModel: ViewModel<CostGroupsState>;
  readonly host: CostGroupsHost;
  tell(text: string, isError?: boolean): void;
}

/** All changes to a group share this key, so only one runs at a time. */
export const COST_GROUP_BUSY_KEY = 'group';
