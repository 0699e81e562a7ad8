import { unpaidExpenseNote } from '@/records/expenses/expenseBalance';
import {
  expenseListAmountLine,
  expenseListDashboardSecondary,
  expenseListPrimaryLabel,
  expenseListRouteContextLine,
} from '@/records/expenses/lists/expenseLabels';
import type { CardDefinition } from '@/resource-list/contract/recordKind';

import { expenseTypeOptions } from './expenseTypeOptions';

/** The text for an expense without a type. Cards leave it out. */
const UNKNOWN_TYPE = /^Type: Expense( · |$)/;

export const expenseCard: CardDefinition = {
  header(expense, list) {
    // The financial export has its own card header.
    if (list.getSetup().flags.isFinancialExpenseExport) return {};
    const types = expenseTypeOptions(list);
    return {
      primary: expenseListPrimaryLabel(expense, types),
      subtitleAfterPrimary: expenseListRouteContextLine(expense),
      amountAfterPrimary: expenseListAmountLine(expense),
      amountNote: unpaidExpenseNote(expense),
      secondary: expenseListDashboardSecondary(expense, types).replace(UNKNOWN_TYPE, ''),
    };
  },
};
