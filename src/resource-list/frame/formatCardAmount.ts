import { formatWhole } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { formatRowAmount } from '@/resource-list/labels/recordAmountReaders';

import { splitFacts } from './removeRepeatedFacts';

const MONEY = /\b(TZS|USD) -?\d/;

/** The amount shown on a card. Empty if its texts name one already, but a text that is just this amount moves here. */
export function formatCardAmount(money: DualAmount | null, texts: readonly string[]): string {
  if (!money) return '';
  const amount = formatRowAmount(money);
  const isPlainFact = (fact: string) => fact.replace(/^amount: /, '') === amount.toLowerCase();
  if (texts.flatMap(splitFacts).some(isPlainFact)) return amount;
  const figure = formatWhole(money.tzs || money.usd);
  // A number below 1,000 may also be part of a date, plate or phone number.
  const isUnmistakable = figure.includes(',');
  const isSaid = texts.some((text) => MONEY.test(text) || (isUnmistakable && text.includes(figure)));
  return isSaid ? '' : amount;
}
