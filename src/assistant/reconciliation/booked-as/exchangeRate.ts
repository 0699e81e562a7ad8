import { saysOnlyRate } from '@/assistant/reading/amounts-days/foreignRate';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { namedRate } from '@/assistant/statements/new-invoices/dollarRate';
import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';

/**
 * "2,600", "rate ilikuwa 2600", or "zilikuwa dola 10,000", where it was asked at which rate money was changed. A figure that may be
 * the rate and the dollars as well, such as "dola 3,000" of 7,800,000, tells neither.
 */
export function exchangeRateSaid(
  words: string,
  { findings, currency }: Pick<BankReconDraft, 'findings' | 'currency'>,
): number | null {
  const exchanged = findings.flatMap(({ asksRate, bankLine }) => (asksRate && bankLine ? [bankLine] : []));
  const named = namedRate(words)?.rate ?? 0;
  if (mayBeRate(named)) return named;
  const amounts = readNamedAmounts(words);
  const [only, another] = amounts.filter(({ value }) => value !== 1);
  if (!only?.value || another || !saysOnlyRate(words, amounts)) return null;
  const { value } = only;
  const [line, ...others] = exchanged;
  const moved = others.length === 0 ? line?.debit || line?.credit || 0 : 0;
  const byOtherSide = currency === 'USD' ? value / moved : moved / value;
  const isOpen = only.currency === 'USD' && mayBeRate(value) && mayBeRate(byOtherSide);
  return isOpen ? null : ([value, byOtherSide].find(mayBeRate) ?? null);
}
