import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { postOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';
import { documentPicker } from '@/platform/documentPicker';

import {
  buildDocumentConfirmationBody,
  buildPaymentReminderBody,
  type DocumentClassification,
  documentsUploadedMessage,
  MAX_UPLOAD_FILES,
  type PlannerInboxDocument,
  readInboxDocument,
} from './inboxDocuments';
import { createPlannerNoticeSetter, type PlannerNoticeStore, plannerErrorMessage } from './plannerNoticeStore';

export interface DocumentInboxState {
  readonly documents: Loaded<readonly PlannerInboxDocument[]>;
  /** The labels that the user has typed above the list. They apply to every document that is confirmed. */
  readonly typed: DocumentClassification;
}

export interface DocumentInboxViewModel extends ViewModel<DocumentInboxState> {
  upload(): Promise<void>;
  confirm(document: PlannerInboxDocument): Promise<void>;
  remindToPay(document: PlannerInboxDocument): Promise<void>;
  archive(document: PlannerInboxDocument): Promise<void>;
}

/** Key in `busy` during an upload. Actions on a document use the document's id. */
export const UPLOAD_BUSY_KEY = 'upload';

const INBOX = '/planner/inbox';
const UPLOAD_TIMEOUT_MS = 120_000;

export function createDocumentInboxViewModel(token: string, notice: PlannerNoticeStore): DocumentInboxViewModel {
  const first: DocumentInboxState = { documents: LOADING, typed: { fromLabel: '', toLabel: '' } };
  const viewModel = createViewModel(first, createPlannerNoticeSetter(notice));
  const { getState, setState } = viewModel.store;

  autoLoadField(viewModel, 'documents', {
    dependsOn: [INBOX],
    load: async () => documentsOf(await fetchAuthedResource(INBOX, token)).map(readInboxDocument),
    failure: plannerErrorMessage,
  });

  return {
    ...viewModel,

    async upload() {
      await viewModel.runAction(
        UPLOAD_BUSY_KEY,
        async () => {
          const chosen = await documentPicker.chooseSeveral(['application/pdf', 'image/*']);
          const files = chosen.slice(0, MAX_UPLOAD_FILES);
          if (files.length === 0) return undefined;
          const form = new FormData();
          form.append('visibility', 'private');
          for (const file of files) file.addTo(form, 'files');
          const reply = await mutateAuthedResource('POST', INBOX, token, form, { timeoutMs: UPLOAD_TIMEOUT_MS });
          const duplicates = documentsOf(reply).filter(({ possibleDuplicateOf }) => fieldText(possibleDuplicateOf));
          return documentsUploadedMessage(files.length, duplicates.length, chosen.length - files.length);
        },
        (error) => {
          if (!isClearRefusal(error)) {
            return "The connection dropped, so we don't know if the files were saved. Check the list before you upload them again.";
          }
          void showAlert('Upload needs retry', parseApiError(error, 'Request failed'));
          return undefined;
        },
      );
    },

    async confirm(document) {
      await viewModel.runAction(
        document.id,
        async () => {
          const body = buildDocumentConfirmationBody(document, getState().typed);
          await mutateAuthedResource('POST', apiPath`/planner/inbox/${document.id}/confirm`, token, body);
          return 'Classification confirmed. This is a suggestion memory only. No payment, expense, or balance was posted.';
        },
        plannerErrorMessage,
      );
    },

    async remindToPay(document) {
      await viewModel.runAction(
        document.id,
        async () => {
          await postOnce(token, '/planner/tasks', buildPaymentReminderBody(document));
          return 'Payment reminder linked to the document. No payment was posted.';
        },
        plannerErrorMessage,
      );
    },

    async archive({ id }) {
      await viewModel.runAction(
        id,
        async () => {
          await mutateAuthedResource('POST', apiPath`/planner/inbox/${id}/archive`, token, {});
          const { value } = getState().documents;
          if (value) setState({ documents: ready(value.filter((other) => other.id !== id)) });
        },
        plannerErrorMessage,
      );
    },
  };
}

function documentsOf(reply: unknown): readonly JsonRecord[] {
  return isJsonRecord(reply) ? readRecords(reply.documents) : [];
}
