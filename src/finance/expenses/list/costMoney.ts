import { readExpenseTotal } from '@/records/expenses/expense';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import type { RecordMoney } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

/** All costs are stored in shillings, even if they were paid from a dollar account. */
export function shillingsOf(read: (cost: Row) => number | null): RecordMoney['amount'] {
  return (cost) => {
    const tzs = read(cost);
    return tzs === null ? null : { tzs, usd: 0 };
  };
}

export function unpaidCost(cost: Row) {
  return { tzs: routeExpenseUnpaidBalanceTzs(cost), usd: 0 };
}

export const costMoney: RecordMoney = { amount: shillingsOf(readExpenseTotal), unpaid: unpaidCost };
