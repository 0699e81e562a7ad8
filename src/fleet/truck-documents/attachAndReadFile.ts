import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import type { PickedDocument } from '@/platform/documentPicker';
import { recognizeTextFromImageUri } from '@/records/documents/pictureText';

import { documentFileType } from './documentFile';
import type { DocumentFormInternals } from './documentFormInternals';
import { applyTruckDocumentExtraction, clearValuesFromFile } from './valuesFromFile';

const READING = 'Reading the document. Nothing is saved until you save.';
const NO_TEXT = 'No text could be read from this image. Enter the fields yourself. Nothing was saved.';
const UNREAD = 'The file was kept. Enter the fields manually before saving.';

/** Attaches a file in place of the previous one, and fills empty fields with what it says. */
export async function attachAndReadFile(
  { list, store, truckOf, update }: DocumentFormInternals,
  chosen: PickedDocument,
): Promise<void> {
  const { getState } = store;
  const { form } = getState();
  if (!form) return;
  const { opening } = form;
  const file = withSentType(chosen);
  const isShown = () => getState().form?.opening === opening && getState().form?.file === file;
  update(opening, ({ values, filled }) => ({
    file,
    filled: {},
    values: clearValuesFromFile(values, filled),
    banner: READING,
  }));
  try {
    const body = new FormData();
    if (file.mime === 'application/pdf') file.addTo(body, 'document', file.mime);
    else {
      // The server can't read pictures, so the device reads the text and sends only that.
      const text = await recognizeTextFromImageUri(file.uri, file.file);
      if (!isShown()) return;
      if (!text) return update(opening, () => ({ banner: NO_TEXT }));
      body.append('text', text);
    }
    const reply = await mutateAuthedResource('POST', '/trucks/documents/extract-preview', list.token, body);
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
}

/** If the device doesn't know the file's type, the file name decides. */
function withSentType(file: PickedDocument): PickedDocument {
  return { ...file, mime: documentFileType({ name: file.name, type: file.mime }) };
}
