import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts } from '@/core/json/recordFields';
import { fetchExpensesMatchingForExport } from '@/core/server-calls/matchingExpenses';
import { type ExpenseFilters, fetchExpensesListPaged } from '@/core/server-calls/pagedLists';
import { isSupplierExpenseFilterActive } from '@/finance/suppliers/payments/payFilter';
import { isDisposableQaRecord } from '@/records/testRecords';
import type { ListFilters, ListSource } from '@/resource-list/contract/listSource';
import { isDateFilterActive } from '@/resource-list/engine/dateFilter';
import { buildPagedListResponse } from '@/resource-list/engine/listRequests';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { expenseSlice } from './expenseSlice';

const WORDS = fieldList('description', 'supplier_name', 'expense_type');

function isTestExpense(expense: JsonRecord): boolean {
  return isDisposableQaRecord(fieldTexts(expense, WORDS).join(' '));
}

function asked({ search, payStatus, includeQa }: ListFilters): ExpenseFilters {
  return { search, payStatus, includeQa: includeQa === '1' };
}

/** The server searches and filters the expenses, because there are too many for the device. */
export const expenseSource: ListSource = {
  filters(list) {
    const { expensePayStatus, expenseIncludeQa } = list.read(expenseSlice);
    return {
      search: list.read(viewStateSlice).query.trim(),
      payStatus: expensePayStatus === 'all' ? '' : expensePayStatus,
      includeQa: expenseIncludeQa ? '1' : '',
      // Dates and suppliers are filtered on the device, so more than the first page has to be loaded.
      whole: isDateFilterActive(list) || isSupplierExpenseFilterActive(list) ? '1' : '',
    };
  },
  async fetch({ token, filters, offset, onProgress }) {
    const isWhole = filters.whole === '1' && offset === 0;
    const { rows, complete, paging } = await fetchExpensesListPaged(token, {
      ...asked(filters),
      priority: offset === 0,
      offset,
      ...(isWhole ? { limit: 200, maxPages: 20, onPage: ({ rows: sofar }) => onProgress(sofar) } : { maxPages: 1 }),
    });
    return {
      rows,
      extent: complete ? 'whole' : 'page',
      paging: paging && { matched: paging.matched, totals: paging.totals ?? {} },
    };
  },
  fetchAll: async ({ token, filters }) =>
    buildPagedListResponse(await fetchExpensesMatchingForExport(token, asked(filters))),
  prepare: (rows, { includeQa }) => (includeQa ? rows : rows.filter((row) => !isTestExpense(row))),
};
