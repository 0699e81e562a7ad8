import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { pickedChoice } from '@/ui/typeahead/pickedChoice';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

interface ChoicePickProps {
  readonly label: string;
  readonly value: ListChoice;
  readonly options: readonly ListChoice[];
  onChange(value: ListChoice): void;
}

/** One record out of a list that the form has loaded. */
export function ChoicePick({ label, value, options, onChange }: ChoicePickProps) {
  return (
    <TypeaheadSelect
      {...pickedChoice(value, onChange)}
      label={label}
      options={options}
      showInitialOnFocus
      nativePresentation="inline"
    />
  );
}
