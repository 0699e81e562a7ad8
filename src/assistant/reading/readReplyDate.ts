import { businessDay, twoDigits } from '@/core/time/businessTime';

export { isCalendarDay } from '@/core/time/calendarDays';

const WRITTEN = /\b20\d\d-\d\d-\d\d\b/;
const DAY_FIRST = /\b(\d{1,2})[/.-](\d{1,2})[/.-](20\d\d|\d\d)\b/;
const TODAY = /\b(?:leo|today)\b/i;

/**
 * The day that a reply names, as written, whether or not the calendar has it. `dayFirst` also reads "5/3/2026", which
 * only some drafts take for a day.
 */
export function readReplyDate(words: string, { dayFirst = false } = {}): string | null {
  const written = WRITTEN.exec(words)?.[0];
  if (written) return written;
  const [, day, month, year] = (dayFirst && DAY_FIRST.exec(words)) || [];
  if (day && month && year) {
    return `${year.length === 2 ? `20${year}` : year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`;
  }
  return TODAY.test(words) ? businessDay() : null;
}

export function askForRealDay(day: string): string {
  return `Tarehe ${day} haipo kwenye kalenda. Andika tarehe sahihi: YYYY-MM-DD au "leo".`;
}
