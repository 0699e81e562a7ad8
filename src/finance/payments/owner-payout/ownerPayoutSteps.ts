import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';

import { publicPaymentMessage, SELCOM_VERIFICATION_PAUSED_NOTICE } from '../queue/queueTexts';

/** The user's next step with an owner's payout. Only "confirm" sends money. */
export interface OwnerPayoutStep {
  readonly kind: 'quote' | 'done' | 'pending' | 'blocked' | 'confirm';
  readonly reason: string;
  readonly action: string;
}

const STATE = fieldList('payment_workflow_state', 'provider_status', 'status');
const BLOCKED = fieldList('blocked', 'execute_authorisation');
const UNQUOTED = fieldList('quote_unavailable', 'blocked');
const NOT_AUTHORISED = fieldList('can_execute_reason', 'execute_authorisation');
const IN_FLIGHT = ['awaiting_provider_confirmation', 'pending', 'unknown', 'processing'];
const VERIFY = 'Verify payment';

/** The payout's state in the server's words. Empty if the reply has none. */
export function readPayoutState(review: JsonRecord): string {
  return firstPresentText(review, STATE).toLowerCase();
}

/** Whether a reply says anything about the payout. If it doesn't, treat it as a missing answer. */
export function isPayoutReview(reply: JsonRecord): boolean {
  const facts = [reply.money_sent, reply.paid, reply.quote_complete, reply.lookup_throttled];
  return readPayoutState(reply) !== '' || facts.some((fact) => typeof fact === 'boolean');
}

/** The next step according to the server's review of a payout. The first matching case counts. */
export function namedSelcomReviewNext(review: JsonRecord | null): OwnerPayoutStep {
  if (!review) {
    const reason = 'Verification is needed before payment. Pay does not send money.';
    return { kind: 'quote', reason, action: VERIFY };
  }
  if (review.money_sent === true || review.paid === true) {
    const reason = 'Payment completed. Repeat send is closed. The existing personal expense was kept.';
    return { kind: 'done', reason, action: 'Return to Make payment' };
  }
  if (IN_FLIGHT.includes(readPayoutState(review))) {
    const reason = 'Awaiting provider confirmation. This is not marked paid and cannot be sent again.';
    return { kind: 'pending', reason, action: 'Check status' };
  }
  if (review.quote_complete === true && review.quote_expired !== true) {
    if (review.named_send_authorised === true) {
      const reason = 'Quote is complete. Confirm payment sends this request once.';
      return { kind: 'confirm', reason, action: 'Confirm payment' };
    }
    const reason = 'This request is not authorised to send. Unrestricted sending stays off.';
    return {
      kind: 'blocked',
      reason: publicPaymentMessage(firstFilledText(review, BLOCKED) || reason),
      action: 'Use this request-specific review. Generic batch send is blocked.',
    };
  }
  if (review.lookup_throttled === true) {
    return { kind: 'blocked', reason: SELCOM_VERIFICATION_PAUSED_NOTICE, action: SELCOM_VERIFICATION_PAUSED_NOTICE };
  }
  const reason = 'Verification is missing or expired. This is not payment.';
  return {
    kind: 'quote',
    reason: publicPaymentMessage(firstFilledText(review, UNQUOTED) || reason),
    action: VERIFY,
  };
}

/** Null unless a payment with known fees still has to be authorised. */
export function sendAuthoriseNext(
  preview: JsonRecord | null,
): { readonly blocker: string; readonly action: string } | null {
  if (preview?.quote_complete !== true || preview.send_authorised === true || preview.can_execute === true) return null;
  const reason = firstFilledText(preview, NOT_AUTHORISED);
  const isMissing =
    preview.next_action === 'authorise_send' || reason.toLowerCase().includes('not yet authorised to send');
  if (!isMissing) return null;
  return {
    blocker: reason || 'This approved request is not yet authorised to send.',
    action: 'Authorise this payment',
  };
}
