import type { RecordKind } from '@/resource-list/contract/recordKind';

import { expenseRows } from './expenseRows';
import { expenseSlice } from './expenseSlice';
import { expenseSource } from './expenseSource';

/** Expenses of trips and routes. */
export const expenseKind: RecordKind = {
  id: 'expenses',
  fits: (flags) => flags.isRouteExpensesEndpoint,
  slice: expenseSlice,
  source: (flags) => (flags.isRouteExpensesListExact ? expenseSource : undefined),
  rows: expenseRows,
};
