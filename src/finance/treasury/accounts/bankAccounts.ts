import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText } from '@/core/json/jsonRecord';
import { changedFields } from '@/core/json/sentFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { showAlert } from '@/platform/dialogs';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { readBankAccountId } from '../list/bankAccountCard';
import {
  bankAccountWritePayload,
  buildBankAccountForm,
  emptyBankAccountForm,
  validateBankAccountFields,
} from './bankAccountForm';

export const bankAccountForms = createRecordForms('bankAccountForms', emptyBankAccountForm);

/** Checks the form and shows what is missing. */
function isComplete(list: OpenList, accountId: string): boolean {
  const form = bankAccountForms.getForm(list, accountId);
  const errors = validateBankAccountFields(form.state.draft);
  form.showErrors(errors);
  if (Object.keys(errors).length === 0) return true;
  void showAlert('Missing details', 'Please correct form errors.');
  return false;
}

/** Path of an account. Without an id, the path for creating one. */
function pathOf(list: OpenList, accountId?: string): string {
  const { cleanPath } = list.getSetup().flags;
  return accountId ? `${cleanPath}${apiPath`/${accountId}`}` : cleanPath;
}

export function createBankAccount(list: OpenList): void {
  const form = bankAccountForms.getForm(list, NEW_RECORD_ID);
  const { draft } = form.state;
  if (!isComplete(list, NEW_RECORD_ID)) return;
  const body = bankAccountWritePayload(draft, parseWholeAmountInput(draft.initial_balance));
  // The opening balance is money in the books, so a retry must not save it twice.
  void submitBookingForm(list, {
    form,
    submissions: () => [{ path: pathOf(list), content: body }],
    success: () => ['Success', 'Bank account created successfully.'],
    failure: ['Create failed', 'Failed to create bank account. Nothing was saved.'],
  });
}

export const startBankAccountEdit: RowAction = (list, account) => {
  const id = readBankAccountId(account);
  if (id) bankAccountForms.getForm(list, id).open(buildBankAccountForm(account));
};

export const saveBankAccountEdit: RowAction = (list, account, reload) => {
  const id = readBankAccountId(account);
  const form = bankAccountForms.getForm(list, id);
  if (!id || !form.state.isOpen || !isComplete(list, id)) return;
  const { openedDraft, draft } = form.state;
  const changes = changedFields(bankAccountWritePayload(openedDraft), bankAccountWritePayload(draft));
  void sendCorrection(list, changes, {
    form,
    reload,
    latest: async (token) => buildBankAccountForm(await loadLatestRow(token, pathOf(list), account, readBankAccountId)),
    send: (token) => mutateAuthedResource('PUT', pathOf(list, id), token, changes),
    success: () => ['Success', 'Bank account updated successfully.'],
    failure: ['Update failed', 'Failed to update bank account. Nothing was changed.'],
  });
};

export const toggleBankAccountStatus: RowAction = async (list, account, reload) => {
  const id = readBankAccountId(account);
  if (!id) return;
  if ([0, false, '0'].some((unstored) => account.status_persisted === unstored)) {
    const sentence = 'Active or inactive status is not stored for bank accounts yet. The account was not changed.';
    void showAlert('Status update failed', sentence);
    return;
  }
  const isActive = !isInactive(account);
  const question = 'Deactivate this bank account? It may be hidden from active pickers and lists.';
  const options = { confirmText: 'Deactivate', destructive: true };
  if (isActive && !(await confirmAction('Deactivate Bank Account', question, options))) return;
  const path = `${pathOf(list)}/${isActive ? 'deactivate' : 'activate'}${apiPath`/${id}`}`;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('PUT', path, token, {}),
    success: () => ['Success', `Bank account ${isActive ? 'deactivated' : 'activated'} successfully.`],
    failure: ['Status update failed', 'Failed to update bank account status.'],
  });
};

function isInactive({ status }: Row): boolean {
  return fieldText(status).toLowerCase() === 'inactive';
}

export const deleteBankAccount: RowAction = async (list, account, reload) => {
  const id = readBankAccountId(account);
  const question = 'Delete this bank account? This cannot be undone.';
  const options = { confirmText: 'Delete', destructive: true };
  if (!id || !(await confirmAction('Delete Bank Account', question, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', pathOf(list, id), token),
    saved: () => list.removeRows([id]),
    success: () => ['Success', 'Bank account deleted successfully.'],
    failure: ['Delete failed', 'Failed to delete bank account.'],
  });
};
