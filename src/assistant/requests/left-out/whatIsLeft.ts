import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { readRequest } from '@/assistant/requests/readRequest';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { HANDS_OUT, leftOutIn } from './leftOut';

const NOT =
  '(?:(?<=,\\s*|\\b(?:and|but)\\s+)no|amba\\w+\\s+si|sio|siyo|(?:[iy]a?|zi|li|wa)si(?:yo|zo|lo|o)|bila|isipokuwa|ukitoa|ukiacha|kasoro|not|without|except|excluding)';
const OF = '(?:[ywzl]a|kwa|mwezi|wa|in|for|from|of|the|those|ones|zile)\\s+';

const withoutMoney = (money: string) =>
  new RegExp(
    `\\b${NOT}\\s+(?:${OF})*(?:${money})\\b(?:\\s+(?:invoices|orders|ones|accounts))?(?!\\s+(?:\\w*ngapi|\\d))`,
    'i',
  );
const NO_DOLLARS = withoutMoney('dola|dollars?|usd');
const NO_SHILLINGS = withoutMoney('shilingi|shillings?|tzs|tsh');

/** Behind what is asked for: "sio za Oktoba?" alone only goes on with the talk. */
const NOT_THEN = new RegExp(`(?<=\\S[\\s,]+)(?:(?:but|ila|lakini)\\s+)?\\b${NOT}\\s+(?:${OF})*$`, 'i');

/** "Mwezi huu sio wiki hii" has the days before that week; null where something is left behind it, too. */
function daysBefore(out: Period, kept: Period): string | null {
  const today = businessDay();
  const [lastDay = today] = [kept.to, today].sort();
  return kept.from < out.from && out.to >= lastDay ? `${kept.from} hadi ${addCalendarDays(out.from, -1)}` : null;
}

/** Where no words can say what is left, "bila" stays: no list heeds it, and the question is passed on. */
function withoutTime(words: string): string {
  const times = periodPlacesIn(words);
  const out = times.find(({ from }) => NOT_THEN.test(words.slice(0, from)));
  const [kept, another] = times.filter((time) => time !== out);
  if (!out || another) return words;
  const before = words.slice(0, out.from).replace(NOT_THEN, '');
  const said = words.slice(out.from, out.to);
  const behind = words.slice(out.to);
  if (!kept) {
    // A single day is rather held against another one.
    if (out.period.from === out.period.to) return words;
    return `${before}${out.period.to >= businessDay() ? 'kabla ya' : 'bila'} ${said}${behind}`;
  }
  // "Novemba, sio Oktoba" only says it twice.
  if (out.period.to < kept.period.from || out.period.from > kept.period.to) return before + behind;
  const days = daysBefore(out.period, kept.period);
  return days ? (before + behind).replace(words.slice(kept.from, kept.to), days) : `${before}bila ${said}${behind}`;
}

/** "Mfuko wa QIM una ngapi? Sio zile akaunti za QIM TRANSPORT, ule mfuko": what is set against something else isn't asked. */
const NOT_THOSE = new RegExp(
  wrapped`
    (?<=\S)[\s,.;?]+(?:sio|siyo|not)\s+(?:zile|ile|lile|ule|yale|wale|hizo|the|those)\s+[^,.;?]+[,.;]\s*
    (?=(?:(?:ila|bali|but)\s+)?(?:zile|ile|lile|ule|yale|wale|the|those)\s)
  `,
  'i',
);

/** "…, ule mfuko wenyewe tunaolipia gharama" only says again what is meant. */
const ITSELF = /(?<=\b(\p{L}{3,})\b.*)[\s,.;?]+(?:ile|lile|ule|yule)\s+\1\s+\p{L}enyewe\b.*$/isu;

const MAY_BE_LEFT_OUT: readonly string[] = ['expenses', 'salaries', 'paid', ...COST_TYPES, ...TRIP_STAGES];

/**
 * What "toa" means below an answer that has no such rows: "toa gharama" below what came in leaves them out, and "toa ya T 575
 * DRU" below the costs of another truck wants them told.
 */
function withToa(words: string, before: AskedBefore | undefined): string {
  const left = before?.says.length && !HANDS_OUT.test(words) ? leftOutIn(words) : null;
  if (left?.way !== 'taken off' || left.isMeantFirst) return words;
  const [said] = readRequest(left.out).says;
  if (!said) return `${/^[ywzl]a\s/i.test(left.out) ? 'na' : 'bila'} ${left.out}`;
  return MAY_BE_LEFT_OUT.includes(said) ? `bila ${left.out}` : words;
}

/** "Sio za dola" are those in the only other money, and "but not December" those before it. */
export function withWhatIsLeft(said: string, before: AskedBefore | undefined): string {
  const words = withToa(said, before);
  const meant = words.replace(NOT_THOSE, ', ').replace(ITSELF, '?');
  return withoutTime(meant.replace(NO_DOLLARS, 'za shilingi tu').replace(NO_SHILLINGS, 'za dola tu'));
}
