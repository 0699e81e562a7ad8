import { formatWhole } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { rowMoneyText } from '@/resource-list/labels/rowMoney';

import { factsIn } from './unsaidFacts';

const MONEY = /\b(TZS|USD) -?\d/;

/** What a row adds to the sum above the list, unless its card says another amount, or the same as something else. */
export function cardAmount(money: DualAmount | null, texts: readonly string[]): string {
  if (!money) return '';
  const amount = rowMoneyText(money);
  const isPlainFact = (fact: string) => fact.replace(/^amount: /, '') === amount.toLowerCase();
  if (texts.flatMap(factsIn).some(isPlainFact)) return amount;
  const figure = formatWhole(money.tzs || money.usd);
  // A small figure may stand in any day, plate or phone number.
  const isUnmistakable = figure.includes(',');
  const isSaid = texts.some((text) => MONEY.test(text) || (isUnmistakable && text.includes(figure)));
  return isSaid ? '' : amount;
}
