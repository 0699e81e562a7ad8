import { formatMoneyWhole } from '@/core/money/moneyText';

import { itemKey, type PaymentQueueItem } from '../../queue/queueItem';

/** Says for each chosen item what has changed since; `payable` is what can be paid now. Empty if nothing has. */
export function changesInQueue(
  chosen: readonly PaymentQueueItem[],
  payable: readonly PaymentQueueItem[],
): readonly string[] {
  return chosen.flatMap((item) => {
    const now = payable.find((one) => itemKey(one) === itemKey(item));
    if (!now) return `${item.reference} is no longer ready to pay.`;
    if (now.paid === item.paid && now.outstanding === item.outstanding) return [];
    const [paid, outstanding] = [now.paid, now.outstanding].map((amount) => formatMoneyWhole(amount, now.currency));
    return `${item.reference} now has ${paid} paid and ${outstanding} outstanding.`;
  });
}
