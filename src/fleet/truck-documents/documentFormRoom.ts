import { createStore } from 'zustand/vanilla';

import type { ChosenDocument } from '@/platform/documentPicker';
import type { TruckDocument } from '@/records/trucks/truckDocument';

import type { FormComplaint, TruckDocumentForm } from './documentFields';
import type { FilledByFile } from './documentReading';
import type { DocumentsDesk } from './documentsDesk';
import type { DocumentTruckEntry } from './fleetTrucks';

export type FormMode = 'create' | 'renew' | 'edit';

export interface OpenForm {
  /** Tells this opening of the form from others; it is what is worked on while the document is saved. */
  readonly opening: string;
  readonly mode: FormMode;
  /** What is edited or renewed. */
  readonly document: TruckDocument | null;
  readonly values: TruckDocumentForm;
  /** Why the last press on "Save" sent nothing. */
  readonly complaint: FormComplaint | null;
  readonly file: ChosenDocument | null;
  /** What the reading of the file says. */
  readonly banner: string;
  readonly filled: FilledByFile;
  /** A new document that was sent without an answer, until the list says whether it was stored. */
  readonly unanswered: SentDocument | null;
}

/** What stands below a field. */
export function complaintAt({ complaint }: OpenForm, field: keyof TruckDocumentForm): string | null {
  return complaint?.[0] === field ? complaint[1] : null;
}

export interface SentDocument {
  readonly values: TruckDocumentForm;
  /** The documents that were there before. */
  readonly known: ReadonlySet<string>;
}

export type MasterKind = 'document-type' | 'permit-provider';

/** For a new type or provider, over the form. */
export interface MasterSheet {
  readonly kind: MasterKind;
  readonly name: string;
  readonly error: string;
}

export interface DocumentFormState {
  readonly form: OpenForm | null;
  readonly includesInactive: boolean;
  readonly master: MasterSheet | null;
  /** A shared file with further cards that nobody has recorded yet; empty for none. */
  readonly waitingIn: string;
}

/** What all parts of the desk work with. */
export type DocumentFormRoom = ReturnType<typeof createDocumentFormRoom>;

export function createDocumentFormRoom(list: DocumentsDesk) {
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
    /** Changes a form only while it is the one shown. */
    update(opening: string, change: (form: OpenForm) => Partial<OpenForm>): void {
      store.setState(({ form }) => (form?.opening === opening ? { form: { ...form, ...change(form) } } : {}));
    },
  };
}
