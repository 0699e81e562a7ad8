/*
 * Checks that the note about double booking names just the order found in both lists, and that
 * empty order numbers don't match.
 */
import { bookedTwice } from './unpaidCosts';

test('only an order that is booked as an expense, too, is said to stand in both sums', () => {
  const cost = { supplier: 'Kibaha Tyre Centre', day: '2026-10-01', open: 500_000, of: 'Tyres' };
  const costs = [
    { ...cost, order: '' },
    { ...cost, order: 'SO-0093' },
  ];
  expect(bookedTwice(['SO-0093', 'SO-0095'], costs).join('\n')).toContain('mbili: SO-0093.');
  expect(bookedTwice(['SO-0095', ''], costs)).toEqual([]);
});
