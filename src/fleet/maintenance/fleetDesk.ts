import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { createSendOnce } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  asList,
  type FleetVehicle,
  isQaOilTyreRow,
  type MaintenanceVehicle,
  readFleetVehicles,
  vehicleFields,
} from './maintenanceVehicle';
import { readSources, type SourceOption, supplierOptions } from './serviceOptions';
import { type FleetTyre, readTyre } from './tyreRecords';

export type MaintenanceSection = 'faults' | 'service' | 'tyres' | 'history' | 'work';

/** What all sections of the maintenance screen share. */
export interface FleetState {
  readonly section: MaintenanceSection;
  /** The one line that says what became of the last press. */
  readonly message: string;
  readonly vehicles: Loaded<readonly FleetVehicle[]>;
  readonly vehicle: MaintenanceVehicle | null;
  readonly due: Loaded<readonly JsonRecord[]>;
  readonly tyres: Loaded<readonly FleetTyre[]>;
  /** How the server's job for reminders stands; empty when it isn't known. */
  readonly reminder: string;
  readonly suppliers: Loaded<readonly TypeaheadOption[]>;
  readonly orders: readonly SourceOption[];
  readonly stock: readonly SourceOption[];
  readonly fault: string;
  readonly isReporting: boolean;
}

export interface FleetDesk {
  readonly token: string;
  readonly store: StoreApi<FleetState>;
  tell(message: string): void;
  /** Gives the vehicle that is chosen from the start; null when there is a choice. */
  loadVehicles(truckId: string): Promise<MaintenanceVehicle | null>;
  /** Due services, tyres, and what a service can be made of. */
  loadReferences(): Promise<void>;
  /** Says that a write was done, and reads again what it has changed; when that fails, says both. */
  tellDone(text: string): Promise<void>;
  reportFault(): Promise<void>;
}

export function createFleetDesk(token: string, canManage: boolean, section: MaintenanceSection): FleetDesk {
  const store = createStore<FleetState>(() => ({
    section,
    message: '',
    vehicles: LOADING,
    vehicle: null,
    due: LOADING,
    tyres: LOADING,
    reminder: '',
    suppliers: LOADING,
    orders: [],
    stock: [],
    fault: '',
    isReporting: false,
  }));
  const { getState, setState } = store;
  const references = createLatestGate();
  const sendOnce = createSendOnce('vehicle fault');
  const tell = (message: string) => setState({ message });
  const read = (url: string) => fetchAuthedResource(url, token);
  const orNothing = (url: string) => read(url).catch(() => null);

  /** The sentence of what couldn't be read; empty when nothing failed. */
  async function readReferences(): Promise<string> {
    if (!canManage) return '';
    const pass = references.enter();
    try {
      const [due, tyres, reminder] = await Promise.all([
        read('/fleet/service-due'),
        read('/fleet/tyres'),
        orNothing('/fleet/reminders/status'),
      ]);
      if (!pass.current) return '';
      const rows = asList(tyres).filter((row) => !isQaOilTyreRow(row));
      setState({ due: ready(asList(due)), tyres: ready(rows.map(readTyre)) });
      if (isJsonRecord(reminder)) {
        setState({ reminder: `${fieldText(reminder.state)}: ${fieldText(reminder.reason)}` });
      }
    } catch (error) {
      if (!pass.current) return '';
      const message = parseApiError(error, 'Maintenance data is not available yet.');
      setState(({ due, tyres }) => ({ due: failed(due, message), tyres: failed(tyres, message) }));
      return message;
    }
    try {
      const [suppliers, workshops, sources] = await Promise.all([
        read('/suppliers?limit=300'),
        orNothing('/fleet/workshops'),
        orNothing('/fleet/service-sources'),
      ]);
      if (!pass.current) return '';
      setState({ suppliers: ready(supplierOptions(asList(workshops), asList(suppliers))), ...readSources(sources) });
    } catch (error) {
      const message = parseApiError(error, 'Suppliers could not be loaded.');
      if (pass.current) setState({ suppliers: failed(getState().suppliers, message) });
    }
    return '';
  }

  return {
    token,
    store,
    tell,

    async loadVehicles(truckId) {
      try {
        const vehicles = readFleetVehicles(await read('/fleet/vehicles'));
        const trucks = vehicles.filter(({ kind }) => kind === 'truck');
        // Who has one truck needs no choice.
        const only = !canManage && trucks.length === 1 ? trucks[0] : undefined;
        setState({ vehicles: ready(vehicles) });
        return only ?? trucks.find(({ id }) => id === truckId) ?? null;
      } catch (error) {
        const message = parseApiError(error, 'Vehicles could not be loaded.');
        setState(({ vehicles }) => ({ vehicles: failed(vehicles, message), message }));
        return null;
      }
    },

    async loadReferences() {
      const failure = await readReferences();
      if (failure) tell(failure);
    },

    async tellDone(text) {
      tell(text);
      const failure = await readReferences();
      if (failure) tell(`${text} ${failure}`);
    },

    async reportFault() {
      const { vehicle, fault, isReporting } = getState();
      if (!vehicle) {
        return showAlert('Select a vehicle', 'Search for the truck or trailer at the top of this screen.');
      }
      if (isReporting) return;
      setState({ isReporting: true });
      try {
        const body = { ...vehicleFields(vehicle), description: fault };
        await sendOnce(`${vehicle.id} ${fault}`, (options) =>
          mutateAuthedResource('POST', '/fleet/faults', token, body, options),
        );
        tell('Fault reported');
      } catch (error) {
        tell(parseApiError(error, 'The fault was not saved.'));
      } finally {
        setState({ isReporting: false });
      }
    },
  };
}
