import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';
import { readTruckDocument, type TruckDocument } from '@/records/trucks/truckDocument';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { type DocumentMasters, NO_MASTERS, readMasters } from './documentMasters';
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
  /** Null where the server has no summary: what is missing is then worked out here. */
  readonly compliance: Loaded<TruckDocumentCompliance | null>;
  readonly filter: TruckDocumentFilter;
  /** Narrows what is missing to one requirement. */
  readonly requirementKey: string;
  readonly search: string;
  /** Chosen for a renewal of many. */
  readonly selected: ReadonlySet<string>;
  readonly tiramisResults: readonly DocumentBatchResult[];
  readonly history: {
    readonly documentId: string;
    readonly entries: Loaded<readonly TruckDocumentHistoryEntry[]>;
  } | null;
}

/** What is worked on while papers are checked, and while one is deleted or requirements are ignored. */
export const CHECK = 'check';
export const CHANGE = 'change';

export interface DocumentsDesk extends Desk<DocumentsState> {
  readonly token: string;
  /** The one truck whose page this is; empty for the fleet. */
  readonly truckId: string;
  /** Its plate, also while the trucks aren't read. */
  readonly truckLabel: string;
  readDocuments(): Promise<Loaded<readonly TruckDocument[]>>;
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
  const first: DocumentsState = {
    ...NO_MASTERS,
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
  const desk = createDesk(first);
  const { getState, setState } = desk.store;
  const historyGate = createLatestGate();

  readMasters(desk, token);
  const readDocuments = readInto(desk, 'documents', {
    of: [DOCUMENTS],
    async ask() {
      const url = truckId ? `${DOCUMENTS}?truck_id=${encodeURIComponent(truckId)}` : DOCUMENTS;
      return normalizeApiListResponse(await fetchAuthedResource(url, token)).map(readTruckDocument);
    },
    failure: 'Could not load truck documents.',
  });
  readInto(desk, 'compliance', {
    of: [DOCUMENTS],
    async ask() {
      const reply = await fetchAuthedResource(`${DOCUMENTS}/compliance`, token).catch(() => null);
      return isJsonRecord(reply) ? readCompliance(reply) : null;
    },
  });

  async function readIgnores(): Promise<void> {
    const reply = await fetchAuthedResource(IGNORES, token).catch(() => []);
    const keys = normalizeApiListResponse(reply)
      .map((row) => [fieldText(row.truck_id), fieldText(row.document_type_id)] as const)
      .filter((ids) => ids.every(Boolean))
      .map((ids) => missingIgnoreKey(...ids));
    setState(({ ignored }) => ({ ignored: new Set([...ignored, ...keys]) }));
  }

  async function ignore(row: MissingDocumentsRow, types: readonly NamedMaster[], fallback: string): Promise<void> {
    const send = async ({ id }: NamedMaster) => {
      await mutateAuthedResource('POST', IGNORES, token, { truck_id: row.truck.id, document_type_id: id });
      setState(({ ignored }) => ({ ignored: new Set(ignored).add(missingIgnoreKey(row.truck.id, id)) }));
    };
    await desk.press(CHANGE, async () => {
      const refused = (await Promise.allSettled(types.map(send))).find(({ status }) => status === 'rejected');
      if (refused?.status === 'rejected') throw refused.reason;
    }, ['Ignore failed', fallback]);
  }

  return {
    ...desk,
    token,
    truckId,
    truckLabel,
    readDocuments,

    load() {
      void readIgnores();
      return desk.load();
    },

    setFilter(next, requirementKey = getState().requirementKey) {
      setState({ filter: next, requirementKey, selected: new Set() });
    },

    async checkInTiramis(documentIds) {
      if (documentIds.length === 0) {
        return showAlert('Check now', 'Select one or more insurance documents first.');
      }
      await desk.press(CHECK, async () => {
        setState({ tiramisResults: [] });
        const body = { document_ids: documentIds };
        const reply = await mutateAuthedResource('POST', `${DOCUMENTS}/tiramis-check`, token, body);
        setState({ tiramisResults: readBatchResults(reply) });
      }, ['TIRAMIS check', 'Could not check cover notes.']);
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
      await desk.press(CHANGE, async () => {
        await mutateAuthedResource('DELETE', apiPath`/trucks/documents/${owner}/${id}`, token, {});
      }, ['Delete failed', 'Could not delete.']);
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
}
