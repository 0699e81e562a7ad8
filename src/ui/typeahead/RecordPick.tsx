import { useState } from 'react';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { autoLoadField, choiceLoader } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';

import { ChoicePick } from './ChoicePick';
import type { PickerChoice } from './choicePickerProps';

interface RecordPickProps {
  readonly label: string;
  /** Empty if no record is chosen. */
  readonly id: string;
  readonly options: Loaded<readonly PickerChoice[]>;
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
export function useRecordOptions(
  token: string,
  path: string,
  nameOf: (record: JsonRecord) => string,
): Loaded<readonly PickerChoice[]> {
  const [viewModel] = useState(() => {
    const first: { readonly records: Loaded<readonly PickerChoice[]> } = { records: LOADING };
    const created = createViewModel(first);
    autoLoadField(created, 'records', choiceLoader(token, path, nameOf));
    return created;
  });
  useAutoReload(viewModel);
  return useStore(viewModel.store, ({ records }) => records);
}
