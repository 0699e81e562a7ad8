import { formatMoneyWhole } from '@/core/money/moneyText';
import type { LegExpenses, UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';

import type { LegsState } from './legsViewModel';

/** The loaded expenses, or else those in the route's own record. Null if unknown. */
export function expensesOf(leg: UnbilledLeg, { expenses }: LegsState): LegExpenses | null {
  return expenses.get(leg.id) ?? leg.expenses;
}

export interface LegMoney {
  readonly expenses: string;
  readonly profit: string;
  /** A route without an invoice has cost money, but earned nothing yet. */
  readonly isLoss: boolean;
}

export function legMoney(expenses: LegExpenses | null, isLoading: boolean): LegMoney {
  const isOnItsWay = isLoading && !expenses?.count;
  if (isOnItsWay || !expenses) return { expenses: isOnItsWay ? 'Loading...' : '—', profit: '—', isLoss: false };
  const { total, count } = expenses;
  return {
    expenses: formatMoneyWhole(total) + (count > 0 ? ` (${count})` : ''),
    profit: formatMoneyWhole(-total),
    isLoss: total > 0,
  };
}
