import { type Cell, cellText } from '../documents/sheetCells';
import { DAY_IN_LINE } from '../documents/sheetDays';
import { findTable, type Table } from './tableColumns';
import { findHeadings, type Row } from './tableHeadings';

/** Its lines have days of their own, also where nobody can read them. */
const OWN_DAY = /\b(?:date|tarehe)\b/i;

/** "A/C 0150777 | 20.10.2026", above lines without days of their own: all of them are of that day. */
export function withDayOfHead(rows: readonly Row[]): { readonly rows: readonly Row[]; readonly table: Table } | null {
  const headings = findHeadings(rows);
  if (!headings) return null;
  const named = rows.slice(headings.from, headings.to + 1).flat();
  if (named.some((cell) => OWN_DAY.test(cellText(cell)))) return null;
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

/** A weekday beside the day. */
const BESIDE_DAY = 14;

/** "Wednesday 7 October 2026", alone above its lines: each of them gets it where its own day would stand. */
export function withDaysAbove(rows: readonly Row[]): readonly Row[] | null {
  let above = { day: '', at: 0 };
  let filled = 0;
  const dated = rows.map((row): Row => {
    const [first = 0, ...others] = row.flatMap((cell, at) => (cellText(cell) ? at : []));
    const text = cellText(row[first]);
    const [day = ''] = text.match(DAY_IN_LINE) ?? [];
    if (others.length === 0 && day && text.length <= day.length + BESIDE_DAY) {
      above = { day, at: first };
      return [];
    }
    if (!above.day || others.length < 2 || cellText(row[above.at])) return row;
    filled += 1;
    return row.with(above.at, above.day);
  });
  return filled > 0 ? dated : null;
}
