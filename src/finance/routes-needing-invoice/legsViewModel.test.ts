import type { JsonRecord } from '@/core/json/jsonRecord';
import { invalidateRoutesWithoutInvoiceCache } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { filterUnbilledLegs, readUnbilledLegs } from '@/records/invoices/route-invoices/unbilledLeg';

import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createLegsViewModel } from './legsViewModel';

const LEGS = [
  {
    id: 'a',
    truck_registration_number: 'T 123 ABC',
    start_date: '2026-03-01',
    customer_name: 'Beta',
    route_type: 'going',
  },
  { uuid: 'b', truck_registration_number: 'T900XYZ', start_date: '2026-03-05', customer: { customer_name: 'Zuta' } },
];
const BUSY: Answer = { status: 429, data: { message: 'Too many requests' }, headers: { 'retry-after': '0' } };
const MINUTE = 60_000;

beforeAll(() => jest.useFakeTimers());
beforeEach(invalidateRoutesWithoutInvoiceCache);

function serve(answer: Answer, expenses: readonly JsonRecord[] = []) {
  answerRequests(({ url }) => (url.includes('/expenses') ? { data: { data: { items: expenses } } } : answer));
}

const asked = () => sentRequests.filter(({ url }) => url.includes('/routes/without-invoice')).length;
const settle = async (run: Promise<unknown>) => {
  await jest.advanceTimersByTimeAsync(20_000);
  await run;
};

it('shows the newest legs first, with what they have cost', async () => {
  serve({ data: LEGS }, [
    { route_id: 'b', total_amount: '1,000' },
    { route: { id: 'b' }, amount: 5 },
    { route_id: 'x', amount: 9 },
  ]);
  const { store, visit } = createLegsViewModel();
  await settle(visit('t'));
  const { legs, expenses, isLoaded } = store.getState();
  expect([legs.map(({ id }) => id), isLoaded]).toEqual([['b', 'a'], true]);
  expect([...expenses]).toEqual([
    ['b', { total: 1005, count: 2 }],
    ['a', { total: 0, count: 0 }],
  ]);
});

it.each([
  ['from a month before the oldest route', LEGS, '?from=2026-01-30'],
  ['from all days if a route has no date', [...LEGS, { id: 'c' }], ''],
])('loads the expenses %s', async (_case, legs, query) => {
  serve({ data: legs });
  await settle(createLegsViewModel().visit('t'));
  expect(sentRequests.map(({ url }) => url)).toContain(`/reports/expenses${query}`);
});

it('keeps the expenses if they fail to load again', async () => {
  serve({ data: LEGS }, [{ route_id: 'b', amount: 5 }]);
  const { store, visit, reload } = createLegsViewModel();
  await settle(visit('t'));
  answerRequests(({ url }) => (url.includes('/expenses') ? { status: 400 } : { data: LEGS }));
  await settle(reload('t'));
  expect(store.getState()).toMatchObject({ isLoadingExpenses: false });
  expect(store.getState().expenses.get('b')).toEqual({ total: 5, count: 1 });
});

it('asks together with others, again when it is asked to, and when legs were billed', async () => {
  serve({ data: LEGS });
  const { store, visit, reload, billed } = createLegsViewModel();
  await visit('t');
  await settle(visit('t'));
  expect(asked()).toBe(1);
  await settle(reload('t'));
  expect(asked()).toBe(2);
  await jest.advanceTimersByTimeAsync(2 * MINUTE);
  const late = visit('t');
  serve({ data: LEGS.slice(1) });
  await settle(Promise.all([late, billed('t', ['a'])]));
  expect(store.getState().legs.map(({ id }) => id)).toEqual(['b']);
});

it('leaves a busy server alone, and never takes that for an empty list', async () => {
  serve(BUSY);
  const first = createLegsViewModel();
  await settle(first.visit('t'));
  expect(first.store.getState()).toMatchObject({
    error: expect.stringMatching(/wait/),
    isLoaded: false,
    loading: null,
  });
  serve({ data: LEGS });
  const second = createLegsViewModel();
  await settle(second.visit('t'));
  expect(sentRequests).toHaveLength(0);
  expect(second.store.getState()).toMatchObject({ error: expect.stringMatching(/^Subiri/), isLoaded: false });
  await settle(second.reload('t'));
  expect(second.store.getState()).toMatchObject({ error: '', isLoaded: true });
});

it.each([
  ['', '123abc', ['a']],
  ['', 't 900', ['b']],
  ['GOING', '', ['a']],
  ['zu', 'T', ['b']],
  ['zu', '123', []],
])('finds the legs of customer %j and truck %j', (customer, truck, ids) => {
  expect(filterUnbilledLegs(readUnbilledLegs(LEGS), customer, truck).map(({ id }) => id)).toEqual(ids);
});
