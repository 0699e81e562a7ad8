import type { RecordKind } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { createMasterDataRecord, masterDataForms, openMasterDataForm } from './masterData';

const MasterDataFields = createLazyComponent(async () => (await import('./MasterDataViews')).MasterDataFields);
const MasterDataDetails = createLazyComponent(async () => (await import('./MasterDataViews')).MasterDataDetails);

function MasterDataCreateForm() {
  const list = useOpenList();
  const title = useListState((open) => open.getSetup().props.title);
  const mayCreate = useListState((open) => open.getSetup().rights.canMutate);
  if (!mayCreate) return null;
  return (
    <CreateForm
      forms={masterDataForms}
      title={`Create ${title}`}
      onOpen={() => openMasterDataForm(list)}
      isSentByEnter
      onSend={() => createMasterDataRecord(list)}
    >
      <MasterDataFields
        rowId={NEW_RECORD_ID}
        placeholder="Name"
        hint="Andika jina jipya, au chagua lililopo. / Type a new name, or choose one from the list."
      />
    </CreateForm>
  );
}

/** Short lists that other forms offer as choices, such as brands, designations and payment types. */
export const masterDataKind: RecordKind = {
  header: { createForm: MasterDataCreateForm },
  card: { details: MasterDataDetails },
  create: openMasterDataForm,
};
