import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { AuthContext } from '@/core/session/useAuth';
import { findKindsForEndpoint } from '@/resource-list/engine/findKindsForEndpoint';
import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { HeaderParts } from '@/resource-list/frame/HeaderParts';
import { RowCard } from '@/resource-list/frame/RowCard';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests } from '../../test/platform/httpTransport';
import { signedIn } from '../../test/sessions';
import { recordKinds } from './recordKinds';

const ROW = {
  id: '6f1c2d3e-0000-4000-8000-000000000001',
  name: 'Nyota',
  supplier_name: 'Nyota',
  status: 'active',
  total_amount: 500,
  unpaid_amount: 500,
  amount: 500,
  supplier_id: 's1',
  currency: 'TZS',
  transactions: [{ id: 'p1', amount_paid: 100, payment_date: '2026-03-05' }],
};

// The first run compiles the code of each list during its test.
jest.setTimeout(240_000);
beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ url }) => ({ data: { success: true, data: url.includes(ROW.id) ? ROW : [ROW] } }));
});
afterEach(closeTestLists);

/** Names of all buttons above a list and on the card of an opened record. */
async function buttonsFor(role: string, endpoint: string): Promise<readonly string[]> {
  const list = openTestList({ endpoint, role, kinds: await findKindsForEndpoint(recordKinds, endpoint).load() });
  render(
    <AuthContext value={signedIn(role)}>
      <OpenListContext value={list}>
        <HeaderParts place="quickActions" />
        <HeaderParts place="heading" />
        <HeaderParts place="createForm" />
        <HeaderParts place="panels" />
        <RowCard row={ROW} />
      </OpenListContext>
    </AuthContext>,
  );
  for (const name of ['More', /^(View )?Details$/]) {
    await act(() => jest.advanceTimersByTimeAsync(300));
    const [first] = screen.queryAllByRole('button', { name });
    if (first) fireEvent.press(first);
  }
  await act(() => jest.advanceTimersByTimeAsync(300));
  const names = screen
    .queryAllByRole('button')
    .map(({ props }) => String(props['aria-label'] ?? props.accessibilityLabel));
  screen.unmount();
  return names;
}

interface Changes {
  /** Buttons for every role that may change records. */
  readonly all?: readonly string[];
  /** Buttons that clerks don't have. */
  readonly corrections?: readonly string[];
  /** Buttons that neither clerks nor managers have. */
  readonly deletions?: readonly string[];
}

it.each<readonly [endpoint: string, changes: Changes]>([
  [
    '/suppliers',
    {
      all: ['+ Ongeza msambazaji / Add supplier', 'Deactivate (zima)', 'Sync balance', 'Add balance', 'Pay orders'],
      corrections: ['Edit supplier'],
      deletions: ['Delete supplier (futa)'],
    },
  ],
  ['/users', { deletions: ['+ Create user', 'Edit user', 'Set password', 'Deactivate'] }],
  [
    '/customers',
    {
      all: ['+ Create customer', 'Deactivate Customer'],
      corrections: ['Edit Customer'],
      deletions: ['Delete Customer'],
    },
  ],
  [
    '/personal-expenses',
    { all: ['+ Ongeza Personal Expense'], corrections: ['Hariri Personal Expense'], deletions: ['Delete'] },
  ],
  ['/balance-transfer', { all: ['+ Create Balance Transfer', 'Edit', 'Delete'] }],
  [
    '/cash-deposit',
    { all: ['+ Create Cash Deposit', 'Toggle Status'], corrections: ['Edit Cash Deposit'], deletions: ['Delete'] },
  ],
  [
    '/bank-accounts',
    {
      all: ['Deposit', 'Withdraw', 'Transfer'],
      corrections: ['+ Add Bank Details', 'Edit Bank Details', 'Toggle Status'],
      deletions: ['Delete'],
    },
  ],
  ['/registration-names', { all: ['+ Create Records'], corrections: ['Edit Records'], deletions: ['Delete'] }],
  [
    '/stock-items',
    { all: ['+ Create Records', 'Toggle Status'], corrections: ['Edit Records'], deletions: ['Delete'] },
  ],
  [
    '/expenses',
    {
      all: ['+ Add expense'],
      corrections: ['Edit expense', 'Toggle Status'],
      deletions: ['Move expense', 'Delete expense'],
    },
  ],
  [
    '/monthly-expenses',
    { all: ['Add indirect expense', 'Record payment'], corrections: ['Edit'], deletions: ['Delete'] },
  ],
  [
    '/invoices',
    {
      all: [
        '+ Create invoice',
        'Pay',
        'Pay invoice',
        'Toggle Status',
        'Save submission',
        'Save follow-up',
        'Edit payment 1',
        'Delete payment 1',
      ],
      corrections: ['Edit Invoice'],
      deletions: ['Delete Invoice'],
    },
  ],
  ['/trucks', { all: ['+ Create truck', 'Activate', 'Edit owner & registration', 'Edit trailer', 'Deactivate'] }],
  [
    '/trailers',
    {
      all: ['+ Create trailer', 'Save trailer value'],
      corrections: ['Edit trailer'],
      deletions: ['Delete trailer'],
    },
  ],
  ['/stock-orders', { all: ['Unda agizo jipya la stock'], deletions: ['Delete'] }],
  [
    '/reports/tracking',
    { all: ['Update position', 'Add border', 'Save Loading start', 'Update Stage', 'Start Route', 'Close Route'] },
  ],
])(
  '%s offers nobody what the role may not change',
  async (endpoint, { all = [], corrections = [], deletions = [] }) => {
    const changes = [...all, ...corrections, ...deletions];
    const offered = async (role: string) => {
      const buttons = await buttonsFor(role, endpoint);
      return changes.filter((name) => buttons.includes(name));
    };
    expect(await offered('Admin')).toEqual(changes);
    expect(await offered('Management')).toEqual([...all, ...corrections]);
    expect(await offered('Clerk')).toEqual(all);
    expect(await offered('Viewer')).toEqual([]);
  },
);

it('who only submits invoices is offered nothing else about them', async () => {
  const buttons = await buttonsFor('Invoice Submission', '/invoices');
  expect(buttons).toEqual(expect.arrayContaining(['Save submission', 'Save follow-up']));
  const refused = ['+ Create invoice', 'Pay', 'Pay invoice', 'Toggle Status', 'Edit Invoice', 'Delete Invoice'];
  expect(refused.filter((name) => buttons.includes(name))).toEqual([]);
});
