import { StyleSheet, Text, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { Icon, type IconName } from '@/ui/icons/Icon';

interface ToolbarButtonProps {
  readonly text: string;
  readonly label: string;
  readonly icon?: IconName;
  readonly highlighted?: boolean;
  onPress(): void;
}

/** A button that looks smaller than its touch area, to leave more room for the module below. */
export function ToolbarButton({ text, label, icon, highlighted = false, onPress }: ToolbarButtonProps) {
  const { palette } = usePremiumTheme();
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const colour = highlighted ? palette.warning : palette.muted;
  return (
    <ChromePressable aria-label={label} onPress={onPress} style={[styles.target, !isWide && !icon && styles.narrow]}>
      <View style={[styles.button, icon && styles.withIcon, isWide && styles.roomy, highlighted && styles.highlighted]}>
        {icon && <Icon name={icon} size={14} color={colour} />}
        {/* On phones, all six buttons must fit in one row, so two words get two lines. */}
        <Text style={[styles.text, { color: colour }]}>{isWide ? text : text.replace(' ', '\n')}</Text>
      </View>
    </ChromePressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    target: {
      justifyContent: 'center',
      minWidth: 44,
      minHeight: 44,
      marginVertical: -4,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: 'transparent',
    },
    button: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: 36,
      paddingHorizontal: 3,
      borderRadius: PREMIUM_RADIUS.control,
    },
    narrow: { flexGrow: 1 },
    // There is no gap between icon and text, because the pin icon is narrower than its box.
    withIcon: { paddingHorizontal: 5 },
    roomy: { paddingHorizontal: PREMIUM_SPACE.md },
    highlighted: { backgroundColor: palette.warningSoft },
    text: { flexShrink: 1, fontSize: PREMIUM_TYPE.caption, fontWeight: '700', textAlign: 'center' },
  });
