import { businessDay, LONG_MONTHS, padTwoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { type Cell, cellText } from './sheetCells';

export interface DateOptions {
  /** The month of the file, from 1 to 12. It tells 3 April from 4 March. */
  readonly hintMonth?: number;
  readonly isMonthFirst?: boolean;
}

const DAY_MS = 24 * 60 * 60 * 1000;
/** Days between day 0 of a workbook and 1 January 1970. */
const SERIAL_START = 25_569;
const SWAHILI_MONTHS = 'januari,februari,machi,aprili,mei,juni,julai,agosti,septemba,oktoba,novemba,desemba'.split(',');

const YEAR_FIRST = /^(\d{4})[/.-](\d{1,2})[/.-](\d{1,2})(?!\d)/;
const COMPACT = /^(20\d\d)(\d\d)(\d\d)$/;
const YEAR_LAST = /^(\d{1,2})[/.-](\d{1,2})[/.-](\d{4}|\d{2})(?!\d)/;
const DAY_AND_MONTH = /\b(\d{1,2})(?:st|nd|rd|th)?[\s-]+([a-z]{3,9})\b[\s.,-]*(\d{4}|\d{2})\b/i;
/** A date without separators, such as "12Aug26". */
const TOGETHER = /^(\d{1,2})([a-z]{3})(\d{4}|\d{2})\b/i;
const MONTH_AND_DAY = /\b([a-z]{3,9})\b\.?\s+(\d{1,2})(?:st|nd|rd|th)?,?\s+(\d{4})\b/i;
const MONTH_OF_FILE = new RegExp(
  String.raw`\b(${LONG_MONTHS.join('|')}|jan|feb|mar|apr|jun|jul|aug|sept?|oct|nov|dec)\s+(\d{4})\b`,
  'i',
);

const MONTH_STARTS = [...LONG_MONTHS, ...SWAHILI_MONTHS].map((name) => name.slice(0, 3).toLowerCase()).join('|');
const WORD = `(?:${MONTH_STARTS})[a-z]*`;
/** Finds dates such as "05/03/2026", "5.3.26", "05-Mar-26", "5 March 2026", "Mar 5, 2026" or "05Mar26". */
export const DATE_IN_TEXT_PATTERN = new RegExp(
  [
    String.raw`(?<!\d|\d[.,])(?:\d{4}([/.-])\d{1,2}\1\d{1,2}|\d{1,2}([/.-])\d{1,2}\2\d{4})(?!\d)`,
    // "BSI-26-10-88" and "Invoice no. 26/10/18" are document numbers, not dates.
    String.raw`(?<!\d|\d[.,]|[a-z][/-]|\b(?:no|number|namba|inv|invoice|ankara|ref)\b[.:#]{0,2} ?)\d{1,2}([/.-])\d{1,2}\3\d{2}(?!\d)`,
    String.raw`(?<!\d)\d{1,2}(?:st|nd|rd|th)?[\s-]+${WORD}[.,]?(?:[\s-]+20\d{2}|-\d{2})(?!\d|,\d)`,
    String.raw`\b${WORD}\.?\s+\d{1,2}(?:st|nd|rd|th)?,?\s+20\d{2}(?![\d,])`,
    String.raw`\b\d{1,2}(?:${MONTH_STARTS})(?:20)?\d{2}\b`,
  ].join('|'),
  'gi',
);

/** Names of months in full or with three letters. "AGO" is left out, because it means diesel. */
const MONTH = [...LONG_MONTHS, ...SWAHILI_MONTHS, 'Sept']
  .flatMap((name) => [name, name.slice(0, 3)])
  .filter((name) => name !== 'ago')
  .join('|');
const WEEKDAY_NAME = '(?:mon|tue|wed|thu|fri|sat|sun|juma|alhamisi|ijumaa)[a-z]*[.,]?';
const DAY_LABEL = String.raw`(?:tar(?:ehe)?|date)\b[.:]?`;
const IN_FIGURES = String.raw`[/.-](?:0?[1-9]|1[0-2])(?=\s+[^\d\s]|$)`;
const IN_WORDS = String.raw`(?:st|nd|rd|th)?[\s-]?(?:${MONTH})\b(?!\W*20\d\d\b)`;
const OF_MONTH = `(?:${IN_FIGURES}|${IN_WORDS})`;
/**
 * A date without a year, at the start of a line or after "tarehe" (date): "09 OCT", "05.10", "Jumatatu 19" (Monday 19)
 * or "Tar 17". `createDateReader` reads it.
 */
export const DATE_WITHOUT_YEAR_PATTERN = new RegExp(
  [
    String.raw`^\d{1,2}${OF_MONTH}`,
    String.raw`^${WEEKDAY_NAME}\s+\d{1,2}${OF_MONTH}?(?=\s+[^\d\s])`,
    String.raw`\b${DAY_LABEL}\s*\d{1,2}(?:${OF_MONTH}|(?![/.,-]?\d))`,
  ].join('|'),
  'i',
);

const SHORT_DAY_IN_NAME = new RegExp(String.raw`(?<!\d)\d{1,2}[\s-](?:${MONTH_STARTS})[a-z]*\b(?![\s-]*\d{4})`, 'gi');

/** From 1 to 12, or 0 if the word isn't a month. */
function monthNumber(word: string): number {
  const start = word.toLowerCase();
  const isMonth = (name: string) => name.toLowerCase().startsWith(start === 'sept' ? 'sep' : start);
  return LONG_MONTHS.findIndex(isMonth) + 1 || SWAHILI_MONTHS.findIndex(isMonth) + 1;
}

/** No cost is from a year such as "88". */
const LAST_SHORT_YEAR = 60;

/** Doesn't check how many days the month has. Callers that use the date show what the file says. */
function formatYmd(year: number, month: number, day: number): string | null {
  const isYear = year <= LAST_SHORT_YEAR || year > 99;
  const isDate = isYear && month >= 1 && month <= 12 && day >= 1 && day <= 31;
  return isDate ? `${year < 100 ? 2000 + year : year}-${padTwoDigits(month)}-${padTwoDigits(day)}` : null;
}

function parseExcelSerialDate(cell: Cell): string | null {
  const serial = Number(cellText(cell).replaceAll(',', '') || Number.NaN);
  if (!(serial >= 20_000 && serial <= 80_000)) return null;
  return new Date(Math.round((serial - SERIAL_START) * DAY_MS)).toISOString().slice(0, 10);
}

/** The day comes first, unless only the other order gives a valid date or fits the file. */
function parseSlashDate(first: number, second: number, year: number, options: DateOptions): string | null {
  const isMonthFirst = first <= 12 && (second > 12 || options.isMonthFirst || first === options.hintMonth);
  return isMonthFirst ? formatYmd(year, first, second) : formatYmd(year, second, first);
}

/** A weekday before a date, as in "Mon 02/03/2026". */
const WEEKDAY = /^[a-z]{3,9}[.,]?\s+(?=\d{1,4}[/.-]\d)/i;

/** Reads dates exactly as written, so that time zones don't change them. */
function readWrittenDay(written: string, options: DateOptions): string | null {
  const text = written.replace(WEEKDAY, '');
  const [, year, month, day] = YEAR_FIRST.exec(text) ?? [];
  if (year) return formatYmd(Number(year), Number(month), Number(day));
  const [, compactYear, compactMonth, compactDay] = COMPACT.exec(text) ?? [];
  if (compactYear) return formatYmd(Number(compactYear), Number(compactMonth), Number(compactDay));
  const [, first, second, lastYear] = YEAR_LAST.exec(text) ?? [];
  if (first) return parseSlashDate(Number(first), Number(second), Number(lastYear), options);
  const [, dayBefore, word = '', itsYear] = DAY_AND_MONTH.exec(text) ?? TOGETHER.exec(text) ?? [];
  if (dayBefore) return formatYmd(Number(itsYear), monthNumber(word), Number(dayBefore));
  const [, wordBefore = '', dayAfter, yearAfter] = MONTH_AND_DAY.exec(text) ?? [];
  return wordBefore ? formatYmd(Number(yearAfter), monthNumber(wordBefore), Number(dayAfter)) : null;
}

/** Reads "Today 11:20" and the like, counted from the day on which the file is read. */
function readNamedDay(text: string): string | null {
  const [, word = ''] = /^(today|leo|yesterday|jana|juzi)\b[\s\d:,apm]*$/i.exec(text) ?? [];
  const back = { today: 0, leo: 0, yesterday: 1, jana: 1, juzi: 2 }[word.toLowerCase()];
  return back === undefined ? null : addCalendarDays(businessDay(), -back);
}

const WEEKDAYS = [
  ...['sun|jumapili', 'mon|jumatatu', 'tue|jumanne', 'wed|jumatano', 'thu|alhamisi', 'fri|ijumaa', 'sat|jumamosi'],
].map((names) => new RegExp(`^(?:${names})[a-z]*$`, 'i'));
/** From 0 for Sunday to 6 for Saturday. -1 for any other text. */
export function readWeekdayNumber(cell: Cell): number {
  return WEEKDAYS.findIndex((names) => names.test(cellText(cell)));
}

const DAYS_BACK = 62;

/** "Jumatatu 19" (Monday) is the last Monday that was a 19th. */
export function readWeekdayDate(text: string): string | null {
  const [, word = '', day] =
    /^([a-z]{3,9})[.,]?\s+(?:tarehe\s+)?(\d{1,2})(?:st|nd|rd|th)?\W*$/i.exec(text.trim()) ?? [];
  const weekday = readWeekdayNumber(word);
  if (weekday < 0) return null;
  const days = Array.from({ length: DAYS_BACK }, (_, back) => addCalendarDays(businessDay(), -back));
  const isMeant = (each: string) => Number(each.slice(8)) === Number(day) && new Date(each).getUTCDay() === weekday;
  return days.find(isMeant) ?? null;
}

export function readCellDate(cell: Cell, options: DateOptions = {}): string | null {
  const text = cellText(cell);
  const named = readNamedDay(text);
  if (named) return named;
  return (
    parseExcelSerialDate(text) ?? readWrittenDay(text, options) ?? readDayWithoutYear(text) ?? readWeekdayDate(text)
  );
}

/** True if the column has dates with the month first. One date such as "03/25/2026" decides this for all. */
export function hasMonthFirstDates(column: readonly Cell[]): boolean {
  const pairs = column.flatMap((cell) => {
    const [, first, second] = YEAR_LAST.exec(cellText(cell)) ?? [];
    return first ? [[Number(first), Number(second)] as const] : [];
  });
  return pairs.some(([, second]) => second > 12) && pairs.every(([first]) => first <= 12);
}

/**
 * A spreadsheet may have read "05/03/2026" as 3 May, but left "25/03/2026" as text. Then its dates only fit the months
 * of the texts if day and month are swapped.
 */
function areDaysSwapped(column: readonly Cell[]): boolean {
  const monthsOf = (days: readonly (string | null)[]) => days.flatMap((day) => day?.slice(0, 7) ?? []);
  const texts = column.filter((cell) => Number(YEAR_LAST.exec(cellText(cell))?.[1]) > 12);
  const written = new Set(monthsOf(texts.map((cell) => readCellDate(cell))));
  const stored = column.flatMap((cell) => (typeof cell === 'number' && parseExcelSerialDate(cell)) || []);
  const areOfTexts = (days: readonly string[]) => monthsOf(days).every((month) => written.has(month));
  return written.size > 0 && !areOfTexts(stored) && areOfTexts(stored.map(swapped));
}

function swapped(day: string): string {
  const [year, month, ofMonth] = day.split('-');
  return [year, ofMonth, month].join('-');
}

/** A weekday or label before a date, as in "Jumatatu 12 Okt" (Monday) or "Tar 14/10" (date). */
const NAMED_DAY = new RegExp(String.raw`^(?:${WEEKDAY_NAME}\s+|${DAY_LABEL}\s*)(?=\d)`, 'i');
export function removeWeekday(cell: Cell): string {
  return cellText(cell).replace(NAMED_DAY, '');
}

const DAY_OF_MONTH = new RegExp(String.raw`^${DAY_LABEL}\s*(\d{1,2})\W*$`, 'i');

/** All cells of a column together show how its dates are written. */
export function createDateReader(
  column: readonly Cell[],
  baseOptions: DateOptions = {},
): (cell: Cell) => string | null {
  const options = { ...baseOptions, isMonthFirst: baseOptions.isMonthFirst || hasMonthFirstDates(column) };
  const isSwapped = areDaysSwapped(column);
  const written = column.map(cellText).filter(Boolean);
  const areOfMonth = written.length > 0 && written.every((text) => /^(?:0?[1-9]|[12]\d|3[01])$/.test(text));
  return (cell) => {
    const text = removeWeekday(cell);
    // If all cells are days of the month, such as "19" and "20", the most recent ones are meant.
    if (areOfMonth && text) return readDayOfMonth(`tarehe ${text}`);
    const day =
      readCellDate(cell, options) ??
      readCellDate(text, options) ??
      readDayAndMonth(text, options) ??
      readDayOfMonth(cell);
    return day && isSwapped && typeof cell === 'number' ? swapped(day) : day;
  };
}

/** Reads dates such as "12-Apr", which spreadsheets write into CSV files. */
function readDayWithoutYear(text: string): string | null {
  const [, day, word = ''] = /^(\d{1,2})[\s-]([a-z]{3,9})$/i.exec(text) ?? [];
  return lastSuchDay(Number(day), monthNumber(word));
}

/** Reads a day of the month. "Tar 17" is the last 17th. */
function readDayOfMonth(cell: Cell): string | null {
  const day = Number(DAY_OF_MONTH.exec(cellText(cell))?.[1]);
  const days = day ? Array.from({ length: DAYS_BACK }, (_, back) => addCalendarDays(businessDay(), -back)) : [];
  return days.find((each) => Number(each.slice(8)) === day) ?? null;
}

/** Reads a date without a year, such as "16/10", in a column of dates. */
function readDayAndMonth(text: string, { isMonthFirst }: DateOptions): string | null {
  const [first = 0, second = 0] = /^(\d{1,2})[/.-](\d{1,2})$/.exec(text)?.slice(1).map(Number) ?? [];
  return isMonthFirst ? lastSuchDay(second, first) : lastSuchDay(first, second);
}

function lastSuchDay(day: number, month: number): string | null {
  const today = businessDay();
  const ofYear = (year: number) => formatYmd(year, month, day);
  const latest = day ? ofYear(Number(today.slice(0, 4))) : null;
  return latest && latest > today ? ofYear(Number(today.slice(0, 4)) - 1) : latest;
}

/** The last day of the month in a heading such as "Oct", or today if that month isn't over. */
export function readMonthHeadingDate(cell: Cell, yearOfTitle?: string): string | null {
  const [, word = '', year = yearOfTitle] = /^([a-z]{3,9})\.?(?:[\s'-]*(20\d\d|\d\d))?$/i.exec(cellText(cell)) ?? [];
  const month = word && monthNumber(word);
  if (!month) return null;
  const today = businessDay();
  const first = year ? formatYmd(Number(year), month, 1) : lastSuchDay(1, month);
  if (!first) return null;
  const last = addCalendarDays(`${addCalendarDays(first, 31).slice(0, 7)}-01`, -1);
  return first <= today && last > today ? today : last;
}

export function parseDate(cell: Cell, options?: DateOptions): string {
  return readCellDate(cell, options) ?? businessDay();
}

/** Returns 4 for "Diesel April 2026.xlsx". */
export function inferExpenseMonthFromFileName(fileName: string): number | undefined {
  return monthNumber(MONTH_OF_FILE.exec(fileName)?.[1] ?? '-') || undefined;
}

/** A date in figures, as in "Gharama 19.10" (costs). */
const FIGURES_IN_NAME = /(?<![\d.-])(?:0?[1-9]|[12]\d|3[01])[.-](?:0[1-9]|1[0-2])(?![\d.-])/g;

/** Null if the name has several dates. */
export function readFileNameDate(fileName: string): string | null {
  const name = fileName.replace(/\.\w+$/, '').replaceAll('_', ' ');
  const [whole, another] = name.match(DATE_IN_TEXT_PATTERN) ?? [];
  const [short, other] = name.match(SHORT_DAY_IN_NAME) ?? [];
  const [figures, more] = name.match(FIGURES_IN_NAME) ?? [];
  if (another || (!whole && other)) return null;
  if (whole) return readCellDate(whole);
  return short ? readDayWithoutYear(short) : figures && !more ? readDayAndMonth(figures, {}) : null;
}

/** The date for lines without one: the middle of the month in the file's name, or today. */
export function inferExpenseMonthDateFromFileName(fileName: string): string {
  const [, month = '', year] = MONTH_OF_FILE.exec(fileName) ?? [];
  return (year && formatYmd(Number(year), monthNumber(month), 15)) || businessDay();
}
