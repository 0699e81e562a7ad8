import { joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { readAmountPair } from '@/records/rowAmounts';
import { rowCurrency } from '@/records/treasury/rowCurrency';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordMoney } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { kindAt } from '@/resource-list/engine/singlePlace';

/** Dollars never count as shillings, whatever the field is called that holds them. */
export function inRowCurrency(row: Row, amount: DualAmount): DualAmount {
  const isInDollars = amount.usd === 0 && rowCurrency(row) === 'USD';
  return isInDollars ? { tzs: 0, usd: amount.tzs } : amount;
}

export const anyMoney: RecordMoney = {
  amount(row) {
    const amount = readAmountPair(row);
    return amount && inRowCurrency(row, amount);
  },
};

export function moneyOf(list: OpenList): RecordMoney {
  return kindAt(list, 'money')?.money ?? anyMoney;
}

export function rowMoneyText({ tzs, usd }: DualAmount): string {
  return joinFilled([(tzs !== 0 || usd === 0) && formatMoney(tzs), usd !== 0 && formatMoney(usd, 'USD')], ' · ');
}
