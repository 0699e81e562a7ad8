/*
 * Turns the text of a day into a date with the help of the lines above it. One pass down the file
 * notes for each line what was known before it, and the returned function looks that up by line
 * number.
 */
import { numberWord } from '@/core/money/numberWords';
import { twoDigits } from '@/core/time/businessTime';

import { type AboveDay, bareDayOf, dayReader, latestDayIn, monthAbove } from '@/records/documents/sheets/sheetDays';
import type { Piece } from './linePieces';

/** "Tar 7", "Sat 17", "16": of the month above it */
const OF_MONTH_ABOVE = /^(?:tar(?:ehe)?\W*)?(\d{1,2})\W*$/i;
const MONTH_COUNTED = /\bmwezi wa (\w+)/i;

/** "MWEZI WA KUMI", "Oktoba 2026" */
function monthIn(line: string, pieces: readonly Piece[], near: string | undefined): string | undefined {
  const word = MONTH_COUNTED.exec(line)?.[1] ?? '';
  const counted = numberWord(word);
  const month = Number(word) || (counted?.kind === 'number' ? counted.value : 0);
  // A counted month has no year, so it takes that of the latest day in the file: "mwezi wa 10"
  // beside 2026-10-19 gives 2026-10.
  if (month && near) return `${near.slice(0, 4)}-${twoDigits(month)}`;
  return monthAbove([line, ...pieces.flatMap(({ kind, text }) => (kind === 'month' ? text : []))]);
}

/** Reads the days of a file, line by line: what stands above says of which month and year they are. */
export function daysOfLines(
  lines: readonly string[],
  pieces: readonly (readonly Piece[])[],
): (text: string, line: number) => string | null {
  const near = latestDayIn(lines);
  const read = dayReader([], { near });
  let above: AboveDay = {};
  const aboveLines = lines.map((line, at): AboveDay => {
    const own = pieces[at] ?? [];
    const day = own.flatMap(({ kind, text }) => (kind === 'day' ? (read(text) ?? []) : [])).at(-1);
    // A line with money can't set the month, only the day.
    const isTitle = !own.some(({ kind }) => kind === 'money');
    const month = isTitle ? (monthIn(line, own, near) ?? day?.slice(0, 7)) : undefined;
    const before = above;
    // A new month drops the day before it, while a day alone keeps the month.
    above = month ? { month } : day ? { ...above, day } : above;
    // Returns the state from before this line, so no line counts as its own heading.
    return before;
  });
  return (text, line) => {
    const [, day] = OF_MONTH_ABOVE.exec(text) ?? [];
    return bareDayOf(day, aboveLines[line] ?? {}) ?? read(text);
  };
}
