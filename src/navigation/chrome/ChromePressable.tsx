import type { Ref } from 'react';
import { Pressable, type PressableProps, type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { deviceInfo } from '@/platform/deviceInfo';

import { chromeFocusRing, chromeHoverFill } from './chromeColours';

interface ChromePressableProps extends Omit<PressableProps, 'style'> {
  /** Its background, where it has one, covers the fill. */
  readonly style?: StyleProp<ViewStyle>;
  readonly ref?: Ref<View>;
}

/** Asks the style sheet of the browser's page for the fill under a pointer. */
const HOVER: object = { dataSet: { hover: 'fill' } };

/** A pressable of the frame: answers the pointer with a fill and the keyboard's focus with a ring. */
export function ChromePressable({ style, ...press }: ChromePressableProps) {
  const styles = useStyles(buildStyles);
  return (
    <Pressable
      role="button"
      {...HOVER}
      {...press}
      style={({ pressed }) => [
        deviceInfo().os === 'web' && styles.ring,
        pressed && !press.disabled && styles.touched,
        style,
      ]}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // Browsers draw it, in this colour, when the focus comes from the keyboard.
    ring: { outlineColor: chromeFocusRing(palette), outlineWidth: 2, outlineOffset: 1 },
    touched: { backgroundColor: chromeHoverFill(palette) },
  });
