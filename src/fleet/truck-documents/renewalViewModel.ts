import { createStore, type StoreApi } from 'zustand/vanilla';

import { isReady } from '@/core/actions/loaded';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { UNCONFIRMED_WRITE_MESSAGE } from '@/core/http/unconfirmedWrite';
import { showAlert } from '@/platform/dialogs';
import type { TruckDocument } from '@/records/trucks/truckDocument';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';

import type { DocumentsViewModel } from './documentsViewModel';
import {
  type BatchRenewalRow,
  buildRenewalItem,
  type DocumentBatchResult,
  draftFromDocumentRow,
  isRenewalSaved,
  readDocumentBatchResults,
} from './renewals';

export interface RenewalState {
  readonly isOpen: boolean;
  readonly rows: readonly BatchRenewalRow[];
  readonly results: readonly DocumentBatchResult[];
  /** The rows that were sent, but not answered yet. */
  readonly unanswered: readonly BatchRenewalRow[];
}

/** Key in `busy` while the renewals are being saved. */
export const SAVING_RENEWALS = 'renewals';

/** Renews several documents at once, without new expenses or files. */
export interface RenewalViewModel {
  readonly store: StoreApi<RenewalState>;
  /** Opens the selected ones among `documents`. */
  open(documents: readonly TruckDocument[]): void;
  change(row: BatchRenewalRow, changes: Partial<BatchRenewalRow>): void;
  remove(row: BatchRenewalRow): void;
  close(): void;
  /** Asks before typed renewals are lost. Does nothing while they are being saved. */
  leave(): Promise<void>;
  save(): Promise<void>;
}

export function createRenewalViewModel(list: DocumentsViewModel): RenewalViewModel {
  const store = createStore<RenewalState>(() => ({
    isOpen: false,
    rows: [],
    results: [],
    unanswered: [],
  }));
  const { getState, setState } = store;

  const markSent = (isSent: (row: BatchRenewalRow) => boolean) =>
    setState(({ rows }) => ({
      rows: rows.map((row) => (isSent(row) ? { ...row, isSent: true, isTyped: false } : row)),
    }));

  /**
   * If the answer was lost, only the document list shows which renewals were saved. Nothing is sent again before it has
   * loaded.
   */
  async function settleUnanswered(): Promise<void> {
    const { unanswered } = getState();
    if (unanswered.length === 0) return;
    const documents = await list.readDocuments();
    if (!isReady(documents)) throw new Error(UNCONFIRMED_WRITE_MESSAGE);
    const isStored = (row: BatchRenewalRow) => isRenewalSaved(row, documents.value);
    const stored = new Set(unanswered.filter(isStored).map(({ document }) => document.id));
    markSent(({ document }) => stored.has(document.id));
    setState({ unanswered: [] });
  }

  async function send(): Promise<undefined> {
    setState({ results: [] });
    await settleUnanswered();
    const sent = getState().rows.filter((row) => !row.isSent);
    if (sent.length === 0) return;
    setState({ unanswered: sent });
    try {
      const body = { items: sent.map(buildRenewalItem) };
      const reply = await mutateAuthedResource('POST', '/trucks/documents/batch-renew', list.token, body);
      // If the user has changed a row in the meantime, it still has to be sent.
      markSent((row) => sent.includes(row));
      setState({ results: readDocumentBatchResults(reply), unanswered: [] });
      list.store.setState({ selected: new Set() });
    } catch (error) {
      if (isClearRefusal(error)) setState({ unanswered: [] });
      else await settleUnanswered().catch(() => {});
      throw error;
    }
  }

  return {
    store,

    open(documents) {
      const { selected, trucks } = list.store.getState();
      const rows = documents
        .filter(({ id }) => selected.has(id))
        .map((document) =>
          draftFromDocumentRow(
            document,
            trucks.value?.find(({ id }) => id === document.truckId),
          ),
        );
      if (rows.length === 0) void showAlert('Review renewals', 'Select at least one document in this list.');
      else setState({ isOpen: true, rows, results: [] });
    },

    change({ document }, changes) {
      setState(({ rows }) => ({
        rows: rows.map((row) =>
          row.document.id === document.id ? { ...row, ...changes, isSent: false, isTyped: true } : row,
        ),
      }));
    },

    remove({ document }) {
      setState(({ rows }) => ({ rows: rows.filter((row) => row.document.id !== document.id) }));
      list.store.setState(({ selected }) => ({ selected: new Set([...selected].filter((id) => id !== document.id)) }));
    },

    close: () => setState({ isOpen: false }),

    async leave() {
      if (list.store.getState().busy.has(SAVING_RENEWALS)) return void refuseCloseWhileSending();
      const isTyped = getState().rows.some((row) => row.isTyped);
      if (!isTyped || (await confirmDiscard('renewals'))) setState({ isOpen: false });
    },

    async save() {
      await list.runAction(SAVING_RENEWALS, send, (error) => [
        'Batch renewal',
        parseApiError(error, 'Could not save renewals.'),
      ]);
    },
  };
}
