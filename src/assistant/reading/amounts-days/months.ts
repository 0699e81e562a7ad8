import { tidy } from '@/assistant/language/phrases';
import { businessDay } from '@/core/time/businessTime';

const NUMBERED = /\b(?:month|mwezi)\s*(?:(?:wa|iwe)\s+)?[:-]?\s*(1[0-2]|[1-9])\b/i;
/** "Mwezi wa tano" */
const COUNTED = [
  ...['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa'],
  ...['kumi(?! na (?:moja|mbili))', 'kumi na moja', 'kumi na mbili'],
].map((count) => new RegExp(`\\bmwezi\\s+wa\\s+${count}\\b`, 'i'));
const LAST = /\b(?:mwezi (?:uliopita|uliyopita)|last month)\b/i;
const NEXT = /\b(?:mwezi (?:ujao|unaokuja)|next month)\b/i;
const THIS = /\b(?:kwa )?(?:mwezi huu|this month)\b/i;
/** The first of them that stands anywhere counts; short forms, too. */
const NAMES = [
  ['january', 'jan', 'januari'],
  ['february', 'feb', 'februari'],
  ['march', 'mar', 'machi'],
  ['april', 'apr', 'aprili'],
  // "May I have …"
  ['may(?! (?:i|we|you)\\b)', 'mei'],
  ['june', 'jun', 'juni'],
  ['july', 'jul', 'julai'],
  ['august', 'aug', 'agosti'],
  ['september', 'sept', 'sep', 'septemba'],
  ['october', 'oct', 'oktoba'],
  ['november', 'nov', 'novemba'],
  ['december', 'dec', 'desemba'],
].map((names) => new RegExp(`\\b(?:for\\s+|ya\\s+|wa\\s+)?(?:${names.join('|')})\\b`, 'i'));

const ANY_MONTH = [NUMBERED, LAST, NEXT, THIS, ...COUNTED, ...NAMES].map(({ source }) => source).join('|');
/** "Sio ya mwezi huu, ile ya mwezi wa tisa" */
const DENIED = new RegExp(`\\b(?:sio|siyo|si|not)\\s+(?:(?:[ywl]a|for|the one (?:of|for))\\s+)?(?:${ANY_MONTH})`, 'gi');

/** The month that a reply names, from 1 to 12. */
export function monthIn(said: string): number | null {
  const words = withoutMonthsDenied(said);
  const numbered = NUMBERED.exec(words)?.[1];
  if (numbered) return Number(numbered);
  if (THIS.test(words)) return Number(businessDay().slice(5, 7));
  if (LAST.test(words)) return ((Number(businessDay().slice(5, 7)) + 10) % 12) + 1;
  if (NEXT.test(words)) return (Number(businessDay().slice(5, 7)) % 12) + 1;
  const named = [COUNTED, NAMES].map((months) => months.findIndex((name) => name.test(words))).find((at) => at >= 0);
  return named === undefined ? null : named + 1;
}

const EACH_MONTH = new RegExp(ANY_MONTH, 'gi');

/** Where a text names months. */
export function monthPlacesIn(
  words: string,
): readonly { readonly month: number; readonly from: number; readonly to: number }[] {
  return [...words.matchAll(EACH_MONTH)].map(({ 0: text, index }) => ({
    month: monthIn(text) ?? 0,
    from: index,
    to: index + text.length,
  }));
}

const eachOnce = (words: string) => [...new Set(monthPlacesIn(words).map(({ month }) => month))];

/** What a text says besides "sio ya August". */
export const withoutMonthsDenied = (words: string) => words.replace(DENIED, ' ');

/** "Sept na Oct": all that are named. */
export const monthsIn = (words: string): readonly number[] => eachOnce(withoutMonthsDenied(words));

/** "Sio ya August" */
export const monthsDeniedIn = (words: string): readonly number[] => eachOnce(words.match(DENIED)?.join(' ') ?? '');

export function withoutMonth(words: string): string {
  const cleared = words.replace(NUMBERED, ' ; ').replace(LAST, ' ; ').replace(NEXT, ' ; ').replace(THIS, ' ; ');
  return tidy([...COUNTED, ...NAMES].reduce((left, name) => left.replace(name, ' '), cleared));
}
