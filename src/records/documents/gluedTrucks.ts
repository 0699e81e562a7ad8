import { MONTH_STARTS } from './sheetDays';

/** "25 SEPTT 790 DAWMIZANI", "4467T928DVC" */
const GLUED = new RegExp(String.raw`(?<=\d|\b(?:${MONTH_STARTS})[a-z]*)(T ?\d{3} ?[A-Z]{3})`, 'gi');
const LEAST_LINES = 2;

/** A PDF may have lost the blanks between its columns: behind a day or a number, a truck begins the next one. */
export function withTrucksApart(lines: readonly string[]): readonly string[] {
  const glued = lines.filter((line) => line.search(GLUED) >= 0);
  return glued.length < LEAST_LINES ? lines : lines.map((line) => line.replace(GLUED, ' $1 '));
}
