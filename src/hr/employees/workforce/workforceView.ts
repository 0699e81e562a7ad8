import { createStore, type StoreApi } from 'zustand/vanilla';

import type { WorkforceSorting, WorkforceSortKey } from './workforceRules';

/** Sorting, page and open rows of the list. They stay when the filters change. */
export interface WorkforceView {
  readonly isFilterOpen: boolean;
  readonly sorting: WorkforceSorting;
  /** Starts at 0. */
  readonly page: number;
  readonly showsAll: boolean;
  /** The row whose menu is open, and the row whose details are open. */
  readonly menuId: string;
  readonly detailsId: string;
}

export type WorkforceViewStore = StoreApi<WorkforceView>;

export function createWorkforceView(): WorkforceViewStore {
  return createStore(() => ({
    isFilterOpen: false,
    sorting: { key: 'name', isDescending: false },
    page: 0,
    showsAll: false,
    menuId: '',
    detailsId: '',
  }));
}

/** Sorts by a column. Pressing the same heading again reverses the order. */
export function toggleColumnSorting(key: WorkforceSortKey): (view: WorkforceView) => Partial<WorkforceView> {
  return ({ sorting }) => ({ sorting: { key, isDescending: sorting.key === key && !sorting.isDescending }, page: 0 });
}
