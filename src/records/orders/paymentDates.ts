import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { parseDateAlone, parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';

import { ymdFromUnknownDate } from '../rowDates';

export const PAYMENT_DATE_UNAVAILABLE = 'Payment date unavailable';

export interface VerifiedPaymentDate {
  /** YYYY-MM-DD, or `PAYMENT_DATE_UNAVAILABLE`. */
  readonly label: string;
  readonly source: 'payment_date' | 'created_at' | 'unavailable';
}

const PAID = fieldList('payment_date', 'date');
const CREATED = fieldList('created_at', 'createdAt');
const PAYMENTS = fieldList('order_payments', 'orderPayments');

/** March 1973 in milliseconds. A smaller number counts seconds, days or something else. */
const EARLIEST_TIME = 100_000_000_000;
/** The time that databases add to a date without one. */
const MIDNIGHT = /[ T]00:00:00(\.0*)?Z?$/;

/** The day of a value in the company's time zone. Null if it isn't a real date. */
export function verifiedCalendarDate(value: unknown): string | null {
  if (value instanceof Date) return dayOfTime(value.getTime());
  if (typeof value === 'number') return value >= EARLIEST_TIME ? dayOfTime(value) : null;
  const text = fieldText(value).replace(MIDNIGHT, '');
  const date = parseDateAlone(text);
  const day = date || readIsoDay(text);
  if (day && !isRealDay(day)) return null;
  return date || dayOfTime(parseTime(text));
}

function dayOfTime(time: number): string | null {
  const day = businessDay(time);
  return isRealDay(day) ? day : null;
}

function isRealDay(day: string): boolean {
  const [year = 0, month = 0, date = 0] = day.split('-').map(Number);
  // JavaScript reads 31 February as 3 March.
  return ymdFromUnknownDate(day) === day && new Date(Date.UTC(year, month - 1, date)).getUTCDate() === date;
}

/** The day on which a payment was made. If that is missing, the day on which it was entered. */
export function verifiedPaymentDate(payment: JsonRecord | null | undefined): VerifiedPaymentDate {
  const paid = verifiedCalendarDate(firstPresent(payment, PAID));
  if (paid) return { label: paid, source: 'payment_date' };
  const created = verifiedCalendarDate(firstPresent(payment, CREATED));
  if (created) return { label: created, source: 'created_at' };
  return { label: PAYMENT_DATE_UNAVAILABLE, source: 'unavailable' };
}

/** The payments of a stock order. The server sends the latest first. */
export function readOrderPayments(order: JsonRecord): readonly unknown[] {
  const payments = firstPresent(order, PAYMENTS);
  return Array.isArray(payments) ? payments : [];
}

export function latestOrderPayment(order: JsonRecord): JsonRecord | null {
  const [latest] = readOrderPayments(order);
  return isJsonRecord(latest) ? latest : null;
}
