import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';
import { readTruckDocument, type TruckDocument } from '@/records/trucks/truckDocument';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { INITIAL_MASTER_LISTS, loadDocumentMasterLists } from './documentMasterLists';
import {
  type DocumentMasterEntry,
  type MissingDocumentsRow,
  readDocumentCompliance,
  readDocumentHistoryEntry,
  type TruckDocumentHistoryEntry,
} from './documentRules';
import { CHANGING_DOCUMENTS, CHECKING_DOCUMENTS, type DocumentsState } from './documentsState';
import { createMissingDocumentActions } from './missingDocumentActions';
import { readDocumentBatchResults } from './renewals';

export interface DocumentsViewModel extends ViewModel<DocumentsState> {
  readonly token: string;
  /** The truck, if this is a truck's own page. Empty for the whole fleet. */
  readonly truckId: string;
  /** Plate of the truck in `truckId`. It is available before the trucks have loaded. */
  readonly truckLabel: string;
  readDocuments(): Promise<Loaded<readonly TruckDocument[]>>;
  setFilter(filter: TruckDocumentFilter, requirementKey?: string): void;
  checkInTiramis(documentIds: readonly string[]): Promise<void>;
  ignoreMissing(row: MissingDocumentsRow, type: DocumentMasterEntry): Promise<void>;
  ignoreAllMissing(row: MissingDocumentsRow): Promise<void>;
  deleteDocument(document: TruckDocument): Promise<void>;
  loadHistory(documentId: string): Promise<void>;
}

const DOCUMENTS = '/trucks/documents';

export function createDocumentsViewModel(
  token: string,
  truckId: string,
  filter: TruckDocumentFilter,
  truckLabel: string,
): DocumentsViewModel {
  const first: DocumentsState = {
    ...INITIAL_MASTER_LISTS,
    documents: LOADING,
    ignored: new Set(),
    compliance: LOADING,
    filter,
    requirementKey: '',
    search: '',
    selected: new Set(),
    tiramisResults: [],
    history: null,
  };
  const viewModel = createViewModel(first);
  const { getState, setState } = viewModel.store;
  const historyGate = createLatestRequestGuard();

  const { readIgnores, ignoreMissing, ignoreAllMissing } = createMissingDocumentActions(token, viewModel);

  loadDocumentMasterLists(viewModel, token);
  const readDocuments = autoLoadField(viewModel, 'documents', {
    dependsOn: [DOCUMENTS],
    async load() {
      const url = truckId ? `${DOCUMENTS}?truck_id=${encodeURIComponent(truckId)}` : DOCUMENTS;
      return normalizeApiListResponse(await fetchAuthedResource(url, token)).map(readTruckDocument);
    },
    failure: 'Could not load truck documents.',
  });
  autoLoadField(viewModel, 'compliance', {
    dependsOn: [DOCUMENTS],
    async load() {
      const reply = await fetchAuthedResource(`${DOCUMENTS}/compliance`, token).catch(() => null);
      return isJsonRecord(reply) ? readDocumentCompliance(reply) : null;
    },
  });

  return {
    ...viewModel,
    token,
    truckId,
    truckLabel,
    readDocuments,
    ignoreMissing,
    ignoreAllMissing,

    load() {
      void readIgnores();
      return viewModel.load();
    },

    setFilter(next, requirementKey = getState().requirementKey) {
      setState({ filter: next, requirementKey, selected: new Set() });
    },

    async checkInTiramis(documentIds) {
      if (documentIds.length === 0) {
        return showAlert('Check now', 'Select one or more insurance documents first.');
      }
      await viewModel.runAction(CHECKING_DOCUMENTS, async () => {
        setState({ tiramisResults: [] });
        const body = { document_ids: documentIds };
        const reply = await mutateAuthedResource('POST', `${DOCUMENTS}/tiramis-check`, token, body);
        setState({ tiramisResults: readDocumentBatchResults(reply) });
      }, ['TIRAMIS check', 'Could not check cover notes.']);
    },

    async deleteDocument({ id, truckId: owner, typeName }) {
      const options = { confirmText: 'Delete', destructive: true };
      if (!(await confirmAction('Delete document?', typeName || 'document', options))) return;
      await viewModel.runAction(CHANGING_DOCUMENTS, async () => {
        await mutateAuthedResource('DELETE', apiPath`/trucks/documents/${owner}/${id}`, token, {});
      }, ['Delete failed', 'Could not delete.']);
    },

    async loadHistory(documentId) {
      const pass = historyGate.enter();
      setState({ history: { documentId, entries: LOADING } });
      let entries: Loaded<readonly TruckDocumentHistoryEntry[]>;
      try {
        const reply = await fetchAuthedResource(apiPath`/trucks/documents/history/${documentId}`, token);
        entries = ready(normalizeApiListResponse(reply).map(readDocumentHistoryEntry));
      } catch (error) {
        entries = failed(LOADING, parseApiError(error));
      }
      if (pass.current) setState({ history: { documentId, entries } });
    },
  };
}
