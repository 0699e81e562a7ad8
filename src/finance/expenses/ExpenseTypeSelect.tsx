import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { expenseTypeOptions } from './list/expenseTypeOptions';

interface ExpenseTypeSelectProps {
  readonly value: ListChoice;
  onChange(type: ListChoice): void;
  readonly error?: string;
}

/** The form around this field must load the expense types. */
export function ExpenseTypeSelect({ value, onChange, error }: ExpenseTypeSelectProps) {
  const types = useListState((list) => readReferenceList(list, 'expenseTypes'));
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      {...choicePickerProps(value, onChange)}
      label="Expense type"
      placeholder="Search expense type"
      options={useListState(expenseTypeOptions)}
      maxVisible={25}
      showInitialOnFocus
      showLoadingWhenEmpty={types.status === 'loading'}
      emptyOptionsHint={types.error ?? undefined}
      error={error}
    />
  );
}
