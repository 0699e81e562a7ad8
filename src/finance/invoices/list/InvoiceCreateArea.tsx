import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { CreatePlace } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { invoiceCreateForms } from '../create/invoiceCreateForms';
import { openInvoiceCreateForm } from '../create/openInvoiceCreate';
import { selectedUnpaidInvoices } from './invoiceSelection';

const InvoiceCreateForm = createLazyComponent(
  async () => (await import('../create/InvoiceCreateForm')).InvoiceCreateForm,
);

/** Creates one invoice, or opens the module for many at once. */
export function InvoiceCreateArea() {
  const list = useOpenList();
  const { isOpen } = useRecordForm(invoiceCreateForms, NEW_RECORD_ID);
  const mayCreate = useListState((open) => open.getSetup().rights.canMutate);
  const openModule = useListState((open) => open.getSetup().props.onOpenModule);
  const isPaying = useListState((open) => selectedUnpaidInvoices(open).length > 0);
  if (!mayCreate) return null;
  const batch = openModule && (
    <SmallButton
      label="Batch invoice"
      aria-label="Batch invoice — multiple routes (same customer)"
      onPress={() => openModule('routes-needing-invoice')}
    />
  );
  if (!isOpen) {
    return (
      <CreateButton label="+ Create invoice" isQuiet={isPaying} onPress={() => void openInvoiceCreateForm(list)}>
        {batch}
      </CreateButton>
    );
  }
  return (
    <CreatePlace>
      <InvoiceCreateForm>{batch}</InvoiceCreateForm>
    </CreatePlace>
  );
}
