import { fieldText } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { readAmount } from '@/records/rowAmounts';
import { pickAuthorisedSupplierNameFromTransfer } from '@/records/treasury/balanceTransfers';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { CardAction, CardHeader, RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { generalCsvExport } from '@/resource-list/exports/generalExports';
import { isSending } from '@/resource-list/forms/sendForm';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { transferVoucherSlice } from '../movements/cashVouchers';
import { openTransferForm, prefillTransferForm, transferForms } from '../transfers/balanceTransferForm';
import { deleteTransfer, startTransferEdit } from '../transfers/transferCorrections';
import {
  exportBalanceTransferExcel,
  exportBalanceTransferPdf,
  exportBalanceTransferVoucherImage,
  transferVoucherPictureSlice,
} from '../transfers/transferVouchers';
import { transferRows } from './transferRows';
import { loadTestTransferSetting, transferSlice } from './transferSlice';
import { transferSource } from './transferSource';

const TransferRecord = createLazyComponent(async () => (await import('../transfers/TransferRecord')).TransferRecord);
const TransferPicture = createLazyComponent(async () => (await import('../transfers/TransferPicture')).TransferPicture);
const TransferDetailDialog = createLazyComponent(
  async () => (await import('../transfers/TransferDetailDialog')).TransferDetailDialog,
);
const TransferEditDialog = createLazyComponent(
  async () => (await import('../transfers/TransferFields')).TransferEditDialog,
);

function PictureWhenAsked() {
  return useListState((list) => list.read(transferVoucherPictureSlice).picture !== null) && <TransferPicture />;
}

const openDetail: RowAction = (list, transfer) => list.openDialog(<TransferDetailDialog transfer={transfer} />);

const openEdit: RowAction = (list, transfer) => {
  if (!readBankFlowId(transfer)) return;
  startTransferEdit(list, transfer);
  list.openDialog(<TransferEditDialog transfer={transfer} />);
};

function header(transfer: Row, list: OpenList): Partial<CardHeader> {
  const { canMutate } = list.getSetup().rights;
  const disabled = isSending(list);
  const { preparing } = list.read(transferVoucherSlice);
  const isEditing = transferForms.getForm(list, readBankFlowId(transfer)).state.isOpen;
  const editLabel = isEditing ? 'Editing…' : 'Edit';
  const changes = (action: CardAction): readonly CardAction[] => (canMutate ? [action] : []);
  const file = { disabled: disabled || preparing !== '', keepsCardState: true };
  const [from, to] = (['from', 'to'] as const).map((side) => pickAuthorisedSupplierNameFromTransfer(transfer, side));
  const amount = readAmount(transfer);
  return {
    primary: from || to ? `${from || '?'} → ${to || '?'}` : 'Balance transfer',
    amountAfterPrimary: amount === null ? fieldText(transfer.amount) : formatMoney(amount),
    detailsLabel: 'Record',
    actions: [
      { name: 'detail', run: openDetail, label: 'Details', spoken: 'Transfer detail', disabled, keepsCardState: true },
      ...changes({
        name: 'edit',
        run: openEdit,
        label: disabled ? 'Please wait...' : editLabel,
        disabled,
        keepsCardState: true,
      }),
    ],
    moreAccessibilityLabel: 'More transfer actions',
    moreActions: [
      { name: 'pdf', run: exportBalanceTransferPdf, label: 'PDF', ...file },
      {
        name: 'picture',
        run: exportBalanceTransferVoucherImage,
        label: preparing === list.rowId(transfer) ? 'Picture…' : 'Export picture',
        ...file,
      },
      { name: 'excel', run: exportBalanceTransferExcel, label: 'Excel', ...file },
      ...changes({
        name: 'delete',
        run: deleteTransfer,
        label: 'Delete',
        disabled,
        destroys: true,
        keepsCardState: true,
      }),
    ],
  };
}

/**
 * The list of transfers between suppliers. `balanceTransferWithFormKind` adds the form and the search above the rows.
 */
export const balanceTransferKind: RecordKind = {
  opensCompact: () => true,
  hasOneSize: () => true,
  rowId: readBankFlowId,
  start(list) {
    const stops = [loadTestTransferSetting(list), prefillTransferForm(list)];
    return () => {
      for (const stop of stops) stop();
    };
  },
  source: () => transferSource,
  rows: transferRows,
  exports: [generalCsvExport],
  searchPlaceholder: null,
  emptyText(list) {
    if (list.read(loadStateSlice).rows.length === 0 && !list.read(loadStateSlice).appliedFilters.from) {
      return 'No balance transfers loaded. Pull down to refresh, or create one in the form above.';
    }
    const { transferFirstSupplier, transferSecondSupplier } = list.read(transferSlice);
    return transferFirstSupplier.id || transferSecondSupplier.id
      ? 'No transfers match this supplier. Clear search or pick a suggestion.'
      : 'No balance transfers match the current filters. Pull down to refresh.';
  },
  loadMoreLabel(list) {
    const shown = list.rows('visible').length;
    return `Load more matching transfers (${shown} of ${list.read(loadStateSlice).paging?.matched ?? shown})`;
  },
  card: { header, buttons: 3, details: TransferRecord },
  create: openTransferForm,
  overlays: PictureWhenAsked,
};
