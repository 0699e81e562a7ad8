/*
 * Draws one tab as an icon above a short label, in pink with white words while it is active. Which
 * tab is active is the parent's decision; a press just calls onPress.
 */
import { Pressable, StyleSheet, Text } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { PINK } from './schoolPalette';

interface TabButtonProps {
  readonly icon: IconName;
  readonly label: string;
  readonly active: boolean;
  onPress(): void;
}

export function TabButton({ icon, label, active, onPress }: TabButtonProps) {
  const styles = useStyles(buildStyles);
  // The icon takes a colour and the text takes a style, so both read the same entry and can't end
  // up in different colours.
  const words = active ? styles.activeWords : styles.words;
  return (
    <Pressable
      role="tab"
      aria-selected={active}
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.tab, active && styles.active, pressed && styles.pressed]}
    >
      <Icon name={icon} size={20} color={words.color} />
      <Text numberOfLines={1} style={[styles.label, words]}>
        {label}
      </Text>
    </Pressable>
  );
}

/**
 * With the same basis and flexGrow, tabs in one row get equal widths whatever their labels. The
 * active style must follow tab in the style list, because its background replaces the card colour.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tab: {
      flexGrow: 1,
      flexBasis: 64,
      minHeight: 56,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 2,
      borderRadius: 16,
      backgroundColor: palette.card,
    },
    active: { backgroundColor: PINK },
    pressed: { opacity: 0.88 },
    label: { fontSize: 12, fontWeight: '700' },
    words: { color: accentTextColour(palette) },
    activeWords: { color: '#FFFFFF' },
  });
