import { amountsInDigits } from '@/assistant/reading/amounts-days/namedAmounts';
import { asksOfLines, matters } from '@/assistant/uploads/which-line/eachClause';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { isDollarRate } from '../../lists/lastRate';
import type { CustomerExpenseDraft } from './expenseDraft';

/** "Kwa invoice za dola tumia rate 2600", "dola ni 2,600", "dola tumekubaliana nao 2,580", but "dola 2,600" is an amount. */
const TELLS_RATE = new RegExp(
  wrapped`
    (?:
      \b(?:rate|kursi?|kiwango)(?:\s+\p{L}+){0,4}|
      ^\W*(?:(?:kwa|tumia|use|at)\s+)?(?:dola|dollar|usd)(?:\s+(?:moja|1))?\s+
      (?:ni|iwe|is|ilikuwa|tu(?:me|li)kubaliana(?:\s+nao)?|\p{L}+(?:hesabi|badilish)w[ae]\s+kwa)
    )\s+(\d[\d,]*)
    (?:\s+(?:kwa|per|for)\s+(?:(?:kila|each|one|a)\s+)?(?:dola|dollar|usd)(?:\s+(?:moja|1)(?!\d))?)?
  `,
  'iu',
);

interface WithoutRate {
  readonly words: string;
  /** Whoever has named another rate than the invoice has reads which one counts. */
  readonly note: string;
}

/**
 * "Rate 2600. post zote", "dola ni 2,600 kama kawaida": what is taken off an invoice is worth what its own rate says, so that
 * a rate changes nothing here.
 */
export function withoutRateSaid(words: string, { request }: Pick<CustomerExpenseDraft, 'request'>): WithoutRate {
  const known = isJsonRecord(request?.content) ? request.content.exchange_rate_tzs_per_usd : undefined;
  const clauses = amountsInDigits(words)
    .split(/[,;.]\s+/)
    .map((clause) => {
      const [told = '', figure = ''] = TELLS_RATE.exec(clause) ?? [];
      const rate = Number(figure.replaceAll(',', ''));
      const saysMore = matters(clause.replace(told, ' ')) || asksOfLines(clause);
      return { clause, rate: isDollarRate(rate) && !saysMore ? rate : 0 };
    });
  const [other] = clauses.flatMap(({ rate }) => (rate > 0 && rate !== known ? rate : []));
  if (clauses.every(({ rate }) => rate === 0)) return { words, note: '' };
  const own =
    typeof known === 'number' && other
      ? ` (${formatWithCents(known)}), si ${formatWithCents(other)}`
      : ', ikiwa ya dola';
  return {
    words: clauses.flatMap(({ clause, rate }) => (rate > 0 ? [] : clause)).join(', '),
    note: other
      ? `⚠️ Dola inahesabiwa kwa rate ya invoice yenyewe${own}. Kama si sahihi, rekebisha invoice kwanza.`
      : '',
  };
}
