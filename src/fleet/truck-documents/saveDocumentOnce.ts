import { isReady } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isClearRefusal } from '@/core/http/submissionKey';
import { UNCONFIRMED_WRITE_MESSAGE } from '@/core/http/unconfirmedWrite';
import type { TruckDocument } from '@/records/trucks/truckDocument';

import { appendFormDataFields, buildDocumentChanges, buildDocumentFields, isDocumentFromForm } from './documentFields';
import type {
  DocumentFormInternals,
  DocumentFormMode,
  OpenDocumentForm,
  UnconfirmedDocument,
} from './documentFormInternals';
import type { DocumentsViewModel } from './documentsViewModel';

const SAVE_TIMEOUT_MS = 90_000;

/** Saves the form's document once, even if an answer is lost. Returns the mode in which it was sent in the end. */
export async function saveDocumentOnce(
  { list, update }: DocumentFormInternals,
  form: OpenDocumentForm,
): Promise<DocumentFormMode> {
  const { opening, values } = form;
  const earlier = form.unanswered && (await findStored(list, form.unanswered));
  if (earlier === undefined) throw new Error(UNCONFIRMED_WRITE_MESSAGE);
  // The previous attempt has saved the document after all, so this one only updates it.
  const sent: OpenDocumentForm = earlier ? { ...form, mode: 'edit', document: earlier } : form;
  const { mode, document } = sent;
  const known = new Set(list.store.getState().documents.value?.map(({ id }) => id));
  try {
    await write(list.token, sent);
  } catch (error) {
    const unanswered = mode === 'edit' || isClearRefusal(error) ? null : { values, known };
    const stored = unanswered && (await findStored(list, unanswered));
    if (!stored) {
      update(opening, () => ({ mode, document, unanswered: stored === undefined ? unanswered : null }));
      throw error;
    }
  }
  return mode;
}

/** The document that an unanswered attempt has saved. Null if it wasn't saved, undefined if we couldn't find out. */
async function findStored(
  list: DocumentsViewModel,
  { values, known }: UnconfirmedDocument,
): Promise<TruckDocument | null | undefined> {
  const documents = await list.readDocuments();
  if (!isReady(documents)) return undefined;
  return documents.value.find((document) => !known.has(document.id) && isDocumentFromForm(values, document)) ?? null;
}

async function write(token: string, { mode, document, values, file }: OpenDocumentForm): Promise<void> {
  const edited = mode === 'edit' ? document : null;
  const fields = edited
    ? buildDocumentChanges(edited, values)
    : buildDocumentFields(values, mode === 'renew' ? document?.id : '');
  let body: unknown = edited ? fields : { ...fields, document: values.file.trim() || null };
  if (file) {
    const parts = new FormData();
    // An edit sends an empty text for null, to remove what was stored. A new document leaves the field out.
    const named = Object.entries(fields).filter(([, value]) => edited || value !== null);
    appendFormDataFields(parts, Object.fromEntries(named));
    file.addTo(parts, 'document', file.mime);
    body = parts;
  }
  const options = { timeoutMs: SAVE_TIMEOUT_MS };
  if (edited) {
    const path = apiPath`/trucks/documents/${values.truck.id}/${edited.id}`;
    await mutateAuthedResource('PUT', path, token, body, options);
  } else await mutateAuthedResource('POST', apiPath`/trucks/documents/${values.truck.id}`, token, body, options);
}
