import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, isWeekday, readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { wrapped } from '@/core/text/wrapped';
import { addCalendarDays } from '@/core/time/calendarDays';

/** "Si 15", "not the 15th": what it was. */
const DENIED = /\b(?:si|sio|siyo|not)\s+(?:(?:tarehe|date|the)\s+)*\d[\d./-]*(?:th|st|nd|rd)?\b/gi;
/** They tell no more of a line than its day does: "the internet was paid on 2 Oct, fix", "tulitoa jumanne". */
const BESIDE_DAY = new RegExp(
  `\\b(?:${[
    // "Tuliingia overdraft jumapili" tells of no line.
    '(?:i|zi|ya)(?:li|me)ingia|(?:tu|wa|a|ni|i|zi|ya)?(?:li|me)(?:kuwa|toka|toa|lipa|lipwa|kuja|fika|fanyika|tuma|tumwa|chukua|weka|wekwa|pokea)',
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

const DENIED_AMOUNT = /\b(?:si|sio|siyo|not|badala ya|instead of)\s+(?:tzs|tsh|usd)?\s*\d[\d,.]*/gi;

/** "Ni 35,000 sawa", "ilikuwa 250,000 sio 260,000": nothing but an amount is told of a line. */
export function amountOfLine(said: string): number | null {
  const detail = said.replace(DENIED_AMOUNT, ' ');
  const [amount, another] = readNamedAmounts(detail);
  const rest = amount && `${detail.slice(0, amount.from)} ${detail.slice(amount.to)}`;
  return amount && !another && rest?.replace(CONFIRMS, '') === '' ? amount.value : null;
}

const COUNTS = /@|\b(?:lita|litres?|liters?|ltr)\b/i;

/** "Alirudisha 60,000", of a line of 260,000: only a part of it is told of, and that is no name for the whole. */
export function tellsPart(said: string, amount: number): boolean {
  return !COUNTS.test(said) && readNamedAmounts(said).some(({ value }) => (value ?? 0) >= 1000 && value !== amount);
}

/** "Ni sehemu ya SO-0119, nyingine tutamalizia januari": how much of it is paid, and not what it was for. */
const IS_PART = new RegExp(
  wrapped`
    ^(?:(?:ni|ilikuwa|is|was|only|just|a)\s+)*(?:sehemu|nusu|awamu|part|half|instal+ments?)
    (?:\s+(?:ya|yake|tu|of|it|only|payment|malipo|deni|order|kwanza|pili|so-?\d+))*\s*(?:[,;.]|$)
  `,
  'i',
);
export const saysOnlyPart = (said: string) => IS_PART.test(said);

const WRITES = /^(?:(?:ya|i|u)?(?:andik\w+|wek\w+)|should be|to|as|kama)\s+/i;

/** "Maelezo yaandike 'kodi ya mlinzi'": the words that shall stand in the books. */
export function noteOfLine(detail: string): string | null {
  const note =
    readNote(detail).note ?? /^(?:ya|i|u)?andik\w+\s+(?:kuwa\s+|ni\s+|kama\s+|as\s+)?(.+)$/i.exec(detail)?.[1];
  return note?.replace(WRITES, '').replace(/^["'“”]+|["'“”]+$/g, '') || null;
}

/** "ATM ilitolewa tarehe 28 na imeenda petty cash Dar", but not "ya tarehe 28", which names a line */
const MOVED_ON =
  /(?<!\p{L})(?:(?:i|zi|ya)(?:li|me)\p{L}{3,}|was|were|taken|moved|came|went|paid)\s+(?:(?:out|in)\s+)?(?:(?:on|siku ya|mnamo)\s+)?$/iu;

/** The day on which the money of a line has moved, told beside what it was, where the bank has another one. */
export function dayMoved(words: string, date = ''): string | undefined {
  const [place, another] = dayPlacesIn(words);
  if (!place || another || place.day === date) return undefined;
  const [before, behind] = [words.slice(0, place.from), words.slice(place.to)];
  // "…, tarehe 27"
  const isClause = /[,;]\s*$/.test(before) && !/\p{L}/u.test(behind);
  return isClause || MOVED_ON.test(before) ? place.day : undefined;
}

/** The same as a command of its own. */
export function dayBeside(words: string, line: number | undefined, date: string | undefined): readonly string[] {
  const day = line === undefined ? undefined : dayMoved(words, date);
  return day ? [`mstari ${line} tarehe ${day}`] : [];
}
