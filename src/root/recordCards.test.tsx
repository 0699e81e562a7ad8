import { ready } from '@/core/actions/loaded';
import { supplierRollupSlice } from '@/finance/suppliers/list/supplierRollupSlice';
import { findKindsForEndpoint } from '@/resource-list/engine/findKindsForEndpoint';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { readCardHeader } from '@/resource-list/frame/readCardHeader';

import { closeTestLists, openTestList, type TestList } from '../../test/openTestList';
import { recordKinds } from './recordKinds';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

async function openCards(endpoint: string, role = 'Admin') {
  return openTestList({ endpoint, role, kinds: await findKindsForEndpoint(recordKinds, endpoint).load() });
}

const ID = '1a6bd2f5-978c-50a8-a312-5d972a5fd060';

it.each([
  [
    'facts of another line',
    '/routes',
    { trip_number: 7, truck_no: 'T 1', status: 'open', customer_name: 'Asas', route_type: 'going' },
    ['Trip 7\nT 1', 'Customer: Asas', 'Type: going'],
  ],
  [
    'no ids',
    '/stocks',
    { id: ID, item_id: ID, item_name: 'Air hose', in_stock: 4, total_used: 4 },
    ['Air hose · On hand now: 4', 'Lifetime issued (cumulative out): 4'],
  ],
  [
    'equal amounts that mean different things',
    '/reports/creditors',
    { name: 'Asas', balance_amount: 5, total_amount: 5, paid_amount: 5 },
    ['Asas', 'Balance: TZS 5', 'Paid: TZS 5', 'Total: TZS 5'],
  ],
  [
    'the amount, in its own currency',
    '/cash-deposit',
    { amount: 26, account: { account_name: 'Till', currency: 'USD' }, date: '2026-03-05' },
    ['Till', 'USD 26', '2026-03-05'],
  ],
  [
    'the amount that the list adds up',
    '/reports/route-expenses',
    { supplier_name: 'Asas', total_amount: 900 },
    ['Asas', 'TZS 900'],
  ],
  [
    'an invoice in its own currency',
    '/invoices',
    { invoice_number: 'A-1', currency: 'usd', total_amount: 2600, total_amount_usd: 1, unpaid_amount_usd: 1 },
    ['A-1', 'USD 1', 'Unpaid USD 1'],
  ],
])('says on a card once: %s', async (_what, endpoint, row, texts) => {
  const { primary, amountAfterPrimary, amountNote, lines, secondary, meta } = readCardHeader(
    await openCards(endpoint),
    row,
  );
  const figures = lines.map(({ label, value }) => `${label} ${value}`);
  expect([primary, amountAfterPrimary, amountNote, ...figures, secondary, meta].filter(Boolean)).toEqual(texts);
});

it('shows what people say in the colours of what the record says', async () => {
  const { status, rawStatus } = readCardHeader(await openCards('/trips'), { id: 1, trip_status: 'closed' });
  expect([status, rawStatus]).toEqual(['Completed', 'closed']);
});

function figures(list: TestList, row: object): string {
  const { lines } = readCardHeader(list, { ...row });
  return lines.flatMap(({ value }) => value ?? []).join(' | ');
}

it('takes no unknown figure of a truck for zero', async () => {
  const list = await openCards('/trucks');
  const waiting = { id: 1, open_trip_count: 2 };
  expect(figures(list, waiting)).toBe('number was not stored | Loading | Loading | Loading | Loading | Loading');
  list.write(loadStateSlice, { loading: null });
  expect(figures(list, waiting)).toMatch(/^number was not stored( \| Unavailable){5}$/);
  expect(
    figures(list, { isOnTrip: 1, total_truck_invoice: 10, total_truck_expenses: '4', total_truck_monthly_indirect: 7 }),
  ).toBe('yes | TZS 4 | TZS 7 | TZS 11 | TZS 10 | TZS -1');
});

it('says what must be deposited for a supplier once the sums are there', async () => {
  const list = await openCards('/suppliers');
  const supplier = { id: 's', available_amount: '1,000' };
  expect(figures(list, supplier)).toBe('— | — | TZS 1,000');
  const rollups = new Map([['s', { total: 0, paid: 0, unpaid: 1500 }]]);
  list.write(supplierRollupSlice, { supplierExpenseRollups: ready(rollups) });
  expect(figures(list, supplier)).toBe('TZS 1,500 | TZS 500 | TZS 1,000');
  expect(figures(list, { ...supplier, available_amount: 9000 })).toBe('TZS 1,500 | TZS 0 | TZS 9,000');
  expect(figures(list, { id: 'other' })).toBe('TZS 0 | — | —');
});
