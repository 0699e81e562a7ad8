import { groupedNumber } from '@/core/money/groupedMoney';
import { wrapped } from '@/core/text/wrapped';

/** What people call the same thing */
const UNITS = [
  'containers?|kontena',
  'trucks?|lori|gari|malori|magari',
  'trips?|safari',
  'days?|siku',
  'tonnes?|tons?|tani',
];
const OF_EACH = new RegExp(
  wrapped`
    (?:(?<!\p{L})(?:bei|price|rate)\s+(?:(?:ya|ni|is|of|at)\s+)?)?(?<![\d,.])(\d{1,3}(?:,?\d{3})+)\s*(?:\/=)?
    (?:\s+(?:(?:tzs|tshs?|usd)\s+)?(?:kwa kila|kwa|kila|per|each|a)\s+|\s*\/\s*)(\p{L}{3,})(?!\p{L})
  `,
  'iu',
);

/** "28.5 MT", "Net weight 28,500 kg" */
const TONNES = /(?<![\d,./-])(\d{1,3}(?:\.\d{1,3})?)\s*(?:mt|tonnes?|tons?|tani|t)\b/gi;
const KILOGRAMS = /(?<![\d,./-])(\d{1,3},?\d{3}(?:\.\d+)?)\s*kgs?\b/gi;
const KG_OF_TONNE = 1000;

const numbersIn = (paper: string, form: RegExp) =>
  new Set([...paper.matchAll(form)].map(([, number = '']) => groupedNumber(number)));

/** How many of them the paper has; 0 where it doesn't say, or says several. */
function countOf(unit: string, paper: string): number {
  const isWeight = /^t(?:on|an)/i.test(unit);
  const counted = isWeight ? TONNES : new RegExp(String.raw`(?<![\d,./-])(\d{1,3})\s+(?:x\s+)?(?:${unit})\b`, 'gi');
  const [count, another] = numbersIn(paper, counted);
  if (count || !isWeight) return count && !another ? count : 0;
  const [kilograms = 0, other] = numbersIn(paper, KILOGRAMS);
  return other ? 0 : kilograms / KG_OF_TONNE;
}

/**
 * "350,000 kila container", beside a note of 4 containers, is 1,400,000 in all. Where the paper doesn't say how many there were,
 * the price alone is no amount: what was said of it is left out, and told.
 */
export function withPriceOfEach(words: string, paper: string): { readonly words: string; readonly open: string } {
  const { 0: said, 1: price = '', 2: unit = '' } = OF_EACH.exec(words) ?? [];
  const called = UNITS.find((names) => new RegExp(`^(?:${names})$`, 'i').test(unit));
  if (!said || !called) return { words, open: '' };
  const count = countOf(called, paper);
  return count > 0
    ? { words: words.replace(said, `kiasi ${Math.round(count * groupedNumber(price))}`), open: '' }
    : { words: words.replace(said, ' ').replace(/^[\s,]+/, ''), open: said.trim() };
}
