import { addCalendarDays } from '@/core/time/calendarDays';

import { readNamedAmounts } from '../reading/namedAmounts';
import { readNote } from '../reading/readNote';
import { isWeekday, readReplyDate, withoutDays } from '../reading/readReplyDate';

/** "Si 15", "not the 15th": what it was. */
const DENIED = /\b(?:si|sio|siyo|not)\s+(?:(?:tarehe|date|the)\s+)*\d[\d./-]*(?:th|st|nd|rd)?\b/gi;
/** They tell no more of a line than its day does: "the internet was paid on 2 Oct, fix", "tulitoa jumanne". */
const BESIDE_DAY = new RegExp(
  `\\b(?:${[
    '(?:tu|wa|a|ni|i|zi|ya)?(?:li|me)(?:kuwa|ingia|toka|toa|lipa|lipwa|kuja|fika|fanyika|tuma|tumwa|chukua|weka|wekwa|pokea)',
    'ni|ya|iwe|i?weke|weka|iandikwe|i?badilishe?|badilisha|rekebisha|inatakiwa|kuwa|kwenye|kweli|sawa|tafadhali',
    '(?:came|went)(?: (?:in|out))?|is|was|it|arrived|made|paid|sent|done|change|fix|correct|put|should|must|be|to|on|the',
    'actually|please|tarehe|dated?|siku|day',
  ].join('|')})\\b|[^\\p{L}\\d]+`,
  'giu',
);

/** "Tarehe yake weka 21 sept, ndo ilivyoingia" */
const OF_ITS_DAY = /^(?:(?:ni|iwe|weka|badilisha|rekebisha|change|make|fix|its?|the)\s+)*(?:tarehe|dated?|siku|day)\b/i;

/** "Ilikuwa tarehe 14 si 15", "iwe tarehe 17/9": the day, where nothing but it is told of a line. */
export function dayOfLine(detail: string): string | null {
  const told = detail.replace(DENIED, ' ').trim();
  const isOnlyDay = OF_ITS_DAY.test(told) || withoutDays(told).replace(BESIDE_DAY, '') === '';
  return isOnlyDay ? readReplyDate(told) : null;
}

const WEEK = 7;

/** "Ilikuwa Jumanne", of a line of last week: the Tuesday that lies next to it, and not the latest one. */
export function dayNear(said: string, day: string, line: string): string {
  if (!said.split(/[^\p{L}\d]+/u).some(isWeekday) || /\d{1,2}[/.-]\d|\b\d{1,2}\b/.test(said)) return day;
  const apart = Math.round((Date.parse(line) - Date.parse(day)) / 86_400_000);
  return addCalendarDays(day, Math.round(apart / WEEK) * WEEK);
}

const CONFIRMS = /\b(?:ni|is|was|ilikuwa|tu|only|sawa|ok|kweli|sahihi|correct|hiyo|jumla|kiasi)\b|[^\p{L}\d]+/giu;

/** "Ni 35,000 sawa": nothing but an amount is told of a line. */
export function amountOfLine(detail: string): number | null {
  const [amount, another] = readNamedAmounts(detail);
  const rest = amount && `${detail.slice(0, amount.from)} ${detail.slice(amount.to)}`;
  return amount && !another && rest?.replace(CONFIRMS, '') === '' ? amount.value : null;
}

const WRITES = /^(?:(?:ya|i|u)?(?:andik\w+|wek\w+)|should be|to|as)\s+/i;

/** "Maelezo yaandike 'kodi ya mlinzi'": the words that shall stand in the books. */
export function noteOfLine(detail: string): string | null {
  const note = readNote(detail).note ?? /^(?:ya|i|u)?andik\w+\s+(?:kuwa\s+|ni\s+)?(.+)$/i.exec(detail)?.[1];
  return note?.replace(WRITES, '').replace(/^["'“”]+|["'“”]+$/g, '') || null;
}
