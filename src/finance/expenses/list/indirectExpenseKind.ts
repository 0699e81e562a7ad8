import { apiPath } from '@/core/http/apiPath';
import { formatMoney } from '@/core/money/moneyText';
import { readExpenseDay, readMonthlyExpenseTotal } from '@/records/expenses/expense';
import { unpaidNote } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { followMonthlyOpening, monthlyPosting, openMonthlyExpense } from '../monthly/monthlyExpenseForm';
import { shillingsOf, unpaidCost } from './costMoney';
import { IndirectExpenseHeading, IndirectExpensePosting, NewIndirectExpenseButton } from './IndirectExpenseHeading';
import { InstallmentPlans } from './InstallmentPlans';
import { indirectExpenseExports } from './indirectExpenseExports';
import { indirectExpenseSlice, isMonthlyExpensesListExact } from './indirectExpenseSlice';
import { MonthlyTruckFilter } from './MonthlyTruckFilter';

const MonthlyExpenseDetails = lazyPart(
  async () => (await import('../monthly/MonthlyExpenseDetails')).MonthlyExpenseDetails,
);

const monthlySource: ListSource = {
  path(list) {
    const truckId = list.read(indirectExpenseSlice).monthlyTruckFilterId.trim();
    return truckId ? apiPath`/monthly-expenses/trucks/${truckId}` : undefined;
  },
};

/** Expenses that belong to a truck or a registration name, and not to a trip. */
export const indirectExpenseKind: RecordKind = {
  rowId: readExpenseId,
  references: ['trucks'],
  start: followMonthlyOpening,
  source: (flags) => (isMonthlyExpensesListExact(flags) ? monthlySource : undefined),
  header: {
    posting: IndirectExpensePosting,
    heading: IndirectExpenseHeading,
    createForm: NewIndirectExpenseButton,
    pickers: MonthlyTruckFilter,
    panels: InstallmentPlans,
  },
  activeFilters: (list) => list.read(indirectExpenseSlice).monthlyTruckFilterText.trim(),
  create: openMonthlyExpense,
  posting: monthlyPosting,
  money: { amount: shillingsOf(readMonthlyExpenseTotal), unpaid: unpaidCost },
  card: {
    header: (expense) => ({
      secondary: readExpenseDay(expense),
      amountNote: unpaidNote(expense) && `Unpaid: ${formatMoney(unpaidCost(expense).tzs)}`,
    }),
    details: MonthlyExpenseDetails,
  },
  exports: indirectExpenseExports,
};
