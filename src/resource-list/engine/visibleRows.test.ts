import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { answerRequests } from '../../../test/platform/httpTransport';
import { loadStateSlice } from './loadStateSlice';
import { viewStateSlice } from './viewStateSlice';

beforeAll(() => jest.useFakeTimers({ now: new Date(2026, 2, 18, 12) }));
afterEach(closeTestLists);

const day = (month: number, date: number) => new Date(2026, month - 1, date, 9).toISOString();

/** A list with these rows, as if the server had sent them. */
function listOf(rows: readonly Row[], options: Parameters<typeof openTestList>[0]) {
  answerRequests(() => new Promise(() => {}));
  const list = openTestList(options);
  list.write(loadStateSlice, { rows, loading: null });
  return list;
}

const ids = (rows: readonly Row[]) => rows.map(({ id }) => id);

it('puts the newest first, and rows of one time by title', () => {
  const rows = [
    { id: 'a', name: 'Zuberi', created_at: day(3, 1) },
    { id: 'b', name: 'Amina', created_at: day(3, 1) },
    { id: 'c', name: 'Juma', date: day(3, 2) },
  ];
  expect(ids(listOf(rows, { endpoint: '/employees' }).rows('visible'))).toEqual(['c', 'b', 'a']);
});

it('keeps to the record that the list was opened for, until a search adds its hits', () => {
  const rows = [
    { id: 'A1', name: 'Juma' },
    { id: 'b2', name: 'Amina' },
    { id: 'c3', name: 'Asha' },
  ];
  const list = listOf(rows, { endpoint: '/employees', focusId: ' a1 ' });
  expect(ids(list.rows('visible'))).toEqual(['A1']);
  list.write(viewStateSlice, { query: 'ami' });
  expect(ids(list.rows('visible'))).toEqual(['b2', 'A1']);
  list.change({ focusId: 'c3' });
  expect(ids(list.rows('visible'))).toEqual(['c3']);
});

it.each([
  [{ mode: 'today' }, ['next month', 'today']],
  [{ mode: 'month' }, ['next month', 'today', 'this month']],
  [{ mode: 'range', from: '2026-02-01', to: '2026-03-02' }, ['this month', 'last month']],
  [{ mode: 'range', from: '', to: '2026-02-28' }, ['last month']],
  [
    { mode: 'range', from: '2026-03-02', to: '2026-02-01' },
    ['next month', 'today', 'this month', 'last month', 'undated'],
  ],
  [{ mode: 'range' }, ['next month', 'today', 'this month', 'last month', 'undated']],
] as const)('filters a money list by %j', (filter, shown) => {
  const rows = [
    { id: 'undated' },
    { id: 'last month', date: day(2, 10) },
    { id: 'this month', date: day(3, 2) },
    { id: 'today', date: day(3, 18) },
    { id: 'next month', date: day(4, 1) },
  ];
  const list = listOf(rows, { endpoint: '/transactions' });
  list.write(viewStateSlice, { listDateFilter: { from: '', to: '', ...filter } });
  expect(ids(list.rows('visible'))).toEqual(shown);

  const suppliers = listOf(rows, { endpoint: '/suppliers' });
  suppliers.write(viewStateSlice, { listDateFilter: { from: '', to: '', ...filter } });
  expect(suppliers.rows('visible')).toHaveLength(rows.length);
});

it('runs a stage again only when its own values change, and keeps a list that comes out the same', () => {
  const filter = jest.fn((rows: readonly Row[]) => rows.filter(({ id }) => id !== 2));
  const kind: RecordKind = {
    rows: { getInputs: (list) => ({ mode: list.read(viewStateSlice).viewMode }), filter },
  };
  const list = listOf([{ id: 1 }, { id: 2 }], { endpoint: '/stocks', kinds: [kind] });
  const before = list.rows('visible');
  list.write(viewStateSlice, { expandedRows: { 1: true } });
  expect([list.rows('visible') === before, filter.mock.calls.length]).toEqual([true, 1]);
  list.write(viewStateSlice, { viewMode: 'compact' });
  expect([list.rows('visible') === before, filter.mock.calls.length]).toEqual([true, 2]);
});
