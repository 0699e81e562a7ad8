import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { keptPictures } from '@/platform/keptPictures';

import { MOST_CHARACTERS } from './cutPage';
import {
  changeTripPages,
  type DocumentKind,
  documentsOf,
  removeTripPages,
  setDocuments,
  type TripDocumentPage,
} from './tripPages';

const RECORD_TIMEOUT_MS = 60_000;
const PAGE_TIMEOUT_MS = 90_000;

interface RoadStatus {
  readonly routeStatus: string;
  readonly tripStatus: string;
}

/** Why nothing can be handed in on this route; empty when it can. Its pages wait on the phone. */
export function closedRoadWords({ routeStatus, tripStatus }: RoadStatus): string {
  const isOver = (status: string) => ['closed', 'not_complete'].includes(status.toLowerCase());
  if (!isOver(routeStatus) && !isOver(tripStatus)) return '';
  const what = routeStatus.toLowerCase() === 'closed' ? 'completed route' : 'trip';
  return `Uploads are not allowed on this ${what} (route ${routeStatus || 'unknown'}, trip ${tripStatus || 'unknown'}). Open an active disposable trip.`;
}

interface Evidence {
  readonly items: readonly JsonRecord[];
  /** Why the server takes nothing; empty when it does. */
  readonly refusal: string;
}

async function readEvidence(token: string, routeId: string, noWords: string): Promise<Evidence> {
  const reply = await fetchAuthedResource(apiPath`/delivery-evidence/${routeId}`, token);
  if (!isJsonRecord(reply)) return { items: recordsIn(reply), refusal: '' };
  const upload = isJsonRecord(reply.upload) ? reply.upload : {};
  return {
    items: recordsIn(reply.items),
    refusal: upload.allowed === false ? fieldText(upload.message) || noWords : '',
  };
}

/** What the server says before anything is handed in; null when it can't be asked now. */
export async function readRefusal(token: string, routeId: string): Promise<string | null> {
  const noWords = 'Uploads are not allowed on this trip.';
  try {
    return (await readEvidence(token, routeId, noWords)).refusal;
  } catch (error) {
    return error instanceof ApiRequestError && error.status === 422 ? parseApiError(error, noWords) : null;
  }
}

interface Upload {
  readonly token: string;
  readonly routeId: string;
  /** The route's expense that the receipts belong to; empty for none. */
  readonly expenseId: string;
  /** Why the route takes nothing now; empty when it does. */
  readonly blocked: string;
}

/** Hands in the pages that lie on the phone now. Whatever fails, they stay until the office has all of them. */
export async function uploadTripPages(upload: Upload): Promise<void> {
  const { routeId, blocked } = upload;
  const { draft, isUploading } = documentsOf(routeId);
  if (isUploading || draft.pages.length === 0) return;
  const tell = (text: string, isError = false) => setDocuments(routeId, { told: { text, isError } });
  setDocuments(routeId, { isUploading: true });
  tell('Uploading… this does not create an expense or payment. Pages stay on this phone until the server confirms.');
  try {
    if (blocked) throw new Error(blocked);
    const count = await send(upload, draft.kind, draft.pages);
    setDocuments(routeId, { confirmed: count, progress: '' });
    tell(`Uploaded ${count} page(s) to this trip. No expense or payment was created.`);
  } catch (error) {
    tell(`${parseApiError(error, 'Upload failed.')} Pages stay on this phone until retry.`, true);
  } finally {
    setDocuments(routeId, { isUploading: false });
  }
}

async function send(
  { token, routeId, expenseId }: Upload,
  kind: DocumentKind,
  pages: readonly TripDocumentPage[],
): Promise<number> {
  const { items, refusal } = await readEvidence(token, routeId, 'This trip is not open for uploads.');
  if (refusal) throw new Error(refusal);
  const known = chooseRecord(items, kind, documentsOf(routeId).draft.evidenceIds[kind]);
  const missing = pages.filter(({ sentTo }) => !known || sentTo !== known);
  // All of them are read before anything is written.
  const contents = new Map<TripDocumentPage, string>();
  for (const page of missing) contents.set(page, await contentOf(page));

  const evidenceId = known || (await createRecord(token, routeId, kind, expenseId));
  await changeTripPages(routeId, (draft) => ({
    ...draft,
    evidenceIds: { ...draft.evidenceIds, [kind]: evidenceId },
  }));
  for (const [index, page] of pages.entries()) {
    const content = contents.get(page);
    if (!content) continue;
    setDocuments(routeId, { progress: `Uploading page ${index + 1} of ${pages.length} via files-json` });
    const body = { filename: `${kind}-${index + 1}.jpg`, mime: 'image/jpeg', content_base64: content };
    await mutateAuthedResource('POST', apiPath`/delivery-evidence/${routeId}/${evidenceId}/files-json`, token, body, {
      // Of the page itself: its place changes when another one is removed.
      idempotencyKey: `${evidenceId}:${page.picture.slice(-24)}`,
      timeoutMs: PAGE_TIMEOUT_MS,
    });
    await changeTripPages(routeId, (draft) => ({
      ...draft,
      pages: draft.pages.map((one) => (one.picture === page.picture ? { ...one, sentTo: evidenceId } : one)),
    }));
  }
  await removeTripPages(routeId, pages, kind);
  return pages.length;
}

/** The record that was begun, else an empty one of this kind: its own answer may have been lost. */
function chooseRecord(items: readonly JsonRecord[], kind: DocumentKind, begun: string | undefined): string {
  if (begun && items.some(({ id }) => fieldText(id) === begun)) return begun;
  const empty = items.find(
    ({ id, files, documentKind }) =>
      fieldText(id) !== '' &&
      (!Array.isArray(files) || files.length === 0) &&
      ['', kind].includes(fieldText(documentKind)),
  );
  return fieldText(empty?.id);
}

async function contentOf({ picture }: TripDocumentPage): Promise<string> {
  const content = (await keptPictures.read(picture)) ?? '';
  if (content.length < 32) {
    throw new Error('The saved photo could not be read. Scan again. The draft is still listed here.');
  }
  if (content.length > MOST_CHARACTERS) {
    throw new Error(
      'This photo is still too large after compression. Retake closer or with less detail. The draft stays on this phone.',
    );
  }
  return content;
}

async function createRecord(token: string, routeId: string, kind: DocumentKind, expenseId: string): Promise<string> {
  const isNote = kind === 'delivery_note_pod';
  const body = {
    recipientName: isNote ? 'Trip document scan' : `Receipt ${kind}`,
    acknowledgement: 'documented_alternative',
    alternativeNote: `Driver scan ${kind}. Duplicate pages stay on this trip only. No expense posted.`,
    deliveredAt: new Date().toISOString(),
    locationKind: 'unavailable',
    attachmentCount: 0,
    shortageNote: null,
    damageNote: null,
    documentKind: kind,
    receivedQuantity: isNote ? 0 : null,
    condition: isNote ? 'good' : null,
    linkedExpenseId: isNote ? null : expenseId.trim() || null,
  };
  const path = apiPath`/delivery-evidence/${routeId}`;
  const answer = await mutateAuthedResource('POST', path, token, body, { timeoutMs: RECORD_TIMEOUT_MS });
  const id = isJsonRecord(answer) ? fieldText(answer.id) : '';
  if (!id) throw new Error('Scan was not stored.');
  return id;
}
