import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import {
  businessClock,
  businessMoment,
  readableDay,
  readableMoment,
  SHORT_MONTHS,
  twoDigits,
} from '@/core/time/businessTime';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { leadingDay } from '@/core/time/leadingDay';

/** The first of these that can be read says when a record is from. */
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

/** A moment after 1970 in milliseconds, or null. A day alone is midnight UTC, a clock without a zone the device's. */
export function readTime(value: unknown): number | null {
  // Not every engine reads a blank between day and clock.
  const time = typeof value === 'string' ? Date.parse(value.trim().replace(/^(\d{4}-\d\d-\d\d) /, '$1T')) : value;
  return typeof time === 'number' && time > 0 && time <= 8.64e15 ? time : null;
}

/** The first of some fields that holds a moment, in milliseconds; 0 when none does. */
export function firstTimeOf(row: JsonRecord, names: readonly string[]): number {
  for (const name of names) {
    const time = readTime(row[name]);
    if (time !== null) return time;
  }
  return 0;
}

/** By which lists put the newest record first. Without a date, the higher number counts as the newer one. */
export function itemTimestamp(row: JsonRecord): number {
  const time = firstTimeOf(row, DATES);
  if (time !== 0) return time;
  const number = Number(firstPresent(row, NUMBER) ?? 0);
  return Number.isFinite(number) ? number : 0;
}

/** The calendar day of a date in any form, or null. */
export function ymdFromUnknownDate(value: unknown): string | null {
  if (typeof value === 'string') {
    const text = value.trim();
    const [day, year, month, date] = DAY.exec(text) ?? [];
    if (day) return isWithin(year, 1990, 2100) && isWithin(month, 1, 12) && isWithin(date, 1, 31) ? day : null;
  }
  const time = readTime(value instanceof Date ? value.getTime() : value);
  return time === null ? null : formatLocalYmd(new Date(time));
}

/** The day of a date, or the text that stands in its place. */
export function formatDisplayDateOnly(value: unknown, missing = '—'): string {
  return ymdFromUnknownDate(value) ?? (leadingDay(value) || fieldText(value) || missing);
}

/** Such as "5 Mar 2026, 14:05", or the day alone where no clock was stored. */
export function formatIsoDateTime(value: unknown): string {
  const time = readTime(value);
  const text = fieldText(value);
  if (time === null) return text || '-';
  return text === leadingDay(text) ? readableDay(text) : readableMoment(time);
}

/** A moment on the company's clock, such as "05 Mar 2025, 12:30 Tanzania time". What is no time stays as it is. */
export function darDateTime(stamp: string | null | undefined): string {
  const time = readTime(stamp);
  if (time === null) return fieldText(stamp);
  const { year, month, day } = businessMoment(time);
  return `${twoDigits(day)} ${SHORT_MONTHS[month - 1]} ${year}, ${businessClock(time)} Tanzania time`;
}

function isWithin(digits: string | undefined, least: number, most: number): boolean {
  const number = Number(digits);
  return number >= least && number <= most;
}

/** On which money was spent, paid or moved, whenever the record of it was made. */
const BUSINESS_DATES = ['expense_date', 'revenue_date', 'date', 'transfer_date', 'transaction_date', 'payment_date'];

export function businessYmd(row: JsonRecord): string | null {
  for (const name of BUSINESS_DATES) {
    const day = ymdFromUnknownDate(row[name]);
    if (day !== null) return day;
  }
  return financeListRowYmd(row, '');
}

/** The day by which a custom date range places a row of a money list: a moment's on the device's calendar. */
export function financeListRowYmd(row: JsonRecord, lowerEndpoint: string): string | null {
  if (lowerEndpoint.includes('/invoices')) return ymdFromUnknownDate(firstPresent(row, INVOICE_DATE));
  const date = fieldText(DATES.map((name) => row[name]).find((value) => readTime(value) !== null));
  // Read as a moment, a day alone would be the day before west of Greenwich.
  if (date && leadingDay(date) === date) return date;
  const time = itemTimestamp(row);
  return time === 0 ? null : formatLocalYmd(new Date(time));
}

/** The day of a date in any form that servers send, as YYYY-MM-DD; empty for what is no date. */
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
  return year && month && day ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : leadingDay(text);
}

/** Seconds or milliseconds; smaller numbers are no dates. */
function ymdFromEpoch(time: number): string {
  const date = new Date(time > 1e10 ? time : time * 1000);
  return time > 1e9 && !Number.isNaN(date.getTime()) ? date.toISOString().slice(0, 10) : '';
}
