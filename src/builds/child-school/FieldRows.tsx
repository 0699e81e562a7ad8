import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';

import { LabeledInput, type LabeledInputProps } from './LabeledInput';

/** A field of a form. `name` is the key of its value. */
export interface EntryFormField<Name extends string> extends Omit<LabeledInputProps, 'value' | 'onChangeText'> {
  readonly name: Name;
}

interface FieldRowsProps<Name extends string> {
  /** Fields in the same row are side by side if the screen is wide enough. */
  readonly rows: readonly (readonly EntryFormField<Name>[])[];
  readonly values: Readonly<Record<Name, string>>;
  onChange(name: Name, text: string): void;
}

export function FieldRows<Name extends string>({ rows, values, onChange }: FieldRowsProps<Name>) {
  return rows.map((fields) => (
    <View key={fields[0]?.name} style={styles.row}>
      {fields.map(({ name, ...field }) => (
        <LabeledInput key={name} {...field} value={values[name]} onChangeText={(text) => onChange(name, text)} />
      ))}
    </View>
  ));
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md } });
