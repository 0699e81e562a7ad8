/*
 * Checks how touches become painted cells and SVG paths, and how damaged drawings are read.
 */
import { BLANK_DRAWING, type Brush, buildColourPaths, paintCells, readDrawing, WHITE } from './drawing';

const red: Brush = { colour: '#ef4444', size: 1 };
/**
 * At a width of 320, each of the 32 columns is 10 wide, so x = 25 falls in column 2.
 */
const paintAt = (x: number, y: number, brush = red) =>
  buildColourPaths(paintCells(BLANK_DRAWING, { x, y, width: 320 }, brush));

// Size 2 reaches one cell to each side: column 2 and row 1 give columns 1 to 3 and rows 0 to 2. A
// touch at 320 would be cell 32, but is held at 31, so size 3 paints 29 to 31.
it.each([
  ['the cell under the finger', 25, 5, 1, 'M2 0h1v1h-1z'],
  ['the cells around it', 25, 15, 2, 'M1 0h3v1h-3zM1 1h3v1h-3zM1 2h3v1h-3z'],
  ['no cell beyond the corner', 320, 320, 3, 'M29 29h3v1h-3zM29 30h3v1h-3zM29 31h3v1h-3z'],
] as const)('paints %s', (_case, x, y, size, outline) => {
  expect([...paintAt(x, y, { ...red, size })]).toEqual([['#ef4444', outline]]);
});

it('paints nothing outside, and erases with white', () => {
  expect(paintCells(BLANK_DRAWING, { x: 321, y: 5, width: 320 }, red)).toBe(BLANK_DRAWING);
  expect(paintCells(BLANK_DRAWING, { x: 5, y: -1, width: 320 }, red)).toBe(BLANK_DRAWING);
  const page = paintCells(BLANK_DRAWING, { x: 5, y: 5, width: 320 }, red);
  expect(paintCells(page, { x: 5, y: 5, width: 320 }, { ...red, colour: WHITE })).toEqual(BLANK_DRAWING);
});

it('reads a page that is not whole as a blank one', () => {
  expect(readDrawing(BLANK_DRAWING.slice(24))).toEqual(BLANK_DRAWING);
  expect(readDrawing(['#22c55e', 7, ...BLANK_DRAWING.slice(2)]).slice(0, 2)).toEqual(['#22c55e', WHITE]);
});
