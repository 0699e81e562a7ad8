import { twoDigits } from '@/core/time/businessTime';
import { isCalendarDay } from '@/core/time/calendarDays';
import type { PeriodPlace } from './calendarPeriods';

const ONLY_DAY = /\b(?:tarehe|tar\.?|trh\.?|date|the)\s+\d{1,2}(?:st|nd|rd|th)?$/i;
/** "Zilikuwa", "tulilipwa", "did we get" */
const IS_OVER = /\b(?:a|wa|tu|i|zi|ya|li|ni)(?:li|me)[a-z]{3,}|\b(?:did|had|were|was)\b/i;

/** "Tarehe 31" in December, where November has none: the last one that there was, or else that of this month. */
export function dayThatIs({ period, ...place }: PeriodPlace, words: string): PeriodPlace {
  const isMonthUnsaid = period.from === period.to && ONLY_DAY.test(words.slice(place.from, place.to));
  if (!isMonthUnsaid || isCalendarDay(period.from)) return { period, ...place };
  const [year, month, day] = period.from.split('-').map(Number);
  const inMonth = (months: number) => {
    const first = new Date(Date.UTC(year ?? 0, (month ?? 1) - 1 + months, 1)).toISOString();
    return `${first.slice(0, 8)}${twoDigits(day ?? 1)}`;
  };
  const found = (IS_OVER.test(words) ? [-1, 1] : [1, -1]).map(inMonth).find(isCalendarDay);
  return { period: found ? { from: found, to: found, name: found } : period, ...place };
}
