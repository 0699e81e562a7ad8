import { type Cell, cellText } from './sheetCells';
import { DAY_IN_LINE, type DateOptions, readDay, readWeekday } from './sheetDays';

type Row = readonly Cell[];

const SAYS_DAY = /\b(?:date|dated|day|tarehe|siku)\b/i;
/** Of something else than the costs. */
const OTHER_DAY = /\b(?:due|print\w*|expir\w*|valid\w*|birth|period|from|to|hadi|mpaka)\b/i;

/** The one day that a row names: two are a period. */
export function dayOfRow(row: Row, days?: DateOptions): string | null {
  const text = row.map(cellText).filter(Boolean).join(' ');
  const written = text.match(DAY_IN_LINE) ?? [];
  if (written.length > 1 || OTHER_DAY.test(text)) return null;
  if (written[0]) return readDay(written[0], days);
  const title = readWeekday(text);
  if (title) return title;
  // As a workbook stores it: beside its label, or alone.
  const stored = row.filter(
    (cell) => typeof cell === 'number' && Number.isInteger(cell) && cell > 36_000 && cell < 60_000,
  );
  const isAlone = row.filter((cell) => cellText(cell)).length === 1;
  return stored.length === 1 && (isAlone || SAYS_DAY.test(text)) ? readDay(stored[0], days) : null;
}

/** The day of a paper whose lines have none: it stands above them, or in the foot beside its label. */
export function dayOfPaper(top: readonly Row[], foot: readonly Row[], days?: DateOptions): string | null {
  const named = foot.filter((row) => row.some((cell) => SAYS_DAY.test(cellText(cell))));
  const found = [top, named].map((rows) => new Set(rows.flatMap((row) => dayOfRow(row, days) ?? [])));
  return found.map((each) => (each.size === 1 ? [...each][0] : undefined)).find(Boolean) ?? null;
}
