/*
 * Lets the child add, change and delete lessons, with one form above the list for both new and
 * existing ones. The form's editedId links the two parts: it picks the form's wording, marks the
 * lesson in the list and decides whether saving replaces or adds. Changes to the timetable go
 * through update, and the new list comes back as the timetable prop.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { Card } from './Card';
import { EmptyState } from './EmptyState';
import { EntryButtons } from './EntryButtons';
import { EntryFormCard } from './EntryFormCard';
import { type Lesson, makeId, removeEntry, upsertEntry } from './schoolData';
import { BLUE, mintBackground } from './schoolPalette';
import type { EntryForm } from './useEntryForm';
import type { UpdateSchoolData } from './useSchoolData';
import { buildEntryStyles } from './WrittenEntry';

interface TimetableTabProps {
  readonly timetable: readonly Lesson[];
  readonly form: EntryForm<'day' | 'time' | 'subject' | 'room'>;
  readonly update: UpdateSchoolData;
}

/**
 * Each inner array is one row of the form, so day and time stand together. The names must match
 * the form's field names, which are also the keys of a Lesson without its id.
 */
const FIELDS = [
  [
    { name: 'day', label: 'Day', placeholder: 'Monday' },
    { name: 'time', label: 'Time', placeholder: '8:00 AM' },
  ],
  [{ name: 'subject', label: 'Subject', placeholder: 'Math, English, Science...' }],
  [{ name: 'room', label: 'Class / room', placeholder: 'Room 4 or Teacher name' }],
] as const;

export function TimetableTab({ timetable, form, update }: TimetableTabProps) {
  const styles = useStyles(buildStyles);
  const entryStyles = useStyles(buildEntryStyles);
  const { fields, editedId } = form;

  const save = () => {
    // The keys stand in the same order as in readSchoolData. loadSchoolData compares the saved
    // text with a newly written one, so another order here would make it keep a needless copy at
    // the next start.
    const lesson = {
      id: editedId ?? makeId(),
      day: fields.day.trim(),
      time: fields.time.trim(),
      subject: fields.subject.trim(),
      room: fields.room.trim(),
    };
    // The room may stay empty, and the list then leaves out its line. The check comes after
    // trimming, so a subject of three spaces is refused. The return leaves the form as it was, so
    // nothing typed is lost.
    if (!lesson.subject || !lesson.day || !lesson.time) {
      showAlert('Missing timetable', 'Add day, time, and subject.');
      return;
    }
    // Works on the data passed in and not on the timetable prop, which may be older. An edited
    // lesson keeps its place in the list, and a new one goes to the top.
    update((data) => ({ ...data, timetable: upsertEntry(data.timetable, lesson) }));
    form.clear();
  };

  // Deletes after a second question, unlike NotesTab, which deletes at once.
  const askAndDelete = async (id: string) => {
    const confirmed = await confirmAction('Delete class?', 'Remove this timetable item?', {
      confirmText: 'Delete',
      destructive: true,
    });
    // The dialog may stay open for a while, so the list is filtered from the data at the time of
    // the answer, not from the time of the press.
    if (confirmed) update((data) => ({ ...data, timetable: removeEntry(data.timetable, id) }));
  };

  return (
    <>
      <EntryFormCard
        title={editedId ? 'Edit timetable' : 'Add school timetable'}
        hint="Add your subjects. You can edit or delete them anytime."
        style={styles.form}
        rows={FIELDS}
        form={form}
        icon="save"
        saveLabel={editedId ? 'Save changes' : 'Add class'}
        onSave={save}
      />
      {timetable.length === 0 && (
        <EmptyState icon="calendar-outline" text="Your timetable is empty. Add your first class." />
      )}
      {timetable.map(({ id, ...lesson }) => (
        <Card key={id} style={id === editedId && entryStyles.edited}>
          <View style={styles.lesson}>
            <View style={styles.badge}>
              <Text style={styles.day}>{lesson.day}</Text>
              <Text style={styles.time}>{lesson.time}</Text>
            </View>
            <View style={styles.words}>
              <Text style={entryStyles.title}>{lesson.subject}</Text>
              {lesson.room !== '' && <Text style={styles.room}>{lesson.room}</Text>}
            </View>
          </View>
          <EntryButtons
            entry={`${lesson.subject}, ${lesson.day}`}
            onEdit={() => form.edit(id, lesson)}
            onDelete={() => askAndDelete(id)}
          />
        </Card>
      ))}
    </>
  );
}

/**
 * The badge is at least 92 wide, so short days such as "Monday" line up from card to card. The
 * limit of 45% leaves room for the subject when a long text is typed as the day or time.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    form: { backgroundColor: mintBackground(palette) },
    lesson: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    badge: {
      minWidth: 92,
      maxWidth: '45%',
      alignItems: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderRadius: 14,
      backgroundColor: BLUE,
    },
    day: { fontSize: 14, fontWeight: '800', textAlign: 'center', color: '#FFFFFF' },
    time: { fontSize: 13, textAlign: 'center', color: '#FFFFFF' },
    words: { flex: 1, gap: 2 },
    room: { fontSize: 15, lineHeight: 22, color: palette.muted },
  });
