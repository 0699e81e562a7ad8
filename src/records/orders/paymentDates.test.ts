import { formatDisplayDateOnly } from '../documentDates';
import { latestOrderPayment, verifiedCalendarDate, verifiedPaymentDate } from './paymentDates';

it.each([
  ['2024-03-05T23:30:00Z', '2024-03-05'],
  ['2023-02-31', '2023-02-31'],
  [new Date(2024, 2, 5, 0, 20), '2024-03-05'],
  ['5 March 2024', 'Mar 5, 2024'],
  ['1989-12-31', '-'],
  ['0000-00-00 00:00:00', '-'],
  ['20240305', '-'],
  ['2024', '-'],
  ['soon', '-'],
  [45_356, '-'],
  [true, '-'],
])('shows %p in a document as %s', (value, shown) => {
  expect(formatDisplayDateOnly(value)).toBe(shown);
});

it.each([
  ['2024-03-05 00:00:00', '2024-03-05'],
  ['2024-03-05T00:00:00.000000Z', '2024-03-05'],
  ['2024-03-05T22:30:00Z', '2024-03-06'],
  ['2024-03-05T10:00:00+03:00', '2024-03-05'],
  ['5 Mar 2024 22:30 GMT', '2024-03-06'],
  ['5 Mar 2024', '2024-03-05'],
  ['2024-02-29', '2024-02-29'],
  ['2023-02-29', null],
  [Date.UTC(2024, 2, 5, 22), '2024-03-06'],
  [Date.UTC(2024, 2, 5, 22) / 1000, null],
  [String(Date.UTC(2024, 2, 5, 22)), null],
  ['0.00', null],
  ['', null],
])('finds in %p the day %p', (value, day) => {
  expect(verifiedCalendarDate(value)).toBe(day);
});

it('dates a payment by itself, else by its entry, and never guesses', () => {
  expect(verifiedPaymentDate({ payment_date: null, date: '2024-03-05' })).toMatchObject({ source: 'payment_date' });
  expect(verifiedPaymentDate({ payment_date: '', date: '2024-03-05', created_at: '2024-03-07T08:00:00Z' })).toEqual({
    label: '2024-03-07',
    source: 'created_at',
  });
  expect(verifiedPaymentDate(null)).toEqual({ label: 'Payment date unavailable', source: 'unavailable' });
  expect(latestOrderPayment({ order_payments: [null, { id: 1 }] })).toBeNull();
});
