import { cellText } from '@/records/documents/sheets/sheetCells';
import { printedFigure } from '@/records/statements/printedFigure';
import { findHeadings, type Row } from '@/records/statements/tableHeadings';

type Rows = readonly Row[];

const CENT = 0.011;
const isSame = (one: number, other: number) => Math.abs(one - other) < CENT;
const sizeAt = (row: Row, column: number) => printedFigure(row[column])?.size ?? 0;

/** Does each balance follow from the one before it with all that went out and came in between? */
function closes(rows: Rows, [out, into, balance]: readonly [number, number, number]): boolean {
  let before: number | null = null;
  let [gone, come, closed] = [0, 0, 0];
  for (const row of rows) {
    const [spent = 0, received = 0, held = 0] = [out, into, balance].map((column) => sizeAt(row, column));
    const isSum = held > 0 && (!spent || isSame(spent, gone)) && (!received || isSame(received, come));
    if (!isSum) [gone, come] = [gone + spent, come + received];
    if (!held) continue;
    if (before !== null && !isSame(before + come - gone, held)) return false;
    closed += before === null || come === gone ? 0 : 1;
    [before, gone, come] = [held, 0, 0];
  }
  return closed > 0;
}

/** Of columns without headings, the balances below them tell which is which: the rows with headings that say so. */
export function withHeadingsBySums(rows: Rows): Rows | null {
  const start = rows.findIndex((row) => row.some((cell, at) => at > 0 && printedFigure(cell)));
  const width = Math.max(0, ...rows.map(({ length }) => length));
  const counts = Array.from({ length: width }, (_, at) =>
    at > 0 ? rows.filter((row) => sizeAt(row, at) > 0).length : 0,
  );
  // A till may have been filled once, and a stray figure stand beside the lines.
  const columns = [1, 2]
    .map((least) => counts.flatMap((count, at) => (count >= least ? at : [])))
    .find(({ length }) => length === 3);
  if (findHeadings(rows) || !columns) return null;
  const [first = 0, second = 0, third = 0] = columns;
  const ways = [
    [first, second, third],
    [second, first, third],
    [second, third, first],
    [third, second, first],
  ] as const;
  const [way, another] = ways.filter((each) => closes(rows.slice(start), each));
  if (!way || another) return null;
  const names = new Map([[0, 'Date'], ...way.map((at, place) => [at, ['Debit', 'Credit', 'Balance'][place]] as const)]);
  const headings = Array.from({ length: width }, (_, at) => names.get(at) ?? 'Details');
  return [...rows.slice(0, start).filter((row) => row.some((cell) => cellText(cell))), headings, ...rows.slice(start)];
}
