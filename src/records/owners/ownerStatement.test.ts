/*
 * Checks the statement and the helpers for requests and payments with fixed figures, so that each
 * expected balance can be worked out by hand.
 */
import { availableToRequest, buildOwnerStatement, paymentEvidenceLabel, reserveOnce } from './ownerStatement';

it('runs an account in the order of its days, where a reservation moves nothing and an event counts once', () => {
  // In order of date, the events are `i`, `r`, `i` again and `p`. The second `i` is dropped.
  // 500.004 is rounded to 500, so the balance goes from 1000 to 1500, stays there during the
  // reservation, and ends at 1500 − 300 = 1200.
  const statement = buildOwnerStatement({
    openingBalanceTzs: 1000,
    openingBalanceUsd: 5,
    events: [
      {
        id: 'p',
        date: '2025-03-02',
        description: 'Payout',
        bucket: 'payment',
        debitTzs: 300,
        hasPaymentEvidence: false,
      },
      { id: 'i', date: '2025-01-15T08:00:00', description: 'Invoice', bucket: 'operating', creditTzs: 500.004 },
      { id: 'r', date: '2025-02-01', description: 'Request', bucket: 'reservation', debitTzs: 50_000 },
      { id: 'i', date: '2025-02-02', description: 'Invoice again', bucket: 'operating', creditTzs: 500 },
    ],
  });
  expect(statement.lines.map((line) => [line.date, line.debitTzs, line.runningBalanceTzs, line.status])).toEqual([
    ['', 0, 1000, 'Opening'],
    ['2025-01-15', 0, 1500, ''],
    ['2025-02-01', 0, 1500, 'Reserved'],
    ['2025-03-02', 300, 1200, 'Payment evidence unavailable'],
  ]);
  expect(statement).toMatchObject({
    closingBalanceTzs: 1200,
    closingBalanceUsd: 5,
    operatingIncomeTzs: 500,
    confirmedPaymentsTzs: 300,
    reservationsTzs: 50_000,
  });
});

it('lets an owner ask for no more than there is, and for nothing unknown', () => {
  // 100,000 − 250,000 is negative, so it's raised to 0.
  expect(availableToRequest(100_000, 250_000)).toEqual({ unavailable: false, available: 0 });
  expect(availableToRequest(null, 10)).toEqual({ unavailable: true, available: null });
  const reservations = [100.004, 300, 50, 20.5].map((amount, index) => ({
    id: ['a', 'a', '', 'b'][index] ?? '',
    amount,
  }));
  // 100.004 counts as 100, the second `a` and the entry without an id are left out, and 20.5 is
  // added.
  expect(reserveOnce(reservations)).toBe(120.5);
  expect([undefined, 0, 0.01].map((unpaidAmount) => paymentEvidenceLabel({ hasReceipt: true, unpaidAmount }))).toEqual([
    'Payment evidence unavailable',
    'Paid',
    'Partial',
  ]);
});
