import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FilterPicker } from '@/resource-list/frame/FilterPicker';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';

import { expenseTruckOptions } from './expenseTruckOptions';
import { indirectExpenseSlice, isMonthlyExpensesListExact } from './indirectExpenseSlice';

const HELP = 'Chagua lori kuona indirect za lori hilo pekee. CSV, PDF na Excel zinafuata orodha iliyoonekana.';
const ANY_TRUCK = { monthlyTruckFilterId: '', monthlyTruckFilterText: '' };

/** Only the main list of monthly expenses can be filtered by truck. */
export function MonthlyTruckFilter() {
  return useListState((open) => isMonthlyExpensesListExact(open.getSetup().flags)) && <TruckPicker />;
}

function TruckPicker() {
  const list = useOpenList();
  const { monthlyTruckFilterId: truckId, monthlyTruckFilterText: text } = useListState((open) =>
    open.read(indirectExpenseSlice),
  );
  const options = expenseTruckOptions(useListState((open) => readReferenceList(open, 'trucks').rows));
  return (
    <FilterPicker
      {...choicePickerProps({ id: truckId, label: text }, ({ id, label }) =>
        list.write(indirectExpenseSlice, { monthlyTruckFilterId: id, monthlyTruckFilterText: label }),
      )}
      options={options}
      placeholder="Filter list by truck (optional)…"
      hint={text ? HELP : undefined}
      maxVisible={30}
      clearButton={
        truckId !== '' && {
          label: 'Clear truck filter',
          onPress: () => list.write(indirectExpenseSlice, ANY_TRUCK),
        }
      }
    />
  );
}
