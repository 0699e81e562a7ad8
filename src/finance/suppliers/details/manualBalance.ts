import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseAmountInput } from '@/core/money/amountTyping';
import { showAlert } from '@/platform/dialogs';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { closeDatedForm, openDatedForm } from '@/resource-list/forms/datedForms';
import { createRecordForms } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';

import { normalizeSupplierBalanceBooks } from '../records/supplierForm';

export interface SupplierBalanceEntryDraft {
  readonly amount: string;
  readonly date: string;
  readonly description: string;
  readonly currency: 'TZS' | 'USD';
}

const EMPTY: SupplierBalanceEntryDraft = { amount: '', date: '', description: '', currency: 'TZS' };

export const balanceEntryForms = createRecordForms('supplierBalanceEntries', EMPTY);

/** A draft stays when the form is closed. */
export const toggleSupplierBalanceEntry: RowAction = (list, supplier) => {
  const form = balanceEntryForms.getForm(list, readSupplierId(supplier));
  if (form.state.isOpen) return closeDatedForm(form, 'date');
  const books = normalizeSupplierBalanceBooks(supplier.balance_books);
  openDatedForm(form, 'date');
  if (books !== 'both') form.suggest({ currency: books === 'usd' ? 'USD' : 'TZS' });
};

export const addSupplierBalanceEntry: RowAction = (list, supplier, reload) => {
  const id = readSupplierId(supplier);
  const form = balanceEntryForms.getForm(list, id);
  const { amount: typed, date, description, currency } = form.state.draft;
  const amount = Math.round(parseAmountInput(typed));
  if (!(amount > 0)) {
    form.showErrors({ amount: 'Enter a positive whole number.' });
    void showAlert('Invalid amount', 'Enter a positive whole number.');
    return;
  }
  if (!/^\d{4}-\d\d-\d\d$/.test(date.trim())) {
    form.showErrors({ date: 'Use YYYY-MM-DD.' });
    void showAlert('Invalid date', 'Use YYYY-MM-DD.');
    return;
  }
  const body = { amount, date: date.trim(), description: description.trim(), currency };
  void submitBookingForm(list, {
    form,
    reload,
    submissions: () => [{ path: apiPath`/supplier-balances/${id}`, content: body }],
    // The next entry for this supplier is usually in the same currency.
    saved: () => form.updateDraft({ currency }),
    success: () => ['Imefanikiwa', 'Ingizo la salio limehifadhiwa. / Balance entry saved.'],
    failure: ['Failed', 'Could not add supplier balance.'],
  });
};

/** Makes the server recalculate the funds from its records. */
export const syncSupplierBalance: RowAction = (list, supplier, reload) => {
  const path = apiPath`/supplier-balances/sync/${readSupplierId(supplier)}`;
  void sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('PUT', path, token, {}),
    success: () => ['Imefanikiwa', 'Salio limesawishwa na rekodi. / Balance synced from records.'],
    failure: ['Sync failed', 'Failed to sync supplier balance.'],
  });
};
