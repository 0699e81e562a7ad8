import { isAwaited, type OpenSubmission } from '@/core/http/openSubmission';
import { outcomeWords } from '@/core/http/outcomeWords';
import { closeSubmission, type Submission, sendAgain } from '@/core/http/submissionMemory';
import { businessClock, businessDay } from '@/core/time/businessTime';
import { askChoice, showAlert } from '@/platform/dialogs';
import { judgeOrderPayments, ORDER_PAYMENTS_PATH } from '@/records/orders/orderPayments';
import { judgePayment, SETTLEMENT_PATH } from '@/records/payouts/payAttempt';

import { confirmAction } from '../dialogs/confirmAction';

/** How an answer is judged where it tells more than that something was booked. */
const JUDGES: Readonly<Record<string, Submission['judge']>> = {
  [SETTLEMENT_PATH]: judgePayment,
  [ORDER_PAYMENTS_PATH]: judgeOrderPayments,
};

/**
 * Offers the ways out of a submission without a clear answer: it is sent again, or given up by who has looked at the
 * records. True once it has come to an end: what it paid must be read again.
 */
export async function settleSubmission(token: string, open: OpenSubmission): Promise<boolean> {
  const { key, path, title, sentAt, resend } = open;
  if (isAwaited(open)) {
    await showAlert('Being sent', `${title}: its answer may still come. Wait a moment.`);
    return false;
  }
  const ways = {
    anywhere: 'Send it again: it is booked only once.',
    'its form': 'Send it again from its form: it is booked only once.',
    never: 'Ask for its status where payments are made.',
    'once read': 'Press its button again: the request is read anew, and you are told how it stands.',
  };
  const sent = `${title} was sent on ${businessDay(sentAt)} at ${businessClock(sentAt)} and had no clear answer.`;
  const choice = await askChoice('No clear answer yet', `${sent} It may be booked already. ${ways[resend]}`, [
    { label: 'Cancel', value: 'cancel', tone: 'cancel' },
    { label: 'Give it up', value: 'give up', tone: 'destructive' },
    ...(resend === 'anywhere' ? [{ label: 'Send again', value: 'send', tone: 'pays' } as const] : []),
  ]);
  if (choice === 'send') {
    const outcome = await sendAgain(token, open, JUDGES[path]);
    await showAlert(...outcomeWords(outcome, 'Nothing was paid.'));
    return outcome.status !== 'unknown';
  }
  const isSure =
    choice === 'give up' &&
    (await confirmAction(
      'Give it up?',
      'Look at the records first. What is not among them can be entered anew once it was given up here.',
      { confirmText: 'It was not booked', destructive: true },
    ));
  if (isSure) await closeSubmission(key);
  return isSure;
}
