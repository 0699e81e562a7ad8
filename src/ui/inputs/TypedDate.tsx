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
  /** Ties the field to the message below it, when there is one. */
  readonly refusal?: object;
  /** A date when absent. */
  readonly kind?: 'date' | 'time';
}

const HINTS = {
  date: 'Type YYYY-MM-DD. The calendar is unavailable on this build.',
  time: 'Type HH:MM. The clock is unavailable on this build.',
};

/** For a phone without a calendar or clock of its own. */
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
