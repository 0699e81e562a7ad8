import { isCalendarDay } from '@/core/time/calendarDays';

const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec'];
const TIME = String.raw`(?:[\sT]+\d{1,2}:\d\d.*)?`;
const YEAR_FIRST = new RegExp(String.raw`^(\d{4})[-/](\d{1,2})[-/](\d{1,2})${TIME}$`, 'i');
const NUMBERS = new RegExp(String.raw`^(\d{1,2})[-/.](\d{1,2})[-/.](\d{4}|\d\d)${TIME}$`, 'i');
const MONTH_NAMED = new RegExp(String.raw`^(\d{1,2})[\s-]+([a-z]{3,})[\s-]+(\d{4}|\d\d)${TIME}$`, 'i');

/** The days between which a workbook's number can be one: 1970 to 2100. */
const SERIAL = { first: 25_569, last: 73_051, ofEpoch: 25_569 };

export type StatementCell = string | number;

/** Banks write the day first, unless a date of the file can't be read so: "03/25/2026". */
export function isMonthFirst(cells: readonly StatementCell[]): boolean {
  return cells.some((cell) => Number(NUMBERS.exec(String(cell).trim())?.[2]) > 12);
}

/** The day of a cell as YYYY-MM-DD; empty when there is none that can be read. */
export function parseDate(cell: StatementCell, monthFirst = false): string {
  if (typeof cell === 'number') {
    if (cell < SERIAL.first || cell > SERIAL.last) return '';
    return new Date((Math.floor(cell) - SERIAL.ofEpoch) * 86_400_000).toISOString().slice(0, 10);
  }
  const text = cell.trim();
  const [, year, month, day] = YEAR_FIRST.exec(text) ?? [];
  if (year) return dayOf(year, month, day);
  const [, first, second, last] = NUMBERS.exec(text) ?? [];
  if (last) return monthFirst ? dayOf(last, first, second) : dayOf(last, second, first);
  const [, named, name = '', ofYear] = MONTH_NAMED.exec(text) ?? [];
  return dayOf(ofYear, String(MONTHS.indexOf(name.slice(0, 3).toLowerCase()) + 1), named);
}

function dayOf(year = '', month = '', day = ''): string {
  const date = `${year.length === 2 ? `20${year}` : year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  return isCalendarDay(date) ? date : '';
}

/** A line without a day of its own has that of the line above; the first ones have that of the first with a day. */
export function withDays<Line extends { readonly date: string }>(lines: readonly Line[]): readonly Line[] {
  let date = lines.find((line) => line.date)?.date ?? '';
  return lines.map((line) => {
    date = line.date || date;
    return line.date ? line : { ...line, date };
  });
}
