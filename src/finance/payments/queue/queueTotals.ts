import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { isPayAttemptPending } from '@/records/payouts/payAttempt';

import { type PaymentQueueItem, paymentItemKey } from './queueItem';

/** Whole amounts by currency. Different currencies are never added together. */
export type CurrencyTotals = ReadonlyMap<string, number>;

/** The amounts that the user wants to pay now, as typed, by item key. */
export type TypedAmountsByItem = Readonly<Record<string, string>>;

export type PayBucket = 'processing' | 'attention' | 'ready';

const EVERYTHING = ['', 'all', 'pay', 'requests', 'orders', 'transfers', 'history'];

/** The amount to pay now: the typed one, or else the full balance. NaN if the typed amount can't be read. */
export function typedOrFullAmount(item: PaymentQueueItem, typed: TypedAmountsByItem = {}): number {
  const text = typed[paymentItemKey(item)]?.trim();
  return text ? parseWholeAmountInput(text) : item.outstanding || item.amount;
}

export function selectedTotalsByCurrency(
  items: readonly PaymentQueueItem[],
  typed?: TypedAmountsByItem,
): CurrencyTotals {
  const totals = new Map<string, number>();
  for (const item of items) {
    const amount = typedOrFullAmount(item, typed);
    const currency = item.currency || 'TZS';
    if (amount > 0) totals.set(currency, (totals.get(currency) ?? 0) + amount);
  }
  return totals;
}

/** Such as "TZS 1,250,000 · USD 400". */
export function formatCurrencyTotals(totals: CurrencyTotals): string {
  const texts = [...totals].map(([currency, amount]) => formatMoneyWhole(amount, currency));
  return texts.join(' · ') || 'TZS 0';
}

export function dailyPayBucket({ lastAttempt, batchEligible }: PaymentQueueItem): PayBucket {
  if (isPayAttemptPending(lastAttempt)) return 'processing';
  return !batchEligible || lastAttempt?.result === 'failed' ? 'attention' : 'ready';
}

/** `filter` comes from the screen that opened the payments, for example "pay:ready". */
export function matchesDailyPayFilter(item: PaymentQueueItem, filter: string): boolean {
  const word = normalizePayFilter(filter);
  return EVERYTHING.includes(word) || dailyPayBucket(item) === word;
}

export function normalizePayFilter(filter: string | null | undefined): string {
  return (filter ?? '').trim().toLowerCase().replace(/^pay:/, '');
}
