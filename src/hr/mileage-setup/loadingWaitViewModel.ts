/*
 * Keeps the state of the loading-wait screen: the stored locations and the draft of a new one. The
 * load function fills the list, and the same function is passed to the save so that the list can
 * be read again. Saving runs as a named action, which supplies the failure text, and ends by
 * emptying the name and the rate.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, recordsIn } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { HrMessage } from '@/hr/shell/hrShell';

import { normalName } from './locationSearch';
import { requireAsSent, saveNewRecordOnce } from './saveNewRecordOnce';
import { type LoadingDraft, type LoadingWaitLocation, loadingBody, readLoadingPlace } from './waitingPay';

interface LoadingWaitState {
  readonly places: Loaded<readonly LoadingWaitLocation[]>;
  readonly draft: LoadingDraft;
}

export interface LoadingWaitViewModel extends ViewModel<LoadingWaitState> {
  change(part: Partial<LoadingDraft>): void;
  save(): Promise<void>;
}

const PATH = '/mileage/loading-wait/locations';

export function createLoadingWaitViewModel(token: string, onMessage: HrMessage): LoadingWaitViewModel {
  const first: LoadingWaitState = { places: LOADING, draft: { name: '', rate: '', from: '' } };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = viewModel.store;
  const read = autoLoadField<LoadingWaitState, 'places'>(viewModel, 'places', {
    dependsOn: [PATH],
    load: async () => recordsIn(await fetchAuthedResource(PATH, token)).map(readLoadingPlace),
    failure: 'Loading-wait locations could not be loaded.',
  });
  return {
    ...viewModel,
    change: (part) => setState(({ draft }) => ({ draft: { ...draft, ...part } })),
    async save() {
      // This snapshot is what gets sent. It also serves as the mark by which edits made during the
      // request are noticed afterwards.
      const { draft } = getState();
      await viewModel.runAction(
        'save',
        async () => {
          const stored = await saveNewRecordOnce<LoadingWaitLocation>(token, {
            path: PATH,
            body: loadingBody(draft),
            form: `loading wait ${normalName(draft.name)}`,
            title: draft.name,
            rows: () => getState().places.value ?? [],
            read,
            // Names are compared in their normalised form, so a different spelling of the same
            // name still matches. The rate must be equal too: the same place with another rate is
            // not the same record.
            isAlike: ({ name, rate }, sent) =>
              normalName(name) === normalName(fieldText(sent.location_name)) && rate === sent.daily_rate,
          });
          // Must stay ahead of the reset below, because a throw here leaves the draft as it was.
          requireAsSent(stored, draft.name);
          // Any edit replaces the draft object, so a changed reference means newer input, which
          // must not be wiped.
          if (getState().draft === draft) setState({ draft: { ...draft, name: '', rate: '' } });
          return 'Loading-wait location stored. Overstay was not changed.';
        },
        'Loading-wait location was not saved.',
      );
    },
  };
}
