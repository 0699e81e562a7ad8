import type { JsonRecord } from '@/core/json/jsonRecord';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import type { ReferenceName } from '@/resource-list/engine/referenceSources';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import type { RecordForms, TextFieldName } from '@/resource-list/forms/recordForms';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadOption, type TypeaheadProps } from '@/ui/typeahead/types';

interface FormPickerProps<Draft extends object>
  extends Pick<TypeaheadProps, 'label' | 'placeholder' | 'hint' | 'showInitialOnFocus'> {
  readonly forms: RecordForms<Draft>;
  readonly rowId: string;
  /** The draft's field for the id of the chosen record. Its error appears below the picker. */
  readonly field: TextFieldName<Draft>;
  /** The draft's field for the text in the picker. */
  readonly query: TextFieldName<Draft>;
  readonly from: ReferenceName;
  options(rows: readonly JsonRecord[]): readonly TypeaheadOption[];
}

/** Chooses a related record, such as the owner or brand, in the form of a truck or trailer. */
export function FormPicker<Draft extends object>({
  forms,
  rowId,
  field,
  query,
  from,
  options,
  ...picker
}: FormPickerProps<Draft>) {
  const list = useOpenList();
  const textOf = (name: TextFieldName<Draft>) => (open: typeof list) =>
    String(forms.getForm(open, rowId).state.draft[name] ?? '');
  const choice = { id: useListState(textOf(field)), label: useListState(textOf(query)) };
  const message = useListState((open) => forms.getForm(open, rowId).state.errors[field]);
  const { rows, status, error } = useListState((open) => readReferenceList(open, from));
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      maxVisible={25}
      {...picker}
      {...choicePickerProps(choice, ({ id, label }) => {
        forms.getForm(list, rowId).updateText(field, id);
        forms.getForm(list, rowId).updateText(query, label);
      })}
      options={options(rows)}
      emptyOptionsHint={error ?? (status === 'loading' ? 'Loading… keep typing or wait.' : undefined)}
      error={message}
    />
  );
}
