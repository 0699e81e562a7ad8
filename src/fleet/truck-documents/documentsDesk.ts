import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { createFollowedReads, type FollowedReads } from '@/core/server-calls/followReads';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';
import { readTruckDocument, type TruckDocument } from '@/records/trucks/truckDocument';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { type DocumentMasters, loadDocumentMasters, loadDocumentTrucks, NO_MASTERS } from './documentMasters';
import {
  type MissingDocumentsRow,
  missingIgnoreKey,
  type NamedMaster,
  readCompliance,
  readHistoryEntry,
  type TruckDocumentCompliance,
  type TruckDocumentHistoryEntry,
} from './documentRules';
import { type DocumentBatchResult, readBatchResults } from './renewals';

export interface DocumentsState extends DocumentMasters {
  readonly documents: Loaded<readonly TruckDocument[]>;
  readonly ignored: ReadonlySet<string>;
  /** Null where the server has no summary. */
  readonly compliance: TruckDocumentCompliance | null;
  readonly isComplianceAsked: boolean;
  readonly filter: TruckDocumentFilter;
  /** Narrows what is missing to one requirement. */
  readonly requirementKey: string;
  readonly search: string;
  /** Chosen for a renewal of many. */
  readonly selected: ReadonlySet<string>;
  readonly tiramisResults: readonly DocumentBatchResult[];
  readonly isChecking: boolean;
  /** Requirements are being ignored, or a document deleted. */
  readonly isChanging: boolean;
  readonly history: {
    readonly documentId: string;
    readonly entries: Loaded<readonly TruckDocumentHistoryEntry[]>;
  } | null;
}

export interface DocumentsDesk {
  readonly token: string;
  /** The one truck whose page this is; empty for the fleet. */
  readonly truckId: string;
  /** Its plate, also while the trucks aren't read. */
  readonly truckLabel: string;
  readonly store: StoreApi<DocumentsState>;
  load(): void;
  /** False when the list isn't the server's own of now. */
  readDocuments(): Promise<boolean>;
  /** What may have changed since: the papers and the trucks. */
  readAgain(): Promise<void>;
  readonly followed: FollowedReads;
  setFilter(filter: TruckDocumentFilter, requirementKey?: string): void;
  checkInTiramis(documentIds: readonly string[]): Promise<void>;
  ignoreMissing(row: MissingDocumentsRow, type: NamedMaster): Promise<void>;
  ignoreAllMissing(row: MissingDocumentsRow): Promise<void>;
  deleteDocument(document: TruckDocument): Promise<void>;
  loadHistory(documentId: string): Promise<void>;
}

const DOCUMENTS = '/trucks/documents';
const IGNORES = `${DOCUMENTS}/missing-ignores`;

