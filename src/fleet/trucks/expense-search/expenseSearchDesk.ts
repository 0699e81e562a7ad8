/*
 * Holds the state of a truck expense search in a vanilla zustand store, together with the actions
 * that change it. Loading the trucks fills the choices, choosing one sets the truck, and loading
 * then fetches its route and indirect expenses in parallel. A gate ties each load to the choice it
 * was started for, so a late answer can't land under another truck.
 */
import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { showAlert } from '@/platform/dialogs';
import { loadTruckIndirectExpenses, loadTruckRouteExpenses } from '@/records/trucks/truckExpenses';
import { readTruckList } from '@/records/trucks/truckList';

export interface TruckChoice {
  /** Empty while the text was only typed. */
  readonly id: string;
  /**
   * The plate, the start of the id, or whatever the user has typed so far.
   */
  readonly label: string;
}

export interface TruckExpenses {
  readonly truck: TruckChoice;
  readonly routeRows: readonly JsonRecord[];
  readonly indirectRows: readonly JsonRecord[];
}

interface ExpenseSearchState {
  readonly trucks: readonly TruckChoice[];
  /** Why there are none to choose from; null while they load and once they are here. */
  readonly trucksError: string | null;
  readonly truck: TruckChoice;
  readonly isLoading: boolean;
  /** Of the truck that is chosen, and of no other. */
  readonly loaded: TruckExpenses | null;
}

export interface ExpenseSearchDesk {
  readonly store: StoreApi<ExpenseSearchState>;
  loadTrucks(): Promise<void>;
  choose(truck: TruckChoice): void;
  load(): Promise<void>;
}

const ID = fieldList('id', 'uuid');
const LABEL = fieldList('registration_number', 'registrationNumber', 'registration_name', 'registrationName');

/**
 * Without a label, the first truck shows the start of its id: "abcdef1234" gives "abcdef12".
 */
export function createExpenseSearchDesk(token: string | null, first: TruckChoice): ExpenseSearchDesk {
  const store = createStore<ExpenseSearchState>(() => ({
    trucks: [],
    trucksError: null,
    truck: { id: first.id, label: first.label || first.id.slice(0, 8) },
    isLoading: false,
    loaded: null,
  }));
  const { getState, setState } = store;
  const gate = createLatestGate();

  return {
    store,
    async loadTrucks() {
      if (!token) return;
      setState({ trucksError: null });
      try {
        const trucks = (await readTruckList(token)).map(truckOption);
        // Uses the updater form because the truck may have changed during the request. The known
        // truck also goes into `loaded`, so both show the same plate.
        setState(({ truck, loaded }) => {
          // Opened by an id alone, the field shows the plate as soon as it is known.
          const known = first.label ? undefined : trucks.find(({ id }) => id !== '' && id === truck.id);
          return { trucks, ...(known && { truck: known, loaded: loaded && { ...loaded, truck: known } }) };
        });
      } catch (error) {
        setState({ trucksError: parseApiError(error) });
      }
    },
    choose(truck) {
      // The same truck with a new label keeps its expenses and any running load. Two empty ids
      // don't count as the same truck, so typing on always clears the result.
      if (truck.id === getState().truck.id && truck.id !== '') return setState({ truck });
      // An answer for the truck before is nobody's any more.
      gate.close();
      // `isLoading` must be reset here, since the load that was cut off no longer does it.
      // Otherwise the new truck could not be loaded.
      setState({ truck, loaded: null, isLoading: false });
    },
    async load() {
      const { truck, isLoading } = getState();
      if (isLoading) return;
      if (!token || !truck.id) return showAlert('Chagua lori', 'Chagua lori kwanza ili kuona matumizi yake.');
      const pass = gate.enter();
      setState({ isLoading: true });
      try {
        // If either request fails, neither list is stored, and `loaded` stays as it was.
        const [routeRows, indirectRows] = await Promise.all([
          loadTruckRouteExpenses(token, truck.id, truck.label),
          loadTruckIndirectExpenses(token, truck.id, truck.label),
        ]);
        // Reads the truck again, because its label may have changed while its id stayed the same.
        if (pass.current) setState({ loaded: { truck: getState().truck, routeRows, indirectRows } });
      } catch {
        if (pass.current) void showAlert('Imeshindwa', 'Haikuweza kupakia matumizi ya lori hili.');
      } finally {
        // Only the current pass may clear the flag, or an outdated load would end the loading
        // state of a newer one.
        if (pass.current) setState({ isLoading: false });
      }
    },
  };
}

function truckOption(truck: JsonRecord): TruckChoice {
  const id = firstFilledText(truck, ID);
  return { id, label: firstFilledText(truck, LABEL) || id.slice(0, 8) || 'Truck' };
}
