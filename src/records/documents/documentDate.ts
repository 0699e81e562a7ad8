import { type Cell, cellText } from './sheetCells';
import { DATE_IN_TEXT_PATTERN, type DateOptions, readCellDate, readWeekdayDate } from './sheetDates';

type Row = readonly Cell[];

const SAYS_DAY = /\b(?:date|dated|day|tarehe|siku)\b/i;
/** Words for dates that aren't the day of the costs, such as a due date. */
const OTHER_DAY = /\b(?:due|print\w*|expir\w*|valid\w*|birth|period|from|to|hadi|mpaka)\b/i;

/** Null if there are two dates, because they are a period. */
export function findOnlyRowDate(row: Row, days?: DateOptions): string | null {
  const text = row.map(cellText).filter(Boolean).join(' ');
  const written = text.match(DATE_IN_TEXT_PATTERN) ?? [];
  if (written.length > 1 || OTHER_DAY.test(text)) return null;
  if (written[0]) return readCellDate(written[0], days);
  const title = readWeekdayDate(text);
  if (title) return title;
  // A workbook stores dates as numbers. Such a number counts if it is alone or has a label.
  const stored = row.filter(
    (cell) => typeof cell === 'number' && Number.isInteger(cell) && cell > 36_000 && cell < 60_000,
  );
  const isAlone = row.filter((cell) => cellText(cell)).length === 1;
  return stored.length === 1 && (isAlone || SAYS_DAY.test(text)) ? readCellDate(stored[0], days) : null;
}

/** The date of a document whose lines have none. It is printed above the lines, or with a label below them. */
export function readDocumentDate(
  topRows: readonly Row[],
  bottomRows: readonly Row[],
  days?: DateOptions,
): string | null {
  const named = bottomRows.filter((row) => row.some((cell) => SAYS_DAY.test(cellText(cell))));
  const found = [topRows, named].map((rows) => new Set(rows.flatMap((row) => findOnlyRowDate(row, days) ?? [])));
  return found.map((each) => (each.size === 1 ? [...each][0] : undefined)).find(Boolean) ?? null;
}
