import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeLast } from '@/core/json/memoizeLast';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { createTypedRequest, type OwnRequest, type TypedRequest } from '@/core/requests/typedRequest';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';
import { showAlert } from '@/platform/dialogs';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import type { FleetViewModel } from './fleetViewModel';
import { asList, buildVehicleIdFields } from './maintenanceVehicle';

interface FaultDraft {
  readonly description: string;
}

interface FaultState {
  /**
   * All reported faults, regardless of the filters. They show whether a report was saved although its answer was lost.
   */
  readonly reported: Loaded<readonly JsonRecord[]>;
}

export interface FaultViewModel extends ViewModel<FaultState> {
  readonly request: TypedRequest<FaultDraft>;
  report(t: DriverText): Promise<void>;
}

const FAULTS = '/fleet/faults';
const UNREAD_VEHICLES: TextPair = [
  'Ripoti haijatumwa, kwa sababu hatukuweza kufungua taarifa za lori lako. Ulichoandika kimehifadhiwa. Bonyeza tena.',
  'Vehicles could not be loaded.',
];
const TRUCK = fieldList('truck_id', 'truckId');

const typedFault: (token: string) => TypedRequest<FaultDraft> = memoizeLast((token: string) =>
  createTypedRequest<FaultDraft>(token, {
    name: 'harbo.faultReport',
    path: FAULTS,
    empty: { description: '' },
    readDraft: ({ description }) => ({ description: fieldText(description) }),
    leftOf: () => ({ description: '' }),
    contentOf: ({ description }) => ({ description }),
    sent: ['Ofisi imepokea ripoti yako.', 'Fault reported'],
    failed: ['Ripoti haijatumwa. Ulichoandika kimehifadhiwa.', 'The fault was not saved.'],
  }),
);

export function createFaultViewModel(fleet: FleetViewModel): FaultViewModel {
  const { token } = fleet;
  const viewModel = createViewModel<FaultState>({ reported: LOADING });
  const request = typedFault(token);
  const vehicles = () => fleet.store.getState().vehicles.value ?? [];

  const read = autoLoadField(viewModel, 'reported', {
    dependsOn: [FAULTS],
    withoutBlocking: true,
    async load(options) {
      const faults = asList(await fetchAuthedResource(FAULTS, token, options));
      await request.checkLoadedRequests(reportsIn(faults), lineOf);
      return faults;
    },
  });

  /** Some servers send only the vehicle's plate, not its id. */
  function reportsIn(faults: readonly JsonRecord[]): readonly OwnRequest[] {
    return faults.flatMap((fault) => {
      const truckId = firstFilledText(fault, TRUCK);
      const plate = fieldText(fault.truckPlate);
      const vehicle = truckId
        ? { kind: 'truck' as const, id: truckId }
        : vehicles().find((each) => each.plate === plate);
      const content = vehicle && { ...buildVehicleIdFields(vehicle), description: fieldText(fault.description) };
      return content ? [{ id: fieldText(fault.id), content }] : [];
    });
  }

  function lineOf({ truck_id: truck, trailer_id: trailer, description }: JsonRecord): string {
    const vehicle = vehicles().find(({ id }) => id === (truck ?? trailer));
    return joinFilled([vehicle?.label, fieldText(description)], ' · ');
  }

  return {
    ...viewModel,
    request,
    async report(t) {
      const { vehicle, vehicles: known } = fleet.store.getState();
      if (!vehicle && !known.value) return request.showRefusal(UNREAD_VEHICLES);
      if (!vehicle) {
        return showAlert(
          t('Chagua lori', 'Select a vehicle'),
          t('Tafuta lori au trela juu ya ukurasa huu.', 'Search for the truck or trailer at the top of this screen.'),
        );
      }
      if (!request.store.getState().draft.description.trim()) {
        request.showRefusal(['', ''], { description: t('Andika nini kimeharibika.', 'Enter a short description.') });
        focusFirstInvalidField();
        return;
      }
      const own = {
        getLoaded: () => {
          const { reported } = viewModel.store.getState();
          return reported.status === 'ready' ? reportsIn(reported.value) : null;
        },
        reload: () => waitUntilLoaded(viewModel.store, 'reported', read),
        formatRequest: lineOf,
      };
      await request.send(buildVehicleIdFields(vehicle), own, t);
    },
  };
}
