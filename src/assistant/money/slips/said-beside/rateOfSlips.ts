import { isDollarRate } from '@/assistant/lists/lastRate';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import { readForeignRate, saysOnlyRate } from '@/assistant/reading/amounts-days/foreignRate';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { currenciesIn } from '@/core/money/namedCurrency';

type Slips = SlipBatchDraft['items'];

/** "2600 kwa dola", "dola moja ni 2,600", but not "USD 2,600" */
const OF_ONE = /(?<!\p{L})(?:kwa|kila|per|at|to|ni|is|moja|one|rate|tumia|use)(?!\p{L})|[=@]/iu;

const CLAUSES = /[,;.]\s+/;
const TELLS_RATE = /^\W*(?:(?:exchange|fx) )?(?:rate|kurs)\b/i;

/** "Rate 2600, petty cash dar": the rate is no amount, whatever the money was. */
export const withoutRate = (words: string) =>
  words
    .split(CLAUSES)
    .filter((clause) => !TELLS_RATE.test(clause))
    .join(', ');

/** What their money is worth in shillings, where a clause says only that and they have only one: it is never what was paid. */
export function rateSaidOf(slips: Slips, words: string): number | undefined {
  const [rate] = words.split(CLAUSES).flatMap((clause) => rateIn(slips, clause) ?? []);
  return rate;
}

function rateIn(slips: Slips, words: string): number | undefined {
  const [money = 'TZS', another] = new Set(slips.map(({ hints }) => hints.currency ?? 'TZS'));
  const [currency = 'TZS'] = currenciesIn(money);
  if (currency === 'TZS' || another) return undefined;
  const foreign = readForeignRate(words, [currency]);
  if (foreign?.currency === currency) return foreign.rate;
  const amounts = readNamedAmounts(words);
  const [rate, other] = amounts.flatMap(({ value }) => (value && value !== 1 ? value : []));
  const isOfDollar = currency === 'USD' && currenciesIn(words).includes('USD') && OF_ONE.test(words);
  return isOfDollar && rate && !other && isDollarRate(rate) && saysOnlyRate(words, amounts) ? rate : undefined;
}

/** What they come to in shillings, once it is known how much was paid */
export function worthOfSlips(slips: Slips, rate: number): number | undefined {
  const isKnown = slips.every(({ hints }) => hints.amount);
  return isKnown ? Math.round(slips.reduce((sum, { hints }) => sum + (hints.amount ?? 0), 0) * rate) : undefined;
}
