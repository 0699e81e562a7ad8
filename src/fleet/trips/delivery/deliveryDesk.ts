import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isRefusedSubmission, isUnknownSaveStatus, newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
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

/** A proof on its way: what the form said, its record once that exists, and the file that didn't arrive. */
interface OpenProof {
  readonly form: string;
  readonly key: string;
  readonly id: string;
  readonly file: ChosenDocument | null;
}

export function createDeliveryDesk(token: string, routeId: string): DeliveryDesk {
  const path = apiPath`/delivery-evidence/${routeId}`;
  let known: ReadonlySet<string> = new Set();
  let open: OpenProof | null = null;

  async function read(): Promise<readonly DeliveryEvidence[]> {
    const proofs = readDeliveryEvidence(await fetchAuthedResource(path, token));
    known = new Set(proofs.map(({ id }) => id));
    return proofs;
  }

  /** After a lost answer: the record that has come since, of the same receiver. */
  async function findSaved({ receiver }: ProofDraft): Promise<string> {
    const before = known;
    const proofs = await read().catch(() => []);
    return proofs.find(({ id, recipientName }) => !before.has(id) && recipientName === receiver.trim())?.id ?? '';
  }

  async function create(draft: ProofDraft, key: string, withFile: boolean): Promise<string> {
    try {
      const options = { idempotencyKey: key, sentOnce: true };
      const reply = await mutateAuthedResource('POST', path, token, proofBody(draft, withFile), options);
      return isJsonRecord(reply) ? fieldText(reply.id) : '';
    } catch (error) {
      const id = isUnknownSaveStatus(error) ? await findSaved(draft) : '';
      if (!id) throw error;
      return id;
    }
  }

  async function upload(id: string, file: ChosenDocument): Promise<void> {
    const form = new FormData();
    file.addTo(form, 'attachment');
    try {
      await mutateAuthedResource('POST', apiPath`/delivery-evidence/${routeId}/${id}/files`, token, form, {
        timeoutMs: UPLOAD_TIMEOUT_MS,
      });
    } catch (error) {
      const proofs = isUnknownSaveStatus(error) ? await read().catch(() => []) : [];
      if (!proofs.some((proof) => proof.id === id && proof.files.length > 0)) throw error;
    }
  }

  return {
    read,
    async save(draft, chooseFile) {
      const problem = quantityProblem(draft);
      if (problem) return { isSaved: false, message: problem };
      const form = JSON.stringify([{ ...draft, message: '' }, chooseFile !== null]);
      const earlier = open?.form === form ? open : null;
      const file = earlier?.file ?? (await chooseFile?.()) ?? null;
      if (chooseFile && !file) return { isSaved: false, message: NO_FILE };
      let proof = { form, key: earlier?.key ?? newRequestKey(), id: earlier?.id ?? '', file };
      open = proof;
      try {
        if (!proof.id) proof = { ...proof, id: await create(draft, proof.key, file !== null) };
        open = proof;
        if (file && !proof.id) throw new Error('The proof is saved, but its file could not be attached.');
        if (file) await upload(proof.id, file);
      } catch (error) {
        // A file that was refused gives way to another one; a proof that was refused is made anew.
        if (isRefusedSubmission(error)) open = proof.id ? { ...proof, file: null } : null;
        return { isSaved: false, message: parseApiError(error, 'Could not save delivery evidence.') };
      }
      open = null;
      return { isSaved: true, message: '' };
    },
  };
}
