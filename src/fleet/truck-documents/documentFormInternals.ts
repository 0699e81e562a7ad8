import { createStore } from 'zustand/vanilla';

import type { PickedDocument } from '@/platform/documentPicker';
import type { TruckDocument } from '@/records/trucks/truckDocument';

import type { DocumentFormError, TruckDocumentForm } from './documentFields';
import type { DocumentsViewModel } from './documentsViewModel';
import type { DocumentTruckEntry } from './documentVehicles';
import type { ValuesFromFile } from './valuesFromFile';

export type DocumentFormMode = 'create' | 'renew' | 'edit';

export interface OpenDocumentForm {
  /** Identifies this opening of the form. Also the key in `busy` while the document is being saved. */
  readonly opening: string;
  readonly mode: DocumentFormMode;
  /** The document that is edited or renewed. Null for a new one. */
  readonly document: TruckDocument | null;
  readonly values: TruckDocumentForm;
  /** The values when the form was opened. */
  readonly opened: TruckDocumentForm;
  /** The field that kept the form from being saved, with its message. */
  readonly complaint: DocumentFormError | null;
  readonly file: PickedDocument | null;
  /** Says how reading the attached file went. */
  readonly banner: string;
  readonly filled: ValuesFromFile;
  /** A new document whose answer was lost. Null once the document list has shown whether it was saved. */
  readonly unanswered: UnconfirmedDocument | null;
}

/** The error message below a field. */
export function getDocumentFieldError({ complaint }: OpenDocumentForm, field: keyof TruckDocumentForm): string | null {
  return complaint?.[0] === field ? complaint[1] : null;
}

export interface UnconfirmedDocument {
  readonly values: TruckDocumentForm;
  /** Ids of the documents that existed before this one was sent. */
  readonly known: ReadonlySet<string>;
}

export type DocumentMasterKind = 'document-type' | 'permit-provider';

/** The window that adds a document type or permit provider. */
export interface MasterSheetState {
  readonly kind: DocumentMasterKind;
  readonly name: string;
  readonly error: string;
}

export interface DocumentFormState {
  readonly form: OpenDocumentForm | null;
  readonly includesInactive: boolean;
  readonly master: MasterSheetState | null;
  /** Name of a shared photo that shows more documents to record. Empty if there is none. */
  readonly waitingIn: string;
}

/** State and helpers that all parts of the form's view model use. */
export type DocumentFormInternals = ReturnType<typeof createDocumentFormInternals>;

export function createDocumentFormInternals(list: DocumentsViewModel) {
  const store = createStore<DocumentFormState>(() => ({
    form: null,
    includesInactive: false,
    master: null,
    waitingIn: '',
  }));
  return {
    list,
    store,
    truckOf: (id: string): DocumentTruckEntry | undefined =>
      list.store.getState().trucks.value?.find((truck) => truck.id === id),
    /** Changes the form only if it's still the open one. */
    update(opening: string, change: (form: OpenDocumentForm) => Partial<OpenDocumentForm>): void {
      store.setState(({ form }) => (form?.opening === opening ? { form: { ...form, ...change(form) } } : {}));
    },
  };
}
