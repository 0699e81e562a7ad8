import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText } from '@/core/json/jsonRecord';
import type { ViewModel } from '@/core/view-models/viewModel';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { type DocumentMasterEntry, type MissingDocumentsRow, missingIgnoreKey } from './documentRules';
import { CHANGING_DOCUMENTS, type DocumentsState } from './documentsState';

const IGNORES = '/trucks/documents/missing-ignores';

/** Users can ignore a missing document, so that it is no longer reported. */
export function createMissingDocumentActions(token: string, viewModel: ViewModel<DocumentsState>) {
  const { setState } = viewModel.store;

  async function readIgnores(): Promise<void> {
    const reply = await fetchAuthedResource(IGNORES, token).catch(() => []);
    const keys = normalizeApiListResponse(reply)
      .map((row) => [fieldText(row.truck_id), fieldText(row.document_type_id)] as const)
      .filter((ids) => ids.every(Boolean))
      .map((ids) => missingIgnoreKey(...ids));
    setState(({ ignored }) => ({ ignored: new Set([...ignored, ...keys]) }));
  }

  async function ignore(
    row: MissingDocumentsRow,
    types: readonly DocumentMasterEntry[],
    fallback: string,
  ): Promise<void> {
    const send = async ({ id }: DocumentMasterEntry) => {
      await mutateAuthedResource('POST', IGNORES, token, { truck_id: row.truck.id, document_type_id: id });
      setState(({ ignored }) => ({ ignored: new Set(ignored).add(missingIgnoreKey(row.truck.id, id)) }));
    };
    await viewModel.runAction(CHANGING_DOCUMENTS, async () => {
      const refused = (await Promise.allSettled(types.map(send))).find(({ status }) => status === 'rejected');
      if (refused?.status === 'rejected') throw refused.reason;
    }, ['Ignore failed', fallback]);
  }

  return {
    readIgnores,

    async ignoreMissing(row: MissingDocumentsRow, type: DocumentMasterEntry): Promise<void> {
      const question = `Stop showing "${type.label}" as missing for truck ${row.label}? You can add the document later if needed.`;
      if (await confirmAction('Ignore this requirement?', question, { confirmText: 'Ignore' })) {
        await ignore(row, [type], 'Could not save ignore.');
      }
    },

    async ignoreAllMissing(row: MissingDocumentsRow): Promise<void> {
      const count = row.missing.length;
      const question = `Stop showing all ${count} missing document type${count === 1 ? '' : 's'} for ${row.label}?`;
      const options = { confirmText: 'Ignore all', destructive: true };
      if (await confirmAction('Ignore all requirements for this truck?', question, options)) {
        await ignore(row, row.missing, 'Could not ignore all document types.');
      }
    },
  };
}
