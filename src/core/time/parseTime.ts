import { padTwoDigits, SHORT_MONTHS } from './businessTime';

const DAY = String.raw`\d{4}-(?:0[1-9]|1[0-2])-(?:0[1-9]|[12]\d|3[01])`;
const TIME = String.raw`(?:[01]\d|2[0-3]):[0-5]\d(?::[0-5]\d(?:\.\d+)?)?(?:Z|[+-]\d\d:\d\d)?`;
/** All JavaScript engines read these in the same way. */
const ISO = new RegExp(`^${DAY}(?:[T ]${TIME})?$`);

const WEEKDAY = '(?:(?:Sun|Mon|Tue|Wed|Thu|Fri|Sat)[a-z]*,? )?';
const MONTH = `(?<month>${SHORT_MONTHS.join('|')})[a-z]*`;
const OTHER_DATES = [
  String.raw`(?<year>\d{4})[/.-](?<month>\d\d?)[/.-](?<day>\d\d?)`,
  String.raw`(?<month>\d\d?)[/.-](?<day>\d\d?)[/.-](?<year>\d{4})`,
  String.raw`${WEEKDAY}(?<day>\d\d?)[ -]${MONTH}[.,]?[ -](?<year>\d{4}|\d\d)`,
  String.raw`${WEEKDAY}${MONTH}\.? (?<day>\d\d?),? (?<year>\d{4})`,
].map((date) => new RegExp(String.raw`^${date}(?!\d)`, 'i'));
const CLOCK = String.raw`(?:T|,? +)(?<hour>\d\d?):(?<minute>\d\d)(?<seconds>:\d\d(?:\.\d+)?)?(?: ?(?<half>[ap])m)?`;
const UTC = 'Z|UTC|GMT';
const ZONE = String.raw`(?: ?(?<utc>${UTC}))?(?: ?(?<offset>[+-]\d\d):?(?<offsetMinutes>\d\d)?)?(?: \(.*\))?`;
/**
 * An offset needs a time before it. A lookbehind would be simpler, but Safari before 16.4 has none, and nearly all
 * screens load this file.
 */
const AFTER_DATE = new RegExp(`^(?! ?(?:${UTC})? ?[+-])(?:${CLOCK})?${ZONE}$`, 'i');

/**
 * Milliseconds since 1970, or NaN if the text isn't a date. Use it instead of `Date.parse(text)` and `new Date(text)`:
 * phones read fewer formats than browsers, and take "0000-00-00" for a date.
 *
 * As in browsers, "2026-03-05" is midnight UTC. Other dates, and times without a time zone, are in the device's zone, and
 * "03/05/2026" is in March.
 */
export function parseTime(text: string): number {
  return Date.parse(toIsoTime(text.trim()));
}

/** A date without a time, as YYYY-MM-DD. It is the same day in every time zone. Empty for any other text. */
export function parseDateAlone(text: string): string {
  return text.includes(':') ? '' : toIsoTime(text.trim()).slice(0, 10);
}

function toIsoTime(text: string): string {
  // Some engines can't read a space before the time.
  if (ISO.test(text)) return text.replace(' ', 'T');
  for (const pattern of OTHER_DATES) {
    const date = pattern.exec(text);
    const clock = date && AFTER_DATE.exec(text.slice(date[0].length));
    if (clock) return joinIsoTime({ ...date.groups, ...clock.groups });
  }
  return '';
}

function joinIsoTime(parts: Readonly<Partial<Record<string, string>>>): string {
  const { year = '', month = '', day = '', hour = '0', minute = '00', seconds = '', half } = parts;
  const { utc, offset, offsetMinutes = '00' } = parts;
  const named = SHORT_MONTHS.findIndex((name) => name.toLowerCase() === month.toLowerCase()) + 1;
  const date = `${year.padStart(4, '20')}-${padTwoDigits(named || Number(month))}-${day.padStart(2, '0')}`;
  const hours = half ? (Number(hour) % 12) + (/p/i.test(half) ? 12 : 0) : Number(hour);
  const zone = offset ? `${offset}:${offsetMinutes}` : utc && 'Z';
  const stamp = `${date}T${padTwoDigits(hours)}:${minute}${seconds}${zone ?? ''}`;
  return ISO.test(stamp) ? stamp : '';
}
