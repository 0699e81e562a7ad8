import type { ListSlice } from '@/resource-list/contract/openList';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export interface IndirectExpenseListState {
  readonly monthlyTruckFilterId: string;
  readonly monthlyTruckFilterText: string;
  readonly showsPlans: boolean;
}

const ALL_TRUCKS = { monthlyTruckFilterId: '', monthlyTruckFilterText: '' };

export const indirectExpenseSlice: ListSlice<IndirectExpenseListState> = {
  id: 'indirectExpenses',
  createInitialState: () => ({ ...ALL_TRUCKS, showsPlans: false }),
  follow: (_state, now, before) => (isNewVisit(now, before) ? ALL_TRUCKS : {}),
};

export function isMonthlyExpensesListExact({ path }: EndpointFlags): boolean {
  return path === '/monthly-expenses';
}
