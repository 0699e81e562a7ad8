import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { closeSubmission, resendSubmission, type Submission } from '@/core/http/submissionMemory';
import { findResendTime, mayStillBeAnswered, type UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { ORDER_PAYMENTS_PATH, readOrderPaymentVerdict } from '@/records/orders/orderPayments';
import { readPaymentVerdict, SETTLEMENT_PATH } from '@/records/payouts/payAttempt';

import { confirmAction } from '../dialogs/confirmAction';

/** How to read answers that say more than that something was booked, by path. */
const JUDGES: Readonly<Record<string, Submission['judge']>> = {
  [SETTLEMENT_PATH]: readPaymentVerdict,
  [ORDER_PAYMENTS_PATH]: readOrderPaymentVerdict,
};

/**
 * Lets the user settle a submission that got no clear answer: send it again, or discard it after checking the records.
 * Returns true once it is settled. Reload its records then.
 */
export async function resolveUnconfirmedSubmission(token: string, open: UnconfirmedSubmission): Promise<boolean> {
  const { key, path, title, sentAt, resend } = open;
  if (mayStillBeAnswered(open)) {
    const resendTime = findResendTime(open);
    const message = resendTime
      ? `${title} isn't confirmed yet, but may still go through. Check again after ${resendTime}.`
      : `${title} is still being sent. Wait a moment.`;
    await showAlert('Being sent', message);
    return false;
  }
  const ways = {
    anywhere: "Send it again to be sure. It won't be recorded twice.",
    'its form': "Send it again from its form to be sure. It won't be recorded twice.",
    never: 'Check its status where you make payments.',
    'once read': "Press its button again. We'll check the request and tell you its status.",
  };
  const sent = `${title} was sent on ${businessDay(sentAt)} at ${formatBusinessTime(sentAt)} and isn't confirmed yet.`;
  const choice = await showChoiceDialog('Not confirmed yet', `${sent} It may already be recorded. ${ways[resend]}`, [
    { label: 'Cancel', value: 'cancel', tone: 'cancel' },
    { label: 'Discard it', value: 'discard', tone: 'destructive' },
    ...(resend === 'anywhere' ? [{ label: 'Send again', value: 'send', tone: 'pays' } as const] : []),
  ]);
  if (choice === 'send') {
    const outcome = await resendSubmission(token, open, JUDGES[path]);
    await showAlert(...formatOutcomeMessage(outcome, 'Nothing was paid.'));
    return outcome.status !== 'unknown';
  }
  const isSure =
    choice === 'discard' &&
    (await confirmAction(
      'Discard it?',
      `Check the records first. If ${title} isn't there, discard it here and enter it again.`,
      { confirmText: "It wasn't recorded", destructive: true },
    ));
  if (isSure) await closeSubmission(key);
  return isSure;
}
