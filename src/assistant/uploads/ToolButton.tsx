/*
 * Draws a pressable button with an icon and two lines of text, and wraps it in a `HoverTip`. It
 * keeps no state: the caller decides whether it is disabled or selected, and the styles follow
 * from that and from the press itself.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { HoverTip } from './HoverTip';

interface ToolButtonProps {
  readonly icon: IconName;
  readonly title: string;
  readonly subtitle: string;
  /** For screen readers. */
  readonly label: string;
  /**
   * Used twice: as the visible tip on hover or focus, and as the accessibility hint, so both say
   * the same.
   */
  readonly tip: string;
  readonly disabled: boolean;
  /**
   * Left out for buttons that can't be selected. `selectedAriaProps` then receives undefined
   * rather than false.
   */
  readonly selected?: boolean;
  onPress(): void;
}

export function ToolButton({ icon, title, subtitle, label, tip, disabled, selected, onPress }: ToolButtonProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  // Later styles win in the list, so the selected look can replace the border and background of
  // the plain button. Pressed and disabled share one look, half opacity, which is laid over
  // either.
  return (
    <HoverTip tip={tip}>
      <Pressable
        role="button"
        aria-label={label}
        accessibilityHint={tip}
        {...selectedAriaProps(selected)}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [styles.button, selected && styles.selected, (pressed || disabled) && styles.faint]}
      >
        <Icon name={icon} size={20} color={accentTextColour(palette)} />
        <View>
          <Text style={styles.title}>{title}</Text>
          <Text style={styles.subtitle}>{subtitle}</Text>
        </View>
      </Pressable>
    </HoverTip>
  );
}

/**
 * The height is a minimum, so the button can grow when the user's text size is large.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    faint: { opacity: 0.5 },
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
