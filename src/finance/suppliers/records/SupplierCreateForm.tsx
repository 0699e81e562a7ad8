import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { createSupplier, supplierForms } from './supplierWrites';

const SupplierFields = createLazyComponent(async () => (await import('./SupplierFields')).SupplierFields);

export function SupplierCreateForm() {
  const list = useOpenList();
  const canMutate = useListState((open) => open.getSetup().rights.canMutate);
  if (!canMutate) return null;
  return (
    <CreateForm
      forms={supplierForms}
      title="Ongeza msambazaji / Add supplier"
      sendLabel="Hifadhi msambazaji / Save supplier"
      help="Jaza sehemu zenye * (lazima). Barua pepe si lazima. / Fill required fields (*). Email is optional."
      isSentByEnter
      onSend={() => createSupplier(list)}
    >
      <SupplierFields rowId={NEW_RECORD_ID} />
    </CreateForm>
  );
}
