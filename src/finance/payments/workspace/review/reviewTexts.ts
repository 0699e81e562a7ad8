/*
 * Turns the state of a payment review into the short texts that the user reads: labels for payer
 * and payee, the balance, warnings and the reasons why nothing can be paid. The functions are pure
 * and share only two lists of phrases, which are searched for in server messages. One list keeps
 * technical messages out of warnings and selection reasons, the other recognises look-ups that
 * never got to the provider. Where several texts could apply, the first match wins, so the order
 * of the checks is part of the behaviour.
 */
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';

import type { PaymentQueueItem } from '../../queue/queueItem';
import { SELCOM_VERIFICATION_PAUSED_NOTICE } from '../../queue/queueTexts';

/** Messages of the server with these words are technical, so users don't see them. */
const NOT_FOR_USERS = [
  'intent/reconcile',
  'shared selcom',
  'live send stays off',
  'unrestricted live send',
  'selcom_allow_live_send',
  'production send is blocked',
  'ledger-only settlement',
  'not the quote blocker',
  'receiving destination is the supplier',
  'fee quotation, disbursement',
  'provider name lookup',
  'not silently record',
];
/**
 * Compared with lower-cased text, like the list above, so a new entry must be in lower case or it
 * never matches.
 */
const NOT_REACHED = ['already in progress', 'duplicate request ignored', 'http 0', 'did not reach selcom'];

export function isImplementationPaymentCopy(text: string | null | undefined): boolean {
  // Null and undefined become an empty text, which contains none of the phrases and so counts as
  // fit for users.
  const words = (text ?? '').toLowerCase();
  return NOT_FOR_USERS.some((sign) => words.includes(sign));
}

interface PayFrom {
  readonly funding: string;
  readonly sourceName: string;
  /** Number of the company's account at Selcom. Empty for other payment channels. */
  readonly selcomAccount: string;
}

/** The text after "Pay from". */
export function payFromLabel({ funding, sourceName, selcomAccount }: PayFrom): string {
  // Several codes share one label: ' cash ' with the source "Till 1" gives "Cash/Bank · Till 1".
  // An unknown code shows the source name, or the code itself if there is no name.
  switch (funding.trim()) {
    case '':
      return 'Choose the pay-from channel first';
    case 'selcom_disbursement':
      return joinFilled(['Selcom disbursement', selcomAccount], ' · ');
    case 'supplier_available_funds':
    case 'supplier_funds':
      return joinFilled(['Supplier funds', sourceName], ' · ');
    case 'cash_bank':
    case 'bank':
    case 'cash':
      return joinFilled(['Cash/Bank', sourceName], ' · ');
    default:
      return sourceName || funding.trim();
  }
}

interface PayTo {
  readonly recipient: string;
  /** Masked by the server. */
  readonly destination: string;
  /** Masked by the app. */
  readonly masked: string;
}

/** The text after "Pay to". */
export function payToLabel({ recipient, destination, masked }: PayTo): string {
  // The server's mask is preferred to the app's. The invitation to add details appears only when
  // neither a name nor a destination is left.
  return joinFilled([recipient.trim(), (destination || masked).trim()], ' · ') || 'Add payment details';
}

interface KnownBalances {
  readonly previewAmount: number | null;
  readonly lastKnownAmount: number | null;
  readonly sourceAmount: number | null;
}

/** The first balance that is known. 0 counts as known. */
export function reviewAvailableBalanceLine(balances: KnownBalances): string | null {
  // Tested against null and not for truth, because 0 is a real balance: null, 0 and 5000 give 0,
  // not 5000. NaN and infinite amounts are passed over.
  const known = [balances.previewAmount, balances.lastKnownAmount, balances.sourceAmount].find(
    (amount) => amount !== null && Number.isFinite(amount),
  );
  return known === undefined || known === null ? null : formatMoneyWhole(known);
}

interface LookupOutcome {
  readonly quoteComplete: boolean;
  readonly quoteUnavailable: string;
  readonly lookupHttp: number | null;
  readonly lookupMessage: string;
  readonly lookupDiagnostics: string;
}

