import type { ListSlice } from '@/resource-list/contract/openList';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export interface ExpenseListState {
  readonly expensePayStatus: 'all' | 'unpaid' | 'paid';
  readonly expenseIncludeQa: boolean;
}

const ALL: ExpenseListState = { expensePayStatus: 'all', expenseIncludeQa: false };

export const expenseSlice: ListSlice<ExpenseListState> = {
  id: 'expenses',
  createInitialState: () => ALL,
  follow: (_state, now, before) => (isNewVisit(now, before) ? ALL : {}),
};

/** True for the main list, which the server searches and sends page by page. */
export function isRouteExpensesListExact({ path }: EndpointFlags): boolean {
  return path === '/expenses';
}
