/*
 * Checks the way from a raw server reply through the readers to the displayed text, above all for
 * unknown amounts.
 */
import {
  moneyKnown,
  queueText,
  readFundingDashboard,
  readKnownMoney,
  readSelcomBalanceCheck,
} from './fundingDashboard';

// 1249999.6 is rounded to 1,250,000, and 09:30 UTC is 12:30 in Tanzania. An amount with known
// false is dropped even if it is 0, and its label takes precedence over the fallback.
it.each([
  ['TZS 1,250,000 · stale · 05 Mar 2025, 12:30 Tanzania time', { known: true, amount: 1249999.6, stale: true }],
  ['Not asked · last 05 Mar 2025, 12:30 Tanzania time', { known: false, amount: 0, label: 'Not asked' }],
  ['Not quoted yet · last 05 Mar 2025, 12:30 Tanzania time', { known: true, amount: null }],
])('writes "%s"', (text, money) => {
  expect(moneyKnown(readKnownMoney({ asOf: '2025-03-05T09:30:00Z', ...money }), 'Not quoted yet')).toBe(text);
});

it('reads the older names too, and takes unknown queues for no empty ones', () => {
  const queues = { approvedUnpaid: { count: 2, amountByCurrency: { USD: 400, TZS: 1500 } } };
  const dashboard = readFundingDashboard({ queues, selected: { principal: 5, message: 'Deposit first.' } });
  expect(dashboard.selected).toMatchObject({ principal: 5, fees: null, message: 'Deposit first.' });
  expect([queueText(dashboard.approvedUnpaid), queueText(dashboard.inProcess)]).toEqual([
    '2 · USD 400 · TZS 1,500',
    '0 · TZS 0',
  ]);
  // Without any queues the total is unknown, unlike above, where only this one queue was missing.
  expect(queueText(readFundingDashboard(null).inProcess)).toBe('Unavailable');
  expect(readSelcomBalanceCheck({ known: true, amount: null })).toMatchObject({
    available: { label: 'Selcom available' },
  });
});
