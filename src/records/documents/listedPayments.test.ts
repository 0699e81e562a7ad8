/*
 * Checks that a wallet's screen is read into names, amounts without their sign, days and
 * directions, whether the amount ends the line of the name or stands below it.
 */
import { readPaymentList } from './listedPayments';

test('payments of a list have their name, also where the amount is a line of its own below it', () => {
  // Three signed amounts are the fewest that pass for a list; with one less, the result would be
  // null.
  const screen = [
    'Miamala ya karibuni',
    'Chakula Bora Drivers Canteen\n-85,000\n29/12/2026 13:05 - Lipa namba',
    'Mama Neema -40,000\n28/12/2026 19:22 - Kutuma pesa',
    'Kutoka: Peter C.\n+150,000\n28/12/2026 18:01 - Kupokea',
  ].join('\n');
  expect(readPaymentList(screen)?.payments).toMatchObject([
    { name: 'Chakula Bora Drivers Canteen', amount: '85,000', day: '2026-12-29', isReceived: false },
    { name: 'Mama Neema', amount: '40,000', day: '2026-12-28', isReceived: false },
    { name: 'Kutoka: Peter C.', amount: '150,000', isReceived: true },
  ]);
});
