import type { Currency } from '@/core/money/namedCurrency';

import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';
import { cellAmount, cellText, currencyIn, headingWords } from '@/records/documents/sheets/sheetCells';
import type { ExpenseTable, TableLine } from './expenseTables';

const RATE = /\b(?:rate|kursi?|taux|kiwango|fx|exchange)\b/;
const OF_MONEY = /\b(?:kursi?|taux|fx|exchange)\b/;
/** No money of elsewhere but the dollar, the euro and the pound is worth as much. */
const MOST_OF_OTHERS = 500;
const LARGE: readonly Currency[] = ['USD', 'EUR', 'GBP'];

/** What each line's currency is worth in shillings, where a column tells it. */
export function rateOf({ headings, columns }: ExpenseTable): (line: TableLine) => number | undefined {
  // "Rate" beside litres is the price of one.
  const heads = columns.qty === undefined ? RATE : OF_MONEY;
  const at = headings.findIndex((cell) => heads.test(headingWords(cell)));
  const headed = currencyIn(cellText(headings[at]));
  return ({ words, currency = 'TZS' }) => {
    const rate = cellAmount(words[at]);
    const isOfIt = !headed || headed === 'TZS' || headed === currency;
    const isLikely = LARGE.includes(currency) ? mayBeRate(rate) : rate > 0 && rate < MOST_OF_OTHERS;
    return currency !== 'TZS' && isOfIt && isLikely ? rate : undefined;
  };
}
