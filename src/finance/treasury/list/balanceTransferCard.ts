import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { readBankFlowId } from './bankFlowId';
import { bankFlowSlice } from './bankFlowSlice';

export const balanceTransferCard: CardPlaces = {
  header: (transfer, list) => ({ detailsLabel: 'Record', ...transferActions(transfer, list) }),
};

function transferActions(transfer: Row, list: OpenList) {
  const { balanceTransferMutating: disabled, ...state } = list.read(bankFlowSlice);
  const { canMutate } = list.opening().rights;
  const id = readBankFlowId(transfer);
  const isPicturing = id !== '' && id === state.voucherExportingTransferId;

  const edit: CardAction = {
    name: 'startBankFlowEdit',
    label: disabled ? 'Please wait...' : state.bankFlowEditOpen[id] ? 'Editing…' : 'Edit',
    disabled,
    keepsCard: true,
  };
  const actions: readonly CardAction[] = [
    { name: 'openBalanceTransferDetailModal', label: 'Details', spoken: 'Transfer detail', disabled },
    ...(canMutate ? [edit] : []),
  ];
  const moreActions: readonly CardAction[] = [
    { name: 'exportBalanceTransferPdf', label: 'PDF', disabled },
    {
      name: 'exportBalanceTransferVoucherImage',
      label: isPicturing ? 'Picture…' : 'Export picture',
      disabled: isPicturing || disabled,
    },
    { name: 'exportBalanceTransferExcel', label: 'Excel', disabled },
    ...(canMutate ? [{ name: 'deleteBankFlow', label: 'Delete', disabled } as const] : []),
  ];
  return { actions, moreActions };
}
