import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert } from '@/platform/dialogs';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { createRecordForms } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { formatEditableAmount } from './editableAmount';
import { bankFlowLabel, MOVEMENT_FIELD_NAMES, validateBankFlowFields } from './moneyMovements';

interface CashEdit {
  readonly amount: string;
  readonly date: string;
  readonly status: string;
  readonly note: string;
  readonly reference: string;
}

export const cashEditForms = createRecordForms<CashEdit>('cashEdits', {
  amount: '',
  date: '',
  status: '',
  note: '',
  reference: '',
});

export const BOOKED_AMOUNT_FIELDS = fieldList('amount', 'total_amount');
export const BOOKED_DATE_FIELDS = fieldList('date', 'transfer_date', 'created_at');
const NOTE = fieldList('notes', 'note', 'description');
const REFERENCE = fieldList('reference', 'reference_id');

export function buildCashEditDraft(flow: JsonRecord): CashEdit {
  const date = firstFilledText(flow, BOOKED_DATE_FIELDS);
  return {
    amount: formatEditableAmount(firstFilledText(flow, BOOKED_AMOUNT_FIELDS)),
    date: readIsoDay(date) || date,
    status: fieldText(flow.status) || 'open',
    note: firstFilledText(flow, NOTE),
    // Some records repeat their own id as the reference.
    reference: firstFilledText(flow, REFERENCE, (text) => text === readBankFlowId(flow)),
  };
}

function cashEditBody(edit: CashEdit): JsonRecord {
  const amount = parseWholeAmountInput(edit.amount);
  const [status, note, reference] = [edit.status, edit.note, edit.reference].map((text) => text.trim());
  return {
    amount,
    total_amount: amount,
    date: edit.date.trim(),
    // Every movement must have a status.
    ...(status && { status }),
    notes: note,
    note,
    description: note,
    reference,
    reference_id: reference,
  };
}

export const startCashEdit: RowAction = (list, flow) => {
  const id = readBankFlowId(flow);
  if (id) cashEditForms.getForm(list, id).open(buildCashEditDraft(flow));
};

export const saveCashEdit: RowAction = (list, flow, reload) => {
  const { flags } = list.getSetup();
  const label = bankFlowLabel(flags);
  const id = readBankFlowId(flow);
  const form = cashEditForms.getForm(list, id);
  const { isOpen, openedDraft, draft } = form.state;
  if (!id || !isOpen) return;
  const errors = validateBankFlowFields(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  const changes = changedFields(cashEditBody(openedDraft), cashEditBody(draft));
  void sendCorrection(list, changes, {
    form,
    reload,
    fieldNames: MOVEMENT_FIELD_NAMES,
    latest: async (token) => buildCashEditDraft(await loadLatestRow(token, flags.cleanPath, flow, readBankFlowId)),
    send: (token) => mutateAuthedResource('PUT', `${flags.cleanPath}${apiPath`/${id}`}`, token, changes),
    success: () => ['Success', `${label} updated successfully.`],
    failure: ['Update failed', `Failed to update ${label.toLowerCase()}.`],
  });
};

export const deleteCashMovement: RowAction = async (list, flow, reload) => {
  const { flags } = list.getSetup();
  const label = bankFlowLabel(flags);
  const name = label.toLowerCase();
  const id = readBankFlowId(flow);
  const options = { confirmText: 'Delete', destructive: true };
  const question = `Delete this ${name}? This cannot be undone.`;
  if (!id || !(await confirmAction(`Delete ${label}`, question, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', `${flags.cleanPath}${apiPath`/${id}`}`, token),
    saved: () => list.removeRows([id]),
    success: () => ['Deleted', `This ${name} was removed.`],
    failure: ['Delete failed', `Failed to delete ${name}.`],
  });
};
