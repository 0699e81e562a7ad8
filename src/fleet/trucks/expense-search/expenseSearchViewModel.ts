import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';
import { loadTruckIndirectExpenses, loadTruckRouteExpenses } from '@/records/trucks/truckExpenses';
import { loadTruckList } from '@/records/trucks/truckList';

export interface SearchedTruck {
  /** Empty while the user has only typed text, and not chosen a truck. */
  readonly id: string;
  readonly label: string;
}

export interface TruckExpenses {
  readonly truck: SearchedTruck;
  readonly routeRows: readonly JsonRecord[];
  readonly indirectRows: readonly JsonRecord[];
}

interface ExpenseSearchState {
  readonly trucks: Loaded<readonly SearchedTruck[]>;
  /** The truck in the search field. Its id is the key in `busy` while its expenses load. */
  readonly truck: SearchedTruck;
  /** The expenses of the chosen truck. Null until they have loaded. */
  readonly loaded: TruckExpenses | null;
}

export interface ExpenseSearchViewModel extends ViewModel<ExpenseSearchState> {
  choose(truck: SearchedTruck): void;
  loadExpenses(): Promise<void>;
}

const ID = fieldList('id', 'uuid');
const LABEL = fieldList('registration_number', 'registrationNumber', 'registration_name', 'registrationName');

export function createExpenseSearchViewModel(token: string, first: SearchedTruck): ExpenseSearchViewModel {
  const viewModel = createViewModel<ExpenseSearchState>({
    trucks: LOADING,
    truck: { id: first.id, label: first.label || first.id.slice(0, 8) },
    loaded: null,
  });
  const { getState, setState } = viewModel.store;

  autoLoadField(viewModel, 'trucks', {
    dependsOn: ['/trucks'],
    async load() {
      const trucks = (await loadTruckList(token)).map(truckOption);
      // If the screen was opened with only a truck's id, shows the plate as soon as the trucks have loaded.
      const known = first.label ? undefined : trucks.find(({ id }) => id !== '' && id === getState().truck.id);
      if (known) setState(({ loaded }) => ({ truck: known, loaded: loaded && { ...loaded, truck: known } }));
      return trucks;
    },
  });

  return {
    ...viewModel,
    choose(truck) {
      const isSame = truck.id === getState().truck.id && truck.id !== '';
      setState({ truck, ...(!isSame && { loaded: null }) });
    },
    async loadExpenses() {
      const { truck } = getState();
      if (!truck.id) return showAlert('Chagua lori', 'Chagua lori kwanza ili kuona matumizi yake.');
      await viewModel.runAction(
        truck.id,
        async () => {
          const [routeRows, indirectRows] = await Promise.all([
            loadTruckRouteExpenses(token, truck.id, truck.label),
            loadTruckIndirectExpenses(token, truck.id, truck.label),
          ]);
          const { truck: chosen } = getState();
          if (chosen.id === truck.id) setState({ loaded: { truck: chosen, routeRows, indirectRows } });
        },
        // If the user has chosen another truck meanwhile, the error no longer matters.
        () =>
          getState().truck.id === truck.id ? ['Imeshindwa', 'Haikuweza kupakia matumizi ya lori hili.'] : undefined,
      );
    },
  };
}

function truckOption(truck: JsonRecord): SearchedTruck {
  const id = firstFilledText(truck, ID);
  return { id, label: firstFilledText(truck, LABEL) || id.slice(0, 8) || 'Truck' };
}
