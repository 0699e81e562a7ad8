import { serverNow } from '@/core/session/serverClock';

/**
 * Days and times in Tanzania, always three hours ahead of UTC. This file formats them itself, because phones format
 * dates differently.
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

export function businessMoment(time: Date | number): BusinessMoment {
  const shifted = new Date(Number(time) + OFFSET_MS);
  return {
    year: shifted.getUTCFullYear(),
    month: shifted.getUTCMonth() + 1,
    day: shifted.getUTCDate(),
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
  };
}

export function padTwoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

/** The calendar day in Tanzania, as YYYY-MM-DD. */
export function businessDay(time: Date | number = serverNow()): string {
  const { year, month, day } = businessMoment(time);
  return `${year}-${padTwoDigits(month)}-${padTwoDigits(day)}`;
}

/** For the date in a saved form. Today isn't saved, so that the form proposes the current day when it opens again. */
export function emptyIfToday(day: string): string {
  return day === businessDay() ? '' : day;
}

/** The time in Tanzania, as HH:MM. */
export function formatBusinessTime(time: Date | number): string {
  const { hour, minute } = businessMoment(time);
  return `${padTwoDigits(hour)}:${padTwoDigits(minute)}`;
}

/** Formats a YYYY-MM-DD for sentences and cards, such as "5 Mar 2026". Tables and fields show it unchanged. */
export function formatShortDate(date: string): string {
  const [year, month, day] = date.split('-');
  return `${Number(day)} ${SHORT_MONTHS[Number(month) - 1] ?? month} ${year}`;
}

/** The day and time in Tanzania, such as "5 Mar 2026, 14:05"; "—" if the value isn't a time. */
export function formatShortDateTime(time: Date | number): string {
  return Number.isFinite(Number(time)) ? `${formatShortDate(businessDay(time))}, ${formatBusinessTime(time)}` : '—';
}
