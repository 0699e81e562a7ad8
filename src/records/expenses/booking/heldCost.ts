import { holdsLatest } from '@/core/http/openSubmission';
import type { Verdict } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';

/** By which its user knows a cost again, out of whichever form. */
export const COST_FACTS = ['route_id', 'expense_date', 'total_amount'];

/** What a cost in the books tells of its payment: whether one was recorded. What was only asked for, it doesn't. */
export function heldPayment({ paid_amount }: JsonRecord, { payment_intent }: JsonRecord): JsonRecord {
  const isPaid = readableAmount(paid_amount) > 0;
  if (paid_amount === undefined || (!isPaid && payment_intent !== 'record_payment')) return {};
  return { payment_intent: isPaid ? 'record_payment' : 'unpaid' };
}

/**
 * `held` is what the books hold of a cost, as it would be sent. With `isSentAgain` its key may have been answered
 * before, for one that said something else: the server gives that one back, and it is compared in every field.
 */
export function judgeCost(held: JsonRecord, contents: readonly JsonRecord[], isSentAgain: boolean): Verdict {
  if (!holdsLatest(held, contents)) return 'booked before';
  return isSentAgain ? { holds: held } : 'booked';
}
