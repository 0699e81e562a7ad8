import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import {
  businessMoment,
  formatBusinessTime,
  formatShortDate,
  formatShortDateTime,
  padTwoDigits,
  SHORT_MONTHS,
} from '@/core/time/businessTime';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { parseDateAlone, parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';

/** Fields with the date of a record. The first one that can be read counts. */
const DATES = [
  'created_at',
  'updated_at',
  'date',
  'transfer_date',
  'transaction_date',
  'invoice_date',
  'expense_date',
  'payment_date',
  'trip_date',
  'started_at',
  'completed_at',
  'closed_at',
];
const NUMBER = fieldList('id', 'invoice_number', 'code');
const INVOICE_DATE = fieldList('invoice_date', 'date', 'created_at');
const DATE_FIELDS = ['date', 'datetime', 'formatted', 'value'];
const DAY = /^(\d{4})-(\d\d)-(\d\d)/;

/**
 * A time after 1970 in milliseconds, or null. A date alone means midnight UTC, a time without a zone is the device's.
 */
export function readTimestamp(value: unknown): number | null {
  const time = typeof value === 'string' ? parseTime(value) : value;
  return typeof time === 'number' && time > 0 && time <= 8.64e15 ? time : null;
}

/** The time in the first of these fields that has one, in milliseconds. 0 if none has. */
export function readFirstTimestamp(row: JsonRecord, names: readonly string[]): number {
  for (const name of names) {
    const time = readTimestamp(row[name]);
    if (time !== null) return time;
  }
  return 0;
}

/** Lists show the highest first. Records without a date use their number, because newer ones have higher numbers. */
export function itemTimestamp(row: JsonRecord): number {
  const time = readFirstTimestamp(row, DATES);
  if (time !== 0) return time;
  const number = Number(firstPresent(row, NUMBER) ?? 0);
  return Number.isFinite(number) ? number : 0;
}

/** The calendar day of a date in any format, or null. */
export function ymdFromUnknownDate(value: unknown): string | null {
  if (typeof value === 'string') {
    const text = value.trim();
    const [day, year, month, date] = DAY.exec(text) ?? [];
    if (day) return isWithin(year, 1990, 2100) && isWithin(month, 1, 12) && isWithin(date, 1, 31) ? day : null;
  }
  const time = readTimestamp(value instanceof Date ? value.getTime() : value);
  return time === null ? null : formatLocalYmd(new Date(time));
}

/**
 * The day of a date, for rows and cards. Text that isn't a date stays as it is. `formatDisplayDateOnly` in
 * `documentDates.ts`, for documents, shows "-" instead.
 */
export function formatDisplayDateOnly(value: unknown, fallback = '—'): string {
  return ymdFromUnknownDate(value) ?? (readIsoDay(value) || fieldText(value) || fallback);
}

/** Such as "5 Mar 2026, 14:05", or only the day if no time was stored. */
export function formatIsoDateTime(value: unknown): string {
  const time = readTimestamp(value);
  const text = fieldText(value);
  if (time === null) return text || '-';
  const day = parseDateAlone(text);
  return day ? formatShortDate(day) : formatShortDateTime(time);
}

/** A time in Tanzania, such as "05 Mar 2025, 12:30 Tanzania time". Text that isn't a time stays as it is. */
export function darDateTime(stamp: string | null | undefined): string {
  const time = readTimestamp(stamp);
  if (time === null) return fieldText(stamp);
  const { year, month, day } = businessMoment(time);
  return `${padTwoDigits(day)} ${SHORT_MONTHS[month - 1]} ${year}, ${formatBusinessTime(time)} Tanzania time`;
}

function isWithin(digits: string | undefined, least: number, most: number): boolean {
  const number = Number(digits);
  return number >= least && number <= most;
}

/** Fields with the day on which money was spent, paid or moved, whenever that was entered. */
const BUSINESS_DATES = ['expense_date', 'revenue_date', 'date', 'transfer_date', 'transaction_date', 'payment_date'];

export function readBusinessDate(row: JsonRecord): string | null {
  for (const name of BUSINESS_DATES) {
    const day = ymdFromUnknownDate(row[name]);
    if (day !== null) return day;
  }
  return financeListRowYmd(row, '');
}

/** The day of a row in a money list, for custom date ranges. Times count by the device's calendar. */
export function financeListRowYmd(row: JsonRecord, lowerEndpoint: string): string | null {
  if (lowerEndpoint.includes('/invoices')) return ymdFromUnknownDate(firstPresent(row, INVOICE_DATE));
  const date = fieldText(DATES.map((name) => row[name]).find((value) => readTimestamp(value) !== null));
  // Read as a time, a date alone would become the day before in time zones west of Greenwich.
  if (date && readIsoDay(date) === date) return date;
  const time = itemTimestamp(row);
  return time === 0 ? null : formatLocalYmd(new Date(time));
}

/** The day of a date in any format that the server sends, as YYYY-MM-DD. Empty if it isn't a date. */
export function ymdFromRowValue(value: unknown): string {
  if (isJsonRecord(value)) {
    for (const name of DATE_FIELDS) {
      const day = ymdFromRowValue(value[name]);
      if (day) return day;
    }
    return '';
  }
  const text = fieldText(value);
  if (typeof value === 'number' || /^\d{10,13}$/.test(text)) return ymdFromEpoch(Number(text));
  const [, day, month, year] = /^(\d\d?)[/-](\d\d?)[/-](\d{4})/.exec(text) ?? [];
  return year && month && day ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : readIsoDay(text);
}

/** Reads seconds or milliseconds since 1970. Smaller numbers aren't dates. */
function ymdFromEpoch(time: number): string {
  const date = new Date(time > 1e10 ? time : time * 1000);
  return time > 1e9 && !Number.isNaN(date.getTime()) ? date.toISOString().slice(0, 10) : '';
}
