/*
 * Checks how values are read as amounts and how amounts become text. Empty input counts as 0, but
 * unreadable input gives NaN.
 */
import { amountValue } from './amounts';
import { formatDeviceNumber, formatMoneyWhole } from './moneyText';

it.each([
  ['1,250,000.50', 1250000.5],
  [' 1 250 000 ', 1250000],
  [-12.5, -12.5],
  ['', 0],
  [null, 0],
  ['12 boxes', Number.NaN],
  [{}, Number.NaN],
])('reads the amount %j', (value, amount) => {
  expect(amountValue(value)).toBe(amount);
});

// -0.2 rounds to negative zero, which `String` writes as "0", so no minus sign appears.
it('groups whole money by thousands', () => {
  expect([1_250_000.4, 999, -1500, -0.2].map((amount) => formatMoneyWhole(amount))).toEqual([
    'TZS 1,250,000',
    'TZS 999',
    'TZS -1,500',
    'TZS 0',
  ]);
  expect([formatDeviceNumber(-0.2), formatDeviceNumber(1500, 2), formatDeviceNumber(1500.25, 0, 3)]).toEqual([
    '0',
    '1,500.00',
    '1,500.25',
  ]);
});
