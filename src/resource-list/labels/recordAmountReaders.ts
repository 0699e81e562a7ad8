import { joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { readAmountPair } from '@/records/rowAmounts';
import { readRowCurrency } from '@/records/treasury/readRowCurrency';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordAmountReaders } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { findKindForSlot } from '@/resource-list/engine/findKindForSlot';

/** Some records have dollars in the shilling field. Their currency shows it, and the amount moves to `usd`. */
export function assignRowCurrency(row: Row, amount: DualAmount): DualAmount {
  const isInDollars = amount.usd === 0 && readRowCurrency(row) === 'USD';
  return isInDollars ? { tzs: 0, usd: amount.tzs } : amount;
}

export const defaultRecordAmountReaders: RecordAmountReaders = {
  readAmount(row) {
    const amount = readAmountPair(row);
    return amount && assignRowCurrency(row, amount);
  },
};

export function findRecordAmountReaders(list: OpenList): RecordAmountReaders {
  return findKindForSlot(list, 'money')?.money ?? defaultRecordAmountReaders;
}

export function formatRowAmount({ tzs, usd }: DualAmount): string {
  return joinFilled([(tzs !== 0 || usd === 0) && formatMoney(tzs), usd !== 0 && formatMoney(usd, 'USD')], ' · ');
}
