import { formatMoneyWhole } from '@/core/money/moneyText';
import type { LegExpenses, UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';

import type { LegsState } from './legsViewModel';

/** The loaded expenses, or else those in the route's own record. Null if unknown. */
export function getLegExpenses(leg: UnbilledLeg, { expenses }: LegsState): LegExpenses | null {
  return expenses.get(leg.id) ?? leg.expenses;
}

export interface LegMoneyTexts {
  readonly expenses: string;
  readonly profit: string;
  /** A route without an invoice has cost money, but earned nothing yet. */
  readonly isLoss: boolean;
}

export function formatLegMoney(expenses: LegExpenses | null, isLoading: boolean): LegMoneyTexts {
  const isOnItsWay = isLoading && !expenses?.count;
  if (isOnItsWay || !expenses) return { expenses: isOnItsWay ? 'Loading...' : '—', profit: '—', isLoss: false };
  const { total, count } = expenses;
  return {
    expenses: formatMoneyWhole(total) + (count > 0 ? ` (${count})` : ''),
    profit: formatMoneyWhole(-total),
    isLoss: total > 0,
  };
}
