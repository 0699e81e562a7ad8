import { addCalendarDays } from '@/core/time/calendarDays';

import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readNote } from '../reading/readNote';
import { isWeekday, readReplyDate, removeDates } from '../reading/readReplyDate';

/** A day that the user rules out: "si 15", "not the 15th". */
const DENIED = /\b(?:si|sio|siyo|not)\s+(?:(?:tarehe|date|the)\s+)*\d[\d./-]*(?:th|st|nd|rd)?\b/gi;
/** Words that add nothing to a day, as in "tulitoa jumanne" (we took it out on Tuesday). */
const BESIDE_DAY = new RegExp(
  `\\b(?:${[
    '(?:tu|wa|a|ni|i|zi|ya)?(?:li|me)(?:kuwa|ingia|toka|toa|lipa|lipwa|kuja|fika|fanyika|tuma|tumwa|chukua|weka|wekwa|pokea)',
    'ni|ya|iwe|i?weke|weka|iandikwe|i?badilishe?|badilisha|rekebisha|inatakiwa|kuwa|kwenye|kweli|sawa|tafadhali',
    '(?:came|went)(?: (?:in|out))?|is|was|it|arrived|made|paid|sent|done|change|fix|correct|put|should|must|be|to|on|the',
    'actually|please|tarehe|dated?|siku|day',
  ].join('|')})\\b|[^\\p{L}\\d]+`,
  'giu',
);

/**
 * "Tarehe yake weka 21 sept, ndo ilivyoingia" (set its date to 21 Sept, that's when it came in) begins with the date.
 */
const OF_ITS_DAY = /^(?:(?:ni|iwe|weka|badilisha|rekebisha|change|make|fix|its?|the)\s+)*(?:tarehe|dated?|siku|day)\b/i;

/** Reads the day if the text says nothing else, as in "ilikuwa tarehe 14 si 15" (it was the 14th, not the 15th). */
export function readExplainedDate(detail: string): string | null {
  const told = detail.replace(DENIED, ' ').trim();
  const isOnlyDay = OF_ITS_DAY.test(told) || removeDates(told).replace(BESIDE_DAY, '') === '';
  return isOnlyDay ? readReplyDate(told) : null;
}

const WEEK = 7;

/** "Ilikuwa Jumanne" (it was Tuesday) means the Tuesday closest to the line, not the latest one. */
export function findNearestWeekday(said: string, day: string, line: string): string {
  if (!said.split(/[^\p{L}\d]+/u).some(isWeekday) || /\d{1,2}[/.-]\d|\b\d{1,2}\b/.test(said)) return day;
  const apart = Math.round((Date.parse(line) - Date.parse(day)) / 86_400_000);
  return addCalendarDays(day, Math.round(apart / WEEK) * WEEK);
}

const CONFIRMS = /\b(?:ni|is|was|ilikuwa|tu|only|sawa|ok|kweli|sahihi|correct|hiyo|jumla|kiasi)\b|[^\p{L}\d]+/giu;

/** Reads the amount if the text says nothing else, as in "ni 35,000 sawa" (it's 35,000, right). */
export function readExplainedAmount(detail: string): number | null {
  const [amount, another] = readMentionedAmounts(detail);
  const rest = amount && `${detail.slice(0, amount.from)} ${detail.slice(amount.to)}`;
  return amount && !another && rest?.replace(CONFIRMS, '') === '' ? amount.value : null;
}

const WRITES = /^(?:(?:ya|i|u)?(?:andik\w+|wek\w+)|should be|to|as)\s+/i;

/** Reads notes for the books, as in "maelezo yaandike 'office rent'" (write 'office rent' as notes). */
export function readExplainedNote(detail: string): string | null {
  const note = readNote(detail).note ?? /^(?:ya|i|u)?andik\w+\s+(?:kuwa\s+|ni\s+)?(.+)$/i.exec(detail)?.[1];
  return note?.replace(WRITES, '').replace(/^["'“”]+|["'“”]+$/g, '') || null;
}
