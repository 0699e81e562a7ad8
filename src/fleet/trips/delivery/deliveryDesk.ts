import { createLatestGate } from '@/core/actions/latestGate';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isRefusedSubmission, isUnknownSaveStatus, newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { askChoice } from '@/platform/dialogs';
import type { ChosenDocument } from '@/platform/documentPicker';

import {
  type DeliveryEvidence,
  type ProofDraft,
  proofBody,
  quantityProblem,
  readDeliveryEvidence,
} from './deliveryProof';

const UPLOAD_TIMEOUT_MS = 120_000;

export const NO_FILE = 'Choose a PNG, JPG, or PDF.';
const NO_FILE_YET = 'The proof is saved, but its file did not arrive. Save again to send the file.';

export interface SavedProof {
  readonly isSaved: boolean;
  readonly message: string;
}

/** The proofs of one route: reads them, and saves new ones without ever saving one twice. */
export interface DeliveryDesk {
  read(): Promise<readonly DeliveryEvidence[]>;
  /** Fails with no error: what went wrong is its message. */
  save(draft: ProofDraft, chooseFile: (() => Promise<ChosenDocument | null>) | null): Promise<SavedProof>;
}

/** A proof on its way: what was sent of the form, its record once that is known, and the file that didn't arrive. */
interface OpenProof {
  readonly form: string;
  readonly receiver: string;
  readonly key: string;
  /** The records that the route had before this one. */
  readonly before: ReadonlySet<string>;
  readonly id: string;
  readonly file: ChosenDocument | null;
}

/** By route. They outlive the panels, which are gone while their cards are out of sight. */
const openProofs = new Map<string, OpenProof>();

export function createDeliveryDesk(token: string, routeId: string): DeliveryDesk {
  const path = apiPath`/delivery-evidence/${routeId}`;
  const reading = createLatestGate();
  let records: readonly DeliveryEvidence[] | null = null;

  async function read(): Promise<readonly DeliveryEvidence[]> {
    const pass = reading.enter();
    const answer = readDeliveryEvidence(await fetchAuthedResource(path, token));
    if (pass.current || !records) records = answer;
    return records;
  }

  /** After a lost answer: can it be told what became of the write? */
  const isRead = () =>
    read().then(
      () => true,
      () => false,
    );
  const hasFile = (id: string) => records?.some((proof) => proof.id === id && proof.files.length > 0) ?? false;
  const findRecord = ({ id: savedId, before, receiver }: OpenProof) =>
    records?.find(({ id, recipientName }) => (savedId ? id === savedId : !before.has(id) && recipientName === receiver))
      ?.id ?? '';

  /** The proof that an earlier press left unfinished, as the server has it now. */
  async function findEarlier(): Promise<OpenProof | null> {
    const open = openProofs.get(path);
    if (!open) return null;
    await read();
    const id = findRecord(open);
    return open.id && !id ? null : { ...open, id };
  }

  async function create(proof: OpenProof, body: JsonRecord): Promise<string> {
    openProofs.set(path, proof);
    try {
      const options = { idempotencyKey: proof.key, sentOnce: true };
      const reply = await mutateAuthedResource('POST', path, token, body, options);
      return isJsonRecord(reply) ? fieldText(reply.id) : '';
    } catch (error) {
      if (isRefusedSubmission(error)) openProofs.delete(path);
      const isFound = isUnknownSaveStatus(error) && (await isRead());
      const id = isFound ? findRecord(proof) : '';
      if (!id) throw error;
      return id;
    }
  }

  async function upload(proof: OpenProof, file: ChosenDocument): Promise<void> {
    openProofs.set(path, proof);
    if (!proof.id) throw new Error(NO_FILE_YET);
    if (hasFile(proof.id)) return;
    const form = new FormData();
    file.addTo(form, 'attachment');
    try {
      await mutateAuthedResource('POST', apiPath`/delivery-evidence/${routeId}/${proof.id}/files`, token, form, {
        timeoutMs: UPLOAD_TIMEOUT_MS,
      });
    } catch (error) {
      // A file that was refused gives way to another one.
      if (isRefusedSubmission(error)) openProofs.set(path, { ...proof, file: null });
      if (!isUnknownSaveStatus(error) || !(await isRead())) throw error;
      if (!hasFile(proof.id)) throw new Error(NO_FILE_YET);
    }
  }

  return {
    read,
    async save(draft, chooseFile) {
      const problem = quantityProblem(draft);
      if (problem) return { isSaved: false, message: problem };
      const form = JSON.stringify(proofBody(draft, chooseFile !== null, new Date(0)));
      const open = openProofs.get(path);
      const isSame = open?.form === form;
      try {
        const file = (isSame && open.file) || (await chooseFile?.()) || null;
        if (chooseFile && !file) return { isSaved: false, message: NO_FILE };
        let earlier = await findEarlier();
        if (earlier?.id && !isSame) {
          const wish = await askAboutSaved(earlier.receiver, file !== null && !hasFile(earlier.id));
          if (wish === 'nothing') return { isSaved: false, message: '' };
          if (wish === 'another') earlier = null;
        }
        const before = earlier?.before ?? new Set((records ?? (await read())).map(({ id }) => id));
        const key = earlier?.key ?? newRequestKey();
        let proof: OpenProof = { form, receiver: draft.receiver.trim(), key, before, id: earlier?.id ?? '', file };
        if (!proof.id) proof = { ...proof, id: await create(proof, proofBody(draft, file !== null)) };
        if (file) await upload(proof, file);
      } catch (error) {
        return { isSaved: false, message: parseApiError(error, 'Could not save delivery evidence.') };
      }
      openProofs.delete(path);
      return { isSaved: true, message: '' };
    },
  };
}

/** The form says something else than the record that an earlier press has left, and records can't be changed. */
function askAboutSaved(receiver: string, takesFile: boolean): Promise<'nothing' | 'file' | 'another'> {
  const state = takesFile ? 'saved already, only its file is missing' : 'saved already';
  return askChoice(
    'Proof of delivery',
    `The proof with the receiver ${receiver} is ${state}. What it says can't be changed. Is this another delivery?`,
    [
      { label: 'Cancel', value: 'nothing', tone: 'cancel' },
      ...(takesFile ? [{ label: 'Add the file to it', value: 'file' } as const] : []),
      { label: 'Save another proof', value: 'another' },
    ],
  );
}
