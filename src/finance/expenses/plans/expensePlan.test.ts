/*
 * Checks how typed amounts become a monthly shilling amount, how that is worded, and how a month
 * is summed up. The amount cases start from one valid entry and override only what they are about.
 */
import {
  buildPlanMonthSummary,
  formatInstallmentConversion,
  type InstallmentAmountDraft,
  readExpensePlan,
  resolveInstallmentTzs,
} from './expensePlan';

const ENTRY: InstallmentAmountDraft = {
  amountRaw: '1,000,000',
  countRaw: '3',
  mode: 'total',
  currency: 'TZS',
  rateRaw: '',
};
const LEAST = 'Each month must be at least TZS 1. Increase the amount or reduce the months.';

// Over 36 months the limit lies between 17 and 18: 18 ÷ 36 = 0.5 rounds to 1 and passes, 17 ÷ 36 ≈
// 0.47 rounds to 0 and is refused. 2.5 months round to 3, hence the same result as the plain
// total.
it.each<[string, Partial<InstallmentAmountDraft>, number | string]>([
  ['a total', {}, 333_333],
  ['a monthly amount', { mode: 'monthly' }, 1_000_000],
  ['dollars', { amountRaw: '10,000', countRaw: '36', currency: 'USD', rateRaw: '2,650' }, 736_111],
  ['dollars without a rate', { currency: 'USD' }, 'Enter the USD to TZS exchange rate.'],
  ['half a shilling a month', { amountRaw: '18', countRaw: '36' }, 1],
  ['less than that', { amountRaw: '17', countRaw: '36' }, LEAST],
  ['two and a half months', { countRaw: '2.5' }, 333_333],
  ['no months', { countRaw: '' }, 'Number of months must be between 1 and 360.'],
  ['too many months', { countRaw: '361' }, 'Number of months must be between 1 and 360.'],
  ['an amount that cannot be read', { amountRaw: '1.000.000' }, 'Enter the total amount.'],
])('makes a monthly amount of %s', (_case, change, expected) => {
  const result = resolveInstallmentTzs({ ...ENTRY, ...change });
  expect('error' in result ? result.error : result.monthlyTzs).toBe(expected);
});

it('says in the description how the monthly amount came about', () => {
  const result = resolveInstallmentTzs(ENTRY);
  expect('error' in result ? '' : formatInstallmentConversion(ENTRY, result)).toBe(
    'Total TZS 1,000,000 ÷ 3 months = TZS 333,333 each month.',
  );
});

it('counts what is due today, and what this month still lacks', () => {
  // Seen from 10 March, the first two dates are due and the first three fall in March or earlier.
  // 11 March is the one that tells due today apart from still open this month.
  const plans = ['2026-02-28', '2026-03-10', '2026-03-11', '2026-04-01'].map((next_post_date) =>
    readExpensePlan({ next_post_date, status: 'active', monthly_amount: '100.00' }),
  );
  // Its date has passed, so only the status keeps it out of the counts.
  const ended = readExpensePlan({ next_post_date: '2026-03-01', status: 'completed', monthly_amount: 100 });
  expect(buildPlanMonthSummary([...plans, ended], '2026-03-10')).toEqual({
    label: 'March 2026',
    activeCount: 4,
    total: 400,
    dueCount: 2,
    toPostCount: 3,
    toPostTotal: 300,
  });
});
