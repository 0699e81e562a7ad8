import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readAmountPair } from '@/records/rowAmounts';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';
import type { Row } from '@/resource-list/contract/row';

const CURRENCY = fieldList('currency', 'from_account_currency', 'account_currency', 'account.currency');

export interface RowSums {
  /** How many rows have an amount at all. */
  readonly withAmount: number;
  readonly tzs: number;
  readonly usd: number;
}

/** What the rows of a list come to. Dollars never count as shillings. */
export const sumRows = oncePer((rows: readonly Row[]): RowSums => {
  let [withAmount, tzs, usd] = [0, 0, 0];
  for (const row of rows) {
    const amount = readAmountPair(row);
    if (!amount) continue;
    withAmount += 1;
    const isInDollars = amount.usd === 0 && accountCurrencyOf(firstFilledText(row, CURRENCY)) === 'USD';
    tzs += isInDollars ? 0 : amount.tzs;
    usd += isInDollars ? amount.tzs : amount.usd;
  }
  return { withAmount, tzs, usd };
});
