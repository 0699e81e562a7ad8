import { isIn } from '@/assistant/imports/amounts/exchangedLines';
import { currenciesIn } from '@/core/money/namedCurrency';
import { isDollarRate } from '../../lists/lastRate';
import type { Told } from '../../uploads/told/fact';
import type { ExpenseImportSession } from '../importTypes';
import { isAmountOf } from './partsOfLine';

const OF_DOLLAR = /(?<!\p{L})(?:dola|dollars?|usd|rate|kursi?|kiwango|exchange|convert\p{L}*)(?!\p{L})|\$/iu;

const MOST_OFF = 2;

/** "1 usd = 2610 tzs", "piga kwa 2610 kila dola": of lines in dollars, the only figure that could be what one is worth. */
export function rateTold({ facts }: Told, words: string, { rows }: ExpenseImportSession): number | null {
  const inDollars = rows.filter((row) => isIn(row, 'USD'));
  // "1,450 francs to the dollar" is nothing in shillings.
  const isOfOther = currenciesIn(words).some((currency) => currency !== 'USD' && currency !== 'TZS');
  if (inDollars.length === 0 || !OF_DOLLAR.test(words) || isOfOther) return null;
  const figures = facts.flatMap((fact) =>
    // "The two dollar lines"
    fact.is === 'figure' && !fact.isDenied && ![1, inDollars.length].includes(fact.value) ? [fact.value] : [],
  );
  const [rate, another] = figures.filter((value) => !inDollars.some((row) => isAmountOf(value, row)));
  // "Dola 500 zilitoka …" tells how many, where a dollar has long been worth five times as much.
  const known = inDollars.find(({ dollars }) => dollars)?.dollars?.rate ?? rate ?? 0;
  const isLikely = rate !== undefined && rate * MOST_OFF > known && rate < known * MOST_OFF;
  return isLikely && another === undefined && isDollarRate(rate) ? rate : null;
}

/** Where francs wait for their rate, too, it has to say whose it is. */
export const rateOrder = (rate: number, { rows }: ExpenseImportSession) =>
  rows.some(({ file }) => file.currency && file.currency !== 'USD') ? `rate ya dola ${rate}` : `rate ${rate}`;
