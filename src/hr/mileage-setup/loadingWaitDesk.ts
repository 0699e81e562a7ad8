/*
 * Holds the list of loading-wait locations and the form that adds one. The list is read into the
 * store from the same path that a save posts to. A save takes the draft as it stands, hands it to
 * saveNewRecordOnce with the means to read the list again, and clears the form after the stored
 * record has been checked.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, recordsIn } from '@/core/json/jsonRecord';
import type { HrMessage } from '@/hr/shell/hrShell';

import { normalName } from './locationSearch';
import { requireAsSent, saveNewRecordOnce } from './saveNewRecordOnce';
import { type LoadingDraft, type LoadingWaitLocation, loadingBody, readLoadingPlace } from './waitingPay';

interface LoadingWaitState {
  readonly places: Loaded<readonly LoadingWaitLocation[]>;
  readonly draft: LoadingDraft;
}

export interface LoadingWaitDesk extends Desk<LoadingWaitState> {
  change(part: Partial<LoadingDraft>): void;
  save(): Promise<void>;
}

const PATH = '/mileage/loading-wait/locations';

export function createLoadingWaitDesk(token: string, onMessage: HrMessage): LoadingWaitDesk {
  const first: LoadingWaitState = { places: LOADING, draft: { name: '', rate: '', from: '' } };
  const desk = createDesk(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = desk.store;
  const read = readInto<LoadingWaitState, 'places'>(desk, 'places', {
    of: [PATH],
    ask: async () => recordsIn(await fetchAuthedResource(PATH, token)).map(readLoadingPlace),
    failure: 'Loading-wait locations could not be loaded.',
  });
  return {
    ...desk,
    change: (part) => setState(({ draft }) => ({ draft: { ...draft, ...part } })),
    async save() {
      // Taken once, before any waiting, so the body, the title and the later comparison all use
      // the same draft even if the user types on.
      const { draft } = getState();
      await desk.press(
        'save',
        async () => {
          const stored = await saveNewRecordOnce<LoadingWaitLocation>(token, {
            path: PATH,
            body: loadingBody(draft),
            form: `loading wait ${normalName(draft.name)}`,
            title: draft.name,
            // A function, so that the rows are those in the store when it is called, not those
            // from before a new read.
            rows: () => getState().places.value ?? [],
            read,
            isAlike: ({ name, rate }, sent) =>
              normalName(name) === normalName(fieldText(sent.location_name)) && rate === sent.daily_rate,
          });
          // Comes before the form is cleared and the success text is returned, so a failure here
          // keeps what was typed.
          requireAsSent(stored, draft.name);
          // Each change makes a new draft object, so an equal reference means nothing was typed
          // during the save. The start day is kept for the next entry.
          if (getState().draft === draft) setState({ draft: { ...draft, name: '', rate: '' } });
          return 'Loading-wait location stored. Overstay was not changed.';
        },
        'Loading-wait location was not saved.',
      );
    },
  };
}
