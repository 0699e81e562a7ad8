/*
 * Holds the typed fields of a form together with the id of the entry being edited, which is null
 * for a new entry. Both are set in one step, so the fields never belong to another id.
 */
import { useState } from 'react';

type Fields<Name extends string> = Readonly<Record<Name, string>>;

/** What the user has typed for a new entry, or for the one being edited. */
export interface EntryForm<Name extends string> {
  readonly fields: Fields<Name>;
  readonly editedId: string | null;
  change(name: Name, text: string): void;
  edit(id: string, fields: Fields<Name>): void;
  clear(): void;
}

export function useEntryForm<Name extends string>(empty: Fields<Name>): EntryForm<Name> {
  const [form, setForm] = useState<Pick<EntryForm<Name>, 'fields' | 'editedId'>>({ fields: empty, editedId: null });
  return {
    ...form,
    // Builds on the latest state, so two changes in a row don't undo each other.
    change: (name, text) => setForm((before) => ({ ...before, fields: { ...before.fields, [name]: text } })),
    edit: (editedId, fields) => setForm({ fields, editedId }),
    clear: () => setForm({ fields: empty, editedId: null }),
  };
}
