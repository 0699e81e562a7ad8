import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, isNoValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { pictureStore } from '@/platform/pictureStore';

import { MAX_PAGE_CHARACTERS } from './cropDocumentPage';
import { isReceiptKind, TRIP_DOCUMENT_KINDS, type TripDocumentKind } from './tripDocumentKinds';
import {
  changeTripPage,
  deleteTripPages,
  getRouteDocuments,
  saveEvidenceId,
  type TripDocumentPage,
  updateRouteDocuments,
} from './tripPages';

const RECORD_TIMEOUT_MS = 60_000;
const PAGE_TIMEOUT_MS = 90_000;
/** The office has closed the route, given it to another driver, or deleted it. */
const TAKEN_NO_MORE = [403, 404, 410, 422];

/** The office accepts no pages for this route. The message is the office's own, and may be empty. */
class PagesRefused extends Error {}

/** Loads the office's records for the route. Throws `PagesRefused` if the office accepts no more pages. */
async function readEvidence(token: string, routeId: string): Promise<readonly JsonRecord[]> {
  const reply = await fetchAuthedResource(apiPath`/delivery-evidence/${routeId}`, token).catch((error: unknown) => {
    const isRefused = error instanceof ApiRequestError && TAKEN_NO_MORE.includes(error.status ?? 0);
    throw isRefused ? new PagesRefused(parseApiError(error, '')) : error;
  });
  if (!isJsonRecord(reply)) return readRecords(reply);
  if (isJsonRecord(reply.upload) && isNoValue(reply.upload.allowed)) {
    throw new PagesRefused(fieldText(reply.upload.message));
  }
  return readRecords(reply.items);
}

/** Asks whether the office still accepts pages for this route. A closed trip may still need its papers. */
export async function checkUploadAllowed(token: string, routeId: string): Promise<void> {
  try {
    await readEvidence(token, routeId);
    updateRouteDocuments(routeId, { refusal: null });
  } catch (error) {
    if (error instanceof PagesRefused) updateRouteDocuments(routeId, { refusal: error.message });
  }
}

interface Upload {
  readonly token: string;
  readonly routeId: string;
  /** For each kind of receipt, the id of the expense it belongs to. */
  readonly expenses: Readonly<Partial<Record<TripDocumentKind, string>>>;
  readonly t: DriverText;
}

/** Uploads the pages that are on the phone. They stay there until the office has received all pages of their kind. */
export async function uploadTripPages(upload: Upload): Promise<void> {
  const { routeId, t } = upload;
  const { draft, isUploading } = getRouteDocuments(routeId);
  if (isUploading || draft.pages.length === 0) return;
  const tell = (text: string, isError = false) => updateRouteDocuments(routeId, { message: { text, isError } });
  updateRouteDocuments(routeId, { isUploading: true, confirmed: 0 });
  tell(
    t(
      'Inatuma… Hili si ombi la pesa. Kurasa zinabaki kwenye simu hii hadi ofisi izipokee.',
      'Uploading… this does not create an expense or payment. Pages stay on this phone until the server confirms.',
    ),
  );
  try {
    let confirmed = 0;
    for (const kind of TRIP_DOCUMENT_KINDS) {
      const pages = draft.pages.filter((page) => page.kind === kind);
      if (pages.length === 0) continue;
      await send(upload, kind, pages);
      confirmed += pages.length;
      updateRouteDocuments(routeId, { confirmed });
    }
    updateRouteDocuments(routeId, { refusal: null });
    const waiting = getRouteDocuments(routeId).draft.pages.length;
    tell(
      waiting > 0
        ? t(
            `Kurasa zilizofika ofisini: ${confirmed}. Kurasa mpya ambazo bado zipo kwenye simu hii: ${waiting}. Zitume pia.`,
            `Pages uploaded to this trip: ${confirmed}. New pages still on this phone: ${waiting}. Upload them too.`,
          )
        : t(
            'Ofisi imepokea kurasa zote. Hakuna ombi la pesa lililotumwa.',
            `Uploaded ${confirmed} page(s) to this trip. No expense or payment was created.`,
          ),
    );
  } catch (error) {
    if (error instanceof PagesRefused) {
      updateRouteDocuments(routeId, { refusal: error.message });
      tell('');
    } else {
      // Retrying is safe, even if the last page has arrived: the office counts it only once.
      const own = [
        'Baadhi ya kurasa hazijafika ofisini. Bado zipo kwenye simu hii. Ukipata mtandao, zitume tena.',
        "Some pages haven't reached the office. They are still on this phone. When you have a connection, upload them again.",
      ] as const;
      tell(formatRequestFailure(error, t, own), true);
    }
  } finally {
    updateRouteDocuments(routeId, { isUploading: false, progress: '' });
  }
}

