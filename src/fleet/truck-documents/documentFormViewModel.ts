import type { StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';
import { newRequestKey } from '@/core/http/submissionKey';
import { showAlert } from '@/platform/dialogs';
import type { PickedDocument } from '@/platform/documentPicker';
import type { TruckDocument } from '@/records/trucks/truckDocument';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import { attachAndReadFile } from './attachAndReadFile';
import {
  buildDocumentForm,
  buildRenewalForm,
  emptyForm,
  type TruckDocumentForm,
  validateDocumentForm,
} from './documentFields';
import {
  createDocumentFormInternals,
  type DocumentFormMode,
  type DocumentFormState,
  type DocumentMasterKind,
} from './documentFormInternals';
import type { DocumentsViewModel } from './documentsViewModel';
import { createNewMasterActions } from './newMasterActions';
import { saveDocumentOnce } from './saveDocumentOnce';
import type { ValuesFromFile } from './valuesFromFile';

export interface DocumentFormViewModel {
  readonly store: StoreApi<DocumentFormState>;
  /** `filled` contains the values that were read from the file. Another file replaces them. */
  open(values: TruckDocumentForm, file?: PickedDocument | null, filled?: ValuesFromFile): void;
  openNew(): void;
  startEdit(document: TruckDocument): void;
  startRenew(document: TruckDocument): void;
  change(values: TruckDocumentForm): void;
  close(): void;
  save(): Promise<void>;
  /** Replaces the attached file, and reads the new one. */
  chooseFile(file: PickedDocument): Promise<void>;
  clearFile(): void;
  openMaster(kind: DocumentMasterKind): void;
  saveMaster(): Promise<void>;
}

export function createDocumentFormViewModel(list: DocumentsViewModel): DocumentFormViewModel {
  const internals = createDocumentFormInternals(list);
  const { store, truckOf, update } = internals;
  const { getState, setState } = store;

  function show(
    mode: DocumentFormMode,
    document: TruckDocument | null,
    values: TruckDocumentForm,
    file: PickedDocument | null,
    filled: ValuesFromFile = {},
  ) {
    const untouched = { complaint: null, banner: '', filled, unanswered: null };
    setState({ form: { opening: newRequestKey(), mode, document, values, opened: values, file, ...untouched } });
  }

  return {
    store,
    ...createNewMasterActions(internals),

    open: (values, file = null, filled = {}) => show('create', null, values, file, filled),

    openNew() {
      const label = truckOf(list.truckId)?.plate || list.truckLabel;
      show('create', null, emptyForm({ id: list.truckId, label }), null);
    },

    startEdit: (document) => show('edit', document, buildDocumentForm(document, truckOf(document.truckId)), null),

    startRenew: (document) => show('renew', document, buildRenewalForm(document, truckOf(document.truckId)), null),

    change: (values) => setState(({ form }) => ({ form: form && { ...form, values, complaint: null } })),

    close: () => setState({ form: null }),

    async save() {
      const { form } = getState();
      if (!form) return;
      const complaint = validateDocumentForm(form.values);
      if (complaint) {
        update(form.opening, () => ({ complaint }));
        focusFirstInvalidField();
        return showAlert('Missing details', complaint[1]);
      }
      const { opening, values } = form;
      await list.runAction(
        opening,
        async () => {
          const mode = await saveDocumentOnce(internals, form);
          setState(({ form: now }) => (now?.opening === opening ? { form: null } : {}));
          return ['Saved', savedText(mode, values)];
        },
        (error) =>
          (getState().form ?? form).mode === 'edit'
            ? ['Update failed', parseApiError(error, 'Could not update document.')]
            : ['Save failed', parseApiError(error, 'Could not create document.')],
      );
    },

    chooseFile: (file) => attachAndReadFile(internals, file),

    clearFile: () => setState(({ form }) => ({ form: form && { ...form, file: null, banner: '' } })),
  };
}

function savedText(mode: DocumentFormMode, { isTrailer }: TruckDocumentForm): string {
  if (mode === 'edit') return 'Document updated.';
  if (mode === 'renew') return 'Document renewed. The previous file stays in History.';
  return isTrailer ? 'Trailer document saved and linked to the assigned truck.' : 'Truck document created.';
}
