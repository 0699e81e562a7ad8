import { readExpenseId } from '@/records/expenses/expenseId';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { ExpenseSummary } from './ExpenseSummary';
import { expenseCard } from './expenseCard';
import { expenseRows } from './expenseRows';
import { expenseSource } from './expenseSource';

/** Expenses of trips and routes. */
export const expenseKind: RecordKind = {
  id: 'expenses',
  fits: (flags) => flags.isRouteExpensesEndpoint,
  rowId: readExpenseId,
  references: ['expenseTypes'],
  source: (flags) => (flags.isRouteExpensesListExact ? expenseSource : undefined),
  rows: expenseRows,
  loadingHint: ({ isRouteExpensesListExact }) =>
    isRouteExpensesListExact ? 'Loading first expenses from the server — the rest fill in shortly after.' : undefined,
  summary: ExpenseSummary,
  loadMoreLabel: () => 'Load more matching expenses',
  card: expenseCard,
};
