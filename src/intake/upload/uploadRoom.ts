import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isUnclearWriteError } from '@/core/http/unclearWrite';

import { type DocumentReview, type OpenRoutes, type ReviewDirectory, readDirectory } from './documentReview';
import { EMPTY_ENTRY, type ReviewEntry } from './reviewEdit';

export const REVIEWS = '/document-reviews';
/** What is being worked on: an upload takes the place of what a review would be about. */
export const DOCUMENT = 'document';

export interface UploadState {
  readonly directory: Loaded<ReviewDirectory>;
  readonly review: DocumentReview | null;
  readonly entry: ReviewEntry;
  /** It was to be sent before anybody had chosen how to post it. */
  readonly lacksAction: boolean;
  /** Of the chosen truck; null without one. */
  readonly routes: Loaded<OpenRoutes> | null;
  /** The entry that the server has summed up: posting moves this one, whatever was typed since. */
  readonly summedUp: ReviewEntry | null;
  /** The server has summed up what the entry, as it stands, will move. */
  readonly isReviewed: boolean;
  /** Payments that the server takes for this one. */
  readonly similar: readonly string[];
  /** The user has said that it is another payment. */
  readonly isDifferent: boolean;
  readonly told: Told;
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
  told: NOTHING_TOLD,
};

/** What all parts of the desk work with. */
export type UploadRoom = ReturnType<typeof createUploadRoom>;

export function createUploadRoom(token: string) {
  const desk = createDesk<UploadState>({ ...NO_DOCUMENT, directory: LOADING }, (text, isError) =>
    desk.store.setState({ told: { text, isError } }),
  );
  readInto(desk, 'directory', {
    of: [`${REVIEWS}/directory`],
    ask: async () => readDirectory(await fetchAuthedResource(`${REVIEWS}/directory`, token)),
    failure: 'The records to choose from could not be loaded.',
  });

  /** Only what the user changes asks for another review. */
  function change(part: Partial<ReviewEntry>): void {
    desk.store.setState(({ entry, lacksAction }) => ({
      entry: { ...entry, ...part },
      lacksAction: lacksAction && !part.action,
      isReviewed: false,
      isDifferent: false,
      similar: [],
      told: NOTHING_TOLD,
    }));
  }

  return { token, desk, change };
}

/** Only posting moves money: whatever else had no answer can simply be done again. */
export function lostWords(error: unknown): string | undefined {
  return isUnclearWriteError(error) ? 'No answer came, and nothing has moved. Try again.' : undefined;
}
