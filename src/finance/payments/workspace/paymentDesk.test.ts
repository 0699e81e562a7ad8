/*
 * Drives a real payment desk against canned replies chosen by the end of each URL, and checks what
 * its store, review and guard hold afterwards. The desk tests run in the order that a user would:
 * start with a token, take the listed item, open it, choose a channel, then wait for the preview.
 * Two smaller tests call the settlement key and the settlement comparison directly, without any
 * requests.
 */
import { answerRequests, sentRequests, type TransportReply } from '../../../../test/platform/httpTransport';
import { itemKey, type PaymentQueueItem, readEligibleItem } from '../queue/queueItem';
import { findSettled } from './openSettlement';
import { createPaymentDesk } from './paymentDesk';
import { paymentReview } from './paymentReview';
import { settlementKey } from './sendPayment';

const request = {
  kind: 'payment_request',
  id: 'r1',
  payee: 'Asha',
  outstanding: 1000,
  institutionCode: 'NMB',
  destinationFingerprint: '0700123456',
};

it('drops the preview of a channel that was left, and asks again when it comes back', async () => {
  // Holds the replies back, so that the test decides when each preview is answered and both can be
  // open at once.
  const previews: ((reply: Partial<TransportReply>) => void)[] = [];
  answerRequests(({ url }) => {
    if (url.includes('/eligible')) return { data: { data: { items: [request] } } };
    if (url.endsWith('/preview')) return new Promise((resolve) => previews.push(resolve));
    return { data: { data: [] } };
  });
  const desk = createPaymentDesk();
  await desk.start('token');
  const [item] = desk.store.getState().queue;
  if (item) desk.openPay(item);
  await until(() => previews.length === 1);

  // Leaving the channel opens the guard at once, although the first preview still has no answer.
  desk.payFrom('cash_bank');
  expect(desk.guard.running).toBeNull();
  desk.payFrom('selcom_disbursement');
  await until(() => previews.length === 2);
  const quote = { quote_complete: true, can_execute: true, available_funds: 9000, sandbox_process_enabled: true };
  // The abandoned preview answers first. Its pass is no longer current, so its fee of 1 must not
  // count: 1000 + 50 gives 1050, where the old answer would give 1001.
  previews[0]?.({ data: { data: { ...quote, fees: { known: true, amount: 1 } } } });
  previews[1]?.({ data: { data: { ...quote, fees: { known: true, amount: 50 } } } });
  await until(() => desk.guard.running === null);

  const { figures, canConfirm } = paymentReview(desk.store.getState());
  expect([figures.totalDebit, canConfirm]).toEqual([1050, true]);
  expect(sentRequests.filter(({ url }) => url.endsWith('/preview'))).toHaveLength(2);
});

it.each([
  ['keeps', 'was not sent', { not_sent: true }, '400'],
  ['drops', 'was paid', { paid: true }, undefined],
])('%s the typed amount of what %s', async (_does, _case, outcome, typed) => {
  const account = { id: 'a1', account_name: 'Main', current_balance: 9000 };
  answerRequests(({ url }) => {
    if (url.includes('/eligible')) return { data: { data: { items: [request] } } };
    if (url.endsWith('/bank-accounts')) return { data: { data: [account] } };
    if (url.endsWith('/execute')) return { data: { data: { results: [{ id: 'r1', ...outcome }] } } };
    return { data: { data: [] } };
  });
  const desk = createPaymentDesk();
  await desk.start('token');
  const [item] = desk.store.getState().queue;
  if (!item) throw new Error('The queue is empty.');
  // A part of the 1000, which `cash_bank` may pay.
  desk.typeAmount(item, '400');
  desk.openPay(item);
  desk.payFrom('cash_bank');
  const canConfirm = () => paymentReview(desk.store.getState()).canConfirm;
  desk.chooseSource('a1', 'Main');
  await until(canConfirm);
  // Typing clears the chosen account's id, so the text alone must not be enough to confirm.
  desk.typeSource('Mai');
  expect(canConfirm()).toBe(false);
  desk.chooseSource('a1', 'Main');
  await until(canConfirm);
  await desk.confirm();
  expect(desk.store.getState().typed[itemKey(item)]).toBe(typed);

  // The next list knows better than the last answer.
  await desk.refresh();
  expect(desk.store.getState().queue.map(({ lastAttempt }) => lastAttempt)).toEqual([item.lastAttempt]);
});

// The ids are cut to 24 characters, so "other" leaves no trace. Amounts already paid are appended
// unless all are 0, which gives the next part payment a key of its own.
it.each([
  ['settle-2026-03-02-12345678-aaaa-aaaa-aaaa-', [0, 0]],
  ['settle-2026-03-02-12345678-aaaa-aaaa-aaaa--0-400', [0, 400]],
])('names a settlement %s', (key, paid) => {
  const items = ['12345678-aaaa-aaaa-aaaa-bbbb', 'other'].map((id, index) => ({ id, paid: paid[index] ?? 0 }));
  expect(settlementKey(items, '2026-03-02')).toBe(key);
});

it('finds out what a settlement without an answer has booked', () => {
  const listed = (id: string, outstanding = 100): PaymentQueueItem =>
    readEligibleItem({ kind: 'stock_order', id, outstanding, paid: 100 - outstanding });
  const before = ['gone', 'part', 'open', 'last'].map((id) => listed(id));
  const now = [listed('part', 40), listed('open')];
  const found = (isFull: boolean) => {
    const { recorded, unpaid, unlisted } = findSettled(before, before, now, isFull);
    return [recorded, unpaid, unlisted].map((items) => items.map(({ id }) => id).join());
  };
  // "part" went from 100 to 40 outstanding, so it counts as booked. "gone" stays booked even with
  // a full list, because "part" and "open" stood behind it and are still listed.
  expect(found(false)).toEqual(['gone,part,last', 'open', '']);
  // Newer debts could have pushed the last one off a full list.
  expect(found(true)).toEqual(['gone,part', 'open', 'last']);
});

/**
 * Gives pending promises up to 200 timer turns, then fails the test instead of hanging.
 */
async function until(isTrue: () => boolean): Promise<void> {
  for (let turn = 0; turn < 200 && !isTrue(); turn += 1) await new Promise((resolve) => setTimeout(resolve, 1));
  expect(isTrue()).toBe(true);
}
