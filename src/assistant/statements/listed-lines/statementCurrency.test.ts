/*
 * Pins how withCurrencyTold settles the currency when its user names none: the first table covers
 * trips without an invoice that lie with a line, the second the amounts of the invoice itself.
 */
import { withCurrencyTold } from './statementCurrency';

const bare = (amount: number) => ({ rowIndex: 1, amount, lacksCurrency: true as const });
const inBooks = (total_amount: number, total_amount_usd: number) => [
  { invoice_number: 'HC-0361', total_amount, total_amount_usd },
];

// The line's own amount decides for its trip: 3,700 equals the dollars in the books. 3,900,000
// equals the shillings, yet 500 is under 100,000 and becomes dollars.
test.each([
  ['dollars, as the invoice beside it is', 3700, inBooks(9_620_000, 3700), { amountUsd: 500 }],
  ['dollars, which are too few shillings for a trip', 3_900_000, inBooks(3_900_000, 0), { amountUsd: 500 }],
  ['unknown, where the books have none of the list', 3700, [], { amount: 500, lacksCurrency: true }],
])('a trip of 500 without a currency is in %s', (_, amount, invoices, money) => {
  const list = [{ ...bare(amount), invoiceNumber: 'HC-0361', unnumbered: [bare(500)] }];
  const [line] = withCurrencyTold(list, invoices, null);
  // toEqual ignores keys that are undefined, such as the amount and lacksCurrency which are
  // blanked once the currency is known.
  expect(line?.unnumbered).toEqual([{ rowIndex: 1, ...money }]);
});

// None of these lack a currency, so only the invoice in the books can change it.
test.each([
  ['in dollars that was carried forward', { paid: 500 }, { amountUsd: 500 }],
  ['in dollars, in the column of shillings', { paid: 500, amount: 2900 }, { amountUsd: 2900 }],
  ['in dollars, sent in shillings', { paid: 1_300_000, amount: 1_300_000 }, { amount: 1_300_000 }],
  ['in shillings, in the column of dollars', { paid: 1_100_000, amountUsd: 1_100_000 }, { amount: 1_100_000 }, 0],
])('what was paid on an invoice %s has its currency', (_, stated, money, inDollars = 3700) => {
  const invoices = inBooks(9_620_000, inDollars);
  const [line] = withCurrencyTold([{ rowIndex: 1, invoiceNumber: 'HC-0361', ...stated }], invoices, null);
  expect(line).toEqual({ rowIndex: 1, invoiceNumber: 'HC-0361', paid: stated.paid, ...money });
});
