import { type Currency, currenciesIn, currencyPlacesIn } from '@/core/money/namedCurrency';

import { type Cell, cellText, headingWords, saysSum } from './sheetCells';

const LABELS_CURRENCY = /\b(?:in|kwa|currency|sarafu|amounts?)\W*$/i;
const EXCHANGE = /\b(?:rate|exchange|fx)\b/i;

/**
 * What the head says of all amounts: "Currency: ZMW", "Amounts in USD", "Mafuta ya Zambia (K)". "USD 2,500" may be a rate
 * or an account, and "Kwacha Mines" a customer.
 */
export function currencyOfHead(rows: readonly (readonly Cell[])[]): Currency | null {
  for (const row of rows) {
    const text = row.map(cellText).filter(Boolean).join(' ');
    const named = currencyPlacesIn(text).find(({ from, to }) => {
      const [before, behind] = [text.slice(0, from), text.slice(to)];
      if (LABELS_CURRENCY.test(before) || (before.endsWith('(') && behind.startsWith(')'))) return true;
      const hasFigure = /^\W*\d/.test(behind) || /(?<!\b20\d)\d\s*$/.test(before) || EXCHANGE.test(text);
      return !hasFigure && (!/\w/.test(behind) || /^[A-Z]{3}$/.test(text.slice(from, to)));
    });
    if (named) return named.currency;
  }
  return null;
}

/** "Item   ZMW   TZS": the currencies in which each line ends. */
export function currencyColumns(head: readonly string[]): readonly Currency[] {
  const headings = head.findLast((line) => !/\d/.test(line) && currenciesIn(line).length > 1) ?? '';
  const places = currencyPlacesIn(headings);
  const isNextTo = (at: number) => !/\p{L}/u.test(headings.slice(places[at]?.to, places[at + 1]?.from));
  const first = places.findLastIndex((_, at) => !isNextTo(at)) + 1;
  return places.slice(first).map(({ currency }) => currency);
}

const OF_ALL =
  /\b(?:charges?|amounts?|prices?|rates|figures|payable|invoiced|billed|bei|gharama)\b[^\d\n]*\b(?:in|kwa)\W*$/i;

/** "All charges are in United States dollars", below a paper that also names accounts in shillings */
export function currencySaid(text: string): Currency | undefined {
  return currencyPlacesIn(text).find(({ from }) => OF_ALL.test(text.slice(0, from)))?.currency;
}

const SAYS_OWED = /^(?:(?:total|invoice) )*(?:amount|balance|total)? ?(?:due|payable|total)$/;

/** "TOTAL USD 620.00", "Amount due: K4,900.00": what the only sum is in, the lines above it are in, too. */
export function currencyOfSums(rows: readonly (readonly Cell[])[]): Currency | null {
  const texts = rows.map((row) => row.map(cellText).filter(Boolean).join(' '));
  const ofAll = texts.find((text) => !/\d/.test(text) && currencySaid(text));
  if (ofAll) return currencySaid(ofAll) ?? null;
  const named = texts.flatMap((text) => {
    const words = headingWords(text).replace(/\d+/g, '').trim();
    if (!saysSum(words) && !SAYS_OWED.test(words)) return [];
    const currencies = currenciesIn(text);
    // "Total 5,000,000, USD 300" has a column for each.
    const areSeveral = (text.match(/\d[\d,.]*/g) ?? []).length > 1;
    const isPart = currencies.length === 0 && words.startsWith('sub');
    return areSeveral ? 'TZS' : isPart ? [] : (currencies[0] ?? 'TZS');
  });
  const [currency, another] = new Set(named);
  return currency && !another ? currency : null;
}
