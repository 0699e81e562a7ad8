import { showAlert } from '@/platform/dialogs';

import { Card } from './Card';
import { EmptyState } from './EmptyState';
import { FieldRow } from './FieldRow';
import { FormButtons } from './FormButtons';
import { LabeledInput } from './LabeledInput';
import { makeId, type Note, withEntry, withoutEntry } from './schoolDocument';
import type { EntryForm } from './useEntryForm';
import type { UpdateSchool } from './useSchoolDocument';
import { WrittenEntry } from './WrittenEntry';

export type NoteFields = Omit<Note, 'id'>;

interface NotesTabProps {
  readonly notes: readonly Note[];
  readonly form: EntryForm<NoteFields>;
  readonly update: UpdateSchool;
}

export function NotesTab({ notes, form, update }: NotesTabProps) {
  const { fields, editedId } = form;

  const save = () => {
    const title = fields.title.trim();
    const body = fields.body.trim();
    if (!title && !body) {
      showAlert('Empty note', 'Write something first.');
      return;
    }
    const note = { id: editedId ?? makeId(), title: title || 'My note', body };
    update((data) => ({ ...data, notes: withEntry(data.notes, note) }));
    form.clear();
  };

  return (
    <>
      <Card title="My notes" hint="Write homework, reminders, and ideas.">
        <FieldRow>
          <LabeledInput
            label="Title"
            placeholder="Homework"
            value={fields.title}
            onChangeText={(title) => form.change({ title })}
          />
        </FieldRow>
        <FieldRow>
          <LabeledInput
            label="Note"
            placeholder="Write your note here..."
            multiline
            value={fields.body}
            onChangeText={(body) => form.change({ body })}
          />
        </FieldRow>
        <FormButtons
          icon="save"
          saveLabel={editedId ? 'Save note' : 'Add note'}
          editing={editedId !== null}
          onSave={save}
          onCancel={form.clear}
        />
      </Card>
      {notes.length === 0 && <EmptyState icon="create-outline" text="No notes yet." />}
      {notes.map(({ id, title, body }) => (
        <WrittenEntry
          key={id}
          title={title}
          body={body}
          edited={id === editedId}
          onEdit={() => form.edit(id, { title, body })}
          onDelete={() => update((data) => ({ ...data, notes: withoutEntry(data.notes, id) }))}
        />
      ))}
    </>
  );
}
