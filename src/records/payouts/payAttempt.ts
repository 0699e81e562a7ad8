import type { SubmissionVerdict } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';

export type PayResultClass =
  | 'completed'
  | 'pending'
  /** The money was sent, but isn't in the books yet. */
  | 'sent_reconciling'
  | 'not_sent'
  | 'skipped'
  | 'failed';

export interface PayAttempt {
  /** Id of the record that was to be paid. May be empty. */
  readonly id: string;
  readonly payee: string;
  readonly result: PayResultClass;
  readonly message: string;
  readonly transactionId: string;
  /** The provider's receipt number. */
  readonly receipt: string;
  /** Sending this payment again could pay it twice. */
  readonly blocksResend: boolean;
  /** The server allows a new attempt after a review. */
  readonly canRetryAfterReview: boolean;
}

const STATE = fieldList('status', 'provider_status', 'payment_workflow_state', 'outcome');
const TRANSACTION = fieldList('transId', 'trans_id');
const RECEIPT = fieldList('providerRef', 'provider_ref');

const LABELS: Readonly<Record<PayResultClass, string>> = {
  completed: 'Paid',
  pending: 'Pending',
  sent_reconciling: 'Payment sent — accounting reconciliation pending',
  not_sent: 'Not sent',
  skipped: 'Skipped',
  failed: 'Failed',
};

export function readPayAttempt(value: unknown): PayAttempt | null {
  if (!isJsonRecord(value)) return null;
  const result = classifyPayResult(value);
  return {
    id: fieldText(value.id),
    payee: fieldText(value.payee),
    result,
    message: fieldText(value.message),
    transactionId: firstFilledText(value, TRANSACTION),
    receipt: firstFilledText(value, RECEIPT),
    blocksResend: value.checkStatus === true || value.paid === true || value.alternativeChannelBlocked === true,
    canRetryAfterReview: value.reviewAndConfirm === true || result === 'not_sent',
  };
}

export const UNCONFIRMED_PAYMENT_MESSAGE =
  "We don't know yet whether this was paid. Check the status: that doesn't send the money again.";

/** Stands for a payment through the provider until the server reports its result. */
export function buildPendingPayAttempt({ id, payee }: Pick<PayAttempt, 'id' | 'payee'>): PayAttempt {
  return {
    id,
    payee,
    result: 'pending',
    message: UNCONFIRMED_PAYMENT_MESSAGE,
    transactionId: '',
    receipt: '',
    blocksResend: true,
    canRetryAfterReview: false,
  };
}

export const SETTLEMENT_PATH = '/payments/selcom/settlement/execute';

export function readPayAttempts(reply: unknown): readonly PayAttempt[] {
  const { results, last_attempt } = isJsonRecord(reply) ? reply : {};
  const attempts = Array.isArray(results) ? readRecords(results) : [last_attempt];
  return attempts.map(readPayAttempt).filter((attempt) => attempt !== null);
}

/** "refused" means that nothing was paid, so the user can send the payment again. */
export function readPaymentVerdict(reply: unknown): SubmissionVerdict {
  const attempts = readPayAttempts(reply);
  if (attempts.some(isPayAttemptPending)) return 'pending';
  return attempts.length === 0 || attempts.some(({ result }) => result === 'completed') ? 'booked' : 'refused';
}

/** The first rule that applies decides. Flags only count if they are exactly `true`. */
export function classifyPayResult(attempt: JsonRecord | null | undefined): PayResultClass {
  if (!attempt) return 'failed';
  const isSet = (...flags: readonly string[]) => flags.some((flag) => attempt[flag] === true);
  if (isSet('skipped', 'duplicate')) return 'skipped';
  if (isSet('accounting_pending') || (isSet('money_sent') && !isSet('paid', 'ok'))) return 'sent_reconciling';
  const state = firstPresentText(attempt, STATE).toLowerCase();
  if (isSet('not_sent') || ['live_send_off', 'not_sent'].includes(state)) return 'not_sent';
  if (isSet('paid', 'ok') || ['completed', 'success', '000'].includes(state)) return 'completed';
  const isOpen = ['pending', 'unknown', 'awaiting_provider_confirmation', 'processing'].includes(state);
  return isOpen || isSet('pending', 'check_status', 'checkStatus') ? 'pending' : 'failed';
}

export function payResultLabel(result: PayResultClass): string {
  return LABELS[result];
}

/** The money may be on its way. Ask for its status, and don't send it again. */
export function isPayAttemptPending(attempt: PayAttempt | null | undefined): boolean {
  return attempt?.result === 'pending' || attempt?.result === 'sent_reconciling';
}

export function payResultCounts(attempts: readonly PayAttempt[]) {
  const count = (result: PayResultClass) => attempts.filter((attempt) => attempt.result === result).length;
  return {
    paid: count('completed'),
    pending: count('pending'),
    failed: count('failed'),
    notSent: count('not_sent'),
    skipped: count('skipped'),
    reconciling: count('sent_reconciling'),
  };
}
