import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { RequestKind } from '@/records/requests/requestKinds';
import {
  type DriverRequestRow,
  readAllowanceRequestRows,
  readDieselRequestRows,
  readPayRequestRows,
  readServiceRequestRows,
} from './driverRequestRows';
import { countMileageRequests, type MileageRequestSummary } from './mileageCounts';

/** Requests that drivers don't make, and salary payments, which are in the list of salary advances. */
type UnlistedKind = 'salary_payment' | 'expense_approval' | 'supplier_payment' | 'supplier_transfer' | 'owner_payout';
type ListedKind = Exclude<RequestKind, UnlistedKind> | 'service';

type Rows = readonly DriverRequestRow[];
interface MyRequestsState extends Readonly<Record<ListedKind, Loaded<Rows>>> {
  /** Counted in the answer that also contains the allowances. Null until it is loaded. */
  readonly mileage: MileageRequestSummary | null;
}

export type MyRequestsViewModel = ViewModel<MyRequestsState>;

const SOURCES: Readonly<Record<ListedKind, readonly [path: string, read: (reply: unknown) => Rows]>> = {
  mileage_overstay: ['/mileage/mine', readAllowanceRequestRows],
  diesel_fuel: ['/fleet/diesel-requests', readDieselRequestRows],
  service: ['/fleet/service-requests', readServiceRequestRows],
  salary_advance: ['/hr/pay-requests', readPayRequestRows],
};
/** In the order of the screen. */
const MY_REQUEST_KINDS = Object.keys(SOURCES).filter((name): name is ListedKind => name in SOURCES);

/** Loads all of the driver's requests, from several lists. A list that fails to load keeps its last rows. */
export function createMyRequestsViewModel(token: string): MyRequestsViewModel {
  const viewModel = createViewModel<MyRequestsState>({
    mileage_overstay: LOADING,
    diesel_fuel: LOADING,
    service: LOADING,
    salary_advance: LOADING,
    mileage: null,
  });
  for (const kind of MY_REQUEST_KINDS) {
    const [path, read] = SOURCES[kind];
    autoLoadField(viewModel, kind, {
      dependsOn: [path],
      withoutBlocking: true,
      async load(options) {
        const reply = await fetchAuthedResource(path, token, options);
        if (kind === 'mileage_overstay') viewModel.store.setState({ mileage: countMileageRequests(reply) });
        return read(reply);
      },
    });
  }
  return viewModel;
}

export function listsOf(state: MyRequestsState): readonly Loaded<Rows>[] {
  return MY_REQUEST_KINDS.map((kind) => state[kind]);
}

/** The loaded requests of all lists. */
export function requestsIn(lists: readonly Loaded<Rows>[]): readonly DriverRequestRow[] {
  return lists.flatMap(({ value }) => value ?? []);
}
