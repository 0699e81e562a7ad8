import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { readRecords } from '@/core/json/jsonRecord';
import { checkArrivedRequests } from '@/core/requests/sendRequestOnce';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { createViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';

import { createTypedReasons } from '../typedReasons';
import {
  type BreakdownDraft,
  type BreakdownLocationFields,
  type DriverBreakdown,
  EMPTY_BREAKDOWN_DRAFT,
  findReportsByDescription,
  readDriverBreakdown,
} from './breakdownReport';

export const FLEET_FAULTS_PATH = '/fleet/faults';
export const EMPTY_BREAKDOWN_LOCATION: BreakdownLocationFields = { location: null, latitude: '', longitude: '' };

export interface BreakdownsState {
  readonly reports: Loaded<readonly DriverBreakdown[]>;
  readonly isFormOpen: boolean;
  readonly draft: BreakdownDraft;
  readonly place: BreakdownLocationFields;
  /** False after the driver has tried to send a report without a description. */
  readonly isDescribed: boolean;
  /** File name of a voice recording. The recording itself isn't sent. */
  readonly voiceNote: string;
  readonly message: ShownMessage;
  /** Result of the last press on each report, by the report's id. */
  readonly toldOn: Readonly<Record<string, ShownMessage>>;
  /** The driver's reasons why a problem remains, by the report's id. */
  readonly reasons: Readonly<Record<string, string>>;
}

/** State and helpers that all parts of the view model use. */
export type BreakdownsInternals = ReturnType<typeof createBreakdownsInternals>;

export function createBreakdownsInternals(token: string) {
  const first: BreakdownsState = {
    reports: LOADING,
    isFormOpen: true,
    draft: EMPTY_BREAKDOWN_DRAFT,
    place: EMPTY_BREAKDOWN_LOCATION,
    isDescribed: true,
    voiceNote: '',
    message: NO_MESSAGE,
    toldOn: {},
    reasons: {},
  };
  // An empty text leaves the last message visible, such as "received" while the photos are still being sent.
  const viewModel = createViewModel(
    first,
    (text, isError) => text && viewModel.store.setState({ message: { text, isError } }),
  );
  const read = autoLoadField(viewModel, 'reports', {
    dependsOn: [FLEET_FAULTS_PATH],
    withoutBlocking: true,
    async load(options) {
      const reports = readRecords(await fetchAuthedResource(FLEET_FAULTS_PATH, token, options)).map(
        readDriverBreakdown,
      );
      await checkArrivedRequests(token, FLEET_FAULTS_PATH, {
        findSimilar: (content) => findReportsByDescription(reports, content),
        readId: ({ id }) => id,
      });
      return reports;
    },
  });

  /** Clears the old message first, so that the driver notices if the same failure happens again. */
  const pressAnew: typeof viewModel.runAction = (...press) => {
    viewModel.store.setState({ message: NO_MESSAGE });
    return viewModel.runAction(...press);
  };

  return {
    token,
    viewModel,
    pressAnew,
    /** Reloads the reports. Throws if that fails. */
    reload: () => waitUntilLoaded(viewModel.store, 'reports', read),
    ...createTypedReasons(viewModel.store, 'breakdown', token),
  };
}
