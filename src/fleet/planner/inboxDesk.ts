import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal, isRefusedSubmission, newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { documentPicker } from '@/platform/documentPicker';

import {
  type Classification,
  confirmBody,
  type DocumentMemoryRule,
  MOST_FILES,
  type PlannerInboxDocument,
  paymentReminderBody,
  readInboxDocument,
  readMemoryRule,
  uploadedText,
} from './inboxDocuments';
import { type PlannerPresses, plannerFailure } from './plannerPresses';

export interface InboxState {
  readonly documents: Loaded<readonly PlannerInboxDocument[]>;
  readonly rules: Loaded<readonly DocumentMemoryRule[]>;
  /** Serves every document that is confirmed. */
  readonly typed: Classification;
}

export interface InboxDesk {
  readonly store: StoreApi<InboxState>;
  loadDocuments(): Promise<void>;
  loadRules(): Promise<void>;
  upload(): Promise<void>;
  confirm(document: PlannerInboxDocument): Promise<void>;
  remindToPay(document: PlannerInboxDocument): Promise<void>;
  archive(document: PlannerInboxDocument): Promise<void>;
  disable(rule: DocumentMemoryRule): Promise<void>;
}

/** The press on the upload button, among those on documents. */
export const UPLOAD = 'upload';

const INBOX = '/planner/inbox';
const MEMORY = '/planner/memory';
const UPLOAD_TIMEOUT_MS = 120_000;

export function createInboxDesk(token: string, presses: PlannerPresses): InboxDesk {
  const store = createStore<InboxState>(() => ({
    documents: LOADING,
    rules: LOADING,
    typed: { fromLabel: '', toLabel: '' },
  }));
  const { getState, setState } = store;
  const documentsGate = createLatestGate();
  const rulesGate = createLatestGate();
  /** Of reminders whose answer was lost, by document: sent again, each is the same one. */
  const reminderKeys = new Map<string, string>();

  async function readDocuments(): Promise<void> {
    const pass = documentsGate.enter();
    try {
      const reply = await fetchAuthedResource(INBOX, token);
      if (pass.current) setState({ documents: ready(documentsOf(reply).map(readInboxDocument)) });
    } catch (error) {
      if (!pass.current) return;
      setState({ documents: failed(getState().documents, plannerFailure(error)) });
      throw error;
    }
  }

  async function readRules(): Promise<void> {
    const pass = rulesGate.enter();
    try {
      const reply = await fetchAuthedResource(MEMORY, token);
      if (pass.current) setState({ rules: ready(recordsIn(reply).map(readMemoryRule)) });
    } catch (error) {
      if (!pass.current) return;
      setState({ rules: failed(getState().rules, plannerFailure(error)) });
      throw error;
    }
  }

  /** What the server may have done although no answer came then shows in the list. */
  async function act(path: string, body: JsonRecord, readAgain: () => Promise<void>): Promise<void> {
    try {
      await mutateAuthedResource('POST', path, token, body);
    } catch (error) {
      if (!isClearRefusal(error)) await readAgain().catch(() => {});
      throw error;
    }
  }

  return {
    store,
    loadDocuments: () => readDocuments().catch(presses.tellFailure),
    loadRules: () => readRules().catch(presses.tellFailure),

    upload: () =>
      presses.run(UPLOAD, async () => {
        const chosen = await documentPicker.chooseSeveral(['application/pdf', 'image/*']);
        const files = chosen.slice(0, MOST_FILES);
        if (files.length === 0) return;
        const form = new FormData();
        form.append('visibility', 'private');
        for (const file of files) file.addTo(form, 'files');
        let reply: unknown;
        try {
          reply = await mutateAuthedResource('POST', INBOX, token, form, { timeoutMs: UPLOAD_TIMEOUT_MS });
        } catch (error) {
          if (isClearRefusal(error)) return showAlert('Upload needs retry', parseApiError(error, 'Request failed'));
          await readDocuments().catch(() => {});
          throw new Error(
            'It is not known whether the files were stored. Look at the list before you send them again.',
          );
        }
        const duplicates = documentsOf(reply).filter(({ possibleDuplicateOf }) => fieldText(possibleDuplicateOf));
        const leftOut = chosen.length - files.length;
        await presses.tellDone(uploadedText(files.length, duplicates.length, leftOut), readDocuments);
      }),

    confirm: (document) =>
      presses.run(document.id, async () => {
        await act(
          apiPath`/planner/inbox/${document.id}/confirm`,
          confirmBody(document, getState().typed),
          readDocuments,
        );
        const done =
          'Classification confirmed. This is a suggestion memory only. No payment, expense, or balance was posted.';
        await presses.tellDone(done, readDocuments);
      }),

    remindToPay: (document) =>
      presses.run(document.id, async () => {
        const { id } = document;
        const idempotencyKey = reminderKeys.get(id) ?? newRequestKey();
        reminderKeys.set(id, idempotencyKey);
        try {
          const options = { idempotencyKey, sentOnce: true };
          await mutateAuthedResource('POST', '/planner/tasks', token, paymentReminderBody(document), options);
        } catch (error) {
          if (isRefusedSubmission(error)) reminderKeys.delete(id);
          throw error;
        }
        reminderKeys.delete(id);
        presses.tell('Payment reminder linked to the document. No payment was posted.');
      }),

    archive: ({ id }) =>
      presses.run(id, async () => {
        await act(apiPath`/planner/inbox/${id}/archive`, {}, readDocuments);
        const { value } = getState().documents;
        if (value) setState({ documents: ready(value.filter((other) => other.id !== id)) });
        await readDocuments();
      }),

    disable: ({ id }) =>
      presses.run(id, async () => {
        await act(apiPath`/planner/memory/${id}/disable`, {}, readRules);
        const { value } = getState().rules;
        if (value)
          setState({ rules: ready(value.map((rule) => (rule.id === id ? { ...rule, enabled: false } : rule))) });
        await readRules();
      }),
  };
}

function documentsOf(reply: unknown): readonly JsonRecord[] {
  return isJsonRecord(reply) ? recordsIn(reply.documents) : [];
}
