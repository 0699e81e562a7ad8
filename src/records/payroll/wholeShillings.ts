import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** Formats an amount of the user's own pay or loan. A missing amount becomes 0. */
export function wholeShillings(amount: unknown): string {
  return formatMoneyWhole(readableAmount(amount));
}
