import { StyleSheet, Text } from 'react-native';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { tooltipProps } from '@/platform/tooltipProps';
import { currentPageAriaProps } from '@/ui/buttons/selectedAriaProps';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { ChromePressable } from './ChromePressable';
import { chromeInk, chromeNavIcon } from './chromeColours';

interface SideNavRowProps {
  readonly label: string;
  readonly hint?: string;
  readonly icon: IconName;
  readonly active: boolean;
  /** Shows only the icon. */
  readonly collapsed: boolean;
  onPress(): void;
}

export function SideNavRow({ label, hint, icon, active, collapsed, onPress }: SideNavRowProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <ChromePressable
      role="menuitem"
      aria-label={label}
      accessibilityHint={hint}
      {...currentPageAriaProps(active)}
      {...tooltipProps(label)}
      onPress={onPress}
      style={[styles.row, collapsed && styles.collapsed, active && styles.active]}
    >
      <Icon name={icon} size={20} color={active ? selectedTextColour(palette) : chromeNavIcon(palette)} />
      {!collapsed && <Text style={[styles.label, active && styles.activeLabel]}>{label}</Text>}
    </ChromePressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      minHeight: 48,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
    },
    collapsed: { justifyContent: 'center', paddingHorizontal: 0 },
    active: { backgroundColor: selectedStyle(palette).backgroundColor },
    label: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: chromeInk(palette) },
    activeLabel: { color: selectedTextColour(palette), fontWeight: '700' },
  });
