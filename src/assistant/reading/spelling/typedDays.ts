import { isCalendarDay, MONTHS, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

const DAY_AND_MONTH = /(?<![\w.,/-])(0?[1-9]|[12]\d|3[01])([-. ])(0?[1-9]|1[0-2])(?![.,/-]?\w)/g;
const WITH_NAME = new RegExp(String.raw`(?<![\w.,/-])(\d{1,2})[-./]?(${MONTHS})(?:[-./](?:20)?(\d\d))?(?![\w-])`, 'gi');

const IS_CALLED = /\b(?:tarehe|tar|trh|dated?)\b[\s.:]*(?:(?:ni|iwe|ya)\s+)?$/i;
const BEGINS_CLAUSE = /(?:^|[,;:/|(\n])\s*$/;
const ENDS_CLAUSE = /^[\s.!]*(?:$|[,;/|)\n])/;
const BEHIND_FIGURE = /\d\s?(?:k|m|tzs|usd)?[\s/]+$/i;
/** "0754 12 10", "500 12 10" */
const BEHIND_NUMBER = /(?<![\d.,])\d{1,4}\s+$/;
const IN_DOLLARS = /\$|\b(?:usd|dola|dollars?)\b/i;
/** Who leaves out the year writes of what was lately; anything else rather counts or numbers. */
const LATELY = 100;

function isLately(day: string, month: string): boolean {
  const meant = readReplyDate(`${day}/${month}`) ?? '';
  return isCalendarDay(meant) && meant >= addCalendarDays(businessDay(), -LATELY);
}

/** "15-10", "15.10" and "15 10" as "15/10", and "15-Oct" as "15 Oct": all readers know days as these. */
export function withDaysAsRead(typed: string): string {
  const mayHaveCents = IN_DOLLARS.test(typed);
  return typed
    .replace(WITH_NAME, (_, day: string, month: string, year?: string) => `${day} ${month}${year ? ` 20${year}` : ''}`)
    .replace(DAY_AND_MONTH, (said, day: string, between: string, month: string, at: number, all: string) => {
      const [before, after] = [all.slice(0, at), all.slice(at + said.length)];
      const isWhole = said.length === 5 && ENDS_CLAUSE.test(after);
      // "Watu 8-10": a range goes up.
      const mayBeRange = !/^0|-0/.test(said) && Number(day) < Number(month);
      const isAlone = ENDS_CLAUSE.test(after) && (BEGINS_CLAUSE.test(before) || BEHIND_FIGURE.test(before));
      const isDay = {
        '-': !mayBeRange || isAlone,
        '.': isWhole && !mayHaveCents,
        ' ': isWhole && !BEHIND_NUMBER.test(before),
      }[between];
      return IS_CALLED.test(before) || (isDay && isLately(day, month)) ? `${day}/${month}` : said;
    });
}
