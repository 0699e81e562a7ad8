import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { expenseExports } from './expenseExports';
import { expenseRows } from './expenseRows';
import { expenseSource } from './expenseSource';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const march = {
  truck_no: 'T 1',
  expense_type: 'Diesel',
  item_number: 250.5,
  total_amount: 100_000,
  paid_amount: 40_000,
};
const EXPENSES = [
  { ...march, id: 1, expense_date: '2026-03-05' },
  {
    id: 2,
    expense_date: '2026-03-06',
    expense_type: 'Toll',
    total_amount: 5000,
    unpaid_amount: -3000,
    paid_amount: 8000,
  },
  { id: 3, expense_date: '2026-04-01', total_amount: 7 },
  { id: 4, expense_date: '2026-03-07', description: 'QA simulation test', total_amount: 8 },
];

it('exports every expense that matches, as the list filters them, with their sums', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ url }) => {
    const query = new URL(url, 'http://api.test').searchParams;
    const [from, size] = [Number(query.get('offset')), Number(query.get('limit'))];
    const items = EXPENSES.slice(from, from + Math.min(size, 2));
    const paging = { matched: 4, complete: from + items.length >= 4, returned: items.length, offset: from };
    return { data: { data: url.includes('/expenses') ? { items, paging } : [] } };
  });
  const list = openTestList({
    endpoint: '/expenses',
    title: 'Route costs',
    kinds: [{ source: () => expenseSource, rows: expenseRows }],
  });
  await jest.advanceTimersByTimeAsync(1000);
  list.write(viewStateSlice, { listDateFilter: { mode: 'range', from: '2026-03-01', to: '2026-03-31' } });
  const csv = expenseExports.find(({ format }) => format === 'csv');
  const content = await csv?.buildContent(list);
  const lines = content && 'csv' in content ? content.csv.replaceAll('"', '').split('\n') : [];
  expect(lines.slice(6, 9)).toEqual(['Scope,all matching (2)', 'Rows in this file,2', 'Matching in this filter,2']);
  expect(lines.slice(10)).toEqual([
    'Toll,—,—,—,—,2026-03-06,—,—,5000,8000,0,,—,3000',
    'Diesel,—,—,T 1,—,2026-03-05,250.5,399,100000,40000,60000,,—,0',
    'TOTAL,,,,,,,,105000,48000,60000,,,3000',
  ]);
});
