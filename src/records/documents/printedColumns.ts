import type { SheetGrid } from './workbookRows';

interface PrintedCell {
  readonly text: string;
  readonly from: number;
  readonly to: number;
}

/** A line with fewer cells may be a title or a letterhead. */
const LEAST_CELLS = 3;

/** Splits a line into cells. Columns are separated by several spaces, words by only one. */
export function splitPrintedCells(line: string): readonly PrintedCell[] {
  return [...line.matchAll(/\S+(?: \S+)*/g)].map(({ 0: text, index }) => ({
    text,
    from: index,
    to: index + text.length,
  }));
}

type Span = Pick<PrintedCell, 'from' | 'to'>;

const shared = (one: Span, other: Span) => Math.min(one.to, other.to) - Math.max(one.from, other.from);

function columnUnder(cell: PrintedCell, columns: readonly Span[]): number {
  const [nearest = 0] = [...columns.keys()].sort(
    (a, b) => shared(columns[b] ?? cell, cell) - shared(columns[a] ?? cell, cell),
  );
  return nearest;
}

/** Cells that overlap in any two lines belong to the same column. */
function columnsOf(lines: readonly (readonly PrintedCell[])[]): readonly Span[] {
  const columns: { from: number; to: number }[] = [];
  for (const { from, to } of lines.flat().toSorted((a, b) => a.from - b.from)) {
    const last = columns.at(-1);
    if (last && from < last.to) last.to = Math.max(last.to, to);
    else columns.push({ from, to });
  }
  return columns;
}

/** Finds a table by the positions of the words. Null if there is none. */
export function readTextTable(lines: readonly string[]): SheetGrid | null {
  const printed = lines.map((line) => splitPrintedCells(line.replaceAll('\t', '   ')));
  const table = printed.filter((cells) => cells.length >= LEAST_CELLS);
  const columns = columnsOf(table);
  const areApart = (cells: readonly PrintedCell[]) =>
    new Set(cells.map((cell) => columnUnder(cell, columns))).size === cells.length;
  if (table.length < 2 || columns.length < LEAST_CELLS || !table.every(areApart)) return null;
  return printed.map((cells) => {
    const [only, another] = cells;
    if (!another) return only ? [only.text] : [];
    const row = columns.map(() => '');
    for (const cell of cells) {
      const at = columnUnder(cell, columns);
      row[at] = [row[at], cell.text].filter(Boolean).join(' ');
    }
    return row.slice(0, row.findLastIndex(Boolean) + 1);
  });
}
