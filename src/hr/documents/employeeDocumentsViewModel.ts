import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { getBrowserPage } from '@/platform/browserPage';
import { openFileTab } from '@/platform/fileTab';
import { bytesToBase64 } from '@/reports/writers/base64';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import { UPLOAD_TIMEOUT_MS } from './documentUploadViewModel';
import type { EmployeeDocument } from './hrDocuments';
import { detectViewableFileType } from './pickedHrDocument';
import { pickHrDocument } from './pickHrDocument';

interface Person {
  readonly id: string;
  readonly fullName: string;
}

export interface EmployeeDocumentsViewModel extends ViewModel<object> {
  open(document: EmployeeDocument, how: 'view' | 'download'): Promise<void>;
  remove(document: EmployeeDocument): Promise<void>;
  choosePhoto(): Promise<void>;
}

export function createEmployeeDocumentsViewModel(
  token: string,
  employee: Person,
  showInlineMessage: ShowInlineMessage,
  onChanged: (sentence: string) => Promise<void>,
): EmployeeDocumentsViewModel {
  const viewModel = createViewModel({}, showInlineMessage);
  return {
    ...viewModel,
    async open({ id, name }, how) {
      const tab = how === 'view' ? openFileTab(`Opening ${name}…`) : null;
      const isOpen = await viewModel.runAction(
        `open ${id}`,
        async () => {
          const { bytes, contentType } = await fetchAuthedBinary(apiPath`/hr/documents/${id}/file`, token);
          if (!getBrowserPage())
            throw new Error('Open this document from the signed-in browser to view or download it.');
          const type = detectViewableFileType(bytes);
          if (tab && type && tab.show(bytes, type)) return undefined;
          tab?.close();
          // Files of other types are downloaded instead of shown: an HTML or SVG file could run code inside the app.
          await shareAttachmentFromBase64(bytesToBase64(bytes), name, type ?? contentType);
          return `Saved ${name}.`;
        },
        'This document could not be opened.',
        how,
      );
      if (!isOpen) tab?.close();
    },
    async remove({ id, name }) {
      await viewModel.runAction(
        'change',
        async () => {
          await mutateAuthedResource('DELETE', apiPath`/hr/employees/${employee.id}/documents/${id}`, token);
          await onChanged(`${name} was deleted.`);
          return `${name} was deleted.`;
        },
        'This document was not deleted.',
      );
    },
    async choosePhoto() {
      // Outside `press`, because some browsers never report that the file dialog was closed. The buttons would stay
      // busy.
      const photo = await pickHrDocument('gallery', employee.id).catch((error: unknown) => {
        showInlineMessage(parseApiError(error, 'The photo was not saved.'), true);
        return null;
      });
      if (!photo) return;
      await viewModel.runAction(
        'change',
        async () => {
          if (photo.mime === 'application/pdf') throw new Error(`${photo.name} isn't a photo. Choose a picture.`);
          await mutateAuthedResource(
            'POST',
            apiPath`/hr/employees/${employee.id}/photo`,
            token,
            { filename: photo.name, mime: photo.mime, file_base64: photo.base64 },
            { timeoutMs: UPLOAD_TIMEOUT_MS },
          );
          const sentence = `Photo saved for ${employee.fullName}.`;
          await onChanged(sentence);
          return sentence;
        },
        'The photo was not saved.',
        'photo',
      );
    },
  };
}
