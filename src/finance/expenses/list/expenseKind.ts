import { withOverpayments } from '@/records/expenses/expenseAmounts';
import { readExpenseId } from '@/records/expenses/expenseId';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { ExpenseForm, ExpenseSavedNotice, ExpenseStart, NewExpenseButton } from '../route/ExpensePosting';
import { openExpenseWorkflow, routeExpensePostingForm, watchRouteExpenseRequests } from '../route/routeExpenseForm';
import { ExpensePaymentChips } from './ExpensePaymentChips';
import { ExpenseSummary } from './ExpenseSummary';
import { expenseCard } from './expenseCard';
import { expenseExports } from './expenseExports';
import { expenseMoney } from './expenseMoney';
import { expenseRows } from './expenseRows';
import { isRouteExpensesListExact } from './expenseSlice';
import { expenseSource } from './expenseSource';

const RouteExpenseDetails = createLazyComponent(
  async () => (await import('../route/RouteExpenseDetails')).RouteExpenseDetails,
);

/** The report of route expenses, without forms and filters. */
export const routeExpenseReportKind: RecordKind = {
  money: expenseMoney,
  rows: { getInputs: () => ({}), present: withOverpayments },
};

/** Expenses that belong to trips and routes. */
export const expenseKind: RecordKind = {
  opensCompact: isRouteExpensesListExact,
  rowId: readExpenseId,
  references: ['expenseTypes'],
  start: watchRouteExpenseRequests,
  source: (flags) => (isRouteExpensesListExact(flags) ? expenseSource : undefined),
  rows: expenseRows,
  loadingHint: (flags) =>
    isRouteExpensesListExact(flags)
      ? 'Loading first expenses from the server — the rest fill in shortly after.'
      : undefined,
  header: {
    quickActions: ExpenseStart,
    savedNotice: ExpenseSavedNotice,
    posting: ExpenseForm,
    createForm: NewExpenseButton,
    filters: ExpensePaymentChips,
  },
  create: (list) => void openExpenseWorkflow(list, { moduleId: 'expenses' }),
  posting: routeExpensePostingForm,
  summary: ExpenseSummary,
  money: expenseMoney,
  loadMoreLabel: () => 'Load more matching expenses',
  card: { ...expenseCard, details: RouteExpenseDetails },
  exports: expenseExports,
  // The financial export uses the general exports, which have the columns for the ledger.
  declines: (place, flags) => place === 'exports' && flags.isFinancialExpenseExport,
};
