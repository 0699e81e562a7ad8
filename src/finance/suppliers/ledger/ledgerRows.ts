/*
 * Narrows a supplier's expenses by text and plate first and by date second; tab and payment status
 * are left to the caller.
 */
import { expenseRowInDateRange } from '@/records/expenses/lists/expenseDates';
import { filterExpensesForSearch } from '@/records/expenses/lists/expenseSearch';
import type { Row } from '@/resource-list/contract/row';

import type { SupplierPanelState } from './supplierPanelSlice';

/** The expenses that match the panel's search and dates. */
export function filterSupplierLedgerRows(
  expenses: readonly Row[],
  { search, plate, from, to }: Pick<SupplierPanelState, 'search' | 'plate' | 'from' | 'to'>,
): readonly Row[] {
  const found = filterExpensesForSearch(expenses, search, plate);
  // One date is enough to run the range test. With both empty, the search result is returned as it
  // is.
  return from || to ? found.filter((expense) => expenseRowInDateRange(expense, from, to)) : found;
}
