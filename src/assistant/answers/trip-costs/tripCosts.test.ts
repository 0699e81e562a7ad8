/*
 * Runs raw cost rows through readTripCost and groupExpensesByRoute, then checks what the detectors
 * make of the groups. Unless a row overrides them, the helpers give all costs the same day and the
 * same two places, so the routes become each other's peers.
 */
import {
  compareRouteWithPeers,
  findDuplicateExpenses,
  findDuplicatePayments,
  findFuelAnomalies,
} from './costDetectors';
import { corridorNormalTypes, groupExpensesByRoute } from './routeGroups';
import { readTripCost } from './tripCost';

const cost = (route_id: string, expense_type: string, total_amount: number | string, more = {}) =>
  readTripCost({
    route_id,
    expense_type,
    total_amount,
    expense_date: '2026-03-01',
    initial_location: 'Dar es Salaam',
    final_location: 'Lusaka',
    ...more,
  });
const diesel = (route: string, item_number: number, expense_date = '2026-03-01') =>
  cost(route, 'Fuel - Diesel', item_number * 3000, { item_number, expense_date });

test('amounts count as the server writes them, and a route back is another road', async () => {
  // The first two costs share the key "millage" and add up to 1,250,000, although one amount is
  // text. An item_number of 0 makes the litres come from `quantity`.
  const groups = await groupExpensesByRoute([
    cost('1', 'Mileage allowance', '1,200,000'),
    cost('1', 'Millage', 50_000),
    cost('1', 'mafuta', 900_000, { item_number: 0, quantity: 300 }),
    cost('2', 'Border fuel (Tunduma)', 5, { initial_location: 'Lusaka', final_location: 'Dar es Salaam' }),
  ]);
  expect(groups.get('1')).toMatchObject({ total: 2_150_000, dieselLitres: 300, corridor: 'dar es salaam|lusaka' });
  // The label is the first spelling met, and later ones only add to the amount.
  expect([...(groups.get('1')?.byType ?? [])]).toEqual([
    ['millage', { label: 'Mileage allowance', amount: 1_250_000 }],
    ['diesel', { label: 'mafuta', amount: 900_000 }],
  ]);
  expect(groups.get('2')?.corridor).toBe('lusaka|dar es salaam');
});

test('a route is held against the others of its road, never against itself', async () => {
  const litres = [400, 500, 600, 700];
  const groups = await groupExpensesByRoute(litres.map((amount) => diesel(`r${amount}`, amount)));
  // Without itself, 700 is held against 400, 500 and 600: median 500, ratio 1.4. Counted in, it
  // would raise the median to 550 and fall to 1.27, below the limit.
  expect(findFuelAnomalies(groups, { sinceIso: '2026-02-01' })).toMatchObject([{ litres: 700, peerMedian: 500 }]);
  expect(findFuelAnomalies(groups, { sinceIso: '2026-03-02' })).toEqual([]);
  // Each of the four routes has only three peers.
  expect(findFuelAnomalies(groups, { sinceIso: '', minPeers: 4 })).toEqual([]);
});

test('what most routes of a road have is usual, also when the route that is asked about has it', async () => {
  const groups = await groupExpensesByRoute([
    ...['1', '2', '3', '4'].flatMap((route) => [cost(route, 'Diesel', 3_000_000), cost(route, 'Border fee', 400_000)]),
    cost('4', 'Escort', 900_000),
    cost('5', 'Diesel', 6_000_000),
  ]);
  // Route 5 has a single type of cost and so can't show what is usual. That leaves routes 1 to 3
  // as peers, and none of them has an escort.
  expect([...corridorNormalTypes(groups, 'dar es salaam|lusaka', '4').keys()]).toEqual(['diesel', 'border']);
  expect(corridorNormalTypes(groups, 'dar es salaam|lusaka', '4', { minPeers: 4 }).size).toBe(0);
  // Here route 4 is a peer too. 6,000,000 is over 1.5 times the median of 3,000,000.
  expect(compareRouteWithPeers(groups, '5')).toMatchObject({
    peers: 4,
    lines: [{ label: 'Diesel', median: 3_000_000, flag: 'high' }],
    missing: ['Border fee'],
  });
  expect(compareRouteWithPeers(groups, '4')?.lines.find(({ label }) => label === 'Escort')?.flag).toBe('extra');
});

test('the same cost or payment twice on a day is told once, in its currency', async () => {
  // Case, the trailing space and the 0.4 don't matter, but the other route does.
  const twice = [cost('1', 'Parking', 150_000.4), cost('1', 'parking ', 150_000), cost('2', 'Parking', 150_000)];
  expect(findDuplicateExpenses(twice)).toMatchObject([{ count: 2, amount: 150_000 }]);
  const paid = { invoice_id: '7', invoice_number: 'INV-7', payment_date: '2026-03-05T08:00:00Z' };
  const payments = [
    { ...paid, amount_paid: 0, amount_paid_usd: '1,500' },
    { ...paid, amount_paid: null, amount_paid_usd: 1500 },
    { ...paid, amount_paid: 1500 },
    { ...paid, amount_paid: 1500, payment_date: '2026-03-06' },
  ];
  // 0 and null shillings both lead to the dollar amount, so the first two match. The other two are
  // in shillings and on different days, so they pair with nothing.
  expect(findDuplicatePayments(payments, '2026-03-01').map(({ count, sample }) => [count, sample.currency])).toEqual([
    [2, 'USD'],
  ]);
});
