import type { ListSlice } from '@/resource-list/contract/openList';

export interface ExpenseListState {
  readonly expensePayStatus: 'all' | 'unpaid' | 'paid';
  readonly expenseIncludeQa: boolean;
}

export const expenseSlice: ListSlice<ExpenseListState> = {
  id: 'expenses',
  first: () => ({ expensePayStatus: 'all', expenseIncludeQa: false }),
};
