import type { ListSlice } from '@/resource-list/contract/openList';

/** Expenses that are to be paid to their supplier in one go. */
export interface SupplierPayState {
  readonly supplierPaySelection: ReadonlySet<string>;
  /** An expense is being paid or changed. */
  readonly expenseSaving: boolean;
}

export const supplierPaySlice: ListSlice<SupplierPayState> = {
  id: 'supplierPay',
  first: () => ({ supplierPaySelection: new Set(), expenseSaving: false }),
};
