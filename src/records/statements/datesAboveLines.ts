import { type Cell, cellText } from '../documents/sheetCells';
import { DATE_IN_TEXT_PATTERN } from '../documents/sheetDates';
import { findStatementTable, type StatementTable } from './tableColumns';
import { findTableHeadingRows, type SheetRow } from './tableHeadings';

/** Below this heading, each line has its own date, even if we can't read it. */
const OWN_DAY = /\b(?:date|tarehe)\b/i;

/** Gives all lines the date above the table, as in "A/C 0150777 | 20.10.2026", if they have none. */
export function applyDateAboveTable(
  rows: readonly SheetRow[],
): { readonly rows: readonly SheetRow[]; readonly table: StatementTable } | null {
  const headings = findTableHeadingRows(rows);
  if (!headings) return null;
  const named = rows.slice(headings.from, headings.to + 1).flat();
  if (named.some((cell) => OWN_DAY.test(cellText(cell)))) return null;
  const above = rows.slice(0, headings.from).flat().map(cellText).join(' · ');
  const [day, another] = new Set(above.match(DATE_IN_TEXT_PATTERN));
  if (!day || another) return null;
  const dated = rows.map((row, at): readonly Cell[] => {
    const isLine = at > headings.to && row.filter((cell) => cellText(cell)).length > 2;
    return [at === headings.from ? 'Date' : isLine ? day : '', ...row];
  });
  const table = findStatementTable(dated);
  // Any list may have a date above it. A statement also has balances, or says in which direction the money went.
  return table && (table.columns.balance ?? table.columns.direction) !== null ? { rows: dated, table } : null;
}

/** Longest text beside the date, such as a weekday. */
const BESIDE_DAY = 14;

/** Copies a date that is alone in its row, such as "Wednesday 7 October 2026", to the lines below it. */
export function copyDatesToLinesBelow(rows: readonly SheetRow[]): readonly SheetRow[] | null {
  let above = { day: '', at: 0 };
  let filled = 0;
  const dated = rows.map((row): SheetRow => {
    const [first = 0, ...others] = row.flatMap((cell, at) => (cellText(cell) ? at : []));
    const text = cellText(row[first]);
    const [day = ''] = text.match(DATE_IN_TEXT_PATTERN) ?? [];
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
