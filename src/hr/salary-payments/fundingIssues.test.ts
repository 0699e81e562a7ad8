import { fundingBalanceIssue, salaryUsdFundingFields, salaryUsdFundingIssue } from './fundingIssues';

it.each([
  ['USD', 250_000, '100', '2,500', ''],
  ['usd ', 250_001, '100', '2,500', '(TZS 250,000)'],
  ['USD', 250_250, '100.10', '2500', ''],
  ['USD', 250_000, '100', '', 'cannot fund a TZS salary'],
  ['USD', 0, '', '', ''],
  [undefined, 250_000, '', '', ''],
])('checks what a %s account pays for TZS %s: USD %s at %s', (currency, total, amount, rate, issue) => {
  const said = salaryUsdFundingIssue(currency, total, { amount, rate });
  expect(said === '' ? issue === '' : issue !== '' && said.includes(issue)).toBe(true);
});

it('sends the dollars as they were typed, and none for shillings', () => {
  const entry = { amount: '1,100.10', rate: '2500.5' };
  expect(salaryUsdFundingFields('USD', entry)).toEqual({ source_amount: 1100.1, exchange_rate: 2500.5 });
  expect(salaryUsdFundingFields('TZS', entry)).toEqual({});
});

it.each([
  ['supplier', 'TZS', 500, ''],
  ['supplier', 'TZS', 501, 'Supplier available balance is TZS 500. This batch total is TZS 501.'],
  ['bank', 'USD', 501, ''],
] as const)('lets %s funds in %s pay %s of 500', (kind, currency, total, issue) => {
  expect(fundingBalanceIssue({ kind, currency, available: 500, total })).toBe(issue);
});
