/*
 * Turns queue items, server messages and form state into the short texts shown around a payment,
 * without keeping state or calling the server. Where a function can return null, null means that
 * there is nothing to tell the user. selcomPayUnavailableCopy and payConfirmDisabledReason test
 * their conditions in order and the first match wins, so moving a check changes the text.
 * publicPaymentMessage lets isLookupPauseCopy decide first whether the whole message is replaced
 * or only tidied.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';

import { extractDigits, hasVerifiedSelcomDestination, type PaymentQueueItem } from './queueItem';

/**
 * Contains "temporarily paused", itself one of PAUSE_SIGNS, so the notice stays unchanged if it
 * passes through publicPaymentMessage again.
 */
export const SELCOM_VERIFICATION_PAUSED_NOTICE =
  'Selcom verification is temporarily paused. Nothing was sent. Payment will be available after verification is restored.';

/**
 * Searched for in lower-cased text, so an entry with a capital letter would never match.
 */
const PAUSE_SIGNS = [
  'temporarily paused',
  'temporarily restricted',
  'lookup is paused',
  'excessive lookup',
  'should_refresh_quote',
  'refresh quote',
  'http 403',
  'can_execute',
];
const NOT_APPROVED = ['waiting approval', 'not authorised', 'not approved'];
/**
 * The g flag lets replace remove every id in a message, not just the first.
 */
const UUID = /[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}/gi;

export function missingSelcomDestinationCopy(item: PaymentQueueItem): string | null {
  return hasVerifiedSelcomDestination(item) ? null : 'Add payment details for this recipient.';
}

/** Tells the user that an item still needs approval. Null if it doesn't. */
export function approvalRequiredCopy(
  item: PaymentQueueItem,
): { readonly title: string; readonly action: string } | null {
  const { kind, batchEligible, paymentState, ineligibleReason, note } = item;
  // The note counts only if ineligibleReason is empty.
  const reason = (ineligibleReason || note).toLowerCase();
  const isWaiting = ['waiting_approval', 'submitted'].includes(paymentState.toLowerCase());
  // Null needs all three conditions. With batchEligible true but paymentState "Submitted",
  // isWaiting is true and the text still appears.
  if (batchEligible && !isWaiting && !NOT_APPROVED.some((words) => reason.includes(words))) return null;
  const action =
    kind === 'owner_payout'
      ? 'Approve this Owner payout in Requests, then return to Make payment. Do not create another request or expense.'
      : 'Approve this payment request in Requests, then return to Make payment.';
  return { title: 'Approval required', action };
}

/** An unknown shortfall is never shown as zero. */
export function unknownShortfallLabel({
  shortfall,
  feesKnown,
  available,
}: {
  readonly shortfall: number | null;
  readonly feesKnown: boolean;
  readonly available: number | null;
}): string {
  // A shortfall of 0 counts as known, but only together with known fees and a known balance.
  const isKnown = shortfall !== null && Number.isFinite(shortfall) && feesKnown && available !== null;
  return isKnown ? formatMoneyWhole(shortfall) : 'unknown until fees and funding are quoted';
}

export function paymentQueueEmptyMessage({
  loadFailed,
  loading,
  count,
}: {
  readonly loadFailed: boolean;
  readonly loading: boolean;
  readonly count: number;
}): string | null {
  // A failed or unfinished load can also have a count of 0, which doesn't prove that the queue is
  // empty.
  return loadFailed || loading || count > 0 ? null : 'Nothing is waiting for payment in this filter.';
}

/** Such as "123•••678". Numbers with fewer than six digits are hidden completely. */
export function maskDestination(account: string | null | undefined): string {
  const digits = extractDigits(account ?? '');
  return digits.length < 6 ? '••••' : `${digits.slice(0, 3)}•••${digits.slice(-3)}`;
}

export function isLookupPauseCopy(text: string | null | undefined): boolean {
  const words = (text ?? '').toLowerCase();
  return PAUSE_SIGNS.some((sign) => words.includes(sign));
}

/** Removes technical details from a message of the server. */
export function publicPaymentMessage(text: string | null | undefined): string {
  if (isLookupPauseCopy(text)) return SELCOM_VERIFICATION_PAUSED_NOTICE;
  // Tidying comes last because the removals leave gaps: "Request POST /pay/7 failed" first becomes
  // "Request  failed", then "Request failed".
  return (text ?? '')
    .replace(UUID, '')
    .replace(/\b(?:POST|GET) \/\S*/gi, '')
    .replace(/\s+[.,]/g, '.')
    .replace(/\s{2,}/g, ' ')
    .trim();
}

export function paySelectedLabel(count: number, totals: string): string {
  return count > 0 ? `Pay selected (${count} · ${totals})` : 'Pay selected';
}

interface SelcomState {
  readonly selcomChannel: boolean;
  /** Null if the server hasn't said. */
  readonly configured: boolean | null;
  readonly liveSendAllowed: boolean;
  readonly sandboxProcessEnabled: boolean;
  readonly selectedCount: number;
}

export function selcomPayUnavailableCopy(state: SelcomState): string | null {
  if (!state.selcomChannel) return null;
  // Null passes this check, because only a definite false means not connected.
  if (state.configured === false) {
    return 'Selcom is not connected. Confirm stays off. Choose Cash/Bank or supplier funds, or finish Selcom setup.';
  }
  if (!state.liveSendAllowed && !state.sandboxProcessEnabled) {
    return 'Selcom send is not enabled on this server. Confirm stays off. Nothing was sent.';
  }
  if (state.selectedCount <= 1) return null;
  return 'Selcom Confirm is one request at a time. Cash/Bank and supplier funds can pay several selected items together.';
}

interface ConfirmState {
  readonly busy: boolean;
  readonly selectedCount: number;
  readonly extra: string;
  readonly nextAction: string;
}

/**
 * Never returns an empty string, so the result can't tell whether Confirm is disabled.
 */
export function payConfirmDisabledReason({ busy, selectedCount, extra, nextAction }: ConfirmState): string {
  if (busy) return ALREADY_WORKING_MESSAGE;
  if (selectedCount <= 0) return 'Select at least one unpaid approved request.';
  return extra.trim() || nextAction.trim() || 'Confirm stays off until review is complete.';
}

/**
 * Declared below its use, which works because payConfirmDisabledReason reads it only when called.
 */
export const ALREADY_WORKING_MESSAGE = 'Already working. Wait. Nothing extra was sent.';
