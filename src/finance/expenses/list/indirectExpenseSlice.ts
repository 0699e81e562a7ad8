import type { ListSlice } from '@/resource-list/contract/openList';

export interface IndirectExpenseListState {
  readonly monthlyTruckFilterId: string;
  readonly monthlyTruckFilterText: string;
  readonly showsPlans: boolean;
}

export const indirectExpenseSlice: ListSlice<IndirectExpenseListState> = {
  id: 'indirectExpenses',
  first: () => ({ monthlyTruckFilterId: '', monthlyTruckFilterText: '', showsPlans: false }),
};
