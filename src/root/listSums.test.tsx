import { act, render, screen } from '@testing-library/react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { findKindsForEndpoint } from '@/resource-list/engine/findKindsForEndpoint';
import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { buildShortExportContent } from '@/resource-list/exports/generalFiles';
import { ListSummary } from '@/resource-list/frame/ListSummary';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { answerRequests } from '../../test/platform/httpTransport';
import { recordKinds } from './recordKinds';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const part = (total: string, amount: number, paid: number) => ({
  [total]: amount,
  paid_amount: paid,
  unpaid_amount: amount - paid,
});
const HALF_PAID_COST = { ...part('total_amount', 900, 400), account: { currency: 'USD' } };
const INVOICES = [
  { invoice_type: 'tzs', ...part('total_amount', 5_000, 5_000) },
  { invoice_type: 'tzs', ...part('total_amount', 3_000, 1_000), total_amount_usd: 3_000, unpaid_amount_usd: 2_000 },
  { invoice_type: 'usd', ...part('total_amount', 26_000, 13_000), total_amount_usd: 10, unpaid_amount_usd: 5 },
  { invoice_type: 'usd', total_amount_usd: 7, paid_amount_usd: 3 },
];

it.each<[string, readonly JsonRecord[], string, readonly string[]]>([
  [
    '/invoices',
    INVOICES,
    'TZS 8,000 · USD 17 · unpaid TZS 2,000 · USD 9',
    ['TZS 5,000', 'TZS 3,000', 'USD 10', 'USD 7'],
  ],
  ['/reports/expenses', [HALF_PAID_COST], 'TZS 900 · unpaid TZS 500', ['TZS 900']],
  ['/reports/route-expenses', [HALF_PAID_COST], 'TZS 900 · unpaid TZS 500', ['TZS 900']],
  [
    '/monthly-expenses',
    [part('amount', 900, 400), part('amount', 50, 50)],
    'TZS 950 · unpaid TZS 500',
    ['TZS 900', 'TZS 50'],
  ],
  [
    '/expense-payments',
    [{ amount_paid: 400, ...part('total_amount', 900, 700) }, part('total_amount', 50, 30)],
    'TZS 430',
    ['TZS 400', 'TZS 30'],
  ],
  ['/monthly-expense-payments', [{ amount_paid: 400 }], 'TZS 400', ['TZS 400']],
  [
    '/reports/orders',
    [part('total_order_price', 900, 400), { ...part('total_order_price', 8, 0), currency: 'USD' }],
    'TZS 900 · USD 8 · unpaid TZS 500 · USD 8',
    ['TZS 900', 'USD 8'],
  ],
  [
    '/reports/debtors',
    [
      { ...part('total_amount', 900, 400), unpaid_amount_usd: 70 },
      { ...part('total_amount', 0, 0), unpaid_amount_usd: 9 },
    ],
    'TZS 500 · USD 79',
    ['TZS 500 · USD 70', 'USD 9'],
  ],
  ['/reports/creditors', [{ total_amount: 900, paid_amount: 400, balance_amount: 500 }], 'TZS 500', ['TZS 500']],
  [
    '/supplier-balances',
    [
      { total_amount: 900, available_amount: 400, available_amount_usd: 70 },
      { total_amount: 50, available_amount: 0 },
    ],
    'TZS 400 · USD 70',
    ['TZS 400 · USD 70', 'TZS 0'],
  ],
  [
    '/transactions',
    [{ amount: 5_000 }, { amount: 200, account_currency: 'USD' }, {}],
    'TZS 5,000 · USD 200',
    ['TZS 5,000', 'USD 200', ''],
  ],
  [
    '/reports/expenses',
    [{ total_amount: 900 }, { total_amount: 'see receipt' }, { total_amount: '-' }],
    "TZS 900 · unpaid TZS 900 · 1 amount can't be read",
    ['TZS 900', '', ''],
  ],
])('sums up %s, on the screen and in files', async (endpoint, records, sum, amounts) => {
  const rows = records.map((record, at) => ({ id: `${at}`, ...record }));
  answerRequests(() => ({ data: { data: rows } }));
  const list = openTestList({ endpoint, kinds: await findKindsForEndpoint(recordKinds, endpoint).load() });
  render(
    <OpenListContext value={list}>
      <ListSummary />
    </OpenListContext>,
  );
  await act(() => jest.advanceTimersByTimeAsync(5_000));
  screen.getByText(`Total Amount: ${sum}`);

  const file = buildShortExportContent(list, rows);
  await jest.advanceTimersByTimeAsync(1_000);
  const [, table] = (await file).tables;
  expect(table?.rows.slice(1).map((row) => row.at(-1))).toMatchObject(amounts.map((text) => (text ? { text } : null)));
});

it.each(['/suppliers', '/bank-accounts'])('shows no sums of %s if rows are missing', async (endpoint) => {
  answerRequests(() => ({ data: { items: [{ id: 1, amount: 900 }], has_more: true } }));
  const list = openTestList({ endpoint, kinds: await findKindsForEndpoint(recordKinds, endpoint).load() });
  render(
    <OpenListContext value={list}>
      <ListSummary />
    </OpenListContext>,
  );
  await act(() => jest.advanceTimersByTimeAsync(5_000));
  screen.getByText('Records: 1+');
  expect(screen.queryByText(/TZS|Total/)).toBeNull();
});
