/*
 * Draws a pressable tile with a count above its label, and marks it when it is the selected one.
 * It keeps no state: the parent supplies the count and the selection and reacts to the press.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';

interface SummaryCountProps {
  readonly label: string;
  /** Null until the tasks have loaded. */
  readonly count: number | null;
  readonly selected: boolean;
  onPress(): void;
}

export function SummaryCount({ label, count, selected, onPress }: SummaryCountProps) {
  const styles = useStyles(buildStyles);
  // Both checks look for null and not for a falsy value, so a count of 0 is shown as 0 and read
  // out as "label: 0". Null shows a dash, and the spoken label then leaves the number out.
  return (
    <Pressable
      role="button"
      aria-label={count === null ? label : `${label}: ${count}`}
      {...selectedAriaProps(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.tile, selected && styles.selected, pressed && styles.pressed]}
    >
      <Text style={styles.count}>{count ?? '—'}</Text>
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

/**
 * With flex: 1, tiles that stand side by side in a row share its width equally.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tile: {
      flex: 1,
      minHeight: 56,
      alignItems: 'center',
      justifyContent: 'center',
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    pressed: { opacity: 0.8 },
    count: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    label: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.muted },
  });
