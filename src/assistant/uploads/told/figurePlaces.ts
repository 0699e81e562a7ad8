import { readAmount } from '@/assistant/reading/amounts-days/amountGrammar';
import { moneyTokens } from '@/assistant/reading/amounts-days/moneyTokens';
import { numberWord } from '@/core/money/numberWords';
import type { Known, Measure, Place } from './fact';

const LITRES_BEHIND = /^\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?)(?!\p{L})/iu;
const LITRES_BEFORE = /(?<!\p{L})(?:lita|lit(?:re|er)s?|lts?|ltrs?)(?!\p{L})[^\d,;]{0,30}$/iu;
/** "Kajaza 180", "pump inasema 280", "the pump gave 280" */
const FILLED_BEFORE =
  /(?<!\p{L})(?:\p{L}*jaz(?:a|wa|ia)|filled(?: up)?|(?:pump|pampu)\s+\p{L}+)(?!\p{L})[^\d,;.]{0,12}$/iu;
/** "Lita moja ni 3,050" tells the price. */
const PRICE_BEFORE = /(?:(?<!\p{L})(?:bei|price|lita moja|(?:one|a|each) lit(?:re|er))(?!\p{L})[^\d,;]{0,20}|@\s*)$/iu;
/** "Bei ya lita kwenye mstari wa T 671 DXT iwe shilingi 3,050" */
const PRICE_SET =
  /(?<!\p{L})(?:bei|price)\s[^\d,;]*(?<!\p{L})(?:iwe|kuwa|ni|to|be|is)\s+(?:(?:shilingi|tzs|tsh|sh)\s+)?$/iu;
const PRICE_BEHIND = /^\s*(?:(?:kwa|kila|per|each|a)\s+)+(?:lita|lit(?:re|er))(?!\p{L})/iu;
/** "85,000 each", "elfu 45 kila moja" */
const OF_ONE_BEHIND =
  /^\s*(?:\/=\s*)?(?:(?:tzs|tshs?|sh|usd)\s+)?(?:kwa\s+)?(?:each|apiece|kila\s+(?:moja|mmoja|kimoja|kitu)|per\s+(?:piece|pc|set|unit|item|tyre))(?!\p{L})/iu;
const TOTAL_BEFORE = /(?<!\p{L})(?:jumla|total|kiasi|amount)(?!\p{L})[^\d,;]{0,20}$/iu;
const TIME_BEFORE = /(?<!\p{L})(?:siku|wiki|miezi)\s+(?:za\s+)?$/iu;
const TIME_BEHIND = /^[\s-]*(?:days?|nights?|hours?|weeks?|months?)(?!\p{L})/iu;

function measureOf(before: string, behind: string): Measure | undefined {
  if (TIME_BEFORE.test(before) || TIME_BEHIND.test(behind)) return 'time';
  // "Lita 250 kila moja"
  const isOfOne = OF_ONE_BEHIND.test(behind) && !/(?<!\p{L})(?:lita|lit(?:re|er)s?)\s+$/iu.test(before);
  const isPrice = PRICE_BEHIND.test(behind) || isOfOne;
  if (isPrice || PRICE_BEFORE.test(before) || PRICE_SET.test(before)) return 'price';
  if (LITRES_BEHIND.test(behind) || LITRES_BEFORE.test(before)) return 'litres';
  if (TOTAL_BEFORE.test(before)) return 'total';
  return FILLED_BEFORE.test(before) && !/^\s*(?:tzs|tshs?|sh|shilingi|elfu|laki|,?000)(?!\p{L})/iu.test(behind)
    ? 'litres'
    : undefined;
}

/** "One" rather points at a thing: "the last one". */
const isOfNumber = (word: string) =>
  /^\d/.test(word) || (word !== 'one' && ['number', 'hundred', 'unit', 'part'].includes(numberWord(word)?.kind ?? ''));

/** Words of a number that stand in a row, "laki tatu na elfu kumi". */
function runsIn(words: string): readonly Place[] {
  const runs: Place[] = [];
  const each = [...words.matchAll(/[\p{L}\d][\p{L}\d,.]*/gu)].map(({ 0: word, index: from }) => ({
    word: word.replace(/[.,]+$/, '').toLowerCase(),
    from,
  }));
  for (const { word, from } of each) {
    if (!isOfNumber(word)) continue;
    const last = runs.at(-1);
    const to = from + word.length;
    const isNext = last !== undefined && /^[\s-]*(?:(?:na|and)\s+)?$/.test(words.slice(last.to, from));
    // "2 T 103 DQC", "200 3,100"
    const isAgain = /^\d/.test(word) && /^\d/.test(words.slice(last?.from ?? 0));
    if (isNext && !isAgain) runs[runs.length - 1] = { from: last.from, to };
    else runs.push({ from, to });
  }
  return runs;
}

/** "Kila moja", "lita moja" count nothing. */
const OF_EACH = /(?<!\p{L})(?:kila|each|lita|lit(?:re|er))\s+$/iu;

/** Any number, whatever it counts, and what it is: "lita mia sita". */
export function figurePlacesIn(words: string): readonly (Extract<Known, { is: 'figure' }> & Place)[] {
  return runsIn(words).flatMap(({ from, to }) => {
    const value = readAmount(moneyTokens(words.slice(from, to)), 0)?.value ?? Number.NaN;
    const measure = measureOf(words.slice(0, from), words.slice(to));
    const isOfEach = value === 1 && OF_EACH.test(words.slice(0, from));
    return Number.isNaN(value) || isOfEach ? [] : { is: 'figure', value, ...(measure && { measure }), from, to };
  });
}
