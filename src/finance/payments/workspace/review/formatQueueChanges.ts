import { formatMoneyWhole } from '@/core/money/moneyText';

import { type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';

/** Describes what has changed for the chosen items. `payable` are the items that can be paid now. */
export function formatQueueChanges(
  chosen: readonly PaymentQueueItem[],
  payable: readonly PaymentQueueItem[],
): readonly string[] {
  return chosen.flatMap((item) => {
    const now = payable.find((one) => paymentItemKey(one) === paymentItemKey(item));
    if (!now) return `${item.reference} is no longer ready to pay.`;
    if (now.paid === item.paid && now.outstanding === item.outstanding) return [];
    const [paid, outstanding] = [now.paid, now.outstanding].map((amount) => formatMoneyWhole(amount, now.currency));
    return `${item.reference} now has ${paid} paid and ${outstanding} outstanding.`;
  });
}
