/*
 * Adapts the typeahead to a single choice value, where picking an option stores its id with its
 * label, and typing stores the text with an empty id.
 */
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadProps } from '@/ui/typeahead/types';

import { withOptionLabel } from './pickerOptions';
import { NO_CHOICE } from './routeDraft';

interface ChoiceFieldProps extends Omit<TypeaheadProps, 'value' | 'chosen' | 'onChangeText' | 'onSelect'> {
  readonly choice: ListChoice;
  onChoose(choice: ListChoice): void;
}

/** A picker that forgets its choice when the user edits the text. */
export function ChoiceField({ choice, onChoose, ...picker }: ChoiceFieldProps) {
  // A choice may come with an id but no label, as openAssignForm sets it, so the label is looked
  // up among the options at each render.
  const chosen = withOptionLabel(choice, picker.options);
  return (
    <TypeaheadSelect
      nativePresentation="inline"
      showInitialOnFocus
      {...picker}
      value={chosen.label}
      chosen={chosen.id ? chosen : null}
      onChangeText={(label) => onChoose(label.trim() ? { id: '', label } : NO_CHOICE)}
      onSelect={({ id, label }) => onChoose({ id: String(id), label })}
    />
  );
}
