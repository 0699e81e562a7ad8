import { useEffect, useEffectEvent, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { isPayoutReview, payoutState } from '../queue/namedReviewSteps';
import { publicPaymentMessage } from '../queue/queueTexts';
import { forgetSend, NO_CLEAR_ANSWER, noteSend, openSendOf } from '../workspace/openSends';
import { readFundingDashboard } from './fundingDashboard';
import { AWAITING_PROVIDER, readNamedReview } from './namedSelcomReview';

type ReviewCall = 'preview' | 'refresh' | 'status' | 'send';

interface ReviewState {
  /** The server's last word; null before the first. */
  readonly reply: JsonRecord | null;
  /** A send had no clear answer, and no status check has had one since. */
  readonly isUnclear: boolean;
  readonly note: string;
  readonly error: string;
  readonly working: ReviewCall | null;
}

/** The requests whose send is still waited for, also by a panel that was closed since. */
const sending = new Set<string>();

/** Reviews, sends and follows one owner's payout. It is sent by a press only, and never again while it may be on its way. */
export function useNamedSelcomReview(token: string, requestId: string) {
  const [guard] = useActionGuard();
  const [state, setState] = useState<ReviewState>(() => ({
    reply: null,
    isUnclear: openSendOf(requestId) !== null,
    note: 'Pay opened this review. Money has not been sent.',
    error: '',
    working: null,
  }));
  const [feePayer, setFeePayer] = useState<'truck_owner' | 'company'>('truck_owner');
  const [feeReason, setFeeReason] = useState('');
  const [knownBalance, setKnownBalance] = useState<number | null>(null);
  const { reply, isUnclear } = state;
  const review = readNamedReview(isUnclear ? { ...reply, payment_workflow_state: AWAITING_PROVIDER } : reply);

  const change = (part: Partial<ReviewState>) => setState((before) => ({ ...before, ...part }));
  const payer = { fee_payer: feePayer, company_fee_reason: feePayer === 'company' ? feeReason : null };
  /** Without a key, so that no lost connection repeats it. */
  const post = async (action: string, body: JsonRecord): Promise<JsonRecord> => {
    const path = apiPath`/truck-owner/payout-requests/${requestId}/` + action;
    const answer = await mutateAuthedResource('POST', path, token, body);
    return isJsonRecord(answer) ? answer : {};
  };

  /** A call that sends no money. */
  const ask = (working: ReviewCall, action: string, body: JsonRecord, fallback: string) =>
    guard(async () => {
      change({ working, error: '' });
      // The server may answer before it has the send.
      const isEarly = sending.has(requestId);
      try {
        const answer = await post(action, body);
        if (!isPayoutReview(answer)) return change({ error: fallback });
        const { step, note } = readNamedReview(answer);
        const isSettled = working === 'status' && !isEarly;
        if (step.kind === 'done' || (isSettled && step.kind !== 'pending')) forgetSend([requestId]);
        change({ reply: answer, note, ...(isSettled && { isUnclear: false }) });
      } catch (failure) {
        const sentence = isUnclearWriteError(failure) ? fallback : parseApiError(failure, fallback);
        change({ error: publicPaymentMessage(sentence) });
      } finally {
        change({ working: null });
      }
    });

  const preview = (refresh: boolean) =>
    ask(refresh ? 'refresh' : 'preview', 'selcom-preview', { ...payer, refresh }, 'Review failed. Money was not sent.');

  const execute = () =>
    guard(async () => {
      if (review.step.kind !== 'confirm') return;
      change({ working: 'send', error: '', note: 'Processing. Repeat send is disabled.' });
      noteSend([{ id: requestId, payee: review.payee }]);
      sending.add(requestId);
      try {
        const answer = await post('selcom-execute', { confirm_recipient: true, explicit_approval: true, ...payer });
        const { step, note } = readNamedReview(answer);
        // A reply that only offers the same send again doesn't say that nothing was sent.
        const state = payoutState(answer);
        const hasOutcome = step.kind === 'confirm' ? state === 'failed' : step.kind !== 'quote' || state !== '';
        if (hasOutcome && step.kind !== 'pending') forgetSend([requestId]);
        change(hasOutcome ? { reply: answer, note } : { isUnclear: true, note: NO_CLEAR_ANSWER });
      } catch (failure) {
        if (isClearRefusal(failure)) {
          forgetSend([requestId]);
          change({
            error: publicPaymentMessage(parseApiError(failure, 'Not sent.')),
            note: 'Not sent. Unrestricted payouts stay off. The existing personal expense was kept.',
          });
        } else change({ isUnclear: true, note: NO_CLEAR_ANSWER });
      } finally {
        sending.delete(requestId);
        change({ working: null });
      }
    });

  const open = useEffectEvent(() => void preview(false));
  useEffect(() => open(), []);
  useEffect(() => {
    // Without an answer, the line says that the balance isn't known.
    fetchAuthedResource('/payments/selcom/funding-dashboard?refresh=false', token).then(
      (dashboard) => setKnownBalance(readFundingDashboard(dashboard).available?.amount ?? null),
      () => {},
    );
  }, [token]);

  return {
    ...state,
    review,
    knownBalance,
    feePayer,
    setFeePayer,
    feeReason,
    setFeeReason,
    verify: () => void preview(true),
    checkStatus: () => void ask('status', 'selcom-status', {}, 'Status check failed. Nothing new was sent.'),
    execute: () => void execute(),
  };
}
