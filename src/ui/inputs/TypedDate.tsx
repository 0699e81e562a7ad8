import { useState } from 'react';
import { Text } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { KeyboardTextInput } from '@/ui/keyboard/KeyboardTextInput';

import { buildFieldStyles } from './fieldStyles';

export interface TypedDateProps {
  readonly value: string;
  onChange(ymd: string): void;
  readonly label?: string;
  readonly emptyLabel: string;
  readonly disabled?: boolean;
  /** Connects the field with its error message. */
  readonly refusal?: object;
  /** The default is a date. */
  readonly kind?: 'date' | 'time';
}

const HINTS = {
  date: 'Type YYYY-MM-DD. The calendar is unavailable on this build.',
  time: 'Type the time as HH:MM, for example 14:30.',
};

/** A text field for dates and times, for phones without a date picker. */
export function TypedDate({
  value,
  onChange,
  label,
  emptyLabel,
  disabled = false,
  refusal,
  kind = 'date',
}: TypedDateProps) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const [focused, setFocused] = useState(false);
  return (
    <>
      <KeyboardTextInput
        {...refusal}
        value={value}
        onChangeText={(text) => onChange(text.trim())}
        aria-label={label ? `${label}. ${emptyLabel}` : emptyLabel}
        placeholder={emptyLabel}
        placeholderTextColor={palette.muted}
        editable={!disabled}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[
          styles.box,
          styles.text,
          refusal && styles.refused,
          focused && styles.focused,
          disabled && styles.disabled,
        ]}
      />
      <Text style={styles.hint}>{HINTS[kind]}</Text>
    </>
  );
}
