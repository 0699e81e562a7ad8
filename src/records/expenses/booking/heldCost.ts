import { holdsLatest } from '@/core/http/openSubmission';
import type { Verdict } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';

/** The fields by which users recognise a cost, whichever form it comes from. */
export const COST_FACTS = ['route_id', 'expense_date', 'total_amount'];

/** Tells whether a saved cost was paid. A payment that was only requested can't be seen there. */
export function savedPaymentIntent({ paid_amount }: JsonRecord, { payment_intent }: JsonRecord): JsonRecord {
  const isPaid = readableAmount(paid_amount) > 0;
  if (paid_amount === undefined || (!isPaid && payment_intent !== 'record_payment')) return {};
  return { payment_intent: isPaid ? 'record_payment' : 'unpaid' };
}

/**
 * `held` is the saved cost, in the fields in which it is sent. With `isSentAgain`, the server may return an earlier
 * cost with the same key, so every field is compared.
 */
export function judgeCost(held: JsonRecord, contents: readonly JsonRecord[], isSentAgain: boolean): Verdict {
  if (!holdsLatest(held, contents)) return 'booked before';
  return isSentAgain ? { holds: held } : 'booked';
}
