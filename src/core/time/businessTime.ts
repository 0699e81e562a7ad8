import { serverNow } from '@/core/session/serverClock';

/**
 * The company's days and clocks: Africa/Dar_es_Salaam, three hours ahead of UTC all year round.
 * Written out rather than left to the engine's language data, which differs between phones:
 * midnight is 00:05 and September is "Sep" everywhere.
 */
const OFFSET_MS = 3 * 60 * 60 * 1000;

export const SHORT_MONTHS = [
  'Jan',
  'Feb',
  'Mar',
  'Apr',
  'May',
  'Jun',
  'Jul',
  'Aug',
  'Sep',
  'Oct',
  'Nov',
  'Dec',
] as const;

export const LONG_MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
] as const;

export interface BusinessMoment {
  readonly year: number;
  /** 1 to 12. */
  readonly month: number;
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
}

export function businessMoment(at: Date | number): BusinessMoment {
  const shifted = new Date(Number(at) + OFFSET_MS);
  return {
    year: shifted.getUTCFullYear(),
    month: shifted.getUTCMonth() + 1,
    day: shifted.getUTCDate(),
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
  };
}

export function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

/** The company's calendar day as YYYY-MM-DD. */
export function businessDay(at: Date | number = serverNow()): string {
  const { year, month, day } = businessMoment(at);
  return `${year}-${twoDigits(month)}-${twoDigits(day)}`;
}

/** What a closed form keeps of its day: today's is proposed anew when the form opens again. */
export function unlessToday(day: string): string {
  return day === businessDay() ? '' : day;
}

/** The company's clock as HH:MM, from 00:00 to 23:59. */
export function businessClock(at: Date | number): string {
  const { hour, minute } = businessMoment(at);
  return `${twoDigits(hour)}:${twoDigits(minute)}`;
}

/** A YYYY-MM-DD where people read it in sentences and on cards, such as "5 Mar 2026"; tables and fields keep its form. */
export function readableDay(date: string): string {
  const [year, month, day] = date.split('-');
  return `${Number(day)} ${SHORT_MONTHS[Number(month) - 1] ?? month} ${year}`;
}

/** A moment on the company's clock, such as "5 Mar 2026, 14:05"; "—" for what is no time. */
export function readableMoment(at: Date | number): string {
  return Number.isFinite(Number(at)) ? `${readableDay(businessDay(at))}, ${businessClock(at)}` : '—';
}
