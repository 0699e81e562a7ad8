import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { FilterPicker } from '@/resource-list/frame/FilterPicker';

import { getPersonalNameLookups } from './personalNames';
import { personalOwnerFilterOptions } from './personalOwnerOptions';
import { personalSlice } from './personalSlice';

const NOBODY = { personalOwnerFilterId: '', personalOwnerFilterLabel: '' };

export function PersonalOwnerFilter() {
  const list = useOpenList();
  const { personalOwnerFilterId: ownerId, personalOwnerFilterLabel: label } = useListState((open) =>
    open.read(personalSlice),
  );
  const firstLabel = useListState((open) => open.getSetup().props.initialPersonalOwnerFilterLabel);
  const owners = useListState((open) => readReferenceList(open, 'truckOwners').rows);
  const names = useListState(getPersonalNameLookups);
  const records = useSettledState((open) => open.rows('dated'));
  const options = personalOwnerFilterOptions(owners, records, names);
  const owner = options.find(({ id }) => id === ownerId) ?? { id: ownerId, label: firstLabel || ownerId };
  const clear = () => list.write(personalSlice, NOBODY);
  const knownName = owner.label === ownerId ? '' : owner.label;
  return (
    <FilterPicker
      // A list that was opened with an owner's id shows no name until the owners have loaded.
      value={label && label === ownerId ? knownName : label}
      options={options}
      // Typing alone doesn't change the filter. On blur, the chosen owner's name is restored.
      chosen={ownerId ? owner : null}
      onChangeText={(typed) => list.write(personalSlice, { personalOwnerFilterLabel: typed })}
      onSelect={({ id, label: name }) =>
        list.write(personalSlice, { personalOwnerFilterId: String(id), personalOwnerFilterLabel: name })
      }
      onClear={clear}
      placeholder="Select truck owner…"
      clearButton={ownerId !== '' && { label: 'Clear owner filter', onPress: clear }}
    />
  );
}
