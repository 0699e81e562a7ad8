/*
 * Splits sample lines into pieces and compares them, in the order of the line, as one readable
 * string.
 */
import { piecesIn } from './linePieces';

// "note 5530" must be taken as a number before the search for money, which would accept its four
// digits.
test.each([
  ['13 okt mizani vigwaza | 25,000/=', 'day 13 okt, money 25000 TZS'],
  ['DN55123 AGO T748DUG 780 ltrs at', 'number DN55123, truck T 748 DUG, count 780'],
  ['issue note 5530   200 L   240.00', 'number note 5530, count 200, figure 240'],
  ['13 | 636 DEX | 800x3067 | 2453600', 'figure 13, truck T 636 DEX, count 800, price 3067, money 2453600'],
  ['14.10 pancha, simu 0700368241 | 1500 USD', 'day 14.10, phone 0700368241, money 1500 USD'],
  ['Diesel 200 litres x USD 1.20 = USD 240.00', 'count 200, price 1.2 USD, money 240 USD'],
  ['Fuel drawn 14 - 19 October 2026 | 10 TZS', 'period 14 - 19 October 2026, money 10 TZS'],
  ['du 19 octobre 2026 | Oktoba 2026 | -4,450,000', 'day 19 octobre 2026, month Oktoba 2026, money -4450000'],
])('the pieces of "%s"', (line, pieces) => {
  // Pieces without an amount have the value 0, so their text is shown instead.
  const shown = piecesIn(line).map(({ kind, text, value, currency }) =>
    [kind, value || text, currency].filter(Boolean).join(' '),
  );
  expect(shown.join(', ')).toBe(pieces);
});
