import { joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { readAmountPair } from '@/records/rowAmounts';
import { rowCurrency } from '@/records/treasury/rowCurrency';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordMoney } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { kindForPlace } from '@/resource-list/engine/kindForPlace';

/** Some records have dollars in the shilling field. Their currency shows it, and the amount moves to `usd`. */
export function inRowCurrency(row: Row, amount: DualAmount): DualAmount {
  const isInDollars = amount.usd === 0 && rowCurrency(row) === 'USD';
  return isInDollars ? { tzs: 0, usd: amount.tzs } : amount;
}

export const defaultMoney: RecordMoney = {
  amount(row) {
    const amount = readAmountPair(row);
    return amount && inRowCurrency(row, amount);
  },
};

export function recordMoney(list: OpenList): RecordMoney {
  return kindForPlace(list, 'money')?.money ?? defaultMoney;
}

export function rowMoneyText({ tzs, usd }: DualAmount): string {
  return joinFilled([(tzs !== 0 || usd === 0) && formatMoney(tzs), usd !== 0 && formatMoney(usd, 'USD')], ' · ');
}
