import { Pressable, type PressableProps, StyleSheet, Text } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

interface RowLinkProps extends Pick<PressableProps, 'aria-expanded'> {
  readonly label: string;
  /** For screen readers, because the same label appears in every row. */
  readonly spoken?: string;
  readonly isStrong?: boolean;
  /** Looks like a note, because pressing it only explains why there is nothing to do. */
  readonly isMuted?: boolean;
  onPress(): void;
}

/** An action in a table row, shown as a text link to keep the rows low. */
export function RowLink({ label, spoken = label, isStrong = false, isMuted = false, onPress, ...state }: RowLinkProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <Pressable
      {...state}
      role="button"
      aria-label={spoken}
      onPress={onPress}
      style={({ pressed }) => [styles.target, isWide && styles.pointed, pressed && styles.pressed]}
    >
      <Text numberOfLines={isStrong ? 2 : 1} style={[styles.text, isStrong && styles.strong, isMuted && styles.muted]}>
        {label}
      </Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    target: { minHeight: 44, minWidth: 24, maxWidth: '100%', justifyContent: 'center' },
    // Wide screens are used with a mouse, which needs less height than a finger.
    pointed: { minHeight: 24 },
    pressed: { opacity: 0.6 },
    text: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: accentTextColour(palette) },
    muted: { fontSize: PREMIUM_TYPE.caption, fontWeight: '400', color: palette.muted },
    strong: { fontSize: 14, fontWeight: '700' },
  });
