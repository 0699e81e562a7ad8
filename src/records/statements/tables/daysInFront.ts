/*
 * Puts one more cell in front of the rows, holding the day that applies, so that a list whose days
 * stand in titles, or only on the first of several lines, gets a day column. One pass carries the
 * latest day and month downwards, so the order of rows matters. The collected days are then read
 * together and joined back to the rows by position.
 */
import { type Cell, cellText } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE, MONTH_OF_YEAR, withoutWeekday } from '@/records/documents/sheets/sheetDays';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { printedFigure } from '@/records/statements/printedFigure';
import type { Row } from '@/records/statements/tableHeadings';
import { readBalanceRow } from './balanceRows';
import { acrossMonths, readStatementDays } from './lineDays';
import { rowText } from './statementTable';

/** "Tar 7", "20.10", "19-Okt", "16/10/2026" */
const OWN_DAY =
  /^(?:tar(?:ehe)?\.?\s*)?(\d{1,2}(?:[./-]\d{1,2}|(?:st|nd|rd|th)?[\s./-]?(?!ago\b)[a-z]{3,9})?(?:[\s./-]+(?:20)?\d\d)?)\.?$/i;
const OF_MONTH = /^(?:0?[1-9]|[12]\d|3[01])$/;
/** "as above" */
const DITTO = /^(?:["'”„]+|do\.?|-\s?do\s?-)$/i;
/** A weekday beside the day. */
const BESIDE_DAY = 14;

/**
 * One of the two is set: a title with a day ends the month above it, and one with a month ends the
 * day.
 */
interface Title {
  readonly day?: string;
  readonly month?: string;
}

/** "Ijumaa 16 Oktoba 2026" or "OKTOBA 2026", alone above its lines */
function titleIn(row: Row): Title | null {
  const [text = '', another] = row.map(cellText).filter(Boolean);
  const [day] = text.match(DAY_IN_LINE) ?? [];
  if (another || !text) return null;
  if (day) return text.length <= day.length + BESIDE_DAY ? { day } : null;
  const [month] = text.match(MONTH_OF_YEAR) ?? [];
  if (month) return { month };
  // "Mon 19 Oct"
  const short = withoutWeekday(text);
  // A bare "7" is no title, since it names no month.
  return OWN_DAY.test(short) && !OF_MONTH.test(short) ? { day: short } : null;
}

/**
 * What stands above its lines holds for them: each line gets its day in front, whether that stands alone above it, in the
 * line above, or without its month or year; null where all lines have whole days.
 */
export function withDaysInFront(rows: readonly Row[]): readonly Row[] | null {
  const firstDay = rows.findIndex((row) => OF_MONTH.test(cellText(row.find((cell) => cellText(cell)))));
  // Two different months above the first bare day cancel each other out.
  const [monthOfHead = '', another] = new Set(
    rows.slice(0, Math.max(0, firstDay)).map(rowText).join(' · ').match(MONTH_OF_YEAR),
  );
  let [above, month] = ['', another ? '' : monthOfHead];
  let [isTold, areBare] = [false, true];
  const days: string[] = [];
  const lines = rows.map((row): Row => {
    const title = titleIn(row);
    if (title) {
      month = title.month ?? '';
      above = title.day ?? '';
      isTold ||= title.day !== undefined;
      // Each row pushes one entry, titles too, or the days would shift against `lines`.
      days.push('');
      return title.day ? [] : row;
    }
    const first = row.findIndex((cell) => cellText(cell));
    const text = cellText(row[first]);
    // A numeric cell is a day only while a month is known.
    const [, own = ''] = (typeof row[first] === 'number' && !month ? null : OWN_DAY.exec(withoutWeekday(text))) ?? [];
    const isBare = OF_MONTH.test(own);
    areBare &&= own === '' || isBare;
    // Under "Oktoba 2026", "7" becomes "7 Oktoba 2026" and holds until the next day or title.
    if (own && (!isBare || month)) above = isBare ? `${own} ${month}` : own;
    const isDay = own !== '' && (!isBare || month !== '');
    const isNone = SAYS_SUM.test(rowText(row)) || readBalanceRow(row) !== null;
    const isLine = !isNone && row.some((cell, at) => at > first && printedFigure(cell));
    days.push(isLine ? above : '');
    // The day now stands in front, so its old cell is emptied, in a copy of the row.
    return isDay || DITTO.test(text) ? row.with(first, '') : row;
  });
  const written = readStatementDays(days, null);
  const read = areBare ? acrossMonths(written) : written;
  return isTold || days.some(Boolean) ? lines.map((line, at): readonly Cell[] => [read[at], ...line]) : null;
}
