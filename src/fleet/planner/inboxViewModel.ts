import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { postOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';
import { documentPicker } from '@/platform/documentPicker';

import {
  type Classification,
  confirmBody,
  MOST_FILES,
  type PlannerInboxDocument,
  paymentReminderBody,
  readInboxDocument,
  uploadedText,
} from './inboxDocuments';
import { noticeWriter, type PlannerNotice, plannerFailure } from './plannerNotice';

export interface InboxState {
  readonly documents: Loaded<readonly PlannerInboxDocument[]>;
  /** The labels that the user has typed above the list. They apply to every document that is confirmed. */
  readonly typed: Classification;
}

export interface InboxViewModel extends ViewModel<InboxState> {
  upload(): Promise<void>;
  confirm(document: PlannerInboxDocument): Promise<void>;
  remindToPay(document: PlannerInboxDocument): Promise<void>;
  archive(document: PlannerInboxDocument): Promise<void>;
}

/** Key in `busy` during an upload. Actions on a document use the document's id. */
export const UPLOAD = 'upload';

const INBOX = '/planner/inbox';
const UPLOAD_TIMEOUT_MS = 120_000;

export function createInboxViewModel(token: string, notice: PlannerNotice): InboxViewModel {
  const first: InboxState = { documents: LOADING, typed: { fromLabel: '', toLabel: '' } };
  const viewModel = createViewModel(first, noticeWriter(notice));
  const { getState, setState } = viewModel.store;

  autoLoadField(viewModel, 'documents', {
    dependsOn: [INBOX],
    load: async () => documentsOf(await fetchAuthedResource(INBOX, token)).map(readInboxDocument),
    failure: plannerFailure,
  });

  return {
    ...viewModel,

    async upload() {
      await viewModel.runAction(
        UPLOAD,
        async () => {
          const chosen = await documentPicker.chooseSeveral(['application/pdf', 'image/*']);
          const files = chosen.slice(0, MOST_FILES);
          if (files.length === 0) return undefined;
          const form = new FormData();
          form.append('visibility', 'private');
          for (const file of files) file.addTo(form, 'files');
          const reply = await mutateAuthedResource('POST', INBOX, token, form, { timeoutMs: UPLOAD_TIMEOUT_MS });
          const duplicates = documentsOf(reply).filter(({ possibleDuplicateOf }) => fieldText(possibleDuplicateOf));
          return uploadedText(files.length, duplicates.length, chosen.length - files.length);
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
          const body = confirmBody(document, getState().typed);
          await mutateAuthedResource('POST', apiPath`/planner/inbox/${document.id}/confirm`, token, body);
          return 'Classification confirmed. This is a suggestion memory only. No payment, expense, or balance was posted.';
        },
        plannerFailure,
      );
    },

    async remindToPay(document) {
      await viewModel.runAction(
        document.id,
        async () => {
          await postOnce(token, '/planner/tasks', paymentReminderBody(document));
          return 'Payment reminder linked to the document. No payment was posted.';
        },
        plannerFailure,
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
        plannerFailure,
      );
    },
  };
}

function documentsOf(reply: unknown): readonly JsonRecord[] {
  return isJsonRecord(reply) ? recordsIn(reply.documents) : [];
}
