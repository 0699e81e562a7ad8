import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { documentPicker, type PickedDocument } from '@/platform/documentPicker';
import { fileStore } from '@/platform/fileStore';

import { readDocumentReview } from './documentReview';
import { withExtractedAmounts } from './documentReviewDraft';
import {
  DOCUMENT_REVIEW_BUSY_KEY,
  DOCUMENT_REVIEWS_PATH,
  type DocumentReviewInternals,
  noMoneyMovedMessage,
} from './documentReviewInternals';

export const UPLOAD_BUTTON = 'upload';
const TYPES = ['application/pdf', 'image/jpeg', 'image/png'];
const CHOOSE_ONE = 'Choose one PDF, JPG, JPEG, or PNG.';

export function createDocumentUploadActions({ token, viewModel }: DocumentReviewInternals) {
  const { getState, setState } = viewModel.store;

  async function send(file: PickedDocument, mime: string): Promise<string> {
    const { entry: before } = getState();
    try {
      const form = new FormData();
      file.addTo(form, 'file', mime);
      const review = readDocumentReview(await mutateAuthedResource('POST', DOCUMENT_REVIEWS_PATH, token, form));
      setState(({ entry }) => ({
        review,
        entry: withExtractedAmounts(entry, review, before),
        summedUp: null,
        isReviewed: false,
        isDifferent: false,
        similar: [],
      }));
      return '';
    } finally {
      // Deletes the copy that the phone's file picker has made.
      await fileStore.removeCopy(file.uri);
    }
  }

  return {
    async upload(): Promise<void> {
      // The screen isn't busy yet, because some browsers never report that the user has closed the file picker.
      const file = await documentPicker.choose(TYPES, { name: 'document', mime: '' });
      if (!file) return;
      const mime = sentType(file);
      if (!mime) return setState({ message: { text: CHOOSE_ONE, isError: true } });
      await viewModel.runAction(
        DOCUMENT_REVIEW_BUSY_KEY,
        () => send(file, mime),
        (error) => noMoneyMovedMessage(error) ?? parseApiError(error, 'The document was not uploaded.'),
        UPLOAD_BUTTON,
      );
    },
  };
}

/** If the device doesn't know the file's type, the file name decides. Empty for a type that isn't accepted. */
function sentType({ name, mime }: PickedDocument): string {
  if (TYPES.includes(mime)) return mime;
  const ending = /\.(pdf|png|jpe?g)$/i.exec(name)?.[1]?.toLowerCase();
  if (!ending) return '';
  return ending === 'pdf' ? 'application/pdf' : ending === 'png' ? 'image/png' : 'image/jpeg';
}
