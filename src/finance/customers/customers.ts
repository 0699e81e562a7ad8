import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { changedFields } from '@/core/json/sentFields';
import { showAlert } from '@/platform/dialogs';
import { isPartyActive } from '@/records/parties/party';
import { setPartyActive } from '@/records/parties/setPartyActive';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import {
  buildCustomerBody,
  buildCustomerDraft,
  emptyCustomerDraft,
  readCustomerId,
  validateCustomerFields,
} from './customerForm';

export const customerForms = createRecordForms('customerForms', emptyCustomerDraft);

/** Checks the customer form and shows what is missing. */
function isComplete(list: OpenList, customerId: string): boolean {
  const form = customerForms.getForm(list, customerId);
  const errors = validateCustomerFields(form.state.draft);
  form.showErrors(errors);
  if (Object.keys(errors).length === 0) return true;
  void showAlert('Missing details', 'Please correct customer form errors.');
  return false;
}

export function createCustomer(list: OpenList): void {
  const form = customerForms.getForm(list, NEW_RECORD_ID);
  if (!isComplete(list, NEW_RECORD_ID)) return;
  void sendForm(list, {
    form,
    send: (token) => mutateAuthedResource('POST', '/customers', token, buildCustomerBody(form.state.draft)),
    success: () => ['Success', 'Customer created successfully.'],
    failure: ['Create failed', 'Failed to create customer.'],
  });
}

export const beginCustomerEdit: RowAction = (list, customer) => {
  const id = readCustomerId(customer);
  if (id) customerForms.getForm(list, id).open(buildCustomerDraft(customer));
};

export const updateCustomer: RowAction = (list, customer, reload) => {
  const id = readCustomerId(customer);
  const form = customerForms.getForm(list, id);
  if (!id || !form.state.isOpen || !isComplete(list, id)) return;
  const { openedDraft, draft } = form.state;
  const changes = changedFields(buildCustomerBody(openedDraft), buildCustomerBody(draft));
  void sendCorrection(list, changes, {
    form,
    reload,
    latest: async (token) => buildCustomerDraft(await loadLatestRow(token, '/customers', customer, readCustomerId)),
    send: (token) => mutateAuthedResource('PUT', apiPath`/customers/${id}`, token, changes),
    success: () => ['Success', 'Customer updated successfully.'],
    failure: ['Update failed', 'Failed to update customer.'],
  });
};

export const toggleCustomerStatus: RowAction = async (list, customer, reload) => {
  const id = readCustomerId(customer);
  if (!id) return;
  const isActive = isPartyActive(customer);
  const options = { confirmText: 'Deactivate', destructive: true };
  if (isActive && !(await confirmAction('Deactivate Customer', 'Deactivate this customer?', options))) return;
  await sendForm(list, {
    reload,
    send: (token) => setPartyActive(token, 'customers', id, !isActive),
    success: () => ['Success', 'Customer status updated.'],
    failure: ['Status update failed', 'Failed to update customer status.'],
  });
};

export const deleteCustomer: RowAction = async (list, customer, reload) => {
  const id = readCustomerId(customer);
  if (!id) {
    void showAlert('Missing customer id', 'Cannot delete this customer.');
    return;
  }
  const question = 'Delete this customer? This cannot be undone.';
  const options = { confirmText: 'Delete', destructive: true };
  if (!(await confirmAction('Delete Customer', question, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/customers/${id}`, token),
    saved: () => list.removeRows([id]),
    success: () => ['Success', 'Customer deleted successfully.'],
    failure: ['Delete failed', 'Failed to delete customer.'],
  });
};
