import { createRowPositions, findRowsBetween } from './rowPositions';

it('places rows by what is known of them, and never moves the unknown ones again', () => {
  const places = createRowPositions();
  const first = ['a', 'b'];
  expect([places.measure(first, 0, 100), places.measure(first, 1, 60)]).toEqual([4, -36]);
  const keys = ['a', 'x', 'b'];
  expect([...places.tops(keys)]).toEqual([0, 100, 180, 240]);
  expect(places.measure(keys, 0, 150)).toBe(50);
  expect([...places.tops(keys)]).toEqual([0, 150, 230, 290]);
});

it.each([
  [-500, -100, 0, 1],
  [0, 99, 0, 1],
  [100, 250, 1, 3],
  [250, 9000, 2, 3],
  [9000, 9900, 2, 3],
])('finds the rows between %d and %d', (from, to, start, end) => {
  expect(findRowsBetween([0, 100, 200, 300], from, to)).toEqual({ start, end });
});

it('finds no rows in an empty list', () => {
  expect(findRowsBetween([0], 0, 500)).toEqual({ start: 0, end: 0 });
});
