import { readActiveFlag } from './activeFlag';
import { assetValueSummaryRows } from './replyRows';
import { formatSupplierBalanceDisplay, readAmountPair } from './rowAmounts';

it.each([
  [
    'what is still owed',
    { unpaid_amount: '60,000', total_amount: 100_000, unpaid_amount_usd: 23.4 },
    { tzs: 60_000, usd: 23 },
  ],
  ['the total once it is paid', { unpaid_amount: 0, total_amount: 100_000 }, { tzs: 100_000, usd: 0 }],
  ['a plain zero', { amount: '0' }, { tzs: 0, usd: 0 }],
  ['nothing, which is no zero', { amount: null, total_amount: 'see receipt' }, null],
])('reads of a record %s', (_case, row, amount) => {
  expect(readAmountPair(row)).toEqual(amount);
});

it('shows a balance that is no number as it is', () => {
  expect(['12,000', ' - ', null, 'n/a'].map(formatSupplierBalanceDisplay)).toEqual(['TZS 12,000', '-', '-', 'n/a']);
});

it.each([
  [{ is_active: 1 }, true],
  [{ is_active: false, isActive: true }, false],
  [{ isActive: ' Active ' }, true],
  [{ isActive: '0' }, false],
  [{ status: 'active' }, null],
])('reads from %j whether a record is active: %p', (row, active) => {
  expect(readActiveFlag(row)).toBe(active);
});

it('makes a row of a summary', () => {
  const reply = { success: true, data: { total_value: 45, trucks: '3', owner: { id: 1 } } };
  expect(assetValueSummaryRows(reply)).toEqual([{ total_value: 45, trucks: '3' }]);
  expect(assetValueSummaryRows({ success: true, message: 'None' })).toEqual([]);
});
