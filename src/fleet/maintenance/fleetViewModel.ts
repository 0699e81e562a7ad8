import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  asList,
  type FleetVehicle,
  isQaOilTyreRow,
  type MaintenanceVehicle,
  readFleetVehicles,
} from './maintenanceVehicle';
import { readServiceSourceOptions, type ServiceSourceOption, supplierOptions } from './serviceOptions';
import { type FleetTyre, readFleetTyre } from './tyreRecords';

export type MaintenanceSection = 'faults' | 'service' | 'tyres' | 'history' | 'work';

/** The state that all sections of the maintenance screen share. */
export interface FleetState {
  readonly section: MaintenanceSection;
  /** The result of the last action, shown as one line. */
  readonly message: string;
  readonly vehicles: Loaded<readonly FleetVehicle[]>;
  readonly vehicle: MaintenanceVehicle | null;
  readonly due: Loaded<readonly JsonRecord[]>;
  readonly tyres: Loaded<readonly FleetTyre[]>;
  /** Status of the server's reminder job. */
  readonly reminder: Loaded<string>;
  readonly suppliers: Loaded<readonly TypeaheadOption[]>;
  readonly orders: readonly ServiceSourceOption[];
  readonly stock: readonly ServiceSourceOption[];
}

/**
 * The service and tyre view models send their changes through this view model, so that it reloads what they have
 * changed.
 */
export interface FleetViewModel extends ViewModel<FleetState> {
  readonly token: string;
  tell(message: string): void;
}

export function createFleetViewModel(token: string, canManage: boolean, section: MaintenanceSection): FleetViewModel {
  const first: FleetState = {
    section,
    message: '',
    vehicles: LOADING,
    vehicle: null,
    due: LOADING,
    tyres: LOADING,
    reminder: LOADING,
    suppliers: LOADING,
    orders: [],
    stock: [],
  };
  const tell = (message: string) => viewModel.store.setState({ message });
  const viewModel = createViewModel(first, tell);
  const { setState } = viewModel.store;
  const read = (url: string) => fetchAuthedResource(url, token);
  const orNothing = (url: string) => read(url).catch(() => null);

  autoLoadField(viewModel, 'vehicles', {
    dependsOn: ['/trucks', '/trailers'],
    withoutBlocking: true,
    async load(options) {
      const asked = fetchAuthedResource('/fleet/vehicles', token, options);
      return readFleetVehicles(await withReadableError(asked, 'Vehicles could not be loaded.'));
    },
  });
  if (canManage) {
    autoLoadField(viewModel, 'due', {
      dependsOn: ['/fleet/service-due'],
      load: async () => asList(await read('/fleet/service-due')),
      failure: 'Maintenance data is not available yet.',
    });
    autoLoadField(viewModel, 'tyres', {
      dependsOn: ['/fleet/tyres'],
      async load() {
        const rows = asList(await read('/fleet/tyres'));
        return rows.filter((row) => !isQaOilTyreRow(row)).map(readFleetTyre);
      },
      failure: 'Maintenance data is not available yet.',
    });
    autoLoadField(viewModel, 'reminder', {
      dependsOn: ['/fleet/reminders'],
      async load() {
        const reminder = await read('/fleet/reminders/status');
        return isJsonRecord(reminder) ? `${fieldText(reminder.state)}: ${fieldText(reminder.reason)}` : '';
      },
    });
    autoLoadField(viewModel, 'suppliers', {
      dependsOn: ['/suppliers', '/fleet/service-sources'],
      async load() {
        const [suppliers, workshops, sources] = await Promise.all([
          fetchCompleteList(token, '/suppliers?limit=300'),
          orNothing('/fleet/workshops'),
          orNothing('/fleet/service-sources'),
        ]);
        setState(readServiceSourceOptions(sources));
        return supplierOptions(asList(workshops), suppliers);
      },
    });
  }

  return { ...viewModel, token, tell };
}

/**
 * At the start, selects the user's only truck if they can't choose, otherwise the truck that the screen was opened for.
 */
export function findInitialVehicle(
  vehicles: readonly FleetVehicle[],
  truckId: string,
  canManage: boolean,
): MaintenanceVehicle | null {
  const trucks = vehicles.filter(({ kind }) => kind === 'truck');
  const [only] = canManage || trucks.length !== 1 ? [] : trucks;
  return only ?? trucks.find(({ id }) => id === truckId) ?? null;
}
