import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { loadWithoutBlocking } from '@/core/http/loadWithoutBlocking';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { RequestKind } from '@/records/requests/requestKinds';
import { allowanceRows, type DriverRequestRow, dieselRows, payRows, serviceRows } from './driverRequestRows';

/** Requests that drivers don't make, and salary payments, which are in the list of salary advances. */
type UnlistedKind = 'salary_payment' | 'expense_approval' | 'supplier_payment' | 'supplier_transfer' | 'owner_payout';
type ListedKind = Exclude<RequestKind, UnlistedKind> | 'service';

type Rows = readonly DriverRequestRow[];
type MyRequestsState = Readonly<Record<ListedKind, Loaded<Rows>>>;

const SOURCES: Readonly<Record<ListedKind, readonly [path: string, read: (reply: unknown) => Rows]>> = {
  mileage_overstay: ['/mileage/mine', allowanceRows],
  diesel_fuel: ['/fleet/diesel-requests', dieselRows],
  service: ['/fleet/service-requests', serviceRows],
  salary_advance: ['/hr/pay-requests', payRows],
};
/** In the order of the screen. */
export const LISTED_KINDS = Object.keys(SOURCES).filter((name): name is ListedKind => name in SOURCES);

/** Loads all of the driver's requests, from several lists. A list that fails to load keeps its last rows. */
export function createMyRequestsViewModel(token: string): ViewModel<MyRequestsState> {
  const viewModel = createViewModel<MyRequestsState>({
    mileage_overstay: LOADING,
    diesel_fuel: LOADING,
    service: LOADING,
    salary_advance: LOADING,
  });
  for (const kind of LISTED_KINDS) {
    const [path, read] = SOURCES[kind];
    const reload = autoLoadField(viewModel, kind, {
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
