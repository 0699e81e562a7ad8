import { createStore, type StoreApi } from 'zustand/vanilla';

import type { Sorting, SortKey } from './workforceRules';

/** How its user looks at the list. It outlasts the rows, whatever they are narrowed to. */
export interface WorkforceView {
  readonly isFilterOpen: boolean;
  readonly sorting: Sorting;
  /** From 0. */
  readonly page: number;
  readonly showsAll: boolean;
  /** Of these two, one row is open at a time. */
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

/** Another press on the same heading turns the order around. */
export function sortBy(key: SortKey): (view: WorkforceView) => Partial<WorkforceView> {
  return ({ sorting }) => ({ sorting: { key, isDescending: sorting.key === key && !sorting.isDescending }, page: 0 });
}
