/*
 * Rewrites tables that spread days across columns, so that their days can be read as dates. One
 * function puts dates in place of weekday headings, the other moves day blocks that stand side by
 * side below each other. Both look for their heading among the first rows only, and return the
 * grid as it came if they find none.
 */
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { cellText, HEADER_ROWS, isTotalLabel } from './sheetCells';
import {
  createDateReader,
  DATE_IN_TEXT_PATTERN,
  DATE_WITHOUT_YEAR_PATTERN,
  readCellDate,
  readWeekdayNumber,
} from './sheetDates';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

const FIGURES = /\b\d{1,2}[/.-]\d{1,2}(?:[/.-]\d{2,4})?\b/;

/** Reads the date in a cell such as "Jumatatu 19/10" (Monday). */
function dayIn(cell: SheetCell | undefined): string | null {
  const text = cellText(cell);
  // A full date goes first, because the figures alone could match just a part of it. Without any
  // match, the reader gets the cell itself.
  const written =
    text.match(DATE_IN_TEXT_PATTERN)?.[0] ?? FIGURES.exec(text)?.[0] ?? DATE_WITHOUT_YEAR_PATTERN.exec(text)?.[0];
  return createDateReader([])(written ?? cell ?? '');
}

/** The columns in which each day begins. Empty unless the row contains nothing but days. */
function starts(row: Row): readonly number[] {
  const filled = row.flatMap((cell, at) => (cellText(cell) ? at : []));
  // A single date isn't enough, as it may just be the date of the table.
  return filled.length > 1 && filled.every((at) => dayIn(row[at]) !== null) ? filled : [];
}

const LEAST_WEEKDAYS = 3;
const isWeekday = (cell: SheetCell | undefined) => readWeekdayNumber(cell) >= 0;

/** Replaces column headings such as "Mon" with dates. Without a date above them, the last seven days count. */
export function replaceWeekdaysByDates(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row) => row.filter(isWeekday).length >= LEAST_WEEKDAYS);
  const headings = rows[at];
  if (!headings) return rows;
  const above = rows.slice(0, at).flat().map(cellText).join(' · ').match(DATE_IN_TEXT_PATTERN) ?? [];
  const named = readCellDate(above.at(-1) ?? '');
  const dayOf = (day: string) => new Date(day).getUTCDay();
  // A lone date on the weekday of the first heading begins the week: with Monday the 19th above
  // "Mon", the last day is the 25th. Any other date is itself the last day.
  const isFirst = named !== null && above.length === 1 && dayOf(named) === readWeekdayNumber(headings.find(isWeekday));
  const last = named === null ? businessDay() : isFirst ? addCalendarDays(named, 6) : named;
  // Each weekday becomes its latest date up to the last day. If that is a Wednesday (3), "Mon" (1)
  // goes back 2 days and "Thu" (4) goes back 6.
  const days = headings.map((cell) =>
    isWeekday(cell) ? addCalendarDays(last, -((dayOf(last) - readWeekdayNumber(cell) + 7) % 7)) : cell,
  );
  return rows.with(at, days);
}

/** Some tables have several days side by side, each with the same columns. Moves them below each other. */
export function stackDayColumns(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row, place) => {
    const [first = 0] = starts(row);
    const headings = rows[place + 1] ?? [];
    // The days must leave room on the left for columns that they share, and a digit in the row
    // below means that it holds data, not headings.
    return first > 0 && cellText(headings[0]) !== '' && headings.every((cell) => !/\d/.test(cellText(cell)));
  });
  const days = rows[at];
  const headings = rows[at + 1];
  if (!days || !headings) return rows;
  const from = starts(days);
  const [first = 0, second = 0] = from;
  const width = second - first;
  const isSame = (start: number) =>
    headings.slice(first, second).every((cell, place) => cellText(cell) === cellText(headings[start + place]));
  // The first two days set the width, so every block must repeat the same headings, or cells would
  // land under the wrong ones.
  if (!from.every(isSame)) return rows;
  // With days starting in columns 1 and 4, a row of seven cells gives two rows of four: cell 0
  // with 1 to 3, and cell 0 with 4 to 6.
  const own = (row: Row, start: number) => [...row.slice(0, first), ...row.slice(start, start + width)];
  const below = rows.slice(at + 2).filter((row) => !row.slice(0, first).some(isTotalLabel));
  return [
    ...rows.slice(0, at),
    own(headings, first),
    ...from.flatMap((start): SheetGrid => [[dayIn(days[start]) ?? ''], ...below.map((row) => own(row, start))]),
  ];
}
