import { type Cell, cellText, saysSum } from '../documents/sheetCells';
import { DAY_IN_LINE, MONTH_STARTS } from '../documents/sheetDays';
import { readBalanceRow } from './balanceRows';
import { findTable, type Table } from './tableColumns';
import { findHeadings, isHeadingAgain, type Row } from './tableHeadings';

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

const OF_DAYS = /^(?:day|date|siku|tar(?:ehe)?\.?)$/i;
const MONTH = new RegExp(String.raw`\b(?:${MONTH_STARTS})[a-z]*[\s,.-]+20\d\d\b`, 'gi');

/** "PETTY CASH - OCTOBER 2026", above a column with only the days of that month. */
export function withMonthOfHead(rows: readonly Row[]): readonly Row[] | null {
  const headings = rows.findIndex((row) => row.some((cell) => OF_DAYS.test(cellText(cell))));
  const column = rows[headings]?.findIndex((cell) => OF_DAYS.test(cellText(cell))) ?? -1;
  const [month, another] = new Set(rows.slice(0, Math.max(0, headings)).flat().map(cellText).join(' · ').match(MONTH));
  const days = rows.slice(headings + 1).flatMap((row) => cellText(row[column]) || []);
  const areOfMonth = days.length > 1 && days.every((day) => /^(?:0?[1-9]|[12]\d|3[01])$/.test(day));
  if (!month || another || !areOfMonth) return null;
  return rows.map((row, at) =>
    at > headings && cellText(row[column]) ? row.with(column, `${cellText(row[column])} ${month}`) : row,
  );
}

const TIME = /^\d{1,2}[:.]\d\d(?::\d\d)?(?: ?[ap]m)?$/i;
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
    const own = cellText(row[above.at]);
    if (!above.day || others.length < 2 || (own && !TIME.test(own))) return row;
    filled += 1;
    return row.with(above.at, `${above.day} ${own}`.trim());
  });
  return filled > 0 ? dated : null;
}
