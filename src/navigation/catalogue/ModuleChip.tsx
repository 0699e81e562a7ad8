/*
 * Draws a module's icon and title as one button and passes presses to the caller. MyMenu places it
 * in a bordered chip beside its move or unpin buttons, which is why there is no border or
 * background here.
 */
import { StyleSheet, Text } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { getModuleIconName } from '@/navigation/modules/icons';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { Icon } from '@/ui/icons/Icon';

/** The caller draws the chip around this button, and may add others to it. */
export function ModuleChip({ module, onPress }: { readonly module: ModuleEntry; onPress(): void }) {
  const styles = useStyles(buildStyles);
  // Icon takes its colour as a prop and not from a style sheet, so the palette is needed here as
  // well.
  const { palette } = usePremiumTheme();
  return (
    <ChromePressable onPress={onPress} style={styles.chip}>
      <Icon name={getModuleIconName(module.id)} size={18} color={accentTextColour(palette)} />
      <Text style={styles.title}>{module.title}</Text>
    </ChromePressable>
  );
}

/**
 * Both the button and the title may shrink, so a long title wraps and leaves room for the buttons
 * beside it.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    chip: {
      minHeight: 44,
      flexShrink: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
    },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
  });
