/*
 * Describes trailers to the shared resource list: how the list starts, what its header and cards
 * show, and how a new record is opened. The views load lazily from TrailerViews, while the actions
 * and form state are imported directly, so a create form can be opened before the view code has
 * arrived.
 */
import { watchTruckListPatches } from '@/records/trucks/truckListPatches';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { createTrailer, openTrailerCreateForm, trailerForms } from './trailers';

/**
 * Both loaders import the same module, so the second one reuses what the first has already
 * fetched.
 */
const TrailerFields = createLazyComponent(async () => (await import('./TrailerViews')).TrailerFields);
const TrailerDetails = createLazyComponent(async () => (await import('./TrailerViews')).TrailerDetails);

function TrailerCreateForm() {
  const list = useOpenList();
  const mayCreate = useListState((open) => open.getSetup().rights.canMutate);
  // Users without the right get no create form at all, not a disabled one. This check comes after
  // the hooks, which must run in the same order on every render.
  if (!mayCreate) return null;
  return (
    <CreateForm
      forms={trailerForms}
      title="Create trailer"
      onOpen={() => openTrailerCreateForm(list)}
      isSentByEnter
      onSend={() => createTrailer(list)}
    >
      <TrailerFields rowId={NEW_RECORD_ID} />
    </CreateForm>
  );
}

/**
 * The create entry and the header's form both go through openTrailerCreateForm, so either way the
 * same form opens and its pickers get loaded.
 */
export const trailerKind: RecordKind = {
  // Each trailer's row names its truck, so the list is reloaded after a truck gets another trailer.
  start: (list) => watchTruckListPatches((fact) => fact === 'trailer' && list.reloadSoon()),
  header: { createForm: TrailerCreateForm },
  card: { details: TrailerDetails },
  create: openTrailerCreateForm,
};
