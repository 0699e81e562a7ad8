import type { JsonRecord } from '@/core/json/jsonRecord';

import { formatCurrencyTotals } from '../payments/queue/queueTotals';
import { formatApprovalStatusLine } from './approvalCardLines';
import { getAvailableDecisions } from './approvalDecisions';
import {
  type ApprovalInboxFilter,
  countRequestsInCategory,
  filterInboxItems,
  groupByRequester,
  readApprovalInbox,
  readPayoutDetailsByRequest,
} from './approvalInbox';
import { readApprovalItem } from './approvalItem';
import { filterSelectedItems } from './bulkSelection';
import { previewOnlyNotice } from './payoutSettlement';
import {
  approvalEmptySelectionCopy,
  approvalRowStatusLine,
  approvalStatusBucket,
  approvalStatusTotals,
} from './statusBuckets';

const item = (row: JsonRecord, list = 'owner_payout') => readApprovalItem({ id: '1', ...row }, list);

it.each<[string, JsonRecord]>([
  ['awaiting_approval', { payment_state: 'paid', current_status: 'pending' }],
  ['awaiting_approval', { payment_state: 'WAITING_APPROVAL', current_status: 'paid' }],
  ['processing', { payment_state: 'paid', current_status: 'Partially paid' }],
  ['paid', { current_status: 'settled' }],
  ['approved_unpaid', { current_status: 'Posted-unpaid' }],
  ['other', { current_status: 'rejected' }],
])('counts a request as %s: %j', (bucket, row) => {
  expect(approvalStatusBucket(item(row))).toBe(bucket);
});

it('adds up each currency for itself, and names a status that the server has no label for', () => {
  const rows = [{ requested_amount: 1000 }, { requested_amount: 2500.5 }, { requested_amount: 10, currency: 'USD' }];
  const waiting = [...rows, { requested_amount: 'abc' }].map((row) => item({ ...row, current_status: 'requested' }));
  const { awaiting_approval, paid } = approvalStatusTotals(waiting);
  expect([awaiting_approval.count, formatCurrencyTotals(awaiting_approval.totals), paid.count]).toEqual([
    4,
    'TZS 3,501 · USD 10',
    0,
  ]);
  const statuses = [{ current_status: 'rejected' }, { payment_state: 'paid', payment_state_label: 'OTHER' }];
  expect(statuses.map((row) => approvalRowStatusLine(item(row)))).toEqual(['Rejected', 'Paid']);
  expect(formatApprovalStatusLine(item({ current_status: 'posted_unpaid' }))).toBe('Status: Approved unpaid');
});

const OWN = { current_status: 'pending', ineligible_reason: 'You cannot approve your own request.' };
it.each<[string, readonly JsonRecord[]]>([
  ['No requests in this list.', []],
  ['', [{ eligible: true }, OWN]],
  ['You cannot approve your own requests.', [OWN, OWN]],
  ['Already approved — go to Make payment', [{ current_status: 'authorised' }, { current_status: 'paid' }]],
  [
    'Needs HR approval',
    [{ current_status: 'pending', ineligible_reason: ' Needs HR approval ' }, { payment_state: 'paid' }],
  ],
  ['You cannot approve these requests.', [OWN, { current_status: 'pending', ineligible_reason: 'Closed' }]],
  ['Nothing here is awaiting your approval.', [{ current_status: 'rejected' }]],
])('says why nothing can be selected: %s', (copy, rows) => {
  expect(approvalEmptySelectionCopy(rows.map((row) => item(row)))).toBe(copy);
});

