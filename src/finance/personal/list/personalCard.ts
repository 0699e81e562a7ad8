import { formatMoney } from '@/core/money/moneyText';
import { readAmount } from '@/records/rowAmounts';
import type { CardDefinition } from '@/resource-list/contract/recordKind';
import { isRowOpen } from '@/resource-list/engine/rowDetails';

export const personalCard: CardDefinition = {
  header(row, list) {
    const amount = isRowOpen(list, list.rowId(row)) ? readAmount(row) : null;
    return {
      amountAfterPrimary: amount === null ? '' : formatMoney(amount),
      alwaysShowMeta: true,
      detailsLabel: 'View Details',
    };
  },
};
