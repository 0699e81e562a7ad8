import { useEffect, useEffectEvent, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { closeSettledPayments, submitOnce } from '@/core/http/submissionMemory';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { UNCONFIRMED_PAYMENT_MESSAGE } from '@/records/payouts/payAttempt';

import { obligationRecordName } from '../queue/queueItem';
import { publicPaymentMessage } from '../queue/queueTexts';
import { readFundingDashboard } from '../selcom-balance/fundingDashboard';
import { AWAITING_PROVIDER_STATE, readNamedSelcomReview } from './namedSelcomReview';
import { isPayoutReview, readPayoutState } from './ownerPayoutSteps';

type ReviewCall = 'preview' | 'refresh' | 'status' | 'send';

interface ReviewState {
  /** The server's last reply. Null before the first one. */
  readonly reply: JsonRecord | null;
  readonly note: string;
  readonly error: string;
  readonly working: ReviewCall | null;
}

/** Reviews, pays and follows one owner's payout. Nothing is sent while an earlier attempt may still be under way. */
export function useNamedSelcomReview(token: string, requestId: string) {
  const [guard] = useActionGuard();
  const [state, setState] = useState<ReviewState>({
    reply: null,
    note: 'Pay opened this review. Money has not been sent.',
    error: '',
    working: null,
  });
  const [feePayer, setFeePayer] = useState<'truck_owner' | 'company'>('truck_owner');
  const [feeReason, setFeeReason] = useState('');
  const [knownBalance, setKnownBalance] = useState<number | null>(null);
  const { reply } = state;
  const record = obligationRecordName({ kind: 'owner_payout', id: requestId });
  // True if a payment from this or another screen is still unconfirmed.
  const isUnclear = useUnconfirmedSubmissions([record]).length > 0;
  const review = readNamedSelcomReview(
    isUnclear ? { ...reply, payment_workflow_state: AWAITING_PROVIDER_STATE } : reply,
  );

  const change = (part: Partial<ReviewState>) => setState((before) => ({ ...before, ...part }));
  const payer = { fee_payer: feePayer, company_fee_reason: feePayer === 'company' ? feeReason : null };
  const pathOf = (action: string) => apiPath`/truck-owner/payout-requests/${requestId}/` + action;
  /** Sent without an idempotency key, so that it isn't repeated after a lost connection. */
  const post = async (action: string, body: JsonRecord): Promise<JsonRecord> => {
    const answer = await mutateAuthedResource('POST', pathOf(action), token, body);
    return isJsonRecord(answer) ? answer : {};
  };

  /** For calls that don't send money. */
  const ask = (working: ReviewCall, action: string, body: JsonRecord, fallback: string) =>
    guard(async () => {
      change({ working, error: '' });
      const askedAt = Date.now();
      try {
        const answer = await post(action, body);
        if (!isPayoutReview(answer)) return change({ error: fallback });
        const { step, note } = readNamedSelcomReview(answer);
        if (step.kind === 'done' || (working === 'status' && step.kind !== 'pending'))
          await closeSettledPayments([record], askedAt);
        change({ reply: answer, note });
      } catch (failure) {
        const sentence = isUnconfirmedWriteError(failure) ? fallback : parseApiError(failure, fallback);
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
      const body = { confirm_recipient: true, explicit_approval: true, ...payer };
      const outcome = await submitOnce(token, {
        path: pathOf('selcom-execute'),
        content: body,
        title: `${review.payee} · ${review.amount}`,
        records: [record],
        blocksResend: true,
        send: () => post('selcom-execute', body),
        judge: (answer) =>
          tellsOutcome(answer) && readNamedSelcomReview(answer).step.kind !== 'pending' ? 'booked' : 'pending',
      });
      if (outcome.status === 'refused') {
        change({
          error: publicPaymentMessage(parseApiError(outcome.error, 'Not sent.')),
          note: 'Not sent. Unrestricted payouts stay off. The existing personal expense was kept.',
        });
      } else if (outcome.status !== 'held' && tellsOutcome(outcome.answer)) {
        change({ reply: outcome.answer, note: readNamedSelcomReview(outcome.answer).note });
      } else change({ note: UNCONFIRMED_PAYMENT_MESSAGE });
      change({ working: null });
    });

  const open = useEffectEvent(() => void preview(false));
  useEffect(() => open(), []);
  useEffect(() => {
    // If loading fails, the panel says that the balance isn't known yet.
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

/** Whether a reply says what became of the payment. An offer to send again doesn't mean that it failed. */
function tellsOutcome(answer: unknown): answer is JsonRecord {
  if (!isJsonRecord(answer)) return false;
  const { step } = readNamedSelcomReview(answer);
  const state = readPayoutState(answer);
  return step.kind === 'confirm' ? state === 'failed' : step.kind !== 'quote' || state !== '';
}
