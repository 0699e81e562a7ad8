import { groupedNumber } from '@/core/money/groupedMoney';

/** What people call the same thing */
const UNITS = [
  'containers?|kontena',
  'trucks?|lori|gari|malori|magari',
  'trips?|safari',
  'days?|siku',
  'tonnes?|tons?|tani',
];
const OF_EACH = /(?<![\d,.])(\d{1,3}(?:,?\d{3})+)\s*(?:\/=)?\s+(?:kwa kila|kila|per|each|a)\s+(\p{L}{3,})(?!\p{L})/iu;

/**
 * "350,000 kila container", beside a note of 4 containers, is 1,400,000 in all. Where the paper doesn't say how many there were,
 * the price alone is no amount: what was said of it is left out, and told.
 */
export function withPriceOfEach(words: string, paper: string): { readonly words: string; readonly open: string } {
  const { 0: said, 1: price = '', 2: unit = '' } = OF_EACH.exec(words) ?? [];
  const called = UNITS.find((names) => new RegExp(`^(?:${names})$`, 'i').test(unit));
  if (!said || !called) return { words, open: '' };
  const counts = [...paper.matchAll(new RegExp(String.raw`(?<![\d,./-])(\d{1,3})\s+(?:x\s+)?(?:${called})\b`, 'gi'))];
  const [count, another] = new Set(counts.map(([, number]) => Number(number)));
  return count && !another
    ? { words: words.replace(said, `kiasi ${count * groupedNumber(price)}`), open: '' }
    : { words: words.replace(said, ' ').replace(/^[\s,]+/, ''), open: said.trim() };
}
