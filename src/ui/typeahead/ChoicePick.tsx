import { choicePickerProps, type PickerChoice } from './choicePickerProps';
import { TypeaheadSelect } from './TypeaheadSelect';
import type { LoadedOptions } from './types';

interface ChoicePickProps {
  readonly label: string;
  readonly value: PickerChoice;
  readonly options: LoadedOptions;
  readonly error?: string;
  onChange(value: PickerChoice): void;
}

/** A picker for one record from a list that the form has loaded. */
export function ChoicePick({ label, value, options, error, onChange }: ChoicePickProps) {
  return (
    <TypeaheadSelect
      {...choicePickerProps(value, onChange)}
      label={label}
      options={options}
      error={error}
      showInitialOnFocus
      nativePresentation="inline"
    />
  );
}
