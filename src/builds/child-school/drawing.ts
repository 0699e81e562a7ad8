const GRID_SIZE = 32;
const CELL_COUNT = GRID_SIZE * GRID_SIZE;
export const WHITE = '#ffffff';

export const DRAWING_COLOURS = [
  '#ec4899',
  '#ef4444',
  '#f97316',
  '#facc15',
  '#84cc16',
  '#22c55e',
  '#14b8a6',
  '#38bdf8',
  '#0ea5e9',
  '#6366f1',
  '#8b5cf6',
  '#a855f7',
  '#f472b6',
  '#92400e',
  '#64748b',
  '#111827',
  WHITE,
] as const;

export interface Brush {
  readonly colour: string;
  readonly size: 1 | 2 | 3;
}

/** A point on the drawing, and the drawing's width at that moment. */
export interface DrawingTouch {
  readonly x: number;
  readonly y: number;
  readonly width: number;
}

export const BLANK_DRAWING: readonly string[] = Array<string>(CELL_COUNT).fill(WHITE);

/** Returns a blank page if the saved drawing is incomplete. */
export function readDrawing(stored: unknown): readonly string[] {
  if (!Array.isArray(stored) || stored.length !== CELL_COUNT) return BLANK_DRAWING;
  return stored.map((cell) => (typeof cell === 'string' && /^#[\da-f]{6}$/i.test(cell) ? cell : WHITE));
}

/** Colours the cells around a touch. Returns the same array if nothing changes. */
export function paintCells(
  cells: readonly string[],
  { x, y, width }: DrawingTouch,
  { colour, size }: Brush,
): readonly string[] {
  if (x < 0 || y < 0 || x > width || y > width) return cells;
  const column = cellAt(x, width);
  const row = cellAt(y, width);
  const isTouched = (cell: number) =>
    Math.abs((cell % GRID_SIZE) - column) < size && Math.abs(Math.floor(cell / GRID_SIZE) - row) < size;
  const painted = cells.map((before, cell) => (isTouched(cell) ? colour : before));
  return painted.some((after, cell) => after !== cells[cell]) ? painted : cells;
}

function cellAt(distance: number, width: number): number {
  return Math.min(GRID_SIZE - 1, Math.floor((distance / width) * GRID_SIZE));
}

/** One SVG path for each colour, with all cells of that colour. A cell is one unit wide. */
export function buildColourPaths(cells: readonly string[]): ReadonlyMap<string, string> {
  const outlines = new Map<string, string>();
  for (let start = 0, end = 0; start < CELL_COUNT; start = end) {
    const colour = cells[start] ?? WHITE;
    const rowEnd = start - (start % GRID_SIZE) + GRID_SIZE;
    for (end = start + 1; end < rowEnd && cells[end] === colour; end += 1);
    if (colour === WHITE) continue;
    const strip = `M${start % GRID_SIZE} ${Math.floor(start / GRID_SIZE)}h${end - start}v1h${start - end}z`;
    outlines.set(colour, (outlines.get(colour) ?? '') + strip);
  }
  return outlines;
}
