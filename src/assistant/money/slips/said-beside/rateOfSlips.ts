import { isDollarRate } from '@/assistant/lists/lastRate';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import { readForeignRate, saysOnlyRate } from '@/assistant/reading/amounts-days/foreignRate';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { figurePlacesIn } from '@/assistant/uploads/told/figurePlaces';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';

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

/** "Rate ni …", "tulichenji kwa …", "per usd", "tumepokea …" */
const OF_CHANGE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      dola|dollars?|usd|rates?|kursi?|kiwango|exchanged?|convert\p{L}*|changed?|\p{L}*chenj\p{L}*|
      \p{L}*badili\p{L}*|\p{L}*(?:me|li)(?:pata|pokea|ingia)|got|received|came
    )(?!\p{L})|\$
  `,
  'iu',
);
/** "Kwa 2580" */
const ONLY_FIGURE = /^\W*(?:(?:kwa|at|ni|ilikuwa|it was)\s+)?[\d.,]+\W*$/i;

/** What a dollar of a slip was worth when they were changed: said as such, or by what all of them came to. */
export function rateOfChange([slip, another]: Slips, words: string): number | undefined {
  const { amount: dollars = 0, currency } = slip?.hints ?? {};
  if (another || currency !== 'USD' || dollars === 0) return undefined;
  const said = slip && rateSaidOf([slip], words);
  if (said || !(OF_CHANGE.test(words) || ONLY_FIGURE.test(words))) return said;
  const figures = figurePlacesIn(withoutDenied(words)).flatMap(({ value }) =>
    value === 1 || value === dollars ? [] : [value],
  );
  const [rate, other] = new Set(figures.map((figure) => (isDollarRate(figure) ? figure : figure / dollars)));
  return rate && isDollarRate(rate) && other === undefined ? rate : undefined;
}
