import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

import { type ExpenseListState, expenseSlice } from './expenseSlice';

interface ExpenseInputs {
  /** The filter to apply on the device. "all" if the server has already applied it. */
  readonly payStatus: ExpenseListState['expensePayStatus'];
}

export const expenseRows: RowPipeline<ExpenseInputs> = {
  getInputs(list) {
    const { expensePayStatus } = list.read(expenseSlice);
    const isAnswered = list.read(loadStateSlice).appliedFilters.payStatus === expensePayStatus;
    return { payStatus: isAnswered ? 'all' : expensePayStatus };
  },
  filter(rows, { payStatus }) {
    if (payStatus === 'all') return rows;
    return rows.filter((row) => routeExpenseUnpaidBalanceTzs(row) > 0 === (payStatus === 'unpaid'));
  },
};
