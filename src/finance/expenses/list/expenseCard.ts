import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { isRouteExpenseSupplierPayable } from '@/records/expenses/expenseBalance';
import {
  expenseListAmountLine,
  expenseListDashboardSecondary,
  expenseListPrimaryLabel,
  expenseListRouteContextLine,
  expenseTypeRowsToPickOptions,
} from '@/records/expenses/expenseLabels';
import { isMonthlyExpenseSupplierPayable } from '@/records/expenses/monthlyExpenses';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { referenceSlice } from '@/resource-list/engine/referenceLists';

import { supplierPaySlice } from './supplierPaySlice';

/** What the line says of an expense without a type; on a card it says nothing. */
const UNKNOWN_TYPE = /^Type: Expense( · |$)/;
const ID = fieldList('id', 'expense_id', 'uuid');
const typeOptions = oncePer(expenseTypeRowsToPickOptions);

export const expenseCard: CardPlaces = {
  header(expense, list) {
    const actions = selectAction(expense, list, isRouteExpenseSupplierPayable);
    // The export names registrations, not routes.
    if (list.opening().flags.isFinancialExpenseExport) return { actions };
    const types = typeOptions(list.read(referenceSlice).expenseTypes.rows);
    return {
      primary: expenseListPrimaryLabel(expense, types),
      subtitleAfterPrimary: expenseListRouteContextLine(expense),
      amountAfterPrimary: expenseListAmountLine(expense),
      secondary: expenseListDashboardSecondary(expense, types).replace(UNKNOWN_TYPE, ''),
      actions,
    };
  },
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
