import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay, readTruckOwnerId } from '@/records/trucks/truckOwner';
import type { OpenList } from '@/resource-list/contract/openList';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { truckSlice } from './truckSlice';

export const NO_OWNER_FILTER = { truckOwnerFilterId: '', truckOwnerFilterText: '' };

/** All owners of the trucks in the list. If two have the same name, a plate tells them apart. */
export const truckOwnerFilterOptions = memoizeByObject((trucks: readonly JsonRecord[]): readonly TypeaheadOption[] => {
  const owners = new Map<string, { readonly name: string; readonly plate: string; count: number }>();
  const namesakes = new Map<string, number>();
  for (const truck of trucks) {
    const id = readTruckOwnerId(truck);
    if (!id) continue;
    const known = owners.get(id);
    if (known) {
      known.count += 1;
      continue;
    }
    const name = readTruckOwnerDisplay(truck) || 'Owner';
    owners.set(id, { name, plate: readTruckNumber(truck), count: 1 });
    namesakes.set(name, (namesakes.get(name) ?? 0) + 1);
  }
  return [...owners]
    .map(([id, { name, plate, count }]) => {
      const isAmbiguous = (namesakes.get(name) ?? 0) > 1;
      return { id, label: isAmbiguous ? `${name} · ${plate || count} trucks` : `${name} (${count})` };
    })
    .sort((a, b) => compareIgnoringCase(a.label, b.label));
});

/** Clears the owner filter when the chosen owner has no trucks left. */
export function watchTruckOwnerFilter(list: OpenList): () => void {
  return list.subscribe(() => {
    const { truckOwnerFilterId: chosen } = list.read(truckSlice);
    if (!chosen) return;
    const trucks = list.rows('loaded');
    if (trucks.length > 0 && !truckOwnerFilterOptions(trucks).some(({ id }) => id === chosen)) {
      list.write(truckSlice, NO_OWNER_FILTER);
    }
  });
}
