import { showAlert } from '@/platform/dialogs';

import { Card } from './Card';
import { EmptyState } from './EmptyState';
import { FieldRow } from './FieldRow';
import { FormButtons } from './FormButtons';
import { LabeledInput } from './LabeledInput';
import { type DiaryEntry, makeId, withEntry, withoutEntry } from './schoolDocument';
import type { EntryForm } from './useEntryForm';
import type { UpdateSchool } from './useSchoolDocument';
import { todayText, useToday } from './useToday';
import { WrittenEntry } from './WrittenEntry';

export type DiaryFields = Omit<DiaryEntry, 'id'>;

interface DiaryTabProps {
  readonly diary: readonly DiaryEntry[];
  readonly form: EntryForm<DiaryFields>;
  readonly update: UpdateSchool;
}

export function DiaryTab({ diary, form, update }: DiaryTabProps) {
  const today = useToday();
  const { fields, editedId } = form;

  const save = () => {
    const body = fields.body.trim();
    if (!body) {
      showAlert('Empty diary', 'Write your diary first.');
      return;
    }
    const entry = { id: editedId ?? makeId(), date: fields.date.trim() || todayText(), body };
    update((data) => ({ ...data, diary: withEntry(data.diary, entry) }));
    form.clear();
  };

  return (
    <>
      <Card title="Diary book" hint="Write what happened at school today.">
        <FieldRow>
          <LabeledInput
            label="Date"
            placeholder={today}
            value={fields.date}
            onChangeText={(date) => form.change({ date })}
          />
        </FieldRow>
        <FieldRow>
          <LabeledInput
            label="Diary"
            placeholder="Today I learned..."
            multiline
            value={fields.body}
            onChangeText={(body) => form.change({ body })}
          />
        </FieldRow>
        <FormButtons
          icon="book"
          saveLabel={editedId ? 'Save diary' : 'Add diary'}
          editing={editedId !== null}
          onSave={save}
          onCancel={form.clear}
        />
      </Card>
      {diary.length === 0 && <EmptyState icon="book-outline" text="Your diary book is empty." />}
      {diary.map(({ id, date, body }) => (
        <WrittenEntry
          key={id}
          title={date}
          body={body}
          edited={id === editedId}
          onEdit={() => form.edit(id, { date, body })}
          onDelete={() => update((data) => ({ ...data, diary: withoutEntry(data.diary, id) }))}
        />
      ))}
    </>
  );
}
