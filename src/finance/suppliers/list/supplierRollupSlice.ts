import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import type { ListSlice } from '@/resource-list/contract/openList';

export interface SupplierRollupState {
  /** Total of all suppliers. */
  readonly supplierModuleRollup: Loaded<ExpenseTotals>;
  /** By supplier id. A supplier without expenses has no entry. */
  readonly supplierExpenseRollups: Loaded<ReadonlyMap<string, ExpenseTotals>>;
}

export const supplierRollupSlice: ListSlice<SupplierRollupState> = {
  id: 'supplierRollups',
  createInitialState: () => ({ supplierModuleRollup: LOADING, supplierExpenseRollups: LOADING }),
};
