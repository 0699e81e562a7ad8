import { numberWord } from '@/core/money/numberWords';
import { twoDigits } from '@/core/time/businessTime';

import { dayReader, latestDayIn, monthAbove } from '../sheetDays';
import type { Piece } from './pieces';

/** "Tar 7", "Sat 17", "16": of the month above it */
const OF_MONTH_ABOVE = /^(?:tar(?:ehe)?\W*)?(\d{1,2})\W*$/i;
const MONTH_COUNTED = /\bmwezi wa (\w+)/i;

/** "MWEZI WA KUMI", "Oktoba 2026", "16.10.26": the month of the bare days below it */
function monthIn(line: string, pieces: readonly Piece[], near: string | undefined): string | undefined {
  const word = MONTH_COUNTED.exec(line)?.[1] ?? '';
  const counted = numberWord(word);
  const month = Number(word) || (counted?.kind === 'number' ? counted.value : 0);
  if (month && near) return `${near.slice(0, 4)}-${twoDigits(month)}`;
  const whole = pieces.flatMap(({ kind, text }) => (kind === 'day' ? (latestDayIn([text]) ?? []) : []));
  return whole[0]?.slice(0, 7) ?? monthAbove(pieces.flatMap(({ kind, text }) => (kind === 'month' ? text : [])));
}

/** Reads the days of a file, line by line: what stands above says of which month and year they are. */
export function daysOfLines(
  lines: readonly string[],
  pieces: readonly (readonly Piece[])[],
): (text: string, line: number) => string | null {
  const near = latestDayIn(lines);
  const months: (string | undefined)[] = [];
  for (const [at, line] of lines.entries()) months.push(monthIn(line, pieces[at] ?? [], near) ?? months.at(-1));
  const read = dayReader([], { near });
  return (text, line) => {
    const [, day] = OF_MONTH_ABOVE.exec(text) ?? [];
    const month = months[line];
    return day && month ? `${month}-${day.padStart(2, '0')}` : read(text);
  };
}
