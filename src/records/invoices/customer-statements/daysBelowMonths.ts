import { type Cell, cellText } from '@/records/documents/sheets/sheetCells';
import { dayOfMonthHeading } from '@/records/documents/sheets/sheetDays';

const OF_MONTH = /^(?:0?[1-9]|[12]\d|3[01])$/;

/** "29", below "AUGUST" in the same column, whatever heads it: the column's cells with whole days; null where none is so. */
export function daysBelowMonths(rows: readonly (readonly Cell[])[]): readonly Cell[] | null {
  const width = Math.max(0, ...rows.map((row) => row.length));
  for (let at = 0; at < width; at += 1) {
    let month = '';
    let isOne = false;
    const cells = rows.map((row) => {
      const text = cellText(row[at]);
      const isMonth = dayOfMonthHeading(text) !== null;
      if (isMonth) month = text;
      const isDay = month !== '' && OF_MONTH.test(text);
      isOne ||= isDay;
      return isMonth ? '' : isDay ? `${text} ${month}` : row[at];
    });
    if (isOne) return cells;
  }
  return null;
}
