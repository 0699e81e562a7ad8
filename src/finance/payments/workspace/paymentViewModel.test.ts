import { resendSubmission } from '@/core/http/submissionMemory';

import {
  answerRequests,
  sentRequests,
  TransportFailure,
  type TransportReply,
} from '../../../../test/platform/httpTransport';
import { isCombinedPaySelectable, paymentItemKey } from '../queue/queueItem';
import { createPaymentViewModel } from './paymentViewModel';
import { buildPaymentReview } from './review/paymentReview';
import { settlementIdempotencyKey } from './review/sendPayment';

const request = {
  kind: 'payment_request',
  id: 'r1',
  payee: 'Asha',
  outstanding: 1000,
  institutionCode: 'NMB',
  destinationFingerprint: '0700123456',
};

it('drops the preview of a channel that was left, and asks again when it comes back', async () => {
  const previews: ((reply: Partial<TransportReply>) => void)[] = [];
  answerRequests(({ url }) => {
    if (url.includes('/eligible')) return { data: { data: { items: [request] } } };
    if (url.endsWith('/preview')) return new Promise((resolve) => previews.push(resolve));
    return { data: { data: [] } };
  });
  const viewModel = createPaymentViewModel();
  await viewModel.start('token');
  const [item] = viewModel.store.getState().queue;
  if (!item) throw new Error('The queue is empty.');
  // Selcom pays everything, whatever was typed for another channel.
  viewModel.typeAmount(item, '400');
  viewModel.openPay(item);
  await until(() => previews.length === 1);

  viewModel.payFrom('cash_bank');
  expect(viewModel.guard.running).toBeNull();
  viewModel.payFrom('selcom_disbursement');
  await until(() => previews.length === 2);
  const quote = { quote_complete: true, can_execute: true, available_funds: 9000, sandbox_process_enabled: true };
  previews[0]?.({ data: { data: { ...quote, fees: { known: true, amount: 1 } } } });
  previews[1]?.({ data: { data: { ...quote, fees: { known: true, amount: 50 } } } });
  await until(() => viewModel.guard.running === null);

  const { figures, canConfirm } = buildPaymentReview(viewModel.store.getState());
  expect([figures.totalDebit, canConfirm]).toEqual([1050, true]);
  const asked = sentRequests.filter(({ url }) => url.endsWith('/preview'));
  expect(asked.map(({ signal }) => signal?.aborted)).toEqual([true, false]);
});

it.each([
  ['keeps', 'was not sent', { not_sent: true }, '400'],
  ['drops', 'was paid', { paid: true }, undefined],
])('%s the typed amount of what %s', async (_does, _case, outcome, typed) => {
  const account = { id: 'a1', account_name: 'Main', current_balance: 9000 };
  let reviewedWhileSending: readonly string[] = [];
  const viewModel = createPaymentViewModel();
  viewModel.followOthers();
  answerRequests(({ url }) => {
    if (url.includes('/eligible')) return { data: { data: { items: [request] } } };
    if (url.endsWith('/bank-accounts')) return { data: { data: [account] } };
    if (url.endsWith('/execute')) {
      reviewedWhileSending = buildPaymentReview(viewModel.store.getState()).items.map(({ id }) => id);
      return { data: { data: { results: [{ id: 'r1', ...outcome }] } } };
    }
    return { data: { data: [] } };
  });
  await viewModel.start('token');
  const [item] = viewModel.store.getState().queue;
  if (!item) throw new Error('The queue is empty.');
  viewModel.typeAmount(item, '400');
  viewModel.openPay(item);
  viewModel.payFrom('cash_bank');
  const canConfirm = () => buildPaymentReview(viewModel.store.getState()).canConfirm;
  viewModel.chooseSource('a1', 'Main');
  await until(canConfirm);
  viewModel.typeSource('Mai');
  expect(canConfirm()).toBe(false);
  viewModel.chooseSource('a1', 'Main');
  await until(canConfirm);
  await viewModel.confirm();
  expect(reviewedWhileSending).toEqual(['r1']);
  expect(viewModel.store.getState().typed[paymentItemKey(item)]).toBe(typed);

  // The reloaded list replaces the result of the last payment.
  await viewModel.refresh();
  expect(viewModel.store.getState().queue.map(({ lastAttempt }) => lastAttempt)).toEqual([item.lastAttempt]);
});

