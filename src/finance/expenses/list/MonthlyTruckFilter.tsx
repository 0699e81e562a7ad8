import { StyleSheet, View } from 'react-native';

import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import type { Row } from '@/resource-list/contract/row';
import { referenceSlice } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { indirectExpenseSlice } from './indirectExpenseSlice';

const ID = fieldList('id', 'truck_id');
const PLATE = fieldList('registration_number', 'registrationNumber', 'truck_registration_number', 'name');
const HELP = 'Chagua lori kuona indirect za lori hilo pekee. CSV, PDF na Excel zinafuata orodha iliyoonekana.';
const ANY_TRUCK = { monthlyTruckFilterId: '', monthlyTruckFilterText: '' };

/** Only the whole list can be asked for the expenses of one truck. */
export function MonthlyTruckFilter() {
  return useListState((open) => open.opening().flags.isMonthlyExpensesListExact) && <TruckPicker />;
}

function TruckPicker() {
  const list = useOpenList();
  const { monthlyTruckFilterId: truckId, monthlyTruckFilterText: text } = useListState((open) =>
    open.read(indirectExpenseSlice),
  );
  const options = truckOptions(useListState((open) => open.read(referenceSlice).trucks.rows));
  return (
    <View style={styles.filter}>
      <TypeaheadSelect
        value={text}
        options={options}
        onChangeText={(typed) =>
          list.write(indirectExpenseSlice, { monthlyTruckFilterId: '', monthlyTruckFilterText: typed })
        }
        onSelect={({ id, label }) =>
          list.write(indirectExpenseSlice, { monthlyTruckFilterId: String(id), monthlyTruckFilterText: label })
        }
        label={null}
        placeholder="Filter list by truck (optional)…"
        hint={text ? HELP : undefined}
        maxVisible={30}
        showInitialOnFocus={false}
        showLoadingWhenEmpty={false}
        nativePresentation="inline"
      />
      {truckId !== '' && (
        <ActionButton
          label="Clear truck filter"
          tone="plain"
          onPress={() => list.write(indirectExpenseSlice, ANY_TRUCK)}
          style={styles.clear}
        />
      )}
    </View>
  );
}

function truckOptions(trucks: readonly Row[]): readonly TypeaheadOption[] {
  return trucks.flatMap((truck) => {
    const id = firstPresentText(truck, ID);
    return id ? { id, label: firstPresentText(truck, PLATE) || id } : [];
  });
}

const styles = StyleSheet.create({
  filter: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
  clear: { alignSelf: 'flex-start', minHeight: 44 },
});
