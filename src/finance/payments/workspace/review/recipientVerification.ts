/*
 * Runs a one-off look-up of a payment's recipient and fees and keeps the store in step with what
 * the server permits. Permission comes from a status read or from the last preview, and a look-up
 * starts only after the whole review state has been checked. Both the status read and the look-up
 * write `verification`, so a guard decides whether a status reply may still be stored. The answer
 * to a look-up has the form of a payment preview, and it is split into a new verification status,
 * a message and, if it still fits, the preview itself.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { type PaymentState, paymentPreviewKey, type RecipientVerificationStatus } from '../paymentState';
import type { PaymentWorkspaceInternals } from '../paymentWorkspaceInternals';
import { buildPaymentReview } from './paymentReview';
import type { createPaymentReviewActions } from './paymentReviewActions';
import { type PayPreview, readPayPreview } from './payPreview';
import { verificationOutcomeCopy } from './reviewTexts';
import { SELCOM_TIMEOUT_MS } from './sendPayment';

const STORED_COPY = fieldList('storedQuoteCopy', 'stored_quote_copy');
const LOOKUPS_LEFT = fieldList('remainingExplicitLookups', 'remaining_explicit_lookups');
const NOT_FINISHED = 'Verification did not finish. Fees remain unknown. Nothing was sent.';
const NOT_QUOTED = 'Recipient and fees were not quoted. The provider lookup did not complete. Nothing was sent.';

/** Asks Selcom for the recipient's name and the fees. The server limits these look-ups. They don't send money. */
export function createRecipientVerification(
  { store, guard, set }: PaymentWorkspaceInternals,
  { verificationBody, advance }: Pick<ReturnType<typeof createPaymentReviewActions>, 'verificationBody' | 'advance'>,
) {
  const get = store.getState;
  const gate = createLatestRequestGuard();

  /** Loads whether a look-up is allowed now. If loading fails, the user can still try. */
  async function readStatus(token: string): Promise<void> {
    // Every read takes a new pass, and the reply is stored only while that pass is current. A
    // slow, older reply therefore can't replace a newer one.
    const pass = gate.enter();
    try {
      // The time makes the address unique, so that no cache answers.
      const reply = await fetchAuthedResource(`/payments/selcom/verification-status?t=${Date.now()}`, token);
      if (pass.current) set({ verification: readRecipientVerificationStatus(get().verification, reply) });
    } catch {
      // The server checks again whether a look-up is allowed.
    }
  }

  /** Why a look-up can't start now. Null if it can. */
  function refusal(state: PaymentState): string | null {
    // The order of the checks decides which reason the user reads: sign-in, request ids, running
    // work, the gate, the payment itself and last the permission.
    const { requestIds, gate: allowed, preview, canPreview, disabledReason } = buildPaymentReview(state);
    const { token, running, verification } = state;
    if (!token) return 'Sign in again, then tap Verify recipient. Nothing was sent.';
    if (requestIds.length === 0) return 'This review has no Selcom request id. Verification was not sent.';
    // A running preview doesn't block, because runRetryVerification leaves it before it starts.
    if (running !== null && running !== 'preview') return 'Already verifying. Wait. Nothing extra was sent.';
    if (!allowed.allowVerify) {
      return allowed.nextAction || 'Choose the pay-from channel and destination before verification.';
    }
    // Don't waste a look-up on a payment that isn't possible.
    if (!canPreview) return disabledReason;
    // One permission is enough: the last preview may allow a look-up although the loaded status
    // doesn't, and the other way round.
    if (preview?.isVerifyPermitted || verification.isPermitted) return null;
    return 'Recipient lookup stays paused until we agree on one controlled verification. Nothing was sent.';
  }

  async function runRetryVerification(): Promise<void> {
    const { token } = get();
    const refused = refusal(get());
    // The preview is left only when nothing speaks against the look-up, so a refused tap doesn't
    // disturb it. If the guard gives no pass, there is no reason to show and the message is
    // emptied.
    const pass = refused === null && guard.leavePreview() ? guard.enter('verify') : null;
    if (!token || !pass) {
      set({ message: refused ?? '' });
      return;
    }
    // Closed before the request goes out, so that a status read begun earlier doesn't overwrite
    // what the look-up reports.
    gate.close();
    set({ message: '' });
    const { requestIds, items } = buildPaymentReview(get());
    // Taken before the wait. If the user changes the payment meanwhile, the keys differ and the
    // answer isn't stored as its preview; the verification status and the message are stored in
    // either case.
    const question = paymentPreviewKey(get());
    try {
      // Sent without an idempotency key, so that a lost connection doesn't use up a second look-up.
      const path = '/requests-approvals/awaiting-payment/preview';
      const body = verificationBody(requestIds, items, true);
      const value = readPayPreview(
        await mutateAuthedResource('POST', path, token, body, { timeoutMs: SELCOM_TIMEOUT_MS }),
      );
      const { verification, message } = afterVerification(get().verification, value);
      set({ verification, message, ...(question === paymentPreviewKey(get()) && { preview: { question, value } }) });
    } catch (failure) {
      // The look-up may have worked anyway. A new preview will show whether the fees are known.
      if (isUnconfirmedWriteError(failure)) set({ message: NOT_FINISHED, preview: null, failedQuestion: question });
      else set({ message: parseApiError(failure, NOT_FINISHED) });
    } finally {
      // Runs after success and failure alike. The pass is given back first, so that advance
      // doesn't find the verification still running.
      pass.leave();
      advance();
    }
  }

  return { readStatus, runRetryVerification };
}

