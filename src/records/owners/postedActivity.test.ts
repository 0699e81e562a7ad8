/*
 * Runs the loader of posted activity against canned answers, from the requests to the totals. The
 * first test covers filtering, order, labels and currencies when everything loads, the second what
 * happens to the totals when one path fails.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { fetchTruckOwnerPostedActivity, formatPostedAmount, postedActivityTotals } from './postedActivity';

beforeEach(() => setBuildConfig({ settings: {} }));

/**
 * Truck 2 has no monthly expenses here, and truck 1 has an invoice with dollars only.
 */
const ANSWERS: Readonly<Record<string, readonly object[]>> = {
  '/trucks/owner/all/7': [{ id: 1 }, { id: 2 }],
  '/personal-revenues/person/7': [
    { revenue_date: '2025-03-31T22:00:00Z', amount: 100, description: 'Rent' },
    { revenue_date: '2025-04-01', amount: 9 },
    { amount: 40, currency: 'USD' },
  ],
  '/personal-expenses/person/7': [{ date: '2025-03-31', amount: '40' }],
  '/reports/expenses': [{ expense_date: '2025-03-31', total_amount: 7, initial_location: 'Dar es Salaam' }],
  '/monthly-expenses/trucks/1': [{ expense_date: '2025-03-31', amount: 3 }],
  '/invoices/trucks/1': [{ invoice_date: '2025-03-31', total_amount: null, total_amount_usd: 500, status: 'open' }],
  '/invoices/trucks/2': [
    { invoice_date: '2025-03-30', total_amount: 1000, route_number: 7, route_from: 'A', route_to: 'B' },
  ],
};

/**
 * The chosen path answers with 403. Paths without an entry in `ANSWERS` give an empty list, which
 * isn't a failure.
 */
function answer(failing = '') {
  answerRequests(({ url }) => {
    // The prefix is cut off and the query ignored, so that the keys above match.
    const path = new URL(url, 'http://server').pathname.replace('/api', '');
    return path === failing ? { status: 403 } : { data: { success: true, data: ANSWERS[path] ?? [] } };
  });
  return fetchTruckOwnerPostedActivity('token', '7', { from: '2025-03-01', to: '2025-03-31' });
}

it('gathers what was posted in some days, where dollars are added to no shillings', async () => {
  const activity = await answer();
  // The revenue of 1 April is outside the period and is gone, while the one without a date stays
  // and comes last. Rows of the same day are in descending order of their kind.
  expect(activity.rows.map((row) => [row.date, row.type, formatPostedAmount(row), row.route])).toEqual([
    ['2025-03-31', 'Personal revenue', '100.00', '—'],
    ['2025-03-31', 'Personal expense', '40.00', '—'],
    ['2025-03-31', 'Monthly / indirect', '3.00', '—'],
    ['2025-03-31', 'Invoice (open)', 'USD 500.00', '—'],
    ['2025-03-31', 'Route expense', '7.00', 'Dar es Salaam'],
    ['2025-03-30', 'Invoice', '1,000.00', '7 · A → B'],
    ['—', 'Personal revenue', 'USD 40.00', '—'],
  ]);
  // Personal is 100 + 40; the USD 40 isn't in it, nor is the USD 500 invoice in the income.
  expect(postedActivityTotals(activity)).toEqual({ income: 1000, direct: 7, indirect: 3, personal: 140 });
  expect(sentRequests.some(({ url }) => url.endsWith('from=2025-03-01&to=2025-03-31&truck_ids=1%2C2'))).toBe(true);
});

// In the first case, the invoices of one truck are enough to make the income unknown, though the
// other truck's have loaded. In the second, three totals depend on the list of trucks, and only
// the personal one is left.
it.each([
  ['/invoices/trucks/2', ['invoices'], { income: null, direct: 7, indirect: 3, personal: 140 }],
  ['/trucks/owner/all/7', ['trucks'], { income: null, direct: null, indirect: null, personal: 140 }],
])('names what is missing when %s fails, and no total that lacks it', async (path, missing, totals) => {
  const activity = await answer(path);
  expect(activity.missing.map(({ what }) => what)).toEqual(missing);
  expect(postedActivityTotals(activity)).toEqual(totals);
});
