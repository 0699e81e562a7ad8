import { cellText } from '@/records/documents/sheets/sheetCells';
import { BARE_DAY } from '@/records/documents/sheets/sheetDays';
import { CELL_BORDER, piecesIn } from './linePieces';

/** "PARKING | 16 | 17 | jml": what it costs, and the day over each column */
function daysAcross([kind = '', ...cells]: readonly string[]): readonly string[] | null {
  const days = cells.map((cell) => {
    if (BARE_DAY.test(cell)) return `tar ${cell}`;
    const [day, another] = piecesIn(cell);
    return day?.kind === 'day' && !another && day.text === cell ? cell : '';
  });
  const isHeading = /\p{L}{3}/u.test(kind) && piecesIn(kind).length === 0 && days.filter(Boolean).length > 1;
  return isHeading ? [kind, ...days] : null;
}

/** Trucks down the side and days across: each amount between them becomes a line, and of their sums only the last stays. */
export function cellsDown(lines: readonly string[]): readonly string[] {
  let headings: readonly string[] = [];
  return lines.flatMap((line) => {
    const cells = line.split('|').map(cellText);
    const days = daysAcross(cells);
    if (days) {
      headings = days;
      return [];
    }
    const [kind, ...columns] = headings;
    const [truck = '', ...amounts] = cells;
    if (!kind || amounts.filter(Boolean).length === 0) return line;
    if (!piecesIn(truck).some((piece) => piece.kind === 'truck'))
      return [truck, amounts.findLast(Boolean)].join(CELL_BORDER);
    return amounts.flatMap((amount, at) =>
      amount && columns[at] ? [columns[at], truck, kind, amount].join(CELL_BORDER) : [],
    );
  });
}
