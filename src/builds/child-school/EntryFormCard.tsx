/*
 * Draws the form for one kind of entry: a card with rows of inputs and a save button. The typed
 * text lives in `form`, while checking, storing and clearing after a save are up to the caller's
 * `onSave`.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';
import type { IconName } from '@/ui/icons/Icon';

import { Card, type CardProps } from './Card';
import { type EntryFormField, FieldRows } from './FieldRows';
import type { EntryForm } from './useEntryForm';

/**
 * `Name` links the two: the fields in `rows` are keys of the values in `form`.
 */
interface EntryFormCardProps<Name extends string> extends Omit<CardProps, 'children'> {
  readonly rows: readonly (readonly EntryFormField<Name>[])[];
  readonly form: EntryForm<Name>;
  readonly icon: IconName;
  readonly saveLabel: string;
  onSave(): void;
}

export function EntryFormCard<Name extends string>({
  rows,
  form,
  icon,
  saveLabel,
  onSave,
  ...card
}: EntryFormCardProps<Name>) {
  // Cancel appears only while a saved entry is edited. It just clears the form, and the saved
  // entry stays as it was.
  return (
    <Card {...card}>
      <FieldRows rows={rows} values={form.fields} onChange={form.change} />
      <View style={styles.buttons}>
        <ActionButton icon={icon} label={saveLabel} onPress={onSave} style={styles.save} />
        {form.editedId !== null && <ActionButton tone="plain" label="Cancel" onPress={form.clear} />}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  save: { flexGrow: 1 },
});
