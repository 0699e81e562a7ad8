import type { TypeaheadOption } from './types';

/** What a form knows about a chosen record. Without an id, `label` is text that the user has typed, but not chosen. */
export interface PickerChoice {
  readonly id: string;
  readonly label: string;
}

/**
 * Connects a picker with a `Choice`. Typing removes the choice, leaving the field restores it, and clearing the field
 * removes it for good.
 */
export function choicePickerProps(value: PickerChoice, onChange: (choice: PickerChoice) => void) {
  return {
    value: value.label,
    chosen: value.id ? value : null,
    onChangeText: (label: string) => onChange({ id: '', label }),
    onSelect: ({ id, label }: TypeaheadOption) => onChange({ id: String(id), label }),
  };
}
