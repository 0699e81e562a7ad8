/*
 * Checks the shared rules of currency exchange and typed amounts: a result needs two usable
 * numbers, and a missing one gives null or an empty field.
 */
import {
  computeCashTransferConvertedAmount,
  inferUsdToTshRateFromAmounts,
  personalFxTzsFromUsd,
  personalFxUsdFromTzs,
} from './exchange';
import { parseExpenseWholeAmount, parseFxTzsPerUsd, parsePersonalUsdBookAmount } from './typedAmounts';

// 500,000 in both currencies would be a rate of 1, which counts as one amount entered twice and
// gives null.
it.each([
  ['2,600,000', 1000, 2600],
  [500_000, 500_000, null],
  [500, 0, null],
  ['', 2, null],
])('finds in %p TZS and %p USD the rate %p', (tzs, usd, rate) => {
  expect(inferUsdToTshRateFromAmounts(tzs, usd)).toBe(rate);
});

it('changes typed amounts only with a rate', () => {
  expect([personalFxTzsFromUsd(2, 2600.4), personalFxTzsFromUsd(2, null), personalFxTzsFromUsd(0, 2600)]).toEqual([
    '5,201',
    '',
    '',
  ]);
  expect(personalFxUsdFromTzs(1_000_000, 2600)).toBe('384.62');
  // 600 / 250 is 2.4, rounded to 2 whole dollars. Between two dollar accounts the rate is ignored.
  expect(computeCashTransferConvertedAmount(600, 250, 'TZS_TO_USD')).toBe(2);
  expect(computeCashTransferConvertedAmount(600, 250, 'USD_TO_USD')).toBe(600);
});

it('takes typed amounts only above 0', () => {
  expect(['50,000', '0.4', 'many'].map(parseExpenseWholeAmount)).toEqual([50_000, null, null]);
  expect(['12.346', '0.004'].map(parsePersonalUsdBookAmount)).toEqual([12.35, null]);
  expect(['2,600.5', '-1'].map(parseFxTzsPerUsd)).toEqual([2600.5, null]);
});
