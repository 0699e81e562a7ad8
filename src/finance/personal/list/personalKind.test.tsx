import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';

import { personalKind } from './personalKind';
import { personalSlice } from './personalSlice';

const ROWS = [
  { id: 1, owner_id: 'A', created_at: '2026-03-02T10:00:00' },
  { id: 2, owner_id: 'a', created_at: '2026-02-02T10:00:00' },
  { id: 3, owner_id: 'b', created_at: '2026-03-02T10:00:00' },
];
const paging = { matched: 75, complete: false, totals: { tzs: 9, usd: 0 } };

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const settle = (ms = 1000) => jest.advanceTimersByTimeAsync(ms);
const queries = () => sentRequests.map(({ url }) => url.split('?')[1]);

it('opens with the owner that it was opened for, and loads more of the same', async () => {
  answerRequests(() => ({ data: { data: { items: ROWS, paging } } }));
  const list = openTestList({
    endpoint: '/personal-revenues',
    kinds: [personalKind],
    initialPersonalOwnerFilterId: ' A ',
  });
  await settle();
  expect(list.read(personalSlice).personalOwnerFilterLabel).toBe('A');
  expect(list.read(loadStateSlice)).toMatchObject({ loadedCount: 3, hasMore: true, paging: { matched: 75 } });
  answerRequests(() => ({ data: { data: { items: [{ id: 3 }, { id: 4 }], paging: { ...paging, complete: true } } } }));
  await list.loadMore();
  expect([queries(), list.rows('loaded').length]).toEqual([['limit=80&offset=3&owner_id=A'], 4]);
  expect(list.read(loadStateSlice)).toMatchObject({ loadedCount: 5, hasMore: false });
});

it('filters what is on screen itself while the server cannot be reached', async () => {
  answerRequests(() => ({ data: { data: { items: ROWS, paging } } }));
  const list = openTestList({ endpoint: '/personal-expenses', kinds: [personalKind] });
  await settle();
  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  list.write(personalSlice, { personalOwnerFilterId: 'a' });
  list.write(viewStateSlice, { listDateFilter: { mode: 'range', from: '2026-03-01', to: '' } });
  await settle(60_000);
  expect(list.rows('visible').map(({ id }) => id)).toEqual([1]);
  expect(list.read(loadStateSlice).loadError).toMatch(/Could not reach/);
});

it('keeps to the chosen owner while another name is typed, and apart from people of the same name', async () => {
  const asha = { full_name: 'Asha Juma', role_name: 'Truck Owner' };
  const owners = [
    { id: 'a', uuid: 'a2', ...asha },
    { id: 'b', ...asha },
  ];
  const records = [
    { id: 1, owner_id: 'a2' },
    { id: 2, owner_id: 'b' },
    { id: 3, owner_name: 'Asha Juma' },
  ];
  answerRequests(({ url }) => ({ data: { data: url.includes('/owners') ? owners : records } }));
  const list = openTestList({ endpoint: '/reports/personal-expenses', kinds: [personalKind] });
  await settle();
  list.write(personalSlice, { personalOwnerFilterId: 'a', personalOwnerFilterLabel: 'j' });
  expect(list.rows('visible').map(({ id }) => id)).toEqual([3, 1]);
});