async function send(
  { token, routeId, expenses, t }: Upload,
  kind: TripDocumentKind,
  pages: readonly TripDocumentPage[],
): Promise<void> {
  const items = await readEvidence(token, routeId);
  const known = chooseRecord(items, kind, getRouteDocuments(routeId).draft.evidenceIds[kind]);
  const missing = pages.filter(({ sentTo }) => !known || sentTo !== known);
  // All photos are read first, so that a damaged one is noticed before anything is sent.
  const contents = new Map<TripDocumentPage, string>();
  for (const page of missing) contents.set(page, await contentOf(page, t));

  const evidenceId = known || (await createRecord(token, routeId, kind, expenses[kind] ?? ''));
  await saveEvidenceId(routeId, kind, evidenceId);
  const { pages: all } = getRouteDocuments(routeId).draft;
  for (const [index, page] of pages.entries()) {
    const content = contents.get(page);
    if (!content) continue;
    const place = all.findIndex(({ picture }) => picture === page.picture) + 1;
    updateRouteDocuments(routeId, {
      progress: t(`Inatuma ukurasa ${place} kati ya ${all.length}`, `Uploading page ${place} of ${all.length}`),
    });
    const body = { filename: `${kind}-${index + 1}.jpg`, mime: 'image/jpeg', content_base64: content };
    await changeTripPage(routeId, page.picture, { isUnclear: true });
    try {
      await mutateAuthedResource('POST', apiPath`/delivery-evidence/${routeId}/${evidenceId}/files-json`, token, body, {
        // Made from the page itself, because its number changes when another page is removed.
        idempotencyKey: `${evidenceId}:${page.picture.slice(-24)}`,
        timeoutMs: PAGE_TIMEOUT_MS,
      });
    } catch (error) {
      if (isClearRefusal(error) && !page.isUnclear) await changeTripPage(routeId, page.picture, { isUnclear: false });
      throw error;
    }
    await changeTripPage(routeId, page.picture, { sentTo: evidenceId });
  }
  await deleteTripPages(routeId, pages, kind);
}

/**
 * Finds the office's record for this kind of paper. An empty one is used too, because the answer to its creation may
 * have been lost.
 */
function chooseRecord(items: readonly JsonRecord[], kind: TripDocumentKind, begun: string | undefined): string {
  if (begun && items.some(({ id }) => fieldText(id) === begun)) return begun;
  const empty = items.find(
    ({ id, files, documentKind }) =>
      fieldText(id) !== '' &&
      (!Array.isArray(files) || files.length === 0) &&
      ['', kind].includes(fieldText(documentKind)),
  );
  return fieldText(empty?.id);
}

async function contentOf({ picture }: TripDocumentPage, t: DriverText): Promise<string> {
  const content = (await pictureStore.read(picture)) ?? '';
  if (content.length < 32) {
    throw new Error(
      t(
        'Picha moja haifunguki. Iondoe, kisha upige tena.',
        'The saved photo could not be read. Scan again. The draft is still listed here.',
      ),
    );
  }
  if (content.length > MAX_PAGE_CHARACTERS) {
    throw new Error(
      t(
        'Picha moja ni kubwa mno kutumwa. Iondoe, kisha upige tena kwa karibu.',
        'This photo is still too large after compression. Retake closer or with less detail. The draft stays on this phone.',
      ),
    );
  }
  return content;
}

async function createRecord(
  token: string,
  routeId: string,
  kind: TripDocumentKind,
  expenseId: string,
): Promise<string> {
  const isNote = !isReceiptKind(kind);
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
