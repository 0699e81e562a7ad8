import { type Currency, findCurrencyMentions } from '@/core/money/currencyMentions';

import {
  type Cell,
  cellText,
  findOnlyCurrency,
  isAmountDueLabel,
  isTotalLabel,
  removeCurrencyFromHeading,
} from './sheetCells';

const LABELS_CURRENCY = /\b(?:in|kwa|currency|sarafu|amounts?)\W*$/i;
const EXCHANGE = /\b(?:rate|exchange|fx)\b/i;

/**
 * The currency of all amounts, as in "Currency: ZMW" or "Amounts in USD". "USD 2,500" may be an exchange rate, and
 * "Kwacha Mines" is a customer.
 */
export function findHeadingCurrency(rows: readonly (readonly Cell[])[]): Currency | null {
  for (const row of rows) {
    const text = row.map(cellText).filter(Boolean).join(' ');
    const named = findCurrencyMentions(text).find(({ from, to }) => {
      const [before, behind] = [text.slice(0, from), text.slice(to)];
      if (LABELS_CURRENCY.test(before) || (before.endsWith('(') && behind.startsWith(')'))) return true;
      const hasFigure = /^\W*\d/.test(behind) || /(?<!\b20\d)\d\s*$/.test(before) || EXCHANGE.test(text);
      return !hasFigure && (!/\w/.test(behind) || /^[A-Z]{3}$/.test(text.slice(from, to)));
    });
    if (named) return named.currency;
  }
  return null;
}

/** Every total has one of these words. Most rows have none, and looking for currencies in them takes long. */
const TOTAL_WORDS = /total|jumla|jml|due|payable/i;

/** The currency of totals such as "TOTAL USD 620.00" also applies to the lines above. Null if the totals differ. */
export function findTotalsCurrency(rows: readonly (readonly Cell[])[]): Currency | null {
  const [currency, another] = new Set(
    rows.flatMap((row) => {
      const text = row.map(cellText).filter(Boolean).join(' ');
      if (!TOTAL_WORDS.test(text)) return [];
      const [figure, beside] = text.match(/\d[\d.,]*/g) ?? [];
      const words = removeCurrencyFromHeading(text).replace(/\d+/g, '').trim();
      if (!figure || !(isTotalLabel(words) || isAmountDueLabel(words))) return [];
      const named = beside ? null : findOnlyCurrency(text);
      // A subtotal may leave out the currency. Any other total without one is in shillings.
      return named ?? (words.startsWith('sub') ? [] : 'TZS');
    }),
  );
  return currency && !another ? currency : null;
}