it.each<[string, Partial<TransportReply>, string, readonly string[]]>([
  [
    'a colleague has paid a part of',
    { data: { data: { items: [{ ...request, paid: 400, outstanding: 600 }] } } },
    'r1 now has TZS 400 paid and TZS 600 outstanding.',
    [expect.stringMatching(/r1-400\+400$/)],
  ],
  ['has left the queue', { data: { data: { items: [] } } }, 'r1 is no longer ready to pay.', []],
  ["can't be checked", { status: 500 }, "couldn't check what is already paid", []],
])('sends no money for what %s since it was chosen', async (_case, later, message, keysOfNextPress) => {
  let eligible: Partial<TransportReply> = { data: { data: { items: [request] } } };
  answerRequests(({ url }) => {
    if (url.includes('/eligible')) return eligible;
    if (url.endsWith('/bank-accounts')) return { data: { data: [{ id: 'a1', account_name: 'Main' }] } };
    return { data: { data: [] } };
  });
  const sentKeys = () =>
    sentRequests.filter(({ url }) => url.endsWith('/execute')).map(({ headers }) => headers['Idempotency-Key']);
  const viewModel = createPaymentViewModel();
  await viewModel.start('token');
  const [item] = viewModel.store.getState().queue;
  if (!item) throw new Error('The queue is empty.');
  viewModel.typeAmount(item, '400');
  viewModel.openPay(item);
  viewModel.payFrom('cash_bank');
  viewModel.chooseSource('a1', 'Main');
  eligible = later;
  await viewModel.confirm();
  expect([sentKeys(), viewModel.store.getState().message]).toEqual([[], expect.stringContaining(message)]);
  await viewModel.confirm();
  expect(sentKeys()).toEqual(keysOfNextPress);
});

it('tells payments of other items, kinds and parts apart by their keys', () => {
  const order = { kind: 'stock_order', id: '7', paid: 0, outstanding: 600, amount: 600 } as const;
  const others = [
    [order],
    [{ ...order, paid: 400 }],
    [{ ...order, amount: 500 }],
    [{ ...order, kind: 'payment_request' }],
    [order, { ...order, id: '8' }],
  ] as const;
  expect(others.map((items) => settlementIdempotencyKey(items, '2026-03-02'))).toEqual([
    'settle-2026-03-02-stock_order:7',
    'settle-2026-03-02-stock_order:7-400+600',
    'settle-2026-03-02-stock_order:7-0+500',
    'settle-2026-03-02-payment_request:7',
    'settle-2026-03-02-stock_order:7-stock_order:8',
  ]);

  // Servers refuse a header that is long enough to name hundreds of items.
  const many = Array.from({ length: 300 }, (_, at) => ({ ...order, id: `3f2b8c1e-${at}` }));
  const keys = [many, many.slice(1), [...many.slice(1), order]].map((items) =>
    settlementIdempotencyKey(items, '2026-03-02'),
  );
  expect([new Set(keys).size, ...keys.filter((key) => key.length > 100)]).toEqual([3]);
});

