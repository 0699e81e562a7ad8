import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { Desk } from '@/core/desks/desk';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { businessDay } from '@/core/time/businessTime';

import type { SalaryCostGroup, SalaryCostGroupRemovalPlan, SalaryCostGroupSummary } from './costGroups';
import type { SalaryCostGroupPreview } from './groupAllocation';
import { emptyEntries, type GroupEntries } from './groupEntries';
import type { UnsavedPerson } from './saveGroup';

export type GroupsMode = 'list' | 'view' | 'edit' | 'create';

export interface GroupsState {
  readonly mode: GroupsMode;
  readonly search: string;
  readonly showsArchived: boolean;
  readonly list: Loaded<readonly SalaryCostGroupSummary[]>;
  /** The payroll month of all costs; it may be half typed. */
  readonly month: string;
  /** What the groups' members cost, in words, by `costKey`. */
  readonly costs: ReadonlyMap<string, string>;
  readonly opened: SalaryCostGroup | null;
  /** Whose changes are missing since a saving broke off. */
  readonly unsaved: readonly UnsavedPerson[];
  readonly entries: GroupEntries;
  /** Another one for each group that the editor was filled with. */
  readonly filling: number;
  /** The editor is opened for its employees. */
  readonly isForPeople: boolean;
  /** Members whose payroll month is left out of the group. */
  readonly leftOut: readonly string[];
  readonly preview: SalaryCostGroupPreview | null;
  readonly plan: SalaryCostGroupRemovalPlan | null;
  readonly told: Told;
}

export function costKey(groupId: string, month: string): string {
  return `${groupId} ${month}`;
}

export function firstState(mode: GroupsMode): GroupsState {
  return {
    mode,
    search: '',
    showsArchived: false,
    list: LOADING,
    month: businessDay().slice(0, 7),
    costs: new Map(),
    opened: null,
    unsaved: [],
    entries: emptyEntries(),
    filling: 0,
    isForPeople: false,
    leftOut: [],
    preview: null,
    plan: null,
    told: NOTHING_TOLD,
  };
}

/** The page around the groups, which may follow what happens to them. */
export interface Host {
  onChanged(): void;
  /** A group was made for somebody who is being assigned. */
  onCreated(group: SalaryCostGroup): void;
}

/** What all parts of the desk work with. */
export interface GroupsRoom {
  readonly token: string;
  readonly desk: Desk<GroupsState>;
  readonly host: Host;
  tell(text: string, isError?: boolean): void;
}

/** What changes a group is done one after another. */
export const GROUP_CHANGE = 'group';
