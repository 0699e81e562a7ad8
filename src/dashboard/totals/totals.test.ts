import { EMPTY_DASHBOARD_DATA } from '../load/dashboardData';
import { buildCeoFigureGroups, formatCeoBalances } from './ceoSummary';
import { buildOperationsSummaryCards } from './operationsSummary';
import { searchParties } from './searchParties';

it('tells a count that nobody has read from none', () => {
  const card = (key: string, data: Partial<typeof EMPTY_DASHBOARD_DATA>) =>
    buildOperationsSummaryCards({ ...EMPTY_DASHBOARD_DATA, ...data }).find((entry) => entry.key === key)?.value;
  expect([
    card('inv-all', {}),
    card('routes-no-inv', { routesWithoutInvoiceCount: 0 }),
    card('xfer-cnt', {}),
    card('xfer-cnt', { transfers: [{}, {}] }),
    card('xfer-cnt', { transfers: [{}], transferActivityCount: 1200 }),
    card('sup-cred', { creditors: [] }),
  ]).toEqual(['—', '0', '—', '2 (sample)', '1,200', '— / 0']);
});

it('finds suppliers and truck owners by name and phone number', () => {
  const named = (field: string) => Array.from({ length: 8 }, (_, id) => ({ id, [field]: `Mbeya ${id}` }));
  const suppliers = [...named('supplier_name'), { id: 'p', name: 'Nuru', phone_number: '0700 111' }];
  expect(searchParties(' MBEYA', suppliers, named('owner_name'))).toHaveLength(16);
  expect(searchParties('0700', suppliers, [])).toMatchObject([{ title: 'Nuru', subtitle: 'Phone: 0700 111' }]);
  expect(searchParties('  ', suppliers, [])).toEqual([]);
});

it('keeps shillings and dollars apart, and shows a loss as one', () => {
  const summary = {
    total_trucks: 42,
    month_expenses_direct: 1500,
    today_profit: -250,
    cash_balance: 2.6,
    cash_balance_usd: 250,
  };
  const figures = buildCeoFigureGroups(summary).flatMap((group) => group.figures);
  const figure = (label: string) => figures.find((entry) => entry.label === label);
  expect([
    figure('Malori (operational)')?.text,
    figure('Gharama za mwezi huu (jumla)')?.text,
    figure('Faida ya leo'),
    formatCeoBalances(summary),
  ]).toMatchObject([
    '42',
    'TZS 1,500',
    { text: 'TZS -250', isLoss: true },
    { tzsCash: 'TZS 3', tzsBank: 'TZS 0', usdCash: 'USD 2.50', usdBank: 'USD 0.00' },
  ]);
});

it.each([
  ['inactive trucks', 0, 'active-only'],
  ['only test trucks', 4, undefined],
])('opens the trucks that are counted when the server leaves out %s', (_server, total_trucks_fixture, openAction) => {
  const summary = { total_trucks_operational: 60, total_trucks: 64, total_trucks_fixture };
  expect(buildCeoFigureGroups(summary)[0]?.figures[0]?.opens).toEqual({ openModuleId: 'trucks', openAction });
});
