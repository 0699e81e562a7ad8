import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** An amount of one's own pay or loan, as the server sent it. Here a missing one is nothing. */
export function wholeShillings(amount: unknown): string {
  return formatMoneyWhole(readableAmount(amount));
}
