import { useState } from 'react';

/** What is typed for a new entry, or for the one being edited. */
export interface EntryForm<F> {
  readonly fields: F;
  readonly editedId: string | null;
  change(fields: Partial<F>): void;
  edit(id: string, fields: F): void;
  clear(): void;
}

/** `empty` is always the same object. `showForm` brings the fields into sight when an entry is taken up. */
export function useEntryForm<F extends object>(empty: F, showForm: () => void): EntryForm<F> {
  const [form, setForm] = useState<Pick<EntryForm<F>, 'fields' | 'editedId'>>({ fields: empty, editedId: null });
  return {
    ...form,
    change: (fields) => setForm((before) => ({ ...before, fields: { ...before.fields, ...fields } })),
    edit: (editedId, fields) => {
      setForm({ fields, editedId });
      showForm();
    },
    clear: () => setForm({ fields: empty, editedId: null }),
  };
}
