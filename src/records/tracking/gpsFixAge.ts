import { fieldText } from '@/core/json/jsonRecord';
import { businessMoment, formatBusinessTime, padTwoDigits, SHORT_MONTHS } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';

const WITH_ZONE = /z|[+-]\d\d:?\d\d$/i;
const MINUTE_MS = 60_000;

/** Milliseconds since 1970, or NaN if the text isn't a time. A time without a time zone is UTC. */
export function readGpsFixTime(fixedAt: unknown): number {
  const text = fieldText(fixedAt);
  return parseTime(WITH_ZONE.test(text) ? text : `${text}Z`);
}

/** Such as "05 Mar, 14:07 EAT (12 min ago)". Empty if the text isn't a time. */
export function formatGpsFixEatAge(fixedAt: unknown, nowMs = Date.now()): string {
  const at = readGpsFixTime(fixedAt);
  if (!Number.isFinite(at)) return '';
  const { day, month } = businessMoment(at);
  const clock = `${padTwoDigits(day)} ${SHORT_MONTHS[month - 1]}, ${formatBusinessTime(at)} EAT`;
  return at > nowMs ? clock : `${clock} (${ageText(Math.round((nowMs - at) / MINUTE_MS))})`;
}

function ageText(minutes: number): string {
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes} min ago`;
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)}h ${rest > 0 ? `${rest}m ` : ''}ago`;
}
