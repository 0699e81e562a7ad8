/*
 * Keeps the origin–destination pairs in step with the locations chosen in the draft, and stores
 * new locations by name. A store subscription asks the server again when the origins, destinations
 * or exclusions change, and previewPairs asks on demand through the same askPairs. Adding a
 * location only needs to put its id into the draft: that change sets off the subscription, which
 * loads the pairs.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import { type MileageLocation, normalizeLocationName } from './locationSearch';
import { MILEAGE_LOCATIONS_PATH, MILEAGE_TEMPLATES_PATH, type MileageSetupInternals } from './mileageSetupInternals';
import { changeTemplateDraftIfOpen } from './mileageSetupState';
import { saveNewRecordOnce } from './saveNewRecordOnce';
import { type MileageTemplateDraft, readMileagePairs } from './template';

/** Adds locations to the open template, and loads the origin–destination pairs that the server makes of them. */
export function createTemplateLocationActions({ token, viewModel, reads, host }: MileageSetupInternals) {
  const { getState, setState, subscribe } = viewModel.store;
  // Shared by the automatic and the requested previews, so a newer request of either kind outdates
  // an older one.
  const previews = createLatestRequestGuard();

  /** Loads the pairs. Returns the reasons why some were blocked. */
  async function askPairs(): Promise<readonly string[]> {
    const pass = previews.enter();
    // Taken before the request and handed on with the reply, which ties the loaded pairs to the
    // draft that asked for them.
    const { draft } = getState();
    const reply = await fetchAuthedResourcePost(`${MILEAGE_TEMPLATES_PATH}/preview-pairs`, token, pairsQuery(draft), {
      onlyReads: true,
    });
    const found = isJsonRecord(reply) ? reply : {};
    // An overtaken reply is dropped together with its blocked reasons, or old pairs could replace
    // newer ones.
    if (!pass.current) return [];
    changeTemplateDraftIfOpen(viewModel, draft, () => ({ serverPairs: readMileagePairs(found.pairs) }));
    return Array.isArray(found.blocked) ? found.blocked.map((text) => fieldText(text) || 'A pair was blocked.') : [];
  }

  // The last query, as text. The listener runs on any store change, including the one in which
  // askPairs writes serverPairs, so without this comparison each reply would set off the next
  // request.
  let asked = '';
  subscribe(({ draft }) => {
    const query = JSON.stringify(pairsQuery(draft));
    if (query === asked) return;
    // Remembered even when a side is empty. Clearing the origins and picking the same ones again
    // then differs from the last query and loads the pairs anew. A failed request is not repeated
    // until the selection changes.
    asked = query;
    if (draft.originIds.length === 0 || draft.destinationIds.length === 0) return;
    // Shows only the first blocked reason. A failure stays silent here because the user did not
    // ask for this load; previewPairs reports its own.
    askPairs().then(
      ([blocked]) => blocked && host.onMessage(blocked, 'err'),
      () => undefined,
    );
  });

  const locations = () => getState().locations.value ?? [];
  const storeLocation = (name: string) =>
    saveNewRecordOnce<MileageLocation>(token, {
      path: MILEAGE_LOCATIONS_PATH,
      body: { name },
      form: `mileage location ${normalizeLocationName(name)}`,
      title: `The location ${name}`,
      rows: locations,
      read: reads.locations,
      isAlike: ({ label }, sent) => normalizeLocationName(label) === normalizeLocationName(fieldText(sent.name)),
    });

  return {
    async previewPairs(): Promise<void> {
      await viewModel.runAction(
        'pairs',
        async () => {
          const [blocked] = await askPairs();
          // Thrown so that runAction treats a blocked pair as a failure. The pairs that did load
          // are already in the draft by then.
          if (blocked) throw new Error(blocked);
          // The state is read again because askPairs has just replaced serverPairs.
          const included = getState().draft.serverPairs.filter(({ excluded }) => !excluded).length;
          return `Preview ${included} included pair(s). Exclude any that should not share this template.`;
        },
        'Pair preview failed.',
      );
    },
    async addLocation(): Promise<void> {
      const { newLocation, draft } = getState();
      const name = newLocation.trim();
      if (name.length < 2) return host.onMessage('Enter the name of the location first.', 'err');
      await viewModel.runAction(
        'location',
        async () => {
          // Reuses a location with the same name, because users couldn't tell the two apart in a search.
          const known = locations().find(({ label }) => normalizeLocationName(label) === normalizeLocationName(name));
          const { id } = known ?? (await storeLocation(name));
          // Clears the field only if it still holds the submitted text, so a name typed during the
          // request survives.
          if (getState().newLocation === newLocation) setState({ newLocation: '' });
          // A known location is already in the list, so only a newly stored one needs the reload.
          if (!known) await reads.locations();
          // Works on the destinations as they are now, not as they were before the request. Adding
          // 7 to [3, 7] or adding an empty id leaves the list as it is.
          changeTemplateDraftIfOpen(viewModel, draft, ({ destinationIds }) => ({
            destinationIds: !id || destinationIds.includes(id) ? destinationIds : [...destinationIds, id],
          }));
          return `Stored location ${known?.label ?? name}. Added as a destination chip.`;
        },
        'Location was not saved.',
      );
    },
  };
}

/**
 * Serves both as the request body and as the key for noticing changes, so a field added here also
 * makes its changes load the pairs again.
 */
function pairsQuery({ originIds, destinationIds, excluded }: MileageTemplateDraft) {
  return { origin_ids: originIds, destination_ids: destinationIds, excluded_pair_keys: excluded };
}
