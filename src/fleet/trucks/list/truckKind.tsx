import {
  applyTruckListRowPatches,
  createTruckPatchCleanup,
  watchTruckListPatches,
} from '@/records/trucks/truckListPatches';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { fetchPlainList } from '@/resource-list/engine/listRequests';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { withQueryParameter } from '@/resource-list/engine/withQueryParameter';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { createTruck, openTruckCreateForm } from './createTruck';
import { watchTruckOwnerFilter } from './ownerFilter';
import {
  formatActiveTruckFilters,
  TruckOwnerPicker,
  TruckProfitChips,
  TruckSorting,
  TruckSummary,
} from './TruckPanels';
import { truckCard } from './truckCard';
import { truckExports } from './truckExports';
import { truckCreateForms } from './truckForms';
import { truckRows } from './truckRows';

const TruckCreateFields = createLazyComponent(async () => (await import('./TruckCreateFields')).TruckCreateFields);

const truckSource: ListSource = {
  requestPath: (path) => withQueryParameter(path, 'include_finance', '1'),
  async fetch(request) {
    const loaded = createTruckPatchCleanup();
    const answer = await fetchPlainList(request, 120_000);
    loaded(answer.rows);
    return answer;
  },
  prepare: applyTruckListRowPatches,
};

/** Shows changes of a truck in this list at once, even if they were made on another screen. */
function followTruckChanges(list: OpenList): () => void {
  return watchTruckListPatches(() => {
    const rows = list.rows('loaded');
    const changed = applyTruckListRowPatches(rows).filter((row, place) => row !== rows[place]);
    if (changed.length > 0) list.putRows(changed);
  });
}

function TruckCreateForm() {
  const list = useOpenList();
  const mayCreate = useListState((open) => open.getSetup().rights.canMutate);
  if (!mayCreate) return null;
  return (
    <CreateForm
      forms={truckCreateForms}
      title="Ongeza lori / Create truck"
      openLabel="+ Create truck"
      sendLabel="Create truck"
      help="Unaweza kuongeza lori nyingi kwa mwenye lori na jina la usajili lile lile — kila lori lazima iwe na nambari ya saizi tofauti na trailer yake. / Multiple trucks per owner and registration name are allowed; each truck needs a unique plate and its own trailer."
      onOpen={() => openTruckCreateForm(list)}
      isSentByEnter
      onSend={() => createTruck(list)}
      alsoSend={{ label: 'Create & add another', onPress: () => createTruck(list, { addAnother: true }) }}
    >
      <TruckCreateFields />
    </CreateForm>
  );
}

export const truckKind: RecordKind = {
  source: () => truckSource,
  start(list) {
    const stops = [followTruckChanges(list), watchTruckOwnerFilter(list)];
    return () => {
      for (const stop of stops) stop();
    };
  },
  opensCompact: () => true,
  rows: truckRows,
  header: {
    filters: TruckProfitChips,
    pickers: TruckOwnerPicker,
    panels: TruckSorting,
    createForm: TruckCreateForm,
  },
  activeFilters: formatActiveTruckFilters,
  summary: TruckSummary,
  card: truckCard,
  create: openTruckCreateForm,
  exports: truckExports,
};
