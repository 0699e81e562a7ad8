import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { changedFields } from '@/core/json/sentFields';
import { isAdminRole } from '@/core/roles/roles';
import { showAlert } from '@/platform/dialogs';
import { isPartyActive } from '@/records/parties/party';
import { setPartyActive } from '@/records/parties/setPartyActive';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { unfocusDeletedSupplier } from '../list/supplierFocus';
import {
  buildSupplierDraft,
  buildSupplierPayload,
  emptySupplierDraft,
  readSupplierName,
  validateSupplierFields,
} from './supplierForm';

const DONE = 'Imefanikiwa';
const FAILED = 'Imeshindikana';

export const supplierForms = createRecordForms('supplierForms', emptySupplierDraft);

export function isSupplierAdmin(list: OpenList): boolean {
  return isAdminRole(list.getSetup().session.roles);
}

/** If something is missing or wrong, shows it and returns false. */
function isComplete(list: OpenList, supplierId: string): boolean {
  const form = supplierForms.getForm(list, supplierId);
  const errors = validateSupplierFields(form.state.draft);
  form.showErrors(errors);
  if (Object.keys(errors).length === 0) return true;
  const sentence = 'Tafadhali sahihisha makosa kwenye fomu. / Please fix the form errors.';
  void showAlert('Taarifa hazjakamilika', sentence);
  return false;
}

export function createSupplier(list: OpenList): void {
  const form = supplierForms.getForm(list, NEW_RECORD_ID);
  if (!isComplete(list, NEW_RECORD_ID)) return;
  const payload = buildSupplierPayload(form.state.draft, { isNew: true, isAdmin: isSupplierAdmin(list) });
  void sendForm(list, {
    form,
    send: (token) => mutateAuthedResource('POST', '/suppliers', token, payload),
    success: () => [DONE, 'Msambazaji amehifadhiwa. / Supplier saved.'],
    failure: [FAILED, 'Could not create supplier.'],
  });
}

export const startSupplierEdit: RowAction = (list, supplier) => {
  const id = readSupplierId(supplier);
  if (id) supplierForms.getForm(list, id).open(buildSupplierDraft(supplier));
};

export const saveSupplierEdit: RowAction = (list, supplier, reload) => {
  const id = readSupplierId(supplier);
  const form = supplierForms.getForm(list, id);
  const { isOpen, openedDraft, draft } = form.state;
  if (!id || !isOpen || !isComplete(list, id)) return;
  const rules = { isNew: false, isAdmin: isSupplierAdmin(list) };
  const changes = changedFields(buildSupplierPayload(openedDraft, rules), buildSupplierPayload(draft, rules));
  const path = apiPath`/suppliers/${id}`;
  void sendCorrection(list, changes, {
    form,
    reload,
    latest: async (token) => buildSupplierDraft(await loadLatestRow(token, path, supplier, readSupplierId)),
    send: (token) => mutateAuthedResource('PUT', path, token, changes),
    success: () => [DONE, 'Mabadiliko yamehifadhiwa. / Changes saved.'],
    failure: [FAILED, 'Could not update supplier.'],
  });
};

const nameOf = (supplier: Row) => readSupplierName(supplier) || 'this supplier';

export const toggleSupplierActive: RowAction = async (list, supplier, reload) => {
  const id = readSupplierId(supplier);
  if (!id) return;
  const isActive = isPartyActive(supplier);
  const name = nameOf(supplier);
  const isSure = isActive
    ? await confirmAction(
        'Deactivate supplier',
        `Zima "${name}"? Bado unaweza kuwasha tena baadaye.\n\nDeactivate this supplier? You can activate again later.`,
        { confirmText: 'Deactivate', destructive: true },
      )
    : await confirmAction('Activate supplier', `Washa "${name}" tena?\n\nActivate this supplier again?`, {
        confirmText: 'Activate',
      });
  if (!isSure) return;
  await sendForm(list, {
    reload,
    send: (token) => setPartyActive(token, 'suppliers', id, !isActive),
    success: () => [DONE, 'Hali ya msambazaji imesasishwa. / Status updated.'],
    failure: [FAILED, 'Could not update supplier status.'],
  });
};

export const deleteSupplier: RowAction = async (list, supplier, reload) => {
  const id = readSupplierId(supplier);
  if (!id) {
    void showAlert('Missing supplier id', 'Cannot delete this supplier.');
    return;
  }
  const question = `Futa "${nameOf(supplier)}"?\n\nHatua hii haiwezi kutenduliwa. / This cannot be undone.`;
  const options = { confirmText: 'Delete', destructive: true };
  if (!(await confirmAction('Delete supplier', question, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/suppliers/${id}`, token),
    saved() {
      list.removeRows([id]);
      unfocusDeletedSupplier(list, id);
    },
    success: () => [DONE, 'Msambazaji amefutwa. / Supplier removed.'],
    failure: [FAILED, 'Could not delete supplier.'],
  });
};
