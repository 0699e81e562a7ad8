/*
 * Checks the payment queue from raw server rows to what the screen shows. The cases follow a row
 * as it is read, merged with the approved requests, sorted into tabs, grouped by payee and
 * totalled, and also cover how an attempt's result and a server message are read. They use the
 * real functions together without mocks, so a change in one step can fail a case named after
 * another.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { classifyPayResult } from '@/records/payouts/payAttempt';

import { itemsForMakePaymentTab } from './makePaymentTabs';
import { formatPayees, groupQueueByPerson } from './payeeGroups';
import { awaitingToQueueItem, mergePaymentQueue, readPaymentQueueItem } from './queueItem';
import { publicPaymentMessage, SELCOM_VERIFICATION_PAUSED_NOTICE } from './queueTexts';
import { formatCurrencyTotals, selectedTotalsByCurrency } from './queueTotals';

/**
 * A row that can be paid as it stands. Each case lays its changes over it, so only those changes
 * explain a different result.
 */
const row = { id: 'r1', pay_eligible: true, approved_amount: 500, payee: 'Asha' };

// An outstanding amount of 0 wins over the approved 500, and the text "true" is not accepted as
// eligible. An ineligible owner payout is kept, unlike a staff request, but can't join a combined
// payment.
it.each<[string, JsonRecord, string]>([
  ['is nothing when nothing is outstanding', { outstanding_amount: 0 }, 'nothing'],
  ['is nothing without an amount', { approved_amount: null }, 'nothing'],
  ['is nothing while a staff request waits for approval', { pay_eligible: 'true' }, 'nothing'],
  [
    'stays when it is an owner’s, to say why',
    { type: 'owner_payout', pay_eligible: false },
    'owner_payout, not together',
  ],
  ['is nothing once it was paid', { last_attempt: { paid: true } }, 'nothing'],
  ['stays while money may be on its way', { last_attempt: { money_sent: true } }, 'payment_request'],
])('a row %s', (_name, changes, expected) => {
  const item = awaitingToQueueItem({ ...row, ...changes });
  expect(item ? item.kind + (item.batchEligible ? '' : ', not together') : 'nothing').toBe(expected);
});

// Several attempts carry conflicting flags to fix which one wins: skipped, not sent and pending
// accounting each outrank paid. The text "true" doesn't count as paid, so that attempt is failed.
it.each<[string, JsonRecord]>([
  ['skipped', { skipped: true, paid: true }],
  ['sent_reconciling', { accounting_pending: true, paid: true }],
  ['completed', { money_sent: true, ok: true }],
  ['not_sent', { not_sent: true, paid: true }],
  ['pending', { status: 'PENDING' }],
  ['completed', { provider_status: '000' }],
  ['failed', { paid: 'true' }],
])('takes an attempt for %s: %j', (result, attempt) => {
  expect(classifyPayResult(attempt)).toBe(result);
});

it('lists an obligation once, with its newest attempt, and lets go of what is reported as paid', () => {
  const order = readPaymentQueueItem({ kind: 'stock_order', id: '7', outstanding: 90 });
  const requests = ['a', 'b', '7'].map((id) => readPaymentQueueItem({ kind: 'payment_request', id, outstanding: 50 }));
  // Each row tests one path of the merge: "a" gets a newer attempt, "b" is removed as paid, "7"
  // removes the request but not the order, and "new" is added at the end.
  const queue = mergePaymentQueue(
    [order, ...requests],
    [
      { ...row, id: 'a', last_attempt: { status: 'pending' } },
      { ...row, id: 'b', payment_state: 'paid' },
      // Stock order 7 is a different debt from payment request 7.
      { ...row, id: '7', last_attempt: { paid: true } },
      { ...row, id: 'new' },
    ],
  );
  expect(queue.map(({ kind, id, lastAttempt }) => [kind, id, lastAttempt?.result])).toEqual([
    ['stock_order', '7', undefined],
    ['payment_request', 'a', 'pending'],
    ['payment_request', 'new', undefined],
  ]);
  // Only "a" has a pending attempt, so it alone counts as processing.
  expect(itemsForMakePaymentTab(queue, 'history').map(({ id }) => id)).toEqual(['a']);
});

it('leaves an order to the request that pays it', () => {
  const order = readPaymentQueueItem({ kind: 'stock_order', id: 'o1', outstanding: 90 });
  const request = awaitingToQueueItem({ ...row, posted_expense_kind: 'stock_order', posted_expense_id: 'o1' });
  // Shows that the order is listed when alone, so its absence below is due to the request.
  expect(itemsForMakePaymentTab([order], 'orders')).toHaveLength(1);
  expect(itemsForMakePaymentTab(request ? [order, request] : [], 'orders')).toHaveLength(0);
});

// Items 1 and 2 differ only in the case and spaces of the institution code, which don't matter.
// Item 3 has another fee payer. Item 4 has no institution, so its account can't be identified and
// it stays separate.
it('combines only what goes to the same account under the same terms', () => {
  const same = { kind: 'payment_request', outstanding: 10, supplierId: 's', destinationFingerprint: '0700-123456' };
  const items = [
    { ...same, id: '1', institutionCode: 'nmb' },
    { ...same, id: '2', institutionCode: ' NMB ' },
    { ...same, id: '3', institutionCode: 'NMB', feePayer: 'Company' },
    { ...same, id: '4' },
  ].map(readPaymentQueueItem);
  // The shared supplier puts the four items in one payee group; the split happens in its combine
  // groups.
  const [group] = groupQueueByPerson(items);
  expect(group?.combineGroups.map((one) => [one.canCombine, one.items.map(({ id }) => id)])).toEqual([
    [true, ['1', '2']],
    [false, ['3']],
    [false, ['4']],
  ]);
});

it.each([
  ['s1', 'Fundi'],
  ['s2', 'Fundi and 1 more'],
])('counts who is paid, not what for: s1 and %s are %s', (supplierId, text) => {
  // The index serves as the id, so the two orders differ even when their supplier is the same.
  const items = ['s1', supplierId].map((one, id) =>
    readPaymentQueueItem({ kind: 'stock_order', id, outstanding: 10, supplierId: one }),
  );
  expect(formatPayees('Fundi', items)).toBe(text);
});

it('never adds currencies, and a typed 0 is nothing', () => {
  const [tzs, usd, other] = ['TZS', 'USD', 'TZS'].map((currency, id) =>
    readPaymentQueueItem({ kind: 'payment_request', id, outstanding: 1500, currency }),
  );
  // Satisfies the type checker, for which a destructured item may be undefined.
  const items = [tzs, usd, other].filter((item) => item !== undefined);
  // Keys are kind and id, the id being the index above. The typed 0 adds nothing, 1,000 replaces
  // the balance of 1,500, and the empty text leaves the USD item at its full 1,500. TZS is
  // therefore 0 + 1,000.
  const typed = { 'payment_request:0': '0', 'payment_request:2': '1,000', 'payment_request:1': '' };
  expect(formatCurrencyTotals(selectedTotalsByCurrency(items, typed))).toBe('USD 1,500 · TZS 1,000');
});

// The first message loses its id and its endpoint but keeps the rest. The second is replaced as a
// whole by the notice.
it.each([
  ['Sent to 0f8fad5b-d9cb-469f-a165-70867728950e . POST /v1/pay failed', 'Sent to. failed'],
  ['Provider said HTTP 403 for this account', SELCOM_VERIFICATION_PAUSED_NOTICE],
])('keeps the server’s inner working to itself: %s', (message, shown) => {
  expect(publicPaymentMessage(message)).toBe(shown);
});
