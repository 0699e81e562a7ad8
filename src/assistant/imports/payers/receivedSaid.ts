import type { ExpenseImportSession } from '@/assistant/imports/importTypes';

import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { formatWithCents } from '@/core/money/moneyText';
import { payerPlacesIn } from './linePayer';

/** "…, salio bado analo mkononi", "… he still has the change": that is no cost that is owed. */
const STILL_HELD =
  /[,.;]\s+(?:(?:na|and|but|ila)\s+)?(?=[^,.;\d]*\b(?:salio|chenji|balance|change|rest)\b)[^,.;\d]*\b(?:mkononi|ana[lyz]o|in hand|with (?:him|her)|still has)\b[^,.;\d]*/gi;

/**
 * "Dola 500 zilitoka harbo dollars", of the money with which a driver set out: it tells which account has paid his costs, and no
 * amount of any line.
 */
export function withReceivedSaid(
  words: string,
  { credits = [], payers = [] }: Pick<ExpenseImportSession, 'credits' | 'payers'>,
): string {
  if (credits.length === 0) return words;
  const isReceived = (value: number | null) =>
    value !== null && credits.some((credit) => credit.endsWith(` ${formatWithCents(value)}`));
  const said = words.replace(STILL_HELD, '');
  if (payerPlacesIn(said, payers).length === 0) return said;
  return readNamedAmounts(said)
    .filter(({ value }) => isReceived(value))
    .reduceRight((left, { from, to }) => `${left.slice(0, from)}hela${left.slice(to)}`, said);
}
