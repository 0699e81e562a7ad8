import { restNote } from '@/records/expenses/expenseBalance';
import {
  expenseListAmountLine,
  expenseListDashboardSecondary,
  expenseListPrimaryLabel,
  expenseListRouteContextLine,
} from '@/records/expenses/lists/expenseLabels';
import type { CardPlaces } from '@/resource-list/contract/recordKind';

import { expenseTypeOptions } from './expenseTypeOptions';

/** What the line says of an expense without a type; on a card it says nothing. */
const UNKNOWN_TYPE = /^Type: Expense( · |$)/;

export const expenseCard: CardPlaces = {
  header(expense, list) {
    // The export names registrations, not routes.
    if (list.opening().flags.isFinancialExpenseExport) return {};
    const types = expenseTypeOptions(list);
    return {
      primary: expenseListPrimaryLabel(expense, types),
      subtitleAfterPrimary: expenseListRouteContextLine(expense),
      amountAfterPrimary: expenseListAmountLine(expense),
      amountNote: restNote(expense),
      secondary: expenseListDashboardSecondary(expense, types).replace(UNKNOWN_TYPE, ''),
    };
  },
};
