import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

const NOT =
  '(?:(?<=,\\s*|\\b(?:and|but)\\s+)no|amba\\w+\\s+si|sio|siyo|(?:[iy]a?|zi|li|wa)si(?:yo|zo|lo|o)|bila|isipokuwa|ukitoa|ukiacha|kasoro|not|without|except|excluding)';
const OF = '(?:[ywzl]a|kwa|mwezi|wa|in|for|from|of|the|those|ones|zile)\\s+';

const withoutMoney = (money: string) =>
  new RegExp(
    `\\b${NOT}\\s+(?:${OF})*(?:${money})\\b(?:\\s+(?:invoices|orders|ones|accounts))?(?!\\s+(?:\\w*ngapi|\\d))`,
    'i',
  );
const MONEYS = [/\b(?:dola|dollars?|usd)\b/i, /\b(?:shilingi|shillings?|tzs|tsh)\b/i];
const KEEPS = /\b(?:ni)?(?:bakiz\p{L}+|wek(?:a|ee|ea))\b|\bkeep\b/iu;
const ASKS_FOR = /\b(?:tu|pekee|peke yake|only|just|nataka|naomba|nipe|u?nionyeshe|show)\b/i;
const MONEY_TOO = /\b(?:na|pia|hata|and|also)\s+(?:[ywzl]a\s+|the\s+)?(?:dola|dollar|usd|shilingi|shilling|tzs|tsh)/i;

/** "Sitaki za dola hapo, weka za shilingi tu": of two monies, the one that is asked for. */
export function withMoneyWanted(words: string): string {
  const parts = words.split(/(?<=[,.;])\s+/);
  const named = parts.filter((part) => MONEYS.some((money) => money.test(part)));
  const areApart = named.length === 2 && MONEYS.every((money) => named.filter((part) => money.test(part)).length === 1);
  const [wanted, another] = named.filter((part) => KEEPS.test(part) || ASKS_FOR.test(part));
  if (!areApart || !wanted || another || MONEY_TOO.test(words) || hasQuestionWord(words)) return words;
  return parts
    .filter((part) => part === wanted || !named.includes(part))
    .join(' ')
    .replace(KEEPS, '')
    .trim();
}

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

/** "Sio za dola" are those in the only other money, and "but not December" those before it. */
export function withWhatIsLeft(words: string): string {
  const meant = words.replace(NOT_THOSE, ', ').replace(ITSELF, '?');
  return withoutTime(meant.replace(NO_DOLLARS, 'za shilingi tu').replace(NO_SHILLINGS, 'za dola tu'));
}
