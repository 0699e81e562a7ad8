import { businessDay } from '@/core/time/businessTime';
import { isValidDate } from '@/core/time/calendarDays';
import { type Cell, cellText } from '../documents/sheetCells';
import { readCellDate, removeWeekday } from '../documents/sheetDates';

/** The period that a statement covers. */
export interface StatementDateRange {
  readonly from: string;
  readonly to: string;
}

type Days = readonly string[];

const AMBIGUOUS = /^\d{1,2}(?:[/.-]\d{1,2}[/.-]\d{2,4}|[\s/-]\d{1,2}$)/;
/** Such as "02/11", "11 02", "02NOV" or "Nov 2". */
const WITHOUT_YEAR = /^(?:(\d{1,2})[\s/-](\d{1,2})|(\d{1,2})[\s-]?([a-z]{3,9})|([a-z]{3,9})\.? (\d{1,2}))$/i;

const isWithin = (day: string, { from, to }: StatementDateRange) => day >= from && day <= to;

/** Takes a missing year from the statement's period. Without a period, it's the latest possible year. */
function dayOf(cell: Cell, isMonthFirst: boolean, period: StatementDateRange | null): string {
  const [first, second] = WITHOUT_YEAR.exec(removeWeekday(cell))?.slice(1).filter(Boolean) ?? [];
  const read = (written: Cell) => {
    const day = readCellDate(written, { isMonthFirst }) ?? '';
    return isValidDate(day) ? day : '';
  };
  if (!first || !second || typeof cell === 'number') return read(cell);
  const today = businessDay();
  const latest = Number((period?.to ?? today).slice(0, 4));
  const between = /[a-z]/i.test(first + second) ? ' ' : '/';
  const days = [latest, latest - 1].map((year) => read([first, second, year].join(between)));
  return days.find((day) => day && (period ? isWithin(day, period) : day <= today)) ?? days[0] ?? '';
}

export function isDateWithoutYear(cell: Cell): boolean {
  return typeof cell !== 'number' && WITHOUT_YEAR.test(removeWeekday(cell)) && dayOf(cell, false, null) !== '';
}

function swapped(day: string): string {
  const [year, month, ofMonth] = day.split('-');
  const other = [year, ofMonth, month].join('-');
  return isValidDate(other) ? other : day;
}

const dayNumber = (day: string) => Date.parse(day) / 86_400_000;

/** The days between one line and the next, added up. */
function spread(days: Days): number {
  const filled = days.filter(Boolean).map(dayNumber);
  return filled.slice(1).reduce((sum, day, at) => sum + Math.abs(day - (filled[at] ?? day)), 0);
}

/** All ways to read a column of dates: with the month first, or with day and month swapped by a spreadsheet. */
function readings(column: readonly Cell[], period: StatementDateRange | null): readonly Days[] {
  const hasTexts = column.some((cell) => AMBIGUOUS.test(cellText(cell)));
  const read = (isMonthFirst: boolean, areStoredSwapped: boolean) =>
    column.map((cell) => {
      const day = dayOf(cell, isMonthFirst, period);
      return day && areStoredSwapped && typeof cell === 'number' ? swapped(day) : day;
    });
  const areMixed = hasTexts && column.some((cell) => typeof cell === 'number');
  return [
    read(false, false),
    ...(hasTexts ? [read(true, false)] : []),
    ...(areMixed ? [read(false, true), read(true, true)] : []),
  ];
}

/**
 * The dates of a column as YYYY-MM-DD, or empty. If the month may come first, we take the dates that fit the period, or
 * else those closest together. If these are equal, the day comes first.
 */
export function readStatementDates(column: readonly Cell[], period: StatementDateRange | null): Days {
  const outside = (days: Days) => (period ? days.filter((day) => day && !isWithin(day, period)).length : 0);
  const [best = []] = readings(column, period)
    .map((days) => ({ days, outside: outside(days), spread: spread(days) }))
    .toSorted((a, b) => a.outside - b.outside || a.spread - b.spread)
    .map(({ days }) => days);
  if (!period) return best;
  return best.map((day) => (day && !isWithin(day, period) && isWithin(swapped(day), period) ? swapped(day) : day));
}

/** Reads the period from the head of a file. */
export function readStatementDateRange(from: string | undefined, to: string | undefined): StatementDateRange | null {
  const [first, last] = readStatementDates([from, to], null);
  return first && last && first <= last ? { from: first, to: last } : null;
}
