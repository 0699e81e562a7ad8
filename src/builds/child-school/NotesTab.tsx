/*
 * Lets the child write, change and delete notes, with one form above the list for both new and
 * existing notes. Edit copies a note into the form and sets editedId, which changes the button's
 * label and marks that note in the list. Saving passes the note to update and then clears the
 * form, which ends the editing.
 */
import { showAlert } from '@/platform/dialogs';

import { EmptyState } from './EmptyState';
import { EntryFormCard } from './EntryFormCard';
import { makeId, type Note, removeEntry, upsertEntry } from './schoolData';
import type { EntryForm } from './useEntryForm';
import type { UpdateSchoolData } from './useSchoolData';
import { WrittenEntry } from './WrittenEntry';

interface NotesTabProps {
  readonly notes: readonly Note[];
  readonly form: EntryForm<'title' | 'body'>;
  readonly update: UpdateSchoolData;
}

const FIELDS = [
  [{ name: 'title', label: 'Title', placeholder: 'Homework' }],
  [{ name: 'body', label: 'Note', placeholder: 'Write your note here...', multiline: true }],
] as const;

export function NotesTab({ notes, form, update }: NotesTabProps) {
  const { fields, editedId } = form;

  const save = () => {
    const title = fields.title.trim();
    const body = fields.body.trim();
    // The texts are already trimmed here, so spaces alone count as empty. Either a title or a body
    // is enough.
    if (!title && !body) {
      showAlert('Empty note', 'Write something first.');
      return;
    }
    // Keeping the edited id makes upsertEntry replace that note, while a new id adds one at the
    // top. A body of "Page 12" without a title is saved as "My note".
    const note = { id: editedId ?? makeId(), title: title || 'My note', body };
    update((data) => ({ ...data, notes: upsertEntry(data.notes, note) }));
    form.clear();
  };

  return (
    <>
      <EntryFormCard
        title="My notes"
        hint="Write homework, reminders, and ideas."
        rows={FIELDS}
        form={form}
        icon="save"
        saveLabel={editedId ? 'Save note' : 'Add note'}
        onSave={save}
      />
      {notes.length === 0 && <EmptyState icon="create-outline" text="No notes yet." />}
      {notes.map(({ id, title, body }) => (
        <WrittenEntry
          key={id}
          title={title}
          body={body}
          edited={id === editedId}
          onEdit={() => form.edit(id, { title, body })}
          onDelete={() => update((data) => ({ ...data, notes: removeEntry(data.notes, id) }))}
        />
      ))}
    </>
  );
}
