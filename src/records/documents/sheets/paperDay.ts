import { type Cell, cellText } from './sheetCells';
import { DAY_IN_LINE, type DateOptions, readDay, readWeekday, SHORT_DAY_IN_NAME } from './sheetDays';

type Row = readonly Cell[];

const SAYS_DAY = /\b(?:date|dated|day|tarehe|siku)\b/i;
/** Of something else than the costs. */
const OTHER_DAY = /\b(?:due|print\w*|expir\w*|valid\w*|birth|period)\b/i;
/** "Up to 18 October", "18-20 October"; "delivered to trucks" has the word, too. */
const BEGINS = /(?:\b(?:from|to|hadi|mpaka|kuanzia)[\s:]*|\d\s*(?:[-–]|to|na|and|&)\s*)$/i;
const ENDS = /^\s*(?:to|hadi|mpaka)\b/i;

function isOfPeriod(text: string, day: string): boolean {
  const at = text.indexOf(day);
  return BEGINS.test(text.slice(0, at)) || ENDS.test(text.slice(at + day.length));
}

const isStoredDay = (cell: Cell) =>
  typeof cell === 'number' && Number.isInteger(cell) && cell > 36_000 && cell < 60_000;

const OF_JOB = /\b(?:job|jc|card)\b/i;

/**
 * A row as it reads: the only number in the title of a job, or beside the label of a day, is that day. So is one in the
 * column of days, if the row has one.
 */
export function withDayWritten<Filled extends Cell>(row: readonly Filled[], ofDays = -1): readonly (Filled | string)[] {
  const text = row.map(cellText).join(' ');
  const isOne = row.filter((cell) => typeof cell === 'number').length === 1;
  const isAlone = isOne && (SAYS_DAY.test(text) || OF_JOB.test(text));
  return row.map((cell, at) => (isStoredDay(cell) && (isAlone || at === ofDays) ? (readDay(cell) ?? cell) : cell));
}

/** The one day that a row names: two are a period. */
export function dayOfRow(row: Row, days?: DateOptions): string | null {
  const text = row.map(cellText).filter(Boolean).join(' ');
  const written = text.match(DAY_IN_LINE) ?? text.match(SHORT_DAY_IN_NAME) ?? [];
  if (written.length > 1 || OTHER_DAY.test(text)) return null;
  if (written[0]) return isOfPeriod(text, written[0]) ? null : readDay(written[0], days);
  const title = readWeekday(text);
  if (title) return title;
  // As a workbook stores it: beside its label, or alone.
  const stored = row.filter(isStoredDay);
  const isAlone = row.filter((cell) => cellText(cell)).length === 1;
  const isDay = stored.length === 1 && (isAlone || SAYS_DAY.test(text)) && !isOfPeriod(text, String(stored[0]));
  return isDay ? readDay(stored[0], days) : null;
}

/** "Date: …", "Invoice date …"; "Delivery date" and "Loaded" tell of what was done. */
const OWN_LABEL =
  /(?:^|[|,;:)\]\d][^\S\n]*|[^\S\n]{2,}|\b(?:invoice|inv|bill|receipt|issue|ankara|risiti)[^\S\n]+)(?:date|dated|tarehe)\b[^a-z\d\n]*/gim;
const LONGEST_DAY = 24;

/** The day that a paper calls its own, whatever other days stand on it. */
export function ownDayIn(text: string, days?: DateOptions): string | null {
  const called = [...text.matchAll(OWN_LABEL)].flatMap(({ 0: label, index }) => {
    const behind = text.slice(index + label.length).slice(0, LONGEST_DAY);
    const [written] = behind.matchAll(DAY_IN_LINE);
    return written?.index === 0 ? (readDay(written[0], days) ?? []) : [];
  });
  return called[0] ?? null;
}

/** The day of a paper whose lines have none: it stands above them, or in the foot beside its label. */
export function dayOfPaper(top: readonly Row[], foot: readonly Row[], days?: DateOptions): string | null {
  const own = ownDayIn(top.map((row) => row.map(cellText).filter(Boolean).join('  ')).join('\n'), days);
  if (own) return own;
  const named = foot.filter((row) => row.some((cell) => SAYS_DAY.test(cellText(cell))));
  const found = [top, named].map((rows) => new Set(rows.flatMap((row) => dayOfRow(row, days) ?? [])));
  return found.map((each) => (each.size === 1 ? [...each][0] : undefined)).find(Boolean) ?? null;
}
