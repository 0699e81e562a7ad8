import { apiPath } from '@/core/http/apiPath';
import { formatMoney } from '@/core/money/moneyText';
import { readExpenseDay, readMonthlyExpenseTotal } from '@/records/expenses/expense';
import { unpaidExpenseNote } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import {
  monthlyExpensePostingForm,
  openMonthlyExpenseForm,
  watchMonthlyExpenseRequests,
} from '../monthly/monthlyExpenseForm';
import { createShillingAmountReader, readUnpaidExpenseAmount } from './expenseMoney';
import { IndirectExpenseHeading, IndirectExpensePosting, NewIndirectExpenseButton } from './IndirectExpenseHeading';
import { InstallmentPlans } from './InstallmentPlans';
import { indirectExpenseExports } from './indirectExpenseExports';
import { indirectExpenseSlice, isMonthlyExpensesListExact } from './indirectExpenseSlice';
import { MonthlyTruckFilter } from './MonthlyTruckFilter';

const MonthlyExpenseDetails = createLazyComponent(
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
  start: watchMonthlyExpenseRequests,
  source: (flags) => (isMonthlyExpensesListExact(flags) ? monthlySource : undefined),
  header: {
    posting: IndirectExpensePosting,
    heading: IndirectExpenseHeading,
    createForm: NewIndirectExpenseButton,
    pickers: MonthlyTruckFilter,
    panels: InstallmentPlans,
  },
  activeFilters: (list) => list.read(indirectExpenseSlice).monthlyTruckFilterText.trim(),
  create: openMonthlyExpenseForm,
  posting: monthlyExpensePostingForm,
  money: { readAmount: createShillingAmountReader(readMonthlyExpenseTotal), unpaid: readUnpaidExpenseAmount },
  card: {
    header: (expense) => ({
      secondary: readExpenseDay(expense),
      amountNote: unpaidExpenseNote(expense) && `Unpaid: ${formatMoney(readUnpaidExpenseAmount(expense).tzs)}`,
    }),
    details: MonthlyExpenseDetails,
  },
  exports: indirectExpenseExports,
};
