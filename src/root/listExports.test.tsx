import { changeSupplierFilter } from '@/finance/suppliers/payments/payFilter';
import { selectedPayRows } from '@/finance/suppliers/payments/paySelection';
import { selectAllMatchingUnpaidExpenses } from '@/finance/suppliers/payments/selectMatching';
import { ALL_MODULES } from '@/navigation/modules/registry';
import type { OpenList } from '@/resource-list/contract/openList';
import { readEndpointFlags } from '@/resource-list/engine/endpointFlags';
import { findKindsForEndpoint } from '@/resource-list/engine/findKindsForEndpoint';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { findListExports } from '@/resource-list/exports/runExport';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests } from '../../test/platform/httpTransport';
import { recordKinds } from './recordKinds';

beforeAll(() => jest.useFakeTimers({ now: new Date(2026, 2, 18, 12) }));
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

/** A record for every kind of list, with `id` as its name. It was entered on one day and belongs to another. */
function record(id: string, entered: string, day: string) {
  const texts = ['name', 'full_name', 'supplier_name', 'customer_name', 'description', 'registration_number', 'title'];
  const dates = ['expense_date', 'invoice_date', 'payment_date', 'tracking_date'];
  return {
    id,
    ...Object.fromEntries(texts.map((field) => [field, id])),
    ...Object.fromEntries(dates.map((field) => [field, day])),
    invoice_number: id,
    order_number: id,
    supplier_id: id,
    created_at: `${entered}T09:00:00Z`,
    total_amount: 500,
    amount: 500,
    unpaid_amount: 500,
    status: 'open',
  };
}

const ROWS = [
  { ...record('Lately', '2026-02-02', '2026-03-18'), date: '2026-03-18' },
  { ...record('Earlier', '2026-03-18', '2026-02-02'), date: '2026-02-02' },
];

/** Answers like the server: one row per page, filtered by the supplier, the search and the date in the request. */
function answer(url: string) {
  const [, supplier = ''] = /\/suppliers\/(\w+)/.exec(url) ?? [];
  const query = new URL(url, 'http://api.test').searchParams;
  const matching = ROWS.filter(
    ({ id, date }) =>
      date >= (query.get('from') ?? '') &&
      id.includes(supplier) &&
      id.toLowerCase().includes((query.get('search') ?? query.get('q') ?? '').toLowerCase()),
  );
  if (!query.has('limit')) return { data: { data: matching } };
  const offset = Number(query.get('offset'));
  const items = matching.slice(offset, offset + 1);
  const paging = { matched: matching.length, complete: offset + 1 >= matching.length, limit: 1, offset };
  return { data: { data: { items, paging } } };
}

const fittingKinds = (endpoint: string) =>
  recordKinds.filter(({ matchesEndpoint }) => matchesEndpoint(readEndpointFlags(endpoint))).map(({ id }) => id);

/**
 * One endpoint for each combination of record kinds, because lists with the same kinds behave alike. Key figures aren't
 * records.
 */
const endpoints = [
  ...new Map(ALL_MODULES.map(({ endpoint }) => [fittingKinds(endpoint).join(), endpoint])).entries(),
].flatMap(([kinds, endpoint]) => (kinds === 'figures' ? [] : endpoint));

const NARROWINGS: Readonly<Record<string, (list: OpenList) => void>> = {
  dates: (list) => list.write(viewStateSlice, { listDateFilter: { mode: 'today', from: '', to: '' } }),
  search: (list) => list.write(viewStateSlice, { query: 'lately' }),
  supplier: (list) => changeSupplierFilter(list, 'Lately', 'Lately'),
};

const isExpenseList = (endpoint: string) => readEndpointFlags(endpoint).isExpenseLikeEndpoint;
const cases = Object.keys(NARROWINGS).flatMap((how) =>
  endpoints.filter((endpoint) => how !== 'supplier' || isExpenseList(endpoint)).map((endpoint) => [endpoint, how]),
);

/** Waits for work that pauses for taps. The fake clock has to move on for that. */
async function settled<T>(work: T | Promise<T>): Promise<T> {
  let isDone = false;
  const result = Promise.resolve(work).finally(() => {
    isDone = true;
  });
  while (!isDone) await jest.advanceTimersByTimeAsync(100);
  return result;
}

it.each(cases)('gives of %s, narrowed by %s, what it shows to files and payments', async (endpoint = '', how = '') => {
  answerRequests(({ url }) => answer(url));
  const kinds = await findKindsForEndpoint(recordKinds, endpoint).load();
  const list = openTestList({ endpoint, kinds });
  await jest.advanceTimersByTimeAsync(5_000);
  NARROWINGS[how]?.(list);
  await jest.advanceTimersByTimeAsync(5_000);
  await settled(list.loadMore());
  const shown = list.rows('visible').map(({ id }) => id);
  expect(shown).toContain('Lately');

  for (const wanted of findListExports(list)) {
    const content = await settled(wanted.buildContent(list));
    // Skips files that this test can't read, and the sales by registration name, which don't list records.
    if ('share' in content || 'refusal' in content || wanted.label?.includes('sales')) continue;
    const text = JSON.stringify(content);
    expect([wanted.format, ...ROWS.map(({ id }) => text.includes(id))]).toEqual([
      wanted.format,
      ...ROWS.map(({ id }) => shown.includes(id)),
    ]);
  }

  if (!isExpenseList(endpoint)) return;
  await settled(selectAllMatchingUnpaidExpenses(list));
  expect(selectedPayRows(list).map(({ id }) => id)).toEqual(shown);
});
