import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import type { HrMessage } from '@/hr/shell/hrShell';

import { unpackMileageLocations } from './locationSearch';
import { firstState, type MileageSetupState } from './mileageSetupState';
import { readTemplateRow } from './template';
import type { MileageFieldKey } from './templateChecks';
import { driverOption, readDriverRate, readOverstayPlace } from './waitingPay';

export const TEMPLATES = '/mileage/templates';
export const LOCATIONS = '/mileage/locations';
export const RATES = '/mileage/driver-rates';

export interface Host {
  readonly onMessage: HrMessage;
  goTo(field: MileageFieldKey): void;
}

/** What all parts of the mileage setup share. */
export type MileageSetupInternals = ReturnType<typeof createMileageSetupInternals>;

export function createMileageSetupInternals(token: string, host: Host) {
  const viewModel = createViewModel(firstState(), (text, isError) => host.onMessage(text, isError ? 'err' : 'ok'));
  return { token, host, viewModel, reads: readLists(viewModel, token) };
}

/** Loads the lists of the panel. Returns functions that reload them. */
function readLists(viewModel: ViewModel<MileageSetupState>, token: string) {
  const templates = autoLoadField(viewModel, 'templates', {
    dependsOn: [TEMPLATES],
    load: async () => recordsIn(await fetchAuthedResource(TEMPLATES, token)).map(readTemplateRow),
    failure: 'Mileage templates could not be loaded.',
  });
  const locations = autoLoadField(viewModel, 'locations', {
    dependsOn: [LOCATIONS],
    load: async () => unpackMileageLocations(await fetchAuthedResource(LOCATIONS, token)),
  });
  const places = autoLoadField(viewModel, 'places', {
    dependsOn: ['/mileage/configuration'],
    async load() {
      const reply = await fetchAuthedResource('/mileage/configuration', token);
      return recordsIn(isJsonRecord(reply) ? reply.overstayLocations : []).map(readOverstayPlace);
    },
  });
  const rates = autoLoadField(viewModel, 'rates', {
    dependsOn: [RATES],
    async load() {
      const { id } = viewModel.store.getState().draft;
      if (!id) return [];
      const query = new URLSearchParams({ template_id: id });
      return recordsIn(await fetchAuthedResource(`${RATES}?${query}`, token)).map(readDriverRate);
    },
  });
  autoLoadField(viewModel, 'drivers', {
    dependsOn: ['/hr/employees'],
    load: async () => recordsIn(await fetchAuthedResource('/hr/employees', token)).flatMap(driverOption),
  });
  return { templates, locations, places, rates };
}
