import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { leadingDay } from '@/core/time/leadingDay';

import { isBareNumber } from '../documentDates';
import { ymdFromUnknownDate } from '../rowDates';

export const PAYMENT_DATE_UNAVAILABLE = 'Payment date unavailable';

export interface VerifiedPaymentDate {
  /** YYYY-MM-DD, or the text that says that no day can be told. */
  readonly label: string;
  readonly source: 'payment_date' | 'created_at' | 'unavailable';
}

const PAID = fieldList('payment_date', 'date');
const CREATED = fieldList('created_at', 'createdAt');
const PAYMENTS = fieldList('order_payments', 'orderPayments');

/** In March 1973, in milliseconds. A smaller number counts seconds, days or something else. */
const EARLIEST_TIME = 100_000_000_000;
/** How a database writes a day without a time. */
const MIDNIGHT = /^([ T]00:00:00(\.0*)?Z?)?$/;

/** The company's calendar day of a date, or null when no real day stands there. */
export function verifiedCalendarDate(value: unknown): string | null {
  if (value instanceof Date) return dayOfTime(value.getTime());
  if (typeof value === 'number') return value >= EARLIEST_TIME ? dayOfTime(value) : null;
  const text = fieldText(value);
  const day = leadingDay(text);
  if (!day) return isBareNumber(text) ? null : dayOfTime(Date.parse(text));
  if (!isRealDay(day)) return null;
  if (MIDNIGHT.test(text.slice(day.length))) return day;
  return dayOfTime(Date.parse(text.includes('T') ? text : text.replace(' ', 'T')));
}

function dayOfTime(time: number): string | null {
  const day = businessDay(time);
  return isRealDay(day) ? day : null;
}

function isRealDay(day: string): boolean {
  const [year = 0, month = 0, date = 0] = day.split('-').map(Number);
  // A date beyond the end of its month runs over into the next.
  return ymdFromUnknownDate(day) === day && new Date(Date.UTC(year, month - 1, date)).getUTCDate() === date;
}

/** On which day a payment was made: as it says itself, else when it was entered. */
export function verifiedPaymentDate(payment: JsonRecord | null | undefined): VerifiedPaymentDate {
  const paid = verifiedCalendarDate(firstPresent(payment, PAID));
  if (paid) return { label: paid, source: 'payment_date' };
  const created = verifiedCalendarDate(firstPresent(payment, CREATED));
  if (created) return { label: created, source: 'created_at' };
  return { label: PAYMENT_DATE_UNAVAILABLE, source: 'unavailable' };
}

/** The payments of a stock order as the server lists them: the latest first. */
export function orderPaymentList(order: JsonRecord): readonly unknown[] {
  const payments = firstPresent(order, PAYMENTS);
  return Array.isArray(payments) ? payments : [];
}

export function latestOrderPayment(order: JsonRecord): JsonRecord | null {
  const [latest] = orderPaymentList(order);
  return isJsonRecord(latest) ? latest : null;
}
