import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { readAmountPair } from '@/records/rowAmounts';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';
import type { Row } from '@/resource-list/contract/row';

const CURRENCY = fieldList('currency', 'from_account_currency', 'account_currency', 'account.currency');

export interface RowMoney {
  readonly tzs: number;
  readonly usd: number;
}

/** The amount by which a row counts; null when it has none. Dollars never count as shillings. */
export function rowMoney(row: Row): RowMoney | null {
  const amount = readAmountPair(row);
  const isInDollars = amount?.usd === 0 && accountCurrencyOf(firstFilledText(row, CURRENCY)) === 'USD';
  return isInDollars ? { tzs: 0, usd: amount.tzs } : amount;
}

export function rowMoneyText({ tzs, usd }: RowMoney): string {
  return joinFilled([(tzs !== 0 || usd === 0) && formatMoney(tzs), usd !== 0 && formatMoney(usd, 'USD')], ' · ');
}
