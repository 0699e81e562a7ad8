/*
 * Runs small made-up fleets through `findComparableRoutes` and `reviewTripExpenses` together, and
 * compares only the titles of the findings. The samples share one way and differ in how many have
 * border charges, in status, in destination or in date.
 */
import { findComparableRoutes, reviewTripExpenses } from './expenseReview';

const WAY = { initial_location: 'Dar es Salaam', final_location: 'Lusaka', route_type: 'going' };
const CURRENT = { ...WAY, id: 'mine', status: 'open' };
const diesel = (litres: number, unit: string) => ({ expense_type_name: 'Diesel', item_number: litres, unit });
const cost = (expense_type_name: string) => ({ expense_type_name, item_number: 1 });

/** Creates `count` completed routes. The first `withBorder` of them have paid border charges. */
function peers(count: number, withBorder: number, change: object = {}) {
  // Ids start at 0 in each call, so two lists from this function overlap in their ids.
  return Array.from({ length: count }, (_, id) => ({
    route: { ...WAY, id, status: 'Closed', ...change },
    expenses: [diesel(1000, 'L'), ...(id < withBorder ? [cost('Boda charges')] : [])],
  }));
}

function titles(expenses: readonly object[], samples: ReturnType<typeof peers>) {
  const route = { route: CURRENT, expenses: expenses.map((expense) => ({ ...expense })) };
  return reviewTripExpenses(route, findComparableRoutes(samples)).findings.map(({ title }) => title);
}

// Four of five is exactly the 0.8 share, and three of five is 0.6. The peers' median is 1000
// litres, so the limit is 700: 400 + 299 = 699 is flagged, and 700 is not.
it.each([
  ['a cost that four of five have', [diesel(900, 'l')], peers(5, 4), ['Review border charges']],
  ['not one that three have', [diesel(900, 'l')], peers(5, 3), []],
  ['nor one that is recorded', [diesel(900, 'l'), cost('BORDER  charges')], peers(5, 5), []],
  ['fuel where others bought diesel', [cost('Fuel')], peers(5, 0), []],
  ['diesel that nobody recorded', [cost('Toll')], peers(5, 0), ['Review diesel']],
  ['little diesel', [diesel(400, 'litres'), diesel(299, '')], peers(5, 0), ['Review recorded diesel quantity']],
  ['enough diesel', [diesel(700, 'litres')], peers(5, 0), []],
  ['too few routes', [], peers(4, 4), []],
  ['routes under way', [], peers(5, 5, { status: 'open' }), []],
  ['another way', [], peers(5, 5, { final_location: 'Kigali' }), []],
])('reviews %s', (_what, expenses, samples, expected) => {
  expect(titles(expenses, samples)).toEqual(expected);
});

it('rests on the latest twenty routes, each counted once', () => {
  const latest = peers(20, 0, { end_date: '2026-03-02' });
  // Ids 0 to 19 repeat those of the latest routes and are dropped. Ids 20 to 39 remain, but sort
  // behind the twenty that count.
  const older = peers(40, 40, { end_date: '2026-01-02' });
  expect(titles([diesel(900, 'l')], [...latest, ...latest, ...older])).toEqual([]);
});
