import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** Formats an amount of the user's own pay or loan. A missing amount becomes 0. */
export function formatWholeShillings(amount: unknown): string {
  return formatMoneyWhole(amountOrZero(amount));
}