export function readRecipientVerificationStatus(
  before: RecipientVerificationStatus,
  reply: unknown,
): RecipientVerificationStatus {
  // A reply that isn't a record is read as an empty one: not paused, no support question, and the
  // earlier stored copy stays.
  const status = isJsonRecord(reply) ? reply : {};
  // Only a real `true` counts; a text such as "true" doesn't pause or permit anything.
  const isPaused = status.paused === true || status.held === true;
  const isPermitted = status.explicitVerificationPermitted === true || status.explicit_verification_permitted === true;
  // A blocked version outweighs everything else. With one look-up left and no explicit permission,
  // isPermitted is true; with currentVersionBlocked also true, it is false.
  return {
    lookupPaused: isPaused,
    isPermitted:
      status.currentVersionBlocked !== true && (isPermitted || amountValue(firstPresent(status, LOOKUPS_LEFT)) > 0),
    supportQuestion: isPaused ? fieldText(status.supportQuestion) : '',
    storedQuoteCopy: firstPresentText(status, STORED_COPY) || before.storedQuoteCopy,
  };
}

/**
 * A complete quote ends the pause and clears the question and the message. An incomplete one keeps
 * the earlier support question if the preview brings none.
 */
function afterVerification(before: RecipientVerificationStatus, preview: PayPreview) {
  const { quoteComplete, lookupThrottled, lookupMessage, quoteUnavailable } = preview;
  const verification: RecipientVerificationStatus = {
    lookupPaused: !quoteComplete && lookupThrottled,
    isPermitted: preview.isVerifyPermitted,
    supportQuestion: quoteComplete ? '' : preview.supportQuestion || before.supportQuestion,
    storedQuoteCopy: preview.storedQuoteCopy || before.storedQuoteCopy,
  };
  const { headline } = verificationOutcomeCopy(preview);
  // The stored copy gets its turn only when the outcome has no headline. For example, HTTP 500
  // without any text shows the stored copy, or NOT_QUOTED if that is empty too.
  const problem = headline || preview.storedQuoteCopy || lookupMessage || quoteUnavailable || NOT_QUOTED;
  return { verification, message: quoteComplete ? '' : problem };
}
