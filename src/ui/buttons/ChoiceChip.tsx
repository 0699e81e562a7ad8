import { type PressableProps, StyleSheet, Text } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';

import { ButtonPressable } from './ButtonPressable';
import { selectedAriaProps } from './selectedAriaProps';

interface ChoiceChipProps extends Pick<PressableProps, 'aria-expanded'> {
  readonly label: string;
  onPress(): void;
  readonly selected?: boolean;
}

export function ChoiceChip({ label, onPress, selected, ...state }: ChoiceChipProps) {
  const styles = useStyles(buildStyles);
  return (
    <ButtonPressable
      {...state}
      aria-label={label}
      {...selectedAriaProps(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, selected && styles.selected, pressed && styles.pressed]}
    >
      <Text style={[styles.text, selected && styles.selectedText]}>{label}</Text>
    </ButtonPressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    chip: {
      // A long label wraps instead of making the chip too wide.
      maxWidth: '100%',
      minHeight: 44,
      justifyContent: 'center',
      paddingVertical: PREMIUM_SPACE.sm,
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
