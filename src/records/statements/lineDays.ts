import { isCalendarDay } from '@/core/time/calendarDays';
import { type Cell, cellText } from '../documents/sheetCells';
import { readDay } from '../documents/sheetDays';

/** The days that a statement says it is about. */
export interface Period {
  readonly from: string;
  readonly to: string;
}

type Days = readonly string[];

const AMBIGUOUS = /^\d{1,2}[/.-]\d{1,2}[/.-]\d{2,4}/;

function swapped(day: string): string {
  const [year, month, ofMonth] = day.split('-');
  const other = [year, ofMonth, month].join('-');
  return isCalendarDay(other) ? other : day;
}

const dayNumber = (day: string) => Date.parse(day) / 86_400_000;

/** How far apart the lines lie that follow each other. */
function spread(days: Days): number {
  const filled = days.filter(Boolean).map(dayNumber);
  return filled.slice(1).reduce((sum, day, at) => sum + Math.abs(day - (filled[at] ?? day)), 0);
}

/** Every way to read a column: texts with the month in front, and days that a spreadsheet took the wrong way round. */
function readings(column: readonly Cell[]): readonly Days[] {
  const hasTexts = column.some((cell) => AMBIGUOUS.test(cellText(cell)));
  const read = (isMonthFirst: boolean, areStoredSwapped: boolean) =>
    column.map((cell) => {
      const day = readDay(cell, { isMonthFirst }) ?? '';
      if (!isCalendarDay(day)) return '';
      return areStoredSwapped && typeof cell === 'number' ? swapped(day) : day;
    });
  const areMixed = hasTexts && column.some((cell) => typeof cell === 'number');
  return [
    read(false, false),
    ...(hasTexts ? [read(true, false)] : []),
    ...(areMixed ? [read(false, true), read(true, true)] : []),
  ];
}

const isWithin = (day: string, { from, to }: Period) => day >= from && day <= to;

/**
 * The days of a column as YYYY-MM-DD, empty for what is none. Where the month may stand in front, they follow the
 * period, else the reading in which the lines lie closest together; else the day comes first.
 */
export function readStatementDays(column: readonly Cell[], period: Period | null): Days {
  const outside = (days: Days) => (period ? days.filter((day) => day && !isWithin(day, period)).length : 0);
  const [best = []] = readings(column)
    .map((days) => ({ days, outside: outside(days), spread: spread(days) }))
    .toSorted((a, b) => a.outside - b.outside || a.spread - b.spread)
    .map(({ days }) => days);
  if (!period) return best;
  return best.map((day) => (day && !isWithin(day, period) && isWithin(swapped(day), period) ? swapped(day) : day));
}

/** The period as the head of a file writes it. */
export function readPeriod(from: string | undefined, to: string | undefined): Period | null {
  const [first, last] = readStatementDays([from, to], null);
  return first && last && first <= last ? { from: first, to: last } : null;
}
