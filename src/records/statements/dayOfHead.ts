import { type Cell, cellText } from '../documents/sheetCells';
import { DAY_IN_LINE } from '../documents/sheetDays';
import { findTable, type Table } from './tableColumns';
import { findHeadings, type Row } from './tableHeadings';

/** "A/C 0150777 | 20.10.2026", above lines without days of their own: all of them are of that day. */
export function withDayOfHead(rows: readonly Row[]): { readonly rows: readonly Row[]; readonly table: Table } | null {
  const headings = findHeadings(rows);
  if (!headings) return null;
  const above = rows.slice(0, headings.from).flat().map(cellText).join(' · ');
  const [day, another] = new Set(above.match(DAY_IN_LINE));
  if (!day || another) return null;
  const dated = rows.map((row, at): readonly Cell[] => {
    const isLine = at > headings.to && row.filter((cell) => cellText(cell)).length > 2;
    return [at === headings.from ? 'Date' : isLine ? day : '', ...row];
  });
  const table = findTable(dated);
  // Any list has a day above it: an account's has balances, or says which way the money went.
  return table && (table.columns.balance ?? table.columns.direction) !== null ? { rows: dated, table } : null;
}
