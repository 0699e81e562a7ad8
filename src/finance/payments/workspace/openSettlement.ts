import { itemKey, type PaymentQueueItem } from '../queue/queueItem';

export interface SettlementFindings {
  readonly recorded: readonly PaymentQueueItem[];
  readonly unpaid: readonly PaymentQueueItem[];
  /** The list is too long to say why they aren't in it any more. */
  readonly unlisted: readonly PaymentQueueItem[];
}

/**
 * What became of a settlement that had no answer, by the queue before and after it. An item that is gone was paid,
 * unless newer ones could have pushed it off the end of a full list.
 */
export function findSettled(
  sent: readonly PaymentQueueItem[],
  before: readonly PaymentQueueItem[],
  now: readonly PaymentQueueItem[],
  isListFull: boolean,
): SettlementFindings {
  const listed = new Map(now.map((item) => [itemKey(item), item]));
  const wasPushedOff = (item: PaymentQueueItem) => {
    const behind = before.slice(before.findIndex((other) => itemKey(other) === itemKey(item)) + 1);
    return isListFull && !behind.some((other) => listed.has(itemKey(other)));
  };
  const become = (finding: keyof SettlementFindings) =>
    sent.filter((item) => {
      const current = listed.get(itemKey(item));
      if (!current) return finding === (wasPushedOff(item) ? 'unlisted' : 'recorded');
      const isPaid = current.paid > item.paid || current.outstanding < item.outstanding;
      return finding === (isPaid ? 'recorded' : 'unpaid');
    });
  return { recorded: become('recorded'), unpaid: become('unpaid'), unlisted: become('unlisted') };
}