it('pays what was sent without an answer only by sending that again, also in another tab', async () => {
  const orders = ['7', '8', '9'].map((id) => ({
    ...request,
    kind: 'stock_order',
    id,
    supplierId: 's1',
    supplierAvailable: 9000,
  }));
  let isLost = true;
  answerRequests(({ url }) => {
    if (url.includes('kind=stock_order')) return { data: { data: { items: orders } } };
    if (!url.endsWith('/execute')) return { data: { data: [] } };
    if (isLost) return new TransportFailure('ERR_NETWORK', 'Network Error');
    return {
      data: {
        data: {
          results: [
            { id: '7', paid: true },
            { id: '8', paid: true },
          ],
        },
      },
    };
  });
  const open = async () => {
    const viewModel = createPaymentViewModel();
    await viewModel.start('token');
    await viewModel.chooseTab('orders');
    return viewModel;
  };
  const viewModel = await open();
  for (const item of viewModel.store.getState().queue.slice(0, 2)) viewModel.toggle(item);
  viewModel.paySelected();
  viewModel.chooseSource('s1', 'Asha');
  await until(() => viewModel.guard.running === null);
  await viewModel.confirm();

  const other = await open();
  const selectable = () =>
    other.store
      .getState()
      .queue.filter(isCombinedPaySelectable)
      .map(({ id }) => id);
  const [sent] = other.store.getState().open;
  expect([selectable(), sent?.title]).toEqual([['9'], 'Asha and 1 more · TZS 2,000']);
  isLost = false;
  if (sent) await resendSubmission('token', sent);
  await other.load();
  expect(selectable()).toEqual(['7', '8', '9']);
  const keys = sentRequests
    .filter(({ url }) => url.endsWith('/execute'))
    .map(({ headers }) => headers['Idempotency-Key']);
  expect([keys.length, new Set(keys).size]).toEqual([2, 1]);
});

it('pays at an account that the queue learns of only now, unless its user has chosen another way', async () => {
  let listed: object = { ...request, institutionCode: '', destinationFingerprint: '' };
  answerRequests(({ url }) => ({ data: { data: url.includes('/eligible') ? { items: [listed] } : [] } }));
  const viewModel = createPaymentViewModel();
  const funding = () => viewModel.store.getState().funding;
  await viewModel.start('token');
  const [item] = viewModel.store.getState().queue;
  if (item) viewModel.openPay(item);
  const before = funding();
  listed = request;
  await viewModel.refresh();
  expect([before, funding()]).toEqual(['cash_bank', 'selcom_disbursement']);
  viewModel.payFrom('cash_bank');
  await viewModel.refresh();
  expect(funding()).toBe('cash_bank');
});

it('says before the review that shillings and dollars are paid apart', async () => {
  const items = [request, { ...request, id: 'r2', currency: 'USD' }];
  answerRequests(({ url }) => ({ data: { data: url.includes('/eligible') ? { items } : [] } }));
  const viewModel = createPaymentViewModel();
  await viewModel.start('token');
  viewModel.toggleAll();
  viewModel.paySelected();
  expect(viewModel.store.getState()).toMatchObject({
    view: { at: 'queue' },
    message: expect.stringContaining('one currency'),
  });
});

it('shows what an approval has said in the review that it leads to, and in no other', async () => {
  const items = [request, { ...request, id: 'r2', payee: 'Juma' }];
  answerRequests(({ url }) => ({ data: { data: url.includes('/eligible') ? { items } : [] } }));
  const viewModel = createPaymentViewModel();
  const { getState } = viewModel.store;
  const shown = () => [...getState().selected, getState().view.approvalNote];
  viewModel.focus('r2', 'Juma is approved.');
  await viewModel.start('token');
  viewModel.payFrom('cash_bank');
  await viewModel.refresh();
  expect(shown()).toEqual(['payment_request:r2', 'Juma is approved.']);
  viewModel.back();
  const [asha, juma] = getState().queue;
  for (const item of [asha, juma]) {
    if (item) viewModel.openPay(item);
    expect(shown()).toEqual([item && paymentItemKey(item), undefined]);
  }
});

async function until(isTrue: () => boolean): Promise<void> {
  for (let turn = 0; turn < 200 && !isTrue(); turn += 1) await new Promise((resolve) => setTimeout(resolve, 1));
  expect(isTrue()).toBe(true);
}