it('lists a request once for each category, the sought one first, with what the owners’ list knows', () => {
  const rent = { id: 'b', requester_id: 'r2', purpose: 'Office rent', payout_details_required: true };
  const inbox = readApprovalInbox({
    categories: {
      all: [{ id: 'x' }],
      supplier_payment: [
        { id: 'a', purpose: 'Parent allowance', truck: 'T 12 TRK', current_status: 'paid' },
        rent,
        rent,
      ],
      owner_payout: [
        { ...rent, eligible: true },
        { id: 'c', purpose: 'QA test rent' },
      ],
    },
    counts: { all: 9, supplier_payment: 2, owner_payout: '1', diesel_fuel: 4 },
  });
  const payouts = readPayoutDetailsByRequest({
    items: [
      { id: 'b', payout_details_required: false, payout_destination_label: 'NMB', kind_label: 'Personal expense' },
    ],
  });
  const all: ApprovalInboxFilter = { category: 'all', search: '', kindFilter: '', includeQa: false, focusId: 'b' };
  const keys = (filter: Partial<ApprovalInboxFilter>) =>
    filterInboxItems(inbox, payouts, { ...all, ...filter }).map(({ key }) => key);
  expect(keys({})).toEqual(['supplier_payment:b', 'owner_payout:b', 'supplier_payment:a']);
  expect(keys({ kindFilter: 'rent', includeQa: true, category: 'owner_payout' })).toEqual([
    'owner_payout:b',
    'owner_payout:c',
  ]);
  expect(keys({ kindFilter: 'personal', category: 'owner_payout' })).toEqual(['owner_payout:b']);
  expect([' t 12 ', 'Paid'].flatMap((search) => keys({ search }))).toEqual([
    'supplier_payment:a',
    'supplier_payment:a',
  ]);
  const listed = filterInboxItems(inbox, payouts, all);
  expect(groupByRequester(listed).map(({ key, items }) => [key, items.length])).toEqual([
    ['r2', 2],
    ['unknown', 1],
  ]);
  expect(listed[0]).toMatchObject({ lacksPayoutDetails: false, payoutDestination: 'NMB' });
  expect(countRequestsInCategory(inbox, 'all')).toBe(7);
  // Request "b" is in two categories, but can only be approved in one. Request "a" can't be approved at all.
  expect(filterSelectedItems(listed, new Set(['a', 'b'])).map(({ key }) => key)).toEqual(['owner_payout:b']);
});

const WAITING = { current_status: 'waiting_approval', requested_amount: 25_001 };
const OVERSTAY = '/mileage/overstay/requests/1/decide';
const PAYOUT = '/truck-owner/payout-requests/1/decide';
it.each<[string, JsonRecord, readonly (readonly unknown[])[]]>([
  ['salary_advance', {}, []],
  [
    'salary_payment',
    { eligible: true },
    [
      ['Approve', '/hr/pay-requests/1/decide', 'approved'],
      ['Reject', '/hr/pay-requests/1/decide', 'rejected'],
    ],
  ],
  [
    'mileage_overstay',
    { eligible: true },
    [
      ['Approve', '/mileage/requests/1/decide', 'approved'],
      ['Reject', '/mileage/requests/1/decide', 'rejected'],
    ],
  ],
  [
    'mileage_overstay',
    { eligible: true, kind: 'overstay' },
    [
      ['Approve', OVERSTAY, 'approved'],
      ['Reject', OVERSTAY, 'rejected'],
    ],
  ],
  [
    'supplier_payment',
    { current_status: 'authorised' },
    [['Settle from supplier available funds', '/staff-expenses/payment-requests/1/settle']],
  ],
  ['supplier_payment', { current_status: 'authorised', payment_state: 'Processing' }, []],
  ['supplier_payment', { current_status: 'Waiting approval' }, []],
  [
    'owner_payout',
    WAITING,
    [
      ['Approve only', '/requests-approvals/approve-only'],
      ['Approve & Pay', '/requests-approvals/approve-and-pay-preview'],
      ['Reject', PAYOUT, 'reject'],
      ['Reduce 50%', PAYOUT, 'reduce', 12_501],
      ['Increase +100', PAYOUT, 'increase', 25_101],
    ],
  ],
])('offers for %s %j', (category, row, offered) => {
  const decisions = getAvailableDecisions(item(row, category)).map(({ label, path, body }) => {
    const { decision, amount } = body();
    return [label, path, decision, amount];
  });
  expect(decisions).toEqual(offered.map(([label, path, decision, amount]) => [label, path, decision, amount]));
});

it('records no payout of an owner who waits for it on an account, unless the user knows', () => {
  const form = {
    funding: 'owner_ledger',
    isLedgerConfirmed: false,
    supplier: { id: '', label: '' },
    account: { id: '', label: '' },
  } as const;
  expect(previewOnlyNotice(form, true)).toMatch(/will not pay the recipient/);
  expect([previewOnlyNotice(form, false), previewOnlyNotice({ ...form, isLedgerConfirmed: true }, true)]).toEqual([
    '',
    '',
  ]);
  expect(previewOnlyNotice({ ...form, funding: 'selcom_disbursement' }, false)).toMatch(/Preview only/);
});
