import { readExpenseTotal } from '@/records/expenses/expense';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import type { RecordAmountReaders } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

/** All costs are stored in shillings, even if they were paid from a dollar account. */
export function createShillingAmountReader(read: (cost: Row) => number | null): RecordAmountReaders['readAmount'] {
  return (cost) => {
    const tzs = read(cost);
    return tzs === null ? null : { tzs, usd: 0 };
  };
}

export function readUnpaidExpenseAmount(cost: Row) {
  return { tzs: routeExpenseUnpaidBalanceTzs(cost), usd: 0 };
}

export const expenseMoney: RecordAmountReaders = {
  readAmount: createShillingAmountReader(readExpenseTotal),
  unpaid: readUnpaidExpenseAmount,
};
