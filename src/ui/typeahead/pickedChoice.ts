import type { TypeaheadOption } from './types';

/** A record that a form holds: its id, and what the field shows. Without an id, text that was only typed. */
export interface Choice {
  readonly id: string;
  readonly label: string;
}

/** Binds a picker to such a choice: typing drops it, leaving the field puts it back, an emptied field has none. */
export function pickedChoice(value: Choice, onChange: (choice: Choice) => void) {
  return {
    value: value.label,
    chosen: value.id ? value : null,
    onChangeText: (label: string) => onChange({ id: '', label }),
    onSelect: ({ id, label }: TypeaheadOption) => onChange({ id: String(id), label }),
  };
}