/** Explains in one sentence why the fees are still unknown. `technical` has the details for support. */
export function verificationOutcomeCopy(outcome: LookupOutcome): {
  readonly headline: string | null;
  readonly technical: string;
} {
  const { quoteComplete, quoteUnavailable, lookupHttp, lookupMessage, lookupDiagnostics } = outcome;
  // Null means that no HTTP status is known, so the call isn't mentioned. It must not be mixed up
  // with 0, which stands for a request that never left.
  const call =
    lookupHttp === 0
      ? 'GET /account/lookup was not sent (HTTP 0 is local, not a provider response)'
      : lookupHttp !== null && `GET /account/lookup HTTP ${lookupHttp}`;
  const technical = joinFilled([call, lookupMessage, lookupDiagnostics, quoteUnavailable], '. ');
  if (quoteComplete) return { headline: null, technical };
  // The status is joined as an empty text when it is null, so that the word "null" doesn't get
  // into the search.
  const words = `${quoteUnavailable} ${lookupMessage} ${lookupHttp ?? ''}`.toLowerCase();
  const wasNotReached = lookupHttp === 0 || NOT_REACHED.some((sign) => words.includes(sign));
  // The fixed sentence replaces the server's words when Selcom wasn't reached. Otherwise the
  // reason for the missing quote comes before the look-up message, and null remains if both are
  // empty.
  const headline = wasNotReached
    ? 'Recipient verification did not reach Selcom. Fees remain unknown. Nothing was sent.'
    : quoteUnavailable || lookupMessage;
  return { headline: headline || null, technical };
}

interface ReviewWarning {
  readonly verificationPaused: boolean;
  readonly pending: boolean;
  /** Null if unknown. */
  readonly shortfall: number | null;
  readonly sendAuthorisation?: string;
}

export function paymentReviewWarning({
  verificationPaused,
  pending,
  shortfall,
  sendAuthorisation = '',
}: ReviewWarning): string | null {
  // Only one warning is shown. A pending payment with a shortfall of 1500 gives the pending text,
  // because sending again would be the greater harm.
  if (verificationPaused) return SELCOM_VERIFICATION_PAUSED_NOTICE;
  if (pending) return 'Payment is awaiting confirmation. Check status. Do not send again.';
  if (shortfall !== null && shortfall > 0) return `Not enough funds. Shortfall TZS ${formatWhole(shortfall)}.`;
  // Technical wording is dropped altogether and not replaced, so the result is null as for an
  // empty text.
  return isImplementationPaymentCopy(sendAuthorisation) ? null : sendAuthorisation.trim() || null;
}

type Unselectable = Pick<PaymentQueueItem, 'paymentState' | 'ineligibleReason' | 'note'>;

/** Why none of the items can be selected. Empty if some can be, or if the list is empty or still loading. */
export function paymentEmptySelectionCopy({
  loading = false,
  selectableCount,
  items,
}: {
  readonly loading?: boolean;
  readonly selectableCount: number;
  readonly items: readonly Unselectable[];
}): string {
  // The test for an empty list has to come first: `every` is true for no items, and the answer
  // would be "Already paid."
  if (loading || selectableCount > 0 || items.length === 0) return '';
  if (items.every(({ paymentState }) => paymentState === 'paid')) return 'Already paid.';
  // One item in process is enough, even among others that are merely ineligible, since the user
  // must not try again.
  if (items.some(({ paymentState }) => paymentState === 'processing')) {
    return 'These payments are already being processed. Check status. Do not send again.';
  }
  // Equal reasons collapse and blank ones vanish. Two items with "Needs approval" and one without
  // a reason still show "Needs approval"; two different reasons give the general sentence.
  const reasons = new Set(items.map(({ ineligibleReason, note }) => (ineligibleReason || note).trim()).filter(Boolean));
  const [reason = ''] = reasons;
  return reasons.size === 1 && !isImplementationPaymentCopy(reason) ? reason : 'Nothing here is ready to pay.';
}
