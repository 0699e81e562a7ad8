import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { isRouteExpenseSupplierPayable } from '@/records/expenses/expenseBalance';
import {
  expenseListAmountLine,
  expenseListDashboardSecondary,
  expenseListRouteContextLine,
} from '@/records/expenses/expenseLabels';
import { isMonthlyExpenseSupplierPayable } from '@/records/expenses/monthlyExpenses';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { supplierPaySlice } from './supplierPaySlice';

/** What the line says of an expense without a type; on a card it says nothing. */
const UNKNOWN_TYPE = /^Type: Expense( · |$)/;
const ID = fieldList('id', 'expense_id', 'uuid');

export const expenseCard: CardPlaces = {
  header: (expense, list) => ({
    // The export names registrations, not routes.
    ...(!list.opening().flags.isFinancialExpenseExport && {
      subtitleAfterPrimary: expenseListRouteContextLine(expense),
      amountAfterPrimary: expenseListAmountLine(expense),
      secondary: expenseListDashboardSecondary(expense).replace(UNKNOWN_TYPE, ''),
    }),
    actions: selectAction(expense, list, isRouteExpenseSupplierPayable),
  }),
};

export const indirectExpenseCard: CardPlaces = {
  header: (expense, list) => ({ actions: selectAction(expense, list, isMonthlyExpenseSupplierPayable) }),
};

function selectAction(expense: Row, list: OpenList, isPayable: (expense: Row) => boolean): readonly CardAction[] {
  const id = firstPresentText(expense, ID);
  if (!id || !list.opening().flags.isExpenseLikeEndpoint || !isPayable(expense)) return [];
  const { supplierPaySelection, expenseSaving } = list.read(supplierPaySlice);
  const label = supplierPaySelection.has(id) ? 'Unselect' : 'Select';
  return [{ name: 'toggleSupplierPaySelected', label, disabled: expenseSaving }];
}
