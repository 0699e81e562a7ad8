import { businessDay } from '@/core/time/businessTime';
import { isCalendarDay } from '@/core/time/calendarDays';
import { type Cell, cellText } from '@/records/documents/sheets/sheetCells';
import { DAY_PIECE, MONTH_OF_YEAR } from '@/records/documents/sheets/sheetDays';
import { extractBankStatementMetadata } from '@/records/documents/slips/bankStatementHeader';
import type { Row } from '@/records/statements/tableHeadings';
import { acrossMonths, readPeriod, readStatementDays } from './lineDays';

const FEWEST = 2;
const YEARS_BACK = 2;

/** "191026" as "19/10/26", "261019" too; null for any other number. */
function apart(figures: string, isYearFirst: boolean): string | null {
  const [first = '', month = '', last = ''] = /^(\d\d)(\d\d)(\d\d)$/.exec(figures)?.slice(1) ?? [];
  const [day, year] = isYearFirst ? [last, first] : [first, last];
  const written = `20${year}-${month}-${day}`;
  const today = businessDay();
  const isRecent = written <= today && Number(written.slice(0, 4)) >= Number(today.slice(0, 4)) - YEARS_BACK;
  return isRecent && isCalendarDay(written) ? `${day}/${month}/${year}` : null;
}

/** Numbers of which each is a day, in the order of days, are no references. */
function daysOf(numbers: readonly string[]): readonly string[] | null {
  for (const isYearFirst of [false, true]) {
    const days = numbers.flatMap((number) => apart(number, isYearFirst) ?? []);
    const inOrder = days.map((day) => day.split('/').toReversed().join(''));
    const areSorted = [1, -1].some((way) =>
      inOrder.every((day, at) => at === 0 || way * (Number(day) - Number(inOrder[at - 1])) >= 0),
    );
    if (days.length >= FEWEST && days.length === numbers.length && areSorted) return days;
  }
  return null;
}

/** A column with days such as "191026" gets them as everybody reads them. */
export function withDaysApart<Filled extends Cell>(
  rows: readonly (readonly (Filled | string)[])[],
): readonly (readonly (Filled | string)[])[] {
  const isNumber = (cell: Cell) => /^\d{5,6}$/.test(cellText(cell));
  const column = rows.find((row) => row.some(isNumber))?.findIndex(isNumber) ?? -1;
  const places = rows.flatMap((row, at) => (isNumber(row[column]) ? at : []));
  const days = column < 0 ? null : daysOf(places.map((at) => cellText(rows[at]?.[column]).padStart(6, '0')));
  if (!days) return rows;
  const written = new Map(places.map((at, place) => [at, days[place]]));
  return rows.map((row, at) => {
    const day = written.get(at);
    return day ? row.with(column, day) : row;
  });
}

/** The days in front of printed lines in full; all other lines move along, as columns are known by their place. */
function withDaysInFront(lines: readonly string[], days: ReadonlyMap<number, string>, front: RegExp) {
  const longest = Math.max(
    ...[...days].map(([at, day]) => day.length - (front.exec(lines[at] ?? '')?.[1]?.length ?? 0)),
  );
  return lines.map((line, at) => {
    const day = days.get(at);
    const [, own = ''] = front.exec(line) ?? [];
    return day ? line.replace(own, day.padEnd(own.length + longest)) : ' '.repeat(longest) + line;
  });
}

const TOGETHER = /^\s*(\d{6})(?=\s)/;
const ALONE = /^\s*(\d{1,2})(?=\s+[^\s\d])/;
const DOTTED = /^(\s*\d{1,2})\.(\d{1,2})(?:\.(?=\s)|(?=\s+[^\s\d]))/;
const OF_DAYS = /^\s*(?:day|date|siku|tar(?:ehe)?)\b/i;

/** "19.10  Maintenance fee", where no line begins with another figure of this form */
function withSlashes(lines: readonly string[]): readonly string[] {
  const days = lines.flatMap((line) => DOTTED.exec(line)?.slice(1).map(Number) ?? []);
  const areDays = days.every((figure, at) => figure > 0 && figure <= (at % 2 === 0 ? 31 : 12));
  return days.length > 2 * FEWEST && areDays ? lines.map((line) => line.replace(DOTTED, '$1/$2')) : lines;
}

/** "04 DEC  PAYE NOV 2026" has its own month. */
const hasMonth = (line: string) => line.trim().replace(/\s+/g, ' ').search(DAY_PIECE) === 0;

/** Does some day of "November 2026" lie in the period that the statement is about? */
function monthsOf(lines: readonly string[]): (month: string) => boolean {
  const { periodFrom, periodTo } = extractBankStatementMetadata(lines);
  const period = readPeriod(periodFrom, periodTo);
  return (month) => {
    const [first = ''] = readStatementDays([`1 ${month}`], null);
    const isWithin = period && first.slice(0, 7) >= period.from.slice(0, 7) && first <= period.to;
    return period === null || isWithin === true;
  };
}

/** Lines that begin with "191026", or with "19" below "October 2026", begin with the whole day. */
function withPrintedDays(lines: readonly string[]): readonly string[] {
  const together = lines.flatMap((line, at) => (TOGETHER.test(line) ? at : []));
  const days = daysOf(together.map((at) => TOGETHER.exec(lines[at] ?? '')?.[1] ?? ''));
  if (days) return withDaysInFront(lines, new Map(together.map((at, place) => [at, days[place] ?? ''])), TOGETHER);
  const heading = lines.findIndex((line) => OF_DAYS.test(line));
  const isMonthOfFile = monthsOf(lines.slice(0, Math.max(0, heading)));
  let month = '';
  const ofMonth = new Map<number, string>();
  for (const [at, line] of lines.entries()) {
    const day = at > heading && !hasMonth(line) ? ALONE.exec(line)?.[1] : undefined;
    if (day && month && Number(day) > 0 && Number(day) <= 31) ofMonth.set(at, `${day.padStart(2, '0')} ${month}`);
    else month = line.match(MONTH_OF_YEAR)?.find(isMonthOfFile) ?? month;
  }
  if (heading < 0 || ofMonth.size <= FEWEST) return lines;
  const read = acrossMonths(readStatementDays([...ofMonth.values()], null));
  return withDaysInFront(lines, new Map([...ofMonth.keys()].map((at, place) => [at, read[place] ?? ''])), ALONE);
}

/** What stands as "191026", or in a printed text only as "19" below the month, becomes a day that everybody reads. */
export function withWholeDays(rows: readonly Row[]): readonly Row[] {
  // Blanks in front of a printed line tell its column.
  const lines = rows.flatMap(([cell, ...others]) => (others.length === 0 ? String(cell ?? '') : []));
  return lines.length === rows.length ? withPrintedDays(withSlashes(lines)).map((line) => [line]) : withDaysApart(rows);
}
