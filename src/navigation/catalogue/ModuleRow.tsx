/*
 * Draws one module as a bordered row with its icon, title and short description, and a pin button
 * at the end. The row knows neither the menu nor the navigation: ModuleRows tells it whether the
 * module is pinned and supplies both actions. The two buttons are siblings and not nested, so
 * pressing the pin does not also open the module.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { getModuleIconName } from '@/navigation/modules/icons';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { moduleBlurb } from '@/navigation/modules/moduleWords';
import { Icon } from '@/ui/icons/Icon';

import { PinButton } from './PinButton';

interface ModuleRowProps {
  readonly module: ModuleEntry;
  /**
   * Chooses the label and the icon of the pin button as well as its colour. The tests find pinned
   * modules by the exact wording of that label.
   */
  readonly pinned: boolean;
  onOpen(): void;
  onTogglePin(): void;
}

export function ModuleRow({ module: { id, title }, pinned, onOpen, onTogglePin }: ModuleRowProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  // Only the description follows the language; the title is shown as the module gives it.
  const { lang } = useDriverLanguage();
  return (
    <View style={styles.row}>
      <ChromePressable aria-label={title} onPress={onOpen} style={styles.open}>
        <Icon name={getModuleIconName(id)} size={22} color={accentTextColour(palette)} />
        <View style={styles.texts}>
          <Text style={styles.title}>{title}</Text>
          <Text style={styles.blurb}>{moduleBlurb(id, lang)}</Text>
        </View>
        <Icon name="chevron-forward" size={16} color={palette.muted} />
      </ChromePressable>
      <PinButton
        label={pinned ? `Unpin ${title} from my menu` : `Pin ${title} to my menu`}
        pinned={pinned}
        icon={pinned ? 'pin' : 'pin-outline'}
        onPress={onTogglePin}
      />
    </View>
  );
}

/**
 * The open button takes all the width that the pin button leaves. Its minWidth of 0, and that of
 * the texts inside, lets long descriptions wrap instead of pushing the pin out of the row.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingRight: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    open: {
      flex: 1,
      minWidth: 0,
      minHeight: 60,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderRadius: PREMIUM_RADIUS.control,
    },
    texts: { flex: 1, minWidth: 0 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
    blurb: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
