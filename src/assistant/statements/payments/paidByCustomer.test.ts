/*
 * Checks that the lines' own days replace the advice's day of payment for both lines or for
 * neither.
 */
import { withDayOfPayment } from './paidByCustomer';

test.each([
  ['value dates', ['2026-12-28', '2026-12-29'], ['2026-12-28', '2026-12-29']],
  ['the days of the invoices', ['2026-12-20', '2026-12-29'], ['2026-12-30', '2026-12-30']],
  ['the days on which invoices have reached them', ['2026-12-21', '2026-12-22'], ['2026-12-30', '2026-12-30']],
])('beside payments of an advice of 30 December stand %s', (_, days, paidOn) => {
  const numbers = ['HC-0365', 'HC-0366'];
  // A line of the 20th isn't later than its invoice, which keeps the 29th out too; the 22nd is
  // later, but seven days on is only the 29th.
  const invoices = numbers.map((number) => ({ id: number, invoice_number: number, invoice_date: '2026-12-20' }));
  const lines = numbers.map((invoiceNumber, at) => ({
    ...{ invoiceNumber, rowIndex: at + 1, amount: 500, paid: 500 },
    ...{ date: days[at], paidOn: '2026-12-30' },
  }));
  expect(withDayOfPayment(lines, invoices).map((line) => line.paidOn)).toEqual(paidOn);
});
