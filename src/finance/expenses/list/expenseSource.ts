import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts } from '@/core/json/recordFields';
import { fetchExpensesListPaged } from '@/core/server-calls/pagedLists';
import { isDisposableQaRecord } from '@/records/testRecords';
import type { ListSource } from '@/resource-list/contract/listSource';
import { viewSlice } from '@/resource-list/engine/viewSlice';

import { expenseSlice } from './expenseSlice';

const WORDS = fieldList('description', 'supplier_name', 'expense_type');

function isTestExpense(expense: JsonRecord): boolean {
  return isDisposableQaRecord(fieldTexts(expense, WORDS).join(' '));
}

/** The expenses of the whole history stay on the server: it searches and filters them, and gives them page by page. */
export const expenseSource: ListSource = {
  filters(list) {
    const { expensePayStatus, expenseIncludeQa } = list.read(expenseSlice);
    return {
      search: list.read(viewSlice).query.trim(),
      payStatus: expensePayStatus === 'all' ? '' : expensePayStatus,
      includeQa: expenseIncludeQa ? '1' : '',
    };
  },
  async fetch({ token, filters, offset }) {
    const { rows, complete, paging } = await fetchExpensesListPaged(token, {
      search: filters.search,
      payStatus: filters.payStatus,
      includeQa: filters.includeQa === '1',
      priority: offset === 0,
      maxPages: 1,
      offset,
    });
    return {
      rows,
      extent: complete ? 'whole' : 'page',
      paging: paging && { matched: paging.matched, totals: paging.totals ?? {} },
    };
  },
  prepare: (rows, { includeQa }) => (includeQa ? rows : rows.filter((row) => !isTestExpense(row))),
};