export function createDocumentsDesk(
  token: string,
  truckId: string,
  filter: TruckDocumentFilter,
  truckLabel: string,
): DocumentsDesk {
  const store = createStore<DocumentsState>(() => ({
    ...NO_MASTERS,
    documents: LOADING,
    ignored: new Set(),
    compliance: null,
    isComplianceAsked: false,
    filter,
    requirementKey: '',
    search: '',
    selected: new Set(),
    tiramisResults: [],
    isChecking: false,
    isChanging: false,
    history: null,
  }));
  const { getState, setState } = store;
  const followed = createFollowedReads(
    () => [DOCUMENTS, '/trucks'],
    () => void desk.readAgain(),
  );
  const documentsGate = createLatestGate();
  const historyGate = createLatestGate();

  async function readDocuments(): Promise<boolean> {
    const pass = documentsGate.enter();
    followed.begin();
    const url = truckId ? `${DOCUMENTS}?truck_id=${encodeURIComponent(truckId)}` : DOCUMENTS;
    try {
      const reply = await fetchAuthedResource(url, token);
      if (pass.current) setState({ documents: ready(normalizeApiListResponse(reply).map(readTruckDocument)) });
      return pass.current;
    } catch (error) {
      const message = parseApiError(error, 'Could not load truck documents.');
      if (pass.current) setState({ documents: failed(getState().documents, message) });
      return false;
    }
  }

  async function readIgnores(): Promise<void> {
    const reply = await fetchAuthedResource(IGNORES, token).catch(() => []);
    const keys = normalizeApiListResponse(reply)
      .map((row) => [fieldText(row.truck_id), fieldText(row.document_type_id)] as const)
      .filter((ids) => ids.every(Boolean))
      .map((ids) => missingIgnoreKey(...ids));
    setState(({ ignored }) => ({ ignored: new Set([...ignored, ...keys]) }));
  }

  /** Without it, what is missing is worked out here. */
  async function readSummary(): Promise<void> {
    const reply = await fetchAuthedResource(`${DOCUMENTS}/compliance`, token).catch(() => null);
    setState({ compliance: isJsonRecord(reply) ? readCompliance(reply) : null, isComplianceAsked: true });
  }

  async function whileChanging(work: () => Promise<void>): Promise<void> {
    if (getState().isChanging) return;
    setState({ isChanging: true });
    try {
      await work();
    } finally {
      setState({ isChanging: false });
    }
  }

  async function ignore(row: MissingDocumentsRow, types: readonly NamedMaster[], fallback: string): Promise<void> {
    await whileChanging(async () => {
      const sent = types.map(async ({ id }) => {
        await mutateAuthedResource('POST', IGNORES, token, { truck_id: row.truck.id, document_type_id: id });
        setState(({ ignored }) => ({ ignored: new Set(ignored).add(missingIgnoreKey(row.truck.id, id)) }));
      });
      const refused = (await Promise.allSettled(sent)).find(({ status }) => status === 'rejected');
      if (refused?.status === 'rejected') await showAlert('Ignore failed', parseApiError(refused.reason, fallback));
    });
  }

  const desk: DocumentsDesk = {
    token,
    truckId,
    truckLabel,
    store,
    readDocuments,

    load() {
      void loadDocumentMasters(token, (update) => setState(update));
      void readDocuments();
      void readIgnores();
      void readSummary();
    },

    followed,

    async readAgain() {
      await Promise.all([loadDocumentTrucks(token, (update) => setState(update)), readDocuments()]);
      await readSummary();
    },

    setFilter(next, requirementKey = getState().requirementKey) {
      setState({ filter: next, requirementKey, selected: new Set() });
    },

    async checkInTiramis(documentIds) {
      if (documentIds.length === 0) {
        return showAlert('Check now', 'Select one or more insurance documents first.');
      }
      if (getState().isChecking) return;
      setState({ isChecking: true, tiramisResults: [] });
      try {
        const body = { document_ids: documentIds };
        const reply = await mutateAuthedResource('POST', `${DOCUMENTS}/tiramis-check`, token, body);
        setState({ tiramisResults: readBatchResults(reply) });
        await readDocuments();
      } catch (error) {
        await showAlert('TIRAMIS check', parseApiError(error, 'Could not check cover notes.'));
      } finally {
        setState({ isChecking: false });
      }
    },

    async ignoreMissing(row, type) {
      const question = `Stop showing "${type.label}" as missing for truck ${row.label}? You can add the document later if needed.`;
      if (await confirmAction('Ignore this requirement?', question, { confirmText: 'Ignore' })) {
        await ignore(row, [type], 'Could not save ignore.');
      }
    },

    async ignoreAllMissing(row) {
      const count = row.missing.length;
      const question = `Stop showing all ${count} missing document type${count === 1 ? '' : 's'} for ${row.label}?`;
      const options = { confirmText: 'Ignore all', destructive: true };
      if (await confirmAction('Ignore all requirements for this truck?', question, options)) {
        await ignore(row, row.missing, 'Could not ignore all document types.');
      }
    },

    async deleteDocument({ id, truckId: owner, typeName }) {
      const options = { confirmText: 'Delete', destructive: true };
      if (!(await confirmAction('Delete document?', typeName || 'document', options))) return;
      await whileChanging(async () => {
        try {
          await mutateAuthedResource('DELETE', apiPath`/trucks/documents/${owner}/${id}`, token, {});
          await Promise.all([readDocuments(), readSummary()]);
        } catch (error) {
          if (!isClearRefusal(error)) await readDocuments();
          await showAlert('Delete failed', parseApiError(error, 'Could not delete.'));
        }
      });
    },

    async loadHistory(documentId) {
      const pass = historyGate.enter();
      setState({ history: { documentId, entries: LOADING } });
      let entries: Loaded<readonly TruckDocumentHistoryEntry[]>;
      try {
        const reply = await fetchAuthedResource(apiPath`/trucks/documents/history/${documentId}`, token);
        entries = ready(normalizeApiListResponse(reply).map(readHistoryEntry));
      } catch (error) {
        entries = failed(LOADING, parseApiError(error));
      }
      if (pass.current) setState({ history: { documentId, entries } });
    },
  };
  return desk;
}
