import type { ListSlice } from '@/resource-list/contract/openList';

export interface IndirectExpenseListState {
  readonly monthlyTruckFilterId: string;
  readonly monthlyTruckFilterText: string;
}

export const indirectExpenseSlice: ListSlice<IndirectExpenseListState> = {
  id: 'indirectExpenses',
  first: () => ({ monthlyTruckFilterId: '', monthlyTruckFilterText: '' }),
};
