import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readInto } from '@/core/view-models/readInto';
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
export type MileageSetupCore = ReturnType<typeof createMileageSetupCore>;

export function createMileageSetupCore(token: string, host: Host) {
  const viewModel = createViewModel(firstState(), (text, isError) => host.onMessage(text, isError ? 'err' : 'ok'));
  return { token, host, viewModel, reads: readLists(viewModel, token) };
}

/** Loads the lists of the panel. Returns functions that reload them. */
function readLists(viewModel: ViewModel<MileageSetupState>, token: string) {
  const templates = readInto(viewModel, 'templates', {
    of: [TEMPLATES],
    ask: async () => recordsIn(await fetchAuthedResource(TEMPLATES, token)).map(readTemplateRow),
    failure: 'Mileage templates could not be loaded.',
  });
  const locations = readInto(viewModel, 'locations', {
    of: [LOCATIONS],
    ask: async () => unpackMileageLocations(await fetchAuthedResource(LOCATIONS, token)),
  });
  const places = readInto(viewModel, 'places', {
    of: ['/mileage/configuration'],
    async ask() {
      const reply = await fetchAuthedResource('/mileage/configuration', token);
      return recordsIn(isJsonRecord(reply) ? reply.overstayLocations : []).map(readOverstayPlace);
    },
  });
  const rates = readInto(viewModel, 'rates', {
    of: [RATES],
    async ask() {
      const { id } = viewModel.store.getState().draft;
      if (!id) return [];
      const query = new URLSearchParams({ template_id: id });
      return recordsIn(await fetchAuthedResource(`${RATES}?${query}`, token)).map(readDriverRate);
    },
  });
  readInto(viewModel, 'drivers', {
    of: ['/hr/employees'],
    ask: async () => recordsIn(await fetchAuthedResource('/hr/employees', token)).flatMap(driverOption),
  });
  return { templates, locations, places, rates };
}
