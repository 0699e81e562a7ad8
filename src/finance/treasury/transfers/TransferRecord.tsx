import { View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { useSupplierSelectedBalance } from '@/finance/payments/supplier-funds/useSupplierSelectedBalance';
import { readAmount } from '@/records/rowAmounts';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  type TransferSide,
} from '@/records/treasury/balanceTransfers';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FactLines } from '@/resource-list/frame/FactLines';

const DATE = fieldList('date', 'created_at');

/** The details of a transfer, with the available funds of both suppliers. */
export function TransferRecord({ row }: RowViewProps) {
  const { canMutate } = useListState((list) => list.getSetup().rights);
  const [from, to] = [nameOf(row, 'from'), nameOf(row, 'to')];
  const amount = readAmount(row);
  const facts = [
    `${from || '—'} → ${to || '—'}`,
    amount === null ? '' : formatMoney(amount),
    formatDisplayDateOnly(firstFilledText(row, DATE), '-'),
    fieldText(row.description),
    useAvailableText(row, 'from'),
    useAvailableText(row, 'to'),
  ];
  return (
    <View>
      <FactLines facts={facts.filter(Boolean)} />
      {!canMutate && <FormHelp text="Your role cannot edit or delete balance transfer records." />}
    </View>
  );
}

function nameOf(transfer: Row, side: TransferSide): string {
  const id = readBalanceTransferSupplierId(transfer, side);
  return pickAuthorisedSupplierNameFromTransfer(transfer, side) || rememberedAuthorisedSupplierName(id);
}

/** For example "Kilimo Traders · available TZS 5,000". Empty if the transfer has no supplier on this side. */
function useAvailableText(transfer: Row, side: TransferSide): string {
  const token = useListState((list) => list.getSetup().session.token);
  const id = readBalanceTransferSupplierId(transfer, side);
  const { balance } = useSupplierSelectedBalance(token, id, nameOf(transfer, side));
  if (!balance) return '';
  const { available } = balance.tzs;
  const missing = balance.status === 'loading' ? '…' : '—';
  return `${balance.name || '…'} · available ${available === null ? missing : formatMoney(available)}`;
}
