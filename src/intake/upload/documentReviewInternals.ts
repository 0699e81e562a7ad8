import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel } from '@/core/view-models/viewModel';

import { type DocumentReview, type PostingChoices, readPostingChoices, type TruckOpenRoutes } from './documentReview';
import { type DocumentReviewDraft, EMPTY_REVIEW_DRAFT } from './documentReviewDraft';

export const DOCUMENT_REVIEWS_PATH = '/document-reviews';
/** Key in `busy` for uploading, reviewing and posting, so that only one of them runs at a time. */
export const DOCUMENT_REVIEW_BUSY_KEY = 'document';

export interface DocumentReviewState {
  readonly directory: Loaded<PostingChoices>;
  readonly review: DocumentReview | null;
  readonly entry: DocumentReviewDraft;
  /** The user tried to continue without choosing an accounting action. */
  readonly lacksAction: boolean;
  /** The open routes of the chosen truck. Null if no truck is chosen. */
  readonly routes: Loaded<TruckOpenRoutes> | null;
  /** What the server has reviewed. This is what will be posted, even if the user has typed something else since. */
  readonly summedUp: DocumentReviewDraft | null;
  /** The server has reviewed exactly what is in the form now. */
  readonly isReviewed: boolean;
  /** Earlier payments that the server considers similar to this one. */
  readonly similar: readonly string[];
  /** The user has said that this is a different payment. */
  readonly isDifferent: boolean;
  readonly message: ShownMessage;
}

export const INITIAL_REVIEW_STATE: Omit<DocumentReviewState, 'directory'> = {
  review: null,
  entry: EMPTY_REVIEW_DRAFT,
  lacksAction: false,
  routes: null,
  summedUp: null,
  isReviewed: false,
  similar: [],
  isDifferent: false,
  message: NO_MESSAGE,
};

/** State and helpers that all parts of the upload view model use. */
export type DocumentReviewInternals = ReturnType<typeof createDocumentReviewInternals>;

export function createDocumentReviewInternals(token: string) {
  const viewModel = createViewModel<DocumentReviewState>(
    { ...INITIAL_REVIEW_STATE, directory: LOADING },
    (text, isError) => viewModel.store.setState({ message: { text, isError } }),
  );
  autoLoadField(viewModel, 'directory', {
    dependsOn: [`${DOCUMENT_REVIEWS_PATH}/directory`],
    load: async () => readPostingChoices(await fetchAuthedResource(`${DOCUMENT_REVIEWS_PATH}/directory`, token)),
    failure: "Couldn't load the banks, suppliers and trucks to choose from.",
  });

  /** Call this for changes by the user. The server then has to review the amounts again. */
  function change(part: Partial<DocumentReviewDraft>): void {
    viewModel.store.setState(({ entry, lacksAction }) => ({
      entry: { ...entry, ...part },
      lacksAction: lacksAction && !part.action,
      isReviewed: false,
      isDifferent: false,
      similar: [],
      message: NO_MESSAGE,
    }));
  }

  return { token, viewModel, change };
}

/** Only posting moves money. If the answer to anything else was lost, the user can simply try again. */
export function noMoneyMovedMessage(error: unknown): string | undefined {
  return isUnconfirmedWriteError(error) ? 'The connection dropped, and no money has moved. Try again.' : undefined;
}
