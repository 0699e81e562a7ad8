import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { selectedPayRows } from './paySelection';
import { supplierPaymentForms } from './recordPayments';

const RecordPaymentsWindow = createLazyComponent(
  async () => (await import('./RecordPaymentsWindow')).RecordPaymentsWindow,
);

export function openSupplierPayment(list: OpenList): void {
  if (!list.getSetup().rights.canMutate || isSending(list)) return;
  if (selectedPayRows(list).length === 0) {
    void showAlert('No expenses selected', 'Select one or more unpaid expenses for this supplier first.');
    return;
  }
  void loadReferenceLists(list, ['expenseTypes']);
  const form = supplierPaymentForms.getForm(list, NEW_RECORD_ID);
  // The form is still open if the user closed the window during a payment that then failed.
  if (!form.state.isOpen) form.open({ payment_date: businessDay(), description: '' });
  list.openDialog(<RecordPaymentsWindow />);
}
