import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { sendOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';

import { HR_DOCUMENT_TYPE_OPTIONS, type HrDocumentType } from './hrDocuments';
import { documentDraftForEmployee, type PickedHrDocument } from './pickedHrDocument';
import { type HrDocumentSource, pickHrDocument } from './pickHrDocument';

export interface DocumentUploadState {
  readonly type: HrDocumentType;
  /** YYYY-MM-DD. Empty if the document doesn't expire. */
  readonly expiryDate: string;
  /** Whether the employee can see the document. */
  readonly isVisible: boolean;
  readonly paper: PickedHrDocument | null;
  /** Error message if no file could be picked. */
  readonly problem: string;
  /** The file that was last saved for the selected employee. */
  readonly saved: string;
}

export interface DocumentUploadViewModel extends ViewModel<DocumentUploadState> {
  /** Selects an employee. `id` is empty if none is selected. */
  showEmployee(id: string): void;
  pick(source: HrDocumentSource): Promise<void>;
  upload(employeeName: string): Promise<boolean>;
}

const UPLOAD = '/hr/documents/upload';
/** Uploading a large photo over a slow connection takes long. */
export const UPLOAD_TIMEOUT_MS = 120_000;

const UNREAD: Readonly<Record<HrDocumentSource, string>> = {
  files: 'Could not read the file.',
  gallery: 'Could not read the photo.',
  camera: 'Could not use the camera.',
};

export function createDocumentUploadViewModel(
  token: string,
  showInlineMessage: ShowInlineMessage,
  onSaved?: (sentence: string) => Promise<void>,
): DocumentUploadViewModel {
  const viewModel = createViewModel<DocumentUploadState>(
    { type: HR_DOCUMENT_TYPE_OPTIONS[0].id, expiryDate: '', isVisible: false, paper: null, problem: '', saved: '' },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;
  const picks = createLatestRequestGuard();
  let employeeId = '';

  return {
    ...viewModel,
    showEmployee(id) {
      if (id === employeeId) return;
      employeeId = id;
      setState({ paper: documentDraftForEmployee(getState().paper, id), problem: '', saved: '' });
    },
    async pick(source) {
      // Some browsers never report that the file dialog was closed, so a second press opens a new one.
      const pass = picks.enter();
      try {
        const paper = documentDraftForEmployee(await pickHrDocument(source, employeeId), employeeId);
        if (pass.current && paper) setState({ paper, problem: '', saved: '' });
      } catch (error) {
        if (pass.current) setState({ problem: parseApiError(error, UNREAD[source]) });
      }
    },
    async upload(employeeName) {
      const { paper, type, expiryDate, isVisible } = getState();
      if (!paper?.employeeId || paper.employeeId !== employeeId) return false;
      return viewModel.runAction(
        'upload',
        async () => {
          const facts = {
            hr_employee_id: paper.employeeId,
            document_type: type,
            expiry_date: expiryDate || null,
            visible_to_employee: isVisible,
            filename: paper.name,
            mime: paper.mime,
          };
          const body = { ...facts, file_base64: paper.base64 };
          await sendOnce(`${UPLOAD} ${JSON.stringify({ ...facts, size: paper.base64.length })}`, (once) =>
            mutateAuthedResource('POST', UPLOAD, token, body, { ...once, timeoutMs: UPLOAD_TIMEOUT_MS }),
          );
          // The user may have picked another file or selected another employee in the meantime.
          if (getState().paper === paper) setState({ paper: null, saved: `${paper.name} · ${paper.mime}` });
          const sentence = `Saved ${paper.name} for ${employeeName}.`;
          await onSaved?.(sentence);
          return sentence;
        },
        (error) => {
          if (getState().paper === paper) {
            return parseApiError(error, 'The document was not saved. The file is still selected.');
          }
          const reason = parseApiError(error, 'Choose the file again.');
          return `${writeFailureTitle(error, 'Not saved')}: ${paper.name} for ${employeeName}. ${reason}`;
        },
      );
    },
  };
}
