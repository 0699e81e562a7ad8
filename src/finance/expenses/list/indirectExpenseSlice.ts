import type { ListSlice } from '@/resource-list/contract/openList';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

export interface IndirectExpenseListState {
  readonly monthlyTruckFilterId: string;
  readonly monthlyTruckFilterText: string;
  readonly showsPlans: boolean;
}

export const indirectExpenseSlice: ListSlice<IndirectExpenseListState> = {
  id: 'indirectExpenses',
  first: () => ({ monthlyTruckFilterId: '', monthlyTruckFilterText: '', showsPlans: false }),
};

export function isMonthlyExpensesListExact({ path }: EndpointFlags): boolean {
  return path === '/monthly-expenses';
}
