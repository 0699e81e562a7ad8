import { formatWhole } from '@/core/money/moneyText';
import type { Row } from '@/resource-list/contract/row';
import { rowMoney, rowMoneyText } from '@/resource-list/labels/rowMoney';

const MONEY = /\b(TZS|USD) -?\d/;

/** What a row adds to the sum above the list, unless its card says an amount already. */
export function cardAmount(row: Row, texts: readonly string[]): string {
  const money = rowMoney(row);
  if (!money) return '';
  const figure = formatWhole(money.tzs || money.usd);
  // A small figure may stand in any day, plate or phone number.
  const isUnmistakable = figure.includes(',');
  const isSaid = texts.some((text) => MONEY.test(text) || (isUnmistakable && text.includes(figure)));
  return isSaid ? '' : rowMoneyText(money);
}
