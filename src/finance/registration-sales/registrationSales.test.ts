import { buildRegistrationSalesLines, formatRegistrationSalesTotals } from './registrationSales';

const LOSS = {
  invoice_tzs_in_period: 1000,
  invoice_usd_in_period: 4,
  expense_tzs_in_period: 1200,
  profit_tzs_in_period: -200,
};

it.each([
  ['dollars that the shillings hold', LOSS, ['TZS 1,000', 'TZS 1,200', 'TZS -200']],
  [
    'dollars with a profit of their own',
    { ...LOSS, profit_usd_in_period: 4 },
    ['TZS 1,000 · USD 4', 'TZS 1,200', 'TZS -200 · USD 4'],
  ],
  ['costs that nobody knows', { invoice_tzs_in_period: '1000', expense_tzs_in_period: '' }, ['TZS 1,000', '—', '—']],
])('shows %s', (_what, row, amounts) => {
  expect(buildRegistrationSalesLines(row).map(({ value }) => value)).toEqual(amounts);
});

it('adds up only what every row says', () => {
  expect(formatRegistrationSalesTotals([LOSS, LOSS])).toBe('Invoiced: TZS 2,000 · Spent: TZS 2,400 · Profit: TZS -400');
  expect(formatRegistrationSalesTotals([LOSS, { invoice_tzs_in_period: 500 }])).toBe('Invoiced: TZS 1,500');
});
