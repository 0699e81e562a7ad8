import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { mutateBalanceTransferDelete, mutateBalanceTransferUpdate } from '@/core/server-calls/balanceTransferWrites';
import { leadingDay } from '@/core/time/leadingDay';
import { showAlert } from '@/platform/dialogs';
import { readAmount } from '@/records/rowAmounts';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  type TransferSide,
} from '@/records/treasury/balanceTransfers';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { FieldErrors } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { BOOKED_AMOUNT, BOOKED_DATE } from '../movements/cashCorrections';
import { editableAmount, editedAmount } from '../movements/editedAmount';
import { validateBankFlowFields } from '../movements/moneyMovements';
import { TRANSFER_FIELD_NAMES, type TransferDraft, transferForms } from './balanceTransferForm';

export function openTransferEdit(list: OpenList, transfer: JsonRecord): void {
  const sideOf = (side: TransferSide) => ({
    id: readBalanceTransferSupplierId(transfer, side),
    label: pickAuthorisedSupplierNameFromTransfer(transfer, side),
  });
  const booked = firstFilledText(transfer, BOOKED_AMOUNT);
  const date = firstFilledText(transfer, BOOKED_DATE);
  transferForms.at(list, readBankFlowId(transfer)).open({
    from: sideOf('from'),
    to: sideOf('to'),
    amount: editableAmount(booked),
    booked,
    date: leadingDay(date) || date,
    note: fieldText(transfer.note) || fieldText(transfer.description),
  });
}

function editErrors(draft: TransferDraft): FieldErrors {
  const isSame = draft.from.id !== '' && draft.from.id === draft.to.id;
  return {
    ...validateBankFlowFields(draft),
    ...(!draft.from.id && { from: 'From supplier is required.' }),
    ...(!draft.to.id && { to: 'To supplier is required.' }),
    ...(isSame && { to: 'From and to supplier must be different.' }),
  };
}

export const saveTransferEdit: RowAction = (list, transfer, readAgain) => {
  const id = readBankFlowId(transfer);
  const form = transferForms.at(list, id);
  const { isOpen, draft } = form.state;
  if (!id || !isOpen) return;
  const errors = editErrors(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  const body = {
    from_supplier_id: draft.from.id,
    to_supplier_id: draft.to.id,
    amount: String(editedAmount(draft.amount, draft.booked)),
    date: draft.date.trim(),
    description: draft.note.trim(),
  };
  void sendForm(list, {
    form,
    readAgain,
    fieldNames: TRANSFER_FIELD_NAMES,
    send: (token) => mutateBalanceTransferUpdate(token, id, body),
    saved: list.closeDialog,
    success: () => ['Success', 'Balance Transfer updated successfully.'],
    failure: ['Update failed', 'Failed to update balance transfer.'],
  });
};

export const deleteTransfer: RowAction = async (list, transfer, readAgain) => {
  const id = readBankFlowId(transfer);
  if (!id) return;
  const [from, to] = (['from', 'to'] as const).map(
    (side) => pickAuthorisedSupplierNameFromTransfer(transfer, side) || '—',
  );
  const read = readAmount(transfer);
  const amount = read === null ? fieldText(transfer.amount) : formatMoney(read);
  const question = `Delete this balance transfer? This cannot be undone.\n\n${amount || '—'}\nFrom supplier: ${from}\nTo supplier: ${to}`;
  const options = { confirmText: 'Delete', destructive: true };
  if (!(await confirmAction('Delete Balance Transfer', question, options))) return;
  await sendForm(list, {
    readAgain,
    send: (token) => mutateBalanceTransferDelete(token, id),
    saved: () => list.removeRows([list.rowId(transfer)]),
    success: () => [
      'Deleted',
      `This balance transfer was removed.\n\n${joinFilled([amount, `${from} → ${to}`], '\n')}`,
    ],
    failure: ['Delete failed', 'Failed to delete balance transfer.'],
  });
};
