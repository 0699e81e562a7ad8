import { createStore, type StoreApi } from 'zustand/vanilla';

import { isReady } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal, newRequestKey } from '@/core/http/submissionKey';
import { UNCLEAR_WRITE_MESSAGE } from '@/core/http/unclearWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import type { ChosenDocument } from '@/platform/documentPicker';
import { recognizeTextFromImageUri } from '@/records/documents/pictureText';
import type { TruckDocument } from '@/records/trucks/truckDocument';
import { refusedFields } from '@/ui/keyboard/refusedFields';

import { documentFileType } from './documentFile';
import {
  appendFields,
  createdMasterFromApi,
  documentChanges,
  documentFields,
  emptyForm,
  type FormComplaint,
  formComplaint,
  formForRenewal,
  formOfDocument,
  isDocumentOf,
  type TruckDocumentForm,
} from './documentForm';
import { applyTruckDocumentExtraction, type FilledByFile, withoutReading } from './documentReading';
import type { NamedMaster } from './documentRules';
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

interface SentDocument {
  readonly values: TruckDocumentForm;
  /** The documents that were there before. */
  readonly known: ReadonlySet<string>;
}

/** What is worked on while a new type or provider is saved. */
export const MASTER = 'master';

export type MasterKind = 'document-type' | 'permit-provider';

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

export interface DocumentFormDesk {
  readonly store: StoreApi<DocumentFormState>;
  /** `filled` is what the file says: another file takes its place. */
  open(values: TruckDocumentForm, file?: ChosenDocument | null, filled?: FilledByFile): void;
  openNew(): void;
  startEdit(document: TruckDocument): void;
  startRenew(document: TruckDocument): void;
  change(values: TruckDocumentForm): void;
  close(): void;
  save(): Promise<void>;
  /** Takes a file in the place of the one before, and reads it. */
  chooseFile(file: ChosenDocument): Promise<void>;
  clearFile(): void;
  openMaster(kind: MasterKind): void;
  saveMaster(): Promise<void>;
}

const SAVE_TIMEOUT_MS = 90_000;
const READING = 'Reading the document. Nothing is saved until you save.';
const NO_TEXT = 'No text could be read from this image. Enter the fields yourself. Nothing was saved.';
const UNREAD = 'The file was kept. Enter the fields manually before saving.';

