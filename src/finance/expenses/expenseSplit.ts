import { formatWhole } from '@/core/money/moneyText';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';

export interface ExpenseAllocation {
  /** Whole amounts, in the order of the routes. */
  readonly shares: readonly number[];
  /** The smallest share. */
  readonly eachRoute: number | null;
  readonly totalPosted: number | null;
  /** Explains the split to the user. */
  readonly note: string;
}

interface SplitExpense {
  readonly amount: number | null;
  readonly routeCount: number;
  readonly currency?: string;
}

export function allocateExpenseAcrossRoutes({ amount, routeCount, currency = 'TZS' }: SplitExpense): ExpenseAllocation {
  const nothing = { shares: [], eachRoute: null, totalPosted: null };
  if (routeCount <= 0) return { ...nothing, note: 'Select routes to see the allocation.' };
  if (amount === null || amount <= 0) {
    const routes = `${routeCount} selected route${routeCount === 1 ? '' : 's'}`;
    return {
      ...nothing,
      note: `The entered amount will be split across ${routes}. Allocated lines will equal the expense total.`,
    };
  }
  const shares = splitAmountAcrossCount(amount, routeCount);
  const totalPosted = shares.reduce((sum, share) => sum + share, 0);
  const [least, most] = [Math.min(...shares), Math.max(...shares)];
  const code = currency.toUpperCase();
  const each = least === most ? `${formatWhole(least)} each` : `${formatWhole(least)}–${formatWhole(most)}`;
  return {
    shares,
    eachRoute: least,
    totalPosted,
    note: `Split ${code} ${each}. Allocated total ${code} ${formatWhole(totalPosted)} equals the expense.`,
  };
}
