import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { loadWithoutBlocking } from '@/core/http/loadWithoutBlocking';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { allowanceRows, type DriverRequestRow, dieselRows, payRows, serviceRows } from './driverRequestRows';

type Rows = Loaded<readonly DriverRequestRow[]>;

interface MyRequestsState {
  readonly allowances: Rows;
  readonly diesel: Rows;
  readonly service: Rows;
  readonly pay: Rows;
}

const SOURCES = {
  allowances: ['/mileage/mine', allowanceRows],
  diesel: ['/fleet/diesel-requests', dieselRows],
  service: ['/fleet/service-requests', serviceRows],
  pay: ['/hr/pay-requests', payRows],
} as const;

/** The order in which the requests are shown. */
const NAMES = ['allowances', 'diesel', 'service', 'pay'] as const;

/** Loads all of the driver's requests, from four lists. A list that fails to load keeps its last rows. */
export function createMyRequestsViewModel(token: string): ViewModel<MyRequestsState> {
  const viewModel = createViewModel<MyRequestsState>({
    allowances: LOADING,
    diesel: LOADING,
    service: LOADING,
    pay: LOADING,
  });
  for (const name of NAMES) {
    const [path, read] = SOURCES[name];
    const reload = autoLoadField(viewModel, name, {
      dependsOn: [path],
      load: loadWithoutBlocking(
        async (options) => read(await fetchAuthedResource(path, token, options)),
        () => {
          void reload();
        },
      ),
    });
  }
  return viewModel;
}

export function listsOf(state: MyRequestsState): readonly Rows[] {
  return NAMES.map((name) => state[name]);
}
