import { useId } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';

import { FieldError } from './FieldError';
import { buildFieldStyles } from './fieldStyles';

interface CompactChoiceRowProps<Id extends string> {
  readonly label: string;
  readonly value: Id;
  readonly options: readonly { readonly id: Id; readonly label: string }[];
  onChange(id: Id): void;
  readonly error?: string | null;
}

export function CompactChoiceRow<Id extends string>({
  label,
  value,
  options,
  onChange,
  error,
}: CompactChoiceRowProps<Id>) {
  const field = useStyles(buildFieldStyles);
  const styles = useStyles(buildStyles);
  const errorId = useId();
  return (
    <View role="group" aria-label={label} {...(error && { 'aria-describedby': errorId })} style={field.field}>
      <Text style={field.caption}>{label}</Text>
      <View style={styles.chips}>
        {options.map((option) => {
          const selected = option.id === value;
          return (
            <Pressable
              key={option.id}
              role="button"
              aria-label={option.label}
              {...selectedAriaProps(selected)}
              onPress={() => onChange(option.id)}
              style={({ pressed }) => [styles.chip, selected && styles.selected, pressed && styles.pressed]}
            >
              <Text style={[styles.text, selected && styles.selectedText]}>{option.label}</Text>
            </Pressable>
          );
        })}
      </View>
      <FieldError id={errorId} message={error} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    chip: {
      minHeight: 44,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.lg,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.pill,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    pressed: { opacity: 0.8 },
    text: { fontSize: 14, fontWeight: '600', color: palette.ink },
    selectedText: { fontWeight: '700', color: selectedTextColour(palette) },
  });
