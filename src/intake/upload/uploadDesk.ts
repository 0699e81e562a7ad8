import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { outcomeWords } from '@/core/http/outcomeWords';
import { closeSubmission, openSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { type ChosenDocument, documentPicker } from '@/platform/documentPicker';
import { fileStore } from '@/platform/fileStore';
import { refusedFields } from '@/ui/keyboard/refusedFields';
import type { Choice } from '@/ui/typeahead/pickedChoice';

import {
  type DocumentReview,
  type OpenRoutes,
  type ReviewDirectory,
  readDirectory,
  readDocumentReview,
  readOpenRoutes,
  readRefusal,
} from './documentReview';
import { documentReviewEdit, EMPTY_ENTRY, entryForUpload, isComplete, NOBODY, type ReviewEntry } from './reviewEdit';

export const REVIEWS = '/document-reviews';
const postPath = ({ id }: DocumentReview) => apiPath`/document-reviews/${id}/post`;

interface UploadState {
  readonly directory: Loaded<ReviewDirectory>;
  readonly review: DocumentReview | null;
  readonly entry: ReviewEntry;
  /** It was to be sent before anybody had chosen how to post it. */
  readonly lacksAction: boolean;
  /** Of the chosen truck; null without one. */
  readonly routes: Loaded<OpenRoutes> | null;
  /** The server has summed up what the entry, as it stands, will move. */
  readonly isReviewed: boolean;
  /** Payments that the server takes for this one. */
  readonly similar: readonly string[];
  /** The user has said that it is another payment. */
  readonly isDifferent: boolean;
  readonly told: Told;
}

export interface UploadDesk extends Desk<UploadState> {
  change(change: Partial<ReviewEntry>): void;
  chooseTruck(truck: Choice): void;
  /** Of the chosen truck, after a failure. */
  readRoutesAgain(): void;
  upload(): Promise<void>;
  /** Has the amounts reviewed, and once they are, posts them. */
  confirmAndPost(isDifferent: boolean): void;
  startAnother(): void;
}

/** What is being worked on: an upload takes the place of what a review would be about. */
export const DOCUMENT = 'document';
export const UPLOAD = 'upload';
export const POST = 'post';

const SIMILAR = 'A similar payment already exists. Post this file only if it is a different payment.';
const CHOOSE_ONE = 'Choose one PDF, JPG, JPEG, or PNG.';

/** Finance uploads a document, sees what it will move, and posts it once. */
export function createUploadDesk(token: string): UploadDesk {
  const first = {
    review: null,
    entry: EMPTY_ENTRY,
    lacksAction: false,
    routes: null,
    isReviewed: false,
    similar: [],
    isDifferent: false,
    told: NOTHING_TOLD,
  };
  const desk = createDesk<UploadState>({ ...first, directory: LOADING }, (text, isError) =>
    store.setState({ told: { text, isError } }),
  );
  const { store } = desk;
  const asked = createLatestGate();
  /** The entry that the server has summed up: posting moves this one, whatever was typed since. */
  let summedUp: ReviewEntry | null = null;
  readInto(desk, 'directory', {
    of: [`${REVIEWS}/directory`],
    ask: async () => readDirectory(await fetchAuthedResource(`${REVIEWS}/directory`, token)),
    failure: 'The records to choose from could not be loaded.',
  });

  /** Only what the user changes asks for another review. */
  function change(part: Partial<ReviewEntry>): void {
    store.setState(({ entry, lacksAction }) => ({
      entry: { ...entry, ...part },
      lacksAction: lacksAction && !part.action,
      isReviewed: false,
      isDifferent: false,
      similar: [],
      told: NOTHING_TOLD,
    }));
  }

  async function readRoutes(truckId: string): Promise<void> {
    const pass = asked.enter();
    store.setState({ routes: truckId ? LOADING : null });
    if (!truckId) return;
    try {
      const reply = await fetchAuthedResource(apiPath`/document-reviews/trucks/${truckId}/open-routes`, token);
      if (pass.current) store.setState({ routes: ready(readOpenRoutes(reply)) });
    } catch (error) {
      const message = parseApiError(error, 'Could not look up open routes.');
      if (pass.current) store.setState({ routes: failed(LOADING, message) });
    }
  }

  async function send(file: ChosenDocument, mime: string): Promise<string> {
    const { entry: before } = store.getState();
    try {
      const form = new FormData();
      file.addTo(form, 'file', mime);
      const review = readDocumentReview(await mutateAuthedResource('POST', REVIEWS, token, form));
      summedUp = null;
      store.setState(({ entry }) => ({
        review,
        entry: entryForUpload(entry, review, before),
        isReviewed: false,
        isDifferent: false,
        similar: [],
      }));
      return '';
    } finally {
      // The phone's picker has made a copy.
      await fileStore.removeCopy(file.uri).catch(() => {});
    }
  }

  async function reviewAmounts(review: DocumentReview, isDifferent: boolean): Promise<string> {
    const { entry } = store.getState();
    const edit = documentReviewEdit(entry, review);
    const path = apiPath`/document-reviews/${review.id}`;
    await mutateAuthedResource('PATCH', path, token, { action_type: entry.action, edited: edit });
    const body = { action_type: entry.action, confirmed: edit };
    const reply = await mutateAuthedResource(
      'POST',
      `${path}/confirm`,
      token,
      isDifferent ? { ...body, acknowledge_soft_duplicate: true } : body,
    );
    summedUp = entry;
    store.setState((state) => {
      const isReviewed = state.entry === entry;
      return { review: readDocumentReview(reply), isReviewed, isDifferent: isReviewed && isDifferent, similar: [] };
    });
    return 'Nothing has moved. Check the amounts below, then Confirm & Post.';
  }

  async function post(review: DocumentReview, isDifferent: boolean): Promise<string> {
    const outcome = await submitOnce(token, {
      path: postPath(review),
      content: { acknowledge_soft_duplicate: isDifferent },
      title: `The document ${review.fileName}`,
      form: `document-review ${review.id}`,
      judge: () => 'booked',
    });
    if (outcome.status === 'refused' && outcome.error) throw outcome.error;
    if (outcome.status !== 'booked') throw new Error(outcomeWords(outcome, 'The document was not posted.').join('. '));
    lock(readDocumentReview(outcome.answer));
    return 'Posted. The original file and financial fields are now read-only.';
  }

  /** It is in the books, as it was summed up. */
  function lock(review: DocumentReview): void {
    store.setState(({ entry }) => ({
      review: { ...review, isLocked: true },
      entry: summedUp ?? entry,
      similar: [],
    }));
  }

  function failureWords(error: unknown, review: DocumentReview, sent: ReviewEntry): string {
    const refusal = readRefusal(error);
    if (refusal?.code === 'soft_duplicate') {
      // They say nothing of what was typed meanwhile.
      if (store.getState().entry === sent) store.setState({ similar: refusal.similar });
      return SIMILAR;
    }
    if (refusal) {
      lock(review);
      // An earlier try without an answer has come to its end.
      for (const { key, path } of openSubmissions()) if (path === postPath(review)) void closeSubmission(key);
      return `This file was already posted as ${refusal.transactionId}. It was not posted again.`;
    }
    return parseApiError(error, 'The document was not posted.');
  }

  return {
    ...desk,
    change,

    chooseTruck(truck) {
      const isOther = truck.id !== store.getState().entry.truck.id;
      change(isOther ? { truck, route: NOBODY } : { truck });
      if (isOther) void readRoutes(truck.id);
    },

    readRoutesAgain: () => void readRoutes(store.getState().entry.truck.id),

    async upload() {
      // Some browsers never tell that the chooser was closed: nothing waits for it.
      const file = await documentPicker.choose(TYPES, { name: 'document', mime: '' });
      if (!file) return;
      const mime = sentType(file);
      if (!mime) return store.setState({ told: { text: CHOOSE_ONE, isError: true } });
      await desk.press(
        DOCUMENT,
        () => send(file, mime),
        (error) => lostWords(error) ?? parseApiError(error, 'The document was not uploaded.'),
        UPLOAD,
      );
    },

    confirmAndPost(isDifferent) {
      const { review, entry, isReviewed } = store.getState();
      if (!review || review.isLocked) return;
      if (!isComplete(entry)) {
        store.setState({ lacksAction: !entry.action, told: NOTHING_TOLD });
        return refusedFields.tell();
      }
      const acknowledged = isDifferent || store.getState().isDifferent;
      void desk.press(
        DOCUMENT,
        () => (isReviewed ? post(review, acknowledged) : reviewAmounts(review, acknowledged)),
        (error) => (isReviewed ? undefined : lostWords(error)) ?? failureWords(error, review, entry),
        POST,
      );
    },

    startAnother() {
      asked.close();
      summedUp = null;
      store.setState(first);
    },
  };
}

/** Only posting moves money: whatever else had no answer can simply be done again. */
function lostWords(error: unknown): string | undefined {
  return isUnclearWriteError(error) ? 'No answer came, and nothing has moved. Try again.' : undefined;
}

const TYPES = ['application/pdf', 'image/jpeg', 'image/png'];

/** Where the device doesn't know a file's type, its name tells it; empty for a file that isn't taken. */
function sentType({ name, mime }: ChosenDocument): string {
  if (TYPES.includes(mime)) return mime;
  const ending = /\.(pdf|png|jpe?g)$/i.exec(name)?.[1]?.toLowerCase();
  if (!ending) return '';
  return ending === 'pdf' ? 'application/pdf' : ending === 'png' ? 'image/png' : 'image/jpeg';
}
