import type { JsonRecord } from '@/core/json/jsonRecord';

import { expenseRecordFromTripAction, partitionTripWorkspaceActions, presentTripAction } from './workspaceActions';

const ID = '0b9f4c1e-1111-4222-8333-444455556666';
const money = (amount: number) => `TZS ${amount}`;

it('sorts actions by what they are about: an expense is one whatever its kind', () => {
  const actions: readonly JsonRecord[] = [
    { kind: 'stale_gps', recordPath: 'expense:9' },
    { kind: 'unpaid_expense' },
    { kind: 'stale_gps' },
    { kind: 'missing_document' },
    { kind: 'call customer' },
  ];
  const { expenses, gps, documents, other } = partitionTripWorkspaceActions(actions);
  expect([expenses, gps, documents, other].map((group) => group.map((action) => actions.indexOf(action)))).toEqual([
    [0, 1],
    [2],
    [3],
    [4],
  ]);
});

it.each([
  [{ title: `Diesel · ${ID}`, amount: 0, status: 'unpaid', recordPath: 'expense:9' }, 'Diesel · TZS 0 · unpaid', '9'],
  [{ title: `From ${ID} to ${ID}` }, `From to ${ID}`, null],
  [{ kind: 'unpaid_expense', reason: 'Not paid', amount: '' }, 'Not paid', null],
  [{ recordPath: 'expense:' }, 'Action', null],
])('puts an action into one line: %j', (action, line, expenseId) => {
  expect(presentTripAction(action, 0, money)).toMatchObject({ line, expenseId });
});

it.each([
  [{ fundingSource: 'Puma' }, { supplier_name: 'Puma' }],
  [{ fundingKind: 'bank_account', fundingSource: 'CRDB' }, { account: { account_name: 'CRDB' } }],
])('tells who paid the expense of an action: %j', (action, fields) => {
  expect(expenseRecordFromTripAction(action)).toMatchObject(fields);
});
