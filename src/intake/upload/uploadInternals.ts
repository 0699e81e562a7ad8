import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel } from '@/core/view-models/viewModel';

import { type DocumentReview, type OpenRoutes, type ReviewDirectory, readDirectory } from './documentReview';
import { EMPTY_ENTRY, type ReviewEntry } from './reviewEdit';

export const REVIEWS = '/document-reviews';
/** Key in `busy` for uploading, reviewing and posting, so that only one of them runs at a time. */
export const DOCUMENT = 'document';

export interface UploadState {
  readonly directory: Loaded<ReviewDirectory>;
  readonly review: DocumentReview | null;
  readonly entry: ReviewEntry;
  /** The user tried to continue without choosing an accounting action. */
  readonly lacksAction: boolean;
  /** The open routes of the chosen truck. Null if no truck is chosen. */
  readonly routes: Loaded<OpenRoutes> | null;
  /** What the server has reviewed. This is what will be posted, even if the user has typed something else since. */
  readonly summedUp: ReviewEntry | null;
  /** The server has reviewed exactly what is in the form now. */
  readonly isReviewed: boolean;
  /** Earlier payments that the server considers similar to this one. */
  readonly similar: readonly string[];
  /** The user has said that this is a different payment. */
  readonly isDifferent: boolean;
  readonly told: ShownMessage;
}

export const NO_DOCUMENT: Omit<UploadState, 'directory'> = {
  review: null,
  entry: EMPTY_ENTRY,
  lacksAction: false,
  routes: null,
  summedUp: null,
  isReviewed: false,
  similar: [],
  isDifferent: false,
  told: NO_MESSAGE,
};

/** State and helpers that all parts of the upload view model use. */
export type UploadInternals = ReturnType<typeof createUploadInternals>;

export function createUploadInternals(token: string) {
  const viewModel = createViewModel<UploadState>({ ...NO_DOCUMENT, directory: LOADING }, (text, isError) =>
    viewModel.store.setState({ told: { text, isError } }),
  );
  autoLoadField(viewModel, 'directory', {
    dependsOn: [`${REVIEWS}/directory`],
    load: async () => readDirectory(await fetchAuthedResource(`${REVIEWS}/directory`, token)),
    failure: "Couldn't load the banks, suppliers and trucks to choose from.",
  });

  /** Call this for changes by the user. The server then has to review the amounts again. */
  function change(part: Partial<ReviewEntry>): void {
    viewModel.store.setState(({ entry, lacksAction }) => ({
      entry: { ...entry, ...part },
      lacksAction: lacksAction && !part.action,
      isReviewed: false,
      isDifferent: false,
      similar: [],
      told: NO_MESSAGE,
    }));
  }

  return { token, viewModel, change };
}

/** Only posting moves money. If the answer to anything else was lost, the user can simply try again. */
export function lostAnswerMessage(error: unknown): string | undefined {
  return isUnclearWriteError(error) ? 'The connection dropped, and no money has moved. Try again.' : undefined;
}