export function createDocumentFormDesk(list: DocumentsDesk): DocumentFormDesk {
  const { token } = list;
  const store = createStore<DocumentFormState>(() => ({
    form: null,
    includesInactive: false,
    master: null,
    waitingIn: '',
  }));
  const { getState, setState } = store;

  const truckOf = (id: string): DocumentTruckEntry | undefined =>
    list.store.getState().trucks.value?.find((truck) => truck.id === id);

  function show(
    mode: FormMode,
    document: TruckDocument | null,
    values: TruckDocumentForm,
    file: ChosenDocument | null,
    filled: FilledByFile = {},
  ) {
    const untouched = { complaint: null, banner: '', filled, unanswered: null };
    setState({ form: { opening: newRequestKey(), mode, document, values, file, ...untouched } });
  }

  /** Changes a form only while it is the one shown. */
  function update(opening: string, change: (form: OpenForm) => Partial<OpenForm>): void {
    setState(({ form }) => (form?.opening === opening ? { form: { ...form, ...change(form) } } : {}));
  }

  async function write({ mode, document, values, file }: OpenForm): Promise<void> {
    const edited = mode === 'edit' ? document : null;
    const fields = edited
      ? documentChanges(edited, values)
      : documentFields(values, mode === 'renew' ? document?.id : '');
    let body: unknown = edited ? fields : { ...fields, document: values.file.trim() || null };
    if (file) {
      const parts = new FormData();
      appendFields(parts, fields);
      file.addTo(parts, 'document', file.mime);
      body = parts;
    }
    const options = { timeoutMs: SAVE_TIMEOUT_MS };
    if (edited) {
      const path = apiPath`/trucks/documents/${values.truck.id}/${edited.id}`;
      await mutateAuthedResource('PUT', path, token, body, options);
    } else await mutateAuthedResource('POST', apiPath`/trucks/documents/${values.truck.id}`, token, body, options);
  }

  /** The document that a try without an answer has stored, or null; undefined while the list can't say it. */
  async function findStored({ values, known }: SentDocument): Promise<TruckDocument | null | undefined> {
    const documents = await list.readDocuments();
    if (!isReady(documents)) return undefined;
    return documents.value.find((document) => !known.has(document.id) && isDocumentOf(values, document)) ?? null;
  }

  /** Gives how it was sent in the end. */
  async function send(form: OpenForm): Promise<FormMode> {
    const { opening, values } = form;
    const earlier = form.unanswered && (await findStored(form.unanswered));
    if (earlier === undefined) throw new Error(UNCLEAR_WRITE_MESSAGE);
    // What was changed since then corrects the document that the earlier try has stored.
    const sent: OpenForm = earlier ? { ...form, mode: 'edit', document: earlier } : form;
    const { mode, document } = sent;
    const known = new Set(list.store.getState().documents.value?.map(({ id }) => id));
    try {
      await write(sent);
    } catch (error) {
      const unanswered = mode === 'edit' || isClearRefusal(error) ? null : { values, known };
      const stored = unanswered && (await findStored(unanswered));
      if (!stored) {
        update(opening, () => ({ mode, document, unanswered: stored === undefined ? unanswered : null }));
        throw error;
      }
    }
    return mode;
  }

  return {
    store,

    open: (values, file = null, filled = {}) => show('create', null, values, file, filled),

    openNew() {
      const label = truckOf(list.truckId)?.plate || list.truckLabel;
      show('create', null, emptyForm({ id: list.truckId, label }), null);
    },

    startEdit: (document) => show('edit', document, formOfDocument(document, truckOf(document.truckId)), null),

    startRenew: (document) => show('renew', document, formForRenewal(document, truckOf(document.truckId)), null),

    change: (values) => setState(({ form }) => ({ form: form && { ...form, values, complaint: null } })),

    close: () => setState({ form: null }),

    async save() {
      const { form } = getState();
      if (!form) return;
      const complaint = formComplaint(form.values);
      if (complaint) {
        update(form.opening, () => ({ complaint }));
        refusedFields.tell();
        return showAlert('Missing details', complaint[1]);
      }
      const { opening, values } = form;
      await list.press(
        opening,
        async () => {
          const mode = await send(form);
          setState(({ form: now }) => (now?.opening === opening ? { form: null } : {}));
          return ['Saved', savedText(mode, values)];
        },
        (error) =>
          (getState().form ?? form).mode === 'edit'
            ? ['Update failed', parseApiError(error, 'Could not update document.')]
            : ['Save failed', parseApiError(error, 'Could not create document.')],
      );
    },

    async chooseFile(chosen) {
      const { form } = getState();
      if (!form) return;
      const { opening } = form;
      const file = withSentType(chosen);
      const isShown = () => getState().form?.opening === opening && getState().form?.file === file;
      update(opening, ({ values, filled }) => ({
        file,
        filled: {},
        values: withoutReading(values, filled),
        banner: READING,
      }));
      try {
        const body = new FormData();
        if (file.mime === 'application/pdf') file.addTo(body, 'document', file.mime);
        else {
          // The server reads no pictures: it gets the words, and the picture only with the saved document.
          const text = await recognizeTextFromImageUri(file.uri, file.file);
          if (!isShown()) return;
          if (!text) return update(opening, () => ({ banner: NO_TEXT }));
          body.append('text', text);
        }
        const reply = await mutateAuthedResource('POST', '/trucks/documents/extract-preview', token, body);
        if (!isShown()) return;
        const fields = isJsonRecord(reply) && isJsonRecord(reply.fields) ? reply.fields : {};
        let mismatch = '';
        update(opening, ({ values }) => {
          const truck = truckOf(values.truck.id);
          const reading = applyTruckDocumentExtraction(values, fields, {
            plate: truck?.plate || values.truck.label,
            chassis: truck?.chassis ?? '',
          });
          mismatch = reading.mismatch;
          return { values: reading.form, filled: reading.filled, banner: reading.banner };
        });
        if (mismatch) await showAlert('Document does not match this truck', mismatch);
      } catch (error) {
        if (isShown()) update(opening, () => ({ banner: parseApiError(error, UNREAD) }));
      }
    },

    clearFile: () => setState(({ form }) => ({ form: form && { ...form, file: null, banner: '' } })),

    openMaster(kind) {
      const values = getState().form?.values;
      const name = (kind === 'document-type' ? values?.type : values?.provider)?.label ?? '';
      setState({ master: { kind, name, error: '' } });
    },

    async saveMaster() {
      const { master } = getState();
      if (!master) return;
      const name = master.name.trim().replace(/\s+/g, ' ');
      const tell = (error: string) => setState(({ master: now }) => ({ master: now && { ...now, error } }));
      tell(name ? '' : 'Enter a name.');
      if (!name) return;
      const isType = master.kind === 'document-type';
      await list.press(
        MASTER,
        async () => {
          const reply = isType
            ? await mutateAuthedResource('POST', '/document-types', token, { name, document_type_name: name })
            : await mutateAuthedResource('POST', '/permit-providers', token, { name, provider_name: name });
          const created = createdMasterFromApi(reply, name);
          if (!created) throw new Error('The new record could not be read back. Look for it in the list.');
          keepMaster(isType, created);
          setState({ master: null });
        },
        (error) => {
          tell(parseApiError(error, 'Could not save.'));
          return undefined;
        },
      );
    },
  };

  /** The new record joins its list and is chosen in the form, whatever that holds by now. */
  function keepMaster(isType: boolean, created: ListChoice): void {
    const joined = (rows: readonly NamedMaster[] = []) =>
      [...rows.filter(({ id }) => id !== created.id), created].sort((a, b) => a.label.localeCompare(b.label));
    list.store.setState(({ types, providers }) =>
      isType
        ? { types: { status: 'ready', value: joined(types.value) } }
        : { providers: { status: 'ready', value: joined(providers.value) } },
    );
    setState(({ form }) => ({
      form: form && { ...form, values: { ...form.values, [isType ? 'type' : 'provider']: created } },
    }));
  }
}

function savedText(mode: FormMode, { isTrailer }: TruckDocumentForm): string {
  if (mode === 'edit') return 'Document updated.';
  if (mode === 'renew') return 'Document renewed. The previous file stays in History.';
  return isTrailer ? 'Trailer document saved and linked to the assigned truck.' : 'Truck document created.';
}

/** Where the device doesn't know a file's type, its name tells it. */
function withSentType(file: ChosenDocument): ChosenDocument {
  return { ...file, mime: documentFileType({ name: file.name, type: file.mime }) };
}
