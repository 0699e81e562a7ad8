/*
 * Creates the store that the parts of the mileage setup share and fills its lists from the server.
 * Each list is tied to one field of the state and, through `dependsOn`, to a path. The loaders of
 * templates, locations, places and rates are returned as `reads`, so that other code can start a
 * reload and wait for it. The driver rates differ from the other lists: their request depends on
 * the draft in the editor, so they need a reload whenever the id of that draft changes.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { readDriverOption, readDriverRate, readOverstayLocation } from './driverPayRates';
import { unpackMileageLocations } from './locationSearch';
import { createInitialMileageSetupState, type MileageSetupState } from './mileageSetupState';
import { readMileageTemplate } from './template';
import type { MileageFieldKey } from './templateChecks';

export const MILEAGE_TEMPLATES_PATH = '/mileage/templates';
export const MILEAGE_LOCATIONS_PATH = '/mileage/locations';
export const DRIVER_RATES_PATH = '/mileage/driver-rates';

export interface MileageSetupHost {
  readonly onMessage: ShowHrMessage;
  goTo(field: MileageFieldKey): void;
}

/** What all parts of the mileage setup share. */
export type MileageSetupInternals = ReturnType<typeof createMileageSetupInternals>;

export function createMileageSetupInternals(token: string, host: MileageSetupHost) {
  const viewModel = createViewModel(createInitialMileageSetupState(), (text, isError) =>
    host.onMessage(text, isError ? 'err' : 'ok'),
  );
  return { token, host, viewModel, reads: readLists(viewModel, token) };
}

/** Loads the lists of the panel. Returns functions that reload them. */
function readLists(viewModel: ViewModel<MileageSetupState>, token: string) {
  const templates = autoLoadField(viewModel, 'templates', {
    dependsOn: [MILEAGE_TEMPLATES_PATH],
    load: async () => readRecords(await fetchAuthedResource(MILEAGE_TEMPLATES_PATH, token)).map(readMileageTemplate),
    failure: 'Mileage templates could not be loaded.',
  });
  const locations = autoLoadField(viewModel, 'locations', {
    dependsOn: [MILEAGE_LOCATIONS_PATH],
    load: async () => unpackMileageLocations(await fetchAuthedResource(MILEAGE_LOCATIONS_PATH, token)),
  });
  const places = autoLoadField(viewModel, 'places', {
    dependsOn: ['/mileage/configuration'],
    async load() {
      const reply = await fetchAuthedResource('/mileage/configuration', token);
      // A reply that isn't a record counts as having no overstay locations.
      return readRecords(isJsonRecord(reply) ? reply.overstayLocations : []).map(readOverstayLocation);
    },
  });
  const rates = autoLoadField(viewModel, 'rates', {
    dependsOn: [DRIVER_RATES_PATH],
    async load() {
      // The id is read when the load runs, not when it is set up, so a reload follows the template
      // that is open at that moment.
      const { id } = viewModel.store.getState().draft;
      // A template that isn't saved yet has the id '', so its list is empty without a request.
      if (!id) return [];
      const query = new URLSearchParams({ template_id: id });
      return readRecords(await fetchAuthedResource(`${DRIVER_RATES_PATH}?${query}`, token)).map(readDriverRate);
    },
  });
  autoLoadField(viewModel, 'drivers', {
    dependsOn: ['/hr/employees'],
    // Unlike the `map` of the other lists, `flatMap` lets an employee yield no option at all.
    load: async () => readRecords(await fetchAuthedResource('/hr/employees', token)).flatMap(readDriverOption),
  });
  return { templates, locations, places, rates };
}
