import { type Cell, cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { findHeadings, isHeadingAgain, type Row } from '@/records/statements/tableHeadings';
import { readBalanceRow } from './balanceRows';
import { findTable, type Table } from './tableColumns';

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
    const isLine =
      at > headings.to && row.filter((cell) => cellText(cell)).length > 2 && !isHeadingAgain(row) && !row.some(saysSum);
    return [at === headings.from ? 'Date' : isLine ? day : '', ...row];
  });
  const table = findTable(dated);
  // Any list has a day above it: an account's has balances, or says which way the money went.
  const hasBalances = rows.filter((row) => readBalanceRow(row)).length > 1;
  const isOfAccount = table && (hasBalances || (table.columns.balance ?? table.columns.direction) !== null);
  return isOfAccount ? { rows: dated, table } : null;
}
