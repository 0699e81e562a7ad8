import { oncePer } from '@/core/json/oncePer';
import type { Row } from '@/resource-list/contract/row';
import { type RowMoney, rowMoney } from '@/resource-list/labels/rowMoney';

export interface RowSums extends RowMoney {
  /** How many rows have an amount at all. */
  readonly withAmount: number;
}

/** What the rows of a list come to. */
export const sumRows = oncePer((rows: readonly Row[]): RowSums => {
  let [withAmount, tzs, usd] = [0, 0, 0];
  for (const row of rows) {
    const money = rowMoney(row);
    if (!money) continue;
    withAmount += 1;
    tzs += money.tzs;
    usd += money.usd;
  }
  return { withAmount, tzs, usd };
});
