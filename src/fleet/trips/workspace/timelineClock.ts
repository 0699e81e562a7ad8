import { formatShortDate, formatShortDateTime } from '@/core/time/businessTime';
import { parseDateAlone, parseTime } from '@/core/time/parseTime';

/** When something happened. `raw` is either a date, or a date and time in UTC. */
export interface TimelineClock {
  readonly raw: string | null;
  readonly dateOnly: boolean;
}

const NO_TIME: TimelineClock = { raw: null, dateOnly: false };
const STAMP = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d)(?::(\d\d)(?:\.(\d{1,3})\d*)?)?\s?(?:(Z)|([+-]\d\d):?(\d\d))?$/i;

/** Midnight means a date without a time. A time without a time zone is in UTC. */
export function timelineClock(value: unknown): TimelineClock {
  if (value instanceof Date || typeof value === 'number') return momentClock(new Date(value));
  const text = typeof value === 'string' ? value.trim() : '';
  if (text === '' || text.toLowerCase() === 'no timestamp') return NO_TIME;
  const date = parseDateAlone(text);
  if (date) return { raw: date, dateOnly: true };
  const [stamp, day, clock, seconds = '00', fraction = '', , hours, minutes] = STAMP.exec(text) ?? [];
  if (!stamp || !day) return momentClock(new Date(parseTime(text)));
  if (clock === '00:00' && seconds === '00') return { raw: day, dateOnly: true };
  const zone = hours ? `${hours}:${minutes}` : 'Z';
  const moment = new Date(parseTime(`${day}T${clock}:${seconds}.${fraction.padEnd(3, '0')}${zone}`));
  return Number.isNaN(moment.getTime()) ? NO_TIME : { raw: moment.toISOString(), dateOnly: false };
}

function momentClock(moment: Date): TimelineClock {
  if (Number.isNaN(moment.getTime())) return NO_TIME;
  const raw = moment.toISOString();
  return raw.endsWith('T00:00:00.000Z') ? { raw: raw.slice(0, 10), dateOnly: true } : { raw, dateOnly: false };
}

/** For example "5 Mar 2026, 13:00" in Tanzanian time, or only the date. Empty if there is no time. */
export function formatTimelineWhen(value: unknown, dateOnly = false): string {
  const clock = timelineClock(value);
  if (clock.raw === null) return '';
  if (dateOnly || clock.dateOnly) return formatShortDate(clock.raw.slice(0, 10));
  return formatShortDateTime(new Date(clock.raw));
}
