import { showChoiceDialog } from '@/platform/dialogs';
import { createPickedDocument } from '@/platform/documentPicker';
import { clearSharedInbox } from '@/records/clearSharedInbox';
import { setPendingFleetDocument, takePendingFleetDocument } from '@/records/documents/pendingDocuments';
import { buildSharedDocumentForm } from './buildSharedDocumentForm';
import { documentFileType } from './documentFile';
import type { DocumentFormViewModel } from './documentFormViewModel';
import { valuesFromSharedDocument } from './valuesFromFile';

/** If a document was shared from another app, opens the form with it. The text of its file was already read. */
export async function openFormFromSharedDocument(viewModel: DocumentFormViewModel): Promise<void> {
  const shared = takePendingFleetDocument();
  if (!shared) return;
  if (viewModel.store.getState().form && !(await mayReplace())) {
    // Offers the document again when the user comes back.
    setPendingFleetDocument(shared);
    return;
  }
  const { name, mime: type = '', uri, file, keepInbox } = shared;
  const mime = documentFileType({ name, type });
  const form = buildSharedDocumentForm(shared);
  viewModel.open(form, uri ? createPickedDocument({ name, mime, uri }, file) : null, valuesFromSharedDocument(form));
  viewModel.store.setState({ waitingIn: keepInbox ? name : '' });
  if (!keepInbox) void clearSharedInbox();
}

function mayReplace(): Promise<boolean> {
  return showChoiceDialog(
    'Open the shared document?',
    "The open form isn't saved yet. If you open the document, your changes are lost.",
    [
      { label: 'Keep editing', value: false, tone: 'cancel' },
      { label: 'Open it', value: true },
    ],
  );
}
