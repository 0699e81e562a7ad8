import { type Cell, cellText, HEADER_ROWS, normalizeHeader } from './sheetCells';

type Row = readonly Cell[];

const LEAST_HEADINGS = 2;

/** The column in which the same headings begin again after an empty column. -1 if they don't. */
function secondStart(row: Row): number {
  const headings = row.map(normalizeHeader);
  const first = headings.findIndex(Boolean);
  const again = headings.findIndex((heading, at) => at > first && heading === headings[first] && !headings[at - 1]);
  const own = headings.slice(first, again).filter(Boolean);
  const others = headings.slice(again).filter(Boolean);
  const isSame = own.length >= LEAST_HEADINGS && own.every((heading, at) => heading === others[at]);
  return again > 0 && isSame ? again : -1;
}

/** To save paper, a long list may continue to the right of itself. Moves that part below the first one. */
export function joinContinuedList<Each extends Cell>(rows: readonly (readonly Each[])[]): readonly (readonly Each[])[] {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row) => secondStart(row) > 0);
  const start = secondStart(rows[at] ?? []);
  if (start < 0) return rows;
  const below = rows.slice(at);
  const beside = below.map((row) => row.slice(start)).filter((row) => row.some((cell) => cellText(cell)));
  const title = rows[at - 1] ?? [];
  // Each part may have a title of its own.
  const own = title.slice(start).some((cell) => cellText(cell)) ? [title.slice(start)] : [];
  return [
    ...rows.slice(0, Math.max(0, at - own.length)),
    ...own.map(() => title.slice(0, start)),
    ...below.map((row) => row.slice(0, start)),
    ...joinContinuedList([...own, ...beside]),
  ];
}
