import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import type { ListSlice } from '@/resource-list/contract/openList';

/** What the company has spent with its suppliers, beside what their own records say. */
export interface SupplierRollupState {
  /** Of all suppliers together. */
  readonly supplierModuleRollup: Loaded<ExpenseTotals>;
  /** By supplier id; a supplier without expenses has no entry. */
  readonly supplierExpenseRollups: Loaded<ReadonlyMap<string, ExpenseTotals>>;
}

export const supplierRollupSlice: ListSlice<SupplierRollupState> = {
  id: 'supplierRollups',
  first: () => ({ supplierModuleRollup: LOADING, supplierExpenseRollups: LOADING }),
};
