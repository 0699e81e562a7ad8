import { fieldText } from '@/core/json/jsonRecord';
import { isPartyActive } from '@/records/parties/party';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { customerExports } from './customerExports';
import { readCustomerId } from './customerForm';
import { createCustomer, customerForms } from './customers';
import {
  loadCustomerInvoices,
  reloadOpenCustomerStatements,
  watchCustomerInvoiceChanges,
} from './statement/customerInvoices';

const CustomerFields = createLazyComponent(async () => (await import('./CustomerFields')).CustomerFields);
const CustomerDetails = createLazyComponent(async () => (await import('./CustomerDetails')).CustomerDetails);

const mayWrite = (list: OpenList) => list.getSetup().rights.canMutate;

function CustomerCreateForm() {
  const list = useOpenList();
  if (!useListState(mayWrite)) return null;
  return (
    <CreateForm
      forms={customerForms}
      title="Create Customer"
      openLabel="+ Create customer"
      isSentByEnter
      onSend={() => createCustomer(list)}
    >
      <CustomerFields rowId={NEW_RECORD_ID} />
    </CreateForm>
  );
}

/** The people and companies whose cargo we carry and whom we bill. */
export const customerKind: RecordKind = {
  rowId: readCustomerId,
  start: watchCustomerInvoiceChanges,
  onFocus: reloadOpenCustomerStatements,
  header: { createForm: CustomerCreateForm },
  card: {
    header: (customer) =>
      fieldText(customer.status) || isPartyActive(customer) ? {} : { rawStatus: 'inactive', status: 'inactive' },
    details: CustomerDetails,
    onOpen: (customer, list) => void loadCustomerInvoices(list, readCustomerId(customer)),
  },
  create(list) {
    if (mayWrite(list)) customerForms.getForm(list, NEW_RECORD_ID).open();
  },
  exports: customerExports,
};
