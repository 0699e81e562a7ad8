/*
 * Shows a caption above a text input and outlines the box while it has focus. The text lives with
 * the caller, which gets each change through onChangeText; the one state kept here is the focus.
 */
import { useState } from 'react';
import { StyleSheet, Text, type TextInputProps, View } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { KeyboardTextInput } from '@/ui/keyboard/KeyboardTextInput';

export interface LabeledInputProps extends Pick<TextInputProps, 'multiline' | 'keyboardType'> {
  readonly label: string;
  readonly value: string;
  readonly placeholder: string;
  onChangeText(text: string): void;
}

/**
 * The label serves twice, as the visible caption and as the input's aria-label, so screen readers
 * name the box too.
 */
export function LabeledInput({ label, multiline, ...input }: LabeledInputProps) {
  const fieldStyles = useStyles(buildFieldStyles);
  const styles = useStyles(buildStyles);
  const [focused, setFocused] = useState(false);
  return (
    <View style={[fieldStyles.field, styles.field]}>
      <Text style={fieldStyles.caption}>{label}</Text>
      <KeyboardTextInput
        {...input}
        aria-label={label}
        multiline={multiline}
        placeholderTextColor={styles.placeholder.color}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[fieldStyles.box, fieldStyles.text, multiline && styles.tall, focused && fieldStyles.focused]}
      />
    </View>
  );
}

/**
 * The placeholder entry is never applied as a style. Its colour is read from it, because
 * placeholderTextColor takes a colour and not a style.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    field: { flexGrow: 1, flexBasis: 130, minWidth: 130 },
    tall: { minHeight: 110, textAlignVertical: 'top' },
    placeholder: { color: palette.scheme === 'dark' ? '#9B85B8' : '#9272BD' },
  });
