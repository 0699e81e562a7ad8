import type { SubmissionVerdict } from '@/core/http/submissionMemory';
import { hasLatestContent } from '@/core/http/unconfirmedSubmission';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

/** The fields by which users recognise a cost, whichever form it comes from. */
export const COST_IDENTITY_FIELDS = ['route_id', 'expense_date', 'total_amount'];

/** Tells whether a saved cost was paid. A payment that was only requested can't be seen there. */
export function readSavedPaymentIntent({ paid_amount }: JsonRecord, { payment_intent }: JsonRecord): JsonRecord {
  const isPaid = amountOrZero(paid_amount) > 0;
  if (paid_amount === undefined || (!isPaid && payment_intent !== 'record_payment')) return {};
  return { payment_intent: isPaid ? 'record_payment' : 'unpaid' };
}

/**
 * `bookedCost` is the saved cost, in the fields in which it is sent. With `isSentAgain`, the server may return an
 * earlier cost with the same key, so every field is compared.
 */
export function readCostVerdict(
  bookedCost: JsonRecord,
  contents: readonly JsonRecord[],
  isSentAgain: boolean,
): SubmissionVerdict {
  if (!hasLatestContent(bookedCost, contents)) return 'booked before';
  return isSentAgain ? { bookedFields: bookedCost } : 'booked';
}
