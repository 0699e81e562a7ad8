import { useStore } from 'zustand';

import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { useDocumentsState, useDocumentViewModels } from './documentViewModels';
import { SAVING_MASTER } from './newMasterActions';

/** Adds a document type or permit provider without leaving the document form. */
export function MasterSheet() {
  const { form: viewModel } = useDocumentViewModels();
  const isSaving = useDocumentsState(({ busy }) => busy.has(SAVING_MASTER));
  const master = useStore(viewModel.store, (state) => state.master);
  if (!master) return null;
  const isType = master.kind === 'document-type';
  const close = () => !isSaving && viewModel.store.setState({ master: null });
  return (
    <SheetWindow title={isType ? 'Add Document Type' : 'Add Permit Provider'} maxWidth={480} onClose={close}>
      <FormTextField
        label={isType ? 'Document type name' : 'Permit provider name'}
        autoFocus
        value={master.name}
        error={master.error}
        onChangeText={(name) => viewModel.store.setState({ master: { ...master, name } })}
      />
      <SheetFooter>
        <ActionButton isPressedByEnter label="Save" busy={isSaving} onPress={() => void viewModel.saveMaster()} />
        <ActionButton label="Cancel" tone="plain" disabled={isSaving} onPress={close} />
      </SheetFooter>
    </SheetWindow>
  );
}
