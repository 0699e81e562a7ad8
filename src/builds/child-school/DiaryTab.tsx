/*
 * Shows a form for a diary entry above the saved ones. Editing copies an entry into the form,
 * which belongs to the parent; saving hands the entry to `update` and then clears the form.
 */
import { showAlert } from '@/platform/dialogs';

import { EmptyState } from './EmptyState';
import { EntryFormCard } from './EntryFormCard';
import { type DiaryEntry, makeId, removeEntry, upsertEntry } from './schoolData';
import type { EntryForm } from './useEntryForm';
import type { UpdateSchoolData } from './useSchoolData';
import { formatToday, useToday } from './useToday';
import { WrittenEntry } from './WrittenEntry';

interface DiaryTabProps {
  readonly diary: readonly DiaryEntry[];
  readonly form: EntryForm<'date' | 'body'>;
  readonly update: UpdateSchoolData;
}

export function DiaryTab({ diary, form, update }: DiaryTabProps) {
  // Serves only as the placeholder, which moves on when the day changes. Saving asks for the date
  // again.
  const today = useToday();
  const { fields, editedId } = form;

  const save = () => {
    // Spaces alone count as empty. The form isn't cleared then, so a typed date stays.
    const body = fields.body.trim();
    if (!body) {
      showAlert('Empty diary', 'Write your diary first.');
      return;
    }
    // An edited entry keeps its id, so it takes the place of the old one instead of becoming a
    // second. The date needs `||`, not `??`: a date of two spaces is trimmed to an empty text,
    // which must also turn into today.
    const entry = { id: editedId ?? makeId(), date: fields.date.trim() || formatToday(), body };
    update((data) => ({ ...data, diary: upsertEntry(data.diary, entry) }));
    form.clear();
  };

  return (
    <>
      <EntryFormCard
        title="Diary book"
        hint="Write what happened at school today."
        rows={[
          [{ name: 'date', label: 'Date', placeholder: today }],
          [{ name: 'body', label: 'Diary', placeholder: 'Today I learned...', multiline: true }],
        ]}
        form={form}
        icon="book"
        saveLabel={editedId ? 'Save diary' : 'Add diary'}
        onSave={save}
      />
      {diary.length === 0 && <EmptyState icon="book-outline" text="Your diary book is empty." />}
      {diary.map(({ id, date, body }) => (
        <WrittenEntry
          key={id}
          title={date}
          body={body}
          edited={id === editedId}
          onEdit={() => form.edit(id, { date, body })}
          onDelete={() => update((data) => ({ ...data, diary: removeEntry(data.diary, id) }))}
        />
      ))}
    </>
  );
}
