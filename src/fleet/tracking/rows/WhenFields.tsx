/*
 * Draws a date field and a time field side by side and reports edits without checking them. The
 * values come from the caller, which keeps them and passes them back in.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import type { DateTimeDraft } from './routeDrafts';

interface WhenFieldsProps {
  readonly label: string;
  /**
   * A missing date or time is shown as an empty field.
   */
  readonly when: DateTimeDraft;
  readonly disabled: boolean;
  /**
   * Gets the edited part alone, { date } or { time }. The caller has to merge it with the rest, or
   * editing one field would lose the other.
   */
  onChange(change: DateTimeDraft): void;
}

/** Fields for a date and an optional time in Tanzania. */
export function WhenFields({ label, when, disabled, onChange }: WhenFieldsProps) {
  return (
    <View style={styles.line}>
      <View style={styles.date}>
        <DatePickField label={label} value={when.date ?? ''} onChange={(date) => onChange({ date })} />
      </View>
      <FormTextField
        label="Time (optional)"
        placeholder="HH:MM"
        accessibilityLabel={`${label}, time in Tanzania as HH:MM (optional)`}
        value={when.time ?? ''}
        onChangeText={(time) => onChange({ time })}
        keyboardType="numbers-and-punctuation"
        autoCapitalize="none"
        editable={!disabled}
        containerStyle={styles.time}
      />
    </View>
  );
}

/**
 * Built once outside the component, because nothing here depends on the palette.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexGrow: 1, gap: PREMIUM_SPACE.sm },
  date: { flexGrow: 1, flexShrink: 1, flexBasis: 150 },
  time: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
});
