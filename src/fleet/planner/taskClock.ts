import { serverNow } from '@/core/session/serverClock';
import { businessDay, formatBusinessTime, formatShortDate, padTwoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { formatLocalYmd } from '@/core/time/deviceDay';

const SHORT_WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
const MINUTES_PER_DAY = 24 * 60;

export type DateShortcut = 'today' | 'tomorrow' | 'friday' | 'next_week';
export type TimeShortcut = 'now' | '30m' | '1h' | 'morning' | 'afternoon' | 'evening';

interface DayAndTime {
  /** YYYY-MM-DD */
  readonly date: string;
  /** HH:MM */
  readonly time: string;
}

function weekday(date: string): number {
  return new Date(`${date}T00:00:00Z`).getUTCDay();
}

/** The Friday on or after `date`. */
export function thisFriday(date: string): string {
  return addCalendarDays(date, (5 - weekday(date) + 7) % 7);
}

export function dateShortcut(kind: DateShortcut, instant: Date | number = serverNow()): string {
  const today = businessDay(instant);
  if (kind === 'friday') return thisFriday(today);
  return addCalendarDays(today, { today: 0, tomorrow: 1, next_week: 7 }[kind]);
}

export function addMinutes(date: string, time: string, minutes: number): DayAndTime {
  const [hour = 0, minute = 0] = time.split(':').map((part) => Number(part) || 0);
  const total = hour * 60 + minute + minutes;
  const days = Math.floor(total / MINUTES_PER_DAY);
  const rest = total - days * MINUTES_PER_DAY;
  return {
    date: addCalendarDays(date, days),
    time: `${padTwoDigits(Math.floor(rest / 60))}:${padTwoDigits(rest % 60)}`,
  };
}

export function timeShortcut(kind: TimeShortcut, instant: Date | number = serverNow()): DayAndTime {
  const date = businessDay(instant);
  const now = formatBusinessTime(instant);
  switch (kind) {
    case 'morning':
      return { date, time: '08:00' };
    case 'afternoon':
      return { date, time: '14:00' };
    case 'evening':
      return { date, time: '17:30' };
    case 'now':
      return { date, time: now };
    default:
      return addMinutes(date, now, kind === '30m' ? 30 : 60);
  }
}

/** For example "Fri 18 Dec 2026". Empty if `date` isn't a valid date. */
export function friendlyDate(date: string): string {
  return isIsoDate(date) ? `${SHORT_WEEKDAYS[weekday(date)]} ${formatShortDate(date)}` : '';
}

/** For example "2:30 PM". Empty if `time` isn't a time. */
export function friendlyTime(time: string): string {
  const [, hours, minutes] = /^(\d\d?):(\d\d)/.exec(time.trim()) ?? [];
  if (!hours) return '';
  const hour = Number(hours);
  return `${hour % 12 || 12}:${minutes} ${hour >= 12 ? 'PM' : 'AM'}`;
}

/** The due date and time as a task's card shows them. Empty if the task has neither. */
export function taskScheduleLabel(dueDate: string, dueTime: string): string {
  return [friendlyDate(dueDate), friendlyTime(dueTime)].filter(Boolean).join(' · ');
}

export function isIsoDate(text: string): boolean {
  return text !== '' && addCalendarDays(text, 0) === text;
}

export function isIsoTime(text: string): boolean {
  return /^([01]\d|2[0-3]):[0-5]\d$/.test(text);
}

/** The date of `value` in the device's time zone. Null if `value` is invalid. */
export function isoFromLocalDate(value: Date): string | null {
  const date = formatLocalYmd(value);
  return isIsoDate(date) ? date : null;
}

export function timeFromLocalDate(value: Date): string | null {
  const time = `${padTwoDigits(value.getHours())}:${padTwoDigits(value.getMinutes())}`;
  return isIsoTime(time) ? time : null;
}

/** The time at which the clock picker opens. The date of the result has no meaning. */
export function localDateFromTime(time: string): Date | null {
  return isIsoTime(time) ? new Date(2026, 0, 1, Number(time.slice(0, 2)), Number(time.slice(3))) : null;
}
