import { useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { referenceSlice } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { personalNames } from './personalNames';
import { personalOwnerFilterOptions } from './personalOwnerOptions';
import { personalSlice } from './personalSlice';

const HELP = [
  'Owner selection searches that person’s full authorised history on the server. Description search is a separate field above. Date chips default to all dates, newest first. Exports follow the same filters. Duplicate names stay as separate owners — pick the person from the list.',
  'Selecting an owner does not change the description search. Clear owner is a separate action.',
].join('\n');
const NOBODY = { personalOwnerFilterId: '', personalOwnerFilterLabel: '' };

export function PersonalOwnerFilter() {
  const list = useOpenList();
  const { personalOwnerFilterId: ownerId, personalOwnerFilterLabel: label } = useListState((open) =>
    open.read(personalSlice),
  );
  const firstLabel = useListState((open) => open.opening().props.initialPersonalOwnerFilterLabel);
  const owners = useListState((open) => open.read(referenceSlice).truckOwners.rows);
  const names = useListState(personalNames);
  const records = useDeferredValue(useListState((open) => open.rows('dated')));
  const options = personalOwnerFilterOptions(owners, records, names);
  const owner = options.find(({ id }) => id === ownerId) ?? { id: ownerId, label: firstLabel || ownerId };
  const knownName = owner.label === ownerId ? '' : owner.label;
  return (
    <View style={styles.filter}>
      <TypeaheadSelect
        // A list that was opened for an id has no name for it before the owners are here.
        value={label && label === ownerId ? knownName : label}
        options={options}
        // Typing alone changes no filter: whoever leaves the field finds the chosen owner in it again.
        chosen={ownerId ? owner : null}
        onChangeText={(typed) => list.write(personalSlice, { personalOwnerFilterLabel: typed })}
        onSelect={({ id, label: name }) =>
          list.write(personalSlice, { personalOwnerFilterId: String(id), personalOwnerFilterLabel: name })
        }
        onClear={() => list.write(personalSlice, NOBODY)}
        label={null}
        placeholder="Select truck owner…"
        // Whoever uses the filter reads about it; for everybody else the rows stand higher.
        hint={label ? HELP : undefined}
        showInitialOnFocus={false}
        showLoadingWhenEmpty={false}
        nativePresentation="inline"
      />
      {ownerId !== '' && (
        <ActionButton
          label="Clear owner filter"
          tone="plain"
          onPress={() => list.write(personalSlice, NOBODY)}
          style={styles.clear}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  filter: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
  clear: { alignSelf: 'flex-start', minHeight: 44 },
});
