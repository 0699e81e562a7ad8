import { failed, LOADING, ready } from '@/core/actions/loaded';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { groupFinanceRows } from '../data/groupedFinanceRows';
import { formatScopedMoney } from '../workspace/scopedMoney';
import { buildRouteFinanceFacts, buildRouteFinances, formatClosedRouteSummary } from './routeCardValues';
import { buildTripCardTexts, type TripCardInput } from './tripCardValues';

const NO_NAMES = new Map<string, string>();
const going = { id: 'g', trip_id: 41, route_type: 'going', customer_id: 'c', status: 'open' };
const back = { id: 'b', trip_id: 41, route_type: 'return', status: 'failed' };

function moneyOf(expenses: readonly JsonRecord[], invoices: readonly JsonRecord[]) {
  return ready({ expenses: groupFinanceRows(expenses), invoices: groupFinanceRows(invoices) });
}

function textsOf(more: Partial<TripCardInput>) {
  return buildTripCardTexts({
    trip: { id: 41, trip_number: 7, truck_registration_number: 'T 1' },
    routes: [going, back],
    money: LOADING,
    workspacePack: null,
    customerNames: NO_NAMES,
    tracking: { lastPosted: '—', gps: '—' },
    isTest: false,
    isMoneyLoading: false,
    ...more,
  });
}

it.each<readonly [Partial<TripCardInput>, string]>([
  [{ workspacePack: { finance: { recordedExpenses: 5 } } }, 'TZS 5'],
  [{ workspacePack: { finance: { recordedExpenses: 0, totalsReady: false } } }, 'Totals incomplete'],
  [{ money: failed(LOADING, 'Not today.') }, 'Totals unavailable — retry'],
  [
    {
      money: moneyOf(
        [
          { route_id: 'g', amount: 4 },
          { trip_id: 41, amount: 5 },
        ],
        [],
      ),
    },
    'TZS 9',
  ],
])('says what a trip has cost, or that nobody knows yet: %j', (sources, text) => {
  expect(formatScopedMoney(textsOf(sources).expenses, (amount) => `TZS ${amount}`)).toBe(text);
});

it('warns of legs under way that nobody has billed', () => {
  const sameLeg = { ...going, id: 'twin' };
  const routes = [going, sameLeg, back];
  expect(textsOf({ routes }).warnings).toEqual([]);
  expect(textsOf({ routes, money: moneyOf([], []) }).warnings).toEqual(['Missing GO/RETURN invoices: 2']);
  expect(textsOf({ routes, money: moneyOf([], [{ id: 1, route_id: 'g' }]) }).warnings).toEqual([]);
});

it('makes no sum of a route before all its expenses and invoices are there', () => {
  const facts = (money: TripCardInput['money']) =>
    buildRouteFinanceFacts(going, buildRouteFinances(going, [going], money)).map(({ label, value }) => label + value);
  expect(facts(LOADING)).toEqual(expect.arrayContaining(['Profit: Checking…', 'Invoice: Checking…']));
  const money = moneyOf([{ route_id: 'g', amount: '1,000' }], [{ id: 1, route_id: 'g', total_amount: 2500 }]);
  expect(facts(money)).toEqual(expect.arrayContaining(['Profit: TZS 1,500', 'Invoice: 1 (ipo)']));
  const unpriced = moneyOf([{ route_id: 'g', amount: 5 }], [{ invoice_number: 'INV-9', route_id: 'g' }]);
  expect(facts(unpriced)).toEqual(expect.arrayContaining(['Total income: —', 'Profit: —', 'Invoice: 1 (ipo)']));
  const [status] = formatClosedRouteSummary(going, buildRouteFinances(going, [going], moneyOf([], [])), NO_NAMES);
  expect(status).toBe('Active · Matumizi: 0 · Invoice inahitajika');
});
