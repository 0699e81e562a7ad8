import { canonicalTyrePosition, inferTyreLayout, positionDisplayLabel, tyreLayout } from './tyreLayout';

it.each([
  ['fl', 'F-L'],
  ['steer-l', 'F-L'],
  ['Steer L', 'F-L'],
  ['front right', 'F-R'],
  ['front_left', 'FRONT_LEFT'],
  [' R1 - LO ', 'R1-LO'],
  [' ', ''],
])('reads the position %j as %j', (text, id) => {
  expect(canonicalTyrePosition(text)).toBe(id);
});

it.each([
  [['A1-L', 'A2-LO'], 'trailer_dual_12'],
  [['A1-LO', 'F-L'], 'truck_10'],
  [['A4-R'], 'trailer_super_single_6'],
  [['A10-L', 'stock', ''], null],
  [[], null],
])('finds the layout of tyres at %j', (positions, layout) => {
  expect(inferTyreLayout(positions)).toBe(layout);
});

it('names a position in words, and has 28 in all', () => {
  expect(['r2-ri', 'A2-L', 'stock'].map(positionDisplayLabel)).toEqual([
    'Rear 2 right inner (R2-RI)',
    'Axle 2 left (A2-L)',
    'STOCK',
  ]);
  const ids = (['truck_10', 'trailer_super_single_6', 'trailer_dual_12'] as const).flatMap((layout) =>
    tyreLayout(layout).map(({ id }) => id),
  );
  expect(new Set(ids).size).toBe(28);
});
