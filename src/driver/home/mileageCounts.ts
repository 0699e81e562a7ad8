import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { loadWithoutBlocking } from '@/core/http/loadWithoutBlocking';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

interface MileageRequestSummary {
  readonly pending: number;
  readonly approved: number;
  readonly paid: number;
  readonly rejected: number;
}

const WORDS: Readonly<Record<keyof MileageRequestSummary, readonly string[]>> = {
  pending: ['requested', 'pending', 'submitted'],
  approved: ['approved', 'authorised', 'authorized'],
  paid: ['paid', 'issued', 'recorded'],
  rejected: ['rejected', 'declined', 'refused'],
};

function summarizeMileageRows(rows: readonly JsonRecord[]): MileageRequestSummary {
  const words = rows.map((row) => (fieldText(row.status) || fieldText(row.requestStatus)).toLowerCase());
  const count = (name: keyof MileageRequestSummary) => words.filter((word) => WORDS[name].includes(word)).length;
  return { pending: count('pending'), approved: count('approved'), paid: count('paid'), rejected: count('rejected') };
}

interface MileageState {
  readonly counts: Loaded<MileageRequestSummary>;
}

const MILEAGE = '/mileage/mine';

/** The driver's mileage requests, counted by status. If loading fails, the last counts stay without a message. */
export function createMileageViewModel(token: string): ViewModel<MileageState> {
  const viewModel = createViewModel<MileageState>({ counts: LOADING });
  const read = autoLoadField(viewModel, 'counts', {
    dependsOn: [MILEAGE],
    load: loadWithoutBlocking(
      async (options) => {
        const reply = await fetchAuthedResource(MILEAGE, token, options);
        return summarizeMileageRows(recordsIn(isJsonRecord(reply) ? reply.requests : []));
      },
      () => {
        void read();
      },
    ),
  });
  return viewModel;
}
