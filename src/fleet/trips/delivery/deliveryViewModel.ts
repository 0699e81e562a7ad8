import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { type SaveOnceResult, saveOnce } from '@/core/http/saveOnce';
import { isRefusedSubmission, isUnknownSaveStatus } from '@/core/http/submissionKey';
import type { SendOnceOptions } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { showChoiceDialog } from '@/platform/dialogs';
import type { PickedDocument } from '@/platform/documentPicker';

import {
  buildDeliveryProofBody,
  type DeliveryEvidence,
  type DeliveryProofDraft,
  readDeliveryEvidence,
  validateDeliveryQuantities,
} from './deliveryProof';

const UPLOAD_TIMEOUT_MS = 120_000;

const NO_FILE = 'Choose a PNG, JPG, or PDF.';
const NO_FILE_YET = "The proof is saved, but its file hasn't arrived. Save again to send the file.";

export interface DeliveryProofSaveResult {
  readonly isSaved: boolean;
  readonly message: string;
}

/** Loads the proofs of delivery for one route and saves new ones, but never the same one twice. */
export interface DeliveryViewModel {
  read(): Promise<readonly DeliveryEvidence[]>;
  /** Never rejects. If saving failed, `message` says why. */
  save(
    draft: DeliveryProofDraft,
    chooseFile: (() => Promise<PickedDocument | null>) | null,
  ): Promise<DeliveryProofSaveResult>;
}

/**
 * A proof whose file hasn't arrived yet. `form` is what the user typed, and `id` is empty until the proof itself is
 * saved.
 */
interface MissingFile {
  readonly form: string;
  readonly receiver: string;
  readonly id: string;
  /** Null if the server refused the file: the user chooses another one. */
  readonly file: PickedDocument | null;
}

/** Kept outside the panels, which are removed when their cards are out of sight. */
const missingFiles = new Map<string, MissingFile>();

export function createDeliveryViewModel(token: string, routeId: string): DeliveryViewModel {
  const path = apiPath`/delivery-evidence/${routeId}`;
  const reading = createLatestRequestGuard();
  let records: readonly DeliveryEvidence[] | null = null;

  async function read(): Promise<readonly DeliveryEvidence[]> {
    const pass = reading.enter();
    const answer = readDeliveryEvidence(await fetchAuthedResource(path, token));
    if (pass.current || !records) records = answer;
    return records;
  }

  const hasFile = (id: string) => records?.some((proof) => proof.id === id && proof.files.length > 0) ?? false;

  /** Saves the proof only once. May return an earlier proof instead, whose content can be different. */
  async function store(draft: DeliveryProofDraft, withFile: boolean): Promise<SaveOnceResult<DeliveryEvidence>> {
    if (!records) await read();
    const { deliveredAt, ...content } = buildDeliveryProofBody(draft, withFile);
    const submission = {
      path,
      content,
      title: `Proof of delivery · ${draft.receiver.trim()}`,
      form: path,
      send: (once: SendOnceOptions) => mutateAuthedResource('POST', path, token, { ...content, deliveredAt }, once),
    };
    return saveOnce<DeliveryEvidence>(token, submission, {
      findSimilar: ({ recipientName }) => records?.filter((proof) => proof.recipientName === recipientName) ?? [],
      readId: ({ id }) => id,
      reload: read,
    });
  }

  /** The proof that an earlier press saved without its file, if the server still has it. */
  async function findUnfinished(): Promise<MissingFile | null> {
    const missing = missingFiles.get(path);
    if (!missing?.id) return null;
    await read();
    return records?.some(({ id }) => id === missing.id) ? missing : null;
  }

  /** The id of the proof for this form, saved first if necessary. Null if the user cancels. */
  async function findOrStore(draft: DeliveryProofDraft, form: string, withFile: boolean): Promise<string | null> {
    const ask = (receiver: string, id: string) => askAboutSaved(receiver, withFile && !hasFile(id));
    const unfinished = await findUnfinished();
    if (unfinished) {
      const { id, receiver } = unfinished;
      const wish = unfinished.form === form ? 'file' : await ask(receiver, id);
      if (wish !== 'another') return wish === 'file' ? id : null;
    }
    const stored = await store(draft, withFile);
    if (stored.status === 'stored' || stored.isAsSent) return idOf(stored);
    const wish = await ask(stored.row?.recipientName ?? draft.receiver.trim(), idOf(stored));
    if (wish !== 'another') return wish === 'file' ? idOf(stored) : null;
    return idOf(await store(draft, withFile));
  }

  async function upload(id: string, file: PickedDocument): Promise<void> {
    if (!id) throw new Error(NO_FILE_YET);
    if (hasFile(id)) return;
    const form = new FormData();
    file.addTo(form, 'attachment');
    try {
      await mutateAuthedResource('POST', apiPath`/delivery-evidence/${routeId}/${id}/files`, token, form, {
        timeoutMs: UPLOAD_TIMEOUT_MS,
      });
    } catch (error) {
      const missing = missingFiles.get(path);
      if (missing && isRefusedSubmission(error)) missingFiles.set(path, { ...missing, file: null });
      const isRead = isUnknownSaveStatus(error) && (await read().then(Boolean, () => false));
      if (!isRead) throw error;
      if (!hasFile(id)) throw new Error(NO_FILE_YET);
    }
  }

  return {
    read,
    async save(draft, chooseFile) {
      const problem = validateDeliveryQuantities(draft);
      if (problem) return { isSaved: false, message: problem };
      const withFile = chooseFile !== null;
      const form = JSON.stringify(buildDeliveryProofBody(draft, withFile, new Date(0)));
      const receiver = draft.receiver.trim();
      const before = missingFiles.get(path);
      try {
        const file = (before?.form === form && before.file) || (await chooseFile?.()) || null;
        if (withFile && !file) return { isSaved: false, message: NO_FILE };
        // If the answer gets lost, the next press sends the same file.
        if (file && !before?.id) missingFiles.set(path, { form, receiver, id: '', file });
        const id = await findOrStore(draft, form, withFile);
        if (id === null) return { isSaved: false, message: '' };
        if (file) {
          missingFiles.set(path, { form, receiver, id, file });
          await upload(id, file);
        }
      } catch (error) {
        return { isSaved: false, message: parseApiError(error, 'Could not save delivery evidence.') };
      }
      missingFiles.delete(path);
      return { isSaved: true, message: '' };
    },
  };
}

function idOf(stored: SaveOnceResult<DeliveryEvidence>): string {
  if (stored.status === 'found') return stored.row?.id ?? '';
  return isJsonRecord(stored.answer) ? fieldText(stored.answer.id) : '';
}

/** Asks what to do if the form differs from the proof that an earlier press saved. A saved proof can't be changed. */
function askAboutSaved(receiver: string, takesFile: boolean): Promise<'nothing' | 'file' | 'another'> {
  const state = takesFile ? 'already saved, but its file is missing' : 'already saved';
  return showChoiceDialog(
    'Proof of delivery',
    `A proof with the receiver ${receiver} is ${state}. A saved proof can't be changed. Is this another delivery?`,
    [
      { label: 'Cancel', value: 'nothing', tone: 'cancel' },
      ...(takesFile ? [{ label: 'Add file to saved proof', value: 'file' } as const] : []),
      { label: 'Save another proof', value: 'another' },
    ],
  );
}
