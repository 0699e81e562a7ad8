import { formatMoney } from '@/core/money/moneyText';
import { supplierDepositGap } from '@/records/suppliers/depositGap';
import type { CardLine } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardDefinition } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { getUnpaidBillTotal, readAvailableFunds } from '../totals/supplierFunds';
import { supplierRollupSlice } from './supplierRollupSlice';
import { isSuppliersListExact } from './supplierSlice';

export const supplierCard: CardDefinition = {
  header: (supplier, list) => ({ lines: balanceLines(supplier, list), detailsLabel: 'View Details' }),
};

function balanceLines(supplier: Row, list: OpenList): readonly CardLine[] {
  const available = readAvailableFunds(supplier);
  const { value: rollups } = list.read(supplierRollupSlice).supplierExpenseRollups;
  const unpaid = rollups && isSuppliersListExact(list.getSetup().flags) ? getUnpaidBillTotal(supplier, rollups) : null;
  const gap = supplierDepositGap(unpaid, available);
  return [
    { label: 'Outstanding balance:', value: money(unpaid) },
    {
      label: 'Amount to be deposited:',
      value: money(gap && Math.max(0, gap)),
      tone: gap && gap > 0 ? 'open' : undefined,
    },
    { label: 'Available funds (deposited):', value: money(available) },
  ];
}

function money(amount: number | null): string {
  return amount === null ? '—' : formatMoney(amount);
}
