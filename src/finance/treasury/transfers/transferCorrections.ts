import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { fetchBalanceTransferById } from '@/core/server-calls/balanceTransferLookups';
import { mutateBalanceTransferDelete, mutateBalanceTransferUpdate } from '@/core/server-calls/balanceTransferWrites';
import { formatShortDate } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert } from '@/platform/dialogs';
import { readAmount } from '@/records/rowAmounts';
import { resolveAuthorisedSupplierNames } from '@/records/suppliers/supplierNameMemory';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  type TransferSide,
} from '@/records/treasury/balanceTransfers';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import { stampBalanceTransferAuthorisedNames } from '@/records/treasury/transferSuppliers';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import { mergeDraftWithLatest } from '@/resource-list/forms/mergeDraftWithLatest';
import type { FieldErrors } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { BOOKED_AMOUNT_FIELDS, BOOKED_DATE_FIELDS } from '../movements/cashCorrections';
import { formatEditableAmount, parseEditedAmount } from '../movements/editableAmount';
import { validateBankFlowFields } from '../movements/moneyMovements';
import { TRANSFER_FIELD_NAMES, type TransferDraft, transferForms } from './balanceTransferForm';

export function startTransferEdit(list: OpenList, transfer: JsonRecord): void {
  transferForms.getForm(list, readBankFlowId(transfer)).open(transferDraftOf(transfer));
}

function transferDraftOf(transfer: JsonRecord): TransferDraft {
  const sideOf = (side: TransferSide) => ({
    id: readBalanceTransferSupplierId(transfer, side),
    label: pickAuthorisedSupplierNameFromTransfer(transfer, side),
  });
  const booked = firstFilledText(transfer, BOOKED_AMOUNT_FIELDS);
  const date = firstFilledText(transfer, BOOKED_DATE_FIELDS);
  return {
    from: sideOf('from'),
    to: sideOf('to'),
    amount: formatEditableAmount(booked),
    booked,
    date: readIsoDay(date) || date,
    note: fieldText(transfer.note) || fieldText(transfer.description),
  };
}

/** Loads the transfer, which a colleague may have changed. */
async function readTransfer(token: string, id: string): Promise<TransferDraft> {
  const lookup = await fetchBalanceTransferById(token, id);
  if (lookup.status === 'none') throw new Error('Nothing was saved, because this transfer was deleted meanwhile.');
  if (lookup.status === 'notAsked') throw new Error(LATEST_NOT_LOADED);
  const { transfer } = lookup;
  const draft = transferDraftOf(transfer);
  const nameless = [draft.from, draft.to].filter(({ label }) => label === '').map(({ id: supplierId }) => supplierId);
  if (nameless.length === 0) return draft;
  const names = await resolveAuthorisedSupplierNames(token, nameless);
  return transferDraftOf(stampBalanceTransferAuthorisedNames(transfer, names));
}

/** Formats a field's value for the message about a colleague's change. */
function transferText(field: string, { from, to, booked, date, note }: TransferDraft): string | null {
  switch (field) {
    case 'from':
      return from.label || 'another supplier';
    case 'to':
      return to.label || 'another supplier';
    case 'amount':
      return formatMoney(amountOrZero(booked));
    case 'date':
      return formatShortDate(date);
    case 'note':
      return note && `"${note}"`;
    default:
      return null;
  }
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

export const saveTransferEdit: RowAction = (list, transfer, reload) => {
  const id = readBankFlowId(transfer);
  const form = transferForms.getForm(list, id);
  const { isOpen, draft } = form.state;
  if (!id || !isOpen) return;
  const errors = editErrors(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  void sendForm(list, {
    form,
    reload,
    fieldNames: TRANSFER_FIELD_NAMES,
    async send(token) {
      const latest = await readTransfer(token, id);
      const { from, to, amount, booked, date, note } = mergeDraftWithLatest(form, latest, { valueText: transferText });
      return mutateBalanceTransferUpdate(token, id, {
        from_supplier_id: from.id,
        to_supplier_id: to.id,
        amount: String(parseEditedAmount(amount, booked)),
        date: date.trim(),
        description: note.trim(),
      });
    },
    saved: list.closeDialog,
    success: () => ['Success', 'Balance Transfer updated successfully.'],
    failure: ['Update failed', 'Failed to update balance transfer.'],
  });
};

export const deleteTransfer: RowAction = async (list, transfer, reload) => {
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
    reload,
    send: (token) => mutateBalanceTransferDelete(token, id),
    saved: () => list.removeRows([list.rowId(transfer)]),
    success: () => [
      'Deleted',
      `This balance transfer was removed.\n\n${joinFilled([amount, `${from} → ${to}`], '\n')}`,
    ],
    failure: ['Delete failed', 'Failed to delete balance transfer.'],
  });
};
