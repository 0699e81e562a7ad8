/*
 * Loads the loading-wait locations and saves new ones from a small draft. A save works from one
 * snapshot of the draft: it sends the record, checks what was stored against the draft's name, and
 * only then empties the name and rate.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import {
  buildLoadingWaitBody,
  type LoadingWaitDraft,
  type LoadingWaitLocation,
  readLoadingWaitLocation,
} from './driverPayRates';
import { normalizeLocationName } from './locationSearch';
import { requireSavedValuesMatch, saveNewRecordOnce } from './saveNewRecordOnce';

interface LoadingWaitState {
  readonly places: Loaded<readonly LoadingWaitLocation[]>;
  readonly draft: LoadingWaitDraft;
}

export interface WaitLocationsViewModel extends ViewModel<LoadingWaitState> {
  change(part: Partial<LoadingWaitDraft>): void;
  save(): Promise<void>;
}

const PATH = '/mileage/loading-wait/locations';

export function createWaitLocationsViewModel(token: string, onMessage: ShowHrMessage): WaitLocationsViewModel {
  const first: LoadingWaitState = { places: LOADING, draft: { name: '', rate: '', from: '' } };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = viewModel.store;
  const read = autoLoadField<LoadingWaitState, 'places'>(viewModel, 'places', {
    dependsOn: [PATH],
    load: async () => readRecords(await fetchAuthedResource(PATH, token)).map(readLoadingWaitLocation),
    failure: 'Loading-wait locations could not be loaded.',
  });
  return {
    ...viewModel,
    // Builds a new draft object on each change, which the identity check in save relies on.
    change: (part) => setState(({ draft }) => ({ draft: { ...draft, ...part } })),
    async save() {
      const { draft } = getState();
      await viewModel.runAction(
        'save',
        async () => {
          // The body is built inside the action and before anything is sent, so an error while
          // building it ends the save with the draft untouched.
          const stored = await saveNewRecordOnce<LoadingWaitLocation>(token, {
            path: PATH,
            body: buildLoadingWaitBody(draft),
            form: `loading wait ${normalizeLocationName(draft.name)}`,
            title: draft.name,
            rows: () => getState().places.value ?? [],
            read,
            // Both name and rate must agree: a stored Tunduma at 30000 is not taken for a new
            // Tunduma at 50000. The rates are compared strictly, without converting between text
            // and number.
            isAlike: ({ name, rate }, sent) =>
              normalizeLocationName(name) === normalizeLocationName(fieldText(sent.location_name)) &&
              rate === sent.daily_rate,
          });
          // Comes before the draft is cleared, so the typed values are still there if this check
          // throws.
          requireSavedValuesMatch(stored, draft.name);
          // Any edit during the request has replaced the draft object, and then nothing is
          // cleared. The start date stays for the next location.
          if (getState().draft === draft) setState({ draft: { ...draft, name: '', rate: '' } });
          return 'Loading-wait location stored. Overstay was not changed.';
        },
        'Loading-wait location was not saved.',
      );
    },
  };
}
