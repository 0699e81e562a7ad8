import { isJsonRecord } from '@/core/json/jsonRecord';

import { asksOfLines, matters } from '../../uploads/eachClause';
import type { CustomerExpenseDraft } from './expenseDraft';

/** "Rate 2600", "dola ni 2,600", but "dola 2,600" is an amount. */
const TELLS_RATE =
  /^\W*(?:(?:kwa|tumia|use|at)\s+)?(?:(?:rate|kursi?|kiwango)(?:\s+(?:ya|of|ni|iwe|is|dola|usd))*|(?:dola|dollar|usd)(?:\s+(?:moja|1))?\s+(?:ni|iwe|is))\s+(\d[\d,]*)/i;

/** "Rate 2600. post zote", "dola ni 2,600 kama kawaida": the rate that the invoice has changes nothing. */
export function withoutKnownRate(words: string, { request }: CustomerExpenseDraft): string {
  const known = isJsonRecord(request?.content) ? request.content.exchange_rate_tzs_per_usd : undefined;
  const tellsKnown = (clause: string) => {
    const [told = '', rate = ''] = TELLS_RATE.exec(clause) ?? [];
    const saysMore = matters(clause.slice(told.length)) || asksOfLines(clause);
    return Number(rate.replaceAll(',', '')) === known && !saysMore;
  };
  const clauses = words.split(/[,;.]\s+/);
  return clauses.some(tellsKnown) ? clauses.filter((clause) => !tellsKnown(clause)).join(', ') : words;
}
