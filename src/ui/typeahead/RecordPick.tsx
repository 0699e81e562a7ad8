import { useState } from 'react';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk } from '@/core/desks/desk';
import { choicesOf, readInto } from '@/core/desks/readInto';
import { useDesk } from '@/core/desks/useDesk';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { ChoicePick } from './ChoicePick';
import type { Choice } from './choicePickerProps';

interface RecordPickProps {
  readonly label: string;
  /** Empty if no record is chosen. */
  readonly id: string;
  readonly options: Loaded<readonly Choice[]>;
  onChange(id: string): void;
}

/** A picker for forms that only send the id of a record. Users choose the record by its name. */
export function RecordPick({ label, id, options, onChange }: RecordPickProps) {
  const [typed, setTyped] = useState('');
  const chosen = id === '' ? undefined : options.value?.find((option) => option.id === id);
  return (
    <ChoicePick
      label={label}
      value={chosen ?? { id: '', label: typed }}
      options={options}
      onChange={(choice) => {
        setTyped(choice.id ? '' : choice.label);
        if (choice.id !== id) onChange(choice.id);
      }}
    />
  );
}

/** Loads the records at `path` as options for a picker. */
export function useRecordChoices(
  token: string,
  path: string,
  nameOf: (record: JsonRecord) => string,
): Loaded<readonly Choice[]> {
  const [desk] = useState(() => {
    const first: { readonly records: Loaded<readonly Choice[]> } = { records: LOADING };
    const created = createDesk(first);
    readInto(created, 'records', choicesOf(token, path, nameOf));
    return created;
  });
  useDesk(desk);
  return useStore(desk.store, ({ records }) => records);
}
