/*
 * Sorts approval requests into states, sums their amounts and words their status.
 * `approvalStatusBucket` is the base that the totals, the text for a list without a possible
 * selection and the status line of a row build on. It takes the first row of `BUCKETS` that fits,
 * so the order of that table decides mixed cases. `financialStateLabel` runs its own, finer checks
 * and asks for the bucket only at its end.
 */
import { amountOrZero } from '@/core/money/amounts';

import type { CurrencyTotals } from '../payments/queue/queueTotals';
import type { ApprovalItem } from './approvalItem';

/** The states by which requests are counted and summed up. */
export const APPROVAL_STATUS_LINE_LABELS = [
  { key: 'awaiting_approval', label: 'Awaiting approval' },
  { key: 'approved_unpaid', label: 'Approved unpaid' },
  { key: 'processing', label: 'Processing' },
  { key: 'paid', label: 'Paid' },
] as const;

/**
 * Follows the labels above: after a key is added there, `approvalStatusTotals` doesn't compile
 * until it lists that key too.
 */
export type ApprovalStatusBucket = (typeof APPROVAL_STATUS_LINE_LABELS)[number]['key'];

type Statuses = Pick<ApprovalItem, 'currentStatus' | 'paymentState'>;

/** The first match counts. A request that awaits approval stays there, even if its payment state says "paid". */
const BUCKETS: readonly (readonly [ApprovalStatusBucket, paymentStates: string[], statuses: string[]])[] = [
  ['awaiting_approval', ['waiting_approval'], ['waiting_approval', 'waiting', 'pending', 'requested', 'submitted']],
  ['processing', ['processing', 'partially_paid'], ['processing', 'settling', 'partially_paid']],
  ['paid', ['paid'], ['paid', 'settled']],
  [
    'approved_unpaid',
    ['approved_awaiting_payment'],
    ['authorised', 'authorized', 'approved', 'awaiting_funding', 'posted', 'posted_unpaid'],
  ],
];

/** "other" stands for rejected, failed and draft requests, which aren't counted. */
export function approvalStatusBucket({ currentStatus, paymentState }: Statuses): ApprovalStatusBucket | 'other' {
  const status = statusCode(currentStatus);
  // Either field is enough for a match. A status of `approved` with the payment state `processing`
  // counts as processing, because that row comes before `approved_unpaid`.
  const bucket = BUCKETS.find(([, states, statuses]) => states.includes(paymentState) || statuses.includes(status));
  return bucket?.[0] ?? 'other';
}

function statusCode(status: string): string {
  // A run of spaces and hyphens becomes one underscore, so "Posted - Unpaid" turns into
  // `posted_unpaid`. Payment states don't pass through here and must match exactly.
  return status.toLowerCase().replace(/[\s-]+/g, '_');
}

interface BucketTotals {
  readonly count: number;
  readonly totals: CurrencyTotals;
}

export function approvalStatusTotals(
  items: readonly ApprovalItem[],
): Readonly<Record<ApprovalStatusBucket, BucketTotals>> {
  const of = (key: ApprovalStatusBucket): BucketTotals => {
    // "other" equals none of the keys, so those requests are in no count and no sum.
    const own = items.filter((item) => approvalStatusBucket(item) === key);
    return { count: own.length, totals: sumRequestedAmounts(own) };
  };
  return {
    awaiting_approval: of('awaiting_approval'),
    approved_unpaid: of('approved_unpaid'),
    processing: of('processing'),
    paid: of('paid'),
  };
}

/** Requested amounts by currency. Shillings and dollars are never added together. */
export function sumRequestedAmounts(items: readonly ApprovalItem[]): CurrencyTotals {
  const totals = new Map<string, number>();
  for (const { currency, requested } of items) {
    totals.set(currency, (totals.get(currency) ?? 0) + amountOrZero(requested));
  }
  return totals;
}

/** Why no request of a list can be selected. Empty if at least one can be. */
export function approvalEmptySelectionCopy(items: readonly ApprovalItem[]): string {
  if (items.length === 0) return 'No requests in this list.';
  if (items.some(({ isEligible }) => isEligible)) return '';
  const buckets = new Set(items.map(approvalStatusBucket));
  const awaiting = items.filter((item) => approvalStatusBucket(item) === 'awaiting_approval');
  // `every` is true for an empty list, so the length check is needed to keep this text away from
  // lists where nothing awaits approval.
  if (awaiting.length > 0 && awaiting.every(({ ineligibleReason }) => ineligibleReason.includes('own request'))) {
    return awaiting.length === 1 ? 'You cannot approve your own request.' : 'You cannot approve your own requests.';
  }
  // The first state found in this order speaks for the whole list: one approved and five paid
  // requests still point to Make payment.
  if (awaiting.length === 0) {
    if (buckets.has('approved_unpaid')) return 'Already approved — go to Make payment';
    if (buckets.has('processing')) return 'These requests are already being paid.';
    if (buckets.has('paid')) return 'These requests are already paid.';
  }
  // If requests await approval, only their reasons count. Empty reasons are dropped and equal ones
  // merged, so "A", "" and "A" show "A", while "A" and "B" lead to the general text below.
  const told = (awaiting.length > 0 ? awaiting : items).map(({ ineligibleReason }) => ineligibleReason);
  const [reason, ...others] = new Set(told.filter(Boolean));
  if (reason && others.length === 0) return reason;
  return awaiting.length > 0 ? 'You cannot approve these requests.' : 'Nothing here is awaiting your approval.';
}

/**
 * Labels that come with the item win over derived ones. `financialStateLabel` is reached only if
 * the bucket is "other".
 */
export function approvalRowStatusLine(item: ApprovalItem): string {
  const { currentStatusLabel, paymentStateLabel } = item;
  if (currentStatusLabel) return currentStatusLabel;
  if (paymentStateLabel && paymentStateLabel.toLowerCase() !== 'other') return paymentStateLabel;
  const bucket = approvalStatusBucket(item);
  return APPROVAL_STATUS_LINE_LABELS.find(({ key }) => key === bucket)?.label ?? financialStateLabel(item);
}

/** Name of the payment's state. Empty if `approvalStatusBucket` already says all that we know. */
export function financialStateLabel(item: Statuses & Pick<ApprovalItem, 'isDelivered'>): string {
  const { currentStatus, paymentState: payment, isDelivered } = item;
  const status = statusCode(currentStatus);
  const either = (...states: readonly string[]) => states.includes(status) || states.includes(payment);
  if (status === 'draft') return 'Draft';
  if (status.includes('reject') || payment === 'rejected') return 'Rejected';
  if (either('failed')) return 'Failed';
  // Comes before the checks for processing and paid, so a payment with an unknown outcome isn't
  // called paid even if the status says so.
  if (['unknown', 'outcome_unknown'].includes(payment)) return 'Outcome unknown';
  if (either('processing')) return 'Processing';
  if (either('paid') || status === 'settled') {
    // Only an explicit false changes the label; an unset value still reads "Paid".
    return isDelivered === false ? 'Posted internally · money not sent' : 'Paid';
  }
  if (['authorised', 'approved'].includes(status) || payment === 'approved_awaiting_payment')
    return 'Ready for payment';
  const isPending = ['submitted', 'requested', 'waiting_approval', 'pending'].includes(status);
  if (isPending) return 'Awaiting approval';
  // A status of `waiting`, for example, passes all checks above but has a bucket, so the result is
  // empty.
  return approvalStatusBucket(item) === 'other' ? 'Submitted' : '';
}
